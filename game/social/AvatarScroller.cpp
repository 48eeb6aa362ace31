/*
 * Lists the icons that the player owns, one type at a time. Set must come first, since it creates
 * the row template that the list's cell counts and sizes rely on. After that, a toggle or Refresh
 * leads to Reload, which rebuilds _avatarIdList and refreshes the scroller. The rows read that
 * same list through a pointer, and a tap on one of their icons ends in the action given to Set.
 */
#include "game/social/AvatarScroller.h"

#include <algorithm>
#include <utility>

#include "data/masterdata/ShopMstDataManager.h"
#include "data/playerdata/BaseAttrComponent.h"
#include "data/playerdata/Icons.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "framework/widget/ButtonExtension.h"

namespace game {

void AvatarScroller::Set(Action action) {
    _action = std::move(action);
    _baseCellView = AvatarIconListView::CreateTemplate(GetObject());
    // Taps are bound when a cell is created, not each time it is filled, so a reused row doesn't
    // collect several handlers. This is registered before SetSource so that no cell is missed.
    _scroller->onCellCreated.Add(*this, [this](engine::RecyclingList&, engine::ListCell& cell) {
        BindRow(static_cast<AvatarIconListView&>(cell));
    });
    SetRows(*_baseCellView, [this](AvatarIconListView& row, int) {
        row.SetAvatarParts(_playerIconType);
        row.RefreshCellView();
    });
    _scroller->SetSource(this);
}

void AvatarScroller::Start() {
    // A toggle's place in _typeToggleList picks its type here, so the order must match and there
    // must be no more than three toggles.
    constexpr Msg::PlayerIconType Types[] = {Msg::PlayerIconType_CharaAvatar, Msg::PlayerIconType_Border,
                                             Msg::PlayerIconType_Pin};
    for (int i = 0; i < _typeToggleList.Count(); ++i)
        ButtonExtension::OnValueChangedExt(
            *_typeToggleList[i],
            [this, type = Types[i]](engine::Toggle& toggle) {
                // A switch also notifies the toggle that goes off; without this test it would
                // reload its own type.
                if (!toggle.IsOn()) return;
                _playerIconType = type;
                Reload();
            },
            UiSound::Play_ui_select_a);
}

int32_t AvatarScroller::GetCurrentId(Msg::PlayerIconType type) {
    const Player* player = PlayerManager::Player();
    if (!player) return -1;
    const AvatarIconData worn(player->BaseAttr->PersonalData.IconData);
    return type == Msg::PlayerIconType_CharaAvatar ? worn.IconId
           : type == Msg::PlayerIconType_Border    ? worn.BorderId
           : type == Msg::PlayerIconType_Pin       ? worn.PinId
                                                   : -1;
}

// For pictures of characters, the player's data hold avatar ids. This returns the characters' ids instead.
std::vector<int32_t> AvatarScroller::OwnedIds(Msg::PlayerIconType type) {
    const Player* player = PlayerManager::Player();
    if (!player) return {};
    std::vector<int32_t> ids = player->BaseAttr->GetAllOwnIcons(type);
    if (type == Msg::PlayerIconType_CharaAvatar)
        for (int32_t& id : ids) id = ShopMstDataManager::Instance()->AvatarIdToAvatarMstIdList.at(id);
    // Sorts after the ids have been replaced, so that characters are ordered by the ids that are
    // shown.
    std::ranges::sort(ids);
    return ids;
}

void AvatarScroller::Reload() {
    _avatarIdList = OwnedIds(_playerIconType);
    // With 12 icons the list gets 22 entries. Those with -1 are hidden by AvatarIconView and
    // ignored by taps.
    _avatarIdList.insert(_avatarIdList.end(), TERMINAL_CELL_SIZE, -1);
    // exchange returns the old value: at the first reload that is false, so RefreshList gets true,
    // and later reloads pass false until Refresh resets the flag.
    RecycleScrollerExtension::RefreshList(*_scroller, !std::exchange(_isReadyList, true));
}

// Compares only the counts: a list of 22 entries is current as long as the player owns 22 - 10 =
// 12 icons. Before the first load the list is empty and can't match, so it is loaded then in any
// case.
void AvatarScroller::Refresh() {
    if (_avatarIdList.size() == OwnedIds(_playerIconType).size() + TERMINAL_CELL_SIZE) return;
    _isReadyList = false;
    Reload();
}

// Rows that aren't active need no update, as SetData sets the frame when they are filled again.
void AvatarScroller::RefreshCursor() {
    for (const auto& cell : _scroller->ActiveCells())
        if (cell) static_cast<AvatarIconListView&>(*cell).RefreshCursor();
}

// --- The list --------------------------------------------------------------------------------------------

int AvatarScroller::GetNumberOfCells(engine::RecyclingList&) {
    return RowsFor(_avatarIdList.size(), _baseCellView->ElementCount());
}

void AvatarScroller::BindRow(AvatarIconListView& row) {
    // The row keeps the address of this member. Reload may therefore change its contents, but the
    // list must not be replaced by another object.
    row.SetAvatarIdList(_avatarIdList);
    // The handler keeps the view rather than an id, because the same icon shows other ids as its
    // row is reused. The id and type are read at the time of the tap.
    for (const auto& icon : row.ElementIconList())
        BindDelayedTap(icon->BtnSelectIcon(), [this, view = icon.Get()] {
            if (_action && view->AvatarId >= 0) _action(view->AvatarId, view->PlayerIconType);
        });
}

}  // namespace game
