#pragma once

#include <array>
#include <functional>
#include <vector>

#include "engine/graphics/Image.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/motion/Tween.h"
#include "engine/objects/Fields.h"
#include "framework/shared/ZibuAttribute.h"

namespace game {

// A banner in an element's colour with a character and shaking letters. It is hidden when its clip ends.
class ZibuSkillCutinEffect : public engine::Component {
public:
    static constexpr float SHAKE_TIME = 0.3f;

    void Set(engine::SpriteRef sprChara, ZibuAttribute attr, engine::Vec2 spriteScale,
             std::function<void()> onComplete);
    void Complete();

    void Awake() override;

private:
    using Sprite = engine::Field<engine::SpriteRenderer>;
    using Letter = engine::Field<engine::Object>;
    engine::Field<engine::Object> _skillCutinRect{this, "_skillCutinRect"};
    Sprite _topBanner{this, "_topBanner"}, _bottomBanner{this, "_bottomBanner"},
        _character{this, "_character"};
    Letter _rectZa{this, "_rectZa"}, _rectBa1{this, "_rectBa1"}, _rectBa2{this, "_rectBa2"},
        _rectBa3{this, "_rectBa3"}, _rectBar{this, "_rectBar"};
    std::function<void()> _onComplete;
    engine::Tween _mojiShake;
};

// The pictures of several members, one after another.
class ZibuSpecialAtkController : public engine::Component {
public:
    static constexpr float ANIME_FADE = 0.35f;

    void SuperAttackAnime(const std::vector<int>& charas);  // by the team's slots
    void EnableAllBanner(bool val);

private:
    engine::Fields<engine::Image> _superAttackBanner{this, "_superAttackBanner"};
    engine::Fields<engine::Image> _superAttackChara{this, "_superAttackChara"};
};

}  // namespace game
