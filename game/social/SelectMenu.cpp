/*
 * Keeps a drop-down list and two arrow buttons on one index. A choice in the list, a tap on an
 * arrow and a new menu all end in ChangeIndex, which clamps the index and updates the widgets.
 */
#include "game/social/SelectMenu.h"

#include <algorithm>

#include "framework/shared/StringExtension.h"
#include "framework/widget/ButtonExtension.h"

namespace game {

void SelectMenu::Awake() {
    if (!_dropDown) _dropDown = Get<engine::DropDown>();
    _dropDown->onChange.Add(*this, [this](int index) { ChangeIndex(index); });
    BindDelayedTap(*_btnLeft, UiSound::Play_ui_select_d, [this] { ChangeIndex(index_ - 1); });
    BindDelayedTap(*_btnRight, UiSound::Play_ui_select_c, [this] { ChangeIndex(index_ + 1); });
}

void SelectMenu::SetSelectMenu(const std::vector<std::string>& menuList) {
    // Awake may not have run yet, and it is what finds _dropDown when the layout names none.
    WakeNow();
    std::vector<std::string> texts;
    for (const std::string& id : menuList) texts.push_back(Localize(id));
    _dropDown->ClearOptions();
    _dropDown->AddOptions(texts);
    _countMax = static_cast<int>(texts.size());
    ChangeIndex(0);
}

void SelectMenu::ChangeIndex(int index) {
    // The lower bound is applied last, so an empty menu gives 0 and not -1. With three texts,
    // index 3 becomes 2.
    index_ = std::max(std::min(index, _countMax - 1), 0);
    const bool isFirst = index_ == 0, isLast = !isFirst && index_ == _countMax - 1;
    _btnLeft->SetInteractable(!isFirst);
    _iconLeftBtnDisable->SetActive(isFirst);
    _btnRight->SetInteractable(!isLast);
    _iconRightBtnDisable->SetActive(isLast);
    // Set silently, since a normal change would call onChange and enter this method again.
    _dropDown->SetValueSilently(index_);
}

void SelectMenu::SetCustomTemplate(const CustomDropDownTemplate& look) {
    WakeNow();
    _dropDown->SetTemplate(&look.GetObject());
    _dropDown->SetItemLabel(look.Label());
}

}  // namespace game
