#pragma once

#include <array>
#include <functional>

#include "engine/graphics/Canvas.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/graphics/Text.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Film.h"
#include "engine/motion/Tween.h"
#include "engine/objects/Fields.h"

// Components with which a scene can show more of fever than the count-down and the banners.
namespace game {

// The team sweeps over the screen, between two banners and below a trembling title. The Animator on the
// same object has the state "FeverCutinAnimation".
class ZibuFeverCutinEffect : public engine::Component {
public:
    void Set(const std::array<engine::SpriteRef, 5>& characters, engine::Vec2 spriteScale,
             std::function<void()> onComplete);
    void Complete();  // ends the animation at once

    void Awake() override;

private:
    engine::Field<engine::Object> _skillCutinRect{this, "_skillCutinRect"};
    engine::Field<engine::SpriteRenderer> _topBanner{this, "_topBanner"},
        _bottomBanner{this, "_bottomBanner"};
    engine::Fields<engine::SpriteRenderer> _character{this, "_character"};
    engine::Fields<engine::Object> _letter{this, "_letter"};
    std::function<void()> _onComplete;
    engine::Sequence _mojiShake;
};

// Counts the pieces that fever collects, and down again while the team strikes.
class ZibuFeverPieceCollect : public engine::Component {
public:
    int32_t Collected = 0;

    void BeginCollect();
    void CollectPiece(int32_t pieces);
    void BeginAttack(float seconds);
    void CloseAll();

private:
    engine::Field<engine::Text> _collectedText{this, "_collectedText"}, _attackText{this, "_attackText"};
    engine::Field<engine::Object> _attackObject{this, "_attackObject"};
    engine::Field<engine::CanvasGroup> _attackGroup{this, "_attackGroup"};
    engine::Tween _popTween;
};

// Plays the film of the FilmPlayer on the same object once.
class ZibuFeverVideo : public engine::Component {
public:
    void Play(std::function<void()> onComplete);  // does nothing while the film plays
};

}  // namespace game
