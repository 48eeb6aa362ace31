/*
 * Wraps the SDK's shared account management object, which is fetched anew for each call. Before a
 * profile is loaded, the supported login types are stored where a Java proxy can read them, since
 * the SDK asks for them, and for the current session, by calling back. A loaded profile reaches
 * its listener through a queued callback, whereas a matching profile that the SDK already holds is
 * handed over directly. The two hubs returned at the end are what the login and binding scenes are
 * constructed from.
 */
#include "sdk/account/VobAccountManagementGuideline.h"

#include <mutex>

#include "sdk/BrumoPlayer.h"
#include "sdk/VobSDK.h"

namespace game {
namespace {

const std::string Package = "com.vob.sdk.accountmanagementguideline.";

}  // namespace

// Read by the SDK on its own threads.
struct VobAccountManagementGuideline::Compat {
    // Guards the list below, which setSupportTypes replaces while the SDK may be reading it.
    std::mutex mutex;
    std::vector<std::string> mSupportLoginTypes;
};

AndroidObject VobAccountManagementGuideline::Sdk() {
    return AndroidClass(Package + "VobAccountManagementGuideline")
        .CallStatic<AndroidObject>("sharedInstance");
}

void VobAccountManagementGuideline::setAccountManagementGuidelineDelegate(
    std::function<void(const VobSession&)> onSessionExpired) const {
    Sdk().Call("setAccountManagementGuidelineDelegate",
               QueuedListener(Package + "VobAccountManagementGuidelineDelegate", "onSessionExpired",
                              [onSessionExpired = std::move(onSessionExpired)](const AndroidArgs& args) {
                                  // The delegate is registered even for an empty function; an
                                  // expired session is then ignored.
                                  if (onSessionExpired)
                                      onSessionExpired(VobSession(args[0].As<AndroidObject>()));
                              }));
}

// The proxy is registered only on the first call; later calls just replace the list that it reads.
void VobAccountManagementGuideline::setSupportTypes(std::vector<std::string> types) {
    if (!mCompatProxy) {
        mCompatProxy = std::make_shared<Compat>();
        // A plain AndroidProxy, because both methods have to return a value to the SDK, which the
        // callbacks of a QueuedListener here don't do.
        Sdk().Call("setCompatProxy",
                   std::make_shared<AndroidProxy>(
                       Package + "VobAccountManagerGuidelineCompatProxy",
                       std::map<std::string, AndroidProxy::Method>{
                           {"getVobSession",
                            [](const AndroidArgs&) {
                                // Looked up at every request, so a change of account needs no new
                                // proxy.
                                return AndroidValue(VobSession::currentSession().GetObject());
                            }},
                           {"getSupportedLoginTypes", [compat = mCompatProxy](const AndroidArgs&) {
                                // The lambda shares ownership of the state instead of capturing
                                // this, and the lock is held until the Java list has been built.
                                const std::lock_guard lock(compat->mutex);
                                return AndroidValue(VobObject::ListToList(&compat->mSupportLoginTypes));
                            }}}));
    }
    // Locked only after setCompatProxy has returned. If the lock were held during that call and
    // the SDK asked for the types from within it, the two would block each other.
    const std::lock_guard lock(mCompatProxy->mutex);
    mCompatProxy->mSupportLoginTypes = std::move(types);
}

void VobAccountManagementGuideline::loadUser(ProfileListener listener) {
    setSupportTypes(VobSDK::shareInstance().supportTypes());
    Sdk().Call("loadUser",
               QueuedListener(Package + "VobAccountManagementGuideline$VobAccountManagementGuidelineListener",
                              "onComplete", [listener = std::move(listener)](const AndroidArgs& args) {
                                  listener(VobException(args[0].As<AndroidObject>()),
                                           VobUserProfile(args[1].As<AndroidObject>()));
                              }));
}

void VobAccountManagementGuideline::loadUserFromServerOrCache(ProfileListener listener) {
    VobUserProfile profile = getUserProfile();
    const VobSession session = VobSession::currentSession();
    // The null check must come first, as the others call into the profile. A profile without
    // bindings is loaded again, and so is one with the right id but another login type, for
    // example after the player switched from a guest login to Google on the same account.
    if (!profile.isNull() && !profile.getBindingProfiles().empty() &&
        profile.getVobID() == session.getVobId() && profile.getLoginTypeEnum() == session.getLoginType()) {
        listener(VobException(), std::move(profile));
    } else {
        loadUser(std::move(listener));
    }
}

AndroidObject VobAccountManagementGuideline::getAccountLoginScene() const {
    // The hub gets the application; the passport's scenes pass the current activity themselves
    // when a step starts.
    return Sdk().Call<AndroidObject>("getAccountLoginScene", BrumoPlayer::getApplication());
}
AndroidObject VobAccountManagementGuideline::getAccountBindScene() const {
    return Sdk().Call<AndroidObject>("getAccountBindScene", BrumoPlayer::getApplication());
}

}  // namespace game
