#pragma once

#include <cstdint>
#include <functional>
#include <vector>

#include "data/protocol/schema/GameEnum.pb.h"
#include "engine/graphics/Image.h"
#include "engine/objects/Fields.h"
#include "framework/shared/HomeOverlay.h"
#include "framework/util/Singleton.h"

namespace game {

// Shows icons of collected things, which fly from their building to the home menu, where they are counted.
class BuildingItem : public SingletonBehaviour<BuildingItem> {
public:
    // Whether the player has that much of one of the town's resources.
    static bool IsHave(int32_t resourceType, int32_t num);
    static bool IsHaveGem(int32_t num);

    // Returns how much of the amount doesn't fit. `startAction` gets whether to remove the balloon,
    // `endAction` whether something was left over. Nothing flies, and no action is called, when nothing fits
    // (-1), or for other things than rice, iron and elixir (0).
    int32_t Move(int32_t resourceType, int32_t amount, engine::Vec2 position,
                 std::function<void(bool removesBalloon)> startAction,
                 std::function<void(bool isFull)> endAction, bool isRemoveBallon);
    // Trained characters, to the footer; `action` runs when the first one arrives.
    void MovePath(engine::Vec2 position, int32_t count, std::function<void()> action);

    static int32_t GetImageCount(int32_t amount);

    void OnDestroy() override;  // also destroys the icons that still fly

private:
    struct Flight {
        engine::Object* layer;
        engine::Vec2 start, target;  // in the layer's units
    };
    Flight Plan(engine::Vec2 position, HomeOverlay::Target target) const;
    using Action = std::function<void()>;
    // Both actions run, also when there is no picture to fly.
    void Fly(const Flight& flight, Msg::ResourceType type, int32_t number, Action onStart, Action onEnd);

    std::vector<engine::Ref<engine::Object>> flying_;  // they lie on the home menu, which outlives the town
};

class ResourceImage : public engine::Component {
public:
    static ResourceImage* Create(std::string_view path, engine::Object* parent, Msg::ResourceType type);
    void Set(Msg::ResourceType type);  // ignores types without an icon

private:
    engine::Field<engine::Image> _image{this, "_image"};
};

}  // namespace game
