#pragma once

#include <filesystem>
#include <string>
#include <string_view>

#include "engine/base/Math.h"

struct SDL_Window;

namespace engine {

enum class Platform { Linux, Windows, MacOS, Android, IOS };

// The system's own languages, by the numbers that the game's tables use.
enum class SystemLanguage {
    English = 10,
    Japanese = 22,
    Chinese = 6,
    ChineseSimplified = 40,
    ChineseTraditional = 41,
    Other = 42
};

// What a program starts the engine with.
struct EngineOptions {
    bool headless = false;              // no window and no sound device
    std::filesystem::path data{};       // everything the game writes; empty: the platform's own folders
    std::filesystem::path resources{};  // what was built from content/; empty: beside the program
    int width = 640, height = 1136;     // of the window
    std::string name = ProjectName;     // of the game: the window's title; in lower case, its folders' name
    std::string version = ProjectVersion;

    // What project() in CMakeLists.txt says.
    static const char* const ProjectName;
    static const char* const ProjectVersion;
};

class System {
public:
    static const EngineOptions& Options();  // of the running engine

    static std::string AppVersion() { return Options().version; }  // of the game, such as "1.4.0"
    static Platform CurrentPlatform();
    static std::string Description();  // of the operating system, with its version
    static SystemLanguage Language();
    // The same on every start; a random one that is kept in the data folder.
    static std::string DeviceId();

    // Where the game may write. They follow the platform's habits, or lie below --data.
    static std::filesystem::path DataFolder();   // what must last
    static std::filesystem::path CacheFolder();  // what can be fetched again

    static Vec2 ScreenSize();  // in pixels
    static Rect SafeArea();    // without notches and rounded corners, from the lower left
    static bool HasFocus();    // whether the player is in the game, not in another program
    static void SetResolution(int width, int height, bool fullScreen);
    // For devices whose edges can't all be used. A new resolution makes it the whole screen again.
    static void SetSafeArea(Rect area);

    // Pages of the web and of the store. Without a window the address is only logged.
    static void OpenBrowser(std::string_view address);
    // An address without its query, which can hold keys: for logs and screens.
    static std::string_view WithoutQuery(std::string_view address) {
        return address.substr(0, address.find('?'));
    }
    static void CopyText(std::string_view text);
    static std::string CopiedText();

    // Called with the game's window when it opens, and with null before it closes. Without a window the
    // screen is as large as the engine's options say.
    static void UseWindow(SDL_Window* window);

private:
    friend class Engine;
    static void Start(EngineOptions options);
};

}  // namespace engine
