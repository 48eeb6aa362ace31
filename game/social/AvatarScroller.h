#pragma once

#include <functional>
#include <vector>

#include "engine/controls/Toggle.h"
#include "engine/objects/Fields.h"
#include "game/social/AvatarIconView.h"

namespace game {

// All characters, borders or pins that the player has for his picture; a tap calls the action.
class AvatarScroller : public engine::Component, public engine::Rows<AvatarIconListView> {
public:
    static constexpr int TERMINAL_CELL_SIZE = 10;  // empty places at the end
    using Action = std::function<void(int32_t id, Msg::PlayerIconType type)>;

    void Set(Action action);
    void Refresh();  // reloads the list if the player has new ones
    void RefreshCursor();
    static int32_t GetCurrentId(Msg::PlayerIconType type);  // what the player wears; -1 for nothing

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
    bool _isReadyList = false;  // the rows have slid in already
    Msg::PlayerIconType _playerIconType = Msg::PlayerIconType_CharaAvatar;
};

}  // namespace game
