#pragma once

#include "engine/controls/Button.h"
#include "engine/graphics/Graphic.h"
#include "engine/objects/Fields.h"
#include "game/story/RendlEngine.h"

namespace game {

// The buttons beside a story's texts: one skips the story, the other turns its pages automatically.
class RendlWindowController : public engine::Component {
public:
    void OnTapSkipButton();
    void OnTapAutoButton();

    void Start() override;

private:
    void ShowAuto();

    engine::Field<RendlEngine> engine{this, "engine"};
    engine::Field<engine::Graphic> _btnAuto{this, "_btnAuto"};
};

}  // namespace game
