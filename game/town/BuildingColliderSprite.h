#pragma once

#include <utility>
#include <vector>

#include "engine/controls/EventSystem.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/motion/Animator.h"
#include "game/town/BuildingGrid.h"

namespace game {

// A picture in the town that reacts to touches. A tap opens the menu or dialog of its place, or chooses the
// place that a building is moved to; a long press begins to move the building. A press doesn't count when the
// view has moved meanwhile. The kinds of pictures are in BuildingSprites.h.
class BuildingColliderSprite : public engine::Component, public engine::PointerHandler {
public:
    engine::Ref<BuildingGrid> BaseGrid;

    virtual void ReadySelectOrder(int32_t /*placeId*/, float /*x*/, float /*y*/, Msg::BuildingType) {}
    virtual void Relocate(int32_t /*placeId1*/, int32_t /*placeId2*/) {}
    virtual void Set() {}   // shows the picture for its place's level
    virtual void SetZ() {}  // what stands lower on the map lies in front
    virtual void FlashOn() {}
    virtual void FlashOff() {}
    virtual void EnabledSprite(bool /*show*/) {}
    // Whether this picture can stay when its place is refreshed with a building of that type.
    virtual bool IsFor(Msg::BuildingType) const { return false; }

    void SetSprite();  // finds its renderers
    void SetSelected(bool selected);

    void Start() override;
    void OnPointerDown(const engine::PointerEvent&) override;
    void OnPointerUp(const engine::PointerEvent&) override;

protected:
    void Pulse();
    void StopPulse();
    void PlayState(std::string_view state);

private:
    engine::Vec2 ScreenPosition() const;
    bool HasMoved() const;
    void ShortPress();
    void LongPress();

    // Its own picture, or those of its direct children, each with the material that it had.
    engine::Ref<engine::SpriteRenderer> _spriteRenderer;
    std::vector<std::pair<engine::Ref<engine::SpriteRenderer>, engine::Material>> _spriteRenderers;
    engine::Material _normalMat;
    engine::Vec2 _downPosition;
    bool _isPressDown = false;
    engine::Timer pressTimer_, _flashTimer;
};

}  // namespace game
