#pragma once

#include "engine/controls/InputField.h"
#include "engine/graphics/Canvas.h"
#include "framework/widget/ButtonExtension.h"
#include "framework/widget/CustomToggleGroup.h"
#include "game/social/SocialView.h"
#include "game/social/chat/ChatContentGlobalView.h"
#include "game/social/chat/ChatContentGuildView.h"

namespace game {

// The half with the chats. The player's own lines appear when the server sends them back.
class SocialChatView : public SocialView {
public:
    enum class ChatContent : int32_t { Global = 0, Guild = 1 };

    SocialChatView() : SocialView("_btnSocial", UiSound::Play_ui_cancel, UiSound::Play_ui_select_c) {}

    void ChangeMainChannelCategory(ChatContent content);
    void SendChatMessage(const std::string& message);

    void Refresh(bool isForceUpdate) override;
    void OnGameEvent(GameEventType type, int64_t param, const GameEventObject& object) override;
    void Update() override;

protected:
    void OnSetup(std::optional<Category> category) override;

private:
    bool BindLocks();  // returns whether guilds are open to the player
    void BindInput();
    engine::Routine SetupProcess();
    void ShowNewest();  // shows the newest lines, and the guild's present data
    void OnInputEndEdit();
    void Submit(const std::string& message);
    template <class Request, class Answer>
    engine::Routine Send(std::string message);
    ChatContentView& Content() const;

    engine::Field<ChatContentGlobalView> _globalChatContent{this, "_globalChatContent"};
    engine::Field<ChatContentGuildView> _guildChatContent{this, "_guildChatContent"};
    engine::Field<CustomToggleGroup> _mainChannelTabGroup{this, "_mainChannelTabGroup"};
    engine::Fields<engine::Toggle> _mainChannelTabList{this, "_mainChannelTabList"};
    engine::Field<engine::Button> _btnSetting{this, "_btnSetting"},
        _btnLockGlobalChat{this, "_btnLockGlobalChat"}, _btnGuildLock{this, "_btnGuildLock"},
        _iconInput{this, "_iconInput"};
    engine::Field<engine::InputField> _inputChat{this, "_inputChat"};

    ChatContent _chatContent = ChatContent::Global;
    bool _isReady = false;
    // The player has written something: the next push scrolls to the newest line.
    bool _isNeedReloadChat = false;
    bool _isInputChatFocus = false;
};

}  // namespace game
