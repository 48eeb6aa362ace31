/*
 * Draws the combo as one or two digit pictures and the attack bonus as text; the entrance
 * animation starts at exactly 2, so higher counts change the digits without restarting it.
 */
#include "game/battlescreen/ComboCounter.h"

#include <algorithm>

#include "data/masterdata/PlayerMstDataManager.h"
#include "engine/base/Format.h"
#include "engine/render/Sprite.h"

using engine::Format;

namespace game {

void ComboCounter::ShowCombo(int32_t combo) {
    if (combo < 0 && _comboDigit->IsActiveSelf()) _combo->Play("FadeAnimation");
    if (combo < 2) return;

    const std::string digits = std::to_string(std::min(combo, Most));
    const auto show = [](engine::Image& image, char digit) {
        image.SetSprite(
            engine::LoadSprite(Format("AtlasUI/puzzle_combo/bg_img_commboNumber{0}", digit - '0')));
        image.SetNativeSize();
    };
    show(*_comboDigit0, digits.front());
    show(*_comboDigit1, digits.back());
    // For 7, front and back are the same digit, so the second picture is hidden.
    _comboDigit1->GetObject().SetActive(digits.size() > 1);
    const float coefficient = GameRules().ComboCoefficient;
    // Uses the combo before the cap: with a coefficient of 0.1, combo 3 gives ATTACKx1.2.
    _comboValue->SetText(Format("ATTACKx{0:0.0}", 1 + coefficient * static_cast<float>(combo - 1)));
    if (combo == 2) _combo->Play("ComboAnimation");
}

}  // namespace game
