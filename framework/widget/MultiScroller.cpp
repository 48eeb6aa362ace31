/*
 * Sends the begin, each movement and the end of a drag to the drag handlers on its own object
 * first and then on each ancestor in turn. All three events go through one template, which looks
 * up the receivers anew every time, so a change in the hierarchy counts from the next event on.
 */
#include "framework/widget/MultiScroller.h"

#include "engine/objects/Object.h"

namespace game {

template <class Function>
void MultiScroller::CallDragHandlers(Function function) {
    // Gathered before the first call, since a handler may change the components or parents being
    // walked. Each reference is tested again before its turn.
    std::vector<engine::Ref<engine::Component>> around;
    // Every MultiScroller is passed over, this one included; otherwise it would call itself
    // without end.
    for (const engine::Object* object = &GetObject(); object; object = object->Parent())
        for (const auto& component : object->Components())
            if (dynamic_cast<DragHandler*>(component.get()) && !dynamic_cast<MultiScroller*>(component.get()))
                around.emplace_back(component.get());
    for (const auto& component : around)
        if (component) function(dynamic_cast<DragHandler&>(*component));
}

void MultiScroller::OnBeginDrag(const engine::PointerEvent& event) {
    CallDragHandlers([&](DragHandler& handler) { handler.OnBeginDrag(event); });
}
void MultiScroller::OnDrag(const engine::PointerEvent& event) {
    CallDragHandlers([&](DragHandler& handler) { handler.OnDrag(event); });
}
void MultiScroller::OnEndDrag(const engine::PointerEvent& event) {
    CallDragHandlers([&](DragHandler& handler) { handler.OnEndDrag(event); });
}

}  // namespace game
