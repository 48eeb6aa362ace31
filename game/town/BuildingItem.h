#pragma once

#include <cstdint>
#include <functional>
#include <vector>

#include "data/protocol/schema/GameEnum.pb.h"
#include "engine/Fields.h"
#include "engine/Image.h"
#include "framework/HomeOverlay.h"
#include "framework/Singleton.h"

namespace game {

// What is collected flies from its building to where the player's things are counted.
class BuildingItem : public SingletonBehaviour<BuildingItem> {
public:
    static bool IsHave(int32_t resourceType, int32_t num);  // of the town's resources
    static bool IsHaveGem(int32_t num);

    // How much of the amount doesn't fit, or -1 when nothing fits: then nothing flies, and nobody is called.
    // `startAction` hears whether the balloon shall go, `endAction` whether something was left over. Nothing
    // flies either for what the header doesn't count, with 0.
    int32_t Move(int32_t resourceType, int32_t amount, engine::Vec2 position,
                 std::function<void(bool removesBalloon)> startAction,
                 std::function<void(bool isFull)> endAction, bool isRemoveBallon);
    // Trained characters, to the footer; `action` runs when the first one arrives.
    void MovePath(engine::Vec2 position, int32_t count, std::function<void()> action);

    static int32_t GetImageCount(int32_t amount);

    void OnDestroy() override;  // with all that still flies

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
    void Set(Msg::ResourceType type);  // all else changes nothing

private:
    engine::Field<engine::Image> _image{this, "_image"};
};

}  // namespace game
