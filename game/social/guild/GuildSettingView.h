#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "data/protocol/schema/GameData.pb.h"
#include "engine/controls/InputField.h"
#include "framework/shared/CommonFunc.h"
#include "framework/widget/CustomButton.h"
#include "framework/widget/LocalizeText.h"
#include "game/avatar/SocialAvatarIcon.h"
#include "game/social/SelectMenu.h"
#include "game/social/guild/ScrollGuildIconBox.h"

namespace game {

struct GuildSetting {
    std::string GuildName, GuildComment;
    int32_t PatternId = 0, SymbolId = 0, GuildType = Msg::Opened, Language = 0, RequiredTrophy = 0;
};

// The form for the settings of a new or an existing guild.
class GuildSettingView : public engine::Component {
public:
    void InitByGuildInfo(const Msg::GuildInfo& guild);
    GuildSetting GetSetting() const;

    // The button calls `onTap` while the form is valid. Otherwise `message` says what is wrong, and so does a
    // tap on the button.
    void SetButton(CustomButton& button, LocalizeText& message, std::function<void()> onTap);
    void ShowState();

    void Awake() override;

private:
    using State = CommonFunc::TextInputState;

    std::string_view GetSettingStateTextId() const;  // empty while the form is valid
    void Check();
    void SetLanguage(int32_t language);
    void UpdateGuildIcon();

    engine::Field<engine::InputField> _inputName{this, "_inputName"}, _inputMessage{this, "_inputMessage"};
    engine::Field<SocialAvatarIcon> _guildIcon{this, "_guildIcon"};
    engine::Field<ScrollGuildIconBox> _boxGuildPatter{this, "_boxGuildPatter"},
        _boxGuildSymbol{this, "_boxGuildSymbol"};
    engine::Field<SelectMenu> _guildTypeSelect{this, "_guildTypeSelect"},
        _trophySelect{this, "_trophySelect"};
    engine::Field<engine::Text> _language{this, "_language"};
    engine::Field<engine::Button> _btnLanguage{this, "_btnLanguage"};

    State _validGuildName = State::InvalidLength, _validGuildMessage = State::Ok;
    int32_t _currentLangId = 0;
    engine::Ref<CustomButton> button_;
    engine::Ref<LocalizeText> message_;
};

}  // namespace game
