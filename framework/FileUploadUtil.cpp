/*
 * Compares the server's list of files with the record kept beside the local ones and fetches over
 * HTTP what differs. DownloadAssets and GetDownloadSize share FetchList and FilesToDownload, so
 * both judge by the same rules which files are wanted. A fetched file is checked against its sum
 * if the list has one, then written, and only then recorded, which lets a broken pass go on later.
 * Upload is the other side: it raises versions by comparing sums, copies files to the stages, and
 * puts the list there last.
 */
#include "framework/FileUploadUtil.h"

#include <algorithm>
#include <cerrno>
#include <cmath>
#include <filesystem>
#include <limits>

#include "engine/base/Log.h"
#include "engine/system/Files.h"
#include "engine/system/Http.h"
#include "framework/scene/OverlayDialogs.h"
#include "framework/shared/StringExtension.h"
#include "framework/util/Md5.h"

namespace game {

using engine::Files;
using engine::Log;
using engine::Routine;
using engine::RoutineOf;
using FileInfo = FileUploadUtil::FileInfo;

namespace {

// Backslashes become slashes in the whole result: "a\b" and "c.png" give "a/b/c.png". An empty
// first part adds no slash, so the path stays relative.
std::string Join(std::initializer_list<std::string_view> parts) {
    std::string path;
    for (const std::string_view part : parts) {
        if (!path.empty()) path += '/';
        path += part;
    }
    std::replace(path.begin(), path.end(), '\\', '/');
    return path;
}

std::vector<FileInfo>::iterator Search(std::vector<FileInfo>& infos, std::string_view name) {
    return std::find_if(infos.begin(), infos.end(),
                        [&](const FileInfo& info) { return info.FileName == name; });
}

// Replaces a known entry where it stands and appends a new one, so names stay unique and the order
// is kept. Iterators from Search may be invalid afterwards.
void Store(std::vector<FileInfo>& infos, const FileInfo& info) {
    const auto known = Search(infos, info.FileName);
    if (known == infos.end()) {
        infos.push_back(info);
    } else {
        *known = info;
    }
}

// A name from the server must not lead out of the folder that it is joined to. One that begins with a slash
// doesn't, since folder and name are put together as texts.
bool StaysInside(std::string name) {
    // Backslashes count as separators here because Join turns them into slashes later.
    std::replace(name.begin(), name.end(), '\\', '/');
    if (name.empty() || name.ends_with('/')) return false;
#ifdef _WIN32
    if (name.find(':') != std::string::npos) return false;
#endif
    // The added slashes let one search find ".." at the beginning, in the middle and at the end:
    // "a/.." becomes "/a/../" and is refused, while "a..b" passes.
    return ("/" + name + "/").find("/../") == std::string::npos;
}

// "." and "a/." name the folder itself, and can't be written.
bool IsFolder(std::string_view name) { return name == "." || name.ends_with("/.") || name.ends_with("\\."); }

// Whether `sum` is the MD5 sum of the file. True, too, when it is no sum at all, since lists may lack them.
bool HasSum(std::string_view bytes, std::string sum) {
    if (sum.size() != 32 || sum.find_first_not_of("0123456789abcdefABCDEF") != std::string::npos) return true;
    // Md5 gives lower-case digits, while the list may hold capitals.
    std::ranges::transform(sum, sum.begin(), [](char c) { return c >= 'A' && c <= 'F' ? c + 'a' - 'A' : c; });
    return Md5(bytes) == sum;
}

// The files of the server's list that this device lacks or has in another version.
std::vector<FileInfo> FilesToDownload(const FileUploadUtil::Folder& folder,
                                      const std::vector<FileInfo>& server, std::vector<FileInfo>& local) {
    std::vector<FileInfo> wanted;
    for (const FileInfo& info : server) {
        const auto isIgnored = [&](const std::string& part) {
            return info.FileName.find(part) != std::string::npos;
        };
        if (std::any_of(folder.ignoreFiles.begin(), folder.ignoreFiles.end(), isIgnored)) continue;
        if (!folder.isDownload(info.FileName)) continue;
        const std::string localName = folder.ReName(info.FileName);
        // Checked after renaming, since the local name is the one that gets written.
        if (!StaysInside(localName) || IsFolder(localName)) {
            Log::Error("The content server names a file outside its folder: {0}", info.FileName);
            continue;
        }
        // The record goes by the server's name, the disk by the local one. A lower version counts
        // as a difference, too: 5 here against 4 on the server fetches the file again. If exists
        // fails, it gives false instead of throwing, and the file is wanted.
        const auto known = Search(local, info.FileName);
        std::error_code ignored;
        if (known != local.end() && known->Version == info.Version &&
            std::filesystem::exists(Join({folder.copyToDir, localName}), ignored))
            continue;
        wanted.push_back(info);
    }
    return wanted;
}

// What the server offers, and what is wrong with its list; an empty text when nothing is.
struct FileList {
    std::vector<FileInfo> infos;
    std::string error;
    bool isMissing = false;  // the server has nothing to offer
};

// The folder comes by value because the routine lives on across its waits, when a caller's
// temporary would be gone.
RoutineOf<FileList> FetchList(FileUploadUtil::Folder folder) {
    const engine::HttpRequest request = engine::Http::Get(
        Join({folder.ip, folder.serverPath, folder.versionTextFileName}), FileUploadUtil::ListStallTime);
    co_await request;
    if (request.IsFailed()) co_return FileList{{}, request.Error(), FileUploadUtil::IsMissing(request)};
    // A blank body is a valid list without files; only text in which no line could be read is an
    // error.
    FileList list;
    list.infos = FileUploadUtil::ReadFileInfoByString(request.Body());
    // The login page of a public network, for example, comes with status 200, too.
    if (list.infos.empty() && request.Body().find_first_not_of(" \t\r\n") != std::string::npos)
        list.error = "The list of files can't be read";
    co_return list;
}

// Puts one file into the local folder. Gives what went wrong; an empty text when nothing did.
RoutineOf<std::string> FetchFile(FileUploadUtil::Folder folder, FileInfo info,
                                 std::function<void(float)> onProgress) {
    // Only the path is encoded; the base address has to keep its colon and slashes.
    const engine::HttpRequest file = engine::Http::Get(
        folder.ip + "/" + engine::Http::EncodePath(Join({folder.serverPath, info.FileName})),
        FileUploadUtil::FileStallTime);
    // Looks once a frame instead of waiting for the request itself, so that progress can be told
    // meanwhile.
    while (!file.IsDone()) {
        onProgress(file.Progress());
        co_await engine::NextFrame();
    }
    if (file.IsFailed()) co_return FileUploadUtil::FormatNetworkError(file.Error());
    // Checked before writing, so a damaged download leaves the file that is already on the disk as
    // it was.
    if (!HasSum(file.Body(), info.Md5Value))
        co_return FileUploadUtil::FormatNetworkError(info.FileName + " has come damaged");
    if (Files::Write(Join({folder.copyToDir, folder.ReName(info.FileName)}), file.Body())) co_return "";
    co_return FileUploadUtil::FormatDiskError(errno);
}

// Rounds each file down to whole bytes: 0.5 MB gives 524288. The sum is kept as a double and cut
// at 2147483647, since converting a larger one to int32_t would be undefined. A negative sum, or
// one that isn't a number, gives 0.
int32_t Bytes(const std::vector<FileInfo>& infos) {
    double bytes = 0;
    for (const FileInfo& info : infos) bytes += std::floor(info.FileSize * 1024 * 1024);
    // The sizes come from the server, and may be anything.
    return bytes > 0 ? static_cast<int32_t>(std::min<double>(bytes, std::numeric_limits<int32_t>::max())) : 0;
}

}  // namespace

// --- Info files ------------------------------------------------------------------------------------------

std::vector<FileInfo> FileUploadUtil::ReadFileInfoByString(std::string_view text) {
    std::vector<FileInfo> infos;
    while (!text.empty()) {
        // Without a line break find gives npos, and min makes the rest of the text the last line.
        // The same guard keeps remove_prefix from going past the end.
        const size_t end = std::min(text.find('\n'), text.size());
        std::string_view line = text.substr(0, end);
        text.remove_prefix(std::min(end + 1, text.size()));
        std::vector<std::string> fields;
        // Takes up to four fields: "a.png,ab12,3" ends at npos after three, and what follows a
        // fourth comma is dropped.
        for (size_t comma = 0; comma != std::string_view::npos && fields.size() < 4;) {
            comma = line.find(',');
            fields.emplace_back(line.substr(0, comma));
            if (comma != std::string_view::npos) line.remove_prefix(comma + 1);
        }
        // Skips blank lines and text that is no entry; FetchList relies on this to notice a page
        // that is no list. The size may be missing and then counts as 0.
        if (fields.size() < 3) continue;
        Store(infos, {fields[0], fields[1], StringExtension::ToInt(fields[2], 0),
                      fields.size() > 3 ? StringExtension::ToFloat(fields[3], 0) : 0});
    }
    return infos;
}

// A file that can't be read gives an empty list, so without a record all files that pass the
// filters are wanted.
std::vector<FileInfo> FileUploadUtil::ReadFileInfo(const std::string& path) {
    return ReadFileInfoByString(Files::Read(path).value_or(""));
}

// Writes what ReadFileInfoByString reads. Nothing is escaped, so names must contain neither commas
// nor line breaks.
std::string FileUploadUtil::WriteFileInfo(const std::vector<FileInfo>& infos) {
    std::string text;
    for (const FileInfo& info : infos)
        text +=
            engine::Format("{0},{1},{2},{3}\n", info.FileName, info.Md5Value, info.Version, info.FileSize);
    return text;
}

// --- Fetching --------------------------------------------------------------------------------------------

Routine FileUploadUtil::DownloadAssets(Folder folder, std::function<void(std::string)> errorMessage,
                                       std::function<void(float)> onUpdate,
                                       std::function<void(std::string)> onDownloaded, bool onlySize,
                                       std::function<void(int32_t)> onGetSize) {
    Log::Info("Download file begin");
    // Clears the error of an earlier pass; DownloadUntilDone needs this to end its loop. This
    // callback must be set, while the others may be empty.
    errorMessage("");
    Log::Info("Download info file: {0}", folder.versionTextFileName);
    const FileList list = co_await FetchList(folder);
    if (!list.error.empty()) {
        // A server without a list leaves nothing to do, so the pass counts as complete and no
        // error is told.
        if (list.isMissing) {
            if (onUpdate) onUpdate(1);
            Log::Info("Download info file not found");
        } else {
            errorMessage(FormatNetworkError(list.error));
            Log::Info("Download info file error: {0}", list.error);
        }
        co_return;
    }

    const std::string infoPath = Join({folder.copyToDir, folder.versionTextFileName});
    std::vector<FileInfo> local = ReadFileInfo(infoPath);
    const std::vector<FileInfo> wanted = FilesToDownload(folder, list.infos, local);
    if (onlySize) {
        if (onGetSize) onGetSize(Bytes(wanted));
        Log::Info("Download file end since onlySize");
        co_return;
    }
    // With no files the loop below tells nothing, so completion has to be told here.
    if (onUpdate) onUpdate(wanted.empty() ? 1 : 0);
    float done = 0;
    // Files count alike whatever their size: with two of four done and the third half loaded, (2 +
    // 0.5) / 4 gives 0.625.
    const auto onProgress = [&](float progress) {
        if (onUpdate) onUpdate((done + progress) / static_cast<float>(wanted.size()));
    };
    for (const FileInfo& info : wanted) {
        Log::Info("Download single file: {0}", info.FileName);
        const std::string error = co_await FetchFile(folder, info, onProgress);
        if (!error.empty()) {
            errorMessage(error);
            Log::Info("Download single file error: {0}", error);
            break;
        }
        // Recorded at once, so that this file isn't fetched again if a later one fails.
        Store(local, info);
        Files::Write(infoPath, WriteFileInfo(local));
        if (onDownloaded) onDownloaded(folder.ReName(info.FileName));
        Log::Info("Download single file end");
        ++done;
    }
}

Routine FileUploadUtil::DownloadUntilDone(Folder folder, std::function<void(float)> onUpdate,
                                          std::function<void(std::string)> onDownloaded) {
    // Lives in this routine's frame, so the callback may refer to it across the waits. It stays
    // empty when the list is missing, too, which ends the loop.
    std::string error;
    do {
        co_await DownloadAssets(
            folder, [&error](std::string text) { error = std::move(text); }, onUpdate, onDownloaded);
        if (!error.empty()) co_await OverlayDialogConfirm::Tell(error, Localize("Common_btn_retry"));
    } while (!error.empty());
}

// After the empty text at the beginning, the caller gets either a total or an error. Unlike Bytes,
// the total stays in MB and isn't rounded.
Routine FileUploadUtil::GetDownloadSize(Folder folder, std::function<void(float)> totalDownloadSize,
                                        std::function<void(std::string)> errorMessage) {
    errorMessage("");
    Log::Info("Get file download size info from: {0}",
              Join({folder.ip, folder.serverPath, folder.versionTextFileName}));
    const FileList list = co_await FetchList(folder);
    if (!list.error.empty()) {
        if (list.isMissing) {
            totalDownloadSize(0);
            Log::Info("Get info file download size not found");
        } else {
            errorMessage(FormatNetworkError(list.error));
            Log::Info("Get info file download size error: {0}", list.error);
        }
        co_return;
    }
    std::vector<FileInfo> local = ReadFileInfo(Join({folder.copyToDir, folder.versionTextFileName}));
    float total = 0;
    for (const FileInfo& info : FilesToDownload(folder, list.infos, local)) total += info.FileSize;
    Log::Info("Get file download size total: {0}", total);
    totalDownloadSize(total);
}

// Some storage services answer 403 instead of 404 for a file that doesn't exist when the client
// may not list the folder.
bool FileUploadUtil::IsMissing(const engine::HttpRequest& request) {
    return request.Status() == 404 || request.Status() == 403;
}

std::string FileUploadUtil::FormatNetworkError(std::string_view error) {
    return Localize("Common_network_error") + ": " + std::string(error);
}

std::string FileUploadUtil::FormatDiskError(int error) {
    // A used-up quota is told like a full disk.
    const bool isFull = error == ENOSPC || error == EDQUOT;
    return Localize(isFull ? "Common_disk_full" : "Common_disk_error");
}

// Adds the network prefix itself, so it takes the bare error and not a text from
// FormatNetworkError.
Routine FileUploadUtil::onErrorOccured(std::string error) {
    co_await OverlayDialogConfirm::Tell(FormatNetworkError(error));
}

// --- Publishing ------------------------------------------------------------------------------------------

const std::vector<std::string> FileUploadUtil::targetServer{"Development", "Production", "Staging"};

// The names are also the folder names in Upload's target paths. A value outside the enumeration
// gives no stages; Upload then updates the info file but copies nothing.
std::vector<std::string> FileUploadUtil::GetServerList(ServerType type) {
    switch (type) {
        case ServerType::DEVELOPMENT:
            return {"Development"};
        case ServerType::STAGING:
            return {"Staging"};
        case ServerType::PRODUCTION:
            return {"Production"};
        case ServerType::ALL:
            return targetServer;
    }
    return {};
}

std::vector<FileInfo> FileUploadUtil::DownloadFileInfo(const std::string& address) {
    // A failed request gives an empty list, as an unreadable file does. Upload then finds nothing
    // on the stage and copies all fitting files again.
    if (!address.starts_with("http")) return ReadFileInfo(address);
    const engine::HttpRequest list = engine::Http::GetAndWait(address);
    return list.IsFailed() ? std::vector<FileInfo>() : ReadFileInfoByString(list.Body());
}

std::string FileUploadUtil::CalculateMD5(const std::string& filePath) {
    return Md5(Files::Read(filePath).value_or(""));
}

void FileUploadUtil::Upload(const std::string& sourceDir, const std::string& infoPath,
                            const std::string& destination, ServerType type,
                            const std::vector<std::string>& endings) {
    namespace fs = std::filesystem;
    const std::string infoName = fs::path(infoPath).filename().string();
    // For the stage Staging and the name "a.png", "out/{0}/files" gives "out/Staging/files/a.png",
    // and plain "out" gives "out/Staging/a.png".
    const auto target = [&](const std::string& stage, const std::string& name) {
        return destination.find("{0}") != std::string::npos ? Join({engine::Format(destination, stage), name})
                                                            : Join({destination, stage, name});
    };
    // A failure throws, so while content is being copied it ends Upload before the new list is
    // written.
    const auto copy = [](const std::string& from, const std::string& to) {
        fs::create_directories(fs::path(to).parent_path());
        fs::copy_file(from, to, fs::copy_options::overwrite_existing);
    };

    std::vector<FileInfo> published = ReadFileInfo(infoPath);
    const std::vector<std::string> stages = GetServerList(type);
    std::vector<std::vector<FileInfo>> onStages;
    for (const std::string& stage : stages) onStages.push_back(DownloadFileInfo(target(stage, infoName)));

    std::vector<fs::path> files;
    for (const auto& entry : fs::recursive_directory_iterator(sourceDir))
        if (entry.is_regular_file()) files.push_back(entry.path());
    // Directory iteration has no fixed order; sorting gives new entries a repeatable one in the
    // list.
    std::sort(files.begin(), files.end());
    for (const fs::path& file : files) {
        // Has forward slashes on every platform, so that names match those in the lists.
        const std::string name = fs::relative(file, sourceDir).generic_string();
        const auto fits = [&](const std::string& ending) { return name.ends_with(ending); };
        if (!endings.empty() && std::none_of(endings.begin(), endings.end(), fits)) continue;

        const std::string md5 = CalculateMD5(file.string());
        const auto known = Search(published, name);
        // The comparison adds 0 or 1: version 4 stays 4 with the same sum and becomes 5 with
        // another. This must come before Store, which overwrites the old sum.
        const int32_t version = known == published.end() ? 1 : known->Version + (known->Md5Value != md5);
        Store(published, {name, md5, version, static_cast<float>(fs::file_size(file)) / 1024 / 1024});
        for (size_t i = 0; i < stages.size(); ++i) {
            // Judged by the stage's own list and not by whether the version was raised, so a stage
            // that missed earlier uploads catches up.
            const auto there = Search(onStages[i], name);
            if (there == onStages[i].end() || there->Md5Value != md5)
                copy(file.string(), target(stages[i], name));
        }
    }
    if (published.empty()) return;
    Files::Write(infoPath, WriteFileInfo(published));
    // The list goes last, so that it doesn't announce versions before their files are there.
    for (const std::string& stage : stages) copy(infoPath, target(stage, infoName));
}

}  // namespace game
