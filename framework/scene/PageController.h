#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Math.h"
#include "engine/objects/Component.h"
#include "framework/util/GameEvent.h"

namespace game {

class PageBgView;
class PageUIView;

// The pages of a scene: one stack for every node that pages hang under, each with a background of its own if
// it has one registered. It opens and closes them in order and keeps taps away while they move.
class PageController : public engine::Component {
public:
    bool IsCheckAsPageSystem = true;  // whether the back key may go back one page

    virtual void StartPage(PageUIView& page);  // pages call it themselves when they are created
    virtual void RemovePage(PageUIView& page);
    void PageBack();
    // All of one node, or of the whole scene, without sliding out.
    void CloseAllPages(engine::Object* parentNode = nullptr);

    bool IsOpenPage() const;
    std::vector<PageUIView*> GetPageList(const engine::Object* parentNode = nullptr) const;
    std::vector<PageUIView*> GetStablePageList() const;  // open or covered, not moving
    bool IsExistProcessingPageUI() const;                // some page is moving

    // Only the first registration of a node counts.
    void SetBgData(engine::Object& parentNode, std::string layout);
    PageBgView* GetBgView(engine::Object* parentNode = nullptr) const;
    bool IsReady(const engine::Object* node) const;  // no background, or one that pages may slide in front of

    // To every page that is open or covered.
    virtual void CommingGameEvent(GameEventType type, int64_t param, const GameEventObject& object);

    void Start() override;

private:
    struct Node {
        engine::Ref<engine::Object> parent;
        std::vector<engine::Ref<PageUIView>> pages;  // bottom first
    };
    struct BgData {
        engine::Ref<engine::Object> parent;
        std::string PagePrefabPath;
        engine::Ref<PageBgView> BgView;
    };

    engine::Routine OpenProcess(engine::Ref<PageUIView> page, engine::Ref<PageUIView> previous);
    engine::Routine BackProcess(engine::Ref<PageUIView> closing, engine::Ref<PageUIView> resuming);
    void Prune();  // forgets pages and nodes that were destroyed
    Node* FindNode(const engine::Object* parent);
    BgData* FindBg(const engine::Object* parent);
    const BgData* FindBg(const engine::Object* parent) const {
        return const_cast<PageController*>(this)->FindBg(parent);
    }

    std::vector<Node> _pageList;  // in the order in which the nodes were first used
    std::vector<BgData> _bgList;
    engine::Ref<PageUIView> _latestPage, _closingPage;
};

// The picture behind the pages of a node. It opens before the first page slides in, and goes with the last.
class PageBgView : public engine::Component {
public:
    static PageBgView* Create(std::string_view layout, engine::Object* parentNode);

    // Pages may slide in front of it; also when its opening has failed, or they would wait for ever.
    bool IsReady() const { return isReady_ || !opening_.IsRunning(); }
    bool IsAnimPlaying() const { return isAnimPlaying_; }
    engine::Routine OpenProcess();
    engine::Routine CloseProcess();  // destroys it at the end

    // --- Hooks ---
    virtual void OnGameEvent(GameEventType, int64_t /*param*/, const GameEventObject&) {}
    // If the pages have to wait for this routine, it calls SetReady(false) first and SetReady(true) last.
    virtual engine::Routine OnOpenProcess() { co_return; }
    virtual engine::Routine OnCloseProcess() { co_return; }

    void Awake() override;
    void OnDestroy() override;

protected:
    void SetReady(bool ready) { isReady_ = ready; }
    engine::Ref<PageController> _pageController;

private:
    friend class PageController;
    void FitToScreen();

    engine::RoutineRef opening_, closing_;  // run by the controller, also while the node is hidden
    bool isReady_ = false, isAnimPlaying_ = false;
    engine::Vec2 _defPageAnchorMin, _defPageAnchorMax;
};

}  // namespace game
