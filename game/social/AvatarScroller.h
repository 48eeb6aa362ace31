#pragma once

#include <functional>
#include <vector>

#include "engine/controls/Toggle.h"
#include "engine/objects/Fields.h"
#include "game/social/AvatarIconView.h"

namespace game {

// The list of all characters, borders or pins that the player has for his picture. A tap on an icon calls the
// action.
class AvatarScroller : public engine::Component, public engine::Rows<AvatarIconListView> {
public:
    static constexpr int TERMINAL_CELL_SIZE = 10;  // empty places at the end
    using Action = std::function<void(int32_t id, Msg::PlayerIconType type)>;

    void Set(Action action);
    void Refresh();  // reloads the list if the player has got new icons
    void RefreshCursor();
    static int32_t GetCurrentId(Msg::PlayerIconType type);  // of the player's present picture; -1: none

    void Start() override;
    int GetNumberOfCells(engine::RecyclingList&) override;
    float GetCellViewSize(engine::RecyclingList&, int) override { return _baseCellView->GetHeight(); }

private:
    static std::vector<int32_t> OwnedIds(Msg::PlayerIconType type);
    void Reload();
    void BindRow(AvatarIconListView& row);

    engine::Fields<engine::Toggle> _typeToggleList{this, "_typeToggleList"};
    engine::Field<engine::RecyclingList> _scroller{this, "_scroller"};
    engine::Ref<AvatarIconListView> _baseCellView;
    std::vector<int32_t> _avatarIdList;
    Action _action;
    bool _isReadyList = false;  // false: the rows slide in at the next reload
    Msg::PlayerIconType _playerIconType = Msg::PlayerIconType_CharaAvatar;
};

}  // namespace game
