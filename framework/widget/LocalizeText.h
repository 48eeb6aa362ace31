#pragma once

#include <string>
#include <string_view>

#include "engine/objects/Fields.h"
#include "framework/util/GameEvent.h"

namespace engine {
class Text;
}

namespace game {

// Shows the text of an id on the text element of the same object, and follows the player's language.
//
//     <Text name="_title" component="LocalizeText" _localizeTextId="Common_btn_ok"/>
class LocalizeText : public engine::Component {
public:
    // An empty id changes nothing.
    void SetTextId(std::string_view textId);
    const std::string& LocalizeTextId() const { return _localizeTextId; }
    // Something that always follows the localized text.
    void SetPostTextString(std::string_view text);
    void Refresh();

    engine::Text* Text();
    void SetText(engine::Text* text);

    void Start() override;
    void OnGameEvent(GameEventType eventType, int64_t param, const GameEventObject& userObj);

private:
    engine::Setting<std::string> _localizeTextId{this, "_localizeTextId"};
    engine::Setting<bool> _isUseNonBreakSpace{this, "_isUseNonBreakSpace"};  // never wraps at its spaces
    engine::Ref<engine::Text> _text;
    std::string _postAddString;
};

}  // namespace game
