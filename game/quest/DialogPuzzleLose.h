#pragma once

#include "engine/controls/Button.h"
#include "engine/graphics/Image.h"
#include "engine/objects/Fields.h"
#include "framework/dialog/DialogBehaviour.h"

namespace game {

// After a lost quest: back to where the player came from, or to the draws for more heroes.
class DialogPuzzleLose : public DialogBehaviour {
public:
    void Init() override;
    bool Close() override { return false; }  // the back key leads nowhere from here

private:
    void GoBack();

    engine::Field<engine::Image> _bgImage{this, "_bgImage"};
    engine::Field<engine::Button> _homeButton{this, "_homeButton"}, _gachaButton{this, "_gachaButton"};
};

}  // namespace game
