/*
 * Starts one battle and uses in it every skill of the two skill tables whose n_start is 0. Before
 * each use the units are reset, so that what is found afterwards comes from that skill alone. Each
 * part of the skill must then have left a trace, either in the result or as a buff on a unit.
 */
#include <algorithm>

#include "data/masterdata/ZibuSkillManager.h"
#include "tests/game/battle/BattleTest.h"

using namespace game;

namespace {

// The skills of the game's own tables, each used once in a battle.
class SkillContentTest : public BattleTest {
protected:
    void Use(int32_t id) {
        const ZibuMainSkill& skill = *ZibuSkillManager::Instance()->GetSkill(id);
        for (auto* side : {&combat->Players, &combat->Enemies})
            for (ZibuCombatUnit& unit : *side) {
                // A buff left by an earlier skill would make this one seem to work.
                unit.BuffAttached.clear();
                // Health of 100000 out of 1000000 leaves room for both damage and healing.
                unit.BaseHp = 1e6f;
                unit.CurrHp = unit.IsValid ? 1e5f : 0;
            }
        const bool isHero = id < 50000;
        // The skill's own side must have a unit that is IsOk(), since the iterator is used at
        // once.
        auto& user = *std::ranges::find_if(isHero ? combat->Players : combat->Enemies, &ZibuCombatUnit::IsOk);
        user.SkillId = id;
        user.SkillGauge = ZibuCombatUnit::FullGauge;
        const SkillResultRef result =
            isHero ? combat->UsePlayerSkill(user.Index) : combat->UseEnemySkill(user.Index, -1);
        // A failure leaves only this method; the test goes on with the next skill.
        ASSERT_TRUE(result) << id;
        for (size_t i = 0; i < skill.Skills.size(); ++i)
            if (skill.Skills[i])
                EXPECT_TRUE(HasWorked(*skill.Skills[i], skill.SkillTypes[i], *result))
                    << "Part " << i + 1 << " of the skill " << id << " does nothing.";
        // The result goes back only after all parts have been checked against it.
        combat->ReturnSkillResult(result);
    }

private:
    // The type decides to which class the part is cast. Whatever is neither Board nor ChangeHealth
    // is taken for a ZibuSkillAddBuff, so another kind of part needs its own branch before that
    // cast.
    bool HasWorked(const ZibuSkill& part, ZibuMainSkill::SkillType type, const SkillResult& result) const {
        using enum ZibuMainSkill::SkillType;
        const auto isValid = [](const SkillResult::Changes& changes) {
            return std::ranges::any_of(changes, &UnitSkillDamage::IsValid);
        };
        if (type == Board)
            return result.BoardSkillType == static_cast<const ZibuSkillBoard&>(part).ChangeType;
        if (type == ChangeHealth && static_cast<const ZibuSkillHealth&>(part).IsHp)
            return isValid(result.PlayerHpChange) || isValid(result.EnemyHpChange);
        if (type == ChangeHealth) return isValid(result.PlayerMpChange) || isValid(result.EnemyMpChange);

        const int32_t buffId = static_cast<const ZibuSkillAddBuff&>(part).BuffId;
        const auto hasIt = [buffId](const ZibuCombatUnit& unit) { return unit.BuffAttached.Find(buffId); };
        // Buffs are looked for on the units of both sides, not in the result. One whose
        // BuffPercentage is below 1 passes even if nobody has it.
        return std::ranges::any_of(combat->Players, hasIt) || std::ranges::any_of(combat->Enemies, hasIt) ||
               ZibuSkillManager::Instance()->GetBuff(buffId)->BuffPercentage < 1;  // it may fail
    }
};

TEST_F(SkillContentTest, EveryPartOfASkillWorks) {
    StartQuest(1, 101);
    Open();
    ASSERT_TRUE(UntilInput());
    for (const char* table : {"character_skill_main", "enemy_skill_main"})
        for (const MasterRecord& row : MstDataManager::Data().GetTable(table)->AllRecords())
            if (row.GetIntValue("n_start") == 0) Use(row.IntID());
}

}  // namespace
