#pragma once

#include "engine/objects/Fields.h"
#include "framework/util/GameEvent.h"

namespace game {

class PageController;

// The root of a scene. It keeps the scene inside the screen's safe area, resolves the back key against
// dialogs, popups and pages before the scene sees it, and gives the scene its hooks.
class SceneController : public engine::Component {
public:
    static SceneController* GetCurrentController();
    bool IsExistProcessingPageUI() const;  // a page is moving

    // --- Hooks ---
    virtual void OnAwake() {}  // before anything else of the scene has its first frame
    virtual void OnStart() {}
    virtual void OnOpenedAgain() {}  // LoadSceneAdditive was called while it is open
    virtual void OnEnd() {}          // the scene is destroyed; not called when the game ends
    virtual void OnGameEvent(GameEventType, int64_t /*param*/, const GameEventObject&) {}

    void Awake() override;
    void Start() override { OnStart(); }
    void OnApplicationQuit() override { _isApplicationRunning = false; }
    void OnDestroy() override;

protected:
    engine::Field<engine::Object> _rootTr{this, "_rootTr", engine::Optional};
    engine::Ref<PageController> _pageController;

private:
    void HandleEvent(GameEventType type, int64_t param, const GameEventObject& object);
    bool HandleBackKey();  // true: the scene's OnGameEvent doesn't get it

    bool _isApplicationRunning = true;
    engine::Vec2 _rootAnchorMin, _rootAnchorMax;
};

}  // namespace game
