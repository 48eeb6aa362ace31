/*
 * Connects a recycling list to the component that feeds it, and hides the moments in which the
 * list is being built. Start makes the component the list's source, and Refresh redraws the cells
 * through OnRefresh. RefreshList reloads any list in a routine that first waits behind zero alpha
 * and then, if asked, lets the cells appear one by one through PlayCellAnimation.
 */
#include "framework/widget/RecycleListView.h"

#include <memory>

#include "engine/graphics/Canvas.h"
#include "engine/motion/Animator.h"
#include "engine/objects/Object.h"
#include "framework/shared/GameHooks.h"
#include "framework/shared/InputManager.h"

namespace game {

using engine::CanvasGroup;
using engine::ListCell;
using engine::RecyclingList;

namespace {

// Hides an object until the end of the scope, however that ends.
class Hidden {
public:
    explicit Hidden(engine::Object& object) : group_(&object.GetOrAdd<CanvasGroup>()) { group_->SetAlpha(0); }
    ~Hidden() {
        // The group may be gone by the time the scope ends, as a routine's scope can last for
        // several frames.
        if (group_) group_->SetAlpha(1);
    }
    // A copy would show the object again at its own end, while the original still means to hide
    // it.
    Hidden(const Hidden&) = delete;
    Hidden& operator=(const Hidden&) = delete;

private:
    engine::Ref<CanvasGroup> group_;
};

}  // namespace

void RecycleListView::Start() {
    // Added before the source is set, so that cells created by SetSource are reported too.
    _scroller->onCellCreated.Add(
        Guard([this](RecyclingList& list, ListCell& cell) { CellViewInstantiated(list, cell); }));
    _scroller->SetSource(this);
    OnStart();
}

void RecycleListView::Refresh() {
    if (!GameHooks::Get().IsLoggedIn()) return;
    // Set before OnRefresh, so that overrides already find IsReady true.
    _isReady = true;
    OnRefresh();
}

void RecycleListView::OnRefresh() { _scroller->RefreshActiveCellViews(); }

void RecycleScrollerExtension::RefreshList(RecyclingList& list, bool isUseAnimation, float scrollRate) {
    list.ReloadData(scrollRate);
    if (!list.GetObject().IsActive()) return;  // nobody would see it being built
    list.StartRoutine([&list, isUseAnimation]() -> engine::Routine {
        {
            // The inner scope ends the hiding before the cells are animated; otherwise they would
            // slide in unseen.
            const Hidden whileItIsBuilt(list.GetObject());
            co_await engine::Frames(2);
        }
        if (!isUseAnimation) co_return;
        // Lives in the routine, so it holds until the last animation is over.
        const InputLock lock(InputLock::What::Ui);
        float delay = 0;
        for (int i = list.StartDataIndex(); i >= 0 && i <= list.EndDataIndex(); ++i) {
            ListCell* cell = list.CellAt(i);
            if (!cell) continue;
            RecycleScrollerCellViewExtension::PlayCellAnimation(*cell, "In", delay);
            // Only cells that exist add to the delay, so three of them start at 0, 0.04 and 0.08
            // seconds, without a gap for a missing one.
            delay += ListAnimInterval;
        }
        constexpr float LastCell = 0.35f;  // seconds that its animation takes
        // After five cells the delay is 0.2, which makes a wait of 0.55 seconds; the last cell
        // starts at 0.16 and is done at 0.51.
        co_await engine::Seconds(delay + LastCell);
    });
}

void RecycleScrollerCellViewExtension::PlayCellAnimation(ListCell& cell, const std::string& name,
                                                         float delay) {
    CanvasGroup& group = cell.GetObject().GetOrAdd<CanvasGroup>();
    group.SetAlpha(0);
    // The name is captured by value, since the caller's string may be a temporary that is gone
    // when the delay ends.
    cell.After(delay, [&cell, &group, name] {
        // Done even without an animator, so such a cell simply appears after its delay.
        group.SetAlpha(1);
        if (auto* animator = cell.Get<engine::Animator>()) {
            animator->SetCulling(engine::Animator::Culling::Always);
            animator->Play(name);
        }
    });
}

}  // namespace game
