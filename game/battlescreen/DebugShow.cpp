/*
 * Gives developers two tools: one brings the display in line with the state of the units, the
 * other plays the characters' animations one after another in enemy slot 0. The second is a
 * routine that gives control back at each wait, so the game keeps running meanwhile.
 */
#include "game/battlescreen/ZibuUiController.h"

#include "engine/base/Format.h"

// The functions of ZibuUiController for developers.
namespace game {

void ZibuUiController::SyncDebugResult() {
    for (int i = 0; i < Slots; ++i) {
        const ZibuCombatUnit& enemy = EnemyUnit(i);
        Enemy(i).GetObject().SetActive(enemy.IsOk());
        EnableBossSkeleton(i, enemy.IsOk());
        if (enemy.IsOk()) {
            Enemy(i).SetHp(enemy.HpRatio());
            // The bar takes a share, so a gauge at half of FullGauge gives 0.5.
            Enemy(i).FillSkillBar(enemy.SkillGauge / ZibuCombatUnit::FullGauge);
        }
        const ZibuCombatUnit& member = PlayerUnit(i);
        if (!member.IsOk()) continue;
        Card(i).FillSkillBar(member.SkillGauge / ZibuCombatUnit::FullGauge);
        if (member.IsSkill()) PlayerSkillMaxOn(i, member.Attribute);
    }
}

engine::Routine ZibuUiController::TestChara() {
    constexpr int32_t First = 10001, Last = 55007;
    constexpr float Look = 2;  // seconds at each animation
    for (int32_t id = First; id <= Last; ++id) {
        const std::string path = engine::Format("Asset/Chara/Chara_{0:00000}/Pvp/Chara", id);
        // Most numbers in a range this wide may have no layout; they are passed over without a
        // wait. A character that is shown takes 6 seconds, 2 for each look.
        if (!engine::Assets::Has<engine::Layout>(path)) continue;
        _enemyPrefabs[id] = engine::Assets::Load<engine::Layout>(path);
        ZibuEnemySkeleton* skeleton = CreateSkeleton(0, id);
        if (!skeleton) continue;
        skeleton->ReferenceId = id;
        skeleton->GetObject().SetActive(true);
        co_await engine::Seconds(Look);
        // Fetched anew after each wait, because the skeleton may have been replaced or removed in
        // the meantime.
        if (Skeleton(0)) Skeleton(0)->Damage(1);
        co_await engine::Seconds(Look);
        if (Skeleton(0)) Skeleton(0)->Attack(1);
        co_await engine::Seconds(Look);
    }
}

}  // namespace game
