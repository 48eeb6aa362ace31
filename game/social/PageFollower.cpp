/*
 * Shows three lists in one scroller: whom the player follows, who follows him, and suggestions
 * while the search is open. players_ holds the ids of the rows. A change of mode goes through
 * Reload, which stops a running update and starts UpdatePlayerListProcess; this empties the list,
 * fetches missing data, fills players_ and has UpdateList sort and show it. The rows just report
 * taps: the follow requests start here, and the event SocialPlayerDataChanged brings the list up
 * to date.
 */
#include "game/social/PageFollower.h"

#include "data/masterdata/PlayerMstDataManager.h"
#include "data/playerdata/SocialComponent.h"
#include "data/protocol/AskServer.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/schema/SocialFunction.pb.h"
#include "engine/base/Format.h"
#include "framework/util/GameObjectUtil.h"
#include "framework/widget/ButtonExtension.h"
#include "framework/widget/RecycleListView.h"
#include "game/avatar/SocialUtility.h"
#include "game/social/Following.h"

namespace game {

using engine::Routine;

namespace {

// The top edge of the list moves down by this much while the search is open.
constexpr float SearchHeight = 70;

// The pointer to a member lets one loop collect either the followed players or the followers.
// UpdateList sorts the ids later.
std::vector<int64_t> Marked(bool SocialPlayerDataShadowEx::*isMarked) {
    std::vector<int64_t> ids;
    for (const auto& player : Social().SocialPlayerList.AllData())
        if (player.get()->*isMarked) ids.push_back(player->Vobid);
    return ids;
}

}  // namespace

void PageFollower::Awake() {
    // Kept before the search moves the edge. OnSearchOpened starts from this value each time, so
    // the shifts don't add up.
    _defListTop = _listView->place.OffsetMax().y;
    _sortMenu->SetKeys(SocialDefine::PlayerSortTypeList);
    _sortMenu->OnSortMenuChangedEvent.Add(*this, [this] { UpdateList(); });
    _searchView->OnOpened.Add(*this, [this](bool isOpen) { OnSearchOpened(isOpen); });
    // The modes double as indices into _followTabList: Follow is 0, Follower is 1.
    for (const ListMode mode : {ListMode::Follow, ListMode::Follower})
        ButtonExtension::OnValueChangedExt(
            *_followTabList[static_cast<int>(mode)],
            [this, mode](engine::Toggle& toggle) {
                // IsOn skips the tab that is being left, and IsReady skips changes before the
                // first list has loaded.
                if (toggle.IsOn() && IsReady && _listMode != mode) ChangeMode(mode);
            },
            UiSound::Play_ui_select_c);
    // Bound once for each created cell. Cells are reused for other players, so the id comes with
    // the event.
    _scroller->onCellCreated.Add(*this, [this](engine::RecyclingList&, engine::ListCell& cell) {
        auto& row = static_cast<PlayerFollowListView&>(cell);
        row.OnFollow.Add(*this, [this](int64_t id) { StartRoutine(Following::Follow(id, {})); });
        row.OnCancel.Add(*this, [this](int64_t id) { StartRoutine(Following::Unfollow(id, {})); });
    });
    SetRows(*_baseCellView, [this](PlayerFollowListView& row, int index) {
        // This has to precede SetData, which redraws the row at once and reads CanCancel.
        row.CanCancel = _listMode == ListMode::Follow;
        row.SetData(players_[index]);
    });
    _scroller->SetSource(this);
}

void PageFollower::Refresh(bool isForceUpdate) {
    if (_listMode == ListMode::None) {
        _listMode = ListMode::Follow;
        if (Marked(&SocialPlayerDataShadowEx::IsFollowingPerson).empty()) {
            // Opening the search leads through OnOpened to OnSearchOpened, which loads the
            // suggestions, so there is no Reload here.
            _lastUpdatedTime = DateTimeUtil::GetNowTimestamp();
            return _searchView->Open();  // a player who follows nobody begins with the search
        }
    }
    // A forced update doesn't replace the suggestions, since the player is looking through them.
    const bool isForced = isForceUpdate && _listMode != ListMode::Recommend;
    // IsNeedRefresh comes last because asking it clears IsRefreshRequest. Without such a request,
    // a list loaded 200 seconds ago just gets its buttons redrawn, and one loaded 301 seconds ago
    // is fetched again.
    if (!isForced && isLoaded_ && !IsNeedRefresh()) return RefreshFollowButtons();
    _lastUpdatedTime = DateTimeUtil::GetNowTimestamp();
    Reload();
}

void PageFollower::OnGameEvent(GameEventType type, int64_t, const GameEventObject&) {
    if (type != GameEventType::SocialPlayerDataChanged) return;
    if (_listMode == ListMode::Recommend) {
        RefreshFollowButtons();
    } else {
        Refresh(true);
    }
}

void PageFollower::RefreshFollowButtons() {
    const auto isFollowed = [](int64_t id) { return Social().IsFollowingPlayer(id); };
    // The ids are erased in the Recommend mode alone, since the first test ends the condition
    // otherwise. If no row has gone, redrawing the visible ones is enough.
    if (_listMode != ListMode::Recommend || std::erase_if(players_, isFollowed) == 0)
        return _scroller->RefreshActiveCellViews();
    _message->GetObject().SetActive(players_.empty());
    _scroller->ReloadInPlace();
}

void PageFollower::OnSearchOpened(bool isOpen) {
    engine::Place& list = _listView->place;
    // If the edge is at -100, opening moves it to -170 and closing puts it back at -100.
    list.SetOffsets(list.OffsetMin(), {list.OffsetMax().x, _defListTop - (isOpen ? SearchHeight : 0)});
    // Remembers the list to return to. Recommend is not kept, or closing the search would lead
    // back to the suggestions.
    if (isOpen) _saveListMode = _listMode == ListMode::Recommend ? ListMode::Follow : _listMode;
    ChangeMode(isOpen ? ListMode::Recommend : _saveListMode);
}

void PageFollower::ChangeMode(ListMode mode) {
    _listMode = mode;
    Reload();
}

void PageFollower::Reload() {
    isLoaded_ = false;
    // Without this, the older update could resume after its wait and write its players into the
    // new list.
    update_.Stop();
    update_ = StartRoutine(UpdatePlayerListProcess());
}

Routine PageFollower::UpdatePlayerListProcess() {
    const bool isRecommend = _listMode == ListMode::Recommend, isFollower = _listMode == ListMode::Follower;
    _listTitle->SetActive(isRecommend);
    _followTabGroup->GetObject().SetActive(!isRecommend);
    _message->GetObject().SetActive(false);
    // The ids and the cells are cleared together, because the scroller takes its number of rows
    // from players_.
    players_.clear();
    _scroller->ClearAll();
    ShowCounts();

    if (isRecommend) {
        // After a refusal isLoaded_ stays false, so the next Refresh tries again.
        if (!co_await RequestRecommended()) co_return;
    } else {
        const auto mark =
            isFollower ? &SocialPlayerDataShadowEx::IsFollower : &SocialPlayerDataShadowEx::IsFollowingPerson;
        // Somebody can be marked as followed or follower before his other data are known.
        co_await Social().PreparePlayerData(Social().GetNeedToRequestPlayerIdList(Marked(mark)));
        // The marks are read again, since they may have changed during the wait.
        players_ = Marked(mark);
    }
    _message->SetTextId(isRecommend  ? "Social_follow_text_23"
                        : isFollower ? "Social_follow_text_22"
                                     : "Social_follow_text_21");
    _message->GetObject().SetActive(players_.empty());
    IsReady = isLoaded_ = true;
    UpdateList();
}

engine::RoutineOf<bool> PageFollower::RequestRecommended() {
    Msg::SelectRandomSocialPlayerReq message;
    message.set_type(Msg::SelectRandomSocialPlayerReq::FollowingSuggestion);
    message.set_max_num(SocialDefine::RecommndListPlayerNum);
    const auto answer = co_await AskServer<Msg::SelectRandomSocialPlayerAns>(message);
    if (!answer) co_return false;
    std::vector<int64_t> ids;
    for (const auto& player : answer->target_player_data_list()) ids.push_back(player.vobid());
    co_await Social().PreparePlayerData(Social().GetNeedToRequestPlayerIdList(ids));
    // Players already followed and those without data are left out, so fewer rows than requested
    // may appear.
    for (const auto& [id, player] : Social().GetPlayerDataList(ids))
        if (player && !player->IsFollowingPerson) players_.push_back(id);
    co_return true;
}

void PageFollower::ShowCounts() {
    const auto& rules = GameRules();
    const auto show = [this](int tab, size_t count, int32_t most) {
        const auto* text = _followTabGroup->GetTextElement(*_followTabList[tab]);
        // Both states of the tab get the count, so it stays visible when the tab is switched.
        // Either text may be missing.
        for (LocalizeText* state : {text->ActiveText.Get(), text->InActiveText.Get()})
            if (state) state->SetPostTextString(engine::Format("   {0} /{1}", count, most));
    };
    show(0, Marked(&SocialPlayerDataShadowEx::IsFollowingPerson).size(), rules.MaxFollowingPlayerNum);
    show(1, Marked(&SocialPlayerDataShadowEx::IsFollower).size(), rules.MaxFollowerPlayerNum);
    ShowBadge(*_followerBadge, Social().GetAddFollowerCount());
}

void PageFollower::UpdateList() {
    SocialUtility::PlayerList players;
    // Sorting needs the data, so the ids are turned into players and back. Ids without stored data
    // drop out.
    for (const auto& [id, player] : Social().GetPlayerDataList(players_))
        if (player) players.push_back(player);
    players_.clear();
    for (const auto& player : SocialUtility::SortPlayerList(
             std::move(players), _sortMenu->Key<PlayerSortType>(), _sortMenu->IsDescSort))
        players_.push_back(player->Vobid);
    RecycleScrollerExtension::RefreshList(*_scroller, std::exchange(IsFirstPage, false));
}

}  // namespace game
