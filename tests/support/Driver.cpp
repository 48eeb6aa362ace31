#include "tests/support/Driver.h"

#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <cstdlib>
#include <fstream>

#include "engine/Screen.h"
#include "engine/assets/Resources.h"
#include "engine/base/Log.h"
#include "engine/render/TextureDecoding.h"
#include "engine/system/MainThread.h"
#include "framework/shared/DateTimeUtil.h"
#include "framework/util/Singleton.h"
#include "tests/support/Await.h"

class Driver::Time : public engine::TimeSource {
public:
    int64_t UtcMilliseconds() override { return utc + static_cast<int64_t>(seconds * 1000 + 0.5); }
    int UtcOffsetSeconds(int64_t) override { return offset; }
    double Seconds() override { return seconds; }

    std::atomic<int64_t> utc = 1'700'000'000'000;
    std::atomic<int> offset = 0;  // also read by servers, on threads of their own
    std::atomic<double> seconds = 0;
};

Driver::Driver(std::filesystem::path data) : data_(std::move(data)), time_(std::make_shared<Time>()) {
    static int count = 0;
    // A driver that goes on with another one's data may be killed by its test. So its folder lies in that of
    // the first one, which removes it.
    folder_ = (data_.empty() ? std::filesystem::temp_directory_path() : data_.parent_path()) /
              ("hexhaven-test-" + std::to_string(getpid()) + "-" + std::to_string(++count));
    std::filesystem::remove_all(folder_);  // of a killed test, whose number the system has given out again
    std::filesystem::create_directories(folder_);
    if (data_.empty()) data_ = folder_ / "data";
    logSink_ = engine::Log::AddSink([this](auto, std::string_view line) {
        const std::lock_guard lock(logMutex_);
        log_.emplace_back(line);
    });
    engine::Log::SetEnabled(false);
    engine::Clock::Use(time_);
    game::DateTimeUtil::Init();  // another test may have set a server's time
    engine::Resources::AddFolder(folder_ / "resources");
    Begin();
}

void Driver::Begin() {
    engine_ = std::make_unique<engine::Engine>(engine::EngineOptions{.headless = true, .data = data_});
}

void Driver::Restart() {
    engine_.reset();
    game::DestroySingletons();
    Begin();
}

Driver::~Driver() {
    engine_.reset();
    game::DestroySingletons();
    engine::Resources::ClearFolders();
    engine::Clock::Use(nullptr);
    engine::Log::RemoveSink(logSink_);
    engine::Log::SetEnabled(true);
    std::error_code ignored;
    std::filesystem::remove_all(folder_, ignored);
}

void Driver::Step(int frames, double seconds) {
    for (int i = 0; i < frames; ++i) {
        if (waitsForWorkers) {
            ::Await([] { return engine::MainThread::PendingCount() == 0 || engine::MainThread::HasPosts(); });
            engine::TextureDecoding::FinishAll();
        }
        time_->seconds += seconds;
        engine_->Step(seconds);
    }
}

void Driver::Run(double seconds) { Step(static_cast<int>(seconds / Frame + 0.5)); }

bool Driver::RunUntil(const std::function<bool()>& holds, double seconds) {
    for (int left = static_cast<int>(seconds / Frame); !holds(); --left) {
        if (left <= 0) return false;
        Step();
    }
    return true;
}

bool Driver::Await(const std::function<bool()>& holds) {
    const bool waited = std::exchange(waitsForWorkers, false);
    const bool isThere = ::Await([&] {
        if (holds()) return true;
        Step(1, 0);
        return false;
    });
    waitsForWorkers = waited;
    return isThere;
}

std::vector<std::string> Driver::Log() const {
    const std::lock_guard lock(logMutex_);
    return log_;
}
bool Driver::HasLogged(std::string_view part) const {
    const std::lock_guard lock(logMutex_);
    return std::ranges::any_of(log_, [&](const std::string& line) { return line.find(part) != line.npos; });
}
void Driver::ForgetLog() {
    const std::lock_guard lock(logMutex_);
    log_.clear();
}

std::shared_ptr<engine::Texture> Driver::Picture() const { return engine::Screen::Capture(); }
void Driver::KeepPicture(const std::string& name) const {
    const char* folder = std::getenv("GAME_PICTURES");
    if (!folder) return;
    std::filesystem::create_directories(folder);
    Picture()->Save(std::filesystem::path(folder) / (name + ".png"));
}

void Driver::AddResource(std::string_view path, std::string_view content) {
    const auto file = folder_ / "resources" / path;
    std::filesystem::create_directories(file.parent_path());
    std::ofstream(file, std::ios::binary) << content;
}

std::function<int64_t()> Driver::WallClock() const {
    return [time = time_] { return time->UtcMilliseconds(); };
}

void Driver::SetUtc(int64_t milliseconds) {
    time_->utc = milliseconds - static_cast<int64_t>(time_->seconds * 1000 + 0.5);
}
void Driver::SetUtcOffset(int seconds) { time_->offset = seconds; }
