#include "game/battle/EnemyPerformData.h"

#include <algorithm>
#include <vector>

#include "game/battle/BattleContent.h"

namespace game {
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(EnmeyPerformInfo, ID, PrepareSkillTime, SkillAnimTime,
                                                IsPlayAnimWhenUseSkill, SkillAnimSpeed, ChargeTime, IsFadeIn,
                                                InVFx, DelayPlayInVFxTime, DeathVFx, DelayDeathVFXTime,
                                                ChangeModeVFx, DelayChangeVFXTime, VoiceLength, DamageSpeed)

std::optional<EnmeyPerformInfo> EnemyPerformData::Find(int32_t monsterId) {
    const auto list = ReadBattleList<EnmeyPerformInfo>("Puzzle/EnemyPerformData", "InfoList");
    const auto found = std::ranges::find(list, monsterId, &EnmeyPerformInfo::ID);
    return found == list.end() ? std::nullopt : std::optional(*found);
}

}  // namespace game
