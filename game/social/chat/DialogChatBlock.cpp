/*
 * Shows the blocked players in a recycled list and asks the server to unblock one when his row's
 * button is tapped. The dialog stays off screen until the first load has the players' data, and
 * later SocialPlayerDataChanged events load the list again. A tap sends the request and leaves the
 * shown list alone; the rows change in Load.
 */
#include "game/social/chat/DialogChatBlock.h"

#include "data/playerdata/SocialComponent.h"
#include "data/protocol/AskServer.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/schema/SocialFunction.pb.h"
#include "framework/widget/ButtonExtension.h"
#include "framework/widget/RecycleListView.h"
#include "game/avatar/SocialUtility.h"

namespace game {

using engine::Routine;

void ChatBlockListView::Awake() {
    PlayerListView::Awake();
    BindDelayedTap(*_btnCancel, [this] { OnCancel(VobId); });
}

void DialogChatBlock::Init() {
    ClosableDialog::Init();
    // The handler is attached when a cell is created, not when it is filled, so a cell reused for
    // another player doesn't collect a second one.
    _scroller->onCellCreated.Add(*this, [this](engine::RecyclingList&, engine::ListCell& cell) {
        static_cast<ChatBlockListView&>(cell).OnCancel.Add(
            *this, [this](int64_t vobId) { StartRoutine(Unblock(vobId)); });
    });
    SetRows(*_baseCellView,
            [this](ChatBlockListView& row, int index) { row.SetData(_blockPlayerIdList[index]); });
    _scroller->SetSource(this);
    _rootRect->place.SetPosition({0, 1500});  // beyond the screen
}

void DialogChatBlock::FadeIn(Action onComplete) {
    StartRoutine([this, onComplete = std::move(onComplete)]() -> Routine {
        co_await Load();
        _rootRect->place.SetPosition({});
        DialogBehaviour::FadeIn(onComplete);
    });
}

Routine DialogChatBlock::Load() {
    SocialComponent& social = Social();
    std::vector<int64_t> ids;
    // The ids are copied before the wait, and the rows keep their old vector until the data is
    // there.
    for (const int64_t id : social.GetBlockPlayerIdList()) ids.push_back(id);
    co_await social.PreparePlayerData(social.GetNeedToRequestPlayerIdList(ids));
    _blockPlayerIdList = std::move(ids);
    _message->SetActive(_blockPlayerIdList.empty());
    // The exchange gives true for the first load and false for later ones, and from then on lets
    // OnGameEvent reload.
    RecycleScrollerExtension::RefreshList(*_scroller, !std::exchange(_isReady, true));
}

void DialogChatBlock::OnGameEvent(GameEventType type, int64_t, const GameEventObject&) {
    if (type == GameEventType::SocialPlayerDataChanged && _isReady) StartRoutine(Load());
}

// The row goes when the server's answer has changed the list.
Routine DialogChatBlock::Unblock(int64_t vobId) {
    Msg::BlockPlayerReq message;
    message.set_target_vobid(vobId);
    message.set_blocked(false);
    co_await AskServer<Msg::BlockPlayerAns>(message);
}

}  // namespace game
