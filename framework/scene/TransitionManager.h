#pragma once

#include <array>
#include <functional>
#include <map>
#include <string>
#include <string_view>

#include "engine/graphics/Canvas.h"
#include "engine/graphics/Image.h"
#include "engine/graphics/Text.h"
#include "engine/objects/Fields.h"
#include "framework/util/Singleton.h"
#include "framework/widget/LocalizeText.h"

namespace game {

// Leads from one screen to the next: each is a scene beside the global one, and changes behind a curtain.
class TransitionManager : public SingletonBehaviour<TransitionManager> {
public:
    using Action = std::function<void()>;

    static constexpr const char* GLOBAL_SCENE = "GlobalScene";
    static constexpr const char* BOOT_SCENE = "Boot";
    static constexpr const char* TITLE_SCENE = "Title";
    static constexpr const char* BUILDING_SCENE = "BuildingScene";
    static constexpr const char* ZIBU_SCENE = "PuzzleZibu";
    static constexpr const char* QUEST_SCENE = "Quest";
    static constexpr const char* CHARA_SCENE = "Chara";
    static constexpr const char* ITEM_SCENE = "Item";
    static constexpr const char* GACHA_SCENE = "Gacha";
    static constexpr const char* SOCIAL_SCENE = "Social";
    static constexpr const char* ACHIEVEMENT_SCENE = "Achivement";
    static constexpr const char* STORY_SCENE = "RendlStory";
    static constexpr const char* SHOP_SCENE = "Shop";
    static constexpr const char* MAILBOX_SCENE = "PresentBox";
    static constexpr const char* PVP_SCENE = "Pvp";
    static constexpr const char* TITAN_SCENE = "Titan";
    static constexpr const char* EVENT_DUNGEON_SCENE = "EventDungeon";
    static constexpr const char* FORCE_LOGOUT = "ForceLogout";
    static constexpr const char* ARENA_SCENE = "Arena";
    static constexpr const char* DAILY_MISSION_SCENE = "DailyMission";
    static constexpr const char* GACHA_INTRO = "GachaIntro";

    // Refused silently while another change is asked for or runs, for an unknown name, and for the present
    // scene unless it shall be loaded anew. The first action runs when the old scene is gone, the second when
    // the new one is there, both behind the curtain.
    void ChangeScene(std::string_view sceneName, Action onCurrentSceneUnload, Action onNextSceneLoaded,
                     float fadeTime, bool isReload, float delayTime);
    void ChangeScene(std::string_view sceneName, float delay = 0) {
        ChangeScene(sceneName, {}, {}, 0.3f, false, delay);
    }

    // Scenes on top of the present one. ChangeScene leaves them there, unless it leads back to the start. A
    // call while the scene still loads or unloads takes effect afterwards; of several, the last one counts.
    // If the scene is open already, its OnOpenedAgain is called.
    void LoadSceneAdditive(std::string_view sceneName);
    void LoadShopScene() { LoadSceneAdditive(SHOP_SCENE); }
    void UnloadShopScene() { UnloadScene(SHOP_SCENE); }
    void LoadStoryScene() { LoadSceneAdditive(STORY_SCENE); }
    void UnloadStoryScene() { UnloadScene(STORY_SCENE); }
    void UnloadScene(std::string_view sceneName);
    bool IsShopOrStoryLoaded() const;

    // For a session that the server has ended: closes all scenes, and shows a notice whose button quits the
    // game. No other scene can follow.
    void GotoForceLogout();

    const std::string& CurrentSceneName() const { return currentSceneName_; }  // empty until the first change
    const std::string& PrevSceneName() const { return prevSceneName_; }
    bool IsInBootOrTitle() const {
        return currentSceneName_ == BOOT_SCENE || currentSceneName_ == TITLE_SCENE;
    }
    bool IsChangeScene() const { return isChangeScene_; }  // the curtain is falling, down or rising

    bool IsBusy() const { return isRequested_ || isChangeScene_; }  // a change would be refused
    // Ends when a change would be accepted: co_await TransitionManager::WhenFree();
    static engine::Routine WhenFree();

    // How far a login has come, in small print on the curtain, to help find out what holds it up.
    void ShowLoginStep(int step) { _logNo->SetText(std::to_string(step)); }

    // The controls are switched off during a change, except for the panels that must always be answered: each
    // calls this when it is shown and hidden.
    void OnOverlayShown(bool shown);

    void Init() override;
    void OnLowMemory() override;

private:
    engine::Routine ChangeProcess(std::string sceneName, Action onUnload, Action onLoaded, float fadeTime,
                                  float delayTime);
    engine::Routine LoadScene(std::string sceneName);
    // For a scene on top. While it still loads or unloads, the change waits for that.
    void LoadOrUnload(const std::string& sceneName, bool shallBeLoaded);
    engine::Routine LoadOrUnloadProcess(std::string sceneName);
    engine::Routine ShowTip();
    engine::Routine ForceLogoutProcess();
    engine::Routine Fade(float alpha, float seconds);
    void RefreshControls();

    engine::Field<engine::CanvasGroup> _tansitionLayer{this, "_tansitionLayer"};
    engine::Field<engine::Object> _tipGo{this, "_tipGo"};
    engine::Field<engine::Image> _tipsTitleImage{this, "_tipsTitleImage"};
    engine::Field<LocalizeText> _tipsTitle{this, "TipsText"};
    engine::Field<LocalizeText> _tipsMsg{this, "Tips"};
    engine::Field<engine::Image> _tipsImage{this, "Image"};
    engine::Field<engine::Text> _logNo{this, "_logNo"};

    engine::RoutineRef change_;
    bool isRequested_ = false;  // a change was accepted and hasn't ended
    bool isChangeScene_ = false;
    bool holdsControls_ = false;  // the change keeps the controls off
    int overlays_ = 0;
    std::string prevSceneName_, currentSceneName_;
    // Scenes on top that are loading or unloading, and whether they shall be loaded in the end.
    std::map<std::string, bool> changingTopScenes_;
};

}  // namespace game
