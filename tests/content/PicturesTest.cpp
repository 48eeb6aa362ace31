/*
 * Builds pictures from small SVG drawings and CSV lists in a temporary folder, then loads them
 * through the engine and looks at their pixels. Each test writes its sources first, calls Make()
 * and only then loads a sprite or looks for a file. Tests of mistakes go the same way, but compare
 * the message with which the build stops. Sources, output and cache lie in folders of the fixture,
 * so several builds in one test see what the earlier ones left.
 */
#include "engine/assets/Assets.h"
#include "engine/assets/Resources.h"
#include "engine/render/Sprite.h"
#include "engine/render/Texture.h"
#include "tests/content/ContentTest.h"
#include "tools/content/Pictures.h"

namespace {

// {color} is filled from the list's column of that name, so one drawing gives pictures of many
// colours.
constexpr std::string_view Square =
    R"svg(<svg xmlns="http://www.w3.org/2000/svg" width="8" height="8"><rect width="8" height="8" fill="{color}"/></svg>)svg";

class PicturesTest : public ContentTest {
protected:
    void SetUp() override {
        for (const char* file : {"package.json", "package-lock.json", "draw.mjs"})
            Write(std::string("art/packages/") + file, "");
        // Pictures below Asset/Far go into the bundle build/far; those in other folders go to the
        // resources.
        Write("bundles.csv", "folder,bundle\nAsset/Far,build/far\n");
        Write("art/square.svg", Square);
        // The folder is made known before anything is built there, so tests must call Make()
        // before they load a sprite.
        engine::Resources::AddFolder(Output() / "resources");
    }
    std::filesystem::path Output() const { return driver.DataFolder() / "made"; }

