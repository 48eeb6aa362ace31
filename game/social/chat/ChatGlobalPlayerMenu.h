#pragma once

#include "data/playerdata/SocialComponent.h"
#include "engine/controls/Button.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Routine.h"

namespace game {

// What can be done about whoever wrote a line of the global chat.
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
