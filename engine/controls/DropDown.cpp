/*
 * Keeps a list of options with one chosen index and unfolds them as a copy of the template. Show
 * clones the template, FillList makes an entry for each option, and PlaceList sizes the copy and
 * decides whether it opens downwards or upwards. A choice goes through Set, as values from code
 * do. list_ alone tells whether the list is open, and Hide clears it.
 */
#include "engine/controls/DropDown.h"

#include <algorithm>

#include "engine/assets/Layout.h"
#include "engine/controls/Button.h"
#include "engine/controls/LayoutGroups.h"
#include "engine/controls/ScrollView.h"
#include "engine/controls/Toggle.h"
#include "engine/controls/TouchArea.h"
#include "engine/graphics/Canvas.h"
#include "engine/system/Input.h"

namespace engine {

void DropDown::Awake() {
    if (template_) template_->SetActive(false);
    RefreshShownValue();
}

void DropDown::ClearOptions() {
    options_.clear();
    value_ = 0;
    RefreshShownValue();
}

void DropDown::AddOptions(const std::vector<std::string>& options) {
    options_.insert(options_.end(), options.begin(), options.end());
    RefreshShownValue();
}

void DropDown::Set(int value, bool notify) {
    // Without options the range is 0 to 0, so the value stays 0 and the label is empty.
    value = std::clamp(value, 0, std::max(0, static_cast<int>(options_.size()) - 1));
    if (value == value_) return;
    value_ = value;
    RefreshShownValue();
    if (notify) onChange(value);
}

void DropDown::RefreshShownValue() {
    if (label_) label_->SetText(value_ < static_cast<int>(options_.size()) ? options_[value_] : "");
}

void DropDown::OnPointerClick(const PointerEvent&) {
    if (!AcceptsInput()) return;
    if (IsOpen()) {
        Hide();
    } else {
        Show();
    }
}

// The list is closed for good here; otherwise list_ would stay set and the list would still count
// as open when the control is enabled again.
void DropDown::OnDisable() {
    Control::OnDisable();
    Hide();
}

void DropDown::Update() {
    if (!IsOpen() || !Input::BackWentDown()) return;
    Input::TakeBack();
    Hide();
}

void DropDown::Show() {
    if (IsOpen() || !template_) return;
    list_ = Layout::Clone(*template_, &GetObject(), "Dropdown List");
    if (!list_) return;
    list_->SetLast();

    // Puts the list in front of everything, and around it an area that takes the taps beside the list.
    Canvas& front = list_->GetOrAdd<Canvas>();
    front.SetSorting({SortingLayer::PopupDialog, 30000});
    front.SetMasked(false);
    Object& around = Object::Make("Around", list_.Get());
    // The first child lies behind the others, so the entries get their taps before this area does.
    around.SetFirst();
    around.place.SetSize({10000, 10000});
    around.Add<TouchArea>();
    around.Add<Button>().onClick.Add(*this, [this] { Hide(); });
    // Keeps a layout group on the list from giving the area a place among its children.
    around.Add<LayoutElement>().SetIgnored(true);

    list_->SetActive(true);
    FillList();
    PlaceList();
}

void DropDown::FillList() {
    Object* item = list_->Find("Item");
    if (!item || !item->Parent()) return;
    // itemLabel_ names the label in the template, so the matching one in each copy is found by its
    // name.
    const std::string labelName = itemLabel_ ? itemLabel_->GetObject().Name() : "ItemLabel";
    for (int i = 0; i < static_cast<int>(options_.size()); ++i) {
        Object* made = Layout::Clone(*item, item->Parent(), "Item" + std::to_string(i));
        if (!made) break;
        made->SetActive(true);
        if (Object* label = made->Find(labelName))
            if (auto* text = label->Get<Text>()) text->SetText(options_[i]);
        auto* toggle = made->Get<Toggle>();
        if (!toggle) continue;
        // Set silently and before the listener is added, so filling the list chooses nothing.
        toggle->SetOnSilently(i == value_);
        toggle->onChange.Add(*this, [this, i](bool) {  // a tap on the chosen entry switches it off
            // Closed first, so that handlers of the drop-down's onChange find it closed.
            Hide();
            SetValue(i);
        });
    }
    item->Destroy();
}

void DropDown::PlaceList() {
    // The sizes read below are right only after the new entries have been laid out.
    RebuildNow(*list_);
    Place& place = list_->place;
    if (auto* scroll = list_->GetBelow<ScrollView>(); scroll && scroll->Content()) {
        // Takes away the height that the entries leave empty: with a viewport of 300 and a content
        // of 120, a list 400 high shrinks to 220.
        const float spare = scroll->Viewport().place.Size().y - scroll->Content()->place.Size().y;
        if (spare > 0) place.SetHeight(place.Size().y - spare);
        // The first entry is at 1 and the last at 0; the second of five gives 0.75. A single entry
        // would divide by 0.
        if (options_.size() > 1)  // scrolls to the chosen entry
            scroll->SetPositionY(1 - static_cast<float>(value_) / static_cast<float>(options_.size() - 1));
    }
    // Opens the list upwards if it only fits there.
    const Canvas* canvas = Canvas::RootOf(GetObject());
    if (!canvas) return;
    const Place& screen = canvas->GetObject().place;
    // The list hangs below the control at a negative y, so the gap is that y with its sign turned.
    const float height = place.Size().y, gap = -place.Position().y;
    Vec2 corners[4];
    place.WorldCorners(corners);
    const float below = screen.WorldToLocal(corners[0]).y - screen.LocalRect().y;
    GetObject().place.WorldCorners(corners);
    const float above = screen.LocalRect().Top() - screen.WorldToLocal(corners[1]).y;
    // With height 300 and gap 10, a list that goes past the lower edge turns upwards if at least
    // 310 is free above the control, and otherwise stays below.
    if (below >= 0 || above < height + gap) return;
    place.SetAnchors({place.AnchorMin().x, 1}, {place.AnchorMax().x, 1});
    place.SetPivot({place.Pivot().x, 0});
    place.SetY(gap);
}

void DropDown::Hide() {
    if (Object* list = list_.Get()) list->Destroy();
    list_ = nullptr;
}

}  // namespace engine
