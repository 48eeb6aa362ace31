#include "game/social/guild/GuildSettingView.h"

#include <algorithm>

#include "data/playerdata/Icons.h"
#include "game/avatar/SocialDefine.h"
#include "game/social/guild/DialogGuildLanguage.h"
#include "game/social/guild/GuildRequest.h"

namespace game {

void GuildSettingView::Awake() {
    std::vector<std::string> joinTypes, trophies;
    for (const auto& [type, textId] : SocialDefine::GuildJoinTypeNameList) joinTypes.emplace_back(textId);
    for (const int32_t trophy : SocialDefine::GuildTrophySelectList)
        trophies.push_back(std::to_string(trophy));
    _guildTypeSelect->SetSelectMenu(joinTypes);
    _trophySelect->SetSelectMenu(trophies);

    for (engine::InputField* input : {_inputName.Get(), _inputMessage.Get()}) {
        input->onChange.Add(*this, [this](const std::string&) { Check(); });
        input->onEndEdit.Add(*this, [this](const std::string&) { Check(); });
    }
    for (ScrollGuildIconBox* box : {_boxGuildSymbol.Get(), _boxGuildPatter.Get()}) {
        box->WakeNow();
        box->OnChanged.Add(*this, [this] { UpdateGuildIcon(); });
    }
    BindDelayedTap(*_btnLanguage, [this] {
        DialogGuildLanguage::Open(_currentLangId, false,
                                  Guard([this](int32_t language) { SetLanguage(language); }));
    });
    SetLanguage(0);
    UpdateGuildIcon();
}

void GuildSettingView::InitByGuildInfo(const Msg::GuildInfo& guild) {
    const GuildEmblem emblem(guild.icon_data());
    _boxGuildSymbol->SetCurrentId(emblem.Symbol);
    _boxGuildPatter->SetCurrentId(emblem.Pattern);
    UpdateGuildIcon();
    const auto& trophies = SocialDefine::GuildTrophySelectList;
    const auto trophy = std::ranges::find(trophies, guild.required_trophy());
    _trophySelect->ChangeIndex(trophy == trophies.end() ? 0 : static_cast<int>(trophy - trophies.begin()));
    _guildTypeSelect->ChangeIndex(guild.join_type() - 1);
    SetLanguage(guild.language());
    _inputName->SetText(guild.name());
    _inputMessage->SetText(guild.description());
}

GuildSetting GuildSettingView::GetSetting() const {
    return {
        .GuildName = _inputName->GetText(),
        .GuildComment = _inputMessage->GetText(),
        .PatternId = _boxGuildPatter->SelectedId(),
        .SymbolId = _boxGuildSymbol->SelectedId(),
        .GuildType = _guildTypeSelect->Index() + 1,
        .Language = _currentLangId,
        .RequiredTrophy = SocialDefine::GuildTrophySelectList[static_cast<size_t>(_trophySelect->Index())]};
}

void GuildSettingView::SetButton(CustomButton& button, LocalizeText& message, std::function<void()> onTap) {
    button_ = button;
    message_ = message;
    button.SetBtnEvent(
        [this, onTap = std::move(onTap)](engine::Button& tapped) {
            if (&tapped == button_.Get()) {
                onTap();
            } else {
                ShowMessage(GetSettingStateTextId());
            }
        },
        UiSound::Play_ui_select_a);
}

void GuildSettingView::Check() {
    _validGuildName =
        CommonFunc::CheckInputTextState(_inputName->GetText(), true, 1, SocialDefine::GuildNameByteMax);
    _validGuildMessage = CommonFunc::CheckInputMessageTextState(_inputMessage->GetText(), false, 0,
                                                                SocialDefine::GuildMessageByteMax);
    ShowState();
}

std::string_view GuildSettingView::GetSettingStateTextId() const {
    if (_validGuildName == State::NgWord || _validGuildMessage == State::NgWord) return "Social_text_04";
    if (_validGuildName == State::InvalidLength) return "Social_text_01";
    return _validGuildMessage == State::InvalidLength ? "Social_text_02" : "";
}

void GuildSettingView::ShowState() {
    const std::string_view wrong = GetSettingStateTextId();
    if (button_) button_->SetIsInteractable(wrong.empty());
    if (!message_) return;
    message_->GetObject().SetActive(!wrong.empty());
    message_->SetTextId(wrong);
}

void GuildSettingView::SetLanguage(int32_t language) {
    _currentLangId = language;
    _language->SetText(DialogGuildLanguage::NameOf(language));
}

void GuildSettingView::UpdateGuildIcon() {
    AvatarIconData emblem;
    emblem.SetData(_boxGuildSymbol->SelectedId(), _boxGuildPatter->SelectedId(), 0,
                   AvatarIconData::AvatarType::Guild);
    _guildIcon->SetData(emblem);
}

}  // namespace game
