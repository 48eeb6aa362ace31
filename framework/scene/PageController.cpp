/*
 * Keeps a stack of open pages for each parent object and runs the transitions between them.
 * StartPage records the new page as the latest and starts OpenProcess, which brings up the node's
 * background, pauses the page below and later hides it. PageBack takes the top page off its stack,
 * and BackProcess closes it and resumes the one below. These routines span many frames in which
 * pages can be destroyed, so they hold Refs and look nodes and backgrounds up again after a wait.
 */
#include "framework/scene/PageController.h"

#include <algorithm>

#include "engine/assets/Layout.h"
#include "engine/assets/Scenes.h"
#include "engine/base/Log.h"
#include "framework/scene/PageUIView.h"
#include "framework/shared/CommonFunc.h"
#include "framework/shared/Constants.h"
#include "framework/shared/InputManager.h"

namespace game {

using engine::Object;
using engine::Ref;
using engine::Routine;
using engine::Until;
using State = PageUIView::State;

namespace {

// Conditions to wait for. Each is also true when the page is destroyed, hidden, already past that state, or
// won't reach it, so that no wait lasts for ever.
bool HasOpened(const Ref<PageUIView>& page) {
    // Relies on the order of State: a page that has gone on from Open to pausing or closing counts
    // as opened too.
    return !page || !page->GetObject().IsActive() || page->PageState() >= State::Open;
}
bool IsCovered(const Ref<PageUIView>& page) {
    return !page || !page->GetObject().IsActive() || !page->IsToBeCovered() ||
           page->PageState() == State::Pause ||
           (page->PageState() >= State::CloseReady && page->PageState() <= State::Close);
}
bool IsUncovered(const Ref<PageUIView>& page) {
    return !page || !page->GetObject().IsActive() || page->PageState() != State::PauseAnim;
}
bool IsClosing(const Ref<PageUIView>& page) {
    // True as soon as the closing animation has begun, so BackProcess resumes the page below while
    // this one is still leaving.
    return !page || !page->GetObject().IsActive() || page->PageState() == State::CloseAnim ||
           page->PageState() == State::Close;
}

}  // namespace

void PageController::Start() {
    GameEvent::OnEvent(*this, [this](GameEventType type, int64_t param, const GameEventObject& object) {
        CommingGameEvent(type, param, object);
    });
}

void PageController::CommingGameEvent(GameEventType type, int64_t param, const GameEventObject& object) {
    // A page that is moving misses the event. The list is a copy, so a page that a handler opens
    // doesn't get this event either.
    for (PageUIView* page : GetStablePageList()) page->PassedGameEvent(type, param, object);
}

// --- Opening ---------------------------------------------------------------------------------------------

void PageController::StartPage(PageUIView& page) {
    Prune();
    const Ref<PageUIView> previous = _latestPage;
    _latestPage = page;
    page.GetObject().SetActive(true);
    page.SetPrevPage(previous.Get());
    Node* node = FindNode(page.GetParentNode());
    if (!node) node = &_pageList.emplace_back(Node{page.GetParentNode(), {}});
    // Looks at the stack before OpenProcess adds the new page, so an empty one means that this is
    // the node's first.
    if (node->pages.empty()) GameEvent::Trigger(GameEventType::PageViewStart, page.IsUseTransition ? 1 : 0);
    StartRoutine(OpenProcess(page, previous));
}

Routine PageController::OpenProcess(Ref<PageUIView> page, Ref<PageUIView> previous) {
    // Held until the routine ends, through its waits and early returns.
    const InputLock lock(InputLock::What::Ui);
    const Ref<Object> parent = page->GetParentNode();
    if (Node* node = FindNode(parent.Get())) node->pages.push_back(page);

    if (BgData* bg = FindBg(parent.Get()); bg && !bg->PagePrefabPath.empty() && !bg->BgView) {
        const Ref<PageBgView> view = PageBgView::Create(bg->PagePrefabPath, parent.Get());
        // Creating the view can run code that adds backgrounds and so moves the entries of
        // _bgList. The pointer from before must not be used after it.
        bg = FindBg(parent.Get());
        bg->BgView = view;
        if (!view) {
            bg->PagePrefabPath.clear();  // the pages open without it
        } else {
            view->opening_ = StartRoutine(view->OpenProcess());
            co_await Until([view] { return !view || view->IsReady(); });
        }
    }
    co_await engine::NextFrame();
    // A page may close by itself while it opens. Then the one below stays, or comes back.
    const auto isLeaving = [page] {
        return !page || (page->PageState() >= State::CloseReady && page->PageState() <= State::Close);
    };
    if (previous && !isLeaving()) {
        previous->SetPause(true, !page || !page->IsUseTransition);
        co_await Until([previous] { return IsCovered(previous); });
    }
    if (page && page->IsUseTransition) co_await Until([page] { return HasOpened(page); });
    // A page that leaves early must not hide the ones below. If PageBack is closing it,
    // BackProcess resumes the page below. If it closed by itself, that is done here, provided the
    // page below has reached Pause.
    if (isLeaving()) {
        const bool goesBack = page && _closingPage == page;  // which uncovers the one below
        if (previous && previous->PageState() == State::Pause && !goesBack) previous->SetPause(false, true);
        co_return;
    }
    // Another page may have opened over this one meanwhile.
    if (Node* node = FindNode(parent.Get())) {
        // Hides what lies under this page and nothing above it. With A, B and C in the stack, the
        // routine of B hides A, stops at B and leaves C alone.
        for (const Ref<PageUIView>& below : node->pages) {
            if (below == page) break;
            if (below) below->GetObject().SetActive(false);
        }
    }
}

// --- Going back ------------------------------------------------------------------------------------------

void PageController::RemovePage(PageUIView& page) {
    if (Node* node = FindNode(page.GetParentNode())) std::erase(node->pages, Ref<PageUIView>(page));
    Prune();
    // The top of the page's own node wins over what _latestPage held. If the node is empty, the
    // value from PageBack or Prune stays.
    if (const Node* node = FindNode(page.GetParentNode()); node && !node->pages.empty())
        _latestPage = node->pages.back();
    if (!IsOpenPage()) GameEvent::Trigger(GameEventType::PageViewEnd, page.IsUseTransition ? 1 : 0);
}

void PageController::PageBack() {
    Prune();
    if (!_latestPage) return;
    if (_latestPage->PageState() == State::Pause && !IsExistProcessingPageUI()) {
        // The page above has closed by itself.
        return _latestPage->SetPause(false, !_latestPage->IsUseTransition);
    }
    // Going back is ignored while the latest page isn't fully open, for instance during its
    // transition.
    if (_latestPage->PageState() != State::Open) return;
    const Node* node = FindNode(_latestPage->GetParentNode());
    if (!node || node->pages.empty()) return;
    const Ref<PageUIView> closing = node->pages.back();
    // Keeps IsExistProcessingPageUI true and tells OpenProcess that BackProcess will uncover the
    // page below. It isn't reset here; the reference becomes empty when the page is destroyed.
    _closingPage = closing;
    // Set before RemovePage, which replaces it if the node still has pages. With an empty node it
    // stays, and so going back can lead to a page of another node.
    _latestPage = closing->PrevPage();
    RemovePage(*closing);
    StartRoutine(BackProcess(closing, _latestPage));
}

Routine PageController::BackProcess(Ref<PageUIView> closing, Ref<PageUIView> resuming) {
    const Ref<Object> parent = closing->GetParentNode();
    closing->Close(true);
    co_await Until([closing] { return IsClosing(closing); });

    const InputLock lock(InputLock::What::Ui);
    const Node* node = FindNode(parent.Get());
    if (BgData* bg = FindBg(parent.Get()); bg && bg->BgView && (!node || node->pages.empty())) {
        // The next page of this node gets a new background.
        PageBgView& view = *std::exchange(bg->BgView, {});
        view.closing_ = StartRoutine(view.CloseProcess());
    }
    if (resuming) {
        resuming->SetPause(false, !resuming->IsUseTransition);
        co_await Until([resuming] { return IsUncovered(resuming); });
    }
}

void PageController::CloseAllPages(Object* parentNode) {
    Prune();
    std::vector<Ref<PageUIView>> closing;
    for (Node& node : _pageList) {
        if (parentNode && node.parent != parentNode) continue;
        // Top page first: a stack of A, B and C is closed as C, B, A. The stacks are emptied
        // before the first Close, so code that runs during the closing no longer finds these pages
        // there.
        closing.insert(closing.end(), node.pages.rbegin(), node.pages.rend());
        node.pages.clear();
    }
    if (parentNode) {
        for (const Node& node : _pageList) {
            if (node.pages.empty()) continue;
            _latestPage = node.pages.back();
            break;
        }
    } else {
        _pageList.clear();
        _latestPage = nullptr;
    }
    for (const Ref<PageUIView>& page : closing)
        if (page) page->Close(false);
}

// --- The open pages --------------------------------------------------------------------------------------

bool PageController::IsOpenPage() const { return !GetPageList().empty(); }

std::vector<PageUIView*> PageController::GetPageList(const Object* parentNode) const {
    std::vector<PageUIView*> pages;
    for (const Node& node : _pageList) {
        if (parentNode && node.parent != parentNode) continue;
        for (const Ref<PageUIView>& page : node.pages)
            if (page) pages.push_back(page.Get());
    }
    return pages;
}

std::vector<PageUIView*> PageController::GetStablePageList() const {
    std::vector<PageUIView*> pages = GetPageList();
    std::erase_if(pages, [](const PageUIView* page) { return page->IsMoving(); });
    return pages;
}

bool PageController::IsExistProcessingPageUI() const {
    // The page going back has already left the lists, so it has to be checked separately.
    if (_closingPage) return true;
    const auto pages = GetPageList();
    return std::any_of(pages.begin(), pages.end(), [](const PageUIView* page) { return page->IsMoving(); });
}

void PageController::SetBgData(Object& parentNode, std::string layout) {
    // The first layout given for a node wins and later ones are ignored. Nothing is loaded yet;
    // OpenProcess does that when a page opens.
    if (!FindBg(&parentNode)) _bgList.push_back({parentNode, std::move(layout), {}});
}

PageBgView* PageController::GetBgView(Object* parentNode) const {
    const BgData* bg = FindBg(parentNode ? parentNode : &GetObject());
    return bg ? bg->BgView.Get() : nullptr;
}

bool PageController::IsReady(const Object* node) const {
    const BgData* bg = FindBg(node);
    // A node without a background is ready, and so is one whose background couldn't be made, since
    // OpenProcess clears its path.
    return !bg || bg->PagePrefabPath.empty() || (bg->BgView && bg->BgView->IsReady());
}

void PageController::Prune() {
    for (Node& node : _pageList) std::erase_if(node.pages, [](const auto& page) { return !page; });
    // Empty stacks stay as long as their parent lives, so code that walks _pageList must expect
    // them.
    std::erase_if(_pageList, [](const Node& node) { return !node.parent; });
    std::erase_if(_bgList, [](const BgData& bg) { return !bg.parent; });
    if (!_latestPage) {
        for (const Node& node : _pageList)
            if (!node.pages.empty()) _latestPage = node.pages.back();
    }
}

PageController::Node* PageController::FindNode(const Object* parent) {
    for (Node& node : _pageList)
        if (node.parent == parent) return &node;
    return nullptr;
}

PageController::BgData* PageController::FindBg(const Object* parent) {
    for (BgData& bg : _bgList)
        if (bg.parent == parent) return &bg;
    return nullptr;
}

// --- Background ------------------------------------------------------------------------------------------

PageBgView* PageBgView::Create(std::string_view layout, Object* parentNode) {
    if (!parentNode) {
        auto* controller = engine::Scenes::Find<PageController>();
        if (!controller) return nullptr;
        parentNode = &controller->GetObject();
    }
    Object* object = engine::Instantiate(layout, parentNode);
    if (!object) return nullptr;
    object->SetLayer(parentNode->Layer(), true);
    object->SetFirst();  // behind the pages
    auto* view = object->Get<PageBgView>();
    if (!view) {
        engine::Log::Error("Page background \"{0}\" carries no PageBgView", layout);
        object->Destroy();
    }
    return view;
}

void PageBgView::Awake() {
    _pageController = engine::Scenes::Find<PageController>();
    engine::Place& place = GetObject().place;
    // Saved before the lines below change the anchors, because FitToScreen starts from them.
    _defPageAnchorMin = place.AnchorMin();
    _defPageAnchorMax = place.AnchorMax();
    GameEvent::OnEvent(*this, [this](GameEventType type, int64_t param, const GameEventObject& object) {
        if (type == GameEventType::ScreenResolutionChanged) FitToScreen();
        OnGameEvent(type, param, object);
    });
    if (Constants::IsUseStretchPageUI) {
        place.SetAnchors({0, 0}, {1, 1});
        place.SetOffsets({}, {});
        CommonFunc::ApplySafeArea(place);
    } else {
        place.SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
        place.SetSize(Constants::REF_SIZE);
    }
}

void PageBgView::OnDestroy() {
    // Both routines were started on the PageController, not on this view, so they could otherwise
    // go on using it after its end.
    opening_.Stop();
    closing_.Stop();
}

void PageBgView::FitToScreen() {
    if (!Constants::IsUseStretchPageUI) return;  // it stays in the middle
    // Starts from the saved anchors, since the present ones may already carry an earlier safe
    // area.
    GetObject().place.SetAnchors(_defPageAnchorMin, _defPageAnchorMax);
    CommonFunc::ApplySafeArea(GetObject().place);
}

Routine PageBgView::OpenProcess() {
    // isReady_ is set before OnOpenProcess runs, while isAnimPlaying_ lasts just as long as that
    // does.
    isReady_ = isAnimPlaying_ = true;
    co_await OnOpenProcess();
    isAnimPlaying_ = false;
}

Routine PageBgView::CloseProcess() {
    isAnimPlaying_ = true;
    co_await OnCloseProcess();
    isReady_ = isAnimPlaying_ = false;
    GetObject().Destroy();
}

}  // namespace game
