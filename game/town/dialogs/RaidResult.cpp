/*
 * Fills one row of the list of past arena fights and handles its two buttons. The row keeps the
 * entry's id rather than the entry, and both Refresh and a tap on the player look it up anew
 * through FindLog. A revenge passes the same id on to the fight scene.
 */
#include "game/town/dialogs/RaidResult.h"

#include "data/playerdata/Icons.h"
#include "data/playerdata/SocialComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "engine/base/Format.h"
#include "framework/scene/TransitionManager.h"
#include "framework/shared/ParameterManager.h"
#include "framework/util/GameObjectUtil.h"
#include "framework/widget/ButtonExtension.h"
#include "framework/widget/LocalizeText.h"
#include "game/avatar/PlayerInfo.h"
#include "game/avatar/SocialUtility.h"

namespace game {
namespace {

constexpr int32_t MostRevenges = 3;
constexpr int32_t RevengeFight = 2;  // EnterPvpParameter::PvpType
constexpr engine::Color Gained{0.2f, 0.9607843f, 0.75686276f, 1},
    LostWord{0.9647059f, 0.047058824f, 0.40392157f, 1}, LostNumber{0.9647059f, 0.0627451f, 0.41960785f, 1};

// Gives null when there is no player. Both callers check the result before they read from it.
std::shared_ptr<PvpLogShadow> FindLog(int32_t id) {
    const Player* player = PlayerManager::Player();
    return player ? player->SocialAttr->GetPvpLog(id) : nullptr;
}

}  // namespace

RaidResult* RaidResult::Create(engine::Object* parent) {
    return GameObjectUtil::CreateTemplate<RaidResult>("Building/Dialog/RaidResult", parent);
}

void RaidResult::Awake() {
    BindTap(*_revengeButton, [this] { Revenge(); });
    BindTap(*_playerInfoButton, [this] { ShowTarget(); });
}

void RaidResult::Refresh(int32_t logId) {
    Id = logId;
    const auto log = FindLog(logId);
    // Without an entry only the background is switched off; the texts and icons keep what the row
    // showed before.
    _backImage->SetActive(log != nullptr);
    if (!log) return;
    _dateText->SetText(SocialUtility::GetElapsedTimeFormat(log->LogTime));
    _nameText->SetText(log->TargetName_Str);
    _playerIcon->SetData(AvatarIconData(log->TargetIconData));

    const bool isDefence = log->LogType == Msg::BeRaidedAndWin || log->LogType == Msg::BeRaidedAndLose;
    _raidText->GetObject().Get<LocalizeText>()->SetTextId(isDefence ? "Pvp_defence" : "Arena_log_fight");
    // A change of 0 counts as no gain: it gets the loss colours and no plus sign. A gain of 12
    // reads "+12", while a loss brings its own minus, as in "-12".
    const bool isGain = log->ChangedTrophy >= 1;
    _raidText->SetColor(isGain ? Gained : LostWord);
    _trophyNum->SetColor(isGain ? Gained : LostNumber);
    _trophyNum->SetText(engine::Format(isGain ? "+{0}" : "{0}", log->ChangedTrophy));
    _elixirNum->SetText(std::to_string(log->ChangedElixir));

    const bool isWin = log->LogType == Msg::RaidAndWin || log->LogType == Msg::BeRaidedAndWin;
    _winPanel->SetActive(isWin);
    _lostPanel->SetActive(!isWin);
    // Counts of 0 to 2 still offer a revenge, 3 no longer does.
    _revengeButton->GetObject().SetActive(log->LogType == Msg::BeRaidedAndLose &&
                                          log->RevangeCount < MostRevenges);
}

void RaidResult::Revenge() const {
    // Stored before the scene change, so that it is in place when the new scene starts.
    ParameterManager::Instance()->EnterPvpSceneParameter = {
        .IsMain = true, .PvpType = RevengeFight, .RevengeLogId = Id};
    TransitionManager::Instance()->ChangeScene(TransitionManager::PVP_SCENE);
}

void RaidResult::ShowTarget() const {
    if (const auto log = FindLog(Id)) ShowPlayer(log->TargetVobid);
}

}  // namespace game
