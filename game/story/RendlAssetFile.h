#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>

#include "engine/assets/Assets.h"
#include "engine/assets/Layout.h"
#include "engine/objects/Routine.h"

namespace game {

// A file that a chapter needs. AssetManager loads the pictures and objects, SonqSoundManager the sounds.
class RendlAssetFile {
public:
    enum class Type : int32_t { Texture = 1, Sound = 2, Object = 3 };

    // For a sound, `fileName` is the event, and `bank` the sound bank that contains it.
    RendlAssetFile(Type type, std::string fileName, std::string bank = {})
        : FileType(type), FileName(std::move(fileName)), SoundBank(std::move(bank)) {}

    // Always calls `onComplete`. A missing picture is replaced by the background of the first area.
    engine::Routine LoadAsync(std::function<void()> onComplete);
    void Unload();

    const Type FileType;
    const std::string FileName, SoundBank;
    engine::SpriteRef Texture;
    std::shared_ptr<const engine::Layout> Object;
    bool IsLoadEnd = false;
};

}  // namespace game
