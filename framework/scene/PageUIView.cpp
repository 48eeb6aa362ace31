/*
 * Builds a page from a layout and carries it through opening, covering, uncovering and closing,
 * each a routine that writes state_ as it goes. CreatePage hands the new page to the controller,
 * Start then runs the opening, and later steps come in through Close and SetPause. Each stops
 * older routines first, because state_ and the page's position are shared. Where no routine can
 * run, as under a hidden parent, the end state is set at once, and OnDisable does the same for a
 * routine cut off halfway.
 */
#include "framework/scene/PageUIView.h"

#include <algorithm>

#include "engine/assets/Layout.h"
#include "engine/assets/Scenes.h"
#include "engine/base/Log.h"
#include "engine/motion/Tween.h"
#include "framework/scene/PageController.h"
#include "framework/shared/CommonFunc.h"
#include "framework/shared/Constants.h"

namespace game {

using engine::Ease;
using engine::Object;
using engine::Routine;
using engine::Tweens;

PageUIView* PageUIView::CreatePage(std::string_view layout, Object* parent, bool (*fits)(PageUIView*)) {
    auto* controller = engine::Scenes::Find<PageController>();
    if (!parent && controller) parent = &controller->GetObject();
    if (!controller || !parent) {
        engine::Log::Error("Page \"{0}\": the scene has no page controller", layout);
        return nullptr;
    }
    // States below Open run from StartWait (-1) to OpenBefore (2). A page sliding back in is
    // PauseAnim (7) and doesn't block, nor does an opening page of the same node.
    if (std::ranges::any_of(controller->GetPageList(), [parent](const PageUIView* page) {
            return page->PageState() < State::Open && page->GetParentNode() != parent;
        }))
        return nullptr;
    Object* object = engine::Instantiate(layout, parent);
    if (!object) return nullptr;
    auto* page = object->Get<PageUIView>();
    // fits is the dynamic_cast to T from Create, so the static_cast there is valid for what comes
    // back. A wrong object is destroyed here, before StartPage has been called.
    if (!page || !fits(page)) {
        engine::Log::Error("Page \"{0}\" doesn't carry the component that it is opened as", layout);
        object->Destroy();
        return nullptr;
    }
    object->SetLayer(parent->Layer(), true);
    controller->StartPage(*page);
    return page;
}

void PageUIView::PageBack() {
    if (_pageController) _pageController->PageBack();
}

Object* PageUIView::GetParentNode() const { return GetObject().Parent(); }

void PageUIView::Awake() {
    _pageController = engine::Scenes::Find<PageController>();
    engine::Place& place = GetObject().place;
    // The layout's own anchors are read before they are overwritten. ApplySafeArea puts them back
    // on each call, so a second call doesn't inset an area that is already inset.
    _defPageAnchorMin = place.AnchorMin();
    _defPageAnchorMax = place.AnchorMax();
    if (Constants::IsUseStretchPageUI) {
        place.SetAnchors({0, 0}, {1, 1});
        place.SetOffsets({}, {});
        ApplySafeArea();
    } else {
        place.SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
        place.SetSize(Constants::REF_SIZE);
    }
    OnAwake();
}

void PageUIView::ApplySafeArea() {
    engine::Place& place = GetObject().place;
    place.SetAnchors(_defPageAnchorMin, _defPageAnchorMax);
    CommonFunc::ApplySafeArea(place);
}

// --- Opening ---------------------------------------------------------------------------------------------

void PageUIView::Start() {
    // A page that was closed or covered before its first frame has left StartWait and must not
    // slide in.
    if (state_ == State::StartWait) opening_ = StartRoutine(OpenProcess());
}

Routine PageUIView::OpenProcess() {
    engine::Place& place = GetObject().place;
    place.SetX(PageMoveX);  // it waits beside the screen
    state_ = State::IsReady;
    co_await PreLoadingProcess();
    OnStart();
    // Without a controller there is no background to wait for. The state stays IsReady meanwhile,
    // so the page counts as moving.
    co_await engine::Until([this] { return !_pageController || _pageController->IsReady(GetParentNode()); });
    state_ = State::OpenAnim;
    if (IsUseTransition) {
        co_await engine::Seconds(0.1f);
        co_await OpenAnimationProcess();
        place.SetPosition({0, 0});
    } else {
        place.SetX(0);
    }
    state_ = State::OpenBefore;
    co_await PostLoadingProcess();
    state_ = State::Open;
}

Routine PageUIView::OpenAnimationProcess() {
    GetObject().place.SetX(PageMoveX);
    co_await Tweens::MoveX(GetObject(), 0, PageFadeTime).SetEase(Ease::OutCirc);
}

// --- Closing ---------------------------------------------------------------------------------------------

void PageUIView::Close(bool isPageBack) {
    opening_.Stop();
    pausing_.Stop();
    const Object* parent = GetParentNode();
    if (GetObject().IsActive() && parent && parent->IsActive()) {
        StartRoutine(CloseProcess(isPageBack));
    } else {
        FinishClose();
    }
}

Routine PageUIView::CloseProcess(bool isPageBack) {
    state_ = State::CloseReady;
    co_await PreCloseProcess();
    state_ = State::CloseAnim;
    // Only a step back slides: 0.1 s of delay and 0.4 s of movement. Otherwise the page goes as
    // soon as PreCloseProcess has ended.
    if (IsUseTransition && isPageBack) {
        co_await engine::Seconds(0.1f);
        co_await CloseAnimationProcess();
    }
    FinishClose();
}

Routine PageUIView::CloseAnimationProcess() {
    co_await Tweens::MoveX(GetObject(), PageMoveX, PageFadeTime).SetEase(Ease::OutCirc);
}

void PageUIView::FinishClose() {
    // Both CloseProcess and OnDisable can arrive here. The state is set before the hook, so
    // OnClose runs once even if it hides the page itself.
    if (state_ == State::Close) return;
    state_ = State::Close;
    OnClose();
    GetObject().Destroy();
}

// --- Covered by another page -----------------------------------------------------------------------------

void PageUIView::SetPause(bool isPause, bool isSkipAnimation) {
    // A covered page is inactive, and its routine could not run until it is shown again.
    GetObject().SetActive(true);
    const Object* parent = GetParentNode();
    const bool animated = IsUseTransition && !isSkipAnimation && parent && parent->IsActive();
    covering_ = isPause;
    pausing_.Stop();  // the page may still be sliding
    if (animated) {
        pausing_ = StartRoutine(isPause ? CoverProcess() : UncoverProcess());
    } else if (isPause) {
        // The state is already Pause when the page is hidden, so OnDisable leaves it alone.
        state_ = State::Pause;
        if (IsUseTransition) GetObject().place.SetPosition({PageMoveX, 0});
        GetObject().SetActive(false);
        OnPause(true);
    } else {
        GetObject().place.SetPosition({0, 0});
        state_ = State::Open;
        OnPause(false);
    }
}

Routine PageUIView::CoverProcess() {
    state_ = State::PauseAnim;
    co_await engine::Seconds(0.05f);
    co_await PauseAnimationProcess();
    GetObject().place.SetPosition({-PageMoveX, 0});
    co_await engine::Seconds(0.1f);
    state_ = State::Pause;
    OnPause(true);
    // Hiding comes last because it stops this very routine; OnPause would otherwise not be
    // reached.
    GetObject().SetActive(false);
}

Routine PageUIView::UncoverProcess() {
    state_ = State::PauseAnim;
    co_await engine::Seconds(0.05f);
    co_await ResumeAnimationProcess();
    GetObject().place.SetPosition({0, 0});
    state_ = State::Open;
    OnPause(false);
}

Routine PageUIView::PauseAnimationProcess() {
    co_await Tweens::MoveX(GetObject(), -PageMoveX, PageFadeTime).SetEase(Ease::OutCirc);
}

Routine PageUIView::ResumeAnimationProcess() {
    GetObject().place.SetX(-PageMoveX);
    co_await Tweens::MoveX(GetObject(), 0, PageFadeTime).SetEase(Ease::OutCirc);
}

// Hiding the page stops the routine that opens, closes or pauses it. It then takes the state to which that
// would have led, or others would wait for it for ever.
void PageUIView::OnDisable() {
    if (GetObject().IsDestroyed()) return;
    switch (state_) {
        case State::IsReady:
        case State::OpenAnim:
        case State::OpenBefore:
            state_ = State::Open;
            GetObject().place.SetX(0);
            break;
        case State::CloseReady:
        case State::CloseAnim:
            FinishClose();
            break;
        case State::PauseAnim:
            // covering_ tells which way the slide was going: true ends in Pause at x = -900, false
            // in Open at 0.
            state_ = covering_ ? State::Pause : State::Open;
            GetObject().place.SetPosition({covering_ ? -PageMoveX : 0, 0});
            break;
        default:
            break;
    }
}

}  // namespace game
