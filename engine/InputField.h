#pragma once

#include <string>

#include "engine/Control.h"
#include "engine/Fields.h"
#include "engine/Text.h"

namespace engine {

// How the last writing ended, as a touch keyboard tells it. On a desktop, Enter is done, Escape cancels, and
// a tap elsewhere takes the focus away.
enum class KeyboardStatus { Visible = 0, Done = 1, Canceled = 2, LostFocus = 3 };

// Text that the player writes. "Text" shows it, "Placeholder" stands there while it is empty.
//
//     <InputField name="_name" size="400 56" limit="24" onEndEdit="OnName">
//       <Text name="Placeholder" anchor="stretch" margin="16 4"/> <Text name="Text" anchor="stretch"
//       margin="16 4"/>
//     </InputField>
class InputField : public Control, public DragHandler {
public:
    Event<const std::string&> onChange;
    Event<const std::string&> onEndEdit;

    const std::string& GetText() const { return text_; }
    void SetText(const std::string& text);  // tells onChange, as typing does
    void SetTextSilently(const std::string& text);
    void SetPlaceholder(const std::string& text);
    void SetLimit(int characters) { limit_ = characters; }  // 0: none
    void SetMultiLine(bool multiLine) { multiLine_ = multiLine; }
    void SetSecret(bool secret);  // shows dots

    bool IsFocused() const { return focused_; }
    void Focus();
    void Unfocus() { EndEdit(KeyboardStatus::LostFocus); }
    KeyboardStatus Keyboard() const { return keyboard_; }

    void Awake() override;
    void OnDisable() override;
    void Update() override;
    void OnPointerDown(const PointerEvent&) override;
    void OnPointerClick(const PointerEvent&) override;
    void OnDrag(const PointerEvent&) override;

private:
    void EndEdit(KeyboardStatus status);

    Field<Text> label_{this, "Text", Optional}, placeholder_{this, "Placeholder", Optional};
    std::string text_, composing_;
    int limit_ = 0, cursor_ = 0, anchor_ = 0;
    bool multiLine_ = false, secret_ = false, focused_ = false;
    KeyboardStatus keyboard_ = KeyboardStatus::Done;
};

}  // namespace engine
