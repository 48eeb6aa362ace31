/*
 * Shows one of two ranking lists and fetches its data on demand. Tabs, the first fade-in and
 * changes of player data all end in Refresh, which starts UpdateList. That routine fetches what is
 * out of date, stores it in a cache entry, fills the footer and tells the list to redraw. The list
 * then asks this object for its count, heights and rows, which come from the same cache.
 */
#include "game/social/leaderboard/DialogLeaderBoard.h"

#include "data/playerdata/AnswerExtensions.h"
#include "data/playerdata/SocialComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/WebApiRequest.h"
#include "data/protocol/schema/SocialFunction.pb.h"
#include "engine/motion/Tween.h"
#include "framework/dialog/CommonDialogs.h"
#include "framework/shared/StringExtension.h"
#include "framework/util/CoroutineBehaviour.h"
#include "framework/widget/ButtonExtension.h"
#include "framework/widget/RecycleListView.h"
#include "game/avatar/SocialUtility.h"

namespace game {

using engine::Routine;

void DialogLeaderBoard::Init() {
    ClosableDialog::Init();
    // The two template cells stay hidden; the rows made from them are switched on in
    // onCellCreated.
    for (engine::ListCell* cell :
         std::initializer_list<engine::ListCell*>{_playerCellView.Get(), _guildCellView.Get()})
        cell->GetObject().SetActive(false);
    for (const List* list : {&_scrollerPlayer, &_scrollerGuild}) {
        (*list)->onCellCreated.Add(
            *this, [](engine::RecyclingList&, engine::ListCell& cell) { cell.GetObject().SetActive(true); });
        (*list)->SetSource(this);
    }
    const auto tellLocked = [](const Button& lock, bool isLeftAnchor) {
        BindDelayedTap(*lock, [isLeftAnchor](engine::Button& button) {
            DialogHeaderPopup::TellAt(button.GetObject(), Localize("Coming_Soon"), isLeftAnchor, true);
        });
    };
    tellLocked(_btnPlayerRankType2Lock, true);
    tellLocked(_btnPlayerRankType3Lock, false);
    BindTabs(_topTabList, &DialogLeaderBoard::ChangeCategoryList);
    BindTabs(_playerRankingTypeTabList, &DialogLeaderBoard::ChangePlayerRanking);
    BindTabs(_guildRankingTypeTabList, &DialogLeaderBoard::ChangeGuildRanking);
    _bg->SetColor(engine::Color::White());
    _footerPlayer->SetAlpha(0);
    _footerGuild->SetAlpha(0);
}

void DialogLeaderBoard::BindTabs(const Toggles& tabs, void (DialogLeaderBoard::*chosen)(int)) {
    for (int i = 0; i < tabs.Count(); ++i)
        ButtonExtension::OnValueChangedExt(
            *tabs[i],
            [this, chosen, i](engine::Toggle& tab) {
                // A toggle's value also changes when it goes off. On a move from tab 0 to tab 1,
                // only the change of tab 1 to on may call the handler, or the list would be
                // refreshed twice.
                if (_isInit && tab.IsOn()) (this->*chosen)(i);
            },
            UiSound::Play_ui_select_a);
}

void DialogLeaderBoard::SetData(ListType type) {
    _firstListType = type;
    // The tab is switched without its handler, because FadeIn loads the first list itself from
    // _firstListType.
    _topTabList[static_cast<int>(type)]->SetOnSilently(true);
}

void DialogLeaderBoard::FadeIn(Action onComplete) {
    // onComplete runs before the first list is requested, so its caller doesn't have to wait for
    // the server.
    CoroutineBehaviour::CallWaitForFrames(2, Guard([this, onComplete = std::move(onComplete)] {
                                              onComplete();
                                              ChangeCategoryList(static_cast<int>(_firstListType));
                                          }));
}

void DialogLeaderBoard::ChangeCategoryList(int type) {
    _listType = static_cast<ListType>(type);
    // The tab's number, the value of ListType and the position in _categoryNodeList have to agree:
    // 1 means the guilds in all three.
    for (int i = 0; i < _categoryNodeList.Count(); ++i) _categoryNodeList[i]->SetActive(i == type);
    Refresh(false);
}

void DialogLeaderBoard::ChangePlayerRanking(int type) {
    _playerRankingType = static_cast<PlayerRankingType>(type);
    Refresh(false);
}

void DialogLeaderBoard::ChangeGuildRanking(int type) {
    // The tab's number is also the index into the cached guild lists. Each ranking type has its
    // own entry, so going back to a tab needs no request while that entry is still valid.
    _guildRankingType = static_cast<Msg::GuildRankType>(type);
    Refresh(false);
}

void DialogLeaderBoard::OnGameEvent(GameEventType type, int64_t, const GameEventObject&) {
    if (type == GameEventType::SocialPlayerDataChanged && _isInit) Refresh(true);
}

void DialogLeaderBoard::Refresh(bool isActiveCellOnly) {
    // After a change of tab the rows are cleared at once, as the routine may have to wait for the
    // server and they belong to the former choice. A change of player data leaves them in place.
    if (!isActiveCellOnly) Scroller(_listType)->ClearAll();
    StartRoutine(UpdateList(_listType, isActiveCellOnly));
}

Routine DialogLeaderBoard::UpdateList(ListType type, bool isActiveCellOnly) {
    const bool isGuild = type == ListType::Guild;
    engine::CanvasGroup& footer = isGuild ? *_footerGuild : *_footerPlayer;
    footer.SetAlpha(0);
    // The entry that the freshness check below works on: one per guild ranking type, but a single
    // one for the players, whichever player ranking is chosen.
    RankList& known = isGuild ? static_cast<RankList&>(GuildRanks()) : _playerRankListData;
    const int64_t guildId = Social().GuildData.GuildId;
    const bool isOld = known.IsNeedToUpdate() || known.MyGuildId != guildId;
    // The old list stays on the screen until the new one has come. The time is set before the request, so
    // that the list is requested only once.
    if (isOld) known.LastUpdatedTime = DateTimeUtil::GetNowTimestamp();
    known.MyGuildId = guildId;
    if (isGuild) {
        // The reference is bound before the wait, so the answer lands in the entry it was
        // requested for, even when another guild tab is chosen in the meantime. The footer looks
        // the entry up again afterwards, to match the tab that is chosen by then.
        GuildRankListData& ranks = GuildRanks();
        if (isOld) ranks = co_await Fetch(_guildRankingType);
        _guildRankInfo->Show(GuildRanks(), _guildRankingType);
    } else {
        if (isOld) _playerRankListData = co_await Fetch();
        _playerRankInfo->Show(_playerRankListData, _playerRankingType);
    }
    engine::Tweens::Fade(footer, 1, 0.06f).SetEase(engine::Ease::OutCubic);
    // A cleared list is filled again. Rows that were kept are reloaded if new data has come, since
    // their number may have changed; with the old data it is enough to redraw the visible ones.
    if (!isActiveCellOnly) {
        RecycleScrollerExtension::RefreshList(*Scroller(type), !_isInit);
    } else if (isOld) {
        Scroller(type)->ReloadInPlace();
    } else {
        Scroller(type)->RefreshActiveCellViews();
    }
    // From here on the tabs and SocialPlayerDataChanged have an effect.
    _isInit = true;
}

// A list that can't be fetched stays empty until it is due again.
engine::RoutineOf<PlayerRankListData> DialogLeaderBoard::Fetch() {
    PlayerRankListData ranks;
    // The result replaces the whole cache entry, including the time that UpdateList has set, so it
    // has to carry a time of its own. Without it the entry would be due again at once.
    ranks.LastUpdatedTime = DateTimeUtil::GetNowTimestamp();
    ranks.MyGuildId = Social().GuildData.GuildId;
    const auto list = WebApiRequest<Msg::GetGlobalPvpRankListAns>::Request(Msg::GetGlobalPvpRankListReq());
    co_await *list;
    const auto best = list->IsError ? nullptr : list->ResponseData();
    if (best) ranks.DataList.assign(best->pvp_rank_data_list().begin(), best->pvp_rank_data_list().end());

    const auto own = WebApiRequest<Msg::GetMyGlobalPvpRankAns>::Request(Msg::GetMyGlobalPvpRankReq());
    co_await *own;
    const auto rank = own->ResponseData();
    // 0 stands for a rank that didn't come; PlayerRanking shows anything below 1 as a dash.
    ranks.MyRankNo = rank ? rank->rank() : 0;
    co_return ranks;
}

engine::RoutineOf<GuildRankListData> DialogLeaderBoard::Fetch(Msg::GuildRankType type) {
    // Read once, before the waits, so that the stored id and the detail request mean the same
    // guild. If the player changes guild in the meantime, UpdateList finds the difference at its
    // next call and fetches again.
    const int64_t guildId = Social().GuildData.GuildId;
    GuildRankListData ranks;
    ranks.LastUpdatedTime = DateTimeUtil::GetNowTimestamp();
    ranks.MyGuildId = guildId;
    Msg::GetGlobalGuildRankListReq message;
    message.set_rank_type(type);
    const auto list = WebApiRequest<Msg::GetGlobalGuildRankListAns>::Request(message);
    co_await *list;
    if (const auto best = list->ResponseData()) {
        if (!list->IsError)
            ranks.DataList.assign(best->guild_info_list().begin(), best->guild_info_list().end());
        ranks.MyGuildRankNo = best->my_guild_rank();
        ranks.MyGuildPoint = best->my_guild_value();
    }
    // RanksOf compares neighbours only, so the ranks rely on the server sending the guilds sorted
    // by these points. It gives one rank per guild, and GetNumberOfCells and GetCellView count on
    // both vectors having the same length.
    std::vector<int32_t> points;
    for (const Msg::GuildInfo& guild : ranks.DataList)
        points.push_back(GuildInfoExtensions::GetRankPoint(guild, type));
    ranks.RankNoList = RanksOf(points);

    // Without a guild there are no details to ask for, and MyGuildInfo keeps its default guild_id
    // of 0, which GuildRanking checks.
    if (guildId < 1) co_return ranks;
    Msg::GetGuildDetailInfoReq detail;
    detail.set_guild_id(guildId);
    const auto own = WebApiRequest<Msg::GetGuildDetailInfoAns>::Request(detail);
    co_await *own;
    if (const auto answer = own->ResponseData()) ranks.MyGuildInfo = answer->guild_info();
    co_return ranks;
}

int DialogLeaderBoard::GetNumberOfCells(engine::RecyclingList& list) {
    return static_cast<int>(&list == _scrollerGuild.Get() ? GuildRanks().RankNoList.size()
                                                          : _playerRankListData.DataList.size());
}

float DialogLeaderBoard::GetCellViewSize(engine::RecyclingList& list, int) {
    // Each row is as high as its template, so the row's index plays no part.
    return (&list == _scrollerGuild.Get() ? _guildCellView->GetObject() : _playerCellView->GetObject())
        .place.Size()
        .y;
}

engine::ListCell* DialogLeaderBoard::GetCellView(engine::RecyclingList& list, int dataIndex, int) {
    const auto index = static_cast<size_t>(dataIndex);
    if (&list == _scrollerGuild.Get()) {
        // The cast relies on TakeCell giving a cell of the same type as the template passed to it.
        auto* row = static_cast<LeaderBoardGuildListView*>(list.TakeCell(*_guildCellView));
        const GuildRankListData& ranks = GuildRanks();
        row->SetData(ranks.DataList[index], ranks.RankNoList[index], _guildRankingType);
        return row;
    }
    auto* row = static_cast<LeaderBoardPlayerListView*>(list.TakeCell(*_playerCellView));
    const Msg::SocialPlayerData& player = _playerRankListData.DataList[index];
    // A player's rank comes with his data from the server, while the guilds' ranks were worked out
    // in Fetch.
    row->SetData(player, player.global_pvp_rank(), _playerRankingType);
    return row;
}

}  // namespace game
