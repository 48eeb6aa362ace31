/*
 * Lists the guild languages as rows with toggles and reports the chosen one when the dialog
 * closes. Open() sets both ids before Setup() builds the rows, because Setup() uses SelectLangId
 * to find the row to mark. A tap on a row changes only _currentLangId; the change button copies it
 * to SelectLangId, which the close callback reads. With language 2 set, tapping 5 and closing
 * otherwise still reports 2.
 */
#include "game/social/guild/DialogGuildLanguage.h"

#include <algorithm>

#include "engine/assets/Layout.h"
#include "engine/controls/LayoutGroups.h"
#include "engine/graphics/Text.h"
#include "engine/objects/Need.h"
#include "framework/dialog/DialogManager.h"
#include "framework/shared/StringExtension.h"
#include "framework/widget/ButtonExtension.h"
#include "game/avatar/SocialUtility.h"

namespace game {

void DialogGuildLanguage::Open(int32_t current, bool isAddAllLanguage,
                               std::function<void(int32_t)> onChosen) {
    auto* dialog = DialogManager::Instance()->OpenDialog<DialogGuildLanguage>(
        DialogType::SocialGuildLanguage, [&](DialogGuildLanguage& opened) {
            opened._currentLangId = opened.SelectLangId = current;
            opened.Setup(isAddAllLanguage);
        });
    if (dialog)
        dialog->OnCloseAction = [dialog, onChosen = std::move(onChosen)] { onChosen(dialog->SelectLangId); };
}

// AllLanguageId is answered before the list is searched. An id that isn't in the list gives an
// empty name.
std::string DialogGuildLanguage::NameOf(int32_t language) {
    if (language == SocialDefine::AllLanguageId) return Localize("Social_guild_text_83");
    for (const auto& [id, name] : SocialUtility::GuildLanguageList())
        if (id == language) return name;
    return "";
}

void DialogGuildLanguage::Init() {
    ClosableDialog::Init();
    _listTemplateTr->SetActive(false);
    BindDelayedTap(*_btnChange, UiSound::Play_ui_cancel, [this] {
        SelectLangId = _currentLangId;
        Close();
    });
}

void DialogGuildLanguage::Setup(bool isAddAllLanguage) {
    if (isAddAllLanguage) Add(SocialDefine::AllLanguageId);
    Add(SocialDefine::AnyLanguageId);
    // AnyLanguageId already has its row at the top, so a second one is skipped here.
    for (const auto& [id, name] : SocialUtility::GuildLanguageList())
        if (id != SocialDefine::AnyLanguageId) Add(id);
    engine::RebuildNow(*_scroller->Content());
    // The current language may have no row, such as AllLanguageId when that row wasn't asked for.
    // Then nothing is marked.
    if (const auto chosen = _selectElementList.find(SelectLangId); chosen != _selectElementList.end())
        chosen->second->SetOn(true);
}

void DialogGuildLanguage::Add(int32_t language) {
    engine::Object* row = engine::Layout::Clone(*_listTemplateTr, _scroller->Content());
    if (!row) return;
    row->SetActive(true);
    Need<engine::Text>(*row, "Name").SetText(NameOf(language));
    auto* toggle = row->Get<engine::Toggle>();
    toggle->SetGroup(_scroller->Content()->Get<engine::ToggleGroup>());
    _selectElementList[language] = toggle;
    ButtonExtension::OnValueChangedExt(
        *toggle,
        [this, language](engine::Toggle& changed) {
            // A toggle that goes off also reports a change and must not overwrite the new choice.
            if (changed.IsOn()) _currentLangId = language;
        },
        UiSound::Play_ui_select_a);
}

}  // namespace game
