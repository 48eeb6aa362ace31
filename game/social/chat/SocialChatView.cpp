/*
 * Runs the chat page with its global and guild tabs, the input field and the sending of lines.
 * OnSetup picks the tab from the channel seen last and starts SetupProcess, which waits for the
 * view to be in place, prepares both pages and sets _isReady; until then refreshes and game events
 * are ignored. A line goes from the field through Submit and SendChatMessage to Send, and a later
 * ChatDataChanged event refreshes the page. _chatContent decides which page is shown and where a
 * line is sent.
 */
#include "game/social/chat/SocialChatView.h"

#include "data/masterdata/PlayerMstDataManager.h"
#include "data/playerdata/BaseAttrComponent.h"
#include "data/protocol/AskServer.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/schema/GameFunction.pb.h"
#include "data/protocol/schema/SocialFunction.pb.h"
#include "engine/graphics/Image.h"
#include "engine/system/System.h"
#include "framework/dialog/CommonDialogs.h"
#include "framework/dialog/DialogManager.h"
#include "framework/dialog/MessageBox.h"
#include "framework/shared/CommonFunc.h"
#include "framework/shared/StringExtension.h"
#include "framework/util/CoroutineBehaviour.h"
#include "framework/widget/ButtonExtension.h"
#include "game/avatar/SocialDefine.h"
#include "game/avatar/SocialUtility.h"
#include "game/social/SceneSocial.h"
#include "game/sound/SoundIds.h"

