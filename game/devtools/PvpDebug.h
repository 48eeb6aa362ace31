#pragma once

#include <array>

#include "engine/controls/Button.h"
#include "engine/controls/InputField.h"
#include "engine/graphics/Image.h"
#include "engine/objects/Fields.h"
#include "framework/shared/PuzzleParameter.h"
#include "framework/util/Singleton.h"

namespace game {

class PvpDebugMenu;
class PvpScene;
struct ZibuCombatUnit;

// One fighter of a duel that developers have put together.
struct PvpDebugData {
    int32_t ID = 0;  // of the character's kind; 0: nobody
    int32_t HeroLv = 0, SkillLv = 0;
};

// Both teams of such a duel. PvpDebugMenu fills them in, and this class makes fighters of them.
class PvpDebug : public Singleton<PvpDebug> {
public:
    static constexpr int32_t Slots = 5;

    bool UseDebugData = false;  // the menu has been filled in
    std::array<PvpDebugData, Slots> Hero, Enemy;

    void SetPvpScene(PvpScene& scene);
    void ShowDebugButton();  // over the arena's scene

    // Slots count from 0. `heroOrEnemy` is true for the player's own team.
    void AddPvpDebugData(bool heroOrEnemy, int32_t index, int32_t id, int32_t heroLv, int32_t skillLv);
    // When the tables don't have the character, the result isn't valid.
    void GetZibuUnitData(bool heroOrEnemy, int32_t index, ZibuCombatUnit& unit) const;
    void GetPvpCharaData(bool heroOrEnemy, int32_t index, PvpChara& pvpChara, engine::Image& image) const;

private:
    friend class Singleton<PvpDebug>;
    const PvpDebugData& Entry(bool heroOrEnemy, int32_t index) const;

    engine::Ref<PvpDebugMenu> debugMenu;
    engine::Ref<PvpScene> pvpScene;
};

// The form that fills in PvpDebug. A small button opens it.
class PvpDebugMenu : public engine::Component {
public:
    void Awake() override;
    void Enable();  // closes the form, and shows only the button

private:
    void OnOkBtnClicked();
    bool addDebugData(bool heroOrEnemy);  // stops with false at the first text that isn't a number

    engine::Field<engine::Button> ShowDebugButtonGo{this, "ShowDebugButtonGo"}, BtnOk{this, "BtnOk"},
        BtnCancel{this, "BtnCancel"};
    engine::Field<engine::Object> DebugUIGo{this, "DebugUIGo"};
    engine::Fields<engine::InputField> HeroId{this, "Hero{0}/CharacterID"}, HeroLv{this, "Hero{0}/HeroLv"},
        HeroSkill{this, "Hero{0}/SkillLv"};
    engine::Fields<engine::InputField> EnemyId{this, "Enemy{0}/CharacterID"},
        EnemyLv{this, "Enemy{0}/HeroLv"}, EnemySkill{this, "Enemy{0}/SkillLv"};
};

}  // namespace game
