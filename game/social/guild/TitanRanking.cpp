/*
 * Adds up the damage of battle logs per player, sorts the sums from high to low and then numbers
 * them. The numbering compares only neighbours, so it has to come after the sort.
 */
#include "game/social/guild/TitanRanking.h"

#include <algorithm>

namespace game {

std::vector<TitanDamageList> RankTitanDamage(const std::vector<const Msg::GuildBossBattleLog*>& logs,
                                             const std::vector<Msg::GuildMemberInfo>& members) {
    std::vector<TitanDamageList> ranking;
    for (const Msg::GuildBossBattleLog* log : logs) {
        const auto member = std::ranges::find(members, log->vobid(), &Msg::GuildMemberInfo::vobid);
        if (member == members.end()) continue;
        auto entry = std::ranges::find(ranking, log->vobid(), &TitanDamageList::VobId);
        // A player's first log creates the entry, with the name from the log and the avatar from
        // the member data; later logs only add damage. The insertion can move the vector's
        // storage, so the iterator is taken from its result.
        if (entry == ranking.end())
            entry = ranking.insert(entry, {.VobId = log->vobid(),
                                           .Name = log->name(),
                                           .AvatarIconData = AvatarIconData(member->icon_data())});
        entry->Damage += log->damage();
    }
    // Being stable, the sort leaves players with equal damage in the order of their first logs.
    std::ranges::stable_sort(ranking, std::greater(), &TitanDamageList::Damage);
    for (size_t i = 0; i < ranking.size(); ++i)
        ranking[i].Rank = i > 0 && ranking[i].Damage == ranking[i - 1].Damage ? ranking[i - 1].Rank
                                                                              : static_cast<int32_t>(i) + 1;
    return ranking;
}

}  // namespace game
