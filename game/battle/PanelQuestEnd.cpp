/*
 * Reports the end of a battle to the server and then shows the result or leaves the scene.
 * QuestOver serves quests and dungeons and offers a beaten player a way to go on, while Giveup
 * handles fleeing from these, from PvP and from titans. Both fill their messages through Report
 * and let WasAccepted wait for the answer; if it returns false, they stop. A paid continue instead
 * clears _isQuestOver, and control returns to the turn that was about to end.
 */
#include "game/battle/ZibuPanelController.h"

#include "data/masterdata/PlayerMstDataManager.h"
#include "data/playerdata/BaseAttrComponent.h"
#include "data/playerdata/QuestComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/WebApiRequest.h"
#include "data/protocol/schema/GameFunction.pb.h"
#include "data/protocol/schema/ResultCode.pb.h"
#include "data/protocol/schema/SocialFunction.pb.h"
#include "engine/assets/Scenes.h"
#include "engine/system/Settings.h"
#include "framework/dialog/DialogManager.h"
#include "framework/dialog/MessageBox.h"
#include "framework/scene/OpenShop.h"
#include "framework/scene/TransitionManager.h"
#include "framework/shared/ParameterManager.h"
#include "framework/shared/StringExtension.h"
#include "framework/util/AppLog.h"
#include "game/battle/BattleReport.h"
#include "game/battle/BattleResults.h"
#include "game/battle/ClearData.h"
#include "game/sound/PostSound.h"
#include "game/sound/SceneMusic.h"
#include "sdk/PlyxEventManager.h"

using engine::Routine;
using engine::RoutineOf;

