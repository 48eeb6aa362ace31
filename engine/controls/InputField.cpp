/*
 * Lets the player edit a text with keys, an input method and touches. While the field is focused,
 * Update passes each typing to Type, and from there changes go through Insert and cursor moves
 * through MoveCursor. Both end in Show, which writes text_ and composing_ into the label and then
 * places the caret, the scrolling and the text area from it. cursor_ and anchor_ are byte offsets
 * that have to lie within text_ and at the start of a character, so whoever replaces text_ sets
 * them too.
 */
#include "engine/controls/InputField.h"

#include <algorithm>

#include "engine/base/Clock.h"
#include "engine/base/Utf8.h"
#include "engine/graphics/Canvas.h"
#include "engine/objects/Object.h"
#include "engine/system/System.h"

namespace engine {
namespace {

// The start of the character before `at`, or 0 at the beginning. In "aé", which has 3 bytes, 3
// leads to 1: byte 2 only continues the é.
size_t Previous(const std::string& text, size_t at) {
    if (at > 0) --at;
    while (at > 0 && IsContinuationByte(text[at])) --at;
    return at;
}

// The areas of a text between two of its bytes, one for each line.
std::vector<Rect> Selection(const Text& text, size_t begin, size_t end) {
    if (begin == end) return {};
    const Rect area = text.GetObject().place.LocalRect();
    const float height = text.LineHeight();
    const Vec2 from = text.PositionOf(begin), to = text.PositionOf(end);
    std::vector<Rect> lines;
    // Goes down line by line; the half line of tolerance keeps rounding from adding or losing one.
    // With a height of 20, from.y 60 and to.y 20, it gives lines at 60, 40 and 20, and only the
    // last ends at to.x.
    for (float y = from.y; y > to.y - height / 2; y -= height) {
        const float left = y == from.y ? from.x : area.x;
        const float right = y < to.y + height / 2 ? to.x : area.Right();
        lines.push_back({left, y, right - left, height});
    }
    return lines;
}

// The cursor and the selection, in the units of the text that it stands in.
class Caret : public Graphic {
public:
    void Set(std::vector<Rect> selection, Rect bar) {
        selection_ = std::move(selection);
        bar_ = bar;
        Changed();
    }
    void SetBarVisible(bool visible) {
        // Update calls this every frame, but the mesh changes only when the blinking flips.
        if (visible == barVisible_) return;
        barVisible_ = visible;
        Changed();
    }

protected:
    void Build(Mesh& mesh) override {
        for (const Rect& rect : selection_) mesh.Add(nullptr, rect, {0, 0, 1, 1}, GetColor().WithAlpha(0.3f));
        if (barVisible_) mesh.Add(nullptr, bar_, {0, 0, 1, 1}, GetColor());
    }

private:
    std::vector<Rect> selection_;
    Rect bar_;
    bool barVisible_ = true;
};

}  // namespace

void InputField::Awake() {
    if (label_) {
        label_->SetRichText(false);
        label_->SetWrapping(multiLine_);
        // The place at rest: KeepInView measures its scrolling from here, and Show puts the label
        // back here when the writing ends.
        labelPlace_ = label_->GetObject().place.Position();
    }
    Show();
}

void InputField::SetPlaceholder(const std::string& text) {
    if (placeholder_) placeholder_->SetText(text);
}

void InputField::SetText(std::string text) {
    if (text == text_) return;
    SetTextSilently(std::move(text));
    onChange(text_);
}

void InputField::SetTextSilently(std::string text) {
    text_ = std::move(text);
    cursor_ = anchor_ = text_.size();
    Show();
}

void InputField::Focus() {
    // Comes before the check, so that a field that is already focused is selected again; Update
    // ends the writing once something else is selected.
    EventSystem::Select(&GetObject());
    if (focused_) return;
    focused_ = true;
    keyboard_ = KeyboardStatus::Visible;
    before_ = text_;
    cursor_ = anchor_ = text_.size();
    Show();
}

// focused_ is cleared before Show, which then hides the caret and scrolls back instead of setting
// the text area again. What an input method was still composing is dropped.
void InputField::EndEdit(KeyboardStatus status) {
    if (!focused_) return;
    focused_ = false;
    keyboard_ = status;
    composing_.clear();
    Input::SetTextArea({});
    Show();
    // A handler of onChange may destroy this field. The reference tells, so that no member is
    // touched afterwards.
    const Ref<InputField> self = this;
    if (status == KeyboardStatus::Canceled) SetText(before_);
    if (self) onEndEdit(text_);
}

// Ends the writing without calling onEndEdit, and keeps what was typed so far.
void InputField::OnDisable() {
    Control::OnDisable();
    if (!focused_) return;
    focused_ = false;
    keyboard_ = KeyboardStatus::LostFocus;
    Input::SetTextArea({});
    Show();
}

void InputField::Update() {
    if (!focused_) return;
    if (EventSystem::Selected() != &GetObject()) return EndEdit(KeyboardStatus::LostFocus);
    if (Input::BackWentDown()) {
        Input::TakeBack();
        return EndEdit(KeyboardStatus::Canceled);
    }
    // A typing can end the writing, as Enter does in a single line, so the focus is checked before
    // each one and the rest is dropped.
    const auto typed = Input::Typed();
    for (const Typing& typing : typed)
        if (focused_) Type(typing);
    if (!focused_) return;
    if (!Input::TextArea()) Show();  // another field has cleared it
    // Half a second on, half a second off: 0.3 s gives 0, which is even and visible, 0.7 s gives 1
    // and hides the bar. ShowCaret restarts the time, so the bar is visible right after each
    // change.
    const double shown = Clock::RealSeconds() - blinkStart_;
    if (auto* caret = static_cast<Caret*>(caret_.Get()))
        caret->SetBarVisible(static_cast<int>(shown * 2) % 2 == 0);
}

// --- Writing ---------------------------------------------------------------------------------------------

void InputField::Type(const Typing& typing) {
    // Text in composition takes the place of the selection at once, but stays out of text_, and so
    // out of onChange and the limit, until it arrives as a normal typing.
    if (typing.composing) {
        if (anchor_ != cursor_) Insert("");
        composing_ = typing.text;
        composingCursor_ = std::min(composing_.size(), static_cast<size_t>(std::max(0, typing.cursor)));
        return Show();
    }
    composing_.clear();
    if (typing.key == Key::None) {
        Insert(typing.text);
    } else {
        Press(typing.key, typing.selects);
    }
}

void InputField::Press(Key key, bool selects) {
    const size_t from = std::min(cursor_, anchor_), to = std::max(cursor_, anchor_);
    // Without a line break before the cursor, rfind gives npos, and npos + 1 is 0. At cursor 0 the
    // subtraction would wrap around and search the whole text, so Home handles that case itself.
    const auto lineStart = [&] { return text_.rfind('\n', cursor_ - 1) + 1; };
    // PositionOf gives the lower edge of a line, so the half aims at the middle of another. With a
    // line height of 20 and the cursor at y 40, Up looks at 70, in the line from 60 to 80, and
    // Down at 30, in the line from 20 to 40.
    const auto besideLine = [&](float lines) {
        return label_->ByteAt(label_->PositionOf(cursor_) + Vec2{0, label_->LineHeight() * (lines + 0.5f)});
    };
    switch (key) {
        case Key::Backspace:
        case Key::Delete:
            // Without a selection, the character beside the cursor is selected first, and Insert
            // then removes it like any other selection.
            if (from == to)
                anchor_ = key == Key::Delete ? NextCharacter(text_, cursor_) : Previous(text_, cursor_);
            return Insert("");
        case Key::Left:
            // An arrow without selecting only collapses a selection to its edge, and doesn't go
            // one character further.
            return MoveCursor(from != to && !selects ? from : Previous(text_, cursor_), selects);
        case Key::Right:
            return MoveCursor(from != to && !selects ? to : NextCharacter(text_, cursor_), selects);
        case Key::Up:
            return MoveCursor(multiLine_ && label_ ? besideLine(1) : 0, selects);
        case Key::Down:
            return MoveCursor(multiLine_ && label_ ? besideLine(-1) : text_.size(), selects);
        case Key::Home:
            return MoveCursor(cursor_ == 0 ? 0 : lineStart(), selects);
        case Key::End:
            return MoveCursor(std::min(text_.find('\n', cursor_), text_.size()), selects);
        case Key::Enter:
            return multiLine_ ? Insert("\n") : EndEdit(KeyboardStatus::Done);
        case Key::SelectAll:
            anchor_ = 0;
            return MoveCursor(text_.size(), true);
        case Key::Copy:
        case Key::Cut:
            if (from == to) return;
            System::CopyText(std::string_view(text_).substr(from, to - from));
            if (key == Key::Cut) Insert("");
            return;
        case Key::Paste:
            return Insert(System::CopiedText());
        case Key::None:
            return;
    }
}

// Replaces the selection, or inserts at the cursor if there is none. Deleting is the insertion of
// an empty text.
void InputField::Insert(std::string_view text) {
    const size_t from = std::min(cursor_, anchor_), to = std::max(cursor_, anchor_);
    std::string changed = text_.substr(0, from);
    const std::string rest = text_.substr(to);
    // Counts down for each new character. With a limit of 24 and 20 characters kept, room is 4 and
    // the fifth new one stops the loop. Without a limit it starts at -1 and never meets 0.
    int room = limit_ > 0 ? std::max(0, limit_ - CountCharacters(changed) - CountCharacters(rest)) : -1;
    for (const char c : text) {
        // Where char is signed, the bytes of characters beyond ASCII are negative; the first
        // comparison keeps them from being dropped as control characters.
        const bool isControl = (c >= 0 && c < ' ') || c == 127;
        if (isControl && !(c == '\n' && multiLine_)) continue;
        // Continuation bytes aren't counted, so the limit never cuts a character in two.
        if (!IsContinuationByte(c) && room-- == 0) break;
        changed += c;
    }
    cursor_ = anchor_ = changed.size();
    changed += rest;
    const bool isNew = changed != text_;
    text_ = std::move(changed);
    Show();
    // Comes last, so that handlers find text, cursor and label in agreement.
    if (isNew) onChange(text_);
}

void InputField::MoveCursor(size_t to, bool selects) {
    cursor_ = to;
    if (!selects) anchor_ = to;
    Show();
}

// --- Touches ---------------------------------------------------------------------------------------------

size_t InputField::ByteAt(Vec2 screenPosition) const {
    if (!label_) return text_.size();
    return std::min(text_.size(), label_->ByteAt(PointerEvent::On(label_->GetObject(), screenPosition)));
}

void InputField::OnPointerDown(const PointerEvent& event) {
    Control::OnPointerDown(event);
    // During a composition the label holds more than text_, so its byte positions wouldn't fit the
    // cursor.
    if (focused_ && composing_.empty()) MoveCursor(ByteAt(event.position), false);
}

void InputField::OnPointerClick(const PointerEvent& event) {
    // In a focused field, OnPointerDown has already moved the cursor.
    if (!AcceptsInput() || focused_) return;
    Focus();
    MoveCursor(ByteAt(event.position), false);
}

void InputField::OnDrag(const PointerEvent& event) {
    if (focused_ && composing_.empty()) MoveCursor(ByteAt(event.position), true);
}

// --- Looks -----------------------------------------------------------------------------------------------

void InputField::Show() {
    if (placeholder_) placeholder_->SetEnabled(text_.empty() && composing_.empty());
    if (!label_) return;
    std::string shown = text_;
    // insert throws when cursor_ is beyond the end of text_.
    shown.insert(cursor_, composing_);
    label_->SetText(std::move(shown));
    if (!focused_) {
        label_->GetObject().place.SetPosition(labelPlace_);
        if (caret_) caret_->GetObject().SetActive(false);
        return;
    }
    // Has to follow SetText, since the position is looked up in the text now shown.
    const Vec2 cursor = label_->PositionOf(cursor_ + (composing_.empty() ? 0 : composingCursor_));
    ShowCaret(cursor);
    KeepInView(cursor);
    Input::SetTextArea(AreaOnScreen());
}

void InputField::ShowCaret(Vec2 cursor) {
    auto* caret = static_cast<Caret*>(caret_.Get());
    if (!caret) {
        // As a child of the label the caret scrolls along with it, and anchored at the label's
        // pivot it shares the origin of the label's own units.
        Object& object = Object::Make("Caret", &label_->GetObject());
        const Vec2 pivot = label_->GetObject().place.Pivot();
        object.place.SetAnchors(pivot, pivot);
        caret = &object.Add<Caret>();
        caret->SetRaycastTarget(false);
        caret_ = caret;
    }
    caret->GetObject().SetActive(true);
    caret->SetColor(label_->GetColor());
    std::vector<Rect> selection;
    if (composing_.empty())
        selection = Selection(*label_, std::min(cursor_, anchor_), std::max(cursor_, anchor_));
    caret->Set(std::move(selection), {cursor.x - 1, cursor.y, 2, label_->LineHeight()});
    blinkStart_ = Clock::RealSeconds();
}

// Scrolls the text, if necessary, just far enough to show the cursor.
void InputField::KeepInView(Vec2 cursor) {
    // Moves the shift only as far as the limits demand. For an area from 0 to 200 and a cursor at
    // 250, they are -250 and -52, so a shift of 0 becomes -52 and the bar stands at 198. If the
    // area is too small for both limits, `least` wins.
    const auto follow = [](float shift, float least, float most) {
        return std::min(std::max(shift, least), std::max(least, most));
    };
    Place& place = label_->GetObject().place;
    const Rect area = place.LocalRect();
    const Vec2 shift = place.Position() - labelPlace_;
    const float x = follow(shift.x, area.x - cursor.x, area.Right() - 2 - cursor.x);
    const float y = follow(shift.y, area.y - cursor.y, area.Top() - label_->LineHeight() - cursor.y);
    // The text goes only left and up from its place at rest, so no gap opens before its beginning.
    place.SetPosition(labelPlace_ + Vec2{std::min(0.f, x), std::max(0.f, y)});
}

Rect InputField::AreaOnScreen() const {
    const Canvas* canvas = Canvas::Of(GetObject());
    Vec2 corners[4];
    GetObject().place.WorldCorners(corners);
    const Vec2 min = canvas ? canvas->WorldToScreen(corners[0]) : corners[0];
    const Vec2 max = canvas ? canvas->WorldToScreen(corners[2]) : corners[2];
    return {min.x, min.y, max.x - min.x, max.y - min.y};
}

}  // namespace engine
