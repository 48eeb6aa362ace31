#pragma once

#include <string>

#include "engine/base/Event.h"
#include "engine/graphics/Canvas.h"
#include "engine/objects/Fields.h"
#include "framework/util/Singleton.h"

namespace game {

struct ApplicationDefine {
    static constexpr int AppFrameRate = 60;
    static constexpr float AppDesignWidth = 640;
    static constexpr float AppDesignHeight = 1136;
    static constexpr float AppDesignAspect = AppDesignWidth / AppDesignHeight;

    static std::string GetAppVersion();  // "version: 1.4.0"
    static std::string GetStoreUrl();    // of the game's page in this platform's store
};

struct Resolution {
    int width = 0, height = 0;
    int refreshRate = 60;
};

class ScreenExtensions {
public:
    static engine::Event<const Resolution&>& ResolutionChanged();
    static void ApplyToScreen(const Resolution& resolution, bool isFullScreen);
};

// The first manager that runs. It brings the game into a known state, opens the first scene, saves when the
// game goes to the background or ends, and holds the canvases that all scenes share.
class ApplicationManager : public SingletonBehaviour<ApplicationManager> {
public:
    enum class CanvasType { UIFront = 0, Overlay = 1 };  // home overlay and popups; what lies above all

    engine::Canvas* GetCanvasNode(CanvasType type) const { return _globalCanvasList[static_cast<int>(type)]; }
    engine::Object* GetDebugLayer() const { return _debugLayer.Get(); }
    bool IsInitialize() const { return isInitialize_; }  // the first scene has been asked for
    void SaveData();

    engine::Setting<int> VersionCode{this, "VersionCode", 1};

    void Init() override;
    void Start() override;
    void Update() override;
    void OnApplicationPause(bool isPause) override;
    void OnApplicationQuit() override;
    void OnLowMemory() override;

private:
    engine::Routine StartProcess();

    engine::Fields<engine::Canvas> _globalCanvasList{this, "_globalCanvasList"};
    engine::Field<engine::Object> _debugLayer{this, "_debugLayer", engine::Optional};
    engine::Vec2 _currentSceenSize;
    bool isInitialize_ = false;
};

}  // namespace game
