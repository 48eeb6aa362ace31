/*
 * Changes the HP, energy and strength of one fighter, with the buffs attached to it taken into
 * account. BuffAttached is read afresh at each change, so a buff that is added or removed takes
 * effect at once, without any stored sum to update. HP changes made through AddHp are also told to
 * OnKilled and the controller.
 */
#include "game/battle/ZibuCombatUnit.h"

#include <algorithm>

#include "data/masterdata/PlayerMstDataManager.h"
#include "data/masterdata/QuestMstDataManager.h"
#include "game/battle/CombatHost.h"
#include "game/tutorial/TutorialManager.h"

namespace game {

using BuffType = ZibuBuff::BuffType;

bool ZibuCombatUnit::IsStand() const { return BuffAttached.Has(BuffType::Stand); }

float ZibuCombatUnit::BuffedHp() const {
    float hp = BaseHp;
    // Percentages are taken from BaseHp and so add up instead of compounding: 1000 HP with two
    // buffs of 0.1 gives 1200, not 1210.
    for (const ZibuBuff& buff : BuffAttached)
        if (buff.Type == BuffType::MaxHp) hp += BaseHp * buff.Percentage + buff.Value;
    return hp;
}

float ZibuCombatUnit::GetHealUpBuff(int32_t hpOrMp) const {
    float sum = 0;
    for (const ZibuBuff& buff : BuffAttached)
        if ((hpOrMp == 0 && buff.Type == BuffType::HealUp) ||
            (hpOrMp == 1 && buff.Type == BuffType::HealManaUp))
            sum += buff.Percentage;
    return sum;
}

void ZibuCombatUnit::AddHp(float val) {
    const float before = CurrHp;
    const float after = before + val;
    // Stand comes before the limits: 30 HP less 50 would be -20, but becomes 1.
    CurrHp = std::max(std::min(after <= 0 && IsStand() ? 1 : after, MaxHp()), 0.f);
    if (val < 0 && BuffAttached.Has(BuffType::Sleep))
        for (ZibuBuff& buff : BuffAttached)
            if (buff.Type == BuffType::Sleep) buff.CurrTurn = 0;
    if (OnKilled && !IsAlive()) OnKilled(Index);
    // Gets the change after the limits, so a hit of 50 on 30 HP counts as -30.
    if (_controller) _controller->RecordDamage(IsPlayer, Index, CurrHp - before);
}

void ZibuCombatUnit::AddGauge(float val) {
    if (!TutorialManager::Instance()->IsAllowSkill()) return;
    // Debuffs can cancel a gain but never make it a loss. Losses ignore these buffs.
    if (val > 0) val *= std::max(1 + GetHealUpBuff(1), 0.f);
    const float gain = val * GameRules().ManaBase;
    SkillGauge = std::clamp(SkillGauge + gain, 0.f, FullGauge);
}

void ZibuCombatUnit::ResetToDefault() {
    if (const NormalQuestMonsterMst* monster =
            QuestMstDataManager::Instance()->GetNormalMonster(normalMonsterId_)) {
        Power = static_cast<float>(monster->Power);
        Defense = static_cast<float>(monster->Defense);
        Critical = monster->Critical;
        Dodge = monster->Dodge;
        Hit = monster->Hit;
        MaxAp = monster->AttackCount;
    }
    BuffAttached.clear();
    AccumulateDamage = 0;
}

}  // namespace game
