/*
 * Keeps the chosen sort key and the order in step with a drop-down, and raises one event without
 * arguments when either changes, so listeners read the new state from the menu. A tap on the
 * button unfolds the list, and a choice there stores its index. The buttons inside the list flip
 * the order or fold it up.
 */
#include "framework/widget/SortMenu.h"

#include <algorithm>

#include "framework/shared/GameHooks.h"
#include "framework/shared/StringExtension.h"

namespace game {

void SortMenu::Awake() {
    if (!_dropDown) _dropDown = Get<engine::DropDown>();
    _dropDown->onChange.Add(*this, [this](int index) { OnDropDownEvent(index); });
    _btnOpen->SetBtnEvent([this](engine::Button&) { OnOpenBtnEvent(); }, UiSound::Play_ui_select_c);
}

void SortMenu::SetSortMenu(const std::vector<std::string>& textIds) {
    std::vector<std::string> texts;
    for (const std::string& id : textIds) texts.push_back(Localize(id));
    _dropDown->ClearOptions();
    _dropDown->AddOptions(texts);
    // An earlier choice survives a new set of texts if its index still fits; otherwise the last
    // key is taken.
    ChangeIndex(index_);
}

void SortMenu::ChangeIndex(int index) {
    // With three options an index of 5 becomes 2. With none the upper bound is max(-1, 0) = 0,
    // which keeps the range valid for clamp.
    index_ = std::clamp(index, 0, std::max(static_cast<int>(_dropDown->Options().size()) - 1, 0));
    _dropDown->SetValueSilently(index_);
}

void SortMenu::ToggleSort() {
    IsDescSort = !IsDescSort;
    OnSortMenuChangedEvent();
}

void SortMenu::SetIsInteractive(bool isOn) { _btnOpen->SetIsInteractable(isOn); }

LocalizeText* SortMenu::GetSortOrderText() const {
    engine::Object* list = _dropDown->GetObject().FindChild("Dropdown List");
    // Null as long as no such list is found, so ShowOrder then does nothing.
    engine::Object* text = list ? list->Find("SortOrder") : nullptr;
    return text ? text->Get<LocalizeText>() : nullptr;
}

void SortMenu::ShowOrder() {
    if (LocalizeText* text = GetSortOrderText())
        text->SetTextId(IsDescSort ? "Social_common_text_13" : "Social_common_text_12");
}

void SortMenu::OnOpenBtnEvent() {
    _dropDown->Show();
    // Comes after Show, because the label is looked up inside the unfolded list.
    ShowOrder();
}

void SortMenu::OnDropDownEvent(int index) {
    GameHooks::Get().PostSe(UiSound::Play_ui_select_c);
    // Stored before the event, so that listeners who ask for Index() or Key() get the new key.
    index_ = index;
    OnSortMenuChangedEvent();
}

void SortMenu::OnButtonAscEvent() {
    GameHooks::Get().PostSe(UiSound::Play_ui_select_b);
    IsDescSort = !IsDescSort;
    ShowOrder();
    OnSortMenuChangedEvent();
}

void SortMenu::OnButtonCloseEvent() {
    GameHooks::Get().PostSe(UiSound::Play_ui_cancel);
    _dropDown->Hide();
}

}  // namespace game
