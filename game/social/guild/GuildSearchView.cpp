#include "game/social/guild/GuildSearchView.h"

#include "engine/objects/Need.h"
#include "framework/shared/StringExtension.h"
#include "game/avatar/SocialDefine.h"
#include "game/social/guild/DialogGuildLanguage.h"
#include "game/social/guild/DialogGuildSearch.h"

namespace game {

void GuildSearchView::Awake() {
    const auto turn = [this](bool isOpen) {
        SetIsOpen(isOpen);
        OnOpened(isOpen);
    };
    BindDelayedTap(*_btnOpenPanel, [turn] { turn(true); });
    BindDelayedTap(*_btnClosePanel, [turn] { turn(false); });
    BindDelayedTap(*_btnLanguage, [this] {
        DialogGuildLanguage::Open(_currentLangId, true,
                                  Guard([this](int32_t language) { UpdateSelectedLanguage(language); }));
    });
    _btnNameSearch->SetBtnEvent([this](engine::Button&) { DialogGuildSearch::Open(GetSearchData()); },
                                UiSound::Play_ui_select_a);
    ButtonExtension::OnValueChangedExt(
        *_enableJoinSwitch, [this](engine::Toggle& toggle) { UpdateSwitchButton(toggle.IsOn()); },
        UiSound::Play_ui_select_a);

    const auto showCanSearch = [this](const std::string& text) {
        _btnNameSearch->SetIsInteractable(_isOpenDetailPanel || !text.empty());
    };
    _inputName->SetPlaceholder(Localize("Guild_search_hint"));
    _inputName->onChange.Add(*this, showCanSearch);
    _inputName->onEndEdit.Add(*this, showCanSearch);

    std::vector<std::string> choices;
    for (const int32_t points : SocialDefine::GigantPointSelectList)
        choices.push_back(std::to_string(points));
    _minGigantPoint->SetSelectMenu(choices);
    _minTrophy->SetSelectMenu(choices);
    UpdateSelectedLanguage(SocialDefine::AllLanguageId);
    UpdateSwitchButton(true);
    SetIsOpen(false);
}

void GuildSearchView::SetIsOpen(bool isOpen) {
    _isOpenDetailPanel = isOpen;
    _btnOpenPanel->GetObject().SetActive(!isOpen);
    _btnClosePanel->GetObject().SetActive(isOpen);
    _conditionPanelTr->SetActive(isOpen);
    _inputName->SetInteractable(!isOpen);
    _btnNameSearch->SetIsInteractable(isOpen || !_inputName->GetText().empty());
}

void GuildSearchView::UpdateSwitchButton(bool isOn) {
    Need<engine::Text>(_enableJoinSwitch->GetObject(), "Text")
        .SetText(Localize(isOn ? "Social_guild_text_78" : "Social_guild_text_79"));
    ButtonExtension::SetIsOnWidthoutEvent(*_enableJoinSwitch, isOn);
}

void GuildSearchView::UpdateSelectedLanguage(int32_t language) {
    _currentLangId = language;
    _selectedLanguage->SetText(DialogGuildLanguage::NameOf(language));
}

GuildSearchView::SearchData GuildSearchView::GetSearchData() const {
    if (!_isOpenDetailPanel) return {.Name = _inputName->GetText()};
    const auto chosen = [](const SelectMenu& menu) {
        return SocialDefine::GuildTrophySelectList[static_cast<size_t>(menu.Index())];
    };
    return {.Name = {},
            .GigantPointMin = chosen(*_minGigantPoint),
            .LanguageId = _currentLangId,
            .TrophyMin = chosen(*_minTrophy),
            .IsEnableJoinOnly = _enableJoinSwitch->IsOn()};
}

}  // namespace game
