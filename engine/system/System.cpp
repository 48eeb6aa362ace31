/*
 * Tells the game about the device it runs on, through SDL and the files and variables of Linux:
 * folders, language, identity, screen and clipboard. Start stores the options on which the folders
 * depend, so it has to come first. UseWindow then decides where screen size, focus and clipboard
 * come from: from SDL while there is a window, otherwise from values kept here.
 */
#include "engine/system/System.h"

#include <SDL.h>
#include <sys/utsname.h>

#include <algorithm>
#include <cctype>
#include <cstdlib>
#include <fstream>
#include <random>

#include "engine/base/Log.h"
#include "engine/system/Files.h"

namespace engine {
namespace {

EngineOptions options;
SDL_Window* window = nullptr;
Vec2 size;      // while there is no window
Rect safeArea;  // empty: the whole screen
std::string copied;

// A folder by the XDG rules: named by an environment variable, which must hold an absolute path, or below the
// home folder.
std::filesystem::path UserFolder(const char* variable, const char* otherwise) {
    // A game named "MyGame" with HOME=/home/me and no XDG_DATA_HOME gets
    // /home/me/.local/share/mygame. The lambda takes an unsigned char because tolower is undefined
    // for negative values.
    std::string folder = options.name;
    std::ranges::transform(folder, folder.begin(), [](unsigned char letter) { return std::tolower(letter); });
    const char* set = std::getenv(variable);
    if (set && std::filesystem::path(set).is_absolute()) return std::filesystem::path(set) / folder;
    const char* home = std::getenv("HOME");
    // Without HOME the folder lies below the current one.
    return std::filesystem::path(home ? home : ".") / otherwise / folder;
}

// Four numbers of eight hexadecimal digits make up the 32 characters that IsDeviceId asks for.
std::string RandomId() {
    std::random_device random;
    std::string id;
    while (id.size() < 32) id += Format("{0:x8}", static_cast<uint32_t>(random()));
    return id;
}

bool IsDeviceId(std::string_view text) {
    return text.size() == 32 && text.find_first_not_of("0123456789abcdef") == text.npos;
}

std::filesystem::path ProgramFolder() {
    std::error_code error;
    // This link leads to the running program, wherever it was started from.
    const auto program = std::filesystem::read_symlink("/proc/self/exe", error);
    return error ? std::filesystem::current_path() : program.parent_path();
}

}  // namespace

const char* const EngineOptions::ProjectName = PROJECT_NAME;
const char* const EngineOptions::ProjectVersion = PROJECT_VERSION;

const EngineOptions& System::Options() { return options; }

Platform System::CurrentPlatform() { return Platform::Linux; }

std::string System::Description() {
    utsname kernel{};
    uname(&kernel);
    // The kernel's name stands in when os-release is missing or has no PRETTY_NAME.
    std::string name = kernel.sysname;
    std::ifstream release("/etc/os-release");
    for (std::string line; std::getline(release, line);) {
        constexpr std::string_view Key = "PRETTY_NAME=";
        if (!line.starts_with(Key)) continue;
        name = line.substr(Key.size());
        std::erase(name, '"');
    }
    return Format("{0} ({1} {2})", name, kernel.release, kernel.machine);
}

SystemLanguage System::Language() {
    SDL_Locale* locales = SDL_GetPreferredLocales();
    // Copies the strings, since they belong to the list that is freed below. Only the player's
    // first choice counts.
    const std::string language = locales && locales[0].language ? locales[0].language : "en";
    const std::string country = locales && locales[0].country ? locales[0].country : "";
    SDL_free(locales);
    if (language == "en" || language == "C" || language == "POSIX") return SystemLanguage::English;
    if (language == "ja") return SystemLanguage::Japanese;
    if (language != "zh") return SystemLanguage::Other;
    if (country == "TW" || country == "HK" || country == "MO") return SystemLanguage::ChineseTraditional;
    // Chinese without a country leaves the script open; with a country other than the three above,
    // such as CN or SG, it counts as simplified.
    return country.empty() ? SystemLanguage::Chinese : SystemLanguage::ChineseSimplified;
}

std::string System::DeviceId() {
    static std::string id;
    static std::filesystem::path idFile;
    const auto file = DataFolder() / "device-id";
    // The id is kept together with the path it came from, so a start with another data folder
    // reads that folder's own id.
    if (idFile == file) return id;
    idFile = file;
    id = Files::Read(file).value_or("");
    // Covers a missing file as well as a damaged one: both get a new id.
    if (!IsDeviceId(id)) {
        id = RandomId();
        Files::Write(file, id, Files::Readers::Owner);
    }
    return id;
}

std::filesystem::path System::DataFolder() {
    const auto& data = options.data;
    return data.empty() ? UserFolder("XDG_DATA_HOME", ".local/share") : data;
}

std::filesystem::path System::CacheFolder() {
    const auto& data = options.data;
    return data.empty() ? UserFolder("XDG_CACHE_HOME", ".cache") : data / "cache";
}

Vec2 System::ScreenSize() {
    if (!window) return size;
    int width = 0, height = 0;
    // Asks for pixels, which can differ from the window's own units on dense screens.
    SDL_GetWindowSizeInPixels(window, &width, &height);
    return {static_cast<float>(width), static_cast<float>(height)};
}

Rect System::SafeArea() {
    // A width of 0 means that no area was set.
    if (safeArea.width > 0) return safeArea;
    const Vec2 all = ScreenSize();
    return {0, 0, all.x, all.y};
}

void System::SetSafeArea(Rect area) { safeArea = area; }

// Without a window the game counts as focused.
bool System::HasFocus() { return !window || (SDL_GetWindowFlags(window) & SDL_WINDOW_INPUT_FOCUS) != 0; }

void System::SetResolution(int width, int height, bool fullScreen) {
    // Sides below 1 are raised to 1, so 0 x 0 becomes 1 x 1.
    size = {static_cast<float>(std::max(width, 1)), static_cast<float>(std::max(height, 1))};
    safeArea = {};
    if (!window) return;
    SDL_SetWindowFullscreen(window, fullScreen ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
    // In full screen the window takes the desktop's size, and ScreenSize reports that instead of
    // the wanted one.
    if (!fullScreen) SDL_SetWindowSize(window, static_cast<int>(size.x), static_cast<int>(size.y));
}

void System::OpenBrowser(std::string_view address) {
    // Addresses come from servers. If they were of other kinds, the system might run a program or open a
    // file.
    constexpr std::string_view Kinds[] = {"http://", "https://", "market://"};
    if (std::none_of(std::begin(Kinds), std::end(Kinds),
                     [&](auto kind) { return address.starts_with(kind); })) {
        Log::Warning("Not opened, since it is no web address: {0}", WithoutQuery(address));
        return;
    }
    Log::Info("Opens {0}", WithoutQuery(address));
    if (!options.headless && SDL_OpenURL(std::string(address).c_str()) != 0)
        Log::Error("The browser can't be opened: {0}", SDL_GetError());
}

void System::CopyText(std::string_view text) {
    // Kept here too, so that copying and pasting work without a window.
    copied = text;
    if (window) SDL_SetClipboardText(copied.c_str());
}

std::string System::CopiedText() {
    if (!window) return copied;
    char* text = SDL_GetClipboardText();
    // SDL's string has to be freed by the caller, so it is copied first.
    std::string result = text ? text : "";
    SDL_free(text);
    return result;
}

void System::UseWindow(SDL_Window* used) { window = used; }

void System::Start(EngineOptions wanted) {
    options = std::move(wanted);
    if (options.resources.empty()) options.resources = ProgramFolder() / "resources";
    // Forgets the window of an earlier run, so UseWindow has to be called after Start.
    window = nullptr;
    size = {static_cast<float>(options.width), static_cast<float>(options.height)};
    safeArea = {};
    copied.clear();
}

}  // namespace engine
