/*
 * Lists the current channel's lines without those of blocked players, and lets the player switch
 * channels. StartReady wires the list and the drop-down once, then loads the lines. RefreshChat
 * filters them into _chatDataList, and the list's callbacks index into that copy, so a change to
 * it has to be followed by a reload. A choice in the drop-down starts ChangeChatChannel, which
 * switches locally first and switches back if the server refuses.
 */
#include "game/social/chat/ChatContentGlobalView.h"

#include <algorithm>

#include "data/playerdata/BaseAttrComponent.h"
#include "data/protocol/AskServer.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/schema/GameData.pb.h"
#include "data/protocol/schema/GameFunction.pb.h"
#include "framework/shared/StringExtension.h"
#include "game/avatar/SocialDefine.h"
#include "game/avatar/SocialUtility.h"

namespace game {
namespace {

int32_t CurrentChannel() { return PlayerManager::Player()->BaseAttr->BaseData.Channel; }

}  // namespace

void ChatContentGlobalView::StartReady() {
    _scroller->SetSource(this);
    _scroller->onCellCreated.Add(*this, [this](engine::RecyclingList&, engine::ListCell& cell) {
        cell.GetObject().SetActive(true);
        // Added when a cell is created, not when it is filled, so a reused cell keeps a single
        // handler. The handler asks the row for its line at the time of the tap.
        static_cast<ChatPlayerMsgListView&>(cell).OnPlayerMenu.Add(
            *this, [this](ChatPlayerMsgListView& line) {
                _playerMenu->Display(line.ChatData(), line.BtnPlayerMenu().place.WorldPosition());
            });
    });
    std::vector<std::string> names;
    // The drop-down's index is used as the channel number, so the channel list has to run from 0
    // without gaps.
    for (const auto& [channel, textId] : SocialDefine::GlobalChatChannelList)
        names.push_back(Localize(textId));
    _globalChat->ClearOptions();
    _globalChat->AddOptions(names);
    _playerMenu->Close();
    _globalChat->onChange.Add(*this, [this](int channel) {
        // Setting the drop-down to the channel that the player is already in sends no request.
        if (channel != CurrentChannel()) StartRoutine(ChangeChatChannel(channel));
    });
    _globalChat->SetValue(CurrentChannel());
    const int32_t lastSeen = Social().LastSawChatChannel;
    // Negative values and those from GuildChatChannel up aren't global channels, and leave the
    // drop-down at the current one.
    if (lastSeen >= 0 && lastSeen < SocialDefine::GuildChatChannel) _globalChat->SetValue(lastSeen);
    Refresh();
}

void ChatContentGlobalView::Refresh() {
    RefreshChat(0);
    // Set after the first load, because ReloadList passes !IsReady on to tell that load from later
    // ones.
    IsReady = true;
}

void ChatContentGlobalView::RefreshChat(std::optional<float> scrollRate) {
    // Reads and clears the flag in one step, so just one reload is forced to the newest line. A
    // call without a rate then gets 0, which ReloadList turns into place 1, the end of the list.
    if (std::exchange(_isForceReset, false)) scrollRate = 0;
    SocialComponent& social = Social();
    const auto& lines = social.GetChatDisplayList();
    const std::vector<int64_t> blocked(social.GetBlockPlayerIdList().begin(),
                                       social.GetBlockPlayerIdList().end());
    _chatDataList.clear();
    for (const auto& line : lines)
        if (std::ranges::count(blocked, line->vobid()) == 0) _chatDataList.push_back(line);

    _message->GetObject().SetActive(lines.empty());
    const char* channel =
        SocialDefine::GlobalChatChannelList[static_cast<Msg::GlobalChannelType>(CurrentChannel())];
    _roomName->SetText(Localize("Chat_text_41", channel ? Localize(channel) : ""));
    // Taken from the unfiltered lines, so a blocked player's line counts as seen too.
    if (!lines.empty()) social.LastSawGlobalChatTime = lines.back()->sending_time();
    ReloadList(scrollRate);
}

// Changes the player's channel before the answer, since the new channel's lines may come earlier than that.
engine::Routine ChatContentGlobalView::ChangeChatChannel(int32_t channel) {
    const auto turnTo = [](int32_t to) {
        // Checked on each use, because the player may be gone when the answer arrives.
        if (const Player* player = PlayerManager::Player())
            player->BaseAttr->BaseData.Set(player->BaseAttr->BaseData.Channel, to);
    };
    const int32_t before = CurrentChannel();
    turnTo(channel);
    // Set before the request goes out, so that lines which overtake the answer are also shown from
    // the newest one.
    _isForceReset = true;
    Msg::SetGlobalChatChannelReq message;
    message.set_channel(static_cast<Msg::GlobalChannelType>(channel));
    if (co_await AskServer<Msg::SetGlobalChatChannelAns>(message))
        Social().ChangeChatDefaultChannel(channel);
    else
        turnTo(before);
}

float ChatContentGlobalView::GetCellViewSize(engine::RecyclingList&, int dataIndex) {
    // The player's own lines are measured with this template too, so both templates need the same
    // header height and text width.
    return _playerMsgTemplate1->CalcChatHeight(_chatDataList[static_cast<size_t>(dataIndex)]);
}

engine::ListCell* ChatContentGlobalView::GetCellView(engine::RecyclingList& list, int dataIndex, int) {
    const auto& line = _chatDataList[static_cast<size_t>(dataIndex)];
    const bool isOwn = line->vobid() == PlayerManager::Player()->VobId;
    auto* cell = static_cast<ChatPlayerMsgListView*>(
        list.TakeCell(isOwn ? *_playerMsgTemplate2 : *_playerMsgTemplate1));
    cell->SetChatData(line);
    return cell;
}

}  // namespace game
