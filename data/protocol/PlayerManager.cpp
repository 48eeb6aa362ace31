/*
 * Creates the game's one session and takes it through the login, however many tries that needs.
 * Login starts LoginProcess as a routine; it calls Player::Login and waits until the LoginEnded
 * event, caught by the handler from Init, has filled m_lastLoginResult. A failure leads to a
 * dialog and another try, or to an account switch. Init creates player_, so it has to run before
 * the methods that use it. Pausing and quitting save what the device keeps of a logged-in account.
 */
#include "data/protocol/PlayerManager.h"

#include "data/masterdata/MstDataManager.h"
#include "data/playerdata/BaseAttrComponent.h"
#include "data/protocol/AccountLogin.h"
#include "data/protocol/Packages.h"
#include "data/protocol/Player.h"
#include "data/protocol/ServerRequests.h"
#include "data/protocol/SessionDialogs.h"
#include "data/protocol/SessionScreens.h"
#include "data/protocol/schema/GameEnum.pb.h"
#include "data/protocol/schema/ResultCode.pb.h"
#include "engine/base/Log.h"
#include "engine/system/System.h"
#include "framework/ServerConfig.h"
#include "framework/shared/DateTimeUtil.h"
#include "framework/shared/Deployment.h"
#include "framework/shared/GameHooks.h"
#include "framework/shared/StringExtension.h"

namespace game {
namespace {

Msg::AppPlatform ThisPlatform() {
    switch (engine::System::CurrentPlatform()) {
        case engine::Platform::Android:
            return Msg::Android;
        case engine::Platform::IOS:
            return Msg::IOS;
        default:
            return Msg::Windows;
    }
}

}  // namespace

// Both are defined here because the unique_ptr needs the complete Player to destroy it, and the
// header only declares that class.
PlayerManager::PlayerManager() = default;
PlayerManager::~PlayerManager() = default;

Player* PlayerManager::Player() {
    const PlayerManager* manager = Instance();
    return manager ? manager->player_.get() : nullptr;
}

void PlayerManager::Init() {
    const std::string key = Deployment::Get("keys.scrambling");
    if (!key.empty() && !PackageDefine::SetEncryptionKey(key))
        engine::Log::Error("keys.scrambling in deployment.json must have 48 hexadecimal digits.");

    InstallSessionDialogs();
    // Looks the manager up at each call and captures nothing, so that the hook answers false once
    // there is no manager.
    GameHooks::Get().IsLoggedIn = [] {
        return Instance() && Instance()->player_->GetLoginState() == LoginState::Logined;
    };
    player_ = std::make_unique<game::Player>();
    if (!player_->Init()) engine::Log::Error("Error occured when calling Player.Init().");
    // LoginProcess depends on the LoginEnded case: without it, its wait would not end.
    GameEvent::OnEvent(*this, [this](GameEventType type, int64_t param, const GameEventObject&) {
        if (type == GameEventType::LoginEnded) m_lastLoginResult = static_cast<Msg::ResultCode>(param);
        if (type == GameEventType::ReconnectingEnded)
            m_lastReconnectResult = static_cast<Msg::ResultCode>(param);
    });
}

void PlayerManager::Update() { player_->Update(); }

void PlayerManager::OnApplicationPause(bool isPause) {
    if (!isPause) return;
    // The reminders need the master data, for the maximum of the stamina and for their texts.
    if (player_->GetLoginState() == LoginState::Logined && MstDataManager::IsLoaded())
        player_->BaseAttr->SetLocalPushMessage();
    // A phone's system may end a paused application without telling it, so this can be the last
    // chance to save.
    SavePlayerData(SaveDataType::All);
}

void PlayerManager::OnApplicationQuit() { SavePlayerData(SaveDataType::All); }

void PlayerManager::StartOver() {
    // Comes before Reset: the callbacks of the ended requests may still read the session's data.
    ServerRequests::Instance()->EndAll();
    if (player_->GetLoginState() != LoginState::NotLogined) player_->Reset();
    if (AccountLogin::Get().State() == AccountLoginState::NEED_RELOGIN)
        AccountLogin::Get().SetState(AccountLoginState::Logining);
}

engine::RoutineRef PlayerManager::Login(int64_t debugVobId, int32_t debugDeviceId) {
    // LoginState::Processing is refused as well, so a relogin under way isn't disturbed.
    if (player_->GetLoginState() != LoginState::NotLogined) return {};
    // An earlier process may still be waiting, for a login that was given up, or for the player's answer.
    loginProcess_.Stop();
    // A stopped process can't clear the flag any more, and its dialog would stay open over the new
    // login.
    if (std::exchange(isTellingFailure_, false)) SessionScreens::Get().CloseConfirm();
    ServerRequests::Instance()->EndAll();
    return loginProcess_ = StartRoutine(LoginProcess(debugVobId, debugDeviceId));
}

void PlayerManager::PrepareLogin(int64_t vobId, int32_t deviceId) {
    player_->Reset();
    player_->Platform = ThisPlatform();
    player_->VobId = vobId;
    player_->DeviceId = deviceId;
    player_->ClientUtcOffsetSeconds = DateTimeUtil::ClientTimezoneOffset;
    player_->LoginServerPort = ServerConfig::LoginPort;
    player_->LoginServerIp = ServerConfig::LoginUrl;
}

engine::Routine PlayerManager::LoginProcess(int64_t debugVobId, int32_t debugDeviceId) {
    PrepareLogin(debugVobId, debugDeviceId);
    while (true) {
        // Must precede Login: a result that was reported during that call would otherwise be
        // wiped, and the wait would go on for ever.
        m_lastLoginResult.reset();
        // A refused login may report no event, so the code is set here to end the wait.
        if (!player_->Login()) m_lastLoginResult = Msg::LoginIsProcessing;
        while (!m_lastLoginResult) co_await engine::NextFrame();

        const Msg::ResultCode result = *m_lastLoginResult;
        if (result == Msg::Success) co_return;
        const std::string text = Localize(ResultCodeName(result));
        // Another try can't help with these two; the player has to change the account.
        if (result == Msg::AccountIsBlocked || result == Msg::AccessTokenIsInvalidOrExpired) {
            const std::string title = Localize("Option_text_63");
            const auto style =
                result == Msg::AccountIsBlocked ? SessionScreens::Style::CS : SessionScreens::Style::Ok;
            SessionScreens::Get().OpenMessage(style, text, title, [title] {
                SessionScreens::Get().OpenAccountSwitchForBlocked(
                    title, [] { AccountLogin::Get().OnAutoLoginSuccess(); });
            });
            // Never goes on: when the player has switched to another account, "Boot" starts a new login.
            co_await engine::Until([] { return false; });
        }

        // Shared, because the dialog's callback may outlive this routine when Login stops it
        // during the wait.
        const auto pressed = std::make_shared<bool>(false);
        isTellingFailure_ = true;
        SessionScreens::Get().TellLoginFailure(text, [pressed] { *pressed = true; });
        while (!*pressed) co_await engine::NextFrame();
        isTellingFailure_ = false;
    }
}

// Without Reset: the player's pages are open, and show the old data until the new ones come.
bool PlayerManager::ReloginProcess() { return player_->Login(); }

void PlayerManager::SavePlayerData(SaveDataType type) {
    if (player_ && player_->GetLoginState() == LoginState::Logined) player_->SavePlayerData(type);
}

}  // namespace game
