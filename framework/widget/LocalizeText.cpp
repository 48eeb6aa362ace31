/*
 * Looks up the text of an id and puts it on a text element. A change of language and a new
 * appended string both lead through Refresh to SetTextId, which remembers the id so that it can be
 * looked up again. The element is fetched at its first use, unless SetText has given one.
 */
#include "framework/widget/LocalizeText.h"

#include "engine/graphics/Text.h"
#include "framework/shared/StringExtension.h"

namespace game {
namespace {

std::string KeepTogether(std::string text) {
    // The search goes on from the replaced place and still ends, as a no-break space doesn't match
    // a plain one.
    for (size_t at = 0; (at = text.find(' ', at)) != text.npos;) text.replace(at, 1, "\u00a0");
    return text;
}

}  // namespace

void LocalizeText::Start() {
    GameEvent::OnEvent(*this, [this](GameEventType eventType, int64_t param, const GameEventObject& userObj) {
        OnGameEvent(eventType, param, userObj);
    });
    Refresh();
}

void LocalizeText::OnGameEvent(GameEventType eventType, int64_t, const GameEventObject&) {
    if (eventType == GameEventType::LocalizeLanguageChanged) Refresh();
}

engine::Text* LocalizeText::Text() {
    if (!_text) _text = Get<engine::Text>();
    return _text.Get();
}

void LocalizeText::SetText(engine::Text* text) { _text = text; }

void LocalizeText::SetTextId(std::string_view textId) {
    if (textId.empty()) return;
    _localizeTextId = std::string(textId);
    std::string text = Localize(textId);
    // Done before _postAddString is added, so the appended part can still wrap at its spaces.
    if (_isUseNonBreakSpace) text = KeepTogether(std::move(text));
    // Plain texts may come in place of ids, with line breaks of their own.
    text = StringExtension::BreakLines(std::move(text)) + _postAddString;
    if (engine::Text* shown = Text()) shown->SetText(std::move(text));
}

void LocalizeText::SetPostTextString(std::string_view text) {
    _postAddString = text;
    // Without an id this shows nothing yet; the string is kept for the next SetTextId.
    Refresh();
}

// Passes a copy, because SetTextId assigns to the very setting that the view would point into.
void LocalizeText::Refresh() { SetTextId(std::string(LocalizeTextId())); }

}  // namespace game
