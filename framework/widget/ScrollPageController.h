#pragma once

#include <array>
#include <functional>

#include "engine/controls/Button.h"
#include "engine/controls/EventSystem.h"
#include "engine/objects/Fields.h"

namespace game {

// A long row or column of pages in three containers: the one that leaves the view is moved to the other end
// and filled with the page that may come next. Its content has exactly three children in a horizontal or
// vertical group, one page size apart.
class ScrollPageController : public engine::Component, public engine::PointerHandler {
public:
    static constexpr int PageVisibleCount = 3;
    static constexpr float PageMoveDuration = 0.2f;  // seconds

    std::function<void(int page)> OnPageChanged;                             // a move has settled
    std::function<void(int page, engine::Object& container)> OnPreparePage;  // fill this container
    std::function<void()> OnBeforePageChange;
    std::function<void(int direction)> OnPageMoveDirection;        // -1 to the next, 1 to the previous page
    std::function<void(const engine::PointerEvent&)> ClickAction;  // a tap that was no swipe

    void InitPages(int pageCount, bool loop = false);
    void OnPageNext(bool isInstant = false);
    void OnPagePrev(bool isInstant = false);
    void MoveToNext() { OnPageNext(true); }
    void MoveToPrev() { OnPagePrev(true); }

    // The number of pages.
    int ActualPage() const { return _pageActualCount; }
    void SetActualPage(int count) { _pageActualCount = count; }
    int CurrentPage() const { return _currentPage; }
    bool IsMoving() const { return isMoving_; }
    engine::Object& Content() const { return *_scrollContent; }

    engine::Object* GetPrevContainer() const { return &Content().Child(0); }
    engine::Object* GetCurrContainer() const { return &Content().Child(1); }
    engine::Object* GetNextContainer() const { return &Content().Child(2); }
    // Where a page stands now; -1 when it has no container. Only in rows that don't loop.
    int PageToIndex(int page) const;
    engine::Object* GetPageContainer(int page) const;
    int LoopPageClamp(int page) const;

    void EnableNextButton(bool isOn);
    void EnablePrevButton(bool isOn);
    void CancelDrag() { _isDragging = false; }

    void Awake() override;
    void OnPointerDown(const engine::PointerEvent& event) override;
    void OnPointerUp(const engine::PointerEvent& event) override;
    void OnDisable() override { CancelDrag(); }  // a hidden object gets no OnPointerUp

private:
    // Which container is moved when the move has ended.
    enum class RemoveType { NONE = 0, HEAD = 1, TAIL = 2 };

    void Prepare(int page, engine::Object& container);
    void Move(int direction, bool isInstant);
    void Settle();

    engine::Field<engine::Object> _scrollContent{this, "_scrollContent"};
    engine::Field<engine::Button> _prevButton{this, "_prevButton", engine::Optional},
        _nextButton{this, "_nextButton", engine::Optional};
    engine::Setting<float> _pageSize{this, "_pageSize", 640.f};
    std::array<engine::Ref<engine::Object>, PageVisibleCount> _pageRects;  // as they were at the beginning
    bool _isHorizontal = true, _pageLoop = false, isMoving_ = false, _isDragging = false;
    int _pageActualCount = 0, _currentPage = 0;
    RemoveType _removeType = RemoveType::NONE;
    engine::Vec2 _startPos, firstPosition_;
};

}  // namespace game
