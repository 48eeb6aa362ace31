#pragma once

#include <functional>

#include "engine/controls/Button.h"
#include "engine/graphics/Text.h"
#include "engine/objects/Fields.h"
#include "framework/util/GameEvent.h"

namespace game {

// Shows how many gems the player has. A tap leads to the page that sells gems.
class GemPossessionBtn : public engine::Component {
public:
    std::function<void()> btnGemAddEvent;

    void Refresh();
    void Awake() override;
    void Start() override;

private:
    engine::Field<engine::Text> _gemNum{this, "_gemNum"};
    engine::Field<engine::Button> _btnGemAdd{this, "_btnGemAdd"};
    float defaultWidth = 0;
};

}  // namespace game
