/*
 * Keeps a ring of ready-made numbers for one fighter. Make fills it once, and Next hands them out
 * in turn, each reset to a plain state. The caller then sets text, gradient and motion on the
 * number it got.
 */
#include "game/battlescreen/DamageNumbers.h"

#include <algorithm>

#include "engine/assets/Layout.h"

namespace game {

DamageNumber::DamageNumber(engine::Object& made)
    : object(made),
      text(made.GetBelow<engine::Text>()),
      gradient_(made.GetBelow<GradientColor>()),
      outline_(made.GetBelow<engine::Outline>()) {}

void DamageNumber::SetText(const std::string& shown, float fontSize, engine::Color color) {
    if (!text) return;
    text->SetText(shown);
    text->SetFontSize(fontSize);
    text->SetColor(color);
    const bool isRed = color == DamageLook::DMG_COL;
    if (outline_) outline_->SetColor(isRed ? DamageLook::AroundRed : DamageLook::AroundBright);
}

void DamageNumber::SetGradient(engine::Color high, engine::Color low) {
    if (!gradient_) return;
    gradient_->SetColors(high, low);
    gradient_->SetEnabled(true);
}

void DamageNumbers::Make(engine::Object& anchor, int count) {
    const auto prefab = engine::Layout::Load("battle/DamageText");
    for (int i = 0; prefab && i < count; ++i)
        if (engine::Object* made = prefab->InstantiateInactive(&anchor)) numbers_.emplace_back(*made);
    // Stands on the final number, so that the first call of Next wraps round to index 0.
    last_ = numbers_.size() - 1;
}

DamageNumber& DamageNumbers::Next() {
    // Needs at least one number from Make. With three of them, index 2 is followed by 0, the one
    // used longest ago.
    last_ = (last_ + 1) % numbers_.size();
    DamageNumber& number = numbers_[last_];
    // Stopped before the reset, or the old motion would go on moving the number.
    number.motion_.Kill();
    number.word = DamageNumber::Word::None;
    if (number.gradient_) number.gradient_->SetEnabled(false);
    engine::Object& object = *number.object;
    object.SetLast();
    object.place.SetPosition({});
    object.place.SetRotation(0);
    object.place.SetScale(1);
    object.SetActive(true);
    return number;
}

bool DamageNumbers::Shows(DamageNumber::Word word) const {
    return std::ranges::any_of(numbers_, [word](const DamageNumber& number) { return number.word == word; });
}

}  // namespace game
