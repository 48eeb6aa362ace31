/*
 * Decides from the loaded server configuration whether the player may go on into the game.
 * OnLoadAppConfig runs the checks in order: whitelist, maintenance, app version, then the login
 * notice, and waits in between for the player's answers to the dialogs. Time windows are compared
 * with ServerTime, which depends on the moment that VobSDKLogin or a retry here stored with the
 * configuration. Since a retry can load another configuration during a wait, Config() is asked
 * anew after it rather than kept.
 */
#include "sdk/account/VobSDKServerConfig.h"

#include <algorithm>

#include "engine/Engine.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/system/System.h"
#include "framework/dialog/DialogManager.h"
#include "framework/scene/OverlayDialogs.h"
#include "framework/shared/DateTimeUtil.h"
#include "framework/shared/Deployment.h"
#include "framework/shared/StringExtension.h"
#include "sdk/VobSDK.h"
#include "sdk/account/VobSDKLogin.h"
#include "sdk/account/VobSession.h"

namespace game {

using engine::Log;
using engine::Routine;
using engine::Signal;

namespace {

// Maintenance times come without seconds, those of the login notice with them; a text in the other
// format may not parse, and its window would then stay shut.
constexpr std::string_view TIME_FORMAT = "yyyy-MM-dd HH:mm";
constexpr std::string_view TIME_FORMAT_2 = "yyyy-MM-dd HH:mm:ss";

// Null until a configuration with a server part is there, so callers test it or rely on an earlier
// test.
const VobServerConfig* Config() {
    return VobSDK::appConfig() ? VobSDK::appConfig()->getServerConfig() : nullptr;
}

struct Window {
    DateTime start, end;
    // A window whose times can't be read is never open.
    bool IsOpen() const {
        return start <= VobSDKServerConfig::ServerTime() && VobSDKServerConfig::ServerTime() <= end;
    }
};
Window ReadWindow(const std::string& start, const std::string& end, std::string_view format) {
    const auto from = DateTime::Parse(start, format), to = DateTime::Parse(end, format);
    // If either time fails to parse, the start lies after the end, and no moment can satisfy both
    // comparisons in IsOpen.
    return from && to ? Window{*from, *to} : Window{DateTime(2, 1, 1), DateTime()};
}

// The next three functions may only be called when there is a Config().
bool IsMaintained() {
    const auto& update = Config()->update;
    return update && update->isMaintain && update->isMaintain->state == "1";
}
Window MaintenanceWindow() {
    // Dereferences both optional parts, so IsMaintained() must have returned true for the same
    // configuration.
    const auto& maintain = *Config()->update->isMaintain;
    return ReadWindow(maintain.startAt, maintain.endAt, TIME_FORMAT);
}
std::string MaintenanceMessage() { return Config()->Message(&VobServerConfig::Content::maintain); }

// `onLoaded` isn't called when there is no configuration.
void LoadConfigAgain(std::function<void()> onLoaded) {
    VobSDK::shareInstance().loadAppConfig(
        "server_config",
        [onLoaded = std::move(onLoaded)](const VobException& error, const VobAppConfig& answer) {
            Log::Info("OnAppConfigLoadFinished 2");
            // A failed load changes nothing: the open maintenance panel stays as it is and the
            // player can try again.
            if (!error.isNone() || answer.isNull() || !answer.getServerConfig()) return;
            // Has to be renewed with the configuration, because ServerTime adds the seconds since
            // this moment to the SDK's time stamp. With the old value, the time between the two
            // loads would be counted twice.
            VobSDKLogin::Instance()->LoadAppConfigTime = engine::Clock::RealSeconds();
            onLoaded();
        });
}

bool IsWhitelisted(const VobServerConfig& config) {
    const std::string account = VobSession::currentSession().getVobId();
    // Without a signed-in account nobody is whitelisted; otherwise an entry with an empty name
    // would match.
    if (account.empty() || !config.loginBox) return false;
    const auto& list = config.loginBox->whiteList;
    return std::any_of(list.begin(), list.end(),
                       [&](const auto& entry) { return entry.userList == account; });
}

void OpenStore() {
    const VobServerConfig* config = Config();
    if (!config || !config->update) return;
    const auto platform = engine::System::CurrentPlatform();
    const std::string& page =
        platform == engine::Platform::Android ? config->update->googleUrl : config->update->appleUrl;
    // On other platforms the page chosen above is ignored and no browser opens.
    if (platform == engine::Platform::Android || platform == engine::Platform::IOS)
        engine::System::OpenBrowser(page);
}

}  // namespace

// Takes the stamp as the time of the last load and adds the real time passed since then, in
// milliseconds: a stamp of 1700000000 and 12.5 seconds give 1700000012500. Without a stamp it
// counts from 1970. The windows' texts are compared with the result as they stand, so they must be
// in the same time zone.
DateTime VobSDKServerConfig::ServerTime() {
    const double passed = engine::Clock::RealSeconds() - VobSDKLogin::Instance()->LoadAppConfigTime;
    const int64_t stamp = VobSDK::serverTimestamp().value_or(0);
    return DateTimeUtil::ConvertToESTDateTime(
        DateTime::Since1970(stamp * 1000 + static_cast<int64_t>(passed * 1000)));
}

// --- The checks in their order ---------------------------------------------------------------------------

Routine VobSDKServerConfig::OnLoadAppConfig(std::function<void()> onFin, std::function<void()> onCancel) {
    // Whitelisted accounts skip all checks, even a forced update, and don't get the login notice.
    if (!Config() || IsWhitelisted(*Config())) {
        onFin();
        co_return;
    }
    if (IsMaintained()) {
        bool goesOn = false;
        // The reference to the local variable holds because this routine stays suspended, with its
        // locals alive, until onMaintain has ended.
        co_await onMaintain([&goesOn](bool answer) { goesOn = answer; });
        if (!goesOn) {
            onCancel();
            co_return;
        }
    }
    // A retry of the maintenance may have brought another configuration.
    const VersionCheckResult version = Config() ? checkVersion(*Config()) : VersionCheckResult::SUCCESSFUL;
    if (version == VersionCheckResult::FORCE_UPDATE) {
        co_await engine::Seconds(1);
        co_await onGoToStore();
        onCancel();
        co_return;
    }
    if (version == VersionCheckResult::UPDATE) co_await OfferUpdate(onCancel);

    // Read only now, since the waits above may have outlived the configuration that the checks
    // began with.
    const VobServerConfig* config = Config();
    if (config && config->loginBox && config->loginBox->showLoginPop == "1" &&
        ReadWindow(config->loginBox->startTime, config->loginBox->endTime, TIME_FORMAT_2).IsOpen()) {
        ShouldShowNotify = true;
        NotifyContent = config->Message(&VobServerConfig::Content::loginTip);
    }
    onFin();
}

// Requires IsMaintained(). Outside the announced window the player goes on at once without seeing
// the panel; otherwise the routine waits until one of the two signals is raised.
Routine VobSDKServerConfig::onMaintain(std::function<void(bool goesOn)> onEnd) {
    const Window announced = MaintenanceWindow();
    Log::Info("Maintain {0}", ServerTime().Format(TIME_FORMAT_2));
    if (!announced.IsOpen()) {
        onEnd(true);
        co_return;
    }

    const Signal over, left;  // the maintenance has ended; the player gave up
    // Runs each time the player retries. It ends the wait only if the new configuration no longer
    // reports maintenance; else the open panel gets the new message and times.
    const auto retry = [over, left] {
        LoadConfigAgain([over, left] {
            if (over.IsEnded() || left.IsEnded()) return;  // the player has moved on
            if (!IsMaintained()) return over.Raise();
            const Window later = MaintenanceWindow();
            OverlayDialogMaitain::Update(MaintenanceMessage(), later.start, later.end);
        });
    };
    OverlayDialogMaitain::Open(
        MaintenanceMessage(), announced.start, announced.end, [over] { over.Raise(); }, retry,
        [left] { left.Raise(); });
    co_await engine::Until([over, left] { return over.IsEnded() || left.IsEnded(); });
    if (left.IsEnded()) engine::System::OpenBrowser(Deployment::Get("community.facebook"));
    // The panel may still be there when the retry has ended the maintenance.
    if (auto* dialogs = DialogManager::Instance(); dialogs && dialogs->OverlayMaintain)
        dialogs->OverlayMaintain->SetActive(false);
    // Giving up takes precedence: if both signals have been raised by now, the answer is still
    // false.
    onEnd(!left.IsEnded());
}

// Needs a Config(), which a FORCE_UPDATE result implies. Only the way to the store raises the
// signal; the other action quits the app, so there is no way past this dialog into the game.
Routine VobSDKServerConfig::onGoToStore() {
    const Signal answered;
    OverlayDialogWarning::Open(
        MessageStyle::Ok, Localize("VersionUpdate"),
        Config()->Message(&VobServerConfig::Content::forceUpdate), [] { engine::Engine::Quit(); },
        [answered] {
            OpenStore();
            answered.Raise();
        },
        {}, {}, Localize("Common_goto_store"));
    co_await answered;
}

Routine VobSDKServerConfig::OfferUpdate(std::function<void()> onCancel) {
    const Signal answered;
    // Captured by reference, which holds because the routine waits for the signal before it ends.
    bool wantsStore = false;
    OverlayDialogWarning::Open(
        MessageStyle::YesNo, Localize("VersionUpdate"), Config()->Message(&VobServerConfig::Content::update),
        [answered] { answered.Raise(); }, {},
        [answered, &wantsStore] {
            // Set before the signal is raised, so that the routine finds the choice when it wakes.
            // The other answers raise the signal alone and leave it false.
            wantsStore = true;
            answered.Raise();
        },
        [answered] { answered.Raise(); }, {}, {}, Localize("Common_goto_store"));
    co_await answered;
    if (!wantsStore) co_return;
    OpenStore();
    onCancel();
}

// --- Versions --------------------------------------------------------------------------------------------

VobSDKServerConfig::VersionCheckResult VobSDKServerConfig::checkVersion(const VobServerConfig& config) {
    if (!config.loginBox) return VersionCheckResult::SUCCESSFUL;
    const std::vector<int32_t> app = getVersion(engine::System::AppVersion());
    // Both limits include the version they name, since equal versions compare as 0. With
    // forceVersion 1.3.0 and version 1.4.0, app 1.3.0 is forced to update, 1.4.0 is offered the
    // update and 1.4.1 passes. The forced limit is tested first, as an app below both must not get
    // the mere offer.
    if (isGreaterOrEqual(getVersion(config.loginBox->forceVersion), app) >= 0)
        return VersionCheckResult::FORCE_UPDATE;
    if (isGreaterOrEqual(getVersion(config.loginBox->version), app) >= 0) return VersionCheckResult::UPDATE;
    return VersionCheckResult::SUCCESSFUL;
}

std::vector<int32_t> VobSDKServerConfig::getVersion(const std::string& version) {
    std::vector<int32_t> parts;
    // The condition includes the end of the text, so an empty last part counts too: "1.12.3" gives
    // 1, 12, 3, while "1." gives 1, 0 and an empty text a single 0. An empty limit therefore holds
    // back no app whose first number is 1 or more.
    for (size_t start = 0; start <= version.size();) {
        const size_t point = std::min(version.find('.', start), version.size());
        parts.push_back(StringExtension::ToInt(version.substr(start, point - start), 0));
        start = point + 1;
    }
    return parts;
}

int32_t VobSDKServerConfig::isGreaterOrEqual(const std::vector<int32_t>& a, const std::vector<int32_t>& b) {
    // Compares part by part as numbers, so 1.10 is above 1.9. If one list is the beginning of the
    // other, the shorter is the lower: 1.2 comes before 1.2.0, and a limit of 1.2 doesn't include
    // app 1.2.0.
    const auto order = a <=> b;
    return order > 0 ? 1 : order < 0 ? -1 : 0;
}

}  // namespace game
