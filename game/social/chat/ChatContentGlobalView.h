#pragma once

#include <vector>

#include "engine/controls/DropDown.h"
#include "engine/graphics/Text.h"
#include "game/social/chat/ChatContentView.h"
#include "game/social/chat/ChatGlobalPlayerMenu.h"
#include "game/social/chat/ChatPlayerMsgListView.h"

namespace game {

// The chat of all players, which has several channels. The server sends the lines of the channel that the
// player has chosen.
class ChatContentGlobalView : public ChatContentView {
public:
    void StartReady();  // called once, when the view has slid in
    void Refresh();
    void RefreshChat(std::optional<float> scrollRate = {}) override;
    int32_t GetGlobalChatChannel() const { return _globalChat->Value(); }

    int GetNumberOfCells(engine::RecyclingList&) override { return static_cast<int>(_chatDataList.size()); }
    float GetCellViewSize(engine::RecyclingList&, int dataIndex) override;
    engine::ListCell* GetCellView(engine::RecyclingList& list, int dataIndex, int cellIndex) override;

private:
    engine::Routine ChangeChatChannel(int32_t channel);

    engine::Field<engine::DropDown> _globalChat{this, "_globalChat"};
    engine::Field<engine::Text> _roomName{this, "_roomName"}, _message{this, "_message"};
    engine::Field<ChatGlobalPlayerMenu> _playerMenu{this, "_playerMenu"};
    engine::Field<ChatPlayerMsgListView> _playerMsgTemplate1{this, "_playerMsgTemplate1"},  // of others
        _playerMsgTemplate2{this, "_playerMsgTemplate2"};  // the player's own

    std::vector<SocialComponent::ChatLine> _chatDataList;  // oldest first
    bool _isForceReset = false;  // after a change of channel, the list scrolls to the newest line
};

}  // namespace game
