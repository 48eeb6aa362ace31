#pragma once

#include <vector>

#include "data/protocol/schema/GameData.pb.h"
#include "engine/graphics/Text.h"
#include "game/social/chat/ChatContentView.h"
#include "game/social/chat/ChatPlayerMsgListView.h"
#include "game/social/chat/GuildNotices.h"
#include "game/social/guild/GuildListView.h"

namespace game {

// What the members of the player's guild write, and what happens to the guild.
class ChatContentGuildView : public ChatContentView {
public:
    using Members = std::vector<Msg::GuildMemberInfo>;

    // Called when the view has slid in. Only the first call does something.
    void StartReady(const std::optional<Msg::GuildInfo>& guild, const Members& members);
    void SetData(const std::optional<Msg::GuildInfo>& guild, const Members& members);
    void RefreshChat(std::optional<float> scrollRate = {}) override;

    int GetNumberOfCells(engine::RecyclingList&) override { return static_cast<int>(_postIdList.size()); }
    float GetCellViewSize(engine::RecyclingList&, int dataIndex) override;
    engine::ListCell* GetCellView(engine::RecyclingList& list, int dataIndex, int cellIndex) override;

private:
    static engine::Routine Reply(int32_t postId, bool isWelcome);

    engine::Field<GuildListSimpleView> _myGuildView{this, "_myGuildView"};
    engine::Field<engine::Text> _message{this, "_message"};
    engine::Field<ChatPlayerMsgListView> _playerMsgTemplate1{this,
                                                             "_playerMsgTemplate1"},  // the player's own
        _playerMsgTemplate2{this, "_playerMsgTemplate2"};                             // of others
    engine::Field<ChatSystemMsg1ListView> _systemMsgTemplate1{this, "_systemMsgTemplate1"};
    engine::Field<ChatSystemMsg2ListView> _systemMsgTemplate2{this, "_systemMsgTemplate2"};

    std::vector<int32_t> _postIdList;
    int64_t _leaderVobId = 0;
    bool _isGuildKnown = false;  // false: the guild's data are missing, and only its posts are shown
};

}  // namespace game
