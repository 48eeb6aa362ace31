/*
 * Lets the player collect the daily items of a VIP pass. MiniTitanInfo polls the pass with a timer
 * and switches between a balloon and a panel with the waiting time. A tap on the balloon leads to
 * OnCollect, which opens DialogVipBonusReceive with the items of the pass. Its button asks the
 * server for the reward, and MiniTitanInfo passes its own Refresh along as a callback. The state
 * of the pass is read from the player's data each time, not kept here.
 */
#include "game/shop/VipReward.h"

#include "data/playerdata/BaseAttrComponent.h"
#include "data/protocol/AskServer.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/schema/GameFunction.pb.h"
#include "engine/base/Format.h"
#include "framework/dialog/DialogManager.h"
#include "framework/shared/DateTimeUtil.h"
#include "framework/shared/StringExtension.h"
#include "framework/util/GameObjectUtil.h"
#include "framework/widget/ButtonExtension.h"
#include "game/reward/PackObjHelper.h"
#include "game/reward/ShopItemInfoView.h"
#include "game/town/BuildingCamera.h"
#include "game/town/BuildingUtility.h"

using engine::Format;

namespace game {
namespace {

// Needs a player, as the pointer isn't checked here. The timed updates of MiniTitanInfo therefore
// test PlayerManager::Player() before they use it.
const BaseAttrComponent& Own() { return *PlayerManager::Player()->BaseAttr; }
const PlayerVipDataShadow& OwnPass() { return Own().VipData; }

}  // namespace

// --- The reward ------------------------------------------------------------------------------------------

void VipObjectInfo::SetShopItemData(const ShopItemData& item) {
    _imgItemIcon->SetSprite(ShopItemInfoView::IconOf(item.ObjectType, item.ObjectID));
    _textItemNum->SetText(Format("X{0}", item.ObjectNum));
    // Without an object id there is no single item to describe, so the name is looked up by the
    // object's type.
    _textItemInfo->SetText(item.ObjectID > 0 ? item.GetItemDescription()
                                             : PackObjHelper::Name(item.ObjectType, item.ObjectID));
}

void DialogVipBonusReceive::Init() {
    DialogBehaviour::Init();
    BindTap(*_btnClaim, [this] {
        if (ShopManager::CanTakeVipReward()) {
            StartRoutine(Claim());
        } else {
            Close();  // the pass may have ended meanwhile
        }
    });
}

void DialogVipBonusReceive::SetShopVipMst(const ShopVipMst& pass) {
    _textStatus->SetText(Own().IsVIP() ? Format("{0}: {1}", Localize("VIPSystem_text_16"),
                                                ShopManager::GetRemainTimeString(OwnPass().VipEndTime))
                                       : Localize("Shop_vip_text_13"));
    // Removes the lines of an earlier call, which would otherwise stay above the new ones.
    _contentList->DestroyChildren();
    for (const ShopItemData& item : pass.ItemList)
        if (item.ObjectType > 0)
            if (auto* line =
                    GameObjectUtil::CreatePrefab<VipObjectInfo>("Shop/Vip/VipObjectInfo", _contentList.Get()))
                line->SetShopItemData(item);
}

// The dialog stays open while the request is under way and closes after the wait.
engine::Routine DialogVipBonusReceive::Claim() {
    co_await AskServer<Msg::TakeVipRewardAns>(Msg::TakeVipRewardReq());
    Close();
}

// --- The balloon over the titan --------------------------------------------------------------------------

void MiniTitanInfo::Awake() {
    BuildingCamera::ScaleWithView(*this, {_infoPanel, _balloonTransform});
    Every(1, [this] {
        SetLeftTime();
        CheckEndTime();
    });
}

void MiniTitanInfo::Refresh() {
    if (!PlayerManager::Player()) return;
    SetBalloon(ShopManager::CanTakeVipReward() && DateTimeUtil::GetNowTimestamp() < OwnPass().VipEndTime);
    SetLeftTime();
    CheckEndTime();
}

// buildingBalloon is set just while a balloon is shown, so repeated calls with the same value
// create or fade nothing twice. The reference is dropped as soon as the fading starts, which lets
// a new balloon be created at once.
void MiniTitanInfo::SetBalloon(bool isShown) {
    _infoPanel->SetActive(!isShown);
    if (isShown && !buildingBalloon) {
        buildingBalloon = BuildingBalloon::Create("Building/BuildingBalloon", _balloonTransform.Get());
        if (buildingBalloon)
            buildingBalloon->OnCollect.Add(*this, [this](Msg::BuildingType, engine::Vec2) { OnCollect(); });
    } else if (!isShown && buildingBalloon) {
        buildingBalloon->FadeOutBalloon();
        buildingBalloon = nullptr;
    }
}

void MiniTitanInfo::SetLeftTime() {
    if (!PlayerManager::Player()) return;
    // SetBalloon hides the panel whenever it shows the balloon, so a hidden panel serves as the
    // sign that the balloon is up. SetBalloon is called only if that differs from what the pass
    // allows now.
    const bool canTake = ShopManager::CanTakeVipReward(), hasBalloon = !_infoPanel->IsActiveSelf();
    if (canTake != hasBalloon) SetBalloon(canTake);
    // The countdown is only for a pass whose next reward is still to come.
    if (canTake || OwnPass().VipType == 0) return;
    const int32_t left = BuildingUtility::GetRemainingTime(OwnPass().VipNextTakableTime);
    _timeText->SetText(left > 0 ? BuildingUtility::SecondToString(left) : "");
}

void MiniTitanInfo::CheckEndTime() {
    if (!PlayerManager::Player() || OwnPass().VipType == 0) return;
    const int64_t left = OwnPass().VipEndTime - DateTimeUtil::GetNowTimestamp();
    // Both times are in milliseconds. With 4 days left the warning is hidden, with 2 days left it
    // shows VIPSystem_text_12, and from 0 on _leftTime disappears and the text changes to
    // VIPSystem_text_13.
    const bool isLong = left > 3 * DateTimeUtil::MilliSecondOneDay, isOver = left <= 0;
    _leftTime->SetActive(!isOver);
    _infoText->GetObject().SetActive(!isLong);
    _infoText->SetTextId(isOver ? "VIPSystem_text_13" : "VIPSystem_text_12");
}

void MiniTitanInfo::OnCollect() {
    // Type 1 uses the first pass; any other type uses the second.
    const ShopVipMst* pass = ShopMstDataManager::Instance()->GetShopVipMst(OwnPass().VipType == 1 ? 1 : 2);
    if (!pass) return;
    DialogManager::Instance()->OpenDialog<DialogVipBonusReceive>(
        DialogType::TakeVipReward, [pass](auto& dialog) { dialog.SetShopVipMst(*pass); },
        Guard([this] { Refresh(); }));
}

}  // namespace game
