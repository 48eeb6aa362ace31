/*
 * Lists the guild's posts that belong in the chat, with a panel about the guild. The list keeps
 * post ids, and the size and cell callbacks look each post up again, so both must handle one that
 * is gone and must choose the same kind of row for it. StartReady adds the handlers once and hands
 * over to SetData, which stores the leader and whether the guild is known before RefreshChat uses
 * them.
 */
#include "game/social/chat/ChatContentGuildView.h"

#include <algorithm>

#include "data/protocol/AskServer.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/schema/SocialFunction.pb.h"
#include "game/avatar/SocialUtility.h"

namespace game {

void ChatContentGuildView::StartReady(const std::optional<Msg::GuildInfo>& guild, const Members& members) {
    if (IsReady) return;
    _scroller->SetSource(this);
    _scroller->onCellCreated.Add(*this, [this](engine::RecyclingList&, engine::ListCell& cell) {
        cell.GetObject().SetActive(true);
        // Only rows with a request to join have answer buttons. The handler is added once per
        // created cell, so reuse doesn't send a reply twice.
        if (auto* asking = dynamic_cast<ChatSystemMsg2ListView*>(&cell))
            asking->OnReply.Add(
                *this, [this](int32_t postId, bool isWelcome) { StartRoutine(Reply(postId, isWelcome)); });
    });
    // IsReady is still false here, so the reload inside counts as the first one.
    SetData(guild, members);
    IsReady = true;
}

void ChatContentGuildView::SetData(const std::optional<Msg::GuildInfo>& guild, const Members& members) {
    const auto leader = std::ranges::find(members, Msg::Leader, &Msg::GuildMemberInfo::member_type);
    // 0 means that no leader was found, for example in an empty member list.
    _leaderVobId = leader == members.end() ? 0 : leader->vobid();
    _isGuildKnown = guild.has_value();
    RefreshChat(0);
    if (guild)
        _myGuildView->SetGuildInfo(
            *guild, static_cast<int32_t>(std::ranges::count_if(members, &Msg::GuildMemberInfo::is_online)));
}

void ChatContentGuildView::RefreshChat(std::optional<float> scrollRate) {
    const bool isInGuild = Social().GuildData.GuildId > 0;
    _message->GetObject().SetActive(!isInGuild);
    _myGuildView->GetObject().SetActive(isInGuild && _isGuildKnown);
    _scroller->GetObject().SetActive(isInGuild);
    // Cleared before the early return, so that a player without a guild has 0 cells and no old ids
    // are looked up.
    _postIdList.clear();
    if (!isInGuild) return;
    for (const auto& post : Social().GetGuildPostList())
        if (SocialUtility::IsShownInChat(post->PostType)) _postIdList.push_back(post->PostId);
    // Only a positive id moves the mark of what was seen. If the last id is 0 or less, the mark
    // stays where it was.
    if (!_postIdList.empty() && _postIdList.back() > 0) Social().LastSawGuildChatPostId = _postIdList.back();
    if (scrollRate) return ReloadList(scrollRate);
    const engine::Vec2 velocity = _scroller->Velocity();
    _scroller->ReloadInPlace();
    // The speed is read before the reload and put back after it, so a list that is still scrolling
    // goes on moving when posts arrive.
    _scroller->SetVelocity(velocity);
}

float ChatContentGuildView::GetCellViewSize(engine::RecyclingList&, int dataIndex) {
    const auto post = Social().GetGuildPostData(_postIdList[static_cast<size_t>(dataIndex)]);
    // A missing post counts as unknown and gets the height of a plain system row, which is also
    // the row that GetCellView takes for it.
    const int32_t type = post ? post->PostType : Msg::UnknownPostType;
    // Used for the player's own messages as well, so the two templates have to agree in header
    // height and text width.
    if (type == Msg::ChatMessage) return _playerMsgTemplate2->CalcPostHeight(post->PostId);
    if (type == Msg::PlayerRequestToJoinGuild) return _systemMsgTemplate2->GetObject().place.Size().y;
    return _systemMsgTemplate1->GetHeight(type);
}

engine::ListCell* ChatContentGuildView::GetCellView(engine::RecyclingList& list, int dataIndex, int) {
    const int32_t postId = _postIdList[static_cast<size_t>(dataIndex)];
    const auto post = Social().GetGuildPostData(postId);
    const int64_t self = PlayerManager::Player()->VobId;
    // The cases must match those in GetCellViewSize. Otherwise a row would get the height of
    // another template.
    if (post && post->PostType == Msg::ChatMessage) {
        auto* cell = static_cast<ChatPlayerMsgListView*>(
            list.TakeCell(post->PosterVobid == self ? *_playerMsgTemplate1 : *_playerMsgTemplate2));
        cell->SetPostData(postId, _leaderVobId);
        return cell;
    }
    if (post && post->PostType == Msg::PlayerRequestToJoinGuild) {
        auto* cell = static_cast<ChatSystemMsg2ListView*>(list.TakeCell(*_systemMsgTemplate2));
        // The second argument is true only when the player is the leader found by SetData.
        cell->SetPostId(postId, self == _leaderVobId);
        return cell;
    }
    auto* cell = static_cast<ChatSystemMsg1ListView*>(list.TakeCell(*_systemMsgTemplate1));
    cell->SetPostId(postId);
    return cell;
}

// The list shows the outcome when the server sends the guild's changed posts.
engine::Routine ChatContentGuildView::Reply(int32_t postId, bool isWelcome) {
    Msg::ReplyGuildPostReq message;
    message.set_post_id(postId);
    message.set_i_param(isWelcome);
    // The request is sent for both answers, since co_await is evaluated first. The event follows
    // only if the server accepted and the answer was a welcome.
    if (co_await AskServer<Msg::ReplyGuildPostAns>(message) && isWelcome)
        GameEvent::Trigger(GameEventType::GuildStateChanged);  // the guild has a new member
}

}  // namespace game
