/*
 * Holds a scroll view to whole pages on the axes that snap. Refresh, ScrollTo and the end of a
 * drag set _targetPosition, and Update starts a glide when the view is away from it. isDragging_
 * and isScrolling_ keep the player and the glide from moving the view at the same time. Positions
 * run from 0 to 1 over all pages, so Refresh has to follow a change in the number of pages.
 */
#include "framework/widget/SnapScrollRect.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Clock.h"

namespace game {

using engine::Vec2;

namespace {

constexpr float GlideTime = 0.27f;  // seconds

// Interpolates the direction and the length of two vectors separately.
Vec2 Swing(Vec2 from, Vec2 to, float part) {
    part = std::clamp(part, 0.f, 1.f);
    const float a = from.Length(), b = to.Length();
    // A vector without length has no direction to turn from or to.
    if (a == 0 || b == 0) return engine::Lerp(from, to, part);
    // The signed angle from one to the other, the shorter way round. Halfway from (1, 0) to (0, 1)
    // the result points at 45 degrees and still has length 1, where a straight line would cut the
    // corner.
    const float turn = std::atan2(from.x * to.y - from.y * to.x, from.x * to.x + from.y * to.y);
    const float angle = std::atan2(from.y, from.x) + turn * part;
    return Vec2{std::cos(angle), std::sin(angle)} * engine::Lerp(a, b, part);
}

// A drag by at least `weight` of a page leads to the next page.
int PageAfterDrag(int index, int pages, float position, float perPage, float weight) {
    // A single page has no step to divide by.
    if (perPage == 0) return index;
    // With 5 pages a step is 0.25, so at page 1 a position of 0.35 is 0.4 pages away. However long
    // the drag, it leads one page on at most.
    const float away = position / perPage - static_cast<float>(index);
    if (away >= weight) return std::min(index + 1, pages - 1);
    if (away <= -weight) return std::max(index - 1, 0);
    return index;
}

}  // namespace

// An axis whose content fits into the view can't move, whatever its position says.
bool SnapScrollRect::IsMoving() const {
    const Vec2 away = Position() - _targetPosition, room = Room();
    return Vec2{room.x > 0 ? away.x : 0, room.y > 0 ? away.y : 0}.Length() >= 1e-5f;
}

void SnapScrollRect::Refresh() {
    // The first page is at 0 and the last at 1, so 5 pages are four steps of 0.25 apart.
    const auto step = [](int pages) { return pages > 1 ? 1 / static_cast<float>(pages - 1) : 0; };
    perPage_ = {step(HPageNum), step(VPageNum)};
    _targetPosition = GetSnapPosition();
}

Vec2 SnapScrollRect::GetSnapPosition() const {
    // An axis that doesn't snap keeps its present position and so asks for no movement.
    Vec2 position = Position();
    if (Snaps(0)) position.x = perPage_.x * static_cast<float>(HIndex);
    if (Snaps(1)) position.y = perPage_.y * static_cast<float>(VIndex);
    return position;
}

void SnapScrollRect::ScrollTo(int indexH, int indexV, bool isAnim) {
    // The end of the drag sets its own target and would override this one.
    if (isDragging_) return;
    HIndex = indexH;
    VIndex = indexV;
    _targetPosition = GetSnapPosition();
    // Update starts the glide as soon as none is running.
    if (isAnim) return;
    _moveTween.Kill();
    // Cleared by hand, as the killed tween can't be relied on to do it.
    isScrolling_ = false;
    Stop();
    SetPosition(_targetPosition);
}

void SnapScrollRect::SetIsEnabled(bool isEnabled) {
    SetEnabled(isEnabled);
    ForceResetPosition = true;
    // Called directly, so the view stands at its target now and not in the next frame; a drag or
    // glide under way is dropped.
    Update();
}

void SnapScrollRect::Update() {
    if (ForceResetPosition) {
        ForceResetPosition = false;
        _moveTween.Kill();
        Stop();
        SetPosition(_targetPosition);
        isScrolling_ = isDragging_ = false;
        return;
    }
    if (isScrolling_ || isDragging_ || !IsMoving()) return;
    isScrolling_ = true;
    // The first step is taken in this frame, and the tween does the rest. Swing limits the part to
    // 1, so a long frame can't overshoot.
    SetPosition(Swing(Position(), _targetPosition, Smoothness * engine::Clock::Delta()));
    const Vec2 position = Position();
    // An axis that doesn't snap stays where the player left it.
    if (!Snaps(0)) _targetPosition.x = position.x;
    if (!Snaps(1)) _targetPosition.y = position.y;
    _moveTween = engine::Tweens::Scroll(*this, _targetPosition, GlideTime)
                     .SetEase(engine::Ease::OutCubic)
                     .OnComplete([this] {
                         // Cleared before the event, so that its handlers find the view at rest
                         // and open to drags.
                         isScrolling_ = false;
                         OnScrollEvent();
                     });
}

bool SnapScrollRect::TakesDrag(const engine::PointerEvent& event) {
    return !isScrolling_ && ScrollView::TakesDrag(event);
}

void SnapScrollRect::OnBeginDrag(const engine::PointerEvent& event) {
    // A drag refused here leaves isDragging_ false, so its later movements and its end are ignored
    // as well.
    if (isScrolling_) return;
    ScrollView::OnBeginDrag(event);
    isDragging_ = true;
    OnDragStartEvent(HIndex, VIndex);
}

void SnapScrollRect::OnDrag(const engine::PointerEvent& event) {
    if (isDragging_ && !isScrolling_) ScrollView::OnDrag(event);
}

void SnapScrollRect::OnEndDrag(const engine::PointerEvent& event) {
    if (!isDragging_) return;
    ScrollView::OnEndDrag(event);
    // Cleared before OnDragEndEvent, because ScrollTo does nothing during a drag and a handler may
    // want to call it.
    isDragging_ = false;
    const Vec2 position = Position();
    // The index is still that of the page where the drag began, so the way is measured from there.
    if (Snaps(0)) HIndex = PageAfterDrag(HIndex, HPageNum, position.x, perPage_.x, ScrollWeight);
    if (Snaps(1)) VIndex = PageAfterDrag(VIndex, VPageNum, position.y, perPage_.y, ScrollWeight);
    _targetPosition = GetSnapPosition();
    OnDragEndEvent(HIndex, VIndex);
}

// A hidden view gets no OnEndDrag.
void SnapScrollRect::OnDisable() {
    // Left set, it would keep ScrollTo and the glide in Update blocked after the view is shown
    // again.
    isDragging_ = false;
    ScrollView::OnDisable();
}

}  // namespace game
