/*
 * Writes the data of one guild into the labels and the emblem of the view, with replacement texts
 * where the guild has nothing to show.
 */
#include "game/social/guild/GuildInfoView.h"

#include "data/playerdata/Icons.h"
#include "framework/shared/StringExtension.h"
#include "game/avatar/SocialDefine.h"
#include "game/social/guild/DialogGuildLanguage.h"

namespace game {

void GuildInfoView::SetGuildInfo(const Msg::GuildInfo& guild) {
    _guildIcon->SetData(GuildEmblem(guild.icon_data()).Icon());
    _guildName->SetText(guild.name());
    _leaderName->SetText(guild.leader_name());
    // A guild without a description gets a standard text instead of an empty field.
    _message->SetText(guild.description().empty() ? Localize("Social_text_03") : guild.description());
    _guildPower->SetText(std::to_string(guild.power()));
    _gigantPoint->SetText(std::to_string(guild.boss_point()));
    _guildTrophy->SetText(std::to_string(guild.trophy()));
    _requiredTropy->SetText(std::to_string(guild.required_trophy()));
    // The table may give null for a join type, and then the label stays empty.
    const char* joinType = SocialDefine::GuildJoinTypeNameList[guild.join_type()];
    _guildType->SetText(joinType ? Localize(joinType) : "");
    _language->SetText(DialogGuildLanguage::NameOf(guild.language()));
}

}  // namespace game
