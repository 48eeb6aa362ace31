/*
 * Loads one file of a chapter in the way its type requires, and marks it as done. Unload acts on
 * sound banks only.
 */
#include "game/story/RendlAssetFile.h"

#include "game/assets/AssetManager.h"
#include "game/sound/SonqSoundManager.h"

namespace game {

engine::Routine RendlAssetFile::LoadAsync(std::function<void()> onComplete) {
    AssetManager& assets = *AssetManager::Instance();
    const std::string path = AssetManager::StripPathExtension(FileName);
    switch (FileType) {
        case Type::Texture:
            co_await assets.Load<engine::Sprite>(path, [this](const auto& found) { Texture = found; });
            if (!Texture) Texture = assets.LoadQuestBg(-1, /*isDay=*/true);
            break;
        case Type::Sound:
            SonqSoundManager::Instance()->LoadBank(SoundBank);
            break;
        case Type::Object:
            co_await assets.Load<engine::Layout>(path, [this](const auto& found) { Object = found; });
            break;
    }
    // Set whatever the outcome, so a loaded file can still have a null Object: users must test the
    // pointer, too.
    IsLoadEnd = true;
    if (onComplete) onComplete();
}

void RendlAssetFile::Unload() {
    auto* sounds = SonqSoundManager::Instance();
    // The manager may be null here, and then there is nothing to unload from.
    if (FileType == Type::Sound && sounds) sounds->UnLoadBank(SoundBank);
}

}  // namespace game
