#pragma once

#include <functional>

#include "engine/graphics/RawImage.h"
#include "engine/motion/Tween.h"

namespace game {

// Moves the texture inside an image, once or without end.
class RawImageScroller : public engine::Component {
public:
    void SetScroll(float time, engine::Vec2 goal, bool isLoop = false, std::function<void()> onComplete = {});
    void SetEase(engine::Ease ease) { _scrollTween.SetEase(ease); }  // of the pass that is running
    void Stop();                                                     // where it is, without a notice

    void Awake() override { _targetImage = Get<engine::RawImage>(); }

private:
    void Pass(engine::Vec2 goal);

    engine::Ref<engine::RawImage> _targetImage;
    engine::Vec2 _scrollRange;  // of one pass
    float _scrollTime = 0;
    bool _isLoop = false;
    engine::Tween _scrollTween;
    std::function<void()> _onComplete;
};

}  // namespace game
