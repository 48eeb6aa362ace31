#pragma once

#include <string>

#include "engine/controls/Button.h"
#include "engine/objects/Fields.h"
#include "framework/shared/InputManager.h"

namespace game {

// The developers' menus over the running game, one at a time:
//
//     hexhaven --scene DebugMenus
class DebugManager : public engine::Component {
public:
    void Start() override;

    void LaunchDebugMenu(const std::string& layout);  // closes the menu when it is open already
    void CloseDebugMenu();

private:
    engine::Routine Begin();

    engine::Field<engine::Object> _ways{this, "_ways"}, _place{this, "_place"};
    engine::Field<engine::Button> _btnPuzzle{this, "_btnPuzzle"}, _btnEnhance{this, "_btnEnhance"},
        _btnPvp{this, "_btnPvp"};
    engine::Ref<engine::Object> menu_;
    std::string layout_;  // of the menu that is open
    InputLock touches_;   // blocks touches on the game below the menu
};

}  // namespace game
