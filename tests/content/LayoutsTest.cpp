/*
 * Loads each layout file below the resources by the name a caller would use, builds it once
 * without activating it and fails on anything the driver has logged by then.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "app/GameClasses.h"
#include "engine/assets/Layout.h"
#include "engine/controls/ScrollView.h"
#include "tests/support/Driver.h"

namespace {

// Whatever a layout file names must exist: classes, attributes, fields, methods, pictures, other layouts.
TEST(LayoutsTest, EveryFileFitsTheCode) {
    Driver driver;
    game::AddGameClasses();
    const auto folder = engine::Engine::Options().resources / "layouts";
    int count = 0;
    for (const auto& file : std::filesystem::recursive_directory_iterator(folder)) {
        if (file.path().extension() != ".xml") continue;
        // A file ui/Card.xml is loaded as "ui/Card": relative to the folder, without its ending
        // and with forward slashes on each platform.
        const auto path = std::filesystem::relative(file.path(), folder).replace_extension().generic_string();
        const auto layout = engine::Layout::Load(path);
        ASSERT_TRUE(layout) << path;
        engine::Object* object = layout->InstantiateInactive();
        for (const auto* view : object->GetAllBelow<engine::ScrollView>(true))
            EXPECT_TRUE(view->Content()) << path << ": " << view->GetObject().Name() << " can't scroll";
        object->Destroy();
        driver.Step();
        EXPECT_THAT(driver.Log(), testing::IsEmpty()) << path;
        // Otherwise the messages of one layout would be blamed on the next.
        driver.ForgetLog();
        ++count;
    }
    // A wrong or empty folder would otherwise pass without a single check.
    EXPECT_GT(count, 20);
}

}  // namespace
