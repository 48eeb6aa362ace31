#pragma once

#include <cstdint>
#include <string>

#include "engine/graphics/Text.h"
#include "engine/objects/Fields.h"

namespace Msg {
class ChatData;
}

namespace game {

// The last two lines of the channel that the player has read last, the newer one below.
class ChatPreview : public engine::Component {
public:
    static constexpr int CHAT_LINE = 2;

    void UpdateChat();
    void ClearChat(size_t from = 0);  // that line and those below it

private:
    void SetGuildChat(int index, int32_t postId);
    void SetGlobalChat(int index, const Msg::ChatData& line);
    // What a player has written, or without a sender what has happened.
    void ShowLine(int index, const std::string& sender, std::string message, engine::Color color);
    // Beside the sender; a long one ends in "…".
    static void FitMessage(const engine::Object& box, const engine::Text& sender, engine::Text& message);

    engine::Fields<engine::Object> _channelGlobalIcon{this, "Line/Line{0}/Channel-global"},
        _channelGuildIcon{this, "Line/Line{0}/Channel-guild"}, _content{this, "Line/Line{0}/Content"};
    engine::Fields<engine::Text> _chatName{this, "Line/Line{0}/Content/Sender"},
        _chatMsg{this, "Line/Line{0}/Content/Message"};
};

}  // namespace game
