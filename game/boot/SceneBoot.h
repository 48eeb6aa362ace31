#pragma once

#include "engine/graphics/Text.h"
#include "engine/objects/Fields.h"
#include "framework/scene/SceneController.h"

namespace game {

class PageLoading;

// Logs the player in, and goes on to the title. After a logout, a change of account or a maintenance the game
// begins here again.
class SceneBoot : public SceneController {
public:
    void OnStart() override;
    void OnDownloadProgress(float progress);

private:
    engine::Routine StartProcess();
    static engine::Routine StartAccountServices();
    engine::Routine SetupGlobalChanncelSetting();
    static void SwitchToReviewServers();
    static void ShowNotice();

    engine::Field<engine::Text> _version{this, "_version"};
    engine::Ref<PageLoading> _pageLoading;
};

}  // namespace game
