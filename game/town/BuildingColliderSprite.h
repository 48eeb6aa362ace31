#pragma once

#include <utility>
#include <vector>

#include "engine/Animator.h"
#include "engine/EventSystem.h"
#include "engine/SpriteRenderer.h"
#include "game/town/BuildingGrid.h"

namespace game {

// A picture of the town that can be touched. A tap opens what the place has to offer, or names where a
// building shall move to; a long press begins to move what stands there. A press doesn't count when the view
// has moved meanwhile. What the kinds of pictures do then lies in BuildingSprites.h.
class BuildingColliderSprite : public engine::Component, public engine::PointerHandler {
public:
    engine::Ref<BuildingGrid> BaseGrid;

    virtual void ReadySelectOrder(int32_t /*placeId*/, float /*x*/, float /*y*/, Msg::BuildingType) {}
    virtual void Relocate(int32_t /*placeId1*/, int32_t /*placeId2*/) {}
    virtual void Set() {}   // looks like its place's level
    virtual void SetZ() {}  // what stands lower on the map lies in front
    virtual void FlashOn() {}
    virtual void FlashOff() {}
    virtual void EnabledSprite(bool /*show*/) {}
    // Whether it may stay when its place shows a building of that type anew.
    virtual bool IsFor(Msg::BuildingType) const { return false; }

    void SetSprite();  // finds what it is drawn from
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
