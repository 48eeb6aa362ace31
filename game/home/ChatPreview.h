#pragma once

#include <cstdint>
#include <string>

#include "engine/graphics/Text.h"
#include "engine/objects/Fields.h"

namespace Msg {
class ChatData;
}

namespace game {

// The newest two lines of the chat channel that the player read last. The newer one is below.
class ChatPreview : public engine::Component {
public:
    static constexpr int CHAT_LINE = 2;

    void UpdateChat();
    void ClearChat(size_t from = 0);  // hides that line and those below it

private:
    void SetGuildChat(int index, int32_t postId);
    void SetGlobalChat(int index, const Msg::ChatData& line);
    // Shows a player's message. Notices of the guild have no sender.
    void ShowLine(int index, const std::string& sender, std::string message, engine::Color color);
    // Places the message beside the sender, and shortens it with "…" until it fits.
    static void FitMessage(const engine::Object& box, const engine::Text& sender, engine::Text& message);

    engine::Fields<engine::Object> _channelGlobalIcon{this, "Line/Line{0}/Channel-global"},
        _channelGuildIcon{this, "Line/Line{0}/Channel-guild"}, _content{this, "Line/Line{0}/Content"};
    engine::Fields<engine::Text> _chatName{this, "Line/Line{0}/Content/Sender"},
        _chatMsg{this, "Line/Line{0}/Content/Message"};
};

}  // namespace game
