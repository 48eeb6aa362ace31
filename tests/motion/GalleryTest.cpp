/*
 * Plays the motions of a figure one after another and fails on every line that the driver has
 * logged by the end. If a folder is given, the moments are also copied into one large picture,
 * with a row for each motion and time running to the right. A test builds its scene, collects one
 * function for each motion and hands them to Take, which alone moves the time.
 */
#include <gtest/gtest.h>

#include "engine/Animator.h"
#include "engine/Assets.h"
#include "engine/Engine.h"
#include "engine/Figure.h"
#include "engine/Layout.h"
#include "engine/System.h"
#include "engine/Texture.h"
#include "tests/support/Driver.h"

using namespace engine;

namespace {

// The game's own motions. With GAME_PICTURES=folder, pictures at several moments are kept there side by side,
// for people to look at.
class MotionGallery : public testing::Test {
public:
    Driver driver;
    // Held for as long as the test runs, so that the bundles stay open while figures take their
    // parts from them.
    std::vector<std::shared_ptr<AssetBundle>> bundles;

    MotionGallery() {
        const auto program = Engine::Options().resources.parent_path();
        for (const char* name : {"chara", "monster"})
            bundles.push_back(AssetBundle::Open(
                program / "content-server/Production/AssetBundles/Android/build" / name, name));
    }

    // A row for each of `plays`, with a picture each `seconds`.
    void Take(const std::string& name, int width, int height, const std::vector<std::function<void()>>& plays,
              int count, double seconds) {
        // Without a folder the motions run all the same, and what they log still counts.
        const char* folder = std::getenv("GAME_PICTURES");
        const int rows = static_cast<int>(plays.size());
        System::SetResolution(width, height, false);
        std::vector<Color32> sheet(static_cast<size_t>(width) * count * height * rows);
        for (int row = 0; row < rows; ++row) {
            plays[row]();
            for (int column = 0; column < count; ++column) {
                // The first picture comes one frame after the start, the others follow in steps of
                // `seconds`.
                driver.Run(column ? seconds : Driver::Frame);
                if (!folder) continue;
                const auto picture = driver.Picture();
                for (int y = 0; y < height; ++y)
                    std::copy_n(&picture->Pixels()[y * width], width,
                                &sheet[((row * height + y) * count + column) * width]);
            }
        }
        if (folder)
            Texture::Make(width * count, height * rows, std::move(sheet))
                ->Save(std::filesystem::path(folder) / (name + ".png"));
        for (const std::string& line : driver.Log()) ADD_FAILURE() << line;
    }
};

TEST_F(MotionGallery, Hero) {
    Object& scene = *Layout::Parse(
                         "<Object><Camera name='Camera' view='2.2' pos='0 1.9' background='#5a6f9c'/>"
                         "<Figure name='Hero' figure='Hero' parts='Asset/Chara/Chara_10001/figure'/>"
                         "</Object>",
                         "Hero")
                         ->Instantiate();
    Figure& hero = *scene.GetBelow<Figure>();
    std::vector<std::function<void()>> plays;
    // The functions run later, within Take, so `name` is copied; `hero` is a reference and has to
    // outlive them.
    for (const char* name : {"idle", "attack", "damage", "defeat", "in", "skill", "tap", "kiss"})
        plays.push_back([&hero, name] {
            hero.Clear();
            hero.Play(name, name == std::string("idle"));
        });
    Take("motion-hero", 200, 200, plays, 10, 0.1);
}

}  // namespace
