#pragma once

#include "engine/controls/Button.h"
#include "engine/graphics/Canvas.h"
#include "framework/scene/SceneController.h"
#include "game/quest/AreaMap.h"
#include "game/quest/TitanPanel.h"
#include "game/quest/WorldMap.h"

namespace game {

// The name of the area whose map is shown.
class MapInfo : public engine::Component {
public:
    void SetIsActive(bool isActive) { GetObject().SetActive(isActive); }
    void SetAreaInfo(int32_t areaId, MapMode mode);

private:
    engine::Field<LocalizeText> _nameText{this, "_nameText"};
    engine::Field<engine::Image> _nameBg{this, "_nameBg"};
};

// The way into the quests: the world with its areas, or one of them, in one of two modes.
class SceneQuest : public SceneController {
public:
    void OnAwake() override;
    void OnStart() override;
    void OnGameEvent(GameEventType type, int64_t param, const GameEventObject& object) override;

    // --- The tutorial calls these by name ---
    void MapInit();
    void MapUnlock() { OnChangeWorldMap(0); }

private:
    using AreaStatus = WorldMapController::AreaStatus;
    using Action = std::function<void()>;

    void OnLoadArea();
    void OnLoadWorld();
    void ChangeAreaMap(int32_t areaId, bool isFromWorldMap, bool isComplete);
    void ChangeWorldMap();
    void OnChangeAreaMap(int32_t areaId, bool isFromWorldMap, AreaStatus status);
    void OnChangeWorldMap(int32_t areaId);
    void Fade(const std::vector<std::string>& pictures, Action atDarkest);
    void OnBackHome();

    // Shows a message when the player enters the Hard mode for the first time, and downloads its pictures.
    void EnterHardMode(Action onReady);
    engine::Routine DownloadHardModeAsset(Action onReady);
    void OnChangeMode();
    bool IsEnterArea(MapMode target) const;

    void SetBtnHome(bool isVisible, bool isHome);
    void SetBtnMode(bool isVisible);

    void UpdateTitan();

    engine::Field<MapInfo> _mapInfo{this, "_mapInfo"};
    engine::Field<WorldMapController> _worldMapController{this, "_worldMapController"};
    engine::Field<engine::Object> _map{this, "_map"}, _textHome{this, "_textHome"};
    engine::Field<engine::CanvasGroup> _fadePanel{this, "_fadePanel"};
    engine::Setting<float> _fadeTime{this, "_fadeTime", 0.3f};
    engine::Field<engine::Button> _btnHome{this, "_btnHome"}, _btnMode{this, "_btnMode"};
    engine::Field<engine::Image> _btnHomeIcon{this, "_btnHomeIcon"}, _btnModeIcon{this, "_btnModeIcon"},
        _btnModeBack{this, "_btnMode"};
    engine::Field<LocalizeText> _textMode{this, "_textMode"};
    engine::Fields<TitanPanel> _titanUI{this, "_titanUI"};  // one for each titan

    MapMode _mapMode = MapMode::Normal;
    engine::Ref<AreaMapController> _areaMapController;
    engine::Tween _tween;
};

}  // namespace game
