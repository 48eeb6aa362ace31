#pragma once

#include "engine/controls/EventSystem.h"
#include "engine/controls/ScrollBar.h"
#include "engine/objects/Component.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"

namespace engine {

// What a scroll view does when its content is pulled past the end.
enum class Edges { Elastic, Clamped, Free };
bool FromText(std::string_view text, Edges& value);  // "elastic", "clamped", "free"

// A window on something larger. What is shown lies in the child "Content", the window is the child "Viewport"
// or, without one, the view itself; neither needs to be named in the code.
//
//     <ScrollView name="_list" anchor="stretch" horizontal="false">
//       <Mask name="Viewport" component="TouchArea" anchor="stretch">
//         <VerticalGroup name="Content" component="SizeFitter" anchor="stretch top" fitHeight="true"/>
//       </Mask>
//       <Use layout="common/ScrollBar"/>
//     </ScrollView>
//
// Attributes: horizontal, vertical (true or false), edges.
class ScrollView : public Component, public DragHandler {
public:
    // Whenever the position changes, with its new value.
    Event<Vec2> onScroll;

    Object* Content() const { return content_.Get(); }
    void SetContent(Object* content) { content_ = content; }
    Object& Viewport() const;

    // From 0 at the left and at the bottom to 1 at the right and at the top. Content that isn't larger than
    // the window stands at its beginning.
    Vec2 Position() const;
    void SetPosition(Vec2 position);
    void SetPositionX(float x) { SetPosition({x, Position().y}); }
    void SetPositionY(float y) { SetPosition({Position().x, y}); }

    Vec2 Velocity() const { return velocity_; }  // units a second
    void SetVelocity(Vec2 velocity) { velocity_ = velocity; }
    void Stop() { velocity_ = {}; }
    bool IsDragging() const { return dragging_; }

    bool IsHorizontal() const { return horizontal_; }
    bool IsVertical() const { return vertical_; }
    void SetHorizontal(bool on) { horizontal_ = on; }
    void SetVertical(bool on) { vertical_ = on; }
    void SetEdges(Edges edges) { edges_ = edges; }
    // When code moves the content during a drag, the drag usually ends. With this it goes on from the new
    // place.
    void SetKeepsDrag(bool keeps) { keepsDrag_ = keeps; }

    void Awake() override;
    void OnDisable() override;
    void LateUpdate() override;
    void OnDragPossible(const PointerEvent&) override;
    bool TakesDrag(const PointerEvent&) override;
    void OnBeginDrag(const PointerEvent&) override;
    void OnDrag(const PointerEvent&) override;
    void OnEndDrag(const PointerEvent&) override;
    bool OnWheel(float steps) override;

protected:
    // After every move, before onScroll.
    virtual void OnMoved() {}
    // How far the content has been scrolled from its beginning (left, top), and how far it can be.
    Vec2 Offset() const;
    void SetOffset(Vec2 offset);
    Vec2 Room() const;
    // As SetOffset, for code that decides the place: also sets the velocity to 0 and ends a drag, unless
    // SetKeepsDrag is on.
    void Put(Vec2 offset);
    Vec2 ViewSize() const { return Viewport().place.Size(); }

private:
    Rect ContentRect() const;  // in the viewport's units
    void ReportScroll();
    void Follow(Vec2 finger);  // starts from the present places of finger and content

    Field<Object> content_{this, "Content", Optional}, viewport_{this, "Viewport", Optional};
    Field<ScrollBar> horizontalBar_{this, "HorizontalBar", Optional};
    Field<ScrollBar> verticalBar_{this, "VerticalBar", Optional};
    bool horizontal_ = true, vertical_ = true, dragging_ = false, keepsDrag_ = false;
    Edges edges_ = Edges::Elastic;
    int finger_ = 0;  // that drags it
    Vec2 velocity_;
    // Where the finger began on the viewport, where it is, and where the content began, without resistance.
    Vec2 dragStart_, dragNow_, offsetAtStart_;
    Vec2 lastOffset_, reportedRoom_{-1, -1}, reportedPosition_{-1, -1};
    bool showing_ = false;  // it is moving the bars itself, and ignores their events
};

}  // namespace engine
