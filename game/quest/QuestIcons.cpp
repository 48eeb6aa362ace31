/*
 * Builds the icons for party members, rewards and guaranteed rewards from prefabs, and opens the
 * details behind them. The Create functions return null when the prefab can't be made; otherwise
 * they hand the data to a setter, which fills in the pictures and texts at once. A party icon
 * keeps only the ids of its place and looks the character up again on Refresh, while the reward
 * icons keep their own copy of the item. Taps on rewards go through OnTap, which picks the dialog
 * by the item's type.
 */
#include "game/quest/QuestIcons.h"

#include "data/masterdata/DungeonMstDataManager.h"
#include "data/playerdata/CharaComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/schema/GameEnum.pb.h"
#include "engine/base/Format.h"
#include "engine/render/Sprite.h"
#include "framework/scene/TransitionManager.h"
#include "framework/shared/CommonFunc.h"
#include "framework/shared/StringExtension.h"
#include "framework/util/GameObjectUtil.h"
#include "framework/widget/ButtonExtension.h"
#include "game/assets/AssetManager.h"
#include "game/chara/CharaUtility.h"
#include "game/chara/OwnedChara.h"
#include "game/chara/PopupCharaDetail.h"
#include "game/reward/DialogItemGetInfo.h"
#include "game/reward/ItemUtility.h"
#include "game/reward/PackObjHelper.h"

