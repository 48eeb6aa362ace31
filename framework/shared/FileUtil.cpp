/*
 * Reads and writes whole files and manages folders on top of std::filesystem. Read and Write open
 * their files through Open, which throws on failure, and handle plain bytes. ReadText and
 * WriteText add only the handling of the UTF-8 mark.
 */
#include "framework/shared/FileUtil.h"

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <system_error>

#include "engine/system/System.h"
#include "framework/shared/StringExtension.h"

namespace fs = std::filesystem;

namespace game {
namespace {

constexpr std::string_view Utf8Mark = "\xef\xbb\xbf";

template <class Stream>
Stream Open(std::string_view path, std::ios::openmode mode) {
    // Binary mode keeps the bytes as they are; in text mode Windows would change line ends.
    Stream stream(std::string(path), mode | std::ios::binary);
    if (!stream)
        throw fs::filesystem_error("can't be opened", path, std::error_code(errno, std::generic_category()));
    return stream;
}

}  // namespace

std::string FileUtil::GetCacheRootPath() { return engine::System::CacheFolder().string(); }

std::string FileUtil::GetCachePath(std::string_view rootDirName, std::string_view subRelativePath) {
    std::string path = GetCacheRootPath() + "/" + std::string(rootDirName);
    if (!subRelativePath.empty()) path += "/" + std::string(subRelativePath);
    return path;
}

std::optional<std::string> FileUtil::Read(std::string_view path) {
    // Only a missing file gives none. One that exists but can't be opened still throws in Open.
    if (!IsExistFile(path)) return {};
    auto file = Open<std::ifstream>(path, std::ios::in);
    return std::string(std::istreambuf_iterator<char>(file), {});
}

std::string FileUtil::ReadText(std::string_view path) {
    std::string text = Read(path).value_or("");
    if (text.starts_with(Utf8Mark)) text.erase(0, Utf8Mark.size());
    return text;
}

bool FileUtil::Write(std::string_view bytes, std::string_view path) {
    // Checked before opening, because opening truncates: an existing file keeps its content.
    if (bytes.empty()) return false;
    auto file = Open<std::ofstream>(path, std::ios::out | std::ios::trunc);
    file.write(bytes.data(), static_cast<std::streamsize>(bytes.size()));
    // Closing writes out what is still buffered, so an error there, such as a full disk, shows in
    // the check below.
    file.close();
    return !file.fail();
}

bool FileUtil::WriteText(std::string_view text, std::string_view path) {
    // The mark alone makes three bytes, so an empty text is written too.
    return Write(std::string(Utf8Mark).append(text), path);
}

bool FileUtil::IsExistFile(std::string_view path) { return fs::is_regular_file(path); }
bool FileUtil::IsExistDirectory(std::string_view path) { return fs::is_directory(path); }
void FileUtil::CreateDirectory(std::string_view path) { fs::create_directories(path); }
void FileUtil::DeleteDirectory(std::string_view dir) {
    // Without the check, remove_all would also delete a plain file of that name.
    if (IsExistDirectory(dir)) fs::remove_all(dir);
}
void FileUtil::DeleteFile(std::string_view path) {
    if (IsExistFile(path)) fs::remove(path);
}

void FileUtil::GetAllFiles(std::string_view dir, std::vector<std::string>& list) {
    if (!IsExistDirectory(dir)) return;
    std::vector<std::string> files, folders;
    for (const auto& entry : fs::directory_iterator(dir))
        (entry.is_directory() ? folders : files).push_back(entry.path().string());
    // A directory_iterator has no fixed order; sorting gives the same list on each device.
    std::sort(files.begin(), files.end());
    std::sort(folders.begin(), folders.end());
    list.insert(list.end(), files.begin(), files.end());
    for (const std::string& folder : folders) GetAllFiles(folder, list);
}

std::string FileUtil::ConvertToCamelPath(std::string_view path) {
    std::string result;
    // Handles one folder per round and cuts it off the path. The name after the last slash is
    // never changed: "area_map/icons/file_name.png" becomes "AreaMap/icons/file_name.png".
    for (size_t slash; (slash = path.find('/')) != path.npos; path.remove_prefix(slash + 1)) {
        std::string part(path.substr(0, slash));
        if (part.find('_') != part.npos) {
            // The underscores have to go last, as they show where words begin.
            part = StringExtension::ToTitleCase(part);
            std::erase(part, '_');
        }
        result += part + "/";
    }
    return result.append(path);
}

}  // namespace game
