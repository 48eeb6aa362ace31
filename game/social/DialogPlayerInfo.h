/*
 * Declares the dialog with another player's card. SetPlayerId chooses the player, FetchedDialog
 * calls Setup while fading in, and Setup passes the fetched data to ShowPerson and, if there is a
 * guild, to ShowGuild.
 */
#pragma once

#include <vector>

#include "data/protocol/schema/SocialFunction.pb.h"
#include "engine/graphics/Image.h"
#include "engine/graphics/Text.h"
#include "framework/widget/CustomButton.h"
#include "game/avatar/PlayerInfo.h"
#include "game/avatar/SocialAvatarIcon.h"
#include "game/chara/CharaIconView.h"
#include "game/social/FetchedDialog.h"

namespace game {

struct SocialPlayerDataShadowEx;

// Another player's card.
class DialogPlayerInfo : public FetchedDialog<PlayerInfoDialog> {
public:
    // This just stores the id. FadeIn waits one frame before it calls Setup, which leaves the
    // caller time to set it.
    void SetPlayerId(int64_t playerId) override { _vobId = playerId; }

    void Init() override;

protected:
    engine::RoutineOf<bool> Setup() override;

private:
    using Text = engine::Field<engine::Text>;
    using Button = engine::Field<CustomButton>;
    using Object = engine::Field<engine::Object>;

    void ShowPerson(const SocialPlayerDataShadowEx& player);
    // `person` supplies the guild's name, `guild` the rest. Setup calls this after it has fetched
    // the guild.
    void ShowGuild(const Msg::SocialPlayerData& person, const Msg::GetGuildDetailInfoAns& guild);

    Button _btnFollowing{this, "_btnFollowing"}, _btnFollowingCancel{this, "_btnFollowingCancel"},
        _btnFollowReject{this, "_btnFollowReject"};
    engine::Field<SocialAvatarIcon> _icon{this, "_icon"}, _guildIcon{this, "_guildIcon"};
    engine::Field<engine::Image> _iconFollowState{this, "_iconFollowState"};
    Text _playerName{this, "_playerName"}, _playerId{this, "_playerId"}, _trophy{this, "_trophy"},
        _playTime{this, "_playTime"}, _level{this, "Level/Text"}, _playerGuildName{this, "_playerGuildName"},
        _guildRoleName{this, "_guildRoleName"}, _guildName{this, "_guildName"},
        _guildPower{this, "_guildPower"}, _guildMember{this, "_guildMember"},
        _guildComment{this, "_guildComment"};
    Object _playerListGuildParam{this, "_playerListGuildParam"}, _guildInfoParam{this, "_guildInfoParam"};
    // At most five, because Setup uses the positions in this list as indices into the five
    // characters of the PvP deck.
    engine::Fields<CharaIconView3> _charaIconList{this, "_charaIconList"};

    // 0 until SetPlayerId is called.
    int64_t _vobId = 0;
};

}  // namespace game
