/*
 * Provides a fixture that runs the game's global scene on a Driver with tiny scenes in place of
 * real ones. Tests may add or replace scenes until they call StartGame, which loads the global
 * scene and waits for Boot; after that they reach the managers through the short accessors.
 */
#pragma once

#include <gtest/gtest.h>

#include "app/GameClasses.h"
#include "engine/assets/Scenes.h"
#include "engine/objects/Classes.h"
#include "framework/dialog/DialogManager.h"
#include "framework/scene/TransitionManager.h"
#include "framework/shared/GameHooks.h"
#include "framework/shared/InputManager.h"
#include "tests/support/Driver.h"

// The game's global scene, with small scenes of the test's own beside it.
class GlobalScene : public testing::Test {
protected:
    GlobalScene() {
        game::AddGameClasses();
        for (const char* name : {"Boot", "Title", "Quest", "Chara"}) AddScene(name);
    }
    // The hooks belong to the whole process, so they are emptied for the next test.
    ~GlobalScene() override { game::GameHooks::Get() = {}; }

    void AddScene(const std::string& name, const std::string& inside = "<Text name=\"Name\"/>") {
        driver.AddResource("layouts/scenes/" + name + ".xml",
                           "<Object><Canvas>" + inside + "</Canvas></Object>");
    }
    // Until the first scene is there and the curtain is up.
    void StartGame() {
        engine::Scenes::Load("GlobalScene");
        // IsAt asks the TransitionManager, so the global scene gets a frame before the first
        // question.
        driver.Step();
        ASSERT_TRUE(driver.RunUntil([&] { return IsAt("Boot"); }));
    }
    bool IsAt(std::string_view scene) const {
        // The name alone isn't enough: the change must be over and the scene loaded as well.
        return transition()->CurrentSceneName() == scene && !transition()->IsChangeScene() &&
               engine::Scenes::IsLoaded(scene);
    }
    static game::TransitionManager* transition() { return game::TransitionManager::Instance(); }
    static game::DialogManager* dialogs() { return game::DialogManager::Instance(); }

    Driver driver;
};
