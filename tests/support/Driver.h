#pragma once

#include <filesystem>
#include <functional>
#include <map>
#include <memory>
#include <mutex>
#include <string>
#include <string_view>
#include <vector>

#include <gtest/gtest.h>

#include "engine/Engine.h"
#include "engine/base/Clock.h"
#include "engine/render/Texture.h"
#include "engine/system/Input.h"
#include "tests/support/PrintColor.h"

// Plays the game without a screen, for tests: steps frames with a clock of its own, and reads what the game
// shows and logs. Nothing that the game writes outlives it.
class Driver {
public:
    static constexpr double Frame = 1.0 / 60;

    // `data` is the folder of a game that another Driver has run: this one goes on with its files, and
    // doesn't remove them.
    explicit Driver(std::filesystem::path data = {});
    ~Driver();

    // Ends the game and starts it again, with the files that it has written.
    void Restart();

    // Step waits in real time for work on other threads, answers and downloads before it moves the clock.
    // Tests of timeouts switch that off.
    bool waitsForWorkers = true;

    void Step(int frames = 1, double seconds = Frame);
    void Run(double seconds);  // in frames of 1/60 s
    // Steps until `holds`; false when that takes longer than `seconds` of game time.
    bool RunUntil(const std::function<bool()>& holds, double seconds = 30);
    // For messages that a server sends by itself: steps in real time, while the game's clock stands still.
    bool Await(const std::function<bool()>& holds);

    // --- The player's hands. A control is named like an object, or by a path ("Options/_close"); only what
    // can be reached counts, so a covered one says by what it is covered. ---
    testing::AssertionResult Tap(std::string_view control);
    void Tap(engine::Vec2 screenPosition);
    void Press(engine::Vec2 screenPosition, int finger = 0);  // and one frame
    void Move(engine::Vec2 screenPosition, int finger = 0);
    void Release(int finger = 0);
    // From the middle of an object, by a way in pixels.
    testing::AssertionResult Drag(std::string_view object, engine::Vec2 way, double seconds = 0.3);
    void Drag(engine::Vec2 from, engine::Vec2 to, double seconds = 0.3);
    void PressBack();
    void Type(std::string_view text);  // as if a keyboard sent it
    void Press(engine::Key key, bool withShift = false);

    // --- The player's eyes ---
    // All texts on the screen, from back to front, without their markup.
    std::vector<std::string> Texts() const;
    bool Shows(std::string_view text) const;  // as a part of one
    // Those that don't fit into their boxes, with their paths. A screen should have none.
    std::vector<std::string> CutTexts() const;
    // The paths of all active objects, with their scene.
    std::vector<std::string> ActiveObjects() const;
    // Where a tap would press a button now, for each that can be reached.
    std::vector<engine::Vec2> Buttons() const;
    // The middle of an active object on the screen; -1, -1 if there is none.
    engine::Vec2 MiddleOf(std::string_view object) const;
    // The colour of the screen there.
    engine::Color32 ColorAtMiddleOf(std::string_view object) const;

    // What the game has logged, newest last, also while printing the log is switched off. A copy, since the
    // threads of servers and downloads log, too.
    std::vector<std::string> Log() const;
    bool HasLogged(std::string_view part) const;
    void ForgetLog();

    // Draws what the player would see now.
    std::shared_ptr<engine::Texture> Picture() const;
    // For people who want to see what a test shows: with GAME_PICTURES=folder it is kept there as a PNG file.
    void KeepPicture(const std::string& name) const;

    // Layout files and other resources for this test: text by path, such as "layouts/scenes/Test.xml".
    void AddResource(std::string_view path, std::string_view content);
    const std::filesystem::path& DataFolder() const { return folder_; }  // for a test's own files
    const std::filesystem::path& GameData() const { return data_; }      // what the game writes

    // The wall clock. It runs with the frames.
    void SetUtc(int64_t milliseconds);
    void SetUtcOffset(int seconds);
    std::function<int64_t()> WallClock() const;  // for servers, which ask on threads of their own

private:
    class Time;
    void Begin();

    std::map<int, engine::Vec2> fingers_;
    std::filesystem::path folder_, data_;
    std::shared_ptr<Time> time_;
    mutable std::mutex logMutex_;
    std::vector<std::string> log_;
    int logSink_;
    std::unique_ptr<engine::Engine> engine_;
};
