#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "data/protocol/schema/GameData.pb.h"
#include "framework/scene/SceneController.h"
#include "game/social/SocialTopView.h"

namespace game {

// Where the player meets others: guilds and followers in one half, the chats in the other.
class SceneSocial : public SceneController {
public:
    using TopMenu = SocialSceneParameter::Display;

    // The player's guild as the server sent it last; empty until then.
    std::optional<Msg::GuildInfo> GuildInfo;
    std::vector<Msg::GuildMemberInfo> GuildMemberList;
    // Whether the request for the player's guild has failed. It is repeated by RetryMissingGuild, when the
    // player opens a page that shows his guild.
    bool IsGuildMissing() const { return _isGuildMissing; }
    void RetryMissingGuild();

    static SceneSocial* Current();

    void ChangeTopMenu(TopMenu menu);
    void BackToTopMenu();  // to the other half

    void OnAwake() override;
    void OnStart() override;
    void OnEnd() override;
    void OnGameEvent(GameEventType type, int64_t param, const GameEventObject& object) override;

private:
    SocialView& View(TopMenu menu) const;
    void RefreshView();  // the half that is shown, with new data
    engine::Routine Enter();
    // Called when the player's guild may have changed. If the player has joined or left it himself
    // (isByPlayer), opens the page of his guild, or the search for guilds. Otherwise the present page stays
    // open, if it still has a tab.
    void UpdateGuild(bool isByPlayer = false);
    void FetchGuild();  // replaces a request that is still running
    engine::Routine FetchGuildProcess();

    engine::Field<SocialTopView> _topView{this, "_topView"};
    engine::Field<SocialView> _chatView{this, "_chatView"};
    TopMenu _topMenu = TopMenu::Social, _startTopMenu = TopMenu::Social;
    bool _isNeedForceUpdate = false;  // the view that is shown next must load its data anew
    int64_t _guildId = 0;             // the guild whose data are here, or are being fetched
    bool _isGuildMissing = false;
    engine::RoutineRef _fetch;
};

}  // namespace game
