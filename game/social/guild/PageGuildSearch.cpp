#include "game/social/guild/PageGuildSearch.h"

#include "data/playerdata/SocialComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/WebApiRequest.h"
#include "data/protocol/schema/SocialFunction.pb.h"
#include "engine/motion/Tween.h"
#include "framework/widget/RecycleListView.h"
#include "game/avatar/SocialUtility.h"

namespace game {

void PageGuildSearch::Awake() {
    _sortMenu->SetKeys(SocialDefine::GuildSortTypeList);
    _sortMenu->OnSortMenuChangedEvent.Add(*this, [this] { UpdateRecommendList(); });
    _defListTop = _listTr->place.OffsetMax().y;
    _searchView->OnOpened.Add(*this, [this](bool isOpen) { OnSearchViewEvent(isOpen); });
    SetRows(*_baseCellView, [this](GuildListView& row, int index) {
        row.SetGuildInfo(_recommendGuildInfoList[index], _sortMenu->Key<GuildSortType>());
    });
    _scroller->SetSource(this);
}

void PageGuildSearch::Refresh(bool isForceUpdate) {
    if (!IsNeedRefresh() && !isForceUpdate) return;
    _lastUpdatedTime = DateTimeUtil::GetNowTimestamp();
    StartRoutine(UpdateGuildRecommendList());
}

engine::Routine PageGuildSearch::UpdateGuildRecommendList() {
    Msg::GetRandomGuildReq message;
    message.set_num(SocialDefine::GuildSearchNumMax);
    const auto request = WebApiRequest<Msg::GetRandomGuildAns>::Request(message);
    co_await *request;
    const auto answer = request->IsError ? nullptr : request->ResponseData();
    if (answer)
        _recommendGuildInfoList.assign(answer->guild_info_list().begin(), answer->guild_info_list().end());
    UpdateRecommendList();
}

void PageGuildSearch::UpdateRecommendList() {
    std::erase_if(_recommendGuildInfoList, [own = Social().GuildData.GuildId](const Msg::GuildInfo& guild) {
        return guild.guild_id() == own;
    });
    _recommendGuildInfoList = SocialUtility::SortGuildList(
        std::move(_recommendGuildInfoList), _sortMenu->Key<GuildSortType>(), _sortMenu->IsDescSort);
    RecycleScrollerExtension::RefreshList(*_scroller, std::exchange(IsFirstPage, false));
}

// Moves the list down while the search's conditions are open.
void PageGuildSearch::OnSearchViewEvent(bool isOpen) {
    constexpr float PanelHeight = 250, Time = 0.3f;
    _sortMenu->GetObject().SetActive(!isOpen);
    engine::Place& list = _listTr->place;
    engine::Tweens::Run(*_listTr, list.OffsetMax().y, _defListTop - (isOpen ? PanelHeight : 0), Time,
                        [&list](float top) {
                            list.SetOffsets(list.OffsetMin(), {list.OffsetMax().x, top});
                        })
        .SetEase(engine::Ease::OutCubic);
}

}  // namespace game
