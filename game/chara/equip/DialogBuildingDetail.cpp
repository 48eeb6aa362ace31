/*
 * Shows one piece of equipment with its present values or those worked out for its highest level,
 * and lets the player lock or unlock it. Set stores a record that the caller may share, so a lock
 * changed here is seen by the record's other holders. Set must have accepted a piece before the
 * buttons are tapped, because their handlers read _equipData. A lock change goes into the record
 * first, then to the server, and is taken back if the request fails; the actions given to Set run
 * after a success.
 */
#include "game/chara/equip/DialogBuildingDetail.h"

#include "data/masterdata/EquipMstDataManager.h"
#include "data/protocol/AskServer.h"
#include "data/protocol/schema/GameFunction.pb.h"
#include "engine/base/Format.h"
#include "framework/shared/CommonFunc.h"
#include "framework/widget/ButtonExtension.h"
#include "game/assets/AssetManager.h"
#include "game/chara/CharaUtility.h"

namespace game::building {

using engine::Color;

namespace {

// Marks the level and rates that SetMax shows; SetCurrent leaves the rates in
// EquipRatesView::PresentColor.
constexpr Color MaxColor = Color::Bytes(0xf6, 0x0c, 0x67);

}  // namespace

void DialogBuildingDetail::Init() {
    DialogBehaviour::Init();
    CommonFunc::ApplySafeArea(_rootRect->place);
    BindTap(*_closeButton, UiSound::Play_ui_cancel, [this] { Close(); });
    BindTap(*_lockButton, [this] { ToggleLock(); });
    BindTap(*_overButton, [this] {
        _maxView = !_maxView;
        _maxView ? SetMax() : SetCurrent();
    });
}

void DialogBuildingDetail::Update() {
    // There is no record until Set has accepted one, hence the null check before IsGone.
    if (_equipData && _equipData->IsGone()) Close();
}

void DialogBuildingDetail::Set(int32_t equipDataId) { Set(EquipData::Make(equipDataId), {}, {}); }

void DialogBuildingDetail::Set(EquipDataRef equipData, LockAction lockAction,
                               std::function<void(bool)> lockAction2) {
    // A piece that EquipData::Make could not build arrives here as null; the dialog then keeps its
    // former record and actions.
    if (!equipData) return;
    _equipData = std::move(equipData);
    _lockAction = std::move(lockAction);
    _lockAction2 = std::move(lockAction2);
    _nameText->SetTextId(_equipData->Name);
    if (AssetManager* assets = AssetManager::Instance())
        _equipImage->SetSprite(assets->LoadEquipIcon(_equipData->EquipMstId));
    _elemImage->SetSprite(CharaUtility::GetAttributeIcon(_equipData->Attribute, true));
    _iconRarity->SetRarity(_equipData->Rarity);
    SetLockText(_equipData->IsLock);
    SetCurrent();
}

// --- What it gives ---------------------------------------------------------------------------------------

void DialogBuildingDetail::SetCurrent() {
    _levelText->SetText(engine::Format("Lv.{0}", _equipData->Level));
    _levelText->SetColor({});
    _rates->Show(*_equipData);
    _overText->SetTextId(" Forge_text_29");
}

void DialogBuildingDetail::SetMax() {
    const EquipMstData* mst = EquipMstDataManager::Instance()->GetEquipMst(_equipData->EquipMstId);
    if (!mst) return;
    const int32_t level = GetMaxLevel(mst->Rarity);
    const auto grow = [level](float& rate, float init, float growth) {
        // A rate that starts at 0 isn't raised by growth and keeps its present value. Level 1 has
        // the initial rate, so growth counts level - 1 times: init 10 and growth 0.5 give 10 + 0.5
        // * 9 = 14.5 at level 10.
        if (init > 0) rate = init + growth * static_cast<float>(level - 1);
    };
    // Works on a copy, because the record itself may be shared with a list that must go on showing
    // the present rates.
    EquipData best = *_equipData;
    grow(best.AtkRate, mst->InitAtkRate, mst->GrowAtkRate);
    grow(best.DefRate, mst->InitDefRate, mst->GrowDefRate);
    grow(best.HpRate, mst->InitHpRate, mst->GrowHpRate);
    grow(best.CriRate, mst->InitCriRate, mst->GrowCriRate);
    grow(best.DgrRate, mst->InitDgrRate, mst->GrowDgrRate);
    _levelText->SetText(engine::Format("Lv.{0}", level));
    _levelText->SetColor(MaxColor);
    _rates->Show(best, MaxColor);
    _overText->SetTextId(" Forge_text_42");
}

int32_t DialogBuildingDetail::GetMaxLevel(int32_t rarity) {
    // Counts up while the table has a row for the next level, so the first gap ends the search.
    // With rows for 9 and 10 but none for 11, level goes 8, 9, 10 and 10 is returned.
    int32_t level = 8;  // every rarity has at least these levels
    while (EquipMstDataManager::Instance()->GetEquipLevelUpMst(rarity, level + 1)) ++level;
    return level;
}

// --- The lock --------------------------------------------------------------------------------------------

void DialogBuildingDetail::SetLockText(bool isLock) {
    _lockText->SetTextId(isLock ? " Forge_text_43" : " Forge_text_30");
}

void DialogBuildingDetail::ToggleLock() {
    _equipData->IsLock = !_equipData->IsLock;
    StartRoutine(LockEquipment(_equipData, _equipData->IsLock));
}

// Takes the record and the wanted state by value, so both stay valid and unchanged while the
// routine waits for the answer.
engine::Routine DialogBuildingDetail::LockEquipment(EquipDataRef equipData, bool isLock) {
    Msg::LockEquipmentReq message;
    if (isLock) {
        message.add_locking_equipment_id_list(equipData->Id);
    } else {
        message.add_unlocking_equipment_id_list(equipData->Id);
    }
    if (!co_await AskServer<Msg::LockEquipmentAns>(message)) {
        // ToggleLock has already flipped the flag, so a failure must flip it back. The lock text
        // needs no repair, as it changes only after a success.
        equipData->IsLock = !isLock;
        co_return;
    }
    SetLockText(isLock);
    if (_lockAction) _lockAction(equipData->Id, isLock);
    if (_lockAction2) _lockAction2(isLock);
}

}  // namespace game::building
