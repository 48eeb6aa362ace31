#pragma once

#include "engine/Fields.h"
#include "engine/Text.h"
#include "framework/SceneController.h"

namespace game {

class PageLoading;

// Makes a logged-in player of whoever starts the game, and goes on to the title. Whatever makes the game
// begin anew leads here: a logout, another account, a maintenance.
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
