/*
 * Checks the gradients, the outline and the blur by their exact output. Modified() builds an
 * element with one effect from a layout string, lets it change a single square and returns the
 * mesh, whose colors and corners are then compared. The blur works on a texture and needs no
 * element.
 */
#include "framework/widget/PictureEffects.h"

#include <gtest/gtest.h>

#include "engine/assets/Layout.h"
#include "framework/FrameworkClasses.h"
#include "tests/support/Driver.h"

using namespace game;
using engine::Color32;

namespace {

// What an effect makes of a half translucent white square.
engine::Mesh Modified(const std::string& effect) {
    Driver driver;
    AddFrameworkClasses();
    // The argument has to close the quote of the component attribute itself, which is why each
    // effect text has a quote after its name. Further attributes can follow it.
    engine::Object* object =
        engine::Layout::Parse("<Object component='" + effect + "/>", "test")->Instantiate();
    engine::Mesh mesh;
    mesh.Add(nullptr, {10, 20, 100, 100}, {}, Color32(255, 255, 255, 128));
    object->Get<engine::MeshEffect>()->Modify(mesh);
    return mesh;
}

TEST(PictureEffectsTest, AGradientRunsFromOneEdgeToTheOther) {
    // Vertices: lower left, upper left, upper right, lower right.
    const Color32 red(255, 0, 0, 128), green(0, 255, 0, 128);
    // By default the gradient runs from left to right. The color gradient keeps the square's own
    // alpha of 128.
    const struct {
        const char* effect;
        Color32 colors[4];
    } cases[] = {
        {"GradientColor'", {red, red, green, green}},
        {"GradientColor' Dir='vertical'", {red, green, green, red}},
        {"GradientAlpha' EndColor='#ffffff00'",
         {{255, 255, 255}, {255, 255, 255}, {255, 255, 255, 0}, {255, 255, 255, 0}}},
    };
    for (const auto& [effect, colors] : cases) {
        const engine::Mesh mesh = Modified(effect);
        for (int i = 0; i < 4; ++i) EXPECT_TRUE(mesh.vertices[i].color == colors[i]) << effect << i;
    }
}

TEST(PictureEffectsTest, AnOutlineLiesAroundTheElement) {
    const engine::Mesh mesh =
        Modified("OutlineEx' EffectColor='#000000' EffectDistance='3 2' EffectOffset='0 -1'");
    ASSERT_EQ(mesh.QuadCount(), 5);
    // The offset (0, -1) moves the corner (10, 20) to (10, 19). From there the copies lie 3 to the
    // right and left, at x 13 and 7, and 2 up and down, at y 21 and 17. The original comes last
    // and unmoved, so it is drawn over them.
    const engine::Vec2 corners[] = {{13, 19}, {10, 21}, {7, 19}, {10, 17}, {10, 20}};
    for (int i = 0; i < 5; ++i) {
        const engine::Vertex& corner = mesh.vertices[i * 4];
        EXPECT_LT((corner.position - corners[i]).Length(), 1e-4f) << i;
        EXPECT_TRUE(corner.color == (i < 4 ? Color32(0, 0, 0, 128) : Color32(255, 255, 255, 128))) << i;
    }
    EXPECT_EQ(Modified("OutlineEx' EffectNumber='0'").QuadCount(), 1);
}

TEST(PictureEffectsTest, ABlurMixesNeighboursAndIsOpaque) {
    // The one red pixel, 120 at index 2, spreads to both neighbours but not to index 0. The
    // input's alpha of 0 isn't carried over.
    const auto image =
        engine::Texture::Make(4, 1, {{0, 0, 0, 0}, {0, 0, 0, 0}, {120, 0, 0, 0}, {0, 0, 0, 0}});
    const std::vector<Color32> blurred = Blurr::FastBlur(image, 2, 1)->Pixels();
    EXPECT_TRUE(blurred == (std::vector<Color32>{{0, 0, 0}, {40, 0, 0}, {60, 0, 0}, {40, 0, 0}}));
}

}  // namespace
