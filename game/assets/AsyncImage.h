#pragma once

#include <any>
#include <functional>
#include <tuple>
#include <utility>

#include "engine/graphics/Image.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Routine.h"

namespace game {

class AssetManager;

// The Field of an image whose picture is loaded in the background. The image is hidden until its picture has
// been loaded, and stays hidden if there is no such picture.
//
//     AsyncImage _icon{this, "_icon"};
//
//     _icon.Load(&AssetManager::AsyncLoadItemIcon, itemId, Msg::Material);
//
// Load stops a load that is still running. So when a list uses a row again for another entry, the picture of
// the earlier entry never appears there. Loading the picture that is already shown doesn't hide it meanwhile.
class AsyncImage : public engine::Field<engine::Image> {
public:
    using engine::Field<engine::Image>::Field;
    ~AsyncImage() override { load_.Stop(); }

    // `load` is a function of AssetManager whose last parameter is the callback; `id` are those before it.
    template <class Function, class... Id>
    void Load(Function load, Id... id) {
        const std::tuple picture(load, id...);
        const auto* last = std::any_cast<std::tuple<Function, Id...>>(&picture_);
        if (!last || *last != picture) Show(nullptr);
        picture_ = picture;
        Start([&](AssetManager& assets, OnSprite onLoaded) {
            return std::invoke(load, assets, id..., std::move(onLoaded));
        });
    }

    // Shows a picture that is there already; none hides the image. Stops a load that is still running.
    void Show(engine::SpriteRef picture);

private:
    using OnSprite = std::function<void(engine::SpriteRef)>;
    void Start(const std::function<engine::RoutineRef(AssetManager&, OnSprite)>& load);

    engine::RoutineRef load_;
    std::any picture_;  // the arguments of the last Load
};

}  // namespace game
