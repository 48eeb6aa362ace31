/*
 * Tests of drawing and touching, with drawing checked on single pixels. Show builds a layout from
 * XML in place of the one before and steps a frame; Look then draws and keeps a picture, and At
 * reads from it, so a change to the scene is seen only after the next Look. Touched asks for the
 * pictures under a point without drawing, in screen pixels from the lower left corner, while At
 * counts from the middle. In the window of 640 x 1136 that the tests begin with, At(0, 0) and
 * Touched({320, 568}) mean the same point.
 */
#include <gtest/gtest.h>

#include <fstream>

#include "engine/assets/Layout.h"
#include "engine/assets/Scenes.h"
#include "engine/base/Format.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Canvas.h"
#include "engine/graphics/Image.h"
#include "engine/graphics/RawImage.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/render/Renderer.h"
#include "engine/render/Sprite.h"
#include "engine/system/System.h"
#include "tests/support/Driver.h"
#include "tests/support/TestFiles.h"

using namespace engine;

namespace {

constexpr Color32 Red(255, 0, 0), Green(0, 255, 0), Blue(0, 0, 255), Black(0, 0, 0), White(255, 255, 255);

class DrawTest : public testing::Test {
protected:
    Object& Show(std::string_view xml) {
        // The earlier scene has to go first, or it would be drawn and touched along with the new
        // one.
        if (shown_) shown_->Destroy();
        Object* shown = Layout::Parse(xml, "test")->Instantiate();
        EXPECT_TRUE(shown && driver.Log().empty()) << (driver.Log().empty() ? "" : driver.Log()[0]);
        driver.Step();
        shown_ = shown;
        return *shown;
    }
    void Look() { picture_ = driver.Picture(); }
    // Seen from the middle of the screen, in its pixels, y up.
    Color32 At(float x, float y) const {
        // floor and not a plain cast, which would turn -0.5 into 0 and put two columns on one.
        // Rows count from the top: in a height of 1136, y = 0 is row 567 and y = -1 is row 568.
        const int column = static_cast<int>(std::floor(x)) + picture_->Width() / 2;
        const int row = picture_->Height() / 2 - 1 - static_cast<int>(std::floor(y));
        return picture_->Pixels()[row * picture_->Width() + column];
    }
    Color32 Middle(std::string_view xml) {
        Show(xml);
        Look();
        return At(0, 0);
    }
    std::string Touched(Vec2 point) const {
        std::string names;
        // Front first, with a space after each name, so the string tells both the order and the
        // number of hits.
        for (Graphic* hit : Graphic::At(point)) names += hit->GetObject().Name() + " ";
        return names;
    }
    static testing::AssertionResult Near(Color32 a, Color32 b, int most = 2) {
        if (std::abs(a.r - b.r) <= most && std::abs(a.g - b.g) <= most && std::abs(a.b - b.b) <= most)
            return testing::AssertionSuccess();
        return testing::AssertionFailure()
               << testing::PrintToString(a) << " is far from " << testing::PrintToString(b);
    }

