#include "game/quest/DialogSkipQuest.h"

#include "data/masterdata/QuestMstDataManager.h"
#include "data/playerdata/BaseAttrComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/ResultCode.h"
#include "data/protocol/WebApiRequest.h"
#include "data/protocol/schema/GameFunction.pb.h"
#include "engine/base/Format.h"
#include "framework/dialog/DialogManager.h"
#include "framework/dialog/MessageBox.h"
#include "framework/shared/CommonFunc.h"
#include "framework/shared/ParameterManager.h"
#include "framework/widget/ButtonExtension.h"
#include "game/quest/DialogPuzzleClear.h"

namespace game {
namespace {

int32_t PlayerLevel() {
    const Player* player = PlayerManager::Player();
    return player ? player->BaseAttr->BaseData.Level : 1;
}

}  // namespace

void DialogSkipQuest::Init() {
    DialogBehaviour::Init();
    BindTap(*_okButton, [this] { SkipQuest(); });
    BindTap(*_noButton, UiSound::Play_ui_cancel, [this] { DialogManager::Instance()->CloseDialog(Id); });
    BindTap(*_plusButton, UiSound::Play_ui_select_c, [this] { ChangeNum(1); });
    BindTap(*_minusButton, UiSound::Play_ui_select_d, [this] { ChangeNum(-1); });
}

void DialogSkipQuest::Set(int32_t maxNum, int32_t questId, int32_t areaId, int32_t vipId,
                          CharaFullCheck action) {
    _maxTicket = maxNum;
    _questId = questId;
    _areaId = areaId;
    _vipId = vipId;
    _charaFullCheck = std::move(action);
    _prevLevel = PlayerLevel();
    const NormalQuestMst* quest = QuestMstDataManager::Instance()->GetNormalQuestMst(areaId, questId);
    _staminaReq = quest ? quest->Stamina : 0;
    _hasTicket->SetText(engine::Format("x{0}", CommonFunc::GetResourceNumFormat(maxNum)));
    ChangeNum(0);
}

void DialogSkipQuest::ChangeNum(int32_t by) {
    const int32_t num = _useNum + by;
    const Player* player = PlayerManager::Player();
    const int32_t stamina = player ? player->BaseAttr->GetStamina().CurrentStamina : 0;
    if (num < 1 || (by > 0 && (num > _maxTicket || stamina < num * _staminaReq))) return;
    _useNum = num;
    _numTicket->SetText(std::to_string(num));
    _numStamina->SetText(std::to_string(num * _staminaReq));
}

void DialogSkipQuest::SkipQuest() { StartRoutine(SkipQuestRoutine()); }

engine::Routine DialogSkipQuest::SkipQuestRoutine() {
    const auto answer = std::make_shared<int32_t>(-1);
    _charaFullCheck([answer](int32_t value) { *answer = value; });
    co_await engine::Until([answer] { return *answer >= 0; });
    if (*answer == 0) co_return;

    // Where the clear dialog leads back to.
    PuzzleParameter& battle = ParameterManager::Instance()->EnterPuzzleParameter;
    battle.Reset();
    battle.AreaId = _areaId;
    battle.QuestId = _questId;
    battle.IsCleared = true;

    Msg::QuickFinishQuestBattleReq message;
    message.set_quest_id(_questId);
    message.set_count(_useNum);
    const auto request = WebApiRequest<Msg::QuickFinishQuestBattleAns>::Request(message);
    co_await *request;
    if (request->IsLogout) co_return;
    const auto data = request->ResponseData();
    if (request->IsError || !data) {
        battle.Reset();
        ShowMessage("api_error_common_title", ResultCodeName(request->Result),
                    Guard([this] { DialogManager::Instance()->CloseDialog(Id); }));
        co_return;
    }
    DialogManager::Instance()->OpenDialog<DialogPuzzleClear>(
        DialogType::PuzzleClear,
        [drop = GetQuestDrop(*data)](auto& dialog) { dialog.Set(drop, /*isSkip=*/true); });
}

PuzzleClearData DialogSkipQuest::GetQuestDrop(const Msg::QuickFinishQuestBattleAns& answer) const {
    PuzzleClearData data = PuzzleClearData::Of(answer);
    data.AreaId = _areaId;
    data.QuestId = _questId;
    data.PrevLevel = _prevLevel;
    data.CurrLevel = PlayerLevel();
    data.CharaId = _vipId;
    data.AchievementId = {true, true, true};
    return data;
}

}  // namespace game
