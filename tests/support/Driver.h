#pragma once

#include <filesystem>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Clock.h"
#include "engine/Engine.h"
#include "engine/Texture.h"

// Plays the game without a screen, for tests: steps frames with a clock of its own, and reads what the game
// shows and logs. Nothing that the game writes outlives it.
class Driver {
public:
    static constexpr double Frame = 1.0 / 60;

    Driver();
    ~Driver();

    // While work on other threads, an answer or a download is under way, the Driver waits for it in real time
    // before it moves the clock. Tests of time-outs switch that off.
    bool waitsForWorkers = true;

    void Step(int frames = 1, double seconds = Frame);
    void Run(double seconds);  // in frames of 1/60 s
    // Steps until `holds`; false when that takes longer than `seconds` of game time.
    bool RunUntil(const std::function<bool()>& holds, double seconds = 30);

    // What was logged, newest last, whatever the game has switched off.
    const std::vector<std::string>& Log() const { return *log_; }
    bool HasLogged(std::string_view part) const;
    void ForgetLog() { log_->clear(); }

    // Draws what the player would see now.
    std::shared_ptr<engine::Texture> Picture() const;
    // The same, written as a PNG file.
    void Picture(const std::filesystem::path& file) const;

    // Layout files and other resources for this test: text by path, such as "layouts/scenes/Test.xml".
    void AddResource(std::string_view path, std::string_view content);
    const std::filesystem::path& DataFolder() const { return folder_; }

    // The wall clock. It runs with the frames.
    void SetUtc(int64_t milliseconds);
    void SetUtcOffset(int seconds);

private:
    class Time;

    std::filesystem::path folder_;
    std::shared_ptr<Time> time_;
    std::shared_ptr<std::vector<std::string>> log_;
    int logSink_;
    std::unique_ptr<engine::Engine> engine_;
};
