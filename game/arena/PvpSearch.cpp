/*
 * Talks with the server about opponents, fights and the streak's reward. The requests are
 * coroutines that stop silently after a logout and show a message after an error. RequestPeerData
 * hands the opponent to _peer; OnFight checks opponent, stamina and deck before StartFightRequest
 * asks for the fight, and once it is granted the battle's parameters are filled and the battle
 * entered. A refusal that lies with the opponent offers a reroll, which leads back to
 * RequestPeerData.
 */
#include "game/arena/PvpScene.h"

#include "data/masterdata/PlayerMstDataManager.h"
#include "data/playerdata/AnswerExtensions.h"
#include "data/playerdata/BaseAttrComponent.h"
#include "data/playerdata/CharaComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/ResultCode.h"
#include "data/protocol/WebApiRequest.h"
#include "data/protocol/schema/ResultCode.pb.h"
#include "data/protocol/schema/SocialFunction.pb.h"
#include "engine/base/Format.h"
#include "framework/dialog/DialogManager.h"
#include "framework/dialog/MessageBox.h"
#include "framework/scene/TransitionManager.h"
#include "framework/shared/DataStorage.h"
#include "framework/shared/ParameterManager.h"
#include "framework/shared/StringExtension.h"
#include "game/arena/ArenaDialogs.h"
#include "game/avatar/SocialUtility.h"
#include "game/board/EnterBattle.h"
#include "game/quest/StaminaCheck.h"

// How the arena finds opponents, begins fights, and rewards a streak.
namespace game {
namespace {

using engine::Format;
using Action = std::function<void()>;

// The last opponent, as the device's settings keep it. The game doesn't read it.
struct TempVobId {
    int64_t VobId = 0;

