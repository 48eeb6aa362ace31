#pragma once

#include "data/playerdata/SocialComponent.h"
#include "engine/controls/Button.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Routine.h"

namespace game {

// The menu for the author of a line in the global chat: opens his profile, blocks him, or reports the line.
class ChatGlobalPlayerMenu : public engine::Component {
public:
    void Display(SocialComponent::ChatLine line, engine::Vec2 worldPosition);
    void Close();

    void Awake() override;

private:
    using Button = engine::Field<engine::Button>;

    engine::Routine BlockPlayer();

    Button _btnProfile{this, "_btnProfile"}, _btnBlock{this, "_btnBlock"}, _btnReport{this, "_btnReport"},
        _btnClose{this, "_btnClose"};  // covers all that lies behind
    engine::Field<engine::Object> _menu{this, "_menu"};
    SocialComponent::ChatLine _data;
};

}  // namespace game
