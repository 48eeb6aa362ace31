/*
 * Builds a small battle and hands out fighters with known values. The constructor sets rules and
 * resources first, then puts a recording host, the board, the combat manager and the skill
 * controller on one object. Hero and Enemy turn slots of the combat manager into fighters, and
 * Attach gives them buffs directly. Tests then call the managers and compare HP, gauges and what
 * the host has recorded.
 */
#pragma once

#include <tuple>
#include <vector>

#include "game/battle/CombatHost.h"
#include "game/battle/ZibuCombatManager.h"
#include "game/battle/ZibuSkillController.h"
#include "game/board/ZibuManager.h"
#include "tests/data/masterdata/MstTest.h"

// Two sides whose damage is easy to calculate: a level adds 1 to an attack and to the defence against it, on
// top of
// 10. The factor for good elements is 1.5, for bad ones 0.5, and for a critical hit 2.
class CombatTest : public MstTest {
protected:
    using BuffType = game::ZibuBuff::BuffType;
    using enum game::ZibuAttribute;

    // Does nothing with a call but note its arguments in order. The lists keep growing, so a test
    // that looks at a single step clears them before it.
    struct Host : engine::Component, game::CombatHost {
        void RecordDamage(bool isPlayer, int32_t slot, float change) override {
            changes.emplace_back(isPlayer, slot, change);
        }
        void StartEnemySkill(game::ZibuCombatUnit& enemy, int32_t skillId) override {
            skills.emplace_back(enemy.Index, skillId);
        }
        void PreloadSoundBank(const std::string& effect) override { sounds.push_back(effect); }

        std::vector<std::tuple<bool, int32_t, float>> changes;
        std::vector<std::pair<int32_t, int32_t>> skills;
        std::vector<std::string> sounds;
    };

    CombatTest() {
        // With these numbers level 10 counts as 10 + 10 = 20, and a hit with power 1000 on defence
        // 100 does 1000 * 20 / (100 + 20) = 166.67, or 250 with a good element. Changing a rule
        // here shifts the expected values in the tests.
        SetUpRules(
            "f_battle_damage_formula_param1,1\nf_battle_damage_formula_param2,10\n"
            "f_battle_damage_formula_param3,1\nf_battle_good_attribute_coefficient,1.5\n"
            "f_battle_bad_attribute_coefficient,0.5\nf_battle_critical_coefficient,2\n"
            "f_combo_coefficient,0.1\nf_fever_damage_coefficient,3\nf_mana_base,1\n"
            "f_hit_enemy_character_mana,1\nf_hit_nonthing_character_mana,2\nf_enemy_be_hit_mana,1\n"
            "f_change_turnt_enemy_mana,1\nn_titan_weakpoint_count,3\nn_titan_weakpoint_turn,3\n");
        driver.AddResource("Puzzle/formation.json", R"({"Formation": [{"Id": 1, "Slots": [
            {"Position": {"X": -9, "Y": 5}, "Column": [0, 1, 2], "Row": 0, "Neighbour": [1], "Size": 1},
            {"Column": [2, 3], "Row": 0, "Neighbour": [2, 0]},
            {"Column": [0, 1, 2, 3, 4], "Row": 1, "Neighbour": [1]}]}]})");
        driver.AddResource("Puzzle/buff_overwrite.json", R"({"Overwrite": [1], "OverwriteArrow": [0]})");

        engine::Object& battle = engine::Object::Make("Battle");
        // The object stays inactive while its components are added, and is activated once the set
        // is complete.
        battle.SetActive(false);
        host = &battle.Add<Host>();
        board = &battle.Add<game::ZibuManager>();
        combat = &battle.Add<game::ZibuCombatManager>();
        skills = &battle.Add<game::ZibuSkillController>();
        battle.SetActive(true);
        int32_t row;
        // Called to choose formation 1 from the JSON above; the row it gives back is not used.
        combat->GetEnemyPositionAndSetFormationId(1, 0, row);
    }

    // A fighter of level 10 with power 1000, 1000 HP and defence 100, who always hits, and never critically.
    static game::ZibuCombatUnit& Fill(game::ZibuCombatUnit& unit, game::ZibuAttribute attribute) {
        // Buffs, gauge and IsTitan stay as they were, so a test that fills a slot twice has to
        // reset them itself. The master id tells the slot: 103 is slot 3.
        unit.IsValid = true;
        unit.Attribute = attribute;
        unit.MasterId = 100 + unit.Index;
        unit.Level = 10;
        unit.CurrHp = unit.BaseHp = unit.Power = 1000;
        unit.Defense = 100;
        unit.Critical = unit.Dodge = unit.Hit = unit.Mana = 1;
        return unit;
    }
    game::ZibuCombatUnit& Hero(int32_t slot, game::ZibuAttribute attribute = Fire) {
        combat->Players[slot].IsPlayer = true;
        return Fill(combat->Players[slot], attribute);
    }
    game::ZibuCombatUnit& Enemy(int32_t slot, game::ZibuAttribute attribute = Wood) {
        game::ZibuCombatUnit& unit = Fill(combat->Enemies[slot], attribute);
        unit.MaxAp = unit.CurrAp = 3;
        // Each call makes a new pattern, so an attack id has to be set after Enemy, not before.
        unit.AttackPattern = std::make_shared<game::ZibuAttackPattern>(unit, *combat);
        // A test can put its own handler here, but the next call of Enemy for this slot replaces
        // it.
        unit.OnKilled = [this](int32_t killed) { combat->KilledEnemyResetTarget(killed); };
        return unit;
    }

    // A buff of one turn, with an id of its own for each kind.
    static game::ZibuBuff& Attach(game::ZibuCombatUnit& unit, BuffType type, float percentage = 0,
                                  float value = 0) {
        // Goes straight into the list, past AttachBuff, so it ends no other buff, and the next
        // update already uses up its turn. Callers change turns or flags through the returned
        // reference.
        game::ZibuBuff buff;
        buff.Id = 1000 + static_cast<int32_t>(type);
        buff.Type = type;
        buff.CurrTurn = buff.TotalTurn = 1;
        buff.Percentage = percentage;
        buff.Value = value;
        return unit.BuffAttached.Add(buff);
    }

    Host* host;
    game::ZibuManager* board;
    game::ZibuCombatManager* combat;
    game::ZibuSkillController* skills;
};
