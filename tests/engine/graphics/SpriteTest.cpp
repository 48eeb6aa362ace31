/*
 * Checks that LoadSprite finds a sprite by a path without extension, be it a picture alone, a
 * picture with a .sprite text beside it or an entry of an .atlas. It also checks what comes back
 * when one is missing, damaged or far too large. The pictures are made on the spot, saved below
 * the data folder of the Driver and read back from there or handed to Texture::Decode as bytes.
 * Whatever goes wrong is expected in the Driver's log, so several tests compare that log as well
 * as the sprite.
 */
#include "engine/render/Sprite.h"

#include <SDL_image.h>
#include <gtest/gtest.h>

#include "engine/assets/Assets.h"
#include "engine/assets/Resources.h"
#include "engine/render/Texture.h"
#include "engine/render/TextureDecoding.h"
#include "engine/system/Files.h"
#include "tests/support/Driver.h"

using namespace engine;

namespace {

class SpriteTest : public testing::Test {
protected:
    // The path is registered with an empty text first and the picture is then saved to the same
    // place, so the two steps can't be swapped. A failed ASSERT_TRUE leaves only this helper: the
    // test that called it runs on.
    void AddPicture(std::string_view path, int width, int height, Color32 color = {}) {
        driver.AddResource(path, "");
        ASSERT_TRUE(Texture::Make(width, height, std::vector<Color32>(width * height, color))
                        ->Save(driver.DataFolder() / "resources" / path));
    }
    Driver driver;
};

TEST_F(SpriteTest, ReadsAPictureWithWhatStandsBesideIt) {
    AddPicture("Asset/Shop/Gem1.png", 40, 20, Color32(10, 20, 30, 40));
    const auto plain = LoadSprite("Asset/Shop/Gem1");
    EXPECT_EQ(plain->name, "Gem1");
    EXPECT_EQ(plain->size, (Vec2{40, 20}));
    EXPECT_EQ(plain->pivot, (Vec2{0.5f, 0.5f}));
    // One colour fills the picture, so one pixel speaks for all. The low alpha shows that colours
    // come back as saved: multiplied by alpha, the red of 10 would be about 2.
    EXPECT_EQ(plain->texture->Pixels()[7], Color32(10, 20, 30, 40));

    AddPicture("ui/frame.png", 40, 20);
    // The size given here wins over the 40 × 20 of the picture. The words behind # must be skipped
    // quietly, which the empty log at the end confirms.
    driver.AddResource("ui/frame.sprite",
                       "border 1 2 3 4  # left, bottom, right, top\npivot 0 1\nsize 20 10\n");
    const auto frame = LoadSprite("ui/frame");
    EXPECT_EQ(frame->left, 1);
    EXPECT_EQ(frame->bottom, 2);
    EXPECT_EQ(frame->right, 3);
    EXPECT_EQ(frame->top, 4);
    EXPECT_EQ(frame->pivot, (Vec2{0, 1}));
    EXPECT_EQ(frame->size, (Vec2{20, 10}));
    EXPECT_TRUE(driver.Log().empty());
}

TEST_F(SpriteTest, ReadsTheSpritesOfAnAtlasAndReportsBrokenLines) {
    AddPicture("AtlasUI/common.png", 64, 32);
    // The picture is 64 wide. "star" ends at 33 + 8 = 41 and fits, "outside" would end at 60 + 8 =
    // 68, and "short" has two numbers where four are needed. The last two are logged with their
    // text, and the good lines still count.
    driver.AddResource("AtlasUI/common.atlas", R"(# name x y width height
btn_blue 0 0 32 32 border 4 4 4 4
star 33 0 8 8
outside 60 0 8 8
short 1 2
)");
    const auto button = LoadSprite("AtlasUI/common/btn_blue");
    EXPECT_EQ(button->top, 4);
    const auto star = LoadSprite("AtlasUI/common/star");
    EXPECT_EQ(star->part, (Rect{33, 0, 8, 8}));
    // This compares pointers: both sprites share one texture rather than holding a copy each.
    EXPECT_EQ(star->texture, button->texture);
    EXPECT_TRUE(driver.HasLogged("outside 60 0 8 8"));
    EXPECT_TRUE(driver.HasLogged("short 1 2"));
}

TEST_F(SpriteTest, ASpriteKeepsItsAtlasInMemory) {
    AddPicture("AtlasUI/common.png", 16, 8);
    driver.AddResource("AtlasUI/common.atlas", "sun 0 0 8 8\nmoon 8 0 8 8\n");
    SpriteRef sun = LoadSprite("AtlasUI/common/sun");
    Assets::UnloadUnused();
    // Getting the very same texture for the other sprite shows that the atlas outlived
    // UnloadUnused while only "sun" was held.
    EXPECT_EQ(LoadSprite("AtlasUI/common/moon")->texture, sun->texture);
    // A weak pointer, because a shared one would itself keep the texture alive and the last check
    // could never hold.
    const std::weak_ptr<Texture> texture = sun->texture;
    sun.reset();
    Assets::UnloadUnused();
    EXPECT_TRUE(texture.expired());
}

TEST_F(SpriteTest, ShowsADefaultForWhatIsMissingOrDamagedAndSaysSoOnce) {
    AddPicture("Atlas.png", 8, 8);
    driver.AddResource("Atlas.atlas", "here 0 0 8 8\n");
    driver.AddResource("Broken.png", "\x89PNG\r\n\x1a\n and then nothing of the kind");
    // Three ways to fail: no file at all, an atlas without that entry, and a PNG signature
    // followed by nonsense. Each must give the shared default and exactly one line that names the
    // path.
    for (const char* path : {"Nowhere/Gem", "Atlas/gone", "Broken"}) {
        driver.ForgetLog();
        EXPECT_EQ(LoadSprite(path), DefaultSprite()) << path;
        EXPECT_EQ(driver.Log().size(), 1u) << path;
        EXPECT_TRUE(driver.HasLogged(path));
    }
    driver.ForgetLog();
    // ForgetLog empties the log but not the memory of what was already reported, so the second
    // request stays quiet.
    LoadSprite("Nowhere/Gem");
    EXPECT_TRUE(driver.Log().empty());
}

TEST_F(SpriteTest, RefusesPicturesThatNoScreenNeeds) {
    // Builds only the beginning of a PNG, with the same four bytes for width and height. The
    // explicit length is needed because the text contains zero bytes, at which a plain C string
    // would end. No pixel data follows, so the refusal has to come from the header alone.
    const auto header = [](std::string width) {
        return "\x89PNG\r\n\x1a\n" + std::string("\0\0\0\rIHDR", 8) + width + width;
    };
    EXPECT_FALSE(Texture::Decode(header(std::string("\0\1\0\0", 4))));
    EXPECT_TRUE(driver.HasLogged("65536 × 65536 pixels is too large"));
    // The largest 32-bit number must be read and reported unsigned; as a signed one it would be -1
    // and slip below an upper limit.
    EXPECT_FALSE(Texture::Decode(header("\xff\xff\xff\xff")));
    EXPECT_TRUE(driver.HasLogged("4294967295 × 4294967295 pixels is too large"));
    EXPECT_FALSE(Texture::Decode("GIF89a")) << "pictures are PNG or JPEG";
}

TEST_F(SpriteTest, LargePicturesComeFromOtherThreadsAndOnlyWhole) {
    AddPicture("large.png", 400, 300, Color32(10, 20, 30, 40));
    const auto large = LoadSprite("large");
    EXPECT_EQ(large->size, (Vec2{400, 300})) << "known before it is unpacked";
    // One step is enough for the unpacking to be finished. The pixel read below is the last one,
    // so a picture filled only in part would show.
    driver.Step();
    EXPECT_TRUE(TextureDecoding::IsAllDecoded());
    EXPECT_EQ(large->texture->Pixels().at(400 * 300 - 1), Color32(10, 20, 30, 40));

    std::string file = Resources::Read("large.png").value();
    // A single flipped bit in the middle has to be noticed. No Step follows, so LoadSprite itself
    // must already return the default.
    file[file.size() / 2] ^= 1;
    driver.AddResource("damaged.png", file);
    EXPECT_EQ(LoadSprite("damaged"), DefaultSprite());
}

// Cameras and editors write more bytes behind a picture's end mark. A file without that mark is incomplete.
TEST_F(SpriteTest, AJpegMayHaveMoreBehindItsEnd) {
    AddPicture("plain.png", 40, 30, Color32(10, 200, 30, 255));
    SDL_Surface* surface = IMG_Load((driver.DataFolder() / "resources/plain.png").c_str());
    ASSERT_TRUE(surface);
    const auto path = driver.DataFolder() / "plain.jpg";
    ASSERT_EQ(IMG_SaveJPG(surface, path.c_str(), 90), 0);
    SDL_FreeSurface(surface);
    const std::string file = Files::Read(path).value();
    // The second one begins with a preview, which has an end of its own.
    const std::string preview = "\xff\xe1" + std::string("\0\x08", 2) + "Exif\xff\xd9";
    const std::string large = file.substr(0, 2) + preview + file.substr(2);
    for (const std::string& whole : {file, large}) {
        // Behind the end come nothing, 300 zero bytes, or a line break and a second whole JPEG.
        for (const std::string& more : {std::string(), std::string(300, '\0'), "\r\n" + file}) {
            const auto texture = Texture::Decode(whole + more);
            ASSERT_TRUE(texture) << more.size();
            EXPECT_EQ(texture->Size(), (Vec2{40, 30}));
        }
        // Without its last two bytes the file lacks its end mark. Half of the second file still
        // contains the mark of the preview, which must not count.
        EXPECT_FALSE(Texture::Decode(whole.substr(0, whole.size() - 2)));
        EXPECT_FALSE(Texture::Decode(whole.substr(0, whole.size() / 2)));
    }
}

}  // namespace