// How quests and dungeons end, won or lost, and how the player goes on for gems or flees. EndWave calls
// SettleEnd before QuestOver; GiveupQuest calls it itself.
namespace game {
namespace {

constexpr const char* EventDungeonScene = TransitionManager::EVENT_DUNGEON_SCENE;

}  // namespace

Routine ZibuPanelController::QuestOver(bool isWin) {
    const DungeonQuestMst* dungeon = _puzzleParam.Dungeon;
    // Remembered for the next battle, where Open reads it. A lost dungeon stores 0 even if
    // automatic play was on.
    if (dungeon) engine::Settings::SetInt(AUTO_PVE, isWin && _isAutoPlay);
    _touch.Listen(false);
    if (!isWin) {
        const ContinueOption choice = co_await OfferContinue();
        // After a logout nothing is reported, and the touch input stays off.
        if (choice == ContinueOption::LoggedOut) co_return;
        if (choice == ContinueOption::Continue) {
            // SettleEnd had set this. Unless it is cleared, ReenableInput at the end of the turn
            // couldn't unlock the input.
            _isQuestOver = false;
            _touch.Listen(true);
            co_return;
        }
    }

    // Read before the request, so that the result data holds the state from before this win.
    const auto beforeState = dungeon ? dungeon->GetState() : DungeonQuestMst::State::Lock;
    auto message = Report().Make<Msg::EndQuestBattleExReq>();
    message.set_is_won(isWin);
    message.set_killed_enemy_num(GetKilledEnemies());
    if (!dungeon) {
        message.set_condition1_achieved(_questStarMissionMgr.IsClear(0));
        message.set_condition2_achieved(_questStarMissionMgr.IsClear(1));
        message.set_condition3_achieved(_questStarMissionMgr.IsClear(2));
    }
    const auto request = WebApiRequest<Msg::EndQuestBattleExAns>::Request(std::move(message));
    // On failure WasAccepted has already dealt with the error, so no result is shown. A defeat is
    // reported to the server as well, before it is displayed.
    if (!co_await WasAccepted(request, dungeon ? EventDungeonScene : TransitionManager::BUILDING_SCENE))
        co_return;
    if (!isWin) {
        _screen->PlayDefeat();
        co_return;
    }
    const auto answer = request->ResponseData();
    PuzzleClearData data = dungeon ? GetDailyDrop(*answer) : GetQuestDrop(*answer);
    data.dungeon = dungeon;
    data.beforeDungeonState = beforeState;
    data.IsAutoPlay = _isAutoPlay;
    if (dungeon && dungeon->QuestType == Msg::QuestType_EventDungeon) {
        const auto area =
            PlayerManager::Player()->QuestAttr->EventDungeonAreaRecordList.GetData(dungeon->AreaId);
        data.CurrScore = answer->added_event_dungeon_point();
        // -1 marks a missing area record, which keeps it apart from a real total of 0 points.
        data.TotalScore = area ? area->Point : -1;
    }
    if (!dungeon) PlyxEventManager::Instance()->sendStageClear(_puzzleParam.QuestId);
    _screen->PlayVictory(&data);
}

Routine ZibuPanelController::ShowServerError(Msg::ResultCode result) {
    const std::string name = ResultCodeName(result);
    // A dungeon may close while the battle is still going on. That answer is shown to the player
    // but isn't worth a log entry.
    const bool isExpected = _puzzleParam.IsDungeon() && result == Msg::ThisDungeonIsNotOpenedOrClosed;
    if (!isExpected) AppLog::AddLog(AppLogType::Info, "Result {0}", name);
    if (DialogManager::Instance()) co_await Shown([&](Action done) { ShowMessage(name, done); });
}

// Gives true only if the request succeeded. An ordinary error shows a message and then leaves for
// the given scene; an error caused by a logout gives false without either. Taking the pointer by
// value keeps the request alive during the waits.
RoutineOf<bool> ZibuPanelController::WasAccepted(std::shared_ptr<ServerRequest> end,
                                                 const char* sceneAfterError) {
    co_await *end;
    if (end->IsError && !end->IsLogout) {
        co_await ShowServerError(end->Result);
        BattleResults::LeaveFor(sceneAfterError);
    }
    co_return !end->IsError;
}

int32_t ZibuPanelController::GetKilledEnemies() const {
    return _questTreasure.Killed(_puzzleWaveId, _combatManager->EnemyStillAlive());
}

// Null for PvP and titan battles, so callers have to expect it.
const QuestTreasureInfo* ZibuPanelController::GetMonsterTreasure(int32_t enemy) const {
    return _puzzleParam.IsNormal() ? _questTreasure.Get(_puzzleWaveId, enemy) : nullptr;
}

PuzzleClearData ZibuPanelController::GetQuestDrop(const Msg::EndQuestBattleExAns& answer) const {
    PuzzleClearData data = PuzzleClearData::Of(answer);
    data.AreaId = _puzzleParam.AreaId;
    data.QuestId = _puzzleParam.QuestId;
    // _playerLevel was stored in Awake and CurrLevel is read now, after the answer. Values of 11
    // and 12 would tell the result screen of a level-up.
    data.PrevLevel = _playerLevel;
    data.CurrLevel = PlayerManager::Player()->BaseAttr->BaseData.Level;
    data.CharaId = _combatManager->GetVipPlayerMstId();
    for (int32_t i = 0; i < 3; ++i) data.AchievementId[i] = _questStarMissionMgr.IsClear(i);
    return data;
}

// A dungeon gives more kinds of things, and has no missions.
PuzzleClearData ZibuPanelController::GetDailyDrop(const Msg::EndQuestBattleExAns& answer) const {
    // Starts from the quest's data and overwrites what differs. AchievementId must be emptied
    // because GetQuestDrop has just filled it from the missions. Dungeon may not be null here.
    PuzzleClearData data = GetQuestDrop(answer);
    data.QuestId = _puzzleParam.Dungeon->Id;
    data.DropGem = answer.added_gem();
    data.DropElixir = answer.added_elixir();
    data.DropBattleItem = PuzzleClearData::Copy(answer.added_battle_item_list());
    data.DropGeneralItem = PuzzleClearData::Copy(answer.added_general_item_list());
    data.AchievementId = {};
    return data;
}

// Asks until the player pays or gives up.
RoutineOf<ZibuPanelController::ContinueOption> ZibuPanelController::OfferContinue() {
    const int32_t price = GameRules().ContinueGem;
    for (;;) {
        // Read again on every pass, as a visit to the shop may have changed it. With a price of 50
        // and 30 gems, a yes leads to the shop question; back with 80 gems, the player is asked
        // again, and the next yes goes through. Declining the shop also returns to the first
        // question.
        const int32_t gems = PlayerManager::Player()->BaseAttr->Gem();
        const std::string content = Localize("QuestStart_And_EndAnime_text_13", price) + "\n" +
                                    Localize("QuestStart_And_EndAnime_text_17");
        if (!co_await AskAndWait([&](Action yes, Action no) {
                _screen->AskContinue(content, Localize("QuestStart_And_EndAnime_text_18", gems), yes, no);
            }))
            co_return ContinueOption::GiveUp;
        if (PlayerManager::Player()->BaseAttr->Gem() >= price) co_return co_await QuestContinue();
        // Without dialogs the shop question can't be asked, and the loop would have no way to get
        // more gems.
        if (!DialogManager::Instance()) co_return ContinueOption::GiveUp;
        const bool toShop = co_await AskAndWait([](Action yes, Action no) {
            AskYesNo("CharaFrameFul_text_16", "CharaFrameFul_text_17", yes, no);
        });
        if (toShop) {
            OpenShop(ShopSceneParamer::Display::Gem);
            // Asked right away, IsLoaded could still be false, and the wait would be over before
            // the shop had opened.
            co_await engine::NextFrame();
            co_await engine::Until([] { return !engine::Scenes::IsLoaded(TransitionManager::SHOP_SCENE); });
        }
    }
}

// Revives the team only after the server has agreed. An error counts as giving up, so QuestOver
// goes on to report the defeat, whereas a logout ends everything.
RoutineOf<ZibuPanelController::ContinueOption> ZibuPanelController::QuestContinue() {
    const auto request =
        WebApiRequest<Msg::ContinueQuestBattleExAns>::Request(Report().Make<Msg::ContinueQuestBattleExReq>());
    co_await *request;
    if (request->IsLogout) co_return ContinueOption::LoggedOut;
    if (request->IsError) co_return ContinueOption::GiveUp;
    _combatManager->ReviveAllPlayers();
    _screen->SyncPlayerRevived();
    _questStarMissionMgr.OnGameContinue();
    PostSe("Play_battle_continue");
    co_return ContinueOption::Continue;
}

// --- Fleeing ---

void ZibuPanelController::GiveupQuest() {
    // The tutorial check comes first because SettleEnd changes the state; a tutorial battle must
    // go on untouched. If the battle has already been settled, its own ending is under way and no
    // second report is sent.
    if (_puzzleParam.IsTutorial() || !SettleEnd()) return;
    _touch.Listen(false);
    StartRoutine(Giveup());
}

// Chooses the scene to return to and the message to send by the kind of battle. A PvP debug battle
// sends none, so request stays null there and counts as accepted further down.
Routine ZibuPanelController::Giveup() {
    const char* scene = TransitionManager::BUILDING_SCENE;
    std::shared_ptr<ServerRequest> request;
    if (_puzzleParam.IsNormal()) {
        scene = _puzzleParam.IsDungeon() ? EventDungeonScene : TransitionManager::QUEST_SCENE;
        request = WebApiRequest<Msg::EndQuestBattleExAns>::Request(Report().Make<Msg::EndQuestBattleExReq>());
    } else if (_puzzleParam.IsPvp()) {
        scene = TransitionManager::PVP_SCENE;
        ParameterManager::Instance()->EnterPvpSceneParameter.Reset();  // else the arena repeats the rematch
        if (!_puzzleParam.IsPvpDebug)
            request = WebApiRequest<Msg::EndPvpBattleAns>::Request(Report().Make<Msg::EndPvpBattleReq>());
    } else {
        const ZibuCombatUnit& titan = _combatManager->Enemies[0];
        auto message = Report().Make<Msg::EndGuildBossBattleReq>();
        // Sends only the damage of this battle. With a BaseHp of 1000, a CurrHp of 600 and a
        // TitanDamage of 150, the titan has lost 400 in total, and 250 are reported.
        message.set_damage(static_cast<int32_t>(titan.BaseHp) - static_cast<int32_t>(titan.CurrHp) -
                           _puzzleParam.TitanDamage);
        request = WebApiRequest<Msg::EndGuildBossBattleAns>::Request(std::move(message));
    }
    if (request && !co_await WasAccepted(request, TransitionManager::BUILDING_SCENE)) co_return;
    if (_puzzleParam.IsNormal()) {
        // The map opens where the player came from.
        auto& map = ParameterManager::Instance()->EnterQuestSceneParameter;
        // Cleared first, so that nothing from an earlier visit to the map remains, such as the
        // AreaId, which isn't set for a dungeon.
        map.Reset();
        map.Dungeon = _puzzleParam.Dungeon;
        if (!_puzzleParam.IsDungeon()) map.AreaId = _puzzleParam.AreaId;
    }
    BattleResults::LeaveFor(scene);
    if (!_puzzleParam.IsPvp()) PlayTownMusic();
}

// The match routine raises both maxima only after a chain has ended, so fleeing in the middle of a
// chain doesn't count the pieces of that chain.
BattleReport ZibuPanelController::Report() const {
    return {_puzzleParam, _maxCombo, _maxPieceErased, _usedBattleItem};
}

}  // namespace game
