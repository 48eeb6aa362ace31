/*
 * Shows one place for equipment and keeps its buttons in step with three things: whether the place
 * is unlocked, whether a piece is in it, and whether the deck is being edited. The setters store
 * their value, and Refresh derives the picture from the stored state and the player's data. Taps
 * on the lock and on help are handled here.
 */
#include "game/chara/deck/EquipIconView.h"

#include "data/masterdata/EquipMstDataManager.h"
#include "data/masterdata/PlayerMstDataManager.h"
#include "data/playerdata/CharaComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "engine/base/Format.h"
#include "engine/graphics/Canvas.h"
#include "framework/dialog/CommonDialogs.h"
#include "framework/dialog/DialogManager.h"
#include "framework/shared/StringExtension.h"
#include "framework/util/GameObjectUtil.h"
#include "framework/widget/ButtonExtension.h"
#include "game/assets/AssetManager.h"
#include "game/chara/CharaUtility.h"
#include "game/chara/equip/DialogBuildingDetail.h"

namespace game::chara {

using engine::Button;

EquipIconView* EquipIconView::Create(engine::Object* parent) {
    return GameObjectUtil::CreatePrefab<EquipIconView>("Chara/PageEdit/IconEquip", parent);
}

void EquipIconView::Awake() {
    _empty->SetActive(false);
    SetIsSelect(false);
    SetIsEditMode(false);
    for (Button* button : {_btnLock.Get(), _btnHelp.Get()})
        BindDelayedTap(*button, [this](Button& tapped) { OnButtonEvent(tapped); });
}

void EquipIconView::SetData(int32_t deckId, int32_t deckSlotNo, int32_t equipId, int32_t equipSlotNo) {
    DeckId = deckId;
    DeckSlotNo = deckSlotNo;
    EquipSlotNo = equipSlotNo;
    // Comes last because it refreshes, and Refresh needs the new EquipSlotNo to tell whether the
    // place is open.
    SetEquipDataId(equipId);
}

void EquipIconView::SetEquipDataId(int32_t equipId) {
    EquipDataId = equipId;
    Refresh();
}

void EquipIconView::SetIsEditMode(bool isEditMode) {
    _isEditMode = isEditMode;
    if (!isEditMode) _selectFrame->SetActive(false);
    Refresh();
}

void EquipIconView::SetIsSelect(bool isSelect) {
    isSelect_ = isSelect;
    _selectFrame->SetActive(isSelect);
}

void EquipIconView::SetIsTouchEnable(bool isEnable) {
    // Kept so that a later Refresh doesn't make the icon tappable again while touches are off.
    _isTouchEnable = isEnable;
    // Enabling touches doesn't open a locked place. The lock button ignores that condition, since
    // a tap on it explains the required level.
    _btnIcon->SetInteractable(isEnable && CharaUtility::IsOpenEquipSlot(EquipSlotNo));
    _btnLock->SetInteractable(isEnable);
    _btnRemove->SetInteractable(isEnable);
}

// Brings back the state for viewing. The equipment and the place numbers stay.
void EquipIconView::Reset() {
    SetIsTouchEnable(true);
    SetIsSelect(false);
    SetIsEditMode(false);
}

void EquipIconView::Refresh() {
    const Player* player = PlayerManager::Player();
    const bool isOpen = player && CharaUtility::IsOpenEquipSlot(EquipSlotNo);
    _btnIcon->SetInteractable(isOpen && _isTouchEnable);
    _iconLock->SetActive(!isOpen);

    const auto equip = player ? player->CharaAttr->GetEquipById(EquipDataId) : nullptr;
    // mst is null without a player, without the record or without its master data. All three show
    // the empty place.
    const EquipMstData* mst =
        equip ? EquipMstDataManager::Instance()->GetEquipMst(equip->EquipMstId) : nullptr;
    _root->SetActive(mst);
    _empty->SetActive(!mst);
    // Help and remove exclude each other, so a filled place has at most one of them. Removing also
    // needs an unlocked place.
    _btnHelp->GetObject().SetActive(mst && !_isEditMode);
    _btnRemove->GetObject().SetActive(mst && _isEditMode && isOpen);
    if (!mst) return;
    if (AssetManager* assets = AssetManager::Instance())
        _iconWeapon->SetSprite(assets->LoadEquipIcon(equip->EquipMstId));
    _level->SetText(engine::Format("Lv.{0}", equip->Level));
    _iconAttribute->SetSprite(CharaUtility::GetAttributeIcon(mst->Attribute, true));
    _rarity->SetRarity(mst->Rarity);
}

void EquipIconView::OnButtonEvent(Button& button) {
    if (&button == _btnHelp.Get()) OpenHelpDialog();
    if (&button == _btnLock.Get() && !_isEditMode) ShowRequiredLevel();
}

// A balloon beside the lock says from which level on the place can be used.
void EquipIconView::ShowRequiredLevel() {
    constexpr int32_t FirstOnTheRight = 4;  // from this character on, balloons open to the left
    const PlayerSystemConst& rules = GameRules();
    const int32_t levels[] = {rules.EquipSlot1OpenLevel, rules.EquipSlot2OpenLevel,
                              rules.EquipSlot3OpenLevel};
    // Place numbers start at 1, so place 2 reads levels[1]. The default of -1, set until SetData
    // is called, ends here.
    if (EquipSlotNo < 1 || EquipSlotNo > static_cast<int32_t>(std::size(levels))) return;
    const std::string message = Localize("CharacterScreen_text_77", levels[EquipSlotNo - 1]);

    // The last argument is true for characters 1 to 3 and false from 4 on.
    DialogHeaderPopup::TellAt(_btnLock->GetObject(), message, DeckSlotNo < FirstOnTheRight);
}

void EquipIconView::OpenHelpDialog() {
    const Player* player = PlayerManager::Player();
    // Long presses come here as well, also for an empty place, for which no dialog is made.
    if (!player || !player->CharaAttr->GetEquipById(EquipDataId)) return;
    DialogManager::Instance()->CreateDialog(DialogType::BuildingDetail, [this](auto& dialog) {
        static_cast<building::DialogBuildingDetail&>(dialog).Set(EquipDataId);
    });
}

}  // namespace game::chara
