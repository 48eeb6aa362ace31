/*
 * Times one damage calculation for each pair of puzzle piece and target, first as plain arithmetic
 * on local arrays, then through ZibuCombatManager. Both run the same loop of Pieces by Targets and
 * give their fighters the same level, power and defense, so the two times can be set side by side.
 * The second needs an engine and an active battle object, which are prepared before the timed
 * loop. Nothing in the loops refills hit points, so they start very high.
 */
#include <benchmark/benchmark.h>

#include <array>

#include "engine/Engine.h"
#include "engine/objects/Object.h"
#include "game/battle/ZibuCombatManager.h"
#include "game/battle/ZibuSkillController.h"

// An erase of the whole board, each piece with two targets, compared with the bare sum over arrays.
namespace {

using namespace game;

constexpr int32_t Pieces = Constants::PUZZLE_WIDTH * Constants::PUZZLE_HEIGHT, Targets = 2, Heroes = 5;

void BareDamageOfAWholeBoard(benchmark::State& state) {
    struct Fighter {
        int32_t attribute;
        float power, level, defense, hp;
    };
    std::array<Fighter, Heroes> heroes, enemies;
    // Attributes run from 1 to 5 and index the table of factors directly, which is why that table
    // has six rows and columns.
    for (int32_t i = 0; i < Heroes; ++i) heroes[i] = enemies[i] = {i + 1, 1000, 10, 100, 1e9f};
    std::array<std::array<float, 6>, 6> factors;
    for (auto& row : factors) row.fill(1.5f);
    for (auto _ : state) {
        for (int32_t piece = 0; piece < Pieces; ++piece) {
            const Fighter& hero = heroes[piece % Heroes];
            for (int32_t target = 0; target < Targets; ++target) {
                Fighter& enemy = enemies[target];
                benchmark::DoNotOptimize(enemy);  // each hit reads and changes it
                // With the values above a hit is 1.5 * 230 * 1000 / (330 * 4) * 0.5, about 130.7.
                // Near 1e9 a float moves in steps of 64, so hp really falls by 128.
                enemy.hp -= factors[hero.attribute][enemy.attribute] * (3 * hero.level + 200) * hero.power /
                            ((3 * enemy.level + enemy.defense + 200) * 4) * 0.5f;
            }
        }
        benchmark::DoNotOptimize(enemies);
    }
}
BENCHMARK(BareDamageOfAWholeBoard);

// With a buff for every hero and every enemy.
void DamageOfAWholeBoard(benchmark::State& state) {
    engine::Engine engine({.headless = true});
    engine::Object& battle = engine::Object::Make("Battle");
    // The object stays inactive until both components are on it, so neither becomes active without
    // the other being there.
    battle.SetActive(false);
    auto& combat = battle.Add<ZibuCombatManager>();
    battle.Add<ZibuSkillController>();
    battle.SetActive(true);
    // The sides are walked by pointer so that the buff's type can be chosen below by comparing
    // addresses.
    for (ZibuCombatManager::Units* side : {&combat.Players, &combat.Enemies})
        for (ZibuCombatUnit& unit : *side) {
            unit.IsValid = true;
            unit.Attribute = Constants::ATTRIBUTE_POOL[unit.Index];
            unit.BaseHp = unit.CurrHp = 1e9f;
            unit.Power = 1000;
            unit.Defense = 100;
            unit.Level = 10;
            unit.Hit = unit.Dodge = unit.Critical = 1;
            ZibuBuff buff;
            buff.Type = side == &combat.Players ? ZibuBuff::BuffType::Attack : ZibuBuff::BuffType::Defend;
            buff.CurrTurn = 3;
            buff.Percentage = 0.2f;
            unit.BuffAttached.Add(buff);
        }
    std::array<PieceAttackInfo, Pieces> attacks;
    for (auto _ : state) {
        // Starts zeroed in each iteration, while the attacks array is reused and has its target
        // ids written again.
        ZibuCombatManager::Attackers attacker{};
        for (int32_t piece = 0; piece < Pieces; ++piece) {
            PieceAttackInfo& attack = attacks[piece];
            for (int32_t target = 0; target < Targets; ++target) {
                attack.TargetIds[target] = {target};
                combat.CalculatePieceDamage(attack, target, 0.5f, Constants::ATTRIBUTE_POOL[piece % Heroes],
                                            1, attacker, piece % Constants::PUZZLE_WIDTH, false);
            }
        }
        benchmark::DoNotOptimize(attacks.data());
    }
}
BENCHMARK(DamageOfAWholeBoard);

}  // namespace
