#include "game/battle/EnemyPerformData.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "engine/assets/Assets.h"

namespace game {
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(EnmeyPerformInfo, ID, PrepareSkillTime, SkillAnimTime,
                                                IsPlayAnimWhenUseSkill, SkillAnimSpeed, ChargeTime, IsFadeIn,
                                                InVFx, DelayPlayInVFxTime, DeathVFx, DelayDeathVFXTime,
                                                ChangeModeVFx, DelayChangeVFXTime, VoiceLength, DamageSpeed)

std::shared_ptr<const EnemyPerformData> EnemyPerformData::Load() {
    auto data = engine::Assets::Load<EnemyPerformData>("Puzzle/EnemyPerformData");
    return data ? data : std::make_shared<const EnemyPerformData>();
}

std::optional<EnmeyPerformInfo> EnemyPerformData::GetEnemyPerformInfo(int32_t monsterId) const {
    const auto found = std::ranges::find(InfoList, monsterId, &EnmeyPerformInfo::ID);
    return found == InfoList.end() ? std::nullopt : std::optional(*found);
}

}  // namespace game

template <>
const engine::AssetType& engine::AssetTypeOf<game::EnemyPerformData>() {
    static const AssetType type{"list of monsters' motions", {".json"}, "", [](const AssetFile& file) {
                                    auto data = std::make_shared<game::EnemyPerformData>();
                                    nlohmann::json::parse(file.bytes).at("InfoList").get_to(data->InfoList);
                                    return Ready(std::move(data));
                                }};
    return type;
}
