#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace game {

// How a monster moves and sounds in battle, where it differs from others. Times are in seconds.
struct EnmeyPerformInfo {
    int32_t ID = 0;  // the monster
    float PrepareSkillTime = 0;
    float SkillAnimTime = 0;  // the part of the skill's animation that is waited for
    bool IsPlayAnimWhenUseSkill = false;
    float SkillAnimSpeed = 1;
    float ChargeTime = 1;
    bool IsFadeIn = false;
    std::string InVFx;
    float DelayPlayInVFxTime = 0;
    std::string DeathVFx;
    float DelayDeathVFXTime = 0;
    std::string ChangeModeVFx;
    float DelayChangeVFXTime = 0;
    float VoiceLength = 0;
    float DamageSpeed = 1;
};

// The list "Puzzle/EnemyPerformData" of the game's content.
struct EnemyPerformData {
    static std::shared_ptr<const EnemyPerformData> Load();

    std::vector<EnmeyPerformInfo> InfoList;
    // None for monsters that don't differ from the others.
    std::optional<EnmeyPerformInfo> GetEnemyPerformInfo(int32_t monsterId) const;
};

}  // namespace game
