#pragma once

#include "playerdata/PlayerComponent.h"
#include "playerdata/Records.h"

namespace game {

// The player's guild, chats, arena logs, and the other players that the client knows.
class SocialComponent : public PlayerComponent {
public:
    PlayerSocialPropertiesShadow SocialProperties;
    PvpLogShadowList PvpLogList;
    PlayerGuildDataShadow GuildData;
    GuildPostShadowList GuildPostList;
    PlayerGuildBossInfoShadow GuildBossInfo;
    PlayerGuildBossRewardShadow GuildBossReward;
    BlockedPlayerDataShadowList Blocklist;
};

}  // namespace game
