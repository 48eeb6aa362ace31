#pragma once

#include <string>
#include <string_view>

#include "engine/base/Math.h"
#include "engine/objects/Component.h"
#include "framework/util/GameEvent.h"

namespace game {

class PageController;

// A full-screen view of a scene. Pages slide in over one another and go back one at a time; PageController
// keeps them in order, this class takes each through its life:
//
//     StartWait → IsReady → OpenAnim → OpenBefore → Open ⇄ Pause (covered by another page)
//                                                   Open → CloseReady → CloseAnim → Close
//
// A page does its work in the hooks. Those that are routines hold up the next step until they end.
class PageUIView : public engine::Component {
public:
    static constexpr float PageFadeTime = 0.4f;  // seconds, of every slide
    static constexpr float PageMoveX = 900;

    enum class State : int32_t {
        StartWait = -1,
        IsReady = 0,     // PreLoadingProcess runs
        OpenAnim = 1,    // waits for the background, then slides in
        OpenBefore = 2,  // PostLoadingProcess runs
        Open = 3,
        CloseReady = 4,  // PreCloseProcess runs
        CloseAnim = 5,
        Close = 6,
        PauseAnim = 7,  // slides out to be covered, or back in
        Pause = 8,
    };

    // Makes the page from its layout, below `parent` or the scene's page controller, and opens it. None when
    // there is no such layout, or it carries no T; and none while a page of another node is opening: of two
    // quick taps the first one counts.
    template <class T>
    static T* Create(std::string_view layout, engine::Object* parent = nullptr) {
        return static_cast<T*>(
            CreatePage(layout, parent, [](PageUIView* page) { return dynamic_cast<T*>(page) != nullptr; }));
    }

    State PageState() const { return state_; }
    bool IsMoving() const { return state_ != State::Open && state_ != State::Pause; }
    bool IsUseTransition = true;  // slides; without it the page appears and goes at once

    void PageBack();
    void Close(bool isPageBack);
    void SetPause(bool isPause, bool isSkipAnimation);
    bool IsToBeCovered() const { return covering_; }  // by the last SetPause; the page may still be moving
    PageUIView* PrevPage() const { return _prevPage.Get(); }
    void SetPrevPage(PageUIView* page) { _prevPage = page; }
    engine::Object* GetParentNode() const;
    void PassedGameEvent(GameEventType type, int64_t param, const GameEventObject& object) {
        OnGameEvent(type, param, object);
    }
    void ApplySafeArea();

    // --- Hooks ---
    virtual void OnAwake() {}
    virtual void OnStart() {}
    virtual void OnPause(bool /*isPause*/) {}
    virtual void OnClose() {}
    virtual engine::Routine PreLoadingProcess() { co_return; }
    virtual engine::Routine PostLoadingProcess() { co_return; }
    virtual engine::Routine PreCloseProcess() { co_return; }
    virtual void OnGameEvent(GameEventType, int64_t /*param*/, const GameEventObject&) {}
    virtual engine::Routine OpenAnimationProcess();
    virtual engine::Routine CloseAnimationProcess();
    virtual engine::Routine PauseAnimationProcess();
    virtual engine::Routine ResumeAnimationProcess();

    void Awake() override;
    void Start() override;
    void OnDisable() override;

protected:
    engine::Ref<PageController> _pageController;

private:
    static PageUIView* CreatePage(std::string_view layout, engine::Object* parent, bool (*fits)(PageUIView*));

    engine::Routine OpenProcess();
    engine::Routine CloseProcess(bool isPageBack);
    engine::Routine CoverProcess();
    engine::Routine UncoverProcess();
    void FinishClose();

    State state_ = State::StartWait;
    engine::RoutineRef opening_, pausing_;
    bool covering_ = false;  // PauseAnim leads to Pause, not to Open
    engine::Vec2 _defPageAnchorMin, _defPageAnchorMax;
    engine::Ref<PageUIView> _prevPage;
};

}  // namespace game
