/*
 * Lists the released battle items that the player has and reports the picked one as a command.
 * Taps and the tutorial both go through Pick, which sends nothing for an item that the deck holds.
 */
#include "game/chara/deck/EditItem.h"

#include "data/masterdata/ItemMstDataManager.h"
#include "data/playerdata/ItemComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/schema/GameEnum.pb.h"
#include "game/chara/deck/ParamDeckUtility.h"

namespace game::chara {

void EditItem::Awake() {
    EditList::Awake();
    BindDelayedTap(*_btnBack, UiSound::Play_ui_cancel,
                   [this] { OnEventDelagate(EditItemCommand::End, 0, 0); });
}

void EditItem::Refresh() {
    std::vector<std::shared_ptr<ItemDataShadow>> items;
    for (const auto& item : PlayerManager::Player()->ItemAttr->GetItemListByType(Msg::BattleItem)) {
        const auto* mst =
            ItemMstDataManager::Instance()->GetBattleItemMstById(ItemDataExtensions::GetMstId(*item));
        // An item without master data is left out as well.
        if (mst && mst->IsRelease) items.push_back(item);
    }
    _message->SetActive(items.empty());
    ShowList(
        IdsWithFirst(items, [this](int32_t id) { return ParamDeckUtility::IsSetItemInDeck(_deckId, id); }));
}

void EditItem::BindIcon(ItemIconView& icon) {
    BindDelayedTap(*icon.BtnIcon(), [this, &icon] { Pick(icon.ItemDataId); });
}

void EditItem::Pick(int32_t itemDataId) {
    if (!ParamDeckUtility::IsSetItemInDeck(_deckId, itemDataId))
        OnEventDelagate(EditItemCommand::SetItem, _deckId, itemDataId);
}

void EditItem::TutorialUseHealPotion() {
    // Items already in the deck head the list, and for such a first item Pick sends nothing. End
    // follows in either case, also when the list is empty.
    if (!Ids().empty()) Pick(Ids().front());
    OnEventDelagate(EditItemCommand::End, 0, 0);
}

}  // namespace game::chara