    static constexpr const char* StoredAs = "TempVobId";
    template <class Self, class Field>
    static void StoredFields(Self& self, Field field) {
        field("VobId", self.VobId);
    }
};

void ShowResult(Msg::ResultCode result, Action onOk = {}) {
    ShowMessage(ResultCodeName(result), std::move(onOk));
}
void ShowLackOfRice(Action onOk = {}) { ShowMessage("PvP_text_47", "PvP_text_48", std::move(onOk)); }

// The way the player came in is tested before `isReroll`: with PvpType 1 or 2 it decides the kind
// of request, even for a reroll. The log's id goes along only for a revenge.
Msg::GetPvpTargetReq TargetRequest(bool isReroll) {
    constexpr int32_t Rematch = 1, Revenge = 2;
    const EnterPvpParameter& entry = ParameterManager::Instance()->EnterPvpSceneParameter;
    Msg::GetPvpTargetReq message;
    message.set_get_pvp_type(entry.PvpType == Rematch   ? Msg::RechallengeTheSameTarget
                             : entry.PvpType == Revenge ? Msg::RevengeSpecifiedTarget
                             : isReroll                 ? Msg::RollNewPvpTarget
                                                        : Msg::GetPvpDataNormally);
    if (entry.PvpType == Revenge) message.set_revenge_log_id(entry.RevengeLogId);
    return message;
}

}  // namespace

// The price rises by the same amount with each level: a base of 100 and 10 per level make 300 at
// level 20. The player's data must be loaded.
int32_t PvpScene::GetRerollRice() {
    const PlayerSystemConst& rules = GameRules();
    return rules.PvpRiceBase + PlayerManager::Player()->BaseAttr->BaseData.Level * rules.PvpRicePerLevel;
}

// --- Opponents -------------------------------------------------------------------------------------------

engine::Routine PvpScene::RequestPeerData(bool isReroll) {
    const auto request = WebApiRequest<Msg::GetPvpTargetAns>::Request(TargetRequest(isReroll));
    co_await *request;
    if (request->IsLogout) co_return;
    if (request->IsError) {
        // A player who came with IsMain goes back to the arena's building. He stays only if he lacks the rice
        // for another opponent while the present one is still shown.
        const bool isShort = request->Result == Msg::ResourcesIsNotEnough;
        // `isShort` is copied, because the request may be gone when the message is closed. IsMain
        // and the opponent are read only then, so they count as they stand at that moment.
        const Action leave = [this, isShort] {
            const bool staysHere = isShort && _peer->Peer();
            if (ParameterManager::Instance()->EnterPvpSceneParameter.IsMain && !staysHere)
                TransitionManager::Instance()->ChangeScene(TransitionManager::ARENA_SCENE);
        };
        isShort ? ShowLackOfRice(Guard(leave)) : ShowResult(request->Result, Guard(leave));
        co_return;
    }
    const Msg::GetPvpTargetAns& answer = *request->ResponseData();
    // Comes before ShowMain, which reads the number of wins from _winStreak.
    UpdateWinStreak(GetPvppTargetAnsExtensions::PvpWonTrophys(answer));
    _peer->Show(answer.pvp_player());
    DataStorage::Save("TempPeerVobId", TempVobId{answer.pvp_player().vobid()});
    _trophyInfo->SetText(ArenaTrophiesText(answer.win_trophy(), answer.lose_trophy()));
    _elixirInfo->SetText(Format("+{0}", answer.win_elixir()));
    // A reroll replaces the opponent in place and leaves the canvases alone; a first search
    // changes from the entrance to both teams.
    if (!isReroll) ShowMain(true);
}

// Asks for an ordinary opponent but takes only the streak from the answer. The opponent isn't
// shown, and _peer stays empty until the player searches himself.
engine::Routine PvpScene::RequestTargetForWinStreak() {
    Msg::GetPvpTargetReq message;
    message.set_get_pvp_type(Msg::GetPvpDataNormally);
    const auto request = WebApiRequest<Msg::GetPvpTargetAns>::Request(message);
    co_await *request;
    if (request->IsLogout) co_return;
    if (request->IsError) {
        ShowResult(request->Result);
    } else {
        UpdateWinStreak(GetPvppTargetAnsExtensions::PvpWonTrophys(*request->ResponseData()));
    }
    // Reached after an error too, but not after a logout. It has to wait until the scene has read
    // IsMain, and later searches read these parameters again through TargetRequest.
    ParameterManager::Instance()->ResetEnterSceneParams();
}

void PvpScene::OnReroll() {
    // Spares a request that the server would refuse. Rice equal to the price is enough.
    // RequestPeerData still handles the server's own refusal, as its count decides.
    if (PlayerManager::Player()->BaseAttr->Resource.Rice < GetRerollRice()) return ShowLackOfRice();
    StartRoutine(RequestPeerData(true));
}

// --- Fights ----------------------------------------------------------------------------------------------

void PvpScene::OnFight() {
    // StartFightRequest reads the opponent without a test of its own, so a tap before the first
    // answer must end here.
    if (!_peer->Peer() || !StaminaCheck::HasForDuel()) return;
    const auto deck = PlayerManager::Player()->CharaAttr->GetDeckById(_selfDecks->CurrDeckId());
    // A missing deck and an empty one get the same message.
    if (!deck || deck->IsEmpty()) return ShowMessage("PvP_text_43", "PvP_text_42");
    StartRoutine(StartFightRequest());
}

void PvpScene::ShowFightRefusal(Msg::ResultCode result) {
    if (result == Msg::StaminaIsNotEnough) return ShowMessage("PvP_text_45", "PvP_text_44");
    const char* reason = result == Msg::TargetPvpPlayerIsOnline                 ? "PvP_text_28"
                         : result == Msg::TargetPvpPlayerHasPvpShieldProtection ? "PvP_text_29"
                         : result == Msg::TargetPvpPlayerIsInCdTime             ? "PvP_text_30"
                                                                                : nullptr;
    // Other results don't depend on the opponent, so a reroll isn't offered for them.
    if (!reason) return ShowResult(result);
    // This opponent can't be fought now; another one can.
    DialogManager::Instance()->OpenDialog<DialogPvpReroll>(
        DialogType::PvpReroll, [&](DialogPvpReroll& dialog) {
            // The dialog only shows the price; OnReroll works it out again and compares it with
            // the rice in store at that time.
            dialog.Set(Localize(reason), GetRerollRice(), Guard([this] { OnReroll(); }));
        });
}

engine::Routine PvpScene::StartFightRequest() {
    // Read once before the wait. The deck sent to the server is thus also the one that is saved
    // and fought with, even if the pager has moved on meanwhile.
    const int32_t deckId = _selfDecks->CurrDeckId();
    Msg::StartPvpBattleReq message;
    message.set_pvp_target_vobid(_peer->Peer()->vobid());
    message.set_deck_id(deckId);
    const auto request = WebApiRequest<Msg::StartPvpBattleAns>::Request(message);
    co_await *request;
    if (request->IsLogout) co_return;
    if (request->IsError) {
        ShowFightRefusal(request->Result);
        co_return;
    }
    Player& player = *PlayerManager::Player();
    // Remembered only after the server has agreed. InitializeStart opens the pager with this deck
    // on the next visit.
    player.CharaAttr->DeckIdForDuel = deckId;
    player.SavePlayerData(SaveDataType::Common);

    PuzzleParameter& battle = ParameterManager::Instance()->EnterPuzzleParameter;
    // Must come before the fields below are set, or it would wipe them.
    battle.Reset();
    battle.StageType = PuzzleStageType::Pvp;
    battle.DeckId = battle.SelfDeck = deckId;
    battle.SelfPower = _selfDecks->CurrPower();
    _peer->WriteTo(battle);
    EnterBattle();
}

// --- The streak ------------------------------------------------------------------------------------------

void PvpScene::UpdateWinStreak(const std::vector<int32_t>& trophies) {
    _winStreak->UpdateWinStreak(trophies);
    // The button follows the view's state, so the streak should be changed only through this
    // method.
    _winStreakButton->SetInteractable(_winStreak->IsRewardReady());
}

void PvpScene::OnStreakButton() {
    const auto& stores = PlayerManager::Player()->BaseAttr->Resource;
    // With a full store the reward isn't asked for and stays ready: 5000 of 5000 stops here, 4999
    // of 5000 goes on.
    if (stores.Elixir >= stores.ElixirMax) return ShowMessage("PvP_text_63");
    StartRoutine(RequestStreakReward());
}

engine::Routine PvpScene::RequestStreakReward() {
    const auto request = WebApiRequest<Msg::GetPvpRewardAns>::Request(Msg::GetPvpRewardReq());
    co_await *request;
    if (request->IsLogout) co_return;
    if (request->IsError) {
        ShowResult(request->Result);
        co_return;
    }
    DialogManager::Instance()->OpenDialog<DialogPvpGetElixir>(
        DialogType::PvpGetElixir, [&](DialogPvpGetElixir& dialog) {
            dialog.Set(Format("x{0}", request->ResponseData()->added_elixir()));
        });
    // Hands the view an empty list at once, without asking the server for the streak again.
    UpdateWinStreak({});
}

}  // namespace game
