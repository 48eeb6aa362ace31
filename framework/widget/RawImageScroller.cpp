/*
 * Slides the visible part of a texture to a goal with a tween, keeping the part's size. The end of
 * each pass either starts the next one or calls the completion handler.
 */
#include "framework/widget/RawImageScroller.h"

namespace game {

using engine::Vec2;

void RawImageScroller::SetScroll(float time, Vec2 goal, bool isLoop, std::function<void()> onComplete) {
    _scrollTween.Kill();
    _scrollTime = time;
    // Measured once, so that every pass of a loop is equally long: from 0.25 to 1.25 the range is
    // 1, and the next goal is 2.25.
    _scrollRange = goal - _targetImage->Part().Min();
    _isLoop = isLoop;
    _onComplete = std::move(onComplete);
    Pass(goal);
}

void RawImageScroller::Pass(Vec2 goal) {
    engine::RawImage& image = *_targetImage;
    _scrollTween = engine::Tweens::To(
        image, [&image] { return image.Part().Min(); },
        [&image](Vec2 at) {
            image.SetPart({at.x, at.y, image.Part().width, image.Part().height});
        },
        goal, _scrollTime);
    _scrollTween.BindTo(*this).OnComplete([this] {
        if (_isLoop) {
            Pass(_targetImage->Part().Min() + _scrollRange);
        } else if (const auto onComplete = _onComplete) {
            // Called through a copy, because the handler may call SetScroll, which replaces
            // _onComplete while it runs.
            onComplete();
        }
    });
}

void RawImageScroller::Stop() {
    _isLoop = false;
    _scrollTween.Kill();
}

}  // namespace game
