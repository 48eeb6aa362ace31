/*
 * Fills the preview from the end of either the guild's posts or the global chat, depending on the
 * channel last seen. UpdateChat collects entries from the newest backwards, writes them in reverse
 * so that the older one is on top, and hides the lines left over. Both kinds of entry end in
 * ShowLine, which sets the texts and then has FitMessage cut the message to the room beside the
 * sender.
 */
#include "game/home/ChatPreview.h"

#include <algorithm>
#include <vector>

#include "data/playerdata/SocialComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/schema/GameData.pb.h"
#include "engine/base/Format.h"
#include "engine/base/Utf8.h"
#include "framework/shared/StringExtension.h"
#include "game/avatar/SocialUtility.h"

namespace game {

// UpdateChat passes the number of lines it filled: 1 hides only the second line, and 2 hides
// nothing.
void ChatPreview::ClearChat(size_t from) {
    for (int i = static_cast<int>(from); i < CHAT_LINE; ++i) {
        _channelGlobalIcon[i]->SetActive(false);
        _channelGuildIcon[i]->SetActive(false);
        _chatName[i]->GetObject().SetActive(false);
        _chatMsg[i]->GetObject().SetActive(false);
    }
}

void ChatPreview::UpdateChat() {
    const Player* player = PlayerManager::Player();
    if (!player) return ClearChat();
    SocialComponent& social = *player->SocialAttr;
    if (social.LastSawChatChannel == SocialDefine::GuildChatChannel) {
        std::vector<int32_t> newest;
        const auto& posts = social.GuildPostList.AllData();
        // Posts that aren't shown in chat take up no place, so the walk goes on to older ones
        // until the lines are full or the posts run out.
        for (auto post = posts.rbegin(); post != posts.rend() && newest.size() < CHAT_LINE; ++post)
            if (SocialUtility::IsShownInChat((*post)->PostType)) newest.push_back((*post)->PostId);
        for (size_t i = 0; i < newest.size(); ++i)
            SetGuildChat(static_cast<int>(i), newest[newest.size() - 1 - i]);
        return ClearChat(newest.size());
    }
    // Gathered once before the walk, which then compares each sender with it.
    std::vector<int64_t> blocked;
    for (const int64_t id : social.GetBlockPlayerIdList()) blocked.push_back(id);
    std::vector<SocialComponent::ChatLine> newest;
    const auto& lines = social.GetChatDisplayList();
    // A message of a blocked player is passed over, and an older one takes its place.
    for (auto line = lines.rbegin(); line != lines.rend() && newest.size() < CHAT_LINE; ++line)
        if (std::ranges::count(blocked, (*line)->vobid()) == 0) newest.push_back(*line);
    for (size_t i = 0; i < newest.size(); ++i)
        SetGlobalChat(static_cast<int>(i), *newest[newest.size() - 1 - i]);
    ClearChat(newest.size());
}

void ChatPreview::SetGlobalChat(int index, const Msg::ChatData& line) {
    _channelGlobalIcon[index]->SetActive(true);
    _channelGuildIcon[index]->SetActive(false);
    ShowLine(index, line.name(), line.message(), engine::Color::White());
}

void ChatPreview::SetGuildChat(int index, int32_t postId) {
    const auto post = PlayerManager::Player()->SocialAttr->GetGuildPostData(postId);
    if (!post) return;
    _channelGlobalIcon[index]->SetActive(false);
    _channelGuildIcon[index]->SetActive(true);
    if (post->PostType == Msg::ChatMessage)
        return ShowLine(index, post->PosterName_Str, post->SParam_Str, engine::Color::White());
    // Any type but ChatMessage is a notice. Its text and color come from the table, and the empty
    // sender hides the name.
    const int32_t type = post->PostType;
    const ChatSystemMessage notice = SocialDefine::ChatSystemMsgList[static_cast<Msg::PostType>(type)];
    ShowLine(index, {}, Localize(notice.TextId, post->TargetName_Str), notice.Color);
}

void ChatPreview::ShowLine(int index, const std::string& sender, std::string message, engine::Color color) {
    engine::Text &name = *_chatName[index], &text = *_chatMsg[index];
    // Has to be set before FitMessage, which counts the sender's width only while the name is
    // active.
    name.GetObject().SetActive(!sender.empty());
    name.SetText(sender.empty() ? "" : engine::Format("[{0}]", sender));
    text.GetObject().SetActive(true);
    // Each character is replaced singly, so "\r\n" becomes two spaces. The message is a copy,
    // which leaves the stored chat line as it was.
    std::ranges::replace_if(
        message, [](char c) { return c == '\n' || c == '\r'; }, ' ');  // one line
    text.SetText(message);
    text.SetColor(color);
    FitMessage(*_content[index], name, text);
}

void ChatPreview::FitMessage(const engine::Object& box, const engine::Text& sender, engine::Text& message) {
    constexpr float Gap = 3, Height = 30;
    // In a box 200 wide, a sender of 57 makes the message start at 60 and leaves it 140. Without a
    // sender it starts at 3.
    const float before = (sender.GetObject().IsActiveSelf() ? sender.PreferredWidth() : 0) + Gap;
    const float width = std::max(box.place.Size().x - before, 0.0f);
    engine::Place& place = message.GetObject().place;
    place.SetSize({width, Height});
    place.SetPosition({before, 0});

    // Holds the text without the "…", so that repeated cuts don't pile up dots.
    std::string text = message.GetText();
    for (float needs; !text.empty() && (needs = message.PreferredWidth()) > width;) {
        // Cuts in proportion to the excess: 40 bytes that need 280 where 140 are free become 20.
        // Taking off at least one byte each time makes the loop end; if nothing fits, only "…"
        // remains.
        size_t fitting =
            std::min(static_cast<size_t>(static_cast<float>(text.size()) * width / needs), text.size() - 1);
        // Never within a character.
        while (fitting > 0 && engine::IsContinuationByte(text[fitting])) --fitting;
        text.resize(fitting);
        message.SetText(text + "…");
    }
}

}  // namespace game
