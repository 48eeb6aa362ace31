#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/objects/Routine.h"

namespace engine {
class HttpRequest;
}

namespace game {

// Keeps a local folder in step with one of the content server. A small info file there lists the folder's
// files with their versions; a copy of it beside the local files records what has been fetched.
class FileUploadUtil {
public:
    struct FileInfo {
        std::string FileName;  // below the folder
        std::string Md5Value;
        int32_t Version = 0;
        float FileSize = 0;  // in MB
    };

    static bool IsDownloadFile(std::string_view) { return true; }
    static std::string ReNameDownloadFile(std::string_view name) { return std::string(name); }

    struct Folder {
        std::string ip;          // base address of the server
        std::string serverPath;  // the folder there
        std::string versionTextFileName;
        std::string copyToDir;  // the local folder
        std::function<bool(std::string_view name)> isDownload = IsDownloadFile;
        std::function<std::string(std::string_view name)> ReName = ReNameDownloadFile;  // its local name
        std::vector<std::string> ignoreFiles{};  // files whose names contain one of these don't count
    };

    // Seconds without a byte after which a request fails. Seven attempts stay below a minute, so that the
    // player soon learns that the server doesn't answer.
    static constexpr int ListStallTime = 5, FileStallTime = 8;

    // Fetches every file whose version differs, or that is gone from the folder. A file whose MD5 isn't that
    // of the list has failed. If a file turns out to be unreadable later, remove it: the next pass fetches it
    // again. The first failure ends the pass; the next one goes on where this one stopped. `errorMessage`
    // gets an empty text at the beginning. With `onlySize`, nothing is fetched, and `onGetSize` gets the
    // bytes of all these files together.
    static engine::Routine DownloadAssets(Folder folder, std::function<void(std::string)> errorMessage,
                                          std::function<void(float)> onUpdate = {},
                                          std::function<void(std::string)> onDownloaded = {},
                                          bool onlySize = false, std::function<void(int32_t)> onGetSize = {});
    // Repeats DownloadAssets until all files are there. After each failure the player sees the error, and can
    // try again.
    static engine::Routine DownloadUntilDone(Folder folder, std::function<void(float)> onUpdate,
                                             std::function<void(std::string)> onDownloaded = {});
    // The size of all these files together, in MB. When the list can't be fetched, `errorMessage` gets a text
    // instead.
    static engine::Routine GetDownloadSize(Folder folder, std::function<void(float)> totalDownloadSize,
                                           std::function<void(std::string)> errorMessage);

    // In the order of the file; of repeated names the first place and the last values.
    static std::vector<FileInfo> ReadFileInfoByString(std::string_view text);
    static std::vector<FileInfo> ReadFileInfo(const std::string& path);
    static std::string WriteFileInfo(const std::vector<FileInfo>& infos);

    // Whether the server has nothing at that address (status 404 or 403), which is no error.
    static bool IsMissing(const engine::HttpRequest& request);
    static std::string FormatNetworkError(std::string_view error);
    static std::string FormatDiskError(int error);  // as in errno
    // Shows the error and waits for the player's OK.
    static engine::Routine onErrorOccured(std::string error);

    // --- For those who publish content ---
    enum class ServerType : int32_t { DEVELOPMENT = 0, STAGING = 1, PRODUCTION = 2, ALL = 3 };
    static const std::vector<std::string> targetServer;

    static std::vector<std::string> GetServerList(ServerType type);
    static std::vector<FileInfo> DownloadFileInfo(const std::string& address);  // of the web, or a path
    static std::string CalculateMD5(const std::string& filePath);  // in lower-case hexadecimal digits
    // Raises the version of every changed file of `sourceDir` in the info file, and copies what a stage lacks
    // to its folder: `destination` with the stage in place of {0}, or below it.
    static void Upload(const std::string& sourceDir, const std::string& infoPath,
                       const std::string& destination, ServerType type,
                       const std::vector<std::string>& endings);
};

}  // namespace game
