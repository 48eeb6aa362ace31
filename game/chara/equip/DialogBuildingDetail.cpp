#include "game/chara/equip/DialogBuildingDetail.h"

#include "data/masterdata/EquipMstDataManager.h"
#include "data/protocol/WebApiRequest.h"
#include "data/protocol/WebApiResponseErrorHandler.h"
#include "data/protocol/schema/GameFunction.pb.h"
#include "engine/Format.h"
#include "framework/ButtonExtension.h"
#include "framework/CommonFunc.h"
#include "game/assets/AssetManager.h"
#include "game/chara/CharaUtility.h"

namespace game::building {

using engine::Color;

namespace {

constexpr Color MaxColor = Color::Bytes(0xf6, 0x0c, 0x67), CurrentColor = Color::Bytes(0x33, 0xf5, 0xc1);

}  // namespace

void DialogBuildingDetail::Init() {
    DialogBehaviour::Init();
    CommonFunc::ApplySafeArea(_rootRect->place);
    ButtonExtension::OnClickExt(
        *_closeButton, [this] { Close(); }, UiSound::Play_ui_cancel);
    ButtonExtension::OnClickExt(
        *_lockButton, [this] { ToggleLock(); }, UiSound::Play_ui_select_a);
    ButtonExtension::OnClickExt(
        *_overButton,
        [this] {
            _maxView = !_maxView;
            _maxView ? SetMax() : SetCurrent();
        },
        UiSound::Play_ui_select_a);
}

void DialogBuildingDetail::Set(int32_t equipDataId) { Set(EquipData::Make(equipDataId), {}, {}); }

void DialogBuildingDetail::Set(EquipDataRef equipData, LockAction lockAction,
                               std::function<void(bool)> lockAction2) {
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
    const EquipData& data = *_equipData;
    _levelText->SetText(engine::Format("Lv.{0}", data.Level));
    _levelText->SetColor({});
    SetRate({data.AtkRate, data.DefRate, data.HpRate, data.CriRate, data.DgrRate}, false);
    _overText->SetTextId(" Forge_text_29");
}

void DialogBuildingDetail::SetMax() {
    const EquipMstData* mst = EquipMstDataManager::Instance()->GetEquipMst(_equipData->EquipMstId);
    if (!mst) return;
    const int32_t level = GetMaxLevel(mst->Rarity);
    const EquipData& data = *_equipData;
    const auto grown = [level](float init, float grow, float present) {
        return init > 0 ? init + grow * static_cast<float>(level - 1) : present;
    };
    _levelText->SetText(engine::Format("Lv.{0}", level));
    _levelText->SetColor(MaxColor);
    SetRate({grown(mst->InitAtkRate, mst->GrowAtkRate, data.AtkRate),
             grown(mst->InitDefRate, mst->GrowDefRate, data.DefRate),
             grown(mst->InitHpRate, mst->GrowHpRate, data.HpRate),
             grown(mst->InitCriRate, mst->GrowCriRate, data.CriRate),
             grown(mst->InitDgrRate, mst->GrowDgrRate, data.DgrRate)},
            true);
    _overText->SetTextId(" Forge_text_42");
}

int32_t DialogBuildingDetail::GetMaxLevel(int32_t rarity) {
    int32_t level = 8;  // that every rarity has
    while (EquipMstDataManager::Instance()->GetEquipLevelUpMst(rarity, level + 1)) ++level;
    return level;
}

void DialogBuildingDetail::SetRate(const Rates& rates, bool isMax) {
    for (const auto& row : _paramObjects) row->SetActive(false);
    const float all[] = {rates.atk, rates.def, rates.hp, rates.cri, rates.dgr};
    for (int i = 0; i < _paramImages.Count(); ++i) SetParam(all[i], *_paramImages[i], isMax);
}

void DialogBuildingDetail::SetParam(float rate, const engine::Image& icon, bool isMax) {
    if (rate <= 0) return;
    for (int row = 0; row < _paramObjects.Count(); ++row) {
        if (_paramObjects[row]->IsActiveSelf()) continue;
        _paramObjects[row]->SetActive(true);
        _paramTexts[row]->SetText(engine::Format("(+{0}%)", rate));
        _paramTexts[row]->SetColor(isMax ? MaxColor : CurrentColor);
        _viewImages[row]->SetSprite(icon.GetSprite());
        _viewImages[row]->GetObject().place.SetSize(icon.GetObject().place.Size());
        return;
    }
}

// --- The lock --------------------------------------------------------------------------------------------

void DialogBuildingDetail::SetLockText(bool isLock) {
    _lockText->SetTextId(isLock ? " Forge_text_43" : " Forge_text_30");
}

void DialogBuildingDetail::ToggleLock() {
    _equipData->IsLock = !_equipData->IsLock;
    StartRoutine(LockEquipment(_equipData, _equipData->IsLock));
}

engine::Routine DialogBuildingDetail::LockEquipment(EquipDataRef equipData, bool isLock) {
    Msg::LockEquipmentReq message;
    if (isLock) {
        message.add_locking_equipment_id_list(equipData->Id);
    } else {
        message.add_unlocking_equipment_id_list(equipData->Id);
    }
    const auto request = WebApiRequest<Msg::LockEquipmentAns>::Request(message);
    co_await *request;
    if (request->IsError) {
        equipData->IsLock = !isLock;
        WebApiResponseErrorHandler::HandleSimpleError(request->Result);
        co_return;
    }
    SetLockText(isLock);
    if (_lockAction) _lockAction(equipData->Id, isLock);
    if (_lockAction2) _lockAction2(isLock);
}

}  // namespace game::building
