/*
 * Puts the real board and fever on a scene whose battle is a fake, so that tests can play with
 * touches and then read what was asked for. StageBattle stands behind three interfaces: effect
 * calls end up as text in asked, and fever's damage comes off the health in enemies. BoardStage
 * keeps the driver and pointers to the battle, the board, its view and fever. A test shows a
 * board, traces cells and runs the driver until the turn or the fever is over, then looks at the
 * battle's public fields.
 */
#pragma once

#include <gtest/gtest.h>

#include <string>
#include <vector>

#include "engine/objects/Routine.h"
#include "game/board/ZibuFeverController.h"
#include "game/board/ZibuInput.h"
#include "tests/game/board/BoardText.h"
#include "tests/support/Driver.h"

// A battle with the real board and next to nothing around it: it runs the turns, records the calls of the
// board and of fever, and has the enemies that a test adds.
class StageBattle : public engine::Component,
                    public game::BoardBattle,
                    public game::BoardEffects,
                    public game::FeverBattle {
public:
    // Count compares whole strings, so a change of wording in the effects below must go into the
    // tests too.
    std::vector<std::string> asked;  // effects and other requests, in order
    std::vector<float> enemies;      // their health
    std::vector<game::FeverBattle::Hero> heroes{{game::ZibuAttribute::Fire, 10001}};
    std::vector<game::Int2> erased;
    int turns = 0;
    // FeverTest sets isBack to false before it begins a second fever, or the end of the first
    // would still show.
    bool isBusy = false, isBack = false;

    bool Asked(std::string_view request) const { return Count(request) > 0; }
    int Count(std::string_view request) const { return static_cast<int>(std::ranges::count(asked, request)); }

    void Start() override;
    engine::Routine PlayTurn();
    engine::Routine Erase(bool isCreateSpecial);

    // --- BoardBattle ---
    int32_t Turn() const override { return turns; }
    void PlayPieceVanishEffect(engine::Vec2, game::ZibuAttribute) override { asked.push_back("vanish"); }

    // --- BoardEffects ---
    void BeginMatchEffect(engine::Vec2, game::ZibuAttribute, float) override { asked.push_back("match"); }
    void BeginLinkEffect(engine::Vec2, game::ZibuAttribute, int32_t direction, float) override {
        asked.push_back("link " + std::to_string(direction));
    }
    void BeginFeverClearEffect(engine::Vec2, game::ZibuAttribute, float) override {
        asked.push_back("fever clear");
    }
    void BeginBombEffect(engine::Vec2, float) override { asked.push_back("Bomb"); }
    void BeginXBombEffect(engine::Vec2, float) override { asked.push_back("XBomb"); }
    void BeginHyperBombEffect(engine::Vec2, float) override { asked.push_back("HyperBomb"); }
    void BeginHyperBlastEffect(engine::Vec2, float) override { asked.push_back("HyperBlast"); }
    void BeginBlastEffect(engine::Vec2, game::ZibuAttribute, int32_t, float up, float down, float) override {
        // Lengths become words: up 2 and down 0 give "Blast up", and 0 for both gives plain
        // "Blast".
        asked.push_back(std::string("Blast") + (up > 0 ? " up" : "") + (down > 0 ? " down" : ""));
    }
    game::EffectSetting* BeginTrailEffect(game::ZibuAttribute, engine::Vec2) override { return nullptr; }
    // The callback is dropped without a call, and the null result leaves the caller no effect to
    // change.
    game::EffectSetting* BeginEffect(std::string_view name, engine::Vec2, std::function<void()>,
                                     float) override {
        asked.emplace_back(name);
        return nullptr;
    }
    void StopFeverFrameEffect() override {}

    // --- FeverBattle ---
    void SetMainRoutine(TouchDown down, TouchUp up) override;
    bool RecordThePath(game::Int2 cell, bool isMask) override;
    void ClearErasablePieces() override;
    void MatchZibudashPath(bool isFever) override;
    engine::Routine PieceDrop() override;
    engine::Routine ShuffleUntilCanMove() override;
    void TellErased(const game::ErasedPieceInfo& info) override;
    void PraisePath(const game::ErasedPieceInfo&) override {}
    std::vector<Hero> FeverHeroes() const override { return heroes; }
    void SetFeverAttack() override {}
    // Expects an index of 0 or more. One past the end counts as no enemy, and a health of exactly
    // 0 as a beaten one.
    bool IsEnemyOk(int32_t enemy) const override {
        return enemy < static_cast<int32_t>(enemies.size()) && enemies[enemy] > 0;
    }
    // Stays with the first enemy whatever its health; -1 says that there is none.
    int32_t FindFeverTarget() const override { return enemies.empty() ? -1 : 0; }
    // The same for whichever index is asked, so the number of hits can be worked out from the
    // health that is lost.
    float FeverPieceDamage(int32_t) override { return 100; }
    // True once the health is used up: 50 off 50 gives true, 50 off 5000 false. Health may fall
    // below 0.
    bool ApplyFeverPieceDamage(int32_t enemy, float damage) override {
        return (enemies[enemy] -= damage) <= 0;
    }
    void SyncSkillGauge() override {}
    void BackFromFeverCombat() override;
    void EnableLockCharaImage(bool) override {}
    void EnableLockPanelImage(bool) override {}
    void DisableFeverEnemyBg() override {}
    void ShowFeverDamage(int32_t enemy, float damage, game::ZibuAttribute) override;
    void onFlyPieceFin(const std::array<bool, 5>& killed, std::function<void()> onComplete) override;

private:
    void OnTouchDown(game::Int2 cell, engine::Vec2 position);
    void OnTouchUp(game::Int2 cell);

    TouchDown down_;
    TouchUp up_;
    game::Int2 first_ = game::Int2::Empty;
};

class BoardStage : public testing::Test {
protected:
    BoardStage();

    // Shows this board, once it has come in.
    void Show(const Rows& rows);
    engine::Vec2 ScreenOf(game::Int2 cell) const;
    // With releases false the finger stays down, and the test has to lift it with
    // driver.Release().
    void Trace(const std::vector<game::Int2>& path, bool releases = true);
    // Until the turn is over.
    bool Finish();

    Driver driver;
    // Plain pointers: the fixture deletes none of them.
    StageBattle* battle;
    game::ZibuManager* board;
    game::ZibuPuzzleController* view;
    game::ZibuFeverController* fever;
};
