#pragma once

#include <vector>

#include "engine/controls/Toggle.h"
#include "framework/widget/CustomToggleGroup.h"
#include "framework/widget/SortMenu.h"
#include "game/social/PageContent.h"
#include "game/social/PlayerListView.h"
#include "game/social/PlayerSearchView.h"

namespace game {

// The lists of players whom the player follows, who follow him, and who are suggested to him.
class PageFollower : public PageContent, public engine::Rows<PlayerFollowListView> {
public:
    void Refresh(bool isForceUpdate) override;
    void OnGameEvent(GameEventType type, int64_t param, const GameEventObject& object) override;

    void Awake() override;
    int GetNumberOfCells(engine::RecyclingList&) override { return static_cast<int>(players_.size()); }

private:
    enum class ListMode { None = -1, Follow = 0, Follower = 1, Recommend = 2 };

    void ChangeMode(ListMode mode);
    void OnSearchOpened(bool isOpen);
    void Reload();  // replaces a request that is still running
    engine::Routine UpdatePlayerListProcess();
    engine::RoutineOf<bool> RequestRecommended();  // false when the server refused
    void ShowCounts();
    void UpdateList();
    // Updates the list after the player has followed somebody, perhaps in the dialog DialogPlayerInfo: hides
    // the follow button in that row, or removes the row from the suggestions.
    void RefreshFollowButtons();

    engine::Field<SortMenu> _sortMenu{this, "_sortMenu"};
    engine::Field<engine::RecyclingList> _scroller{this, "_scroller"};
    engine::Field<PlayerFollowListView> _baseCellView{this, "_baseCellView"};
    engine::Field<LocalizeText> _message{this, "_message"};
    engine::Field<PlayerSearchView> _searchView{this, "_searchView"};
    engine::Field<engine::Object> _listView{this, "_listView"}, _listTitle{this, "_listTitle"},
        _followerBadge{this, "_followerBadge"};
    engine::Field<CustomToggleGroup> _followTabGroup{this, "_followTabGroup"};
    engine::Fields<engine::Toggle> _followTabList{this, "_followTabList"};

    std::vector<int64_t> players_;  // in the order of the list
    ListMode _listMode = ListMode::None, _saveListMode = ListMode::None;
    float _defListTop = 0;
    engine::RoutineRef update_;
    bool isLoaded_ = false;  // false after an interrupted request: Refresh repeats it
};

}  // namespace game
