#pragma once

#include <any>
#include <tuple>
#include <utility>

#include "engine/graphics/Image.h"
#include "engine/objects/Fields.h"
#include "game/assets/AssetManager.h"

namespace game {

// The Field of an image whose picture is loaded in the background. The image is hidden until its picture has
// been loaded, and stays hidden if there is no such picture.
//
//     AsyncImage _icon{this, "_icon"};
//
//     _icon.Load(&AssetManager::AsyncLoadItemIcon, itemId, Msg::Material);
//
// Each call stops a load that is still running. So when a list uses a row again for another entry, the
// picture of the earlier entry never appears there.
class AsyncImage : public engine::Field<engine::Image> {
public:
    using engine::Field<engine::Image>::Field;
    ~AsyncImage() override { load_.Stop(); }

    // `load` is a function of AssetManager whose last parameter is the callback; `id` are those before it.
    // An image that shows this picture already isn't hidden meanwhile.
    template <class Function, class... Id>
    void Load(Function load, Id... id) {
        const std::tuple request(load, id...);
        const auto* last = std::any_cast<std::tuple<Function, Id...>>(&request_);
        if (!last || *last != request) Show(nullptr);
        request_ = request;
        load_.Stop();
        const auto show = (*this)->Guard([this](engine::SpriteRef picture) { SetPicture(picture); });
        if (AssetManager* assets = AssetManager::Instance()) load_ = (assets->*load)(id..., show);
    }
    // Shows a picture that is there already; none hides the image.
    void Show(engine::SpriteRef picture) {
        load_.Stop();
        request_.reset();
        SetPicture(std::move(picture));
    }

private:
    void SetPicture(engine::SpriteRef picture) {
        (*this)->GetObject().SetActive(picture != nullptr);
        (*this)->SetSprite(std::move(picture));
    }

    engine::RoutineRef load_;
    std::any request_;  // the arguments of the last Load
};

}  // namespace game
