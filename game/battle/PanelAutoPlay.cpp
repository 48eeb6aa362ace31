#include "game/battle/ZibuPanelController.h"

#include "data/masterdata/PlayerMstDataManager.h"
#include "data/masterdata/ZibuSkillManager.h"
#include "game/board/ZibuFeverController.h"
#include "game/sound/PostSound.h"

using engine::Routine;
using engine::Seconds;

// What happens between the turns: auto-play, shuffles when the board offers no move, and fever.
namespace game {

void ZibuPanelController::SetAutoplay(bool on) {
    _currAuto = on;
    ApplyAutoPlay();
}

// Starts or stops auto-play as SetAutoplay has asked for. During an action, this does nothing, and is called
// again after the action.
void ZibuPanelController::ApplyAutoPlay() {
    if (!_isAcceptInput || _currAuto == _isAutoPlay) return;
    _isAutoPlay = _currAuto;
    if (_isAutoPlay) {
        BeginAutoPlay();
    } else {
        StopAutoPlay(false);
    }
}

void ZibuPanelController::BeginAutoPlay() {
    if (!_isAcceptInput) return;
    SetMainRoutine({}, {});
    _screen->EnableUiButtons(false);
    _screen->EnableStopAutoPlay(true);
    SetAcceptInput(false);
    NextAutoMove();
}

void ZibuPanelController::StopAutoPlay(bool isForce) {
    if (!isForce && !_isAcceptInput) return;
    _isAutoWaiting = false;
    _screen->EnableStopAutoPlay(false);
    _screen->EnableUiButtons(!_isQuestOver);
    _touch.ListenForPaths();
}

void ZibuPanelController::NextAutoMove() {
    _isAutoWaiting = true;
    StartRoutine(AutoPlayMove(++_autoMove));
}

Routine ZibuPanelController::AutoPlayMove(int32_t number) {
    co_await Seconds(COMBAT_DELAY);
    co_await engine::Until([this] { return _enemySkillFollowUps == 0; });
    // Auto-play may have been switched off during the wait.
    if (number != _autoMove || !_isAutoPlay || _isQuestOver) co_return;
    _isAutoWaiting = false;
    if (!_currAuto) {
        SetAcceptInput(true);
        ApplyAutoPlay();
        co_return;
    }
    SetAcceptInput(false);
    if (LaunchReadySkill()) co_return;

    for (bool isLastTry = false;; isLastTry = true) {
        const AutoPlayResult& move = _puzzleManager->FindAutoResult();
        if (move.SpecialPiece != Int2::Empty) {
            _puzzleManager->TapSpecialPiece(move.SpecialPiece);
        } else {
            for (const Int2 cell : move.MovablePiece) {
                RecordThePath(cell, true);
                co_await Seconds(AUTO_ELAPSE);
            }
            ClearErasablePieces();
            MatchZibudashPath(false);
        }
        if (_isQuestOver) co_return;
        if (_puzzleManager->IsPathAvailable()) {
            TapBeginMatch();
            co_return;
        }
        if (isLastTry) break;
        co_await ForceShuffle();
    }
    SetAcceptInput(true);
    SetAutoplay(false);
}

bool ZibuPanelController::LaunchReadySkill() {
    for (const ZibuCombatUnit& member : _combatManager->Players) {
        if (!member.IsOk() || !member.IsSkill() || ZibuCombatManager::IsSkillSealed(member)) continue;
        const ZibuMainSkill* skill = ZibuSkillManager::Instance()->GetSkill(member.SkillId);
        if (!skill || skill->IsPassive) continue;
        if (UsePlayerSkill(member.Index)) return true;
    }
    return false;
}

Routine ZibuPanelController::Shuffle() {
    co_await Shown([this](Action done) { _board.Shuffle(_puzzleManager->ShufflePieces(), done); });
    _board.Sync(_puzzleManager->PieceInfos());
}

Routine ZibuPanelController::ShuffleUntilCanMove() {
    return _isQuestOver || _puzzleManager->IsZibudashCanMove() ? Routine() : ForceShuffle();
}

Routine ZibuPanelController::ForceShuffle() {
    do {
        co_await Shuffle();
    } while (!_isQuestOver && !_puzzleManager->IsZibudashCanMove());
}

void ZibuPanelController::SwitchToFever() {
    if (!_feverReadyGo || !_isAcceptInput) return;
    PostVoice("Play_SYS_0036");
    EnterFever();
    OnFever();
    _questStarMissionMgr.OnUseFeverTime();
}

void ZibuPanelController::EnterFever() {
    SetAcceptInput(false);
    IsFever = true;
    SetMainRoutine({}, {});
    _feverController->EnterFever();
    _feverChargedPoints = 0;
    _feverReadyGo = false;
    if (_board) _board.View()->PieceTimeFactor = GameRules().FeverTimeScale;
}

Routine ZibuPanelController::FeverCombatOver() {
    _screen->SyncBuffResult({}, [] {});  // redraws the icons of buffs: the attack has woken sleeping enemies
    co_await CombatOver();
    _touch.ListenForPaths();
    _screen->EnableFeverButton(false);
    if (_board) _board.View()->PieceTimeFactor = -1;
    IsFever = false;
    ReenableInput();
}

void ZibuPanelController::CheckSpecialDropVFX() {
    _effects->EnableDropSpecial(_screen->GetDropVfxPosition(), _puzzleManager->IsDropSpecial());
}

// --- FeverBattle's functions for the team's attack ---

std::vector<FeverBattle::Hero> ZibuPanelController::FeverHeroes() const {
    std::vector<Hero> heroes;
    for (const ZibuCombatUnit& member : _combatManager->Players)
        if (member.IsValid) heroes.push_back({member.Attribute, member.MasterId});
    return heroes;
}

void ZibuPanelController::SetFeverAttack() {
    _combatManager->SetFeverAttack();
    _pieceAttacker.fill(false);
}

float ZibuPanelController::FeverPieceDamage(int32_t enemy) {
    PieceAttackInfo attack;
    attack.TargetIds[0].push_back(enemy);
    _combatManager->CalculatePieceDamage(attack, 0, 1, ZibuAttribute::None, -1, _pieceAttacker, 0, true);
    return attack.Damage[0].empty() ? 0 : attack.Damage[0][0];
}

bool ZibuPanelController::ApplyFeverPieceDamage(int32_t enemy, float damage) {
    PieceAttackInfo attack;
    attack.Index = enemy;
    attack.TargetIds[0].push_back(enemy);
    attack.Damage[0].push_back(damage);
    _combatManager->ApplyFeverPieceDamage(attack);
    return !attack.Killed[0].empty() && attack.Killed[0][0];
}

void ZibuPanelController::ShowFeverDamage(int32_t enemy, float damage, ZibuAttribute attribute) {
    _screen->ShowPieceDamage({.EnemyId = enemy,
                              .Damage = damage,
                              .Remain = _combatManager->Enemies.at(enemy).HpRatio(),
                              .Attribute = attribute});
}

void ZibuPanelController::onFlyPieceFin(const std::array<bool, 5>& killed, Action onComplete) {
    _screen->BeforeShowEnemyKilled(killed, [this, killed, onComplete = std::move(onComplete)] {
        _screen->ShowEnemyKilled(killed, onComplete);
    });
}

}  // namespace game
