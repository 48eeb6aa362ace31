/*
 * Fetches the sound banks of the current platform into the folder that Init of SonqSoundManager
 * adds. SoundFolder describes the source, the target, which files to take and how to rename them,
 * and hands this to FileUploadUtil. Download and size query share that description, so they deal
 * with the same set of files.
 */
#include "game/sound/SonqSoundManager.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/system/System.h"
#include "framework/FileUploadUtil.h"
#include "framework/ServerConfig.h"

namespace game {

using engine::Routine;

namespace {

// The banks of all platforms stand in one list, each below the folder of its platform.
std::string_view getSoundBankPlatformPath() {
    switch (engine::System::CurrentPlatform()) {
        case engine::Platform::IOS:
        case engine::Platform::MacOS:
            return "iOS";
        case engine::Platform::Android:
            return "Android";
        // Platforms without a case use the Windows banks.
        default:
            return "Windows";
    }
}

bool isDownload(std::string_view fileName) {
    // The folder's name may stand anywhere in the path, not just at its start.
    return fileName.find(getSoundBankPlatformPath()) != std::string_view::npos;
}

// On the device, the banks lie without that folder.
std::string ReNameDownloadedFile(std::string_view fileName) {
    std::string name(fileName);
    for (const char slash : {'\\', '/'}) {
        const std::string folder = std::string(getSoundBankPlatformPath()) + slash;
        // The search goes on at the same position, because the rest of the name has moved up to
        // it. On Android, "Android/Bgm.bnk" becomes "Bgm.bnk".
        for (size_t at = name.find(folder); at != name.npos; at = name.find(folder, at))
            name.erase(at, folder.size());
    }
    return name;
}

FileUploadUtil::Folder SoundFolder() {
    return {ServerConfig::ResourcesUrl,      "Sound",    "SoundVersion.txt",
            SonqSoundManager::getBasePath(), isDownload, ReNameDownloadedFile,
            {"Init.bnk", "Init.txt"}};
}

}  // namespace

std::string SonqSoundManager::getBasePath() {
    // The path ends in the platform's folder already, which is why the files' names lose theirs.
    return (engine::System::DataFolder() / "sounds" / getSoundBankPlatformPath()).generic_string();
}

Routine SonqSoundManager::DownloadSoundBank(std::function<void(float)> progress) {
    engine::Log::Info("Download sound begin");
    co_await FileUploadUtil::DownloadUntilDone(SoundFolder(), std::move(progress));
    engine::Log::Info("Download sound end");
}

Routine SonqSoundManager::GetDownloadSize(std::function<void(float)> size,
                                          std::function<void(std::string)> error) {
    co_await FileUploadUtil::GetDownloadSize(SoundFolder(), std::move(size), std::move(error));
}

}  // namespace game
