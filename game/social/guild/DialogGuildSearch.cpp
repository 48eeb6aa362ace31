/*
 * Sends the search conditions to the server, filters the answer and lists the guilds that remain.
 * Open() stores the conditions in _searchData, and Setup() reads them when it builds the request.
 * The rows are GuildListViews, from which the player can open a guild and join it; the event that
 * follows closes this dialog.
 */
#include "game/social/guild/DialogGuildSearch.h"

#include "data/protocol/schema/SocialFunction.pb.h"
#include "engine/assets/Layout.h"
#include "engine/controls/LayoutGroups.h"
#include "framework/dialog/DialogManager.h"
#include "framework/util/Collections.h"
#include "game/social/guild/GuildRequest.h"

namespace game {

void DialogGuildSearch::Open(const GuildSearchView::SearchData& searchData) {
    DialogManager::Instance()->OpenDialog<DialogGuildSearch>(
        DialogType::SocialGuildSearch, [&](DialogGuildSearch& dialog) { dialog._searchData = searchData; });
}

// Closes the dialog when the player has joined one of the guilds.
void DialogGuildSearch::OnGameEvent(GameEventType type, int64_t, const GameEventObject&) {
    if (type == GameEventType::GuildBelongChanged) Close();
}

engine::RoutineOf<bool> DialogGuildSearch::Setup() {
    Msg::SearchGuildReq message;
    message.set_by_name_keyword(_searchData.Name);
    // Three cases: an unset condition leaves the join type out of the request, true asks for open
    // guilds, and false for closed ones.
    if (_searchData.IsEnableJoinOnly)
        message.set_join_type(*_searchData.IsEnableJoinOnly ? Msg::Opened : Msg::Closed);
    message.set_required_trophy(_searchData.TrophyMin.value_or(0));
    message.set_app_language(
        static_cast<Msg::AppLanguageType>(_searchData.LanguageId.value_or(SocialDefine::AllLanguageId)));
    const auto answer = co_await AskServer<Msg::SearchGuildAns>(message);
    if (!answer) co_return false;
    std::vector<Msg::GuildInfo> guilds(answer->guild_info_list().begin(), answer->guild_info_list().end());
    // The server can't search by the titan's points.
    std::erase_if(guilds, [least = _searchData.GigantPointMin.value_or(0)](const Msg::GuildInfo& guild) {
        // The minimum itself still passes: with 500 wanted, 499 is removed and 500 stays.
        return guild.boss_point() < least;
    });
    // Checked after the filter, which may have removed every guild that the server found.
    if (guilds.empty()) {
        ShowMessage("Social_guild_text_24", "Social_guild_text_25");
        co_return false;
    }
    Show(std::move(guilds));
    co_return true;
}

void DialogGuildSearch::Show(std::vector<Msg::GuildInfo> guilds) {
    // The rows appear in random order, not in that of the answer.
    ListExtension::Shuffle(guilds);
    for (const Msg::GuildInfo& guild : guilds) {
        engine::Object* row = engine::Layout::Clone(_baseCellView->GetObject(), _scroller->Content());
        if (!row) return;
        row->SetActive(true);
        row->Get<GuildListView>()->SetGuildInfo(guild, GuildSortType::GuildTrophy);
    }
    engine::RebuildNow(*_scroller->Content());
}

}  // namespace game
