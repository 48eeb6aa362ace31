#include "game/battle/EnemyPerformData.h"

#include <algorithm>

#include "framework/JsonList.h"

namespace game {
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(EnmeyPerformInfo, ID, PrepareSkillTime, SkillAnimTime,
                                                IsPlayAnimWhenUseSkill, SkillAnimSpeed, ChargeTime, IsFadeIn,
                                                InVFx, DelayPlayInVFxTime, DeathVFx, DelayDeathVFXTime,
                                                ChangeModeVFx, DelayChangeVFXTime, VoiceLength, DamageSpeed)

void EnemyPerformData::Initialize() {
    InfoList = ReadJsonList<EnmeyPerformInfo>("Puzzle/EnemyPerformData", "InfoList");
}

std::optional<EnmeyPerformInfo> EnemyPerformData::GetEnemyPerformInfo(int32_t monsterId) const {
    const auto found = std::ranges::find(InfoList, monsterId, &EnmeyPerformInfo::ID);
    return found == InfoList.end() ? std::nullopt : std::optional(*found);
}

}  // namespace game
