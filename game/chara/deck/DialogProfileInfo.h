#pragma once

#include <cstdint>

#include "engine/controls/Button.h"
#include "engine/graphics/Text.h"
#include "engine/objects/Fields.h"
#include "framework/dialog/DialogBehaviour.h"

namespace game::chara {

// The sums of attack, defence and HP of the player's first deck.
class DialogProfileInfo : public DialogBehaviour {
public:
    void SetPowerParam(int32_t deckId);

    void Init() override;
    void FadeIn(Action onComplete) override;
    void FadeOut(Action onComplete) override;

private:
    engine::Field<engine::Button> _btnOk{this, "_btnOk"};
    // Attack, defence and hit points
    engine::Field<engine::Text> _textValue1{this, "_textValue1"}, _textValue2{this, "_textValue2"},
        _textValue3{this, "_textValue3"};
};

}  // namespace game::chara
