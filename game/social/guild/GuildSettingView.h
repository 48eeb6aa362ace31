#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "data/protocol/schema/GameData.pb.h"
#include "engine/InputField.h"
#include "framework/CommonFunc.h"
#include "framework/CustomButton.h"
#include "framework/LocalizeText.h"
#include "game/avatar/SocialAvatarIcon.h"
#include "game/social/SelectMenu.h"
#include "game/social/guild/ScrollGuildIconBox.h"

namespace game {

struct GuildSetting {
    std::string GuildName, GuildComment;
    int32_t PatternId = 0, SymbolId = 0, GuildType = Msg::Opened, Language = 0, RequiredTrophy = 0;
};

// The form that describes a guild, for a new one or one that there is.
class GuildSettingView : public engine::Component {
public:
    void InitByGuildInfo(const Msg::GuildInfo& guild);
    GuildSetting GetSetting() const;

    // Lets the button hand the form on while it is valid. Else the message tells what is wrong, and so does
    // the button's twin.
    void SetButton(CustomButton& button, LocalizeText& message, std::function<void()> onTap);
    void ShowState();

    void Awake() override;

private:
    using State = CommonFunc::TextInputState;

    std::string_view GetSettingStateTextId() const;  // empty while all is well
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
