/*
 * Declares the result list of a guild search, which loads its own data from stored conditions.
 */
#pragma once

#include "engine/controls/ScrollView.h"
#include "game/social/FetchedDialog.h"
#include "game/social/guild/GuildListView.h"
#include "game/social/guild/GuildSearchView.h"

namespace game {

// The guilds that a search has found.
class DialogGuildSearch : public FetchedDialog<> {
public:
    static void Open(const GuildSearchView::SearchData& searchData);

    void OnGameEvent(GameEventType type, int64_t param, const GameEventObject& object) override;

protected:
    engine::RoutineOf<bool> Setup() override;

private:
    void Show(std::vector<Msg::GuildInfo> guilds);

    engine::Field<engine::ScrollView> _scroller{this, "_scroller"};
    // The model row, which Show() clones once for each guild.
    engine::Field<GuildListView> _baseCellView{this, "_baseCellView"};

    // Copied from the caller in Open(), since Setup() needs the conditions for its request.
    GuildSearchView::SearchData _searchData;
};

}  // namespace game
