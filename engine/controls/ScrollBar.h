#pragma once

#include "engine/controls/Control.h"
#include "engine/controls/Direction.h"
#include "engine/objects/Fields.h"

namespace engine {

// Shows which part of something long is in view, and moves it. Its child "Handle" fills that part. When all
// is in view, nothing of it is drawn.
//
//     <TouchArea name="VerticalBar" component="ScrollBar" anchor="stretch right" size="12 0" direction="up">
//       <Image name="Handle" anchor="stretch"/>
//     </TouchArea>
class ScrollBar : public Control, public DragHandler {
public:
    Event<float> onChange;

    // 0 at the beginning of its direction, 1 at the end.
    float Value() const { return value_; }
    void SetValue(float value);
    // The part in view, of the whole.
    float Size() const { return size_; }
    void SetSize(float size);
    Direction GetDirection() const { return direction_; }
    void SetDirection(Direction direction);

    void Awake() override;
    void OnPointerDown(const PointerEvent&) override;
    void OnDrag(const PointerEvent&) override;

private:
    const Object& Track() const;
    float HandlePart() const;  // of the track
    void Show();

    Field<Object> handle_{this, "Handle", Optional};
    float value_ = 0, size_ = 0.2f, grip_ = 0;
    Direction direction_ = Direction::Right;
};

}  // namespace engine
