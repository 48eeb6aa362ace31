/*
 * Declares a passive view that keeps no guild data; its owner calls SetGuildInfo() again after
 * each change.
 */
#pragma once

#include "data/protocol/schema/GameData.pb.h"
#include "engine/graphics/Text.h"
#include "engine/objects/Fields.h"
#include "game/avatar/SocialAvatarIcon.h"

namespace game {

// The description of a guild, and its points.
class GuildInfoView : public engine::Component {
public:
    // Writes the emblem and every label on each call, so nothing of an earlier guild remains.
    void SetGuildInfo(const Msg::GuildInfo& guild);

private:
    using Text = engine::Field<engine::Text>;

    engine::Field<SocialAvatarIcon> _guildIcon{this, "_guildIcon"};
    Text _guildName{this, "_guildName"}, _leaderName{this, "_leaderName"}, _message{this, "_message"},
        _guildPower{this, "_guildPower"}, _gigantPoint{this, "_gigantPoint"},
        _guildTrophy{this, "_guildTrophy"}, _requiredTropy{this, "_requiredTropy"},
        _guildType{this, "_guildType"}, _language{this, "_language"};
};

}  // namespace game
