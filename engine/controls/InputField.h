#pragma once

#include <string>

#include "engine/controls/Control.h"
#include "engine/graphics/Text.h"
#include "engine/objects/Fields.h"
#include "engine/system/Input.h"

namespace engine {

// How the last writing ended, as a touch keyboard reports it. On a desktop, Enter is done, Escape cancels,
// and a tap elsewhere takes the focus away.
enum class KeyboardStatus { Visible = 0, Done = 1, Canceled = 2, LostFocus = 3 };

// Text that the player writes. "Text" shows it, "Placeholder" stands there while it is empty. What is longer
// than the field scrolls along with the cursor, so "Text" should lie in a Mask.
//
//     <Image name="_name" component="InputField" sprite="ui/input" size="400 56" limit="24">
//       <Mask name="Area" anchor="stretch" margin="16 4">
//         <Text name="Placeholder" anchor="stretch"/>
//         <Text name="Text" anchor="stretch" align="left"/>
//       </Mask>
//     </Image>
class InputField : public Control, public DragHandler {
public:
    Event<const std::string&> onChange;
    Event<const std::string&> onEndEdit;

    const std::string& GetText() const { return text_; }
    void SetText(std::string text);  // calls onChange, as typing does
    void SetTextSilently(std::string text);
    void SetPlaceholder(const std::string& text);
    // How much can be typed, in characters; 0: any length.
    void SetLimit(int characters) { limit_ = characters; }
    void SetMultiLine(bool multiLine) { multiLine_ = multiLine; }

    bool IsFocused() const { return focused_; }
    void Focus();
    KeyboardStatus Keyboard() const { return keyboard_; }

    void Awake() override;
    void OnDisable() override;
    void Update() override;
    int UpdateOrder() const override { return -200; }  // Escape is for the writing first
    void OnPointerDown(const PointerEvent&) override;
    void OnPointerClick(const PointerEvent&) override;
    bool TakesDrag(const PointerEvent&) override { return focused_; }
    void OnDrag(const PointerEvent&) override;

private:
    void Type(const Typing& typing);
    void Press(Key key, bool selects);
    void Insert(std::string_view text);
    void MoveCursor(size_t to, bool selects);
    size_t ByteAt(Vec2 screenPosition) const;
    void EndEdit(KeyboardStatus status);
    void Show();
    void ShowCaret(Vec2 cursor);
    void KeepInView(Vec2 cursor);
    Rect AreaOnScreen() const;  // in pixels, from the lower left

    Field<Text> label_{this, "Text", Optional}, placeholder_{this, "Placeholder", Optional};
    std::string text_, before_;  // `before_` is the text as it was when the writing began
    std::string composing_;      // what an input method has at the cursor, not yet part of the text
    // In bytes; the selection lies between cursor_ and anchor_.
    size_t cursor_ = 0, anchor_ = 0, composingCursor_ = 0;
    Vec2 labelPlace_;
    Ref<Component> caret_;
    double blinkStart_ = 0;
    int limit_ = 0;
    bool multiLine_ = false, focused_ = false;
    KeyboardStatus keyboard_ = KeyboardStatus::Done;
};

}  // namespace engine
