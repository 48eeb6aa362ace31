#pragma once

#include "engine/Engine.h"
#include "engine/controls/Button.h"
#include "engine/objects/Fields.h"
#include "framework/widget/ButtonExtension.h"

namespace game {

// The last notice after the server has ended the session. Its button quits the game.
class ForceLogoutConfirm : public engine::Component {
public:
    void Awake() override {
        BindTap(*_okButton, UiSound::None, [] { engine::Engine::Quit(); });
    }

private:
    engine::Field<engine::Button> _okButton{this, "_okButton"};
};

}  // namespace game
