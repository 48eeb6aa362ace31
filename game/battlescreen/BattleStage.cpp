/*
 * Connects the fighters' data with their cards, displays and figures in the scene. Awake looks up
 * the neighbouring components that the other methods use, and Start fits the view. CreateSkeleton
 * needs the layouts in _enemyPrefabs to be loaded beforehand.
 */
#include "game/battlescreen/BattleStage.h"

#include "engine/graphics/Camera.h"
#include "game/board/BattleView.h"
#include "game/board/BoardGeometry.h"

namespace game {

void BattleStage::FitToWindow() {
    BattleView::Fit(*_mainCamera);
    _enemyContainer->place.SetWorldPosition(_enemyArea->place.WorldPosition());
}

void BattleStage::Awake() {
    _effectController = Get<ZibuEffectController>();
    _combatManager = Get<ZibuCombatManager>();
    _panelController = Get<BattleControls>();
    // Wakes hidden cards and displays, too, so that their damage numbers exist before the first hit.
    for (int i = 0; i < Slots; ++i) {
        Card(i).WakeNow();
        Enemy(i).WakeNow();
    }
}

void BattleStage::Start() { FitToWindow(); }

float BattleStage::SpriteScale() {
    // Used while there is no main camera, so that a figure gets a usable scale even then.
    constexpr float WithoutCamera = 100 / Constants::REF_SIZE.y * Constants::PIXEL_PER_UNIT;
    const engine::Camera* camera = engine::Camera::Main();
    return camera ? BoardGeometry::SpriteScale(*camera) : WithoutCamera;
}

ZibuEnemySkeleton* BattleStage::CreateSkeleton(int slot, int32_t monsterId) {
    const auto prefab = _enemyPrefabs.find(monsterId);
    engine::Object* made = prefab != _enemyPrefabs.end() && prefab->second
                               ? prefab->second->Instantiate(_enemyContainer.Get())
                               : nullptr;
    // Returning here leaves the slot's old figure untouched, since it is destroyed only once its
    // successor is ready.
    if (!made) return nullptr;
    made->place.SetScale(SpriteScale());
    made->place.SetWorldPosition(Enemy(slot)._enemyCardEmpty->place.WorldPosition());

    auto& skeleton = made->Add<ZibuEnemySkeleton>();
    skeleton.WakeNow();
    // GetEnemySetupPos writes the row through this reference, and the row then decides the drawing
    // order.
    int32_t row = 0;
    _combatManager->GetEnemySetupPos(slot, row);
    skeleton.SetOrder(row);
    made->SetActive(false);

    if (const auto old = Enemy(slot)._enemySkeleton) old->GetObject().Destroy();
    Enemy(slot)._enemySkeleton = skeleton;
    return &skeleton;
}

void BattleStage::UpdatePlayersBuffIcon() {
    for (int i = 0; i < Slots; ++i) Card(i).UpdateBuffIcons(PlayerUnit(i));
}

void BattleStage::UpdateEnemiesBuffIcon() {
    for (int i = 0; i < Slots; ++i) Enemy(i).UpdateBuffIcons(EnemyUnit(i));
}

void BattleStage::PlayerSkillMaxOn(int member, ZibuAttribute attr) {
    // The last argument is the key by which PlayerSkillMaxOff later stops this member's ring.
    _effectController->BeginMaxEffect(Card(member).Position(), attr, member);
}

}  // namespace game
