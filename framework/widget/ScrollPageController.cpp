/*
 * Turns pages by sliding the content one page size and then moving a container from one end of the
 * three to the other. OnPageNext and OnPagePrev choose that container and have it filled, Move
 * slides the content, and Settle reorders the children, puts the content back and reports the
 * page. _removeType carries the choice from the first step to the last, and isMoving_ refuses
 * further turns in between. Awake has to come before InitPages, which needs the containers it
 * collects.
 */
#include "framework/widget/ScrollPageController.h"

#include <cmath>

#include "engine/controls/LayoutGroups.h"
#include "engine/motion/Tween.h"
#include "engine/system/System.h"
#include "framework/widget/ButtonExtension.h"

namespace game {

using engine::Object;
using engine::Vec2;

void ScrollPageController::Awake() {
    if (_nextButton) BindTap(*_nextButton, UiSound::Play_ui_select_c, [this] { OnPageNext(); });
    if (_prevButton) BindTap(*_prevButton, UiSound::Play_ui_select_d, [this] { OnPagePrev(); });
    // These references keep the first order while the children change places. In a row that
    // doesn't loop, page n therefore always belongs to container n % 3.
    for (int i = 0; i < PageVisibleCount && i < Content().ChildCount(); ++i)
        _pageRects[i] = &Content().Child(i);
    _isHorizontal = Content().Get<engine::HorizontalGroup>() != nullptr;
    // Taken before anything has moved, as each InitPages returns the content to it.
    firstPosition_ = Content().place.Position();
}

void ScrollPageController::InitPages(int pageCount, bool loop) {
    _isDragging = isMoving_ = false;
    _pageLoop = loop && pageCount > 1;
    _pageActualCount = pageCount;
    _currentPage = 0;
    // An earlier row may still be moving, and may have left the containers in another order, and the content
    // in another place.
    _removeType = RemoveType::NONE;
    engine::Tweens::KillOf(Content());
    Content().place.SetPosition(firstPosition_);
    // Moving each one to the end in turn restores the first order.
    for (const auto& container : _pageRects) container->SetLast();
    EnableNextButton(pageCount > 1);
    EnablePrevButton(_pageLoop);
    if (_pageLoop) {
        Prepare(0, *_pageRects[0]);
        Prepare(1, *_pageRects[1]);
        // The page before the first goes into the last container, which Settle then moves to the
        // front. With 5 pages the children hold 4, 0 and 1, and page 0 is in the middle. Settle
        // also reports page 0, which a row that doesn't loop doesn't do here.
        Prepare(pageCount - 1, *_pageRects[2]);
        _removeType = RemoveType::TAIL;
        Settle();
        return;
    }
    for (int page = 0; page < PageVisibleCount && page < pageCount; ++page) Prepare(page, *_pageRects[page]);
}

void ScrollPageController::Prepare(int page, Object& container) {
    if (OnPreparePage) OnPreparePage(page, container);
}

void ScrollPageController::OnPageNext(bool isInstant) {
    if (isMoving_) return;
    // There is no further page, but Settle still turns off the button and reports the current page
    // again.
    if (!_pageLoop && _currentPage >= _pageActualCount - 1) return Settle();
    EnablePrevButton(true);
    if (_pageLoop) {
        _removeType = RemoveType::HEAD;
        // The next page already stands in the third container; this fills the one after it in
        // advance. From page 4 of 5 that is page 1.
        Prepare((_currentPage + 2) % _pageActualCount, *GetPrevContainer());
    } else if (_currentPage > 0 && _currentPage < _pageActualCount - 2) {
        // Near the ends no container moves, since the three already hold every page that is
        // needed. Between them, going from page 2 to 3 of 6 puts page 4 into container 1, which
        // held page 1.
        _removeType = RemoveType::HEAD;
        Prepare(_currentPage + 2, *_pageRects[(_currentPage + 2) % PageVisibleCount]);
    }
    _currentPage = LoopPageClamp(_currentPage + 1);
    Move(-1, isInstant);
}

void ScrollPageController::OnPagePrev(bool isInstant) {
    if (isMoving_) return;
    if (!_pageLoop && _currentPage <= 0) return Settle();
    EnableNextButton(true);
    if (_pageLoop) {
        _removeType = RemoveType::TAIL;
        // The mirror of OnPageNext: from page 0 of 5 the last container gets page 3, as page 4 is
        // already in the first.
        Prepare(LoopPageClamp(_currentPage - 2), *GetNextContainer());
    } else if (_currentPage > 1 && _currentPage < _pageActualCount - 1) {
        _removeType = RemoveType::TAIL;
        // Going from page 3 to 2 of 6 puts page 1 into container 1, which held page 4.
        Prepare(_currentPage - 2, *_pageRects[(_currentPage - 2) % PageVisibleCount]);
    }
    _currentPage = LoopPageClamp(_currentPage - 1);
    Move(1, isInstant);
}

void ScrollPageController::Move(int direction, bool isInstant) {
    // _currentPage is already the new page when these two handlers run, though nothing has moved
    // yet.
    if (OnBeforePageChange) OnBeforePageChange();
    if (OnPageMoveDirection) OnPageMoveDirection(direction);
    isMoving_ = true;
    const float way = _pageSize * static_cast<float>(direction);
    // The next page lies to the right or below, so the content moves towards smaller x or larger
    // y.
    const Vec2 to = Content().place.Position() + (_isHorizontal ? Vec2{way, 0} : Vec2{0, -way});
    if (isInstant) {
        Content().place.SetPosition(to);
        Settle();
    } else {
        engine::Tweens::Move(Content(), to, PageMoveDuration).BindTo(*this).OnComplete([this] { Settle(); });
    }
}

void ScrollPageController::Settle() {
    if (_removeType != RemoveType::NONE) {
        if (_removeType == RemoveType::HEAD) {
            // With the first child at the end, the others move up by one page in the group. The
            // content is set back by the same amount at once, from -1280 to -640 with pages of
            // 640, so the picture doesn't jump.
            GetPrevContainer()->SetLast();
        } else {
            GetNextContainer()->SetFirst();
        }
        // The middle one is in view.
        if (_isHorizontal) {
            Content().place.SetX(-_pageSize);
        } else {
            Content().place.SetY(_pageSize);
        }
        _removeType = RemoveType::NONE;
    }
    // Cleared before OnPageChanged, so that its handler can turn the page again.
    _isDragging = isMoving_ = false;
    // Buttons are only turned off here; a turn in the other direction turns them on again.
    if (!_pageLoop) {
        if (_currentPage >= _pageActualCount - 1) EnableNextButton(false);
        if (_currentPage <= 0) EnablePrevButton(false);
    }
    if (OnPageChanged) OnPageChanged(_currentPage);
}

int ScrollPageController::PageToIndex(int page) const {
    const int offset = page - _currentPage;
    // In a loop a page may stand in two containers, so there is no single answer.
    if (_pageLoop || std::abs(offset) > 2) return -1;
    // The current page is the first child at the start of the row, the last at its end and the
    // middle one elsewhere. In a row of 6, page 2 has index 2 while page 0 is current, and index 0
    // while page 3 is.
    if (_currentPage == 0) return offset >= 0 ? offset : -1;
    if (_currentPage == _pageActualCount - 1) return offset <= 0 ? offset + 2 : -1;
    return std::abs(offset) <= 1 ? offset + 1 : -1;
}

Object* ScrollPageController::GetPageContainer(int page) const {
    const int index = PageToIndex(page);
    return index < 0 ? nullptr : &Content().Child(index);
}

int ScrollPageController::LoopPageClamp(int page) const {
    if (!_pageLoop) return page;
    // Corrects at most one round below zero, which is enough for steps of one or two pages: of 5
    // pages, -2 becomes 3 and 6 becomes 1.
    return page < 0 ? page + _pageActualCount : page % _pageActualCount;
}

void ScrollPageController::EnableNextButton(bool isOn) {
    if (_nextButton) _nextButton->SetInteractable(isOn);
}
void ScrollPageController::EnablePrevButton(bool isOn) {
    if (_prevButton) _prevButton->SetInteractable(isOn);
}

void ScrollPageController::OnPointerDown(const engine::PointerEvent& event) {
    // A second finger doesn't replace the point where the first one went down.
    if (_isDragging) return;
    _isDragging = true;
    _startPos = event.position;
}

void ScrollPageController::OnPointerUp(const engine::PointerEvent& event) {
    // After CancelDrag or a finished move the release counts neither as a tap nor as a swipe.
    if (!std::exchange(_isDragging, false)) return;
    const Vec2 delta = _startPos - event.position, screen = engine::System::ScreenSize();
    const float along = _isHorizontal ? delta.x : delta.y, across = _isHorizontal ? delta.y : delta.x;
    // On a screen 1280 wide, up to 32 along a row is still a tap. A longer way that goes more
    // across than along does nothing.
    if (std::abs(along) <= (_isHorizontal ? screen.x / 40 : screen.y / 20)) {
        if (ClickAction) ClickAction(event);
    } else if (std::abs(along) > std::abs(across)) {
        // A drag to the left or up shows the next page.
        if ((along > 0) == _isHorizontal) {
            OnPageNext();
        } else {
            OnPagePrev();
        }
    }
}

}  // namespace game
