/*
 * Runs the bag as a set of tabs, of which one page is active after each change. The scene sets the
 * tabs up at its start; from then on a tap or a game event switches a toggle, and the toggle's
 * listener shows and refreshes the page. When the scene ends, the current items and equipment are
 * recorded as the previous state.
 */
#include "game/item/SceneItem.h"

#include "data/playerdata/CharaComponent.h"
#include "data/playerdata/ItemComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "framework/scene/TransitionManager.h"
#include "framework/util/GameObjectUtil.h"
#include "framework/widget/ButtonExtension.h"

namespace game::item {
namespace {

void GoHome() { TransitionManager::Instance()->ChangeScene(TransitionManager::BUILDING_SCENE, 0.2f); }

}  // namespace

// --- The tabs --------------------------------------------------------------------------------------------

void ItemTopView::Setup() {
    for (int i = 0; i < _toggles.Count(); ++i) {
        // The index doubles as the InventoryItemType, so toggles, badges and pages must all be in
        // the order of that enum.
        const auto type = static_cast<InventoryItemType>(i);
        ButtonExtension::OnValueChangedExt(
            *_toggles[i],
            [this, type](engine::Toggle& toggle) {
                // A change of tab also reports the toggle that goes off, which must not open its
                // page.
                if (toggle.IsOn()) ChangeView(type);
            },
            UiSound::Play_ui_select_c);
        const auto badges = ItemUtility::getDiffCountCategoryBadgeList(type);
        // Equipment carries its count in AddNum of the first entry, which must exist; the other
        // tabs count one per entry.
        const int32_t count =
            type == InventoryItemType::Equip ? badges.front().AddNum : static_cast<int32_t>(badges.size());
        ShowBadge(*_badges[i], count);
    }
}

void ItemTopView::ShowTab(InventoryItemType type) {
    engine::Toggle& toggle = *_toggles[static_cast<int>(type)];
    // A toggle that is already on wouldn't report a change, so its page is opened directly.
    // Otherwise SetOn leads to ChangeView through the listener from Setup.
    toggle.IsOn() ? ChangeView(type) : toggle.SetOn(true);
}

void ItemTopView::ChangeView(InventoryItemType type) {
    for (const auto& view : _pageViews) view->GetObject().SetActive(false);
    ItemListView* view = _pageViews[static_cast<int>(type)];
    view->GetObject().SetActive(true);
    view->Refresh();
}

// --- The scene -------------------------------------------------------------------------------------------

void SceneItem::OnStart() {
    _topView->Setup();
    BindDelayedTap(*_btnHome, [] { GoHome(); });
}

void SceneItem::OnEnd() {
    const Player* player = PlayerManager::Player();
    // The scene can end without a player, and then there is nothing to record.
    if (!player) return;
    player->ItemAttr->UpdatePreviousItemNum();
    player->CharaAttr->UpdatePrevEquipIdList();
}

void SceneItem::OnGameEvent(GameEventType type, int64_t, const GameEventObject&) {
    if (type == GameEventType::SHOW_GENERAL_ITEM_PAGE) _topView->ShowTab(InventoryItemType::General);
    if (type == GameEventType::AndroidBackKey) GoHome();
}

}  // namespace game::item
