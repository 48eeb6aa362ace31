#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// How the types of assets are read. A type's own source file defines its AssetTypeOf:
//
//     template <>
//     const AssetType& AssetTypeOf<Sprite>() {
//         static const AssetType type{"picture", {".png"}, "", ReadPicture};
//         return type;
//     }
//
// where `ReadPicture` decodes the bytes on another thread and gives a function that makes the texture from
// them on the main thread.
namespace engine {

class Bundle;

// The file of one asset, from the resources that come with the game or out of a bundle.
class AssetFile {
public:
    AssetFile(std::shared_ptr<const Bundle> bundle, std::string stem, std::string_view extension,
              std::string bytes)
        : bytes(std::move(bytes)),
          bundle_(std::move(bundle)),
          stem_(std::move(stem)),
          extension_(extension) {}

    std::string bytes;

    std::string Name() const { return stem_ + extension_; }
    const std::string& Extension() const { return extension_; }
    // A file that belongs to this one: the same name with another extension.
    std::optional<std::string> ReadBeside(std::string_view extension) const;

private:
    std::shared_ptr<const Bundle> bundle_;  // none: a resource
    std::string stem_, extension_;
};

struct AssetType {
    std::string what;                     // in reports: "There is no picture …"
    std::vector<std::string> extensions;  // the first that exists counts
    std::string folder;                   // where the resources of this type lie, with a slash, or empty

    // The second half of reading, on the main thread.
    using Make = std::function<std::shared_ptr<const void>()>;
    // The first half, on any thread. None when the bytes are damaged.
    std::function<Make(const AssetFile&)> read;
};

template <class T>
const AssetType& AssetTypeOf();

// For types without a second half: the asset is complete as it was read.
template <class T>
AssetType::Make Ready(std::shared_ptr<T> asset) {
    return [asset = std::shared_ptr<const void>(std::move(asset))] { return asset; };
}

}  // namespace engine
