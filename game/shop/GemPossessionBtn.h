#pragma once

#include <functional>

#include "engine/Button.h"
#include "engine/Fields.h"
#include "engine/Text.h"
#include "framework/GameEvent.h"

namespace game {

// How many gems the player has, and the way to more.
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
