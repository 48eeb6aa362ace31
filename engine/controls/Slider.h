#pragma once

#include "engine/controls/Control.h"
#include "engine/controls/Direction.h"
#include "engine/objects/Fields.h"

namespace engine {

// A value between two others. Its child "Fill" covers the part that is reached, "Handle" stands at its end;
// both lie in the area that they are given, from one end to the other.
//
//     <TouchArea name="_volume" component="Slider" size="300 40" max="10" value="7" onChange="OnVolume">
//       <Object name="FillArea" anchor="stretch"><Image name="Fill"/></Object>
//       <Object name="HandleArea" anchor="stretch" margin="20 0"><Image name="Handle" size="40 40"/></Object>
//     </TouchArea>
class Slider : public Control, public DragHandler {
public:
    Event<float> onChange;

    float Value() const { return value_; }
    void SetValue(float value) { Set(value, true); }  // brought into the range
    void SetValueSilently(float value) { Set(value, false); }
    // Taken as it is, and brought into the range in Awake.
    void SetStartValue(float value) { value_ = value; }
    float Min() const { return min_; }
    float Max() const { return max_; }
    void SetMin(float min);
    void SetMax(float max);
    void SetWhole(bool whole);  // only whole numbers
    void SetDirection(Direction direction);
    // Where the value lies between Min (0) and Max (1).
    float Part() const;
    void SetPart(float part);

    void Awake() override;
    // A tap moves the value to the finger. A finger that drags a scroll view around the slider doesn't change
    // it.
    void OnPointerClick(const PointerEvent&) override;
    bool TakesDrag(const PointerEvent&) override;
    void OnBeginDrag(const PointerEvent&) override;
    void OnDrag(const PointerEvent&) override;

private:
    void Set(float value, bool notify);
    Object& Area() const;
    float PartAt(Vec2 screenPosition) const;
    void Show();

    Field<Object> fill_{this, "Fill", Optional}, handle_{this, "Handle", Optional};
    float value_ = 0, min_ = 0, max_ = 1;
    bool whole_ = false, awake_ = false;
    Direction direction_ = Direction::Right;
    float grip_ = 0;  // how far the finger that drags it is ahead of the value
};

}  // namespace engine
