/*
 * Builds the server addresses from the deployment settings, compares version numbers, and runs the
 * dialogs that lead back to the boot scene. Each dialog routine waits for the player's answer
 * before it changes the scene. The addresses are static, so another DownloadConfig replaces them
 * for everyone.
 */
#include "framework/ServerConfig.h"

#include "engine/system/System.h"
#include "framework/ApplicationManager.h"
#include "framework/scene/OverlayDialogs.h"
#include "framework/scene/TransitionManager.h"
#include "framework/shared/Deployment.h"
#include "framework/shared/StringExtension.h"

namespace game {

using engine::Routine;
using engine::System;

Routine ServerConfig::DownloadConfig() {
    IsLoad = false;
    const std::string content = Deployment::Get("servers.content");
    LoginUrl = Deployment::Get("servers.login");
    ResourcesUrl = content + "/Production";
    NewsUrl = content + "/News/index.html";
    IsLoad = true;
    co_return;
}

int32_t ServerConfig::StripVersion(std::string& version) {
    const size_t point = version.find('.');
    const int32_t number = StringExtension::ToInt(version.substr(0, point), 0);
    // Without this check, npos + 1 would wrap to 0.
    if (point != std::string::npos) version.erase(0, point + 1);
    return number;
}

bool ServerConfig::IsVersionOk() { return IsVersionOk(System::AppVersion(), RequiredVersion); }

// Takes both texts by value, since StripVersion eats them up part by part. The first part that
// differs decides, as a number: "1.10.0" passes against "1.9.5", because 10 > 9.
bool ServerConfig::IsVersionOk(std::string running, std::string required) {
    for (int part = 0; part < 3; ++part) {
        const int32_t mine = StripVersion(running), needed = StripVersion(required);
        if (mine != needed) return mine > needed;
    }
    // Equal in three parts is enough; a fourth is not compared.
    return true;
}

namespace {

void ReturnToBoot() {
    if (auto* transition = TransitionManager::Instance())
        transition->ChangeScene(TransitionManager::BOOT_SCENE, {}, {}, 0.3f, true, 0);
}

}  // namespace

Routine ServerConfig::RetryError(std::string error) {
    co_await OverlayDialogConfirm::Tell(std::move(error), Localize("Common_btn_retry"));
    ReturnToBoot();
}

Routine ServerConfig::MaintainDialog(std::string message) {
    const engine::Signal over;
    // Shared, because the callback writes the flag and this routine reads it after the wait.
    const auto wantsPage = std::make_shared<bool>(false);
    OverlayDialogMaitain::Open(
        message, MaintainTime, [over] { over.Raise(); },
        [over, wantsPage] {
            *wantsPage = true;
            // Raised after the flag is set, so that the routine finds it whenever it resumes.
            over.Raise();
        },
        [over] { over.Raise(); });
    co_await over;
    if (*wantsPage) {
        // Opens the social network's own app. If there is none, the game keeps the focus, and a browser opens
        // instead.
        System::OpenBrowser(Deployment::Get("community.facebookApp"));
        co_await engine::Seconds(0.1f);
        if (System::HasFocus()) System::OpenBrowser(Deployment::Get("community.facebook"));
    }
    ReturnToBoot();
}

Routine ServerConfig::GotoStore() {
    co_await OverlayDialogConfirm::Tell(Localize("Common_version_error"), Localize("Common_goto_store"));
    const auto platform = System::CurrentPlatform();
    if (platform == engine::Platform::Android || platform == engine::Platform::IOS)
        System::OpenBrowser(ApplicationDefine::GetStoreUrl());
    ReturnToBoot();
}

}  // namespace game
