/*
 * Builds the ranking by cloning a hidden or visible template row for each member with damage, in
 * the order of the list it gets.
 */
#include "game/arena/DialogTitanMoreLog.h"

#include <algorithm>

#include "engine/assets/Layout.h"
#include "engine/controls/LayoutGroups.h"
#include "framework/widget/ButtonExtension.h"
#include "game/avatar/SocialUtility.h"

namespace game {

void TitanMoreLog::Setup(const TitanDamageList& entry) {
    Icon->SetData(entry.AvatarIconData);
    PlayerName->SetText(entry.Name);
    Damage->SetText(std::to_string(entry.Damage));
    Rank->SetText(std::to_string(entry.Rank));
    RankBG->SetSprite(SocialUtility::GetRankingNoIcon(entry.Rank));
}

void DialogTitanMoreLog::Request(const std::vector<TitanDamageList>& damageList) {
    for (const TitanDamageList& entry : damageList) {
        // Damages of 500, 0 and 20 give two rows.
        if (entry.Damage < 1) continue;
        engine::Object* row = engine::Layout::Clone(*_prefabLog, _contentRect.Get());
        if (!row) return;
        // Switched on explicitly, in case the template is inactive.
        row->SetActive(true);
        row->Get<TitanMoreLog>()->Setup(entry);
    }
    // The counterpart of the test in the loop; it also holds for an empty list.
    _nobody->SetActive(std::ranges::none_of(damageList, [](const auto& entry) { return entry.Damage > 0; }));
    engine::RebuildNow(*_contentRect);
}

}  // namespace game
