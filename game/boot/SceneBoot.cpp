/*
 * Runs the start of the game as one coroutine: server configuration, account services, login, chat
 * channel, then the change to the title scene. Each step waits for the one before, because the
 * later ones read what the earlier ones have set, such as the server addresses and the player's
 * data. The loading page is optional throughout: if it can't be opened, the sequence runs on
 * without it.
 */
#include "game/boot/SceneBoot.h"

#include "data/masterdata/TextMstDataManager.h"
#include "data/playerdata/BaseAttrComponent.h"
#include "data/playerdata/QuestComponent.h"
#include "data/playerdata/SocialComponent.h"
#include "data/protocol/AccountLogin.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/ResultCode.h"
#include "data/protocol/WebApiRequest.h"
#include "data/protocol/schema/GameEnum.pb.h"
#include "data/protocol/schema/GameFunction.pb.h"
#include "data/protocol/schema/ResultCode.pb.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/system/System.h"
#include "framework/ApplicationManager.h"
#include "framework/ServerConfig.h"
#include "framework/scene/OverlayDialogs.h"
#include "framework/scene/PageController.h"
#include "framework/scene/TransitionManager.h"
#include "framework/shared/SdkInfo.h"
#include "framework/shared/StringExtension.h"
#include "game/boot/PageLoading.h"
#include "game/sound/SonqSoundManager.h"
#include "sdk/VobServerConfig.h"

namespace game {

using engine::Log;
using engine::Routine;
using engine::Until;

void SceneBoot::OnStart() {
    if (_pageController) _pageController->IsCheckAsPageSystem = false;
    SonqSoundManager::Instance()->LoadBank(SoundBankType::Vo_System);
    StartRoutine(StartProcess());
}

void SceneBoot::OnDownloadProgress(float progress) {
    if (_pageLoading) _pageLoading->SetLoadingGauge(progress);
}

Routine SceneBoot::StartProcess() {
    Log::Info("Begin Login");
    _version->SetText(ApplicationDefine::GetAppVersion());
    _pageLoading = PageLoading::Open();

    Log::Info("Download Server Config");
    // Cleared first because this scene can run more than once; a flag left from the last run would
    // end the wait before the new configuration has arrived.
    ServerConfig::IsLoad = false;
    StartRoutine(ServerConfig::DownloadConfig());
    co_await Until([] { return ServerConfig::IsLoad; });

    Log::Info("SDK Initialize");
    co_await StartAccountServices();
    // Must come after the configuration download and the account services, whose app configuration
    // it reads, and before the login, which is to use the replaced address.
    SwitchToReviewServers();

    Log::Info("Begin Login Process");
    if (_pageLoading) _pageLoading->SetStateForDebug(PageLoading::DispState::Login);
    PlayerManager::Instance()->StartOver();
    // ShowNotice and SetupGlobalChanncelSetting read the player's data, so they have to follow the
    // login.
    co_await PlayerManager::Instance()->Login();
    Log::Info("Login Process Done");
    ShowNotice();
    co_await SetupGlobalChanncelSetting();

    Log::Info("All login process done");
    if (_pageLoading) {
        _pageLoading->SetStateForDebug(PageLoading::DispState::Start);
        // The wait below relies on this reference turning empty once the page is gone.
        _pageLoading->Close(false);
    }
    // No scene can change before the curtain is up, and a fast login ends earlier than that.
    co_await Until([this] { return !_pageLoading && !TransitionManager::Instance()->IsBusy(); });
    Log::Info("Move to title scene");
    TransitionManager::Instance()->ChangeScene(TransitionManager::TITLE_SCENE);
}

// Returns only when the services are ready; there is no limit to the rounds. Each round sets a new
// deadline, and the wait ends on either readiness or timeout, so IsInit is asked again to tell
// them apart. After a timeout the player has to answer the dialog before the next Initialize.
Routine SceneBoot::StartAccountServices() {
    AccountLogin::Get().Initialize();
    while (!AccountLogin::Get().IsInit()) {
        const double end = engine::Clock::Time() + AccountLogin::Timeout;
        co_await Until([end] { return AccountLogin::Get().IsInit() || engine::Clock::Time() >= end; });
        if (AccountLogin::Get().IsInit()) co_return;
        Log::Warning("The account services don't answer.");
        co_await OverlayDialogConfirm::Tell(Localize(ResultCodeName(Msg::AppConfigLoadFailure)),
                                            Localize("Common_btn_retry"));
        AccountLogin::Get().Initialize();
    }
}

// While a store examines a new version, that version plays on servers of its own.
void SceneBoot::SwitchToReviewServers() {
    // The version must match exactly: a check for 1.2.0 leaves 1.2.1 on the normal servers.
    // Without a configuration or a review entry the downloaded addresses stay.
    const VobServerConfig* config = SdkInfo::Get().AppConfig();
    if (!config || !config->reviewCheck || config->reviewCheck->version != engine::System::AppVersion())
        return;
    ServerConfig::LoginUrl = config->reviewCheck->server;
    ServerConfig::ResourcesUrl = config->reviewCheck->resourceServer;
}

void SceneBoot::ShowNotice() {
    const std::string notice = AccountLogin::Get().Notice();
    if (notice.empty()) return;
    Log::Info("Should show login notification");
    // A TutorialId of 0 stands for a finished tutorial; any other value holds the notice back. The
    // dialog isn't awaited, so the boot goes on behind it.
    if (PlayerManager::Player()->QuestAttr->QuestData.TutorialId != 0) {
        Log::Info("Tutorial is not end, dont show login notification");
        return;
    }
    Log::Info("Tutorial is end, show login notification");
    OverlayDialogWarning::Open(MessageStyle::Ok, Localize("LoginNotify"), notice, {}, {}, {}, {});
}

// An account that has never chosen a channel of the chat gets that of its language.
Routine SceneBoot::SetupGlobalChanncelSetting() {
    SocialComponent& social = *PlayerManager::Player()->SocialAttr;
    if (social.LastSawChatChannel >= 0) co_return;
    // Parse leaves the variable untouched when the enum has no such name, so a language with an
    // unknown channel ends up in FreeTalk.
    auto channel = Msg::GlobalChannelType_FreeTalk;
    Msg::GlobalChannelType_Parse("GlobalChannelType_" + PlayerLanguage().ChatChannel, &channel);
    Msg::SetGlobalChatChannelReq message;
    message.set_channel(channel);
    const auto request = WebApiRequest<Msg::SetGlobalChatChannelAns>::Request(message);
    co_await *request;
    // If the server refuses, the channel it already holds for the player is taken instead. A value
    // of 0 or more makes the check at the top return early next time.
    social.LastSawChatChannel = request->IsError ? PlayerManager::Player()->BaseAttr->BaseData.Channel
                                                 : static_cast<int32_t>(channel);
    PlayerManager::Instance()->SavePlayerData(SaveDataType::All);
}

}  // namespace game
