#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "data/protocol/schema/GameEnum.pb.h"
#include "localserver/Bots.h"
#include "localserver/Handlers.h"

// The guilds. Most bots belong to one. What the player changes in his own guild is saved with his
// account.
namespace game::localserver {

using Guild = Msg::GetGuildDetailInfoAns;  // with its members

// The guilds as they are without the player. They are always the same.
const std::vector<Guild>& WorldGuilds();
const Guild* FindGuild(int64_t guildId);

// The player's guild as it stands, with him in it; empty when he has none.
Guild& OwnGuild(Call& call);
// The members of the player's guild, without the player.
std::vector<Msg::GuildMemberInfo> GuildMates(Call& call);

// `person` with the player's guild, if he is a member of it: Bots() doesn't know who has joined it.
Msg::SocialPlayerData WithGuild(Call& call, Msg::SocialPlayerData person);

Msg::GuildMemberInfo AsMember(const Msg::SocialPlayerData& social, Msg::GuildMemberType type);

// Adds a post to the player's guild chat. If it is about somebody, the caller sets its target.
Msg::GuildPost& AddGuildPost(Msg::PlayerData& player, Msg::PostType type, int64_t now);

// Posts the leader's welcome to a new member in the guild's chat.
void Greet(Msg::PlayerData& player, int64_t now);

// Gives the bots their guilds.
void PlaceInGuilds(std::vector<Bot>& bots);

}  // namespace game::localserver
