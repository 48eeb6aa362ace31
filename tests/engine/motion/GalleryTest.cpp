/*
 * Runs the game's figures, effects, controls and opening film, and fails if anything is logged on
 * the way. Each test builds a scene and a list of functions that start a motion, and hands the
 * list to Take. Take calls them in turn, one for each row, lets the driver run between the columns
 * and, if a folder is given, copies every picture into one large sheet that is saved as a PNG.
 */
#include <gtest/gtest.h>

#include "engine/Engine.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Layout.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Figure.h"
#include "engine/motion/Film.h"
#include "engine/motion/Particles.h"
#include "engine/render/Texture.h"
#include "engine/system/System.h"
#include "tests/support/Driver.h"

using namespace engine;

namespace {

// The game's own motions. With GAME_PICTURES=folder, pictures at several moments are kept there side by side,
// for people to look at.
class MotionGallery : public testing::Test {
public:
    Driver driver;
    std::vector<std::shared_ptr<AssetBundle>> bundles;

    // The bundles are opened before a test body runs, because the layouts there name parts and
    // films by paths below Asset/, which are looked up in loaded bundles first.
    MotionGallery() {
        const auto program = Engine::Options().resources.parent_path();
        for (const char* name : {"chara", "monster"})
            bundles.push_back(AssetBundle::Open(
                program / "content-server/Production/AssetBundles/Android/build" / name, name));
    }

    // A row for each of `plays`, with a picture each `seconds`.
    void Take(const std::string& name, int width, int height, const std::vector<std::function<void()>>& plays,
              int count, double seconds) {
        const char* folder = std::getenv("GAME_PICTURES");
        const int rows = static_cast<int>(plays.size());
        // The copying below takes width × height pixels from each picture, so the resolution has
        // to be set before the first one.
        System::SetResolution(width, height, false);
        std::vector<Color32> sheet(static_cast<size_t>(width) * count * height * rows);
        for (int row = 0; row < rows; ++row) {
            plays[row]();
            for (int column = 0; column < count; ++column) {
                // The first column shows the motion one frame after its start, the others follow
                // `seconds` apart: 10 columns at 0.1 s cover 0.9 s.
                driver.Run(column ? seconds : Driver::Frame);
                // Without a folder the motions still run, so that the check of the log means the
                // same either way.
                if (!folder) continue;
                const auto picture = driver.Picture();
                for (int y = 0; y < height; ++y)
                    std::copy_n(&picture->Pixels()[y * width], width,
                                &sheet[((row * height + y) * count + column) * width]);
            }
        }
        if (folder) {
            std::filesystem::create_directories(folder);
            Texture::Make(width * count, height * rows, std::move(sheet))
                ->Save(std::filesystem::path(folder) / (name + ".png"));
        }
        for (const std::string& line : driver.Log()) ADD_FAILURE() << line;
    }
};

// Every animation of a figure.
void TakeFigure(MotionGallery& gallery, const std::string& name, const std::string& parts) {
    Object& scene = *Layout::Parse(
                         "<Object><Camera name='Camera' view='2.4' pos='0 1.9' background='#5a6f9c'/>"
                         "<Figure name='Figure' figure='" +
                             name + "' parts='" + parts + "'/></Object>",
                         name)
                         ->Instantiate();
    Figure& figure = *scene.GetBelow<Figure>();
    std::vector<std::function<void()>> plays;
    // `animation` refers to the entry in the figure's own list and is no copy, so that list has to
    // stay as it is until Take has called every play.
    for (const auto& animation : figure.GetFigure()->animations)
        plays.push_back([&] {
            // Back to the resting pose first, so that a row doesn't begin where the last one
            // ended.
            figure.Clear();
            figure.Play(animation.name);
        });
    gallery.Take("motion-" + name, 200, 200, plays, 10, 0.1);
}

TEST_F(MotionGallery, Hero) { TakeFigure(*this, "Hero", "Asset/Chara/Chara_10001/figure"); }
TEST_F(MotionGallery, Monster) { TakeFigure(*this, "Monster", "Asset/Monster/Monster_10017/figure"); }

TEST_F(MotionGallery, Effects) {
    Object& scene =
        *Layout::Parse("<Object><Camera name='Camera' view='2.6' background='#25345c'/></Object>", "Effects")
             ->Instantiate();
    std::vector<std::function<void()>> plays;
    // `effect` is captured by value, since the loop variable is gone by the time Take calls the
    // function.
    for (const char* effect : {"BurstFire", "BurstWater", "BurstWood", "BurstLight", "BurstDark", "Hit"})
        plays.push_back([&scene, effect] {
            // Child 0 is the camera and child 1 the effect of the row before, which the first row
            // doesn't have.
            if (scene.ChildCount() > 1) scene.Child(1).Destroy();
            Instantiate("effect/" + std::string(effect), &scene);
        });
    Take("motion-effects", 220, 220, plays, 9, 0.07);
}

TEST_F(MotionGallery, Controls) {
    Object& screen = *Layout::Parse(
                          "<Canvas><Image anchor='stretch' color='#25345c'/>"
                          "<Panel name='Dialog' size='420 300' pos='0 180' component='Animator' "
                          "motion='Dialog'><Text text='Hello!' anchor='stretch'/></Panel>"
                          "<Image name='Button' sprite='ui/button' size='260 90' pos='0 -180' "
                          "component='Animator' motion='Button'/></Canvas>",
                          "Controls")
                          ->Instantiate();
    // The names are copied into the returned function because it is called after this one has
    // returned; the screen outlives both and is only referred to.
    const auto play = [&](const char* dialog, const char* button) {
        return [&screen, dialog, button] {
            screen.Find("Dialog")->Get<Animator>()->Play(dialog);
            screen.Find("Button")->Get<Animator>()->Play(button);
        };
    };
    Take("motion-controls", 200, 355, {play("Open", "Press"), play("Close", "Press")}, 9, 0.033);
}

TEST_F(MotionGallery, Film) {
    FilmPlayer& player =
        *Layout::Parse("<Canvas><FilmPlayer anchor='stretch' film='Asset/Video/opening'/></Canvas>", "Film")
             ->Instantiate()
             ->GetBelow<FilmPlayer>();
    // Only the first row starts the film. The empty functions let it run on, so three rows of 9 ×
    // 0.9 s show about 24 s of it.
    Take("motion-film", 160, 284, {[&] { player.Play(); }, [] {}, [] {}}, 10, 0.9);
}

}  // namespace
