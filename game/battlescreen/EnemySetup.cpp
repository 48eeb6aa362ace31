/*
 * Builds the enemies of a wave in their slots and brings them onto the screen. SetupCombatEnemies
 * clears the slots and fills those with a living unit through SetupEnemy, which leaves the
 * displays inactive. EnemyShowupAnimation then reveals them: bosses with an enter animation play
 * it, and the others fade in one after another. The remaining methods update the attack badges, or
 * move and switch single enemies during the battle.
 */
#include "game/battlescreen/ZibuUiController.h"

#include <algorithm>

#include "data/masterdata/QuestMstDataManager.h"
#include "engine/objects/Need.h"
#include "engine/render/Sprite.h"
#include "framework/shared/Constants.h"
#include "framework/shared/ParameterManager.h"
#include "framework/util/Collections.h"
#include "game/assets/AssetManager.h"
#include "game/battlescreen/AttributeSprites.h"
#include "game/battlescreen/BattleButtons.h"
#include "game/battlescreen/RivalPanel.h"
#include "game/sound/PostSound.h"

using engine::SortingLayer;

// Sets up the enemies of a wave, and shows how they enter.
namespace game {
namespace {

// Size 0 is the largest; the size is clamped to 0 to 2 before it is used as an index here and in
// BAR_SIZE.
constexpr float RING_SIZE[] = {0.7f, 0.4f, 0.35f};  // by the enemy's size
constexpr float BAR_SIZE[] = {329, 146, 106};       // widths
constexpr int32_t NoShadow = 90003;                 // a monster that floats

// The order by row: row 0 stands in front.
constexpr int RingOrder[] = {Constants::PUZZLE_ENEMY_RING_2, Constants::PUZZLE_ENEMY_RING_1,
                             Constants::PUZZLE_ENEMY_RING};
constexpr int DisplayOrder[] = {Constants::PUZZLE_ENEMY_OTHER_2, Constants::PUZZLE_ENEMY_OTHER_1,
                                Constants::PUZZLE_ENEMY_OTHER};

const PuzzleParameter& Battle() { return ParameterManager::Instance()->EnterPuzzleParameter; }

// The kind of battle decides which loader understands the id, so the same id can stand for
// different figures in PvP, titan and other battles.
std::shared_ptr<const engine::Layout> LoadFigure(int32_t id) {
    AssetManager& assets = *AssetManager::Instance();
    if (Battle().IsPvp()) return assets.LoadCharaPvpOsvek(id);
    if (Battle().IsTitan()) return assets.LoadTitanOsvek(id);
    return assets.LoadMonsterOsvek(id);
}

}  // namespace

void ZibuUiController::SetupCombatEnemies() {
    _enemyContainer->DestroyChildren();
    for (int i = 0; i < Slots; ++i) {
        Enemy(i).GetObject().SetActive(false);
        // The old figures went with the children of the container, so the reference is dropped for
        // empty slots too. Methods that find no figure then skip it.
        Enemy(i)._enemySkeleton = nullptr;
        Get<BattleButtons>()->PlaceEnemyButton(i, false);
        if (EnemyUnit(i).IsOk()) SetupEnemy(i);
    }
    UpdateEnemiesBuffIcon();  // removes the icons of fallen enemies
    if (Battle().IsPvp()) Get<RivalPanel>()->SetPvpInfo();
    if (Battle().IsTitan()) Get<RivalPanel>()->ShowTitan();
}

void ZibuUiController::SetupEnemy(int slot) {
    const ZibuCombatUnit& unit = EnemyUnit(slot);
    EnemyDisplay& display = Enemy(slot);
    int32_t row = 0;
    // GetEnemySetupPos also fills in the row, so the position must be asked for before the row is
    // used. The clamp keeps it within the three entries of the order tables.
    display.GetObject().place.SetPosition(_combatManager->GetEnemySetupPos(slot, row));
    row = std::clamp(row, 0, 2);
    const int32_t size = std::clamp(_combatManager->GetEnemySetupSize(slot), 0, 2);
    display.GetObject().Get<engine::Canvas>()->SetSorting({SortingLayer::PuzzleEnemy, DisplayOrder[row]});

    display._enemyFrameRing->SetSprite(AttributeRing(unit.Attribute));
    display._enemyCanvasRing->SetSorting({SortingLayer::PuzzleEnemy, RingOrder[row]});
    display._enemyCanvasRing->GetObject().place.SetScale(RING_SIZE[size]);
    display._enemyShadowRect->SetActive(unit.MasterId != NoShadow);

    // Must come before the gauges are filled, because it points _enemyHpBar and _enemySkillBar at
    // the bars of the chosen status. Otherwise the values would go to the bars of the enemy that
    // stood here before.
    ChooseStatusBar(slot, size);
    display._enemyAtkCount->SetText(std::to_string(unit.CurrAp));
    display._enemySkillBar->SetFill(unit.SkillGauge / ZibuCombatUnit::FullGauge);
    display._enemySkillLock->SetActive(false);
    display.SetHp(unit.HpRatio());

    LoadFigures(unit);
    if (ZibuEnemySkeleton* skeleton = CreateSkeleton(slot, unit.MasterId)) {
        skeleton->ReferenceId = skeleton->EnemyId = unit.MasterId;
        skeleton->IsBoss = unit.IsBoss;
        skeleton->AttackPattern = unit.AttackPattern;
        display._enemySkillLock->place.SetWorldPosition(skeleton->HitPos());
    }
    Get<BattleButtons>()->PlaceEnemyButton(slot, true);
    SetAtkBg(slot);
}

void ZibuUiController::ChooseStatusBar(int slot, int32_t size) {
    const ZibuCombatUnit& unit = EnemyUnit(slot);
    EnemyDisplay& display = Enemy(slot);
    // Boss or titan goes before skill: a boss with SkillId 5 gets "BossStatus", a common enemy
    // with SkillId 5 "MBossStatus", and one with SkillId 0 "NormalStatus".
    const char* chosen = unit.IsBoss || Battle().IsTitan() ? "BossStatus"
                         : unit.SkillId > 0                ? "MBossStatus"
                                                           : "NormalStatus";
    // The display is used again for later enemies, so the two other bars must be switched off as
    // well.
    for (const char* name : {"BossStatus", "MBossStatus", "NormalStatus"})
        Need(display.GetObject(), name).SetActive(name == std::string_view(chosen));
    engine::Object& bar = Need(display.GetObject(), chosen);
    bar.place.SetSize({BAR_SIZE[size], 100});
    display._enemyHpBar = &Need<engine::Image>(bar, "HpBar");
    display._enemySkillBar = &Need<engine::Image>(bar, "SkillBar");
    // Buffs and countdown are shared by the three bars, so they are moved to the anchors of the
    // chosen one.
    const engine::Place& buffs = Need(bar, "BuffAnchor").place;
    display._enemyBuffRect->place.SetWorldPosition(buffs.WorldPosition());
    display._enemyBuffRect->place.SetScale(buffs.Scale());  // bosses have larger icons
    display._enemyAtkRect->place.SetWorldPosition(Need(bar, "CountDownAnchor").place.WorldPosition());
}

// Loads the enemy's figure, and those of the monsters that it may change into later.
void ZibuUiController::LoadFigures(const ZibuCombatUnit& unit) {
    // True only for an id that is new to the map, which then holds an empty entry until the figure
    // is assigned. Known figures are not loaded again.
    const auto load = [this](int32_t id) { return _enemyPrefabs.try_emplace(id).second; };
    if (load(unit.MasterId)) _enemyPrefabs[unit.MasterId] = LoadFigure(unit.MasterId);
    // Follows the chain of later forms. For monster 5 with NewMonsterId 6, whose newImage is 7,
    // the figures 5, 6 and 7 are loaded. The chain ends at an id of 0 or less, at a monster
    // without master data, or at a known id, so forms that change back into each other cannot loop
    // forever.
    for (int32_t id = unit.NewMonsterId; id > 0 && load(id);) {
        _enemyPrefabs[id] = LoadFigure(id);
        const auto* next = QuestMstDataManager::Instance()->GetNormalMonster(id);
        if (!next) break;
        id = next->newImage;
    }
}

// A ready skill goes before the count. Without one, a CurrAp of 1 gives the attack badge with
// yellow digits, and 3 the normal badge with black digits.
void ZibuUiController::SetAtkBg(int enemy) {
    const ZibuCombatUnit& unit = EnemyUnit(enemy);
    const EnemyDisplay& display = Enemy(enemy);
    const auto show = [&](const char* sprite, engine::Color color) {
        display._enemyAtkBg->SetSprite(engine::LoadSprite(sprite));
        display._enemyAtkBg->SetNativeSize();
        display._enemyAtkCount->SetColor(color);
    };
    if (unit.IsSkill())
        return show(unit.IsBoss || Battle().IsTitan() ? "AtlasUI/battle/badge_boss_skill"
                                                      : "AtlasUI/battle/badge_skill",
                    engine::Color::White());
    if (unit.CurrAp < 2) return show("AtlasUI/battle/badge_attack", engine::Color::Bytes(255, 235, 4));
    show("AtlasUI/battle/badge_normal", engine::Color::Black());
}

void ZibuUiController::SetTapCount() {
    for (int i = 0; i < Slots; ++i) {
        const ZibuCombatUnit& unit = EnemyUnit(i);
        if (!unit.IsOk()) continue;
        Enemy(i)._enemyAtkCount->SetText(std::to_string(unit.CurrAp));
        if (Enemy(i)._enemySkillBar)
            Enemy(i)._enemySkillBar->SetFill(unit.SkillGauge / ZibuCombatUnit::FullGauge);
        // At 0 the badge keeps its last look, although the number and the skill bar have been
        // updated.
        if (unit.CurrAp > 0) SetAtkBg(i);
    }
}

// --- Enemies come in ---

void ZibuUiController::EnemyShowupAnimation(Action done) {
    // Bosses count as entering only if they have a figure with an enter animation; the rest fade
    // in like common enemies.
    std::vector<int> bosses, others;
    for (int i = 0; i < Slots; ++i) {
        if (!_combatManager->IsEnemyOk(i)) continue;
        const bool isEntering = _combatManager->IsEnemyBoss(i) && Skeleton(i) && Skeleton(i)->HasEnterAnim();
        (isEntering ? bosses : others).push_back(i);
    }
    // The start times are fixed by place in the list, so shuffling it makes the slots appear in
    // random order.
    ListExtension::Shuffle(others);
    for (size_t k = 0; k < others.size(); ++k)
        After(static_cast<float>(k) * ENEMY_SHOWUP_DELAY, [this, slot = others[k]] { ShowUp(slot); });

    const Action complete = [this, done] {
        done();
        Get<BattleButtons>()->UpdateGuestShine();
    };
    // With entering bosses, the last of them reports the end, and no timer is used. Without them,
    // the end comes one delay after the last start plus 0.1 seconds: three enemies start after 0,
    // 1 and 2 delays, and `complete` runs after 3 delays plus 0.1.
    if (!bosses.empty()) return ShowUpBosses(bosses, complete);
    After(static_cast<float>(others.size()) * ENEMY_SHOWUP_DELAY + 0.1f, complete);
}

void ZibuUiController::ShowUp(int slot) {
    _effectController->BeginEnemyAppearEffect(Enemy(slot).Position(), false);
    PostSe("Play_efx_enemy_appear");
    ZibuEnemySkeleton* skeleton = Skeleton(slot);
    // The bars normally wait for the fade of the figure; with no figure to wait for, they come at
    // once.
    if (!skeleton) return EnableBossRect(slot, true);
    skeleton->GetObject().SetActive(true);
    skeleton->Fade(0, 1, ENEMY_SHOWUP_TIME, [this, slot] { EnableBossRect(slot, true); });
}

// When the last boss has entered, the boss's story plays, if there is one, and then `done` is called.
void ZibuUiController::ShowUpBosses(const std::vector<int>& bosses, Action done) {
    // Shared by the callbacks and set to the full number before a boss enters, so an early finish
    // cannot pass for the last one. With two bosses, the first to finish brings it to 1 and hands
    // over an empty action; the second brings it to 0 and hands over `done`. The caller has
    // already checked that these slots have figures.
    const auto entering = std::make_shared<int>(static_cast<int>(bosses.size()));
    for (int slot : bosses) {
        BossTemplate* boss = _combatManager->GetEnemyBoss(slot);
        // Set before Enter, so that even an animation that ends at once is counted.
        Skeleton(slot)->OnEnterComplete = [boss, entering, done] {
            const bool isLast = --*entering == 0;
            boss->OnEnterAnimeComplete(isLast, isLast ? done : Action([] {}));
        };
        boss->Enter();
    }
}

void ZibuUiController::EnemyFadeIn(int32_t enemy, float seconds) {
    if (ZibuEnemySkeleton* skeleton = Skeleton(enemy))
        skeleton->Fade(0, 1, seconds).SetEase(engine::Ease::Linear);
}

void ZibuUiController::EnableBossRect(int32_t enemy, bool on) {
    // The fade sets the alpha to 0 before the display becomes active, so that it does not flash up
    // at full strength.
    Enemy(enemy).FadeDisplay(on);
    Enemy(enemy).GetObject().SetActive(on);
}

void ZibuUiController::EnableBossSkeleton(int32_t enemy, bool on) {
    if (ZibuEnemySkeleton* skeleton = Skeleton(enemy)) skeleton->GetObject().SetActive(on);
}

void ZibuUiController::SetDelayEnterAnimTime(int32_t enemy, float seconds) {
    if (ZibuEnemySkeleton* skeleton = Skeleton(enemy)) skeleton->DelayPlayAnimTime = seconds;
}

// Moves only the figure; the display with its bars and the tap button stay in place. The overload
// with a formation moves all three.
void ZibuUiController::SetEnemyPosition(int32_t enemy, engine::Vec3 position) {
    ZibuEnemySkeleton* skeleton = Skeleton(enemy);
    if (!skeleton) return;
    skeleton->GetObject().place.SetWorldPosition({position.x, position.y});
    skeleton->GetObject().place.SetZ(position.z);
}

void ZibuUiController::SetEnemyPosition(int32_t enemy, int32_t formationId, int32_t place) {
    int32_t row = 0;
    Enemy(enemy).GetObject().place.SetPosition(
        _combatManager->GetEnemyPositionAndSetFormationId(formationId, place, row));
    // Comes after the display has moved, because the figure is put on the spot where
    // _enemyCardEmpty now stands.
    if (ZibuEnemySkeleton* skeleton = Skeleton(enemy))
        skeleton->GetObject().place.SetWorldPosition(Enemy(enemy)._enemyCardEmpty->place.WorldPosition());
    Get<BattleButtons>()->PlaceEnemyButton(enemy, true);  // the button for tapping the enemy moves with it
}

// False for a slot without a figure.
bool ZibuUiController::IsPlayChangeAnim(int32_t enemy) const {
    return Skeleton(enemy) && Skeleton(enemy)->IsPlayChangeModeAnim();
}

}  // namespace game