    Driver driver;

private:
    Ref<Object> shown_;
    std::shared_ptr<Texture> picture_;
};

// Whatever lies in front is also what a touch meets first.
TEST_F(DrawTest, WhatLiesInFrontIsSeenAndTouchedFirst) {
    const struct {
        // `front` names the picture that must win, and the loop below colours the two by their
        // names. In some cases the loser has something that counts for less: a z inside a canvas,
        // or an order of 9 on a lower layer.
        const char *rule, *xml, *front;
    } cases[] = {
        {"inside a canvas, what comes later in the tree",
         "<Canvas><Image name='red' z='-5'/><Image name='green'/></Canvas>", "green"},
        {"a child lies on its parent", "<Canvas><Image name='red'><Image name='green'/></Image></Canvas>",
         "green"},
        {"a canvas inside with an order of its own",
         "<Canvas><Canvas order='1'><Image name='red'/></Canvas><Image name='green'/></Canvas>", "red"},
        {"a canvas inside without one",
         "<Canvas><Canvas><Image name='red'/></Canvas><Image name='green'/></Canvas>", "green"},
        {"a picture with an order of its own",
         "<Canvas><Image name='red' sorting='1'/><Image name='green'/></Canvas>", "red"},
        {"the layer counts before the order",
         "<Object><Canvas order='PopupDialog 1'><Image name='red'/></Canvas><Canvas order='Effect3D "
         "9'><Image "
         "name='green'/></Canvas></Object>",
         "red"},
        {"canvases of one order: the later",
         "<Object><Canvas><Image name='red'/></Canvas><Canvas><Image name='green'/>"
         "</Canvas></Object>",
         "green"},
        {"the world lies behind canvases over all cameras",
         "<Object><Canvas><Image name='red'/></Canvas><Camera name='Camera' view='100'/><Image name='green' "
         "sorting='PopupDialog'/></Object>",
         "red"},
        {"in the world, smaller z",
         "<Object><Camera name='Camera' view='100'/><Image name='red' z='1'/><Image name='green' "
         "z='2'/></Object>",
         "red"},
        {"in the world, order before z",
         "<Object><Camera name='Camera' view='100'/><Image name='red' z='1'/><Image "
         "name='green' sorting='1' z='2'/></Object>",
         "green"},
        {"the higher camera",
         "<Object><Camera name='A' depth='2' layers='2' view='100'/><Camera name='B' depth='1' layers='1' "
         "view='100'/><Image name='red' layer='1'/><Image name='green'/></Object>",
         "red"},
    };
    for (const auto& test : cases) {
        Object& shown = Show(test.xml);
        for (Image* image : shown.GetAllBelow<Image>()) {
            image->GetObject().place.SetSize({60, 60});
            image->SetColor(image->GetObject().Name() == "red" ? Color(Red) : Color(Green));
        }
        Look();
        EXPECT_EQ(At(0, 0), test.front == std::string_view("red") ? Red : Green) << test.rule;
        const std::string touched = Touched({320, 568});
        EXPECT_TRUE(touched.starts_with(test.front)) << test.rule << ": " << touched;
        // Two spaces are two names: the one behind is found as well, not just the winner.
        EXPECT_EQ(std::count(touched.begin(), touched.end(), ' '), 2) << test.rule << ": " << touched;
    }
}

// Quads with the same texture go to the card together, but never past what they overlap.
TEST_F(DrawTest, WhatIsDrawnTogetherStaysInItsPlace) {
    Object& canvas = Show(
        "<Canvas><Image size='40 40' color='#ff0000'/><Image name='picture' size='30 30'/>"
        "<Image pos='100 0' size='10 10' color='#0000ff'/><Image size='20 20' "
        "color='#0000ff'/></Canvas>");
    // A texture of its own between plain rectangles: the blue square at 100 may be drawn together
    // with the red one, but the small blue one overlaps this picture and has to come after it.
    canvas.Find("picture")->Get<Image>()->SetSprite(
        MakeSprite(Texture::Make(2, 2, std::vector<Color32>(4, Green))));
    Look();
    EXPECT_EQ(At(100, 0), Blue);
    // The half sizes are 20, 15 and 10, so 17 is in the red rim and 12 in the green one.
    EXPECT_EQ(At(17, 0), Red);
    EXPECT_EQ(At(12, 0), Green);
    EXPECT_EQ(At(0, 0), Blue);
}

TEST_F(DrawTest, TouchesPassWhatLetsThemThrough) {
    Object& shown = Show(R"(<Canvas>
        <Image name="ground" size="200 200"/>
        <Canvas name="canvas"><CanvasGroup name="group"><Image name="top" size="100 100">
          <Object name="hole" component="Mask" size="20 20"><Image name="cut" size="100 100"/></Object>
        </Image></CanvasGroup></Canvas></Canvas>)");
    // Ground reaches 100 from the middle, top 50 and the hole 10. So 20 to the right the mask cuts
    // off `cut`, 60 is beyond top, and 110 beyond the ground.
    EXPECT_EQ(Touched({320, 568}), "cut top ground ");
    EXPECT_EQ(Touched({340, 568}), "top ground ");
    EXPECT_EQ(Touched({380, 568}), "ground ");
    EXPECT_EQ(Touched({430, 568}), "");
    Canvas& canvas = *shown.Find("canvas")->Get<Canvas>();
    canvas.SetTouchable(false);
    EXPECT_EQ(Touched({320, 568}), "ground ");
    canvas.SetTouchable(true);
    CanvasGroup& group = *shown.Find("group")->Get<CanvasGroup>();
    group.SetBlocksTouches(false);
    EXPECT_EQ(Touched({320, 568}), "ground ");
    // Removing the component gives its children their touches back. The next check then sees `top`
    // alone turned off, with its child still hit.
    group.GetObject().Remove(group);
    shown.Find("top")->Get<Image>()->SetRaycastTarget(false);
    EXPECT_EQ(Touched({320, 568}), "cut ground ");
}

TEST_F(DrawTest, GroupsMultiplyTheirAlpha) {
    Object& shown = Show(R"(<Canvas><CanvasGroup groupAlpha="0.5"><CanvasGroup name="inner" groupAlpha="0.5">
        <Image size="60 60"/></CanvasGroup></CanvasGroup></Canvas>)");
    Look();
    // White over black: 255 · 0.5 · 0.5 = 63.75, and 127.5 once the inner group is gone.
    EXPECT_TRUE(Near(At(0, 0), {64, 64, 64}));
    Object& inner = *shown.Find("inner");
    inner.Remove(*inner.Get<CanvasGroup>());
    Look();
    EXPECT_TRUE(Near(At(0, 0), {128, 128, 128}));
}

TEST_F(DrawTest, MaterialsChangeAPicturesColours) {
    const auto orange = MakeSprite(Texture::Make(4, 4, std::vector<Color32>(16, Color32(200, 100, 0))));
    // A texture's colour and a tint go through a material alike, so both columns agree. Grey is
    // 0.299 · 200 + 0.587 · 100 = 118.5, inverted is 255 minus each part, and additive adds the
    // ground's blue of 128. The silhouettes mix towards their green by the third value: at 0.5 the
    // green part is (100 + 255) / 2 = 177.5.
    const struct {
        Material material;
        Color32 over, plain;  // of an orange picture, and of a plain rectangle in orange
    } cases[] = {
        {{Material::Look::Normal, Color::White(), 1}, {200, 100, 0}, {200, 100, 0}},
        {{Material::Look::Normal, {0.5f, 1, 1, 1}, 1}, {100, 100, 0}, {100, 100, 0}},
        {{Material::Look::Grey, Color::White(), 1}, {119, 119, 119}, {119, 119, 119}},
        {{Material::Look::Inverted, Color::White(), 1}, {55, 155, 255}, {55, 155, 255}},
        {{Material::Look::Additive, Color::White(), 1}, {200, 100, 128}, {200, 100, 128}},
        {{Material::Look::Silhouette, {0, 1, 0, 1}, 1}, {0, 255, 0}, {0, 255, 0}},
        {{Material::Look::Silhouette, {0, 1, 0, 1}, 0.5f}, {100, 178, 0}, {100, 178, 0}},
        {{Material::Look::Silhouette, {0, 1, 0, 1}, 0}, {200, 100, 0}, {200, 100, 0}},
    };
    Object& shown = Show(R"(<Canvas><Image name="ground" size="200 200" color="#000080"/>
        <Image name="picture" pos="-40 0" size="40 40"/><Image name="plain" pos="40 0" size="40 40"/></Canvas>)");
    Image &picture = *shown.Find("picture")->Get<Image>(), &plain = *shown.Find("plain")->Get<Image>();
    picture.SetSprite(orange);
    plain.SetColor(Color32(200, 100, 0));
    for (const auto& test : cases) {
        picture.SetMaterial(test.material);
        plain.SetMaterial(test.material);
        Look();
        EXPECT_TRUE(Near(At(-40, 0), test.over)) << static_cast<int>(test.material.look);
        EXPECT_TRUE(Near(At(40, 0), test.plain)) << static_cast<int>(test.material.look);
    }
}

// Nine fields in nine colours, the outer ones as borders. Each is 10 units large.
SpriteRef NineColours() {
    // In pixels. The texture has 60 x 60 pixels and the sprite 30 x 30 units, so two pixels are a
    // unit and a border of 20 pixels is 10 units.
    constexpr int Field = 20;
    std::vector<Color32> pixels;
    // Red tells the column and green the row, counted from the top: 0, 100 or 200. The blue of 50
    // sets even the first field apart from the black background.
    for (int y = 0; y < 3 * Field; ++y)
        for (int x = 0; x < 3 * Field; ++x) pixels.emplace_back(x / Field * 100, y / Field * 100, 50);
    Sprite sprite = *MakeSprite(Texture::Make(3 * Field, 3 * Field, pixels));
    sprite.left = sprite.right = sprite.top = sprite.bottom = Field;
    sprite.size = {30, 30};
    return std::make_shared<Sprite>(sprite);
}

TEST_F(DrawTest, ACoverLosesItsEdgesInsteadOfItsProportions) {
    Object& shown = Show("<Canvas><Image name='picture' type='cover' size='200 100'/></Canvas>");
    shown.Find("picture")->Get<Image>()->SetSprite(NineColours());
    Look();
    // As wide as the picture, but only from a quarter to three quarters of its height.
    EXPECT_TRUE(Near(At(-95, 0), {0, 100, 50}));
    EXPECT_TRUE(Near(At(94, 0), {200, 100, 50}));
    // The square picture is scaled to 200 x 200 and a field to 66.7 units, so the middle row ends
    // at 33, and 49 is in the top row.
    EXPECT_TRUE(Near(At(0, 49), {100, 0, 50}));
    EXPECT_TRUE(Near(At(0, -50), {100, 200, 50}));
}

TEST_F(DrawTest, NineSlicesStretchOnlyTheirMiddle) {
    Object& shown = Show("<Canvas><Image name='frame' size='200 100'/></Canvas>");
    Image& frame = *shown.Find("frame")->Get<Image>();
    frame.SetSprite(NineColours());
    Look();
    // The corners stay 10 units large.
    EXPECT_TRUE(Near(At(-95, 45), {0, 0, 50}));
    EXPECT_TRUE(Near(At(0, 45), {100, 0, 50}));
    EXPECT_TRUE(Near(At(0, 0), {100, 100, 50}));
    EXPECT_TRUE(Near(At(95, -45), {200, 200, 50}));
    EXPECT_EQ(At(-101, 0), Black);
    EXPECT_EQ(At(101, 0), Black);
    // Where there is no room for them, they shrink.
    frame.GetObject().place.SetSize({10, 100});
    Look();
    // Two borders of 10 in a width of 10 get 5 each, so the left one runs from -5 to 0.
    EXPECT_TRUE(Near(At(-4, 45), {0, 0, 50}));
    EXPECT_EQ(At(6, 0), Black);
}

TEST_F(DrawTest, FillsGrowInTheirDirection) {
    Object& shown = Show("<Canvas><Image name='bar' size='100 100' fill='0.25'/></Canvas>");
    Image& bar = *shown.Find("bar")->Get<Image>();
    using From = Image::FillFrom;
    const struct {
        From from;
        float fill;
        const char* shown;  // upper left, upper right, lower right, lower left
    } cases[] = {{From::Left, 0.5f, "x..x"},
                 {From::Right, 0.5f, ".xx."},
                 {From::Bottom, 0.5f, "..xx"},
                 {From::Top, 0.5f, "xx.."},
                 {From::Clockwise, 0.25f, ".x.."},
                 {From::Clockwise, 0.75f, ".xxx"},
                 {From::CounterClockwise, 0.25f, "x..."},
                 {From::CounterClockwise, 0.75f, "x.xx"},
                 {From::Left, 0, "...."},
                 {From::Clockwise, 1, "xxxx"}};
    for (const auto& test : cases) {
        bar.SetFillFrom(test.from);
        bar.SetFill(test.fill);
        Look();
        std::string seen;
        // One point in each quarter, in the order of `shown`. A clockwise fill begins at the top
        // and goes to the right: 0.25 covers the upper right, 0.75 leaves out the upper left.
        for (const Vec2 corner : {Vec2{-20, 30}, Vec2{20, 30}, Vec2{20, -30}, Vec2{-20, -30}})
            seen += At(corner.x, corner.y) == White ? 'x' : '.';
        EXPECT_EQ(seen, test.shown) << static_cast<int>(test.from) << " " << test.fill;
    }
}

TEST_F(DrawTest, MasksCutWhatLiesBelowThem) {
    Show(R"(<Canvas>
        <Object component="Mask" size="100 100" pos="-100 0"><Image size="400 50" color="red"/></Object>
        <Object component="Mask" size="100 100" pos="150 0" rotation="45">
          <Object component="Mask" size="200 20"><Image size="300 300" color="lime"/></Object></Object></Canvas>)");
    Look();
    // The mask ends at -100 + 50 = -50, though the picture in it goes on to 100.
    EXPECT_EQ(At(-52, 0), Red);
    EXPECT_EQ(At(-48, 0), Black);
    EXPECT_EQ(At(150, 0), Green);
    // The strip turns with the mask around it. (30, 30) is 42 along it, within the outer half of
    // 50; (40, 40) is 57 and beyond, although the strip itself reaches 100. (15, -15) is 21
    // across, where the strip has 10.
    EXPECT_EQ(At(150 + 30, 30), Green) << "along the turned strip";
    EXPECT_EQ(At(150 + 40, 40), Black) << "beyond the outer mask";
    EXPECT_EQ(At(150 + 15, -15), Black) << "beside the strip";
}

TEST_F(DrawTest, MasksWithAShapeCutItOut) {
    if (!Renderer::HasAllBlends()) GTEST_SKIP() << "the rectangle has to do here";
    std::vector<Color32> pixels(64 * 64, White);
    for (int i = 0; i < 64 * 64; ++i)
        if (i % 64 < 32) pixels[i].a = 0;
    // The left half is transparent and the right half white, so a mask of 100 at -100 shows its
    // content from -100 to -50.
    const SpriteRef rightHalf = MakeSprite(Texture::Make(64, 64, pixels));
    // Two that overlap, and one inside another that is turned and so leaves a quarter.
    Object& shown = Show(R"(<Canvas><Image color="blue" size="600 300"/>
        <Image name="mask" component="Mask" showsMask="false" size="100 100" pos="-100 0">
          <Image color="red" size="300 300" alpha="0.5"/></Image>
        <Image name="mask" component="Mask" showsMask="false" size="100 100" pos="-70 0">
          <Image color="lime" size="300 300"/></Image>
        <Image name="mask" component="Mask" showsMask="false" size="100 100" pos="100 0">
          <Image name="mask" component="Mask" showsMask="false" size="100 100" rotation="90">
            <Image color="red" size="300 300"/></Image></Image></Canvas>)");
    for (Image* image : shown.GetAllBelow<Image>())
        if (image->GetObject().Name() == "mask") image->SetSprite(rightHalf);
    Look();
    // Left of the first shape the blue ground is seen. At -85 red at half alpha mixes with it, at
    // -60 both shapes overlap and the later lime covers the red, and -15 is past the second one's
    // end at -20.
    EXPECT_EQ(At(-120, 0), Blue);
    EXPECT_TRUE(Near(At(-85, 0), {128, 0, 128}));
    EXPECT_EQ(At(-60, 0), Green);
    EXPECT_EQ(At(-15, 0), Blue);
    std::string quarters;
    // Turned by 90 degrees, the inner mask's right half becomes its upper half; together with the
    // outer one's right half, the upper right quarter remains.
    for (const Vec2 at : {Vec2{75, 25}, Vec2{125, 25}, Vec2{125, -25}, Vec2{75, -25}})
        quarters += At(at.x, at.y) == Red ? 'x' : At(at.x, at.y) == Blue ? '.' : '?';
    EXPECT_EQ(quarters, ".x..");
}

TEST_F(DrawTest, CamerasShowTheirLayersAndDrawIntoTextures) {
    Object& shown = Show(R"(<Object>
        <Camera name="Film" view="10" layers="4" background="blue"/>
        <Object name="Actor" layer="2"><Image size="10 10" color="red"/></Object>
        <Canvas><RawImage name="Wall" size="200 200"/></Canvas></Object>)");
    // `layers` is a set of bits, so 4 means layer 2, the Actor's. A view of 10 is half the height:
    // 20 units fill the film, and on the wall of 200 the Actor's 10 become 100, ending at 50.
    const auto film = Texture::MakeTarget(64, 64);
    shown.Find("Film")->Get<Camera>()->SetTarget(film);
    shown.Find("Wall")->Get<RawImage>()->SetTexture(film);
    Look();
    EXPECT_EQ(At(0, 0), Red);
    EXPECT_EQ(At(45, 0), Red);
    EXPECT_EQ(At(55, 0), Blue);
    EXPECT_EQ(At(0, 99), Blue);
    // The picture below the Actor goes along to layer 0, which the camera doesn't show, so the
    // film has just its background left.
    shown.Find("Actor")->SetLayer(0, true);
    Look();
    EXPECT_EQ(At(0, 0), Blue);
}

TEST_F(DrawTest, ATextureRepeatsWhereItsRectangleLeavesIt) {
    Object& shown = Show("<Canvas><RawImage name='pattern' size='200 100'/></Canvas>");
    RawImage& pattern = *shown.Find("pattern")->Get<RawImage>();
    std::vector<Color32> pixels(64 * 64, Red);
    for (int i = 0; i < 64 * 64; ++i)
        if (i % 64 >= 32) pixels[i] = Green;
    pattern.SetTexture(Texture::Make(64, 64, pixels));
    // Two repeats over 200 units, beginning a quarter to the left of the texture. At x = -95 this
    // is 0.05 - 0.25 = -0.2, which wraps to 0.8, the green half; 25 units further it is 0.05, red.
    pattern.SetPart({-0.25f, 0, 2, 1});
    Look();
    const auto row = [&] {
        std::string colours;
        for (int x = -95; x < 100; x += 25) colours += At(x, 0) == Red ? 'r' : At(x, 0) == Green ? 'g' : '?';
        return colours;
    };
    EXPECT_EQ(row(), "grrggrrg");
}

TEST_F(DrawTest, ACanvasFollowsItsCameraAndTheWindow) {
    Object& shown = Show(R"(<Object><Camera name="Eye" view="50" pos="300 7"/>
        <Canvas camera="Eye"><Image name="corner" anchor="bottom left" size="20 20" color="red"/></Canvas></Object>)");
    Object& corner = *shown.Find("corner");
    // The camera shows 2 · 50 units over 1136 pixels. The lower left corner is thus 320 pixels to
    // the left of 300 and 50 units below 7, at -43.
    const float unit = 100.f / 1136;
    EXPECT_NEAR(corner.place.WorldPosition().x, 300 - 320 * unit, 0.001f);
    EXPECT_NEAR(corner.place.WorldPosition().y, -43, 0.001f);
    Look();
    EXPECT_EQ(At(-310, -560), Red);
    EXPECT_EQ(Touched({5, 5}), "corner ");

    const struct {
        int width, height;
        // The canvas has at least 640 x 1136 units: its scale is the smaller of width / 640 and
        // height / 1136. For 320 x 1136 that is 0.5, which makes 640 x 2272; for 1280 x 1136 it is
        // 1, and the extra width goes to the canvas.
        Vec2 size;
    } cases[] = {{1280, 1136, {1280, 1136}}, {320, 1136, {640, 2272}}, {960, 1704, {640, 1136}}};
    for (const auto& test : cases) {
        System::SetResolution(test.width, test.height, false);
        // The canvas is given a frame to follow the window before its size is read.
        driver.Step();
        const Vec2 size = Canvas::RootOf(corner)->GetObject().place.Size();
        EXPECT_NEAR(size.x, test.size.x, 0.01f) << test.width;
        EXPECT_NEAR(size.y, test.size.y, 0.01f) << test.width;
        EXPECT_EQ(Touched({2, 2}), "corner ") << test.width;
        const Canvas& canvas = *Canvas::Of(corner);
        const Vec2 there = canvas.WorldToScreen(canvas.ScreenToWorld({12, 34}));
        EXPECT_NEAR(there.x, 12, 0.01f);
        EXPECT_NEAR(there.y, 34, 0.01f);
    }
}

TEST_F(DrawTest, SpritesStandAtTheirOwnSizeInTheWorld) {
    // A view of 5.68 units up and down makes 100 pixels of a unit. The sprite's size of 100 also
    // comes out as 100 pixels, so a hundred of its size make one unit in the world.
    Object& shown =
        Show(R"(<Object><Camera name="Eye" view="5.68"/><Sprite name="tree" touch="true"/></Object>)");
    SpriteRenderer& tree = *shown.Find("tree")->Get<SpriteRenderer>();
    std::vector<Color32> pixels(64 * 32, Red);
    for (int i = 0; i < 64 * 32; ++i)
        if (i % 64 >= 32) pixels[i] = Green;
    Sprite sprite = *MakeSprite(Texture::Make(64, 32, pixels));
    sprite.size = {100, 50};
    // With the pivot at the lower left the sprite reaches from 0 to 100. Flipping mirrors it about
    // the pivot, to -100, and touches have to follow.
    sprite.pivot = {0, 0};
    tree.SetSprite(std::make_shared<Sprite>(sprite));
    Look();
    EXPECT_EQ(At(10, 25), Red);
    EXPECT_EQ(At(90, 25), Green);
    EXPECT_EQ(At(-5, 25), Black);
    EXPECT_EQ(Touched({320 + 90, 568 + 25}), "tree ");
    tree.SetFlipX(true);
    Look();
    EXPECT_EQ(At(-10, 25), Red);
    EXPECT_EQ(At(-90, 25), Green);
    EXPECT_EQ(Touched({320 + 90, 568 + 25}), "");
}

TEST_F(DrawTest, PicturesMayBeMuchLargerThanTheScreen) {
    std::vector<Color32> pixels(1280 * 1136, Red);
    // Rows begin at the top, so the first 568 are the upper half.
    std::fill(pixels.begin(), pixels.begin() + 1280 * 568, Green);
    const SpriteRef sprite = MakeSprite(Texture::Make(1280, 1136, std::move(pixels)));
    for (const float rotation : {0, 3, 90}) {
        for (const float scale : {0.5f, 1.f, 4.f, 11.f, -1.f, -4.f}) {
            Object& picture = *Show("<Canvas><Image name='Town' size='1280 1136'/></Canvas>").Find("Town");
            picture.Get<Image>()->SetSprite(sprite);
            picture.place.SetRotation(rotation);
            picture.place.SetScale({scale, std::abs(scale)});  // mirrored below 0
            Look();
            // A point 100 above the middle, turned with the picture: at 90 degrees it is (-100,
            // 0). Even at scale 0.5 the half height is 284, so the point stays inside the green
            // half.
            const Vec2 up = Affine::Make({}, rotation, {1, 1}) * Vec2{0, 100};
            EXPECT_EQ(At(up.x, up.y), Green) << rotation << " " << scale;
            EXPECT_EQ(At(-up.x, -up.y), Red) << rotation << " " << scale;
            picture.place.SetScale(1e7f);
            Look();  // drawing ends, however large the picture is
        }
    }
}

// One layout with everything, at several sizes.
TEST_F(DrawTest, TheGalleryCanBeDrawn) {
    std::ifstream file(TestFiles() / "engine/graphics/Gallery.xml");
    const auto gallery = Layout::Parse(std::string(std::istreambuf_iterator<char>(file), {}), "Gallery.xml");
    ASSERT_TRUE(gallery && gallery->Instantiate());
    for (const auto& [width, height] : {std::pair(640, 1136), std::pair(960, 1704), std::pair(1280, 800)}) {
        System::SetResolution(width, height, false);
        driver.Step();
        Look();
        // The pictures are kept to be looked at; the test compares none of their pixels and just
        // shows that drawing goes through.
        driver.KeepPicture(Format("drawing-{0}x{1}", width, height));
    }
    // A complaint is accepted if it names `there-is-none`; any other line in the log fails.
    for (const std::string& line : driver.Log()) EXPECT_NE(line.find("there-is-none"), line.npos) << line;
}

}  // namespace
