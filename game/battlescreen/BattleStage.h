#pragma once

#include <functional>
#include <map>
#include <memory>

#include "engine/assets/Layout.h"
#include "engine/graphics/Camera.h"
#include "engine/objects/Fields.h"
#include "framework/shared/Constants.h"
#include "game/battle/BattleControls.h"
#include "game/battle/ZibuCombatManager.h"
#include "game/battlescreen/EnemyDisplay.h"
#include "game/battlescreen/PlayerCard.h"
#include "game/battlescreen/ZibuEffectController.h"

namespace game {

// The part of the battle's screen that DamageShow, EnemyShow, AttackShow and SkillShow use: the places of the
// fighters, and the other components on the same object. ZibuUiController is derived from this class. Tweens
// that are bound to the stage end when it is destroyed.
class BattleStage : public engine::Component {
public:
    static constexpr int Slots = Constants::MAX_ENEMY_IN_PUZZLE;

    PlayerCard& Card(int member) const { return *_playerCard[member]; }
    EnemyDisplay& Enemy(int slot) const { return *_enemyDisplay[slot]; }
    // None in an empty place.
    ZibuEnemySkeleton* Skeleton(int slot) const { return _enemyDisplay[slot]->_enemySkeleton.Get(); }
    // Replaces an enemy's figure by that of a monster, which is hidden at first. None when the monster's
    // figure hasn't been loaded.
    ZibuEnemySkeleton* CreateSkeleton(int slot, int32_t monsterId);

    ZibuCombatUnit& PlayerUnit(int member) const { return _combatManager->Players[member]; }
    ZibuCombatUnit& EnemyUnit(int slot) const { return _combatManager->Enemies[slot]; }

    // The middle of the screen in the world.
    engine::Vec2 Middle() const { return _mainCamera->GetObject().place.WorldPosition(); }
    // Fits the camera to the window, and moves the enemies' figures to their displays.
    void FitToWindow();

    // Redraws the buffs of a whole side.
    void UpdatePlayersBuffIcon();
    void UpdateEnemiesBuffIcon();

    // The ring around the card of a member whose skill is ready.
    void PlayerSkillMaxOn(int member, ZibuAttribute attr);
    void PlayerSkillMaxOff(int member) { _effectController->StopMaxEffect(member); }

    // --- Implemented by ZibuUiController ---
    virtual void SetAtkBg(int enemy) = 0;  // updates the badge with its turns
    virtual void SetTapCount() = 0;        // the numbers on the badges of all enemies
    virtual void FlyTreasure(int enemy, bool isBox) = 0;
    // Shows the member's skill; `done` comes once.
    virtual void PlayCutin(const ZibuCombatUnit& member, const char* state, std::function<void()> done) = 0;

    // --- The scene's parts ---
    engine::Fields<PlayerCard> _playerCard{this, "PlayerCard"};        // PlayerCard0 to PlayerCard4
    engine::Fields<EnemyDisplay> _enemyDisplay{this, "EnemyDisplay"};  // EnemyDisplay0 to EnemyDisplay4
    engine::Field<engine::Camera> _mainCamera{this, "_mainCamera"};
    engine::Field<engine::Object> _enemyContainer{this, "_enemyContainer"}, _enemyArea{this, "EnemyArea"};
    engine::Field<engine::Object> _movableGroundCenter{this, "_movableGroundCenter"};  // amid the enemies
    engine::Field<engine::Object> _onPlayerSkillPos{this, "_onPlayerSkillPos"};        // amid the cards

    ZibuEffectController* _effectController = nullptr;
    ZibuCombatManager* _combatManager = nullptr;
    BattleControls* _panelController = nullptr;  // none when nobody plays the battle

    // The layouts of the figures that this battle needs, by monster.
    std::map<int32_t, std::shared_ptr<const engine::Layout>> _enemyPrefabs;
    // Treasures that aren't shown in the counters yet.
    int32_t _addBox = 0, _addResource = 0;

    // The scale of the enemies' figures, at which one pixel of a figure is as large as one unit of the
    // layout.
    static float SpriteScale();

    void Awake() override;
    void Start() override;
};

}  // namespace game
