/*
 * Puts the battle screen under a test's control: button calls end up as text in a list, and
 * fighters are written straight into the combat manager's slots. SetUp registers the recording
 * component and a layout that names it. A test then fills Battle(), calls OpenFight, and only
 * afterwards adds members or enemies, because those go through pointers that OpenFight looks up.
 */
#pragma once

#include <string>
#include <vector>

#include "game/battle/BattleControls.h"
#include "game/battle/ZibuCombatManager.h"
#include "game/battlescreen/ZibuUiController.h"
#include "tests/game/reward/RewardTest.h"

// The battle's real screen in a scene of its own. The test takes the place of the battle's rules: it sets the
// fighters up, says what happens, and gets the calls of the buttons.
class ScriptedBattle : public RewardTest {
protected:
    // Commands from the screen become strings in `asked`, in the order they came: using item 7 on
    // member 2 leaves "item 7 on 2". Nothing is carried out, so a fighter changes only when the
    // test changes it.
    struct Controls : engine::Component, game::BattleControls {
        bool IsAcceptInput() const override { return accepts; }
        // Passes the switch on to the screen's buttons as well, so they can't disagree with
        // IsAcceptInput.
        void SetAcceptInput(bool on) override {
            accepts = on;
            Get<game::ZibuUiController>()->EnableUiButtons(on);
        }
        // Stays false even after SetAutoplay(true), which is only noted down.
        bool IsAutoPlay() const override { return false; }
        void SetAutoplay(bool on) override { Note(on ? "auto" : "stop auto"); }
        void LaunchPlayerSkill(int32_t member) override { Note("skill " + std::to_string(member)); }
        void LaunchGuestSkill() override { Note("guest"); }
        void LaunchBattleItem(int32_t item, int32_t target) override {
            Note("item " + std::to_string(item) + " on " + std::to_string(target));
        }
        void SwitchToFever() override { Note("fever"); }
        void GiveupQuest() override { Note("give up"); }
        bool IsPvpTimeOut() const override { return timeOut; }
        bool IsTitanTimeOut() const override { return false; }
        void ForceTutorialFeverMax() override { Note("fill fever"); }
        void ForceTutorialSkillMax() override { Note("fill skill"); }
        void OnEnemyHit(int32_t, float) override {}
        void OnEnemyFormChanged(int32_t, int32_t) override {}
        void OnEnemyFormShown(int32_t, int32_t) override {}
        engine::Sequence SkillBoardChange(int32_t, int32_t, game::ZibuAttribute,
                                          game::PieceSpecial) override {
            return {};
        }
        void CheckSpecialDropVFX() override {}
        // Every monster shares this one treasure; the pointer is good for as long as the component
        // lives.
        const game::QuestTreasureInfo* GetMonsterTreasure(int32_t) const override { return &treasure; }

        void Note(std::string what) { asked.push_back(std::move(what)); }
        std::vector<std::string> asked;
        game::QuestTreasureInfo treasure{1, 0};
        bool accepts = true, timeOut = false;
    };

    void SetUp() override {
        RewardTest::SetUp();
        // The layout below refers to the class by this string, so the two have to match.
        engine::Classes::Add<Controls>("ScriptedControls");
        driver.AddResource("layouts/scenes/PuzzleZibu.xml",
                           R"(<Object><Use layout="battle/Screen"
                              component="ZibuCombatManager ZibuItemController ZibuSkillController ScriptedControls"/></Object>)");
        // A coroutine that ends at once, so that whoever awaits the update goes straight on.
        game::GameHooks::Get().UpdateMasterData = []() -> engine::Routine { co_return; };
        // The parameter belongs to a singleton, so it is reset before the test puts its own values
        // in.
        Battle().Reset();
        Battle().AreaId = 1;
    }
    // Battle() has to be filled in before.
    void OpenFight() {
        transition()->ChangeScene(game::TransitionManager::ZIBU_SCENE);
        ASSERT_TRUE(driver.RunUntil([&] { return IsAt(game::TransitionManager::ZIBU_SCENE); }))
            << testing::PrintToString(driver.Log());
        screen = engine::Scenes::Find<game::ZibuUiController>();
        ASSERT_TRUE(screen);
        combat = screen->Get<game::ZibuCombatManager>();
        controls = screen->Get<Controls>();
        int32_t row = 0;
        combat->GetEnemyPositionAndSetFormationId(Battle().IsPvp() ? game::Constants::PVP_FORM : 3, 0, row);
        // A preload cover left active would stay over the screen, so it is hidden in whichever
        // root has one.
        for (engine::Object* root : engine::Scenes::Roots())
            if (engine::Object* cover = root->Find("_preloadScreen")) cover->SetActive(false);
    }

    static game::PuzzleParameter& Battle() {
        return game::ParameterManager::Instance()->EnterPuzzleParameter;
    }
    game::ZibuCombatUnit& AddMember(int slot, int32_t id, float hp = 1250) {
        return Fill(combat->Players[slot], slot, id, hp, true);
    }
    // The turn counter differs by slot: slot 0 starts at 1, slot 2 at 3.
    game::ZibuCombatUnit& AddEnemy(int slot, int32_t id, float hp = 800) {
        game::ZibuCombatUnit& enemy = Fill(combat->Enemies[slot], slot, id, hp, false);
        enemy.CurrAp = enemy.MaxAp = 1 + slot;
        return enemy;
    }
    // Gives five members with different attributes and HP: 900, 1017, 1134, 1251 and 1368.
    void AddTeam() {
        for (int i = 0; i < 5; ++i) AddMember(i, 10001 + i, 900 + 117 * static_cast<float>(i));
    }
    // A callback that counts its calls in `done`, from 0 on.
    std::function<void()> Count() {
        done = 0;
        return [this] { ++done; };
    }
    // How long it took, in seconds.
    double Wait(double atMost = 10) {
        // Measured on the engine's clock. `done` is not reset here, so a second wait needs a new
        // Count() first.
        const double since = engine::Clock::Time();
        EXPECT_TRUE(driver.RunUntil([&] { return done > 0; }, atMost));
        return engine::Clock::Time() - since;
    }
    engine::Object& Find(std::string_view path) { return *screen->GetObject().Find(path); }
    std::string TextOf(std::string_view path) { return Find(path).Get<engine::Text>()->GetText(); }

    // These three are null until OpenFight has succeeded.
    game::ZibuUiController* screen = nullptr;
    game::ZibuCombatManager* combat = nullptr;
    Controls* controls = nullptr;
    int done = 0;

private:
    static game::ZibuCombatUnit& Fill(game::ZibuCombatUnit& unit, int slot, int32_t id, float hp,
                                      bool isPlayer) {
        unit.IsValid = true;
        unit.IsPlayer = isPlayer;
        unit.Index = slot;
        unit.MasterId = id;
        unit.Name = (isPlayer ? "chara_name_" : "monster_name_") + std::to_string(id);
        // Player ids cycle through the attributes: 10001 gives 1, 10005 gives 5, 10006 gives 1
        // again. Monster ids go in blocks of six: 10001 to 10006 give 1, 10007 gives 2.
        unit.Attribute =
            static_cast<game::ZibuAttribute>(isPlayer ? (id - 10001) % 5 + 1 : (id - 10001) / 6 + 1);
        unit.Level = 12;
        unit.BaseHp = unit.CurrHp = hp;
        unit.Rarity = 3;
        return unit;
    }
};
