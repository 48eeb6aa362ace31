#pragma once

#include <optional>

#include "engine/controls/Button.h"
#include "engine/controls/InputField.h"
#include "engine/controls/Toggle.h"
#include "engine/graphics/Image.h"
#include "engine/graphics/Text.h"
#include "engine/objects/Fields.h"

namespace game {

class ZibuCombatManager;
struct ZibuCombatUnit;

// A menu over a running battle: changes the fighters of both sides, adds buffs, and sets how often pieces of
// each colour fall and when fever is ready. The values are applied when the menu closes.
//
// The menu can also start a duel against any team, of which the server isn't told.
class PuzzleDebugMenu : public engine::Component {
public:
    void Start() override;
    void OnDisable() override { ApplyPuzzleSceneParameters(); }

private:
    static constexpr int Slots = 5;
    static ZibuCombatManager* Battle();  // none when no battle is running

    void InitPuzzleSceneParameter();
    void InitSpecialPieceConfig();
    void ApplyPuzzleSceneParameters();
    bool ApplyUnits(ZibuCombatManager& battle);  // stops with false at the first text that isn't a number
    void AddBuff();
    void OnEnterPvp();

    // One row for each fighter.
    engine::Fields<engine::Image> EnemyNode{this, "Enemy{0}/Node"}, PlayerNode{this, "Player{0}/Node"};
    engine::Fields<engine::InputField> EnemyHp{this, "Enemy{0}/Hp"}, EnemyMp{this, "Enemy{0}/Mp"},
        EnemySk{this, "Enemy{0}/Sk"};
    engine::Fields<engine::InputField> PlayerHp{this, "Player{0}/Hp"}, PlayerMp{this, "Player{0}/Mp"},
        PlayerSk{this, "Player{0}/Sk"};
    engine::Field<engine::Button> KillAllEnemy{this, "KillAllEnemy"};

    engine::Field<engine::InputField> FeverReadyNum{this, "FeverReadyNum"};
    engine::Fields<engine::InputField> DropRate{this, "DropRate"};  // Fire, Water, Wood, Light, Dark

    engine::Field<engine::Button> AddBuffBtn{this, "AddBuffBtn"};
    engine::Field<engine::InputField> BuffId{this, "BuffId"}, BuffTarget{this, "BuffTarget"},
        BuffTurn{this, "BuffTurn"};
    engine::Field<engine::Toggle> BuffPlayer{this, "BuffPlayer"};  // else the buff is for an enemy

    engine::Fields<engine::Text> SpecialNum{this, "Special{0}/Num"};
    engine::Fields<engine::Button> SpecialAdd{this, "Special{0}/Add"}, SpecialMinus{this, "Special{0}/Minus"};
    engine::Field<engine::Toggle> NoAttrToggle{this, "NoAttrToggle"};

    engine::Fields<engine::InputField> CharaMstId{this, "Peer{0}/Id"}, CharaLevel{this, "Peer{0}/Level"},
        CharaGrade{this, "Peer{0}/Grade"}, SkillId{this, "Peer{0}/Skill"};
    engine::Field<engine::Button> EnterPvp{this, "EnterPvp"};
};

}  // namespace game
