#include "game/battle/HeadlessBattleScreen.h"

#include <algorithm>

#include "engine/objects/Object.h"
#include "game/battle/BattleControls.h"
#include "game/battle/BattleResults.h"
#include "game/battle/BossTemplate.h"
#include "game/battle/ZibuCombatManager.h"

namespace game {
namespace {

// Calls `done` once: when End and all callbacks that Begin has returned have been called.
class AfterAll {
public:
    explicit AfterAll(std::function<void()> done) : left_(std::make_shared<int>(1)), done_(std::move(done)) {}
    std::function<void()> Begin() {
        ++*left_;
        return [this_ = *this] { this_.End(); };
    }
    void End() const {
        if (--*left_ == 0) done_();
    }

private:
    std::shared_ptr<int> left_;
    std::function<void()> done_;
};

}  // namespace

BattleControls* HeadlessBattleScreen::Controls() {
    return controls_ ? controls_ : controls_ = Get<BattleControls>();
}
ZibuCombatManager& HeadlessBattleScreen::Combat() {
    return *(combat_ ? combat_ : combat_ = Get<ZibuCombatManager>());
}

void HeadlessBattleScreen::EnemyShowupAnimation(Action done) {
    std::vector<BossTemplate*> bosses;
    for (const ZibuCombatUnit& enemy : Combat().Enemies)
        if (enemy.IsOk() && enemy.IsBoss && enemy.Boss) bosses.push_back(enemy.Boss.get());
    for (BossTemplate* boss : bosses) boss->Enter();
    AfterAll all(std::move(done));
    for (BossTemplate* boss : bosses) boss->OnEnterAnimeComplete(boss == bosses.back(), all.Begin());
    all.End();
}

void HeadlessBattleScreen::ShowWaveInfo(int32_t wave, Action done, bool) {
    if (wave >= 0) ++banners;
    done();
}

void HeadlessBattleScreen::MoveBackgroundForward(int32_t, int32_t nextWave, bool bossWave, Action done) {
    ShowWaveInfo(nextWave, std::move(done), bossWave);
}

void HeadlessBattleScreen::ShowPieceDamage(const EnemyHit& hit) {
    if (!hit.IsMiss) Controls()->OnEnemyHit(hit.EnemyId, hit.Remain);
}

void HeadlessBattleScreen::SyncEnemyAttackResult(const std::array<EnemyAttackInfo, 5>& attacks, Action done) {
    Flags killed{};
    for (const EnemyAttackInfo& attack : attacks) {
        if (!attack.IsValid) continue;
        for (const CounterEnemyInfo& counter : attack.CounterAttack) {
            if (!counter.IsValid) continue;
            Controls()->OnEnemyHit(counter.EnemyId, counter.Remain);
            killed.at(counter.EnemyId) |= counter.Killed;
        }
    }
    BeforeShowEnemyKilled(killed, std::move(done));
}

void HeadlessBattleScreen::BeforeShowEnemyKilled(const Flags& killed, Action done) {
    if (std::ranges::count(killed, true) == 0) return done();
    AfterAll all(std::move(done));
    for (int32_t enemy = 0; enemy < static_cast<int32_t>(killed.size()); ++enemy) {
        if (!killed[enemy]) continue;
        if (const auto boss = BossTemplate::DueToExit(Combat(), enemy)) boss->OnExit(all.Begin());
    }
    all.End();
}

void HeadlessBattleScreen::ReportHits(const std::array<UnitSkillDamage, 5>& changes, Flags& killed) {
    for (const UnitSkillDamage& change : changes) {
        if (!change.IsValid || change.IsHeal) continue;
        if (!change.IsMissed) Controls()->OnEnemyHit(change.Id, change.Remain);
        killed.at(change.Id) |= change.Killed;
    }
}

void HeadlessBattleScreen::SyncSkillResult(const SkillResult& result, Action done, bool checkCounter) {
    for (int32_t cell = 0; cell < static_cast<int32_t>(result.BoardChange.size()); ++cell)
        if (result.BoardChange[cell])
            Controls()->SkillBoardChange(cell, result.BoardSkillType, result.BoardAttribute[cell],
                                         result.BoardSpecial[cell]);
    Controls()->CheckSpecialDropVFX();
    Flags killed{};
    ReportHits(result.EnemyHpChange, killed);
    if (checkCounter) ReportHits(result.CounterEnemy, killed);
    BeforeShowEnemyKilled(killed, std::move(done));
}

void HeadlessBattleScreen::SyncItemResult(const SkillResult& result, Action done) {
    SyncSkillResult(result, std::move(done), false);
}

void HeadlessBattleScreen::SyncBuffResult(const BuffUpdateResult& result, Action done) {
    Flags killed{};
    for (const auto& steps : result.EnemyHpChange)
        for (const UnitSkillDamage& change : steps) ReportHits({change}, killed);
    BeforeShowEnemyKilled(killed, std::move(done));
}

void HeadlessBattleScreen::CreateEnemyEffect(std::string_view, int32_t, EffectPosition, Action done) {
    if (done) done();
}

void HeadlessBattleScreen::SetEnemyPosition(int32_t, int32_t formationId, int32_t place) {
    int32_t row = 0;
    Combat().GetEnemyPositionAndSetFormationId(formationId, place, row);
}

void HeadlessBattleScreen::ChangeEnemySkeleton(int32_t enemy, int32_t monsterId) {
    Controls()->OnEnemyFormChanged(enemy, monsterId);
    Controls()->OnEnemyFormShown(enemy, monsterId);
}

void HeadlessBattleScreen::ShowTutorial(const TutorialPuzzleSetting::Command& command, Action done) {
    BattleControls& controls = *Controls();
    for (const TalkAction& page : command.Message) {
        if (page.Act == TalkAction::Fever) controls.ForceTutorialFeverMax();
        if (page.Act == TalkAction::Skill) controls.ForceTutorialSkillMax();
        if (page.Act == TalkAction::Item) controls.IsTutorialItem = true;
        if (page.Act == TalkAction::Fever) controls.IsTutorialFever = true;
        if (page.Act == TalkAction::Skill) controls.IsTutorialSkill = true;
    }
    done();
}

void HeadlessBattleScreen::AskContinue(const std::string&, const std::string&, Action yes, Action no) {
    goesOn() ? yes() : no();
}

void HeadlessBattleScreen::PlayVictory(const PuzzleClearData* data) {
    ends.push_back({.isWin = true, .clear = data ? std::optional(*data) : std::nullopt, .pvp = {}});
    BattleResults::Get().ShowClear(data);
}

void HeadlessBattleScreen::PlayDefeat() {
    ends.emplace_back();
    BattleResults::Get().ShowLose();
}

void HeadlessBattleScreen::PlayPvpVictory(const PvpClearData& data) {
    ends.push_back({.isWin = true, .clear = {}, .pvp = data});
    BattleResults::Get().ShowPvpResult(data);
}

void HeadlessBattleScreen::PlayPvpDefeat(const PvpClearData& data) {
    ends.push_back({.isWin = false, .clear = {}, .pvp = data});
    BattleResults::Get().ShowPvpResult(data);
}

void HeadlessBattleScreen::BeginMatchEffect(engine::Vec2, ZibuAttribute, float, Action done) {
    if (done) done();
}

EffectSetting* HeadlessBattleScreen::BeginEffect(std::string_view, engine::Vec2,
                                                 std::function<void()> onComplete, float) {
    if (onComplete) onComplete();
    return nullptr;
}

}  // namespace game
