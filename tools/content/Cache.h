#pragma once

#include <filesystem>
#include <functional>
#include <optional>
#include <string>
#include <string_view>

namespace content {

// Keeps what takes long to make, such as drawn pictures, by the content that it was made from. All builds on
// a machine share one folder, so a second build folder or clone draws nothing again. Any thread may call.
class Cache {
public:
    explicit Cache(std::filesystem::path folder) : folder_(std::move(folder)) {}

    // `inputs` holds everything that the result depends on.
    std::string Get(std::string_view inputs, const std::function<std::string()>& make) const;
    std::optional<std::string> Find(std::string_view inputs) const;
    void Keep(std::string_view inputs, std::string_view made) const;

    const std::filesystem::path& Folder() const { return folder_; }
    // Removes what no build has used for a month.
    void Prune() const;

private:
    std::filesystem::path FileOf(std::string_view inputs) const;
    std::filesystem::path folder_;
};

}  // namespace content
