#include "game/battle/ZibuPanelController.h"

#include "data/masterdata/PlayerMstDataManager.h"
#include "data/playerdata/BaseAttrComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/WebApiRequest.h"
#include "data/protocol/schema/GameFunction.pb.h"
#include "game/battle/ClearData.h"
#include "game/board/ZibuCache.h"
#include "game/sound/PostSound.h"
#include "game/tutorial/TutorialManager.h"

using engine::Routine;

// Runs the script of a tutorial's battle: the guide's words, and the buttons that the player is told to tap.
namespace game {

Routine ZibuPanelController::ParseTutorialCmd(const char* timing, bool checkWave) {
    const auto& tutorial = *TutorialManager::Instance();
    if (!_puzzleParam.IsTutorial()) co_return;
    const Player* player = PlayerManager::Player();
    if (tutorial.IsFinished && _puzzleParam.QuestId == 101 && player &&
        player->BaseAttr->IsFirstQuestTutorialFinished())
        co_return;
    const auto setting = tutorial.Setting();
    if (!setting || (checkWave && setting->WaveId != _puzzleWaveId)) co_return;

    _screen->SetTutorialChara(setting->Chara1);
    const int32_t turn = Turn() - 1;
    const auto* command = tutorial.GetTurnCommand(turn, timing);
    if (!command) co_return;
    const bool isMove = command->Timing == TutorialManager::ON_MOVE;
    if (isMove) co_await engine::Seconds(0.2f);
    if (command->Message.empty()) {
        _screen->HideTutorial();
    } else {
        co_await Shown([&](Action done) { _screen->ShowTutorial(*command, done); });
    }
    if (const auto* target = tutorial.GetTurnLinkTarget(turn); isMove && target) {
        std::vector<engine::Vec2> points;
        for (const int32_t cell : *target) points.push_back(_board.PlaceOf(ZibuCache::GetCoordByIndex(cell)));
        _screen->ShowFingerMove(points);
    }
    co_await engine::Until([this] { return _screen->IsTutorialEnd(); });
}

// Called again for the same move after a skill or an item, but runs the script for each move only once.
Routine ZibuPanelController::ParseTutorialBeforeMove() {
    const std::pair move{_puzzleWaveId, Turn()};
    if (std::exchange(_lastToldMove, move) != move) co_await ParseTutorialCmd(TutorialManager::ON_MOVE);
    _touch.MaskTutorialPiece();
}

// Starts the item, the fever or the skill that the player was told to tap; one of them at a time.
void ZibuPanelController::UseTutorialSpecialCommand() {
    if (_isQuestOver) return;
    const bool isFinished = TutorialManager::Instance()->IsFinished;
    if (IsTutorialItem && !isFinished) {
        IsTutorialItem = false;
        _screen->OnItemButton(0, false);
    } else if (IsTutorialFever) {
        IsTutorialFever = false;
        _screen->PlayFeverStartEffect();
        _screen->EnableFeverButton(false);
        EnterFever();
        ++_combatManager->Turn;  // in the script, fever takes a turn
    } else if (IsTutorialSkill && !isFinished) {
        IsTutorialSkill = false;
        StartRoutine(UseTutorialSkillRoutine());
    }
}

void ZibuPanelController::ForceTutorialFeverMax() {
    _feverReadyGo = true;
    _feverChargedPoints = GameRules().FeverCount;
    PostSe(engine::SoundIdOf("Play_fever_time_full_a"));
    _screen->UpdateFeverPercentage(1, [] {});
    _screen->EnableFeverButton(true);
}

void ZibuPanelController::ForceTutorialSkillMax() {
    ZibuCombatUnit& first = _combatManager->Players[0];
    first.SkillGauge = ZibuCombatUnit::FullGauge;
    _screen->SyncSkillGauge(0, 1, first.Attribute, true);
    IsTutorialSkill = true;
}

Routine ZibuPanelController::UseTutorialSkillRoutine() {
    SetAcceptInput(false);
    if (SkillResultRef result = _combatManager->UsePlayerSkill(0)) {
        PostSe(engine::SoundIdOf("Play_player_energy_release"));
        SyncSkillGauge();
        co_await ShowPlayerSkill(0, result);
        co_await FinishSkill(std::move(result));
    }
    SetAcceptInput(true);
}

// In the tutorial's last battle, the boss defeats the whole team after some turns, whatever the player does.
// Returns whether this has begun.
bool ZibuPanelController::TutorialBossForceUseSkill() {
    const auto& tutorial = *TutorialManager::Instance();
    if (!_puzzleParam.IsTutorial() || !tutorial.IsFreeQuest() || _combatManager->PveWaveType != 1 ||
        !tutorial.IsAreaZeroLastBoss(Turn()))
        return false;
    for (ZibuCombatUnit& enemy : _combatManager->Enemies) enemy.SkillGauge = ZibuCombatUnit::FullGauge;
    StartRoutine(BossForceSkillRoutine());
    return true;
}

Routine ZibuPanelController::TutorialQuestOver(bool isWin) {
    auto& tutorial = *TutorialManager::Instance();
    _touch.Listen(false);
    if (tutorial.IsUseApi()) {
        auto message = Report().Make<Msg::EndQuestBattleExReq>();
        message.set_is_won(isWin);
        message.set_killed_enemy_num(GetKilledEnemies());
        message.set_condition1_achieved(isWin);
        message.set_condition2_achieved(isWin);
        message.set_condition3_achieved(isWin);
        const auto request = WebApiRequest<Msg::EndQuestBattleExAns>::Request(std::move(message));
        co_await *request;
        if (request->IsLogout) co_return;
        if (isWin && !request->IsError) {
            PuzzleClearData data = GetQuestDrop(*request->ResponseData());
            data.AchievementId = {true, true, true};  // the same as in the request
            _screen->PlayVictory(&data);
            co_return;
        }
        if (isWin) co_await ShowServerError(request->Result);
    } else if (isWin) {
        tutorial.MoveForward(true);
        co_return;
    }
    tutorial.ExecuteCurrent(true, false);
}

}  // namespace game