namespace game {

// --- A member of a party ---------------------------------------------------------------------------------

DeckIconView* DeckIconView::Create(int32_t deckId, int32_t deckSlotNo, engine::Object* parent,
                                   const DungeonQuestMst* quest) {
    auto* view = GameObjectUtil::CreatePrefab<DeckIconView>("Quest/IconDeck", parent);
    if (!view) return nullptr;
    // Must come before Set, which draws at once: Refresh reads the quest for the power and the
    // buff mark.
    view->quest = quest;
    view->Set(deckId, deckSlotNo);
    return view;
}

void DeckIconView::Awake() { CharaUtility::SetUpSpecialMark(*_iconBuff); }

void DeckIconView::Set(int32_t deckId, int32_t slotId) {
    DeckId = deckId;
    DeckSlotNo = slotId;
    Refresh();
}

int32_t DeckIconView::CharaDataId() const {
    const Player* player = PlayerManager::Player();
    // Without a player the place counts as empty, so callers need no check of their own.
    return player ? player->CharaAttr->GetDeckSlotBySlotNo(DeckId, DeckSlotNo).CharaId : 0;
}

void DeckIconView::Refresh() {
    const OwnedChara chara(CharaDataId());
    // Exactly one of the two objects is active. An empty place ends here, before master data or a
    // level is asked for.
    _empty->SetActive(!chara);
    _root->SetActive(static_cast<bool>(chara));
    if (!chara) return;

    const CharaMstData& mst = chara.Mst();
    _icon.Load(&AssetManager::AsyncLoadCharacterIcon, mst.Id);
    const auto [back, front] = CharaUtility::GetCharaIconSprites(mst.Attribute);
    _iconBg->SetSprite(back);
    _iconTopFrame->SetSprite(front);
    _iconAttribute->SetSprite(CharaUtility::GetAttributeIcon(mst.Attribute, true));
    _iconRarity->SetRarity(mst.Rarity);
    _charaName->SetText(Localize(mst.NameId));
    _levelText->SetText(engine::Format("{0}/{1}", chara->Level, chara.LevelCap()));
    _ascension->Setup(chara);
    // Without a quest, or without its area, the power is calculated with no special characters and
    // the buff mark stays hidden.
    const DungeonAreaMst* area = quest ? quest->AreaMst() : nullptr;
    _charaPower->SetText(std::to_string(
        CharaUtility::CalcDeckSlotPower(DeckId, DeckSlotNo, area ? &area->specialCharacters : nullptr)));
    _iconBuff->GetObject().SetActive(area && area->IsSpecialCharacter(mst.Id));
}

void DeckIconView::OnCharaIconLongPressEvent() {
    const int32_t id = CharaDataId();
    // An empty place has no details to open.
    if (id < 1) return;
    const std::string& scene = TransitionManager::Instance()->CurrentSceneName();
    const bool hasFooter =
        scene == TransitionManager::QUEST_SCENE || scene == TransitionManager::EVENT_DUNGEON_SCENE;
    PopupCharaDetail::Open(id, false, hasFooter, CharaDisplayMode::Detail, {});
}

// --- Something to find -----------------------------------------------------------------------------------

RewardIconView* RewardIconView::Create(int32_t type, int32_t itemMstId, engine::Object* parent, Frame frame) {
    // The count of 0 keeps the number hidden, since Refresh shows it only above 1.
    return Create(PackObj{type, itemMstId, 0}, parent, frame);
}

RewardIconView* RewardIconView::Create(const PackObj& data, engine::Object* parent, Frame frame) {
    auto* view = GameObjectUtil::CreatePrefab<RewardIconView>("Quest/IconReward", parent);
    if (view) view->SetData(data, frame);
    return view;
}

void RewardIconView::Awake() {
    BindDelayedTap(*_btnIcon, [this] { OnTap(); });
}

void RewardIconView::SetData(const PackObj& data, Frame frame) {
    _packObjData = data;
    _useIconFrameType = frame;
    Refresh();
}

void RewardIconView::Refresh() {
    const auto& [type, id, num] = _packObjData;
    _frameIcon->SetSprite(
        engine::LoadSprite(_useIconFrameType == Frame::White ? _frameWhite.Get() : _frameBlue.Get()));
    _rewardIcon->SetSprite(PackObjHelper::Icon(type, id, PackObjHelper::IconType::Large));
    _rarity->SetRarity(PackObjHelper::Rarity(type, id));
    _num->SetText("×" + CommonFunc::GetResourceNumFormat(num));
    // A single item, or one given without a count, shows no number: 1 and 0 hide it, 2 shows "×2".
    _num->GetObject().SetActive(num > 1);
}

void ShowInfoInPlaceOfDialog(int32_t type, int32_t id, const engine::Object& from) {
    // Held as a Ref because the dialog may be destroyed while the details are open; the callback
    // checks it before showing it again.
    engine::Ref<engine::Object> dialog;
    if (auto* above = from.GetAbove<DialogBehaviour>()) dialog = above->GetObject();
    const bool isShown = PackObjHelper::ShowInfoDialog(
        type, id,
        [dialog] {
            if (dialog) dialog->SetActive(true);
        },
        false);
    // Hidden only if details were really opened. Otherwise there would be nothing to close, and so
    // nothing to bring the dialog back.
    if (isShown && dialog) dialog->SetActive(false);
}

void RewardIconView::OnTap() {
    const auto& [type, id, num] = _packObjData;
    // Other types, and characters without the flag, open their details while the dialog stays
    // visible.
    if (AutoHiddenDialogForCharacter && type == Msg::PackObjType_Character)
        return ShowInfoInPlaceOfDialog(type, id, GetObject());
    PackObjHelper::ShowInfoDialog(type, id, {}, false);
}

// --- What a dungeon gives for certain --------------------------------------------------------------------

ConfirmIconView* ConfirmIconView::Create(const PackObj& item, engine::Object* parent) {
    auto* view = GameObjectUtil::CreatePrefab<ConfirmIconView>("Quest/IconConfirmReward", parent);
    if (view) view->Set(item);
    return view;
}

void ConfirmIconView::Awake() {
    BindDelayedTap(*_btnIcon, [this] { OnTap(); });
}

void ConfirmIconView::Set(const PackObj& data) {
    item = data;
    _rewardIcon->SetSprite(PackObjHelper::Icon(item.Type, item.Id, PackObjHelper::IconType::Large));
    // Unlike on RewardIconView, the number is shown even for a single item, as "×1".
    _num->SetText("×" + CommonFunc::GetResourceNumFormat(item.Num));
    rarity->SetRarity(PackObjHelper::Rarity(item.Type, item.Id));
    // Resource items don't react to taps.
    _btnIcon->SetInteractable(!ItemUtility::IsResourceItem(item.Type));
}

void ConfirmIconView::OnTap() {
    // A type without a category opens nothing.
    if (const auto category = DialogItemGetInfo::CategoryOf(item.Type))
        DialogItemGetInfo::Open(*category, item.Id, DialogItemGetInfo::Description);
}

}  // namespace game
