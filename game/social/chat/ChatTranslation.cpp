/*
 * Switches a message between its original text and a translation, and TextOf returns the one to
 * show. Turning back takes effect at once, while a translation is requested and stored when the
 * callback runs. Chat lines keep their state in the player's TranslateChatDataList, guild posts in
 * the post itself. Either way ChatDataChanged follows the change, so that listeners read the new
 * text.
 */
#include "game/social/chat/ChatTranslation.h"

#include <algorithm>

#include "data/masterdata/TextMstDataManager.h"
#include "data/protocol/AccountLogin.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/schema/GameData.pb.h"
#include "framework/dialog/CommonDialogs.h"
#include "framework/dialog/DialogManager.h"
#include "game/avatar/SocialUtility.h"
#include "sdk/VobTranslator.h"

namespace game {

// Rows compare their text with this one to decide whether to apply tags, so it has to reach them
// unchanged.
const char* const ChatTranslation::Failed =
    "<color=#FF0080>Fail to translate text.\nTry this by device </color>";

namespace {

void Translate(const std::string& text, std::function<void(const std::string& translation)> onDone) {
    VobTranslator::TranslateText(text, PlayerLanguage().Locale,
                                 [onDone = std::move(onDone)](const std::string& translation) {
                                     // An empty result means failure. The notice is stored like a
                                     // translation, so the next tap brings the original back. This
                                     // runs before the event, whose listeners would otherwise
                                     // still get the old text.
                                     onDone(translation.empty() ? ChatTranslation::Failed : translation);
                                     GameEvent::Trigger(GameEventType::ChatDataChanged);
                                 });
}

}  // namespace

void ChatTranslation::Turn(const SocialComponent::ChatLine& line) {
    // Adds an entry for a line that has none yet, which is why TextOf checks IsTranslated as well
    // as the entry's existence.
    SocialComponent::TranslateData& shown = Social().TranslateChatDataList[line];
    if (shown.IsTranslated) {
        // The translated text stays in the entry, but the next turn asks the translator again.
        shown.IsTranslated = false;
        GameEvent::Trigger(GameEventType::ChatDataChanged);
        return;
    }
    const auto* waiting =
        DialogManager::Instance()->OpenDialog<DialogLoading>(DialogType::Loading, [](auto& dialog) {
            dialog.SetIsVisibleBg(false);
            // Ends the wait if no translation comes. One that arrives later is still stored.
            dialog.After(AccountLogin::Timeout,
                         [&dialog] { DialogManager::Instance()->CloseDialog(dialog.Id); });
        });
    // Keeps the dialog's id, not its pointer, because the timeout may have closed the dialog by
    // then. The id is -1 if none was opened.
    Translate(line->message(), [line, id = waiting ? waiting->Id : -1](const std::string& translation) {
        DialogManager::Instance()->CloseDialog(id);
        const Player* player = PlayerManager::Player();
        // The line may have left the list during the wait, and an entry for it would then be of no
        // use.
        if (player && std::ranges::count(player->SocialAttr->ChatDataList, line) > 0)
            player->SocialAttr->TranslateChatDataList[line] = {true, translation};
    });
}

void ChatTranslation::Turn(const std::shared_ptr<GuildPostShadowEx>& post) {
    if (post->IsTranslatedMessage) {
        post->IsTranslatedMessage = false;
        GameEvent::Trigger(GameEventType::ChatDataChanged);
        return;
    }
    // The captured shared pointer keeps the post alive until the callback has written to it.
    Translate(post->SParam_Str, [post](const std::string& translation) {
        post->IsTranslatedMessage = true;
        post->TranslatedMessage = translation;
    });
}

std::string ChatTranslation::TextOf(const SocialComponent::ChatLine& line) {
    const auto& translations = Social().TranslateChatDataList;
    // Uses find, because operator[] would add an entry for every line that is merely displayed.
    const auto known = translations.find(line);
    return known != translations.end() && known->second.IsTranslated ? known->second.TranslatedMessage
                                                                     : line->message();
}

std::string ChatTranslation::TextOf(const GuildPostShadowEx& post) {
    return post.IsTranslatedMessage ? post.TranslatedMessage : post.SParam_Str;
}

}  // namespace game