    // Each call has a new context but the same output and cache folders, as a second run of the
    // tool would. The bundles are written into the server's output, so that is finished last.
    void Make() const {
        content::BuildContext context(Sources(), Output(), content::Cache(driver.DataFolder() / "cache"));
        content::MakePictures(context);
        context.bundles.Write(context.server, context.cache);
        context.resources.Finish();
        context.server.Finish();
    }
    // Replaces the list but leaves other sources as they are, so a drawing written by a test stays
    // for its later calls.
    std::string Mistake(const std::string& list) const {
        Write("art/list.csv", list);
        return MistakeOf([&] { Make(); });
    }
    // Reads the pixel at the center of the sprite's part of the texture, so it works within an
    // atlas too. A part from 0,0 to 8,8 in a texture 8 wide has its center at 4,4, which is pixel
    // 4 * 8 + 4 = 36. The row is made whole before it is multiplied; half a row would shift the
    // pixel sideways.
    static engine::Color32 Middle(const engine::SpriteRef& sprite) {
        const auto center = sprite->part.Center();
        return sprite->texture->Pixels()[static_cast<size_t>(center.y) * sprite->texture->Width() +
                                         static_cast<size_t>(center.x)];
    }
};

TEST_F(PicturesTest, AListDrawsAPictureForEachOfItsRows) {
    // The heading of the last column is the pattern for the picture's name, and its cells name the
    // drawing. The row "none" has an empty cell there, so no picture is made for it.
    Write("art/list.csv",
          "name,color,Asset/{name}\nred,#ff0000,square.svg\nnone,#00ff00,\nblue,#0000ff,square.svg\n");
    Make();
    EXPECT_EQ(Middle(engine::LoadSprite("Asset/red")), engine::Color32(255, 0, 0));
    EXPECT_EQ(Middle(engine::LoadSprite("Asset/blue")), engine::Color32(0, 0, 255));
    EXPECT_FALSE(engine::Assets::Has<engine::Sprite>("Asset/none"));
}

TEST_F(PicturesTest, PicturesOfAnAtlasShareATextureAndKeepTheirBorders) {
    Write("art/ui/a.svg",
          R"svg(<svg xmlns="http://www.w3.org/2000/svg" width="20" height="10" data-border="4 3 2 1"/>)svg");
    // One picture comes from its own file in art/ui and two from a list, yet all must land in the
    // same texture.
    Write("art/list.csv", "color,ui/{color}\ngreen,square.svg\nyellow,square.svg\n");
    Make();
    const auto nineSlice = engine::LoadSprite("ui/a"), green = engine::LoadSprite("ui/green");
    EXPECT_EQ(nineSlice->texture, green->texture);
    EXPECT_EQ(nineSlice->size, engine::Vec2(20, 10));
    EXPECT_EQ(nineSlice->left, 4);
    // The border begins with the left side and ends with the top, so "4 3 2 1" gives left 4 and
    // top 1.
    EXPECT_EQ(nineSlice->top, 1);
    // In SVG "green" is 0,128,0; the full 0,255,0 is called "lime".
    EXPECT_EQ(Middle(green), engine::Color32(0, 128, 0));
    EXPECT_EQ(Middle(engine::LoadSprite("ui/yellow")), engine::Color32(255, 255, 0));
}

TEST_F(PicturesTest, ADrawingOfSeveralSpritesBringsTheirPlaces) {
    // The .atlas file has the drawing's name and divides its 8 by 8 pixels into two halves, 4
    // wide. The sprites are then found below the picture's name, as Asset/pair/left.
    Write("art/square.atlas", "left 0 0 4 8 pivot 0 0\nright 4 0 4 8\n");
    Write("art/list.csv", "color,Asset/pair\nred,square.svg\n");
    Make();
    EXPECT_EQ(engine::LoadSprite("Asset/pair/left")->pivot, engine::Vec2(0, 0));
    EXPECT_EQ(Middle(engine::LoadSprite("Asset/pair/right")), engine::Color32(255, 0, 0));
}

// All of them name their gradient "g".
TEST_F(PicturesTest, PicturesInAPictureKeepTheirOwnColours) {
    Write("art/part.svg", R"svg(<svg xmlns="http://www.w3.org/2000/svg" width="8" height="8">
        <linearGradient id="g"><stop stop-color="{color}"/></linearGradient>
        <rect width="8" height="8" fill="url(#g)"/></svg>)svg");
    // The row shows two finished pictures by their names and one drawing by its file. That drawing
    // takes the colour of the row that shows it, here lime.
    Write("art/row.svg", R"svg(<svg xmlns="http://www.w3.org/2000/svg" width="24" height="8">
        <image href="Asset/red" width="8" height="8"/><image href="Asset/blue" x="8" width="8" height="8"/>
        <image href="part.svg" x="16" width="8" height="8"/></svg>)svg");
    Write("art/list.csv", "color,Asset/{color}\nred,part.svg\nblue,part.svg\nlime,row.svg\n");
    Make();
    const auto row = engine::LoadSprite("Asset/lime")->texture->Pixels();
    // The squares are 8 wide, so 4, 12 and 20 are their middles in the topmost line of pixels. If
    // the gradients were mixed up, squares would share a colour.
    EXPECT_EQ(row[4], engine::Color32(255, 0, 0));
    EXPECT_EQ(row[12], engine::Color32(0, 0, 255));
    EXPECT_EQ(row[20], engine::Color32(0, 255, 0));
}

TEST_F(PicturesTest, WhatIsDownloadedLiesInTheBundleOfItsFolder) {
    Write("art/list.csv", "color,Asset/Far/Deep/{color}\nRed,square.svg\n");
    Make();
    // The sprite below can't come from the resources, so loading it proves that the bundle holds
    // it.
    EXPECT_FALSE(std::filesystem::exists(Output() / "resources/Asset"));
    const auto bundle = engine::AssetBundle::Open(
        Output() / "content-server/Production/AssetBundles/Android/build/far", "build/far");
    ASSERT_TRUE(bundle);
    EXPECT_EQ(Middle(engine::LoadSprite("Asset/Far/Deep/Red")), engine::Color32(255, 0, 0));
}

TEST_F(PicturesTest, OnlyWhatHasChangedIsWritten) {
    const auto list = [&](const char* color) {
        Write("art/list.csv",
              std::string("name,color,Asset/{name}\na,red,square.svg\nb,") + color + ",square.svg\n");
        Make();
        return std::pair(std::filesystem::last_write_time(Output() / "resources/Asset/a.png"),
                         std::filesystem::last_write_time(Output() / "resources/Asset/b.png"));
    };
    // The builds run from left to right. The second repeats the first, and the third changes only
    // the colour of b, so a.png must keep its time.
    const auto first = list("red"), second = list("red"), third = list("blue");
    EXPECT_EQ(first, second);
    EXPECT_EQ(first.first, third.first);
    EXPECT_NE(first.second, third.second);
    std::filesystem::remove(Sources() / "art/list.csv");
    Make();
    // Without the list its pictures are removed, and the folder that held them too.
    EXPECT_FALSE(std::filesystem::exists(Output() / "resources/Asset"));
}

TEST_F(PicturesTest, AMistakeNamesTheListAndItsRow) {
    // The header is row 1, so the first picture is row 2. A pattern without its column is a
    // mistake of the header, and a name given twice is reported at its second row.
    EXPECT_EQ(Mistake("color,Asset/a\nred,round.svg\n"), "art/list.csv:2: there is no drawing \"round.svg\"");
    EXPECT_EQ(Mistake("color,Asset/{name}\nred,square.svg\n"),
              "art/list.csv:1: no column for a name in Asset/{name}");
    EXPECT_EQ(Mistake("color,Asset/a\nred,square.svg\nblue,square.svg\n"),
              "art/list.csv:3: there is another picture Asset/a");
    Write("art/odd.svg", "<svg width='1' height='1'>\n<rect</svg>");
    // Only the file's name is compared, which with its colon is 12 letters long; the rest depends
    // on the XML parser.
    EXPECT_EQ(Mistake("color,Asset/a\nred,odd.svg\n").substr(0, 12), "art/odd.svg:");
    Write("art/odd.svg", R"svg(<svg width="1" height="1"><image href="{color}"/></svg>)svg");
    // The colour cell serves as the name of the picture to show: Asset/b doesn't exist, and
    // Asset/a is the very picture being made.
    EXPECT_EQ(Mistake("color,Asset/a\nAsset/b,odd.svg\n"), "art/list.csv:2: there is no picture \"Asset/b\"");
    EXPECT_EQ(Mistake("color,Asset/a\nAsset/a,odd.svg\n"), "art/list.csv:2: the picture shows itself");
}

}  // namespace
