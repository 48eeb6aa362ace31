#pragma once

#include <filesystem>
#include <set>
#include <string>
#include <string_view>

namespace content {

// A folder that the tool makes as a whole. A file is written only when its bytes change, so its time tells
// when the content changed; what an earlier run made and this one didn't is removed by Finish.
class OutputFolder {
public:
    explicit OutputFolder(std::filesystem::path folder) : folder_(std::move(folder)) {}

    void Write(const std::string& path, std::string_view bytes);
    void Finish();

private:
    std::filesystem::path folder_;
    std::set<std::filesystem::path> made_;
};

}  // namespace content
