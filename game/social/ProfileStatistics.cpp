/*
 * Fills the labels of a statistics panel from the player's current data. Refresh takes the groups
 * in turn: town, arena, quests and guild bosses. Plain counters go straight to their labels, while
 * the strongest character, the power of the defence deck and the strongest titan are worked out or
 * looked up first. Nothing is cached here, so the labels keep their old text until Refresh is
 * called again.
 */
#include "game/social/ProfileStatistics.h"

#include <string>

#include "data/masterdata/CharaDataExtensions.h"
#include "data/masterdata/CharaMstDataManager.h"
#include "data/masterdata/QuestMstDataManager.h"
#include "data/playerdata/CharaComponent.h"
#include "data/playerdata/ProfileComponent.h"
#include "data/playerdata/QuestComponent.h"
#include "data/playerdata/SocialComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/schema/GameEnum.pb.h"
#include "engine/base/Format.h"
#include "framework/shared/StringExtension.h"
#include "game/chara/CharaUtility.h"

namespace game {
namespace {

// The name of the player's strongest character; of equally strong ones, the last.
std::string StrongestChara(const CharaComponent& charas) {
    std::string nameId;
    int32_t best = 0;
    for (const auto& chara : charas.CharaDataList.AllData()) {
        // Deleted characters can still be in the list, so they are passed over before their power
        // counts.
        if (chara->GetDeleted()) continue;
        const int32_t power = CharaUtility::CalcCharaPower(chara->Id);
        // The comparison lets equal power through, which is why the last one wins. With powers 50,
        // 80, 80 the third passes too, since 80 < 80 is false, and its name replaces the second's.
        if (power < best) continue;
        best = power;
        if (const auto* mst = CharaMstDataManager::Instance()->GetMstById(chara->CharaMstId))
            nameId = mst->NameId;
    }
    return Localize(nameId);
}

// An id without an entry in the master data gives a dash, which is shown as it is and not looked
// up as a text id.
std::string StrongestTitan(int32_t titanId) {
    const TitanQuestData* titan = QuestMstDataManager::Instance()->GetTitanData(titanId);
    return titan ? Localize(titan->NameId) : "-";
}

}  // namespace

void ProfileStatistics::Refresh() {
    const Player* player = PlayerManager::Player();
    // Without a player the labels are left as they were.
    if (!player) return;
    // The int64_t parameter takes the narrower counters as well as the wide ones. Numbers are
    // written without separators, so 1234567 appears as "1234567".
    const auto show = [](const Label& label, int64_t number) { label->SetText(std::to_string(number)); };

    const auto& town = player->ProfileComp->ResourceProfile;
    show(_base1, town.TotalCollectedRice);
    show(_base2, town.TotalCollectedIron);
    show(_base3, town.TotalCollectedRecruit);
    show(_base4, town.TotalCollectedElixir);
    show(_base5, town.CraftedBattleItemNum);
    show(_base6, town.CraftedEquipmentNum);

    const auto& arena = player->ProfileComp->PvpProfile;
    // The present trophies come from the social data, the highest ever from the profile, so the
    // two are updated separately.
    show(_pvp1, player->SocialAttr->SocialProperties.Trophy);
    show(_pvp2, arena.HighestTrophy);
    show(_pvp3, arena.PvpTotalWin);
    show(_pvp4, arena.PvpMaxWinInARow);
    show(_pvp5, arena.PvpMaxDefeatedTeamPower);

    const auto& quests = player->ProfileComp->QuestProfile;
    // Area 3 and stage 7 are shown as "3-7".
    _pve1->SetText(engine::Format("{0}-{1}", player->QuestAttr->CurrentQuestArea(),
                                  player->QuestAttr->CurrentQuestStage()));
    _pve2->SetText(StrongestChara(*player->CharaAttr));
    const auto defence = player->CharaAttr->GetDeckByType(Msg::DeckUseType_ForDuelDef);
    // A player who has no deck for defence gets 0 here.
    show(_pve3, defence ? CharaUtility::CalcDeckSumPower(defence->Id) : 0);
    show(_pve4, quests.BattleMaxErasedBlock);
    show(_pve5, quests.BattleMaxCombo);

    const auto& guild = player->ProfileComp->GuildProfile;
    show(_titan1, guild.GuildBossMaxDamage);
    show(_titan2, guild.GuildBossTotalKilled);
    // This value is the id of a titan and not a count, so it is turned into a name.
    _titan3->SetText(StrongestTitan(guild.GuildBossKilledTop));
    show(_titan4, guild.GuildBossMaxKilledInARow);
}

}  // namespace game
