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

    // The player's guild as the server described it last; none until it has.
    std::optional<Msg::GuildInfo> GuildInfo;
    std::vector<Msg::GuildMemberInfo> GuildMemberList;
    // It couldn't be fetched. The server isn't asked again until the player wants to see his guild.
    bool IsGuildMissing() const { return _isGuildMissing; }
    void AskForMissingGuild();

    static SceneSocial* Current();

    void ChangeTopMenu(TopMenu menu);
    void BackToTopMenu();  // to the other half

    void OnAwake() override;
    void OnStart() override;
    void OnEnd() override;
    void OnGameEvent(GameEventType type, int64_t param, const GameEventObject& object) override;

private:
    SocialView& View(TopMenu menu) const;
    void RefreshView();  // the one in front, with all that it shows
    engine::Routine Enter();
    // When the player has another one, or none any more. What others have done turns the page only when it is
    // gone; his own doing shows his guild, or those that he could join.
    void UpdateGuild(bool isOwnDoing = false);
    void FetchGuild();  // what runs already begins anew
    engine::Routine FetchGuildProcess();

    engine::Field<SocialTopView> _topView{this, "_topView"};
    engine::Field<SocialView> _chatView{this, "_chatView"};
    TopMenu _topMenu = TopMenu::Social, _startTopMenu = TopMenu::Social;
    bool _isNeedForceUpdate = false;  // what is shown next must be loaded anew
    int64_t _guildId = 0;             // whose data these are, or will be
    bool _isGuildMissing = false;
    engine::RoutineRef _fetch;
};

}  // namespace game
