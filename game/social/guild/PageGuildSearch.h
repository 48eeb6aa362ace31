/*
 * Declares a guild page that feeds a recycling list from one vector of guild messages, with a
 * GuildListView for each row. A sort menu and a search view are bound to the same component.
 */
#pragma once

#include <vector>

#include "data/protocol/schema/GameData.pb.h"
#include "framework/widget/SortMenu.h"
#include "game/social/PageContent.h"
#include "game/social/guild/GuildListView.h"
#include "game/social/guild/GuildSearchView.h"

namespace game {

// The page with recommended guilds, and a search for others.
class PageGuildSearch : public PageContent, public engine::Rows<GuildListView> {
public:
    void Refresh(bool isForceUpdate) override;

    void Awake() override;
    int GetNumberOfCells(engine::RecyclingList&) override {
        return static_cast<int>(_recommendGuildInfoList.size());
    }

private:
    engine::Routine UpdateGuildRecommendList();
    void UpdateRecommendList();
    void OnSearchViewEvent(bool isOpen);

    engine::Field<SortMenu> _sortMenu{this, "_sortMenu"};
    engine::Field<GuildSearchView> _searchView{this, "_searchView"};
    engine::Field<engine::RecyclingList> _scroller{this, "_scroller"};
    engine::Field<GuildListView> _baseCellView{this, "_baseCellView"};
    engine::Field<engine::Object> _listTr{this, "_listTr"};

    // The list's row count is read straight from this vector, so it follows each change here; an
    // empty vector gives no cells.
    std::vector<Msg::GuildInfo> _recommendGuildInfoList;
    float _defListTop = 0;
};

}  // namespace game
