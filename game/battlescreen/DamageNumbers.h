#pragma once

#include <string>
#include <vector>

#include "engine/graphics/MeshEffect.h"
#include "engine/graphics/Text.h"
#include "engine/motion/Tween.h"
#include "engine/objects/Object.h"
#include "framework/shared/Constants.h"
#include "framework/widget/PictureEffects.h"

namespace game {

// How the numbers of damage look.
struct DamageLook {
    static constexpr float DMG_FNT_NORMAL = 20, DMG_FNT_STRONG = 28;
    static constexpr float DMG_CRI_ROT = 10;  // degrees
    static constexpr engine::Vec2 DMG_TEXT_PUNCH_SCALE{1.1f, 1.1f};
    static constexpr engine::Vec2 DMG_TEXT_JUMP_OFFSET{0, 6};  // units of the world
    static constexpr float DMG_TEXT_JUMP_TIME = 1, DMG_TEXT_PAUSE = 0.3f;

    static constexpr engine::Color DMG_COL{1, 0, 0, 1};
    static constexpr engine::Color DMG_CRI_COL{1, 0.9215686f, 0.0156863f, 1};
    static constexpr engine::Color DMG_STRONG_HI{1, 1, 0, 1}, DMG_STRONG_LO{1, 0, 0, 1};
    static constexpr engine::Color DMG_WEAK_HI{0, 0.95f, 0.99f, 1}, DMG_WEAK_LO{0.91f, 0.95f, 0.925f, 1};
    // Outlines, so that the numbers can be read in front of any enemy
    static constexpr engine::Color AroundRed{1, 0.97f, 0.92f, 0.95f}, AroundBright{0.1f, 0.02f, 0.03f, 0.85f};
};

// A number over a fighter, with a word above it or without.
class DamageNumber {
public:
    enum class Word { None, Critical, Strong, Weak };

    explicit DamageNumber(engine::Object& made);

    void SetText(const std::string& text, float fontSize, engine::Color color);
    void SetGradient(engine::Color high, engine::Color low);
    void SetMotion(engine::Tween motion) { motion_ = std::move(motion); }
    void Hide() { object->SetActive(false); }

    engine::Ref<engine::Object> object;
    engine::Ref<engine::Text> text;
    Word word = Word::None;  // above the number; None again when its motion is over

private:
    friend class DamageNumbers;
    engine::Ref<GradientColor> gradient_;
    engine::Ref<engine::Outline> outline_;
    engine::Tween motion_;
};

// The numbers of one fighter. They are made once and used in turn; when all are visible, the oldest is taken.
class DamageNumbers {
public:
    void Make(engine::Object& anchor, int count);
    // The number to use next: in front of the others, in the middle of the anchor, upright and plain.
    DamageNumber& Next();
    // Whether a visible number has this word above it.
    bool Shows(DamageNumber::Word word) const;

private:
    std::vector<DamageNumber> numbers_;
    size_t last_ = 0;
};

}  // namespace game
