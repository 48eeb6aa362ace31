#pragma once

#include <vector>

#include "engine/controls/EventSystem.h"
#include "engine/objects/Component.h"

namespace game {

// Lets one drag move everything around it that can be dragged, the nearest first, such as a list inside a
// pager.
class MultiScroller : public engine::Component, public engine::DragHandler {
public:
    void OnBeginDrag(const engine::PointerEvent& event) override;
    void OnDrag(const engine::PointerEvent& event) override;
    void OnEndDrag(const engine::PointerEvent& event) override;

private:
    template <class Function>
    void CallDragHandlers(Function function);
};

}  // namespace game
