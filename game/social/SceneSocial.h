#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "data/protocol/schema/GameData.pb.h"
#include "framework/SceneController.h"
#include "game/social/SocialTopView.h"

namespace game {

// Where the player meets others: guilds and followers in one half, the chats in the other.
class SceneSocial : public SceneController {
public:
    using TopMenu = SocialSceneParameter::Display;

    // The player's guild as the server described it last.
    std::optional<Msg::GuildInfo> GuildInfo;
    std::vector<Msg::GuildMemberInfo> GuildMemberList;

    static SceneSocial* Current();

    void ChangeTopMenu(TopMenu menu);
    void BackToTopMenu();  // to the other half

    void OnAwake() override;
    void OnStart() override;
    void OnEnd() override;
    void OnGameEvent(GameEventType type, int64_t param, const GameEventObject& object) override;

private:
    SocialView& View(TopMenu menu) const;
    engine::Routine Enter();
    engine::Routine FetchGuild();

    engine::Field<SocialTopView> _topView{this, "_topView"};
    engine::Field<SocialView> _chatView{this, "_chatView"};
    TopMenu _topMenu = TopMenu::Social, _startTopMenu = TopMenu::Social;
    bool _isNeedForceUpdate = false;  // what is shown next must be loaded anew
};

}  // namespace game
