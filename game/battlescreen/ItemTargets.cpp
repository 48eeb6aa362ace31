/*
 * Leads the player from a tap on an item to its use on a fighter. _currentUseItemId holds the
 * state: -1 while nothing is chosen, else the item's index in CurrentItems and in the frames.
 * OnItemButton sets it and BeginUseItem blocks the battle's input and opens the targets; then
 * UseItemTo launches the item or CancelChoice gives the input back. Both end in CloseUseItem,
 * which resets the index.
 */
#include "game/battlescreen/ItemTargets.h"

#include "data/masterdata/ItemMstDataManager.h"
#include "engine/objects/Need.h"
#include "engine/render/Sprite.h"
#include "framework/shared/StringExtension.h"
#include "framework/widget/ButtonExtension.h"
#include "game/assets/AssetManager.h"
#include "game/battle/ZibuItemController.h"
#include "game/battlescreen/PutOnto.h"
#include "game/battlescreen/ZibuUiController.h"

using engine::Button;

namespace game {

BattleStage& ItemTargets::Stage() const { return *Get<BattleStage>(); }

// The lambdas copy the loop's index, so a button keeps its own number after the loop. ClearUseItem
// comes last to hide the panel and the circles, whatever state the layout left them in.
void ItemTargets::Start() {
    for (int k = 0; k < _itemButtons.Count(); ++k) {
        BindTap(*_itemButtons[k], [this, k] { OnItemButton(k, false); });
        BindTap(*_itemDupButtons[k], [this, k] { OnItemButton(k, true); });
    }
    for (int i = 0; i < BattleStage::Slots; ++i) {
        BindTap(*_itemButtonPlayer[i], [this, i] { UseItemTo(i, true); });
        BindTap(*_itemButtonEnemy[i], [this, i] { UseItemTo(i, false); });
    }
    BindTap(*_itemButtonUse, UiSound::Play_ui_cancel, [this] { CancelChoice(); });
    BindTap(*_itemButtonBlank, UiSound::Play_ui_cancel, [this] { CancelChoice(); });
    PutOnto(_itemButtonUse->GetObject(), _itemDescriptionPanel->GetObject());
    ClearUseItem();
}

// The blank and use buttons change only whether they react; whether they are shown is left alone.
void ItemTargets::ShowBar(bool isShown, bool isInteractable) {
    _itemBar->SetActive(isShown);
    for (const auto* buttons : {&_itemButtons, &_itemDupButtons, &_itemButtonPlayer, &_itemButtonEnemy}) {
        for (const auto& button : *buttons) {
            button->GetObject().SetActive(isShown);
            button->SetInteractable(isInteractable);
        }
    }
    for (Button* button : {_itemButtonBlank.Get(), _itemButtonUse.Get()})
        button->SetInteractable(isInteractable);
}

// Reads one entry of CurrentItems per frame, so the list must be at least as long as _itemFrame.
// The buttons are separate objects from the frames and are moved onto them here.
void ItemTargets::SetupItems() {
    const auto& items = Get<ZibuItemController>()->CurrentItems;
    for (int k = 0; k < _itemFrame.Count(); ++k) {
        const BattleItem& item = items[k];
        engine::Object& frame = _itemFrame[k]->GetObject();
        auto& picture = Need<engine::Image>(frame, "Image");
        PutOnto(_itemButtons[k]->GetObject(), frame);
        PutOnto(_itemDupButtons[k]->GetObject(), frame);
        Need(frame, "Count").SetActive(item.IsValid());
        picture.GetObject().SetActive(item.IsValid());
        _itemFrame[k]->SetSprite(
            engine::LoadSprite(item.IsValid() ? "AtlasUI/battle/item_on" : "AtlasUI/battle/item_off"));
        // Master is read only for a valid item; an empty place is done once its picture and count
        // are hidden.
        if (!item.IsValid()) continue;
        picture.SetSprite(AssetManager::Instance()->LoadBattleItemIcon(item.Master->Id));
        Need<engine::Text>(frame, "Count").SetText(std::to_string(item.UsableCount));
    }
}

void ItemTargets::SyncItemCount() {
    const auto& items = Get<ZibuItemController>()->CurrentItems;
    for (int k = 0; k < _itemFrame.Count(); ++k) {
        if (!items[k].Item) continue;
        engine::Object& frame = _itemFrame[k]->GetObject();
        engine::Object* const parts[] = {&Need(frame, "Image"), &Need(frame, "Count"),
                                         &_itemButtons[k]->GetObject(), &_itemDupButtons[k]->GetObject()};
        // A count going from 3 to 2 just rewrites the text. From 1 to 0 it hides picture, count
        // and both buttons, while the frame stays as an empty place.
        if (items[k].UsableCount < 1) {
            for (engine::Object* part : parts) part->SetActive(false);
        } else {
            Need<engine::Text>(frame, "Count").SetText(std::to_string(items[k].UsableCount));
        }
    }
}

// The copy skips the test of IsAcceptInput because BeginUseItem has turned the input off by then.
// With item 0 chosen, a tap on copy 2 clears the mark on frame 0, sets the index to 2 and begins
// again; a tap on the copy of an empty place cancels.
void ItemTargets::OnItemButton(int k, bool isDup) {
    const auto* controls = Get<BattleControls>();
    const bool isItem = Get<ZibuItemController>()->CurrentItems[k].IsValid();
    if (isDup) {
        if (!isItem) return CancelChoice();
        // Must run before the index changes, since it finds the marked frame by the old one.
        ClearUseItem();
    } else if (!isItem || !controls || !controls->IsAcceptInput()) {
        return;
    }
    _currentUseItemId = k;
    BeginUseItem();
}

void ItemTargets::BeginUseItem() {
    const BattleItem& item = Get<ZibuItemController>()->CurrentItems[_currentUseItemId];
    Get<BattleControls>()->SetAcceptInput(false);

    _itemUseName->SetText(Localize(item.Master->NameId));
    _itemDescription->SetText(Localize(item.Master->DescId));
    _itemUseInstruction->SetText(Localize("GameFlow_text_22"));
    _itemUseIcon->SetSprite(AssetManager::Instance()->LoadBattleItemIcon(item.Master->Id));
    _itemDescriptionPanel->GetObject().SetActive(true);
    _itemButtonRaycaster->SetTouchable(true);

    BattleStage& stage = Stage();
    const bool isForEnemies = item.IsTargetEnemy();
    // The lock mark is removed while enemies are circled; CloseUseItem brings it back.
    if (isForEnemies) Get<ZibuUiController>()->ClearSkillLockTarget();
    for (int i = 0; i < BattleStage::Slots; ++i) {
        engine::Object& circle =
            isForEnemies ? *stage.Enemy(i)._enemyItemCircle : stage.Card(i)._playerItemCircle->GetObject();
        // The circle's active state also decides below whether the slot's button can be tapped, so
        // a fighter who isn't OK gets neither.
        circle.SetActive(isForEnemies ? stage.EnemyUnit(i).IsOk() : stage.PlayerUnit(i).IsOk());
        PutOnto((isForEnemies ? _itemButtonEnemy : _itemButtonPlayer)[i]->GetObject(), circle);
        // Both sides are set in each slot. After a switch from an enemy item to a player item,
        // this turns off the enemy buttons, which ClearUseItem leaves as they are.
        _itemButtonEnemy[i]->GetObject().SetActive(isForEnemies && circle.IsActiveSelf());
        _itemButtonPlayer[i]->GetObject().SetActive(!isForEnemies && circle.IsActiveSelf());
    }
    Need(_itemFrame[_currentUseItemId]->GetObject(), "Select").SetActive(true);
}

void ItemTargets::UseItemTo(int targetId, bool isPlayer) {
    const BattleStage& stage = Stage();
    // A tap without a chosen item has no effect, even if a target's button is still active.
    if (_currentUseItemId < 0) return;
    if (!(isPlayer ? stage.PlayerUnit(targetId) : stage.EnemyUnit(targetId)).IsOk()) return;
    // Launch before closing, because CloseUseItem resets the index to -1. The input isn't enabled
    // again here, unlike in CancelChoice.
    Get<BattleControls>()->LaunchBattleItem(_currentUseItemId, targetId);
    CloseUseItem();
}

// Ends the choice but leaves the input as it is, so the caller decides when the player may act
// again.
void ItemTargets::CloseUseItem() {
    ClearUseItem();
    _itemButtonRaycaster->SetTouchable(false);
    auto& screen = *Get<ZibuUiController>();
    screen.SyncSkillLockTarget(screen.SkillLockIndex());
}

void ItemTargets::CancelChoice() {
    // Without this test, a stray tap with nothing chosen would enable input that something else
    // had turned off.
    if (_currentUseItemId < 0) return;
    CloseUseItem();
    if (auto* controls = Get<BattleControls>()) controls->SetAcceptInput(true);
}

// Hides the circles of both sides, so it needn't know the item's kind. It also works with nothing
// chosen, as in Start, and leaves input and raycaster alone so that another item can be chosen
// right after it.
void ItemTargets::ClearUseItem() {
    if (_currentUseItemId >= 0) Need(_itemFrame[_currentUseItemId]->GetObject(), "Select").SetActive(false);
    _itemDescriptionPanel->GetObject().SetActive(false);
    for (int i = 0; i < BattleStage::Slots; ++i) {
        Stage().Enemy(i)._enemyItemCircle->SetActive(false);
        Stage().Card(i)._playerItemCircle->GetObject().SetActive(false);
    }
    _currentUseItemId = -1;
}

}  // namespace game
