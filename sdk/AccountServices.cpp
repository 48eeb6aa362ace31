/*
 * Adapts the SDK's shared objects to the interfaces through which the game sees them: Info answers
 * for SdkInfo, and SignIn for AccountLogin. Neither keeps state of its own; each call asks the SDK
 * anew. InstallAccountServices puts both in place and hooks up the reminders, while AddSdkClasses
 * only registers the component for these reminders.
 */
#include "sdk/AccountServices.h"

#include "data/playerdata/PlayerDataHooks.h"
#include "data/protocol/AccountLogin.h"
#include "data/protocol/PlayerManager.h"
#include "engine/base/Clock.h"
#include "engine/objects/Classes.h"
#include "framework/shared/SdkInfo.h"
#include "sdk/BrumoPlayer.h"
#include "sdk/VobAdvertisementSDK.h"
#include "sdk/VobSDK.h"
#include "sdk/VobSDKUtils.h"
#include "sdk/account/VobSDKLogin.h"
#include "sdk/account/VobSDKServerConfig.h"
#include "sdk/account/VobSession.h"

namespace game {
namespace {

class Info : public SdkInfo {
public:
    std::string GameId() const override { return VobSDK::shareInstance().getGameId(); }
    std::string AccountId() const override { return VobSession::currentSession().getVobId(); }
    std::string AccessKey() const override { return VobSession::currentSession().getAccesskey(); }
    std::string ServiceUrl() const override { return VobURLBundle::shareInstance().serviceURL(); }
    const VobServerConfig* AppConfig() const override {
        // Null as long as there is no app config, so callers have to check the result, as PageLink
        // does.
        return VobSDK::appConfig() ? VobSDK::appConfig()->getServerConfig() : nullptr;
    }
    std::string PageLink(std::string_view page) const override {
        const VobServerConfig* config = AppConfig();
        if (!config || !config->pageLink) return {};
        // The guide is the fallback for every other name: "news" and "event" give their own links,
        // and "help" would give game_guide.
        return page == "news"    ? config->pageLink->news
               : page == "event" ? config->pageLink->event
                                 : config->pageLink->game_guide;
    }
    std::optional<double> ServerTime() const override {
        const auto stamp = VobSDK::serverTimestamp();
        if (!stamp) return {};
        // Moves the stamp forward by the real time that has passed since LoadAppConfigTime. With a
        // stamp of 1000, a load time of 20 and a clock at 50, the result is 1000 + 50 - 20 = 1030.
        return static_cast<double>(*stamp) + engine::Clock::RealSeconds() -
               VobSDKLogin::Instance()->LoadAppConfigTime;
    }
};

class SignIn : public AccountLogin {
public:
    void Initialize() override { VobSDKLogin::Instance()->Initialize(); }
    bool IsInit() const override { return VobSDKLogin::Instance()->IsInit(); }
    void Login() override { VobSDKLogin::Instance()->Login(); }
    AccountLoginState State() const override { return VobSDKLogin::Instance()->State; }
    void SetState(AccountLoginState state) override { VobSDKLogin::Instance()->State = state; }
    void CheckAppConfig(std::function<void()> goOn, std::function<void()> cancel) override {
        auto* manager = PlayerManager::Instance();
        // The check is a routine, so it needs the PlayerManager to run it as well as a server
        // config to work on.
        if (manager && VobSDK::appConfig() && VobSDK::appConfig()->getServerConfig()) {
            manager->StartRoutine(VobSDKServerConfig::OnLoadAppConfig(std::move(goOn), std::move(cancel)));
        } else {
            // With nothing to check, goOn runs at once, before CheckAppConfig returns, and cancel
            // isn't called. Callers must be ready for that.
            goOn();
        }
    }
    std::string Notice() const override {
        // An empty text means that there is no notice to show, even if NotifyContent still holds
        // one.
        return VobSDKServerConfig::ShouldShowNotify ? VobSDKServerConfig::NotifyContent : "";
    }
    void OnFetchVobID(const std::string& vobId) override {
        VobAdvertisementSDK::shareInstance().OnFetchVobID(vobId);
    }
    void OnAutoLoginSuccess() override { VobSDKLogin::Instance()->OnAutoLoginSuccess(); }
};

}  // namespace

void AddSdkClasses() { engine::Classes::Add<LocalNotification>("LocalNotification"); }

void InstallAccountServices() {
    // Asked once, here: AndroidRuntime::Use has to come first, as a runtime set later installs
    // nothing by itself.
    if (!AndroidRuntime::IsThere()) return;
    SdkInfo::Provide(std::make_unique<Info>());
    // Code that kept a reference from AccountLogin::Get() before this goes on talking to the
    // earlier object, so it should call Get again.
    AccountLogin::Provide(std::make_unique<SignIn>());
    PlayerDataHooks::Get().NotificationMessageFromNow = LocalNotification::NotificationMessageFromNow;
}

}  // namespace game