namespace game {

using engine::Routine;

// The two pages have different types, so one side is cast to their common base to give the
// conditional a single type.
ChatContentView& SocialChatView::Content() const {
    return _chatContent == ChatContent::Guild ? static_cast<ChatContentView&>(*_guildChatContent)
                                              : *_globalChatContent;
}

void SocialChatView::OnSetup(std::optional<Category>) {
    SocialComponent& social = Social();
    // BindLocks has to run in any case, as it also sets up the locks, so it stands first in the
    // condition. If guilds aren't open to the player, a remembered guild channel is replaced by 0
    // before the tab is chosen from it.
    if (!BindLocks() && social.LastSawChatChannel == SocialDefine::GuildChatChannel)
        social.LastSawChatChannel = 0;
    BindInput();
    BindDelayedTap(*_btnSetting, UiSound::Play_ui_select_c,
                   [] { DialogManager::Instance()->CreateDialog(DialogType::SocialChatBlock); });
    _chatContent = social.LastSawChatChannel == SocialDefine::GuildChatChannel ? ChatContent::Guild
                                                                               : ChatContent::Global;
    _mainChannelTabGroup->ChangeActiveButton(_mainChannelTabList[static_cast<int>(_chatContent)]);
    SceneSocial::Current()->StartRoutine(SetupProcess());  // goes on even if the player leaves this view
}

bool SocialChatView::BindLocks() {
    const auto& rules = GameRules();
    // Needs both the release switch and the level: with a GuildReleaseLevel of 5, a player of
    // level 5 gets in and one of level 4 doesn't.
    const bool isGuildOpen =
        rules.IsReleaseGuild && PlayerManager::Player()->BaseAttr->BaseData.Level >= rules.GuildReleaseLevel;
    _btnGuildLock->GetObject().SetActive(!isGuildOpen);
    _btnLockGlobalChat->GetObject().SetActive(!rules.IsReleaseGlobalChat);
    _mainChannelTabList[0]->SetInteractable(rules.IsReleaseGlobalChat);
    BindDelayedTap(*_btnLockGlobalChat, SoundEventType::Play_ui_error, [](engine::Button& button) {
        DialogHeaderPopup::TellAt(button.GetObject(), Localize("Coming_Soon"), true, true);
    });
    BindDelayedTap(*_btnGuildLock, SoundEventType::Play_ui_error, [&rules](engine::Button& button) {
        DialogHeaderPopup::TellAt(button.GetObject(),
                                  Localize("Social_common_text_14", rules.GuildReleaseLevel), true);
    });
    return isGuildOpen;
}

void SocialChatView::BindInput() {
    const auto showCanSend = [this](const std::string& text) {
        _iconInput->GetObject().Get<engine::Image>()->SetAlpha(text.empty() ? 0.5f : 1);
    };
    _inputChat->SetPlaceholder(Localize("Chat_hint"));
    showCanSend("");
    _inputChat->onChange.Add(*this, showCanSend);
    _inputChat->onEndEdit.Add(*this, [this](const std::string&) { OnInputEndEdit(); });
    BindDelayedTap(*_iconInput, [this] { Submit(_inputChat->GetText()); });
}

Routine SocialChatView::SetupProcess() {
    std::vector<engine::CanvasGroup*> groups;
    for (engine::Component* page :
         std::initializer_list<engine::Component*>{_globalChatContent.Get(), _guildChatContent.Get()}) {
        // Both pages are active but transparent during the wait, so nothing half-ready is seen;
        // ChangeMainChannelCategory switches the other one off at the end.
        page->GetObject().SetActive(true);
        groups.push_back(&page->GetObject().GetOrAdd<engine::CanvasGroup>());
        groups.back()->SetAlpha(0);
    }
    while (IsMoving() || !GetObject().IsActive()) co_await engine::NextFrame();
    _globalChatContent->StartReady();
    const SceneSocial& scene = *SceneSocial::Current();
    _guildChatContent->StartReady(scene.GuildInfo, scene.GuildMemberList);
    for (engine::CanvasGroup* group : groups) group->SetAlpha(1);
    const auto retryGuild = [this] {
        if (_chatContent == ChatContent::Guild) SceneSocial::Current()->RetryMissingGuild();
    };
    for (const ChatContent content : {ChatContent::Global, ChatContent::Guild})
        ButtonExtension::OnValueChangedExt(
            *_mainChannelTabList[static_cast<int>(content)],
            [this, content, retryGuild](engine::Toggle& tab) {
                // The handler may also run for the tab that is switched off, so only the one that
                // is on acts. The category changes before retryGuild, which tests the new
                // _chatContent.
                if (!tab.IsOn() || !_isReady || _chatContent == content) return;
                ChangeMainChannelCategory(content);
                retryGuild();
            },
            UiSound::Play_ui_select_c);
    _mainChannelTabGroup->onTapAgain.Add(*this, [retryGuild](engine::Toggle&) { retryGuild(); });
    // Called directly, since the tab handler ignores the content that is already chosen. It hides
    // the other page, sets the channel and shows the first lines.
    ChangeMainChannelCategory(_chatContent);
    _isReady = true;
}

void SocialChatView::ChangeMainChannelCategory(ChatContent content) {
    _chatContent = content;
    const bool isGuild = content == ChatContent::Guild;
    _globalChatContent->GetObject().SetActive(!isGuild);
    _guildChatContent->GetObject().SetActive(isGuild);
    Social().ChangeChatDefaultChannel(isGuild ? SocialDefine::GuildChatChannel
                                              : _globalChatContent->GetGlobalChatChannel());
    ShowNewest();
}

void SocialChatView::ShowNewest() {
    if (_chatContent == ChatContent::Global) return _globalChatContent->Refresh();
    const SceneSocial& scene = *SceneSocial::Current();
    _guildChatContent->SetData(scene.GuildInfo, scene.GuildMemberList);
}

// --- Writing ---------------------------------------------------------------------------------------------

void SocialChatView::Update() {
    const engine::Platform platform = engine::System::CurrentPlatform();
    const bool hasTouchKeyboard = platform == engine::Platform::Android || platform == engine::Platform::IOS;
    // _isInputChatFocus lets the animation start once for each focus, and OnInputEndEdit clears
    // it. Without a touch keyboard it stays false, so neither animation plays.
    if (!hasTouchKeyboard || _isInputChatFocus || !_inputChat->IsFocused()) return;
    _isInputChatFocus = true;
    Content().PlayScrollHeightAnim(true);
}

// Sends the text when the player has finished it. After a tap elsewhere it stays in the field.
void SocialChatView::OnInputEndEdit() {
    if (std::exchange(_isInputChatFocus, false)) Content().PlayScrollHeightAnim(false);
    if (_inputChat->Keyboard() == engine::KeyboardStatus::Done) Submit(_inputChat->GetText());
}

void SocialChatView::Submit(const std::string& message) {
    if (message.empty()) return;
    // The input lock is taken now and held by the callback for the 0.2 seconds; the callback frees
    // it first, before a message box may open. The shared_ptr lets the callback be copied together
    // with its lock. The content is read after the wait, and if the player has no guild, that is
    // with an id below 1, the text stays in the field.
    CoroutineBehaviour::CallWaitForTime(
        0.2f, Guard([this, message, lock = std::make_shared<InputLock>(InputLock::What::Ui)]() mutable {
            lock.reset();
            if (_chatContent == ChatContent::Guild && Social().GuildData.GuildId < 1)
                return ShowMessage("CharacterScreen_text_37", "Social_chat_text_12");
            SendChatMessage(message);
            _inputChat->SetText("");
        }));
}

void SocialChatView::SendChatMessage(const std::string& message) {
    std::string sent = message;
    // The length has to lie between 1 and ChatMessageByteMax. A forbidden word doesn't stop the
    // line: the whole text is replaced by HiddenChatMessage and still sent.
    switch (CommonFunc::CheckInputMessageTextState(message, false, 1, SocialDefine::ChatMessageByteMax)) {
        case CommonFunc::TextInputState::InvalidLength:
            return ShowMessage("Social_text_14");
        case CommonFunc::TextInputState::NgWord:
            sent = SocialDefine::HiddenChatMessage;
            break;
        case CommonFunc::TextInputState::Ok:
            break;
    }
    if (_chatContent == ChatContent::Guild) {
        StartRoutine(Send<Msg::SendGuildMessageReq, Msg::SendGuildMessageAns>(std::move(sent)));
    } else {
        StartRoutine(Send<Msg::SendGlobalChatMessageReq, Msg::SendGlobalChatMessageAns>(std::move(sent)));
    }
}

// The text is taken by value, so it lives in the coroutine and not with the caller. After a
// successful global send the flag makes the next ChatDataChanged scroll to the newest line; a
// guild line leaves the flag alone.
template <class Request, class Answer>
Routine SocialChatView::Send(std::string message) {
    const bool isGlobal = std::is_same_v<Request, Msg::SendGlobalChatMessageReq>;
    Request data;
    data.set_message(std::move(message));
    if (co_await AskServer<Answer>(data) && isGlobal) _isNeedReloadChat = true;
}

// --- What changes ----------------------------------------------------------------------------------------

void SocialChatView::Refresh(bool) {
    if (_isReady) ShowNewest();
}

void SocialChatView::OnGameEvent(GameEventType type, int64_t, const GameEventObject&) {
    if (!_isReady) return;
    if (type == GameEventType::ChatDataChanged) {
        // The exchange uses the flag up, so one refresh after an own line goes to position 0, and
        // the following ones pass no position.
        const bool showsNewest = std::exchange(_isNeedReloadChat, false);
        Content().RefreshChat(showsNewest ? std::optional<float>(0) : std::nullopt);
    } else if (type == GameEventType::SocialPlayerDataChanged) {
        Refresh(false);
    }
}

}  // namespace game
