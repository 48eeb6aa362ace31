/*
 * Fills a row from a chat line or a guild post, and measures how high such a row must be. Both
 * setters pack their data into a Message for Show, and _chatData records the kind: it is null for
 * a post, which OnTranslate relies on. Measuring runs through the same SetMessage as display, so
 * the height fits the text shown, but it overwrites the text of the cell it is called on.
 */
#include "game/social/chat/ChatPlayerMsgListView.h"

#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/schema/GameData.pb.h"
#include "engine/base/Format.h"
#include "framework/shared/StringExtension.h"
#include "framework/widget/ButtonExtension.h"
#include "game/avatar/SocialUtility.h"
#include "game/social/chat/ChatTranslation.h"

namespace game {

void ChatPlayerMsgListView::Awake() {
    BindDelayedTap(*_btn, [this] { OnPlayerMenu(*this); });
    if (_btnTranslate) BindDelayedTap(*_btnTranslate, [this] { OnTranslate(); });
}

void ChatPlayerMsgListView::SetChatData(SocialComponent::ChatLine line) {
    _chatData = std::move(line);
    // The player's own lines don't open the menu.
    _btn->SetInteractable(_chatData->vobid() != PlayerManager::Player()->VobId);
    // The argument was moved from above, so everything is read from _chatData.
    Show({_chatData->vobid(), _chatData->icon_data(), _chatData->sending_time(), _chatData->is_vip(),
          _chatData->name(), ChatTranslation::TextOf(_chatData)});
}

void ChatPlayerMsgListView::SetPostData(int32_t postId, int64_t leaderVobId) {
    // Without this, a row that held a chat line before would translate that line instead of the
    // post.
    _chatData = nullptr;
    _postId = postId;
    _btn->SetInteractable(false);
    const auto post = Social().GetGuildPostData(postId);
    if (_btnTranslate) _btnTranslate->GetObject().SetActive(post != nullptr);
    if (!post) return;
    Show({post->PosterVobid, post->PosterIconData, post->PostTime, post->PosterIsVip, post->PosterName_Str,
          ChatTranslation::TextOf(*post)});
    const bool isLeader = post->PosterVobid == leaderVobId;
    _messageBg->SetSprite(SocialUtility::GetChatFrame(isLeader));
    // Both colors are set explicitly, because a reused row may still be white from a post of the
    // leader.
    for (const Text* text : {&_name, &_time, &_message})
        (*text)->SetColor(isLeader ? engine::Color::White() : engine::Color::Black());
}

void ChatPlayerMsgListView::Show(const Message& message) {
    _iconPlayer->SetData(AvatarIconData(message.IconData));
    _iconPlayer->SetIsVisibleExtraIcon(message.IsVip);
    _name->SetText(message.VobId == PlayerManager::Player()->VobId ? Localize("Social_chat_text_16")
                                                                   : message.Name);
    _time->SetText(SocialUtility::GetElapsedTimeFormat(message.Time));
    _playerId->SetText(engine::Format("ID:{0}", message.VobId));
    SetMessage(message.Text);
}

// Markup in players' messages isn't applied.
void ChatPlayerMsgListView::SetMessage(const std::string& text) {
    // Only the failure notice has its tags applied. A player who types <b>hi</b> sees the tags as
    // text. The flag is set either way, so a reused row doesn't keep the old mode.
    _message->SetRichText(text == ChatTranslation::Failed);
    _message->SetText(text);
}

float ChatPlayerMsgListView::CalcChatHeight(const SocialComponent::ChatLine& line) {
    return HeightOf(ChatTranslation::TextOf(line));
}

float ChatPlayerMsgListView::CalcPostHeight(int32_t postId) {
    const auto post = Social().GetGuildPostData(postId);
    // A missing post is measured as empty text, so its row still has room for the header and
    // margins.
    return HeightOf(post ? ChatTranslation::TextOf(*post) : "");
}

float ChatPlayerMsgListView::HeightOf(const std::string& text) {
    constexpr float Margins = 40;
    SetMessage(text);
    // A header of 30 and a text of 50 give 30 + 50 + 40 = 120.
    return _headerTr->place.Size().y + _message->PreferredHeight() + Margins;
}

void ChatPlayerMsgListView::OnTranslate() {
    if (_chatData) return ChatTranslation::Turn(_chatData);
    // Looked up at the time of the tap, since the post may have gone since the row was filled.
    if (const auto post = Social().GetGuildPostData(_postId)) ChatTranslation::Turn(post);
}

}  // namespace game
