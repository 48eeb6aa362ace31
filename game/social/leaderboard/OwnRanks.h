#pragma once

#include "engine/graphics/Image.h"
#include "engine/graphics/Text.h"
#include "framework/widget/LocalizeText.h"
#include "game/avatar/SocialAvatarIcon.h"
#include "game/avatar/SocialDefine.h"
#include "game/social/leaderboard/RankLists.h"

// The player's own rank, below the list of players.
namespace game {

class PlayerRanking : public engine::Component {
public:
    void Show(const PlayerRankListData& ranks, PlayerRankingType type);

private:
    using Text = engine::Field<engine::Text>;

    Text RankNo{this, "RankNo"}, Name{this, "Name"}, GuildName{this, "GuildName"},
        PlayerLevel{this, "PlayerLevel"}, Point{this, "Point"};
    engine::Field<engine::Image> RankTypeIcon{this, "RankTypeIcon"};
    engine::Field<SocialAvatarIcon> Icon{this, "Icon"};
};

// The rank of the player's guild, below the list of guilds.
class GuildRanking : public engine::Component {
public:
    void Show(const GuildRankListData& ranks, Msg::GuildRankType type);

private:
    using Text = engine::Field<engine::Text>;

    Text RankNo{this, "RankNo"}, GuildName{this, "GuildName"}, GuildMember{this, "GuildMember"},
        Point{this, "Point"};
    engine::Field<LocalizeText> PointName{this, "PointName"};
    engine::Field<engine::Image> RankTypeIcon{this, "RankTypeIcon"};
    engine::Field<SocialAvatarIcon> Icon{this, "Icon"};
    engine::Field<engine::Object> _guildInfoNode{this, "_guildInfoNode"};  // empty without a guild
};

}  // namespace game
