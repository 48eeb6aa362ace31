#pragma once

#include "engine/controls/Button.h"
#include "engine/graphics/Text.h"
#include "engine/objects/Fields.h"
#include "framework/dialog/DialogBehaviour.h"

namespace game {

// Says why the opponent can't be fought now, and offers another one for some rice.
class DialogPvpReroll : public DialogBehaviour {
public:
    void Set(std::string_view content, int32_t cost, Action reroll);
    void Init() override;

private:
    engine::Field<engine::Text> _content{this, "_content"}, _cost{this, "_cost"};
    engine::Field<engine::Button> _onClose{this, "_onClose"}, _onReroll{this, "_onReroll"};
    Action _rerollAction;
};

// Shows how much elixir the player has received for a winning streak.
class DialogPvpGetElixir : public DialogBehaviour {
public:
    void Set(std::string_view content) { _content->SetText(std::string(content)); }
    void Init() override;

private:
    engine::Field<engine::Text> _content{this, "_content"};
    engine::Field<engine::Button> _okButton{this, "_okButton"}, _bgButton{this, "_bgButton"};
};

}  // namespace game
