/*
 * Shows a picture in the image at once or through a background load, and stops the previous load
 * first so that its late result can't replace the newer picture.
 */
#include "game/assets/AsyncImage.h"

#include "game/assets/AssetManager.h"

namespace game {
namespace {

void ShowIn(engine::Image& image, engine::SpriteRef picture) {
    // Tested before the move below, which may leave `picture` empty.
    image.GetObject().SetActive(picture != nullptr);
    image.SetSprite(std::move(picture));
}

}  // namespace

void AsyncImage::Show(engine::SpriteRef picture) {
    load_.Stop();
    picture_.reset();
    ShowIn(**this, std::move(picture));
}

void AsyncImage::Start(const std::function<engine::RoutineRef(AssetManager&, OnSprite)>& load) {
    load_.Stop();
    engine::Image& image = **this;
    if (AssetManager* assets = AssetManager::Instance())
        load_ = load(*assets,
                     image.Guard([&image](engine::SpriteRef picture) { ShowIn(image, std::move(picture)); }));
}

}  // namespace game
