#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "framework/util/Singleton.h"
#include "sdk/account/LoginScenes.h"

namespace game {

// The SDK's account management: the player's profile, and the ways to log in and to bind.
class VobAccountManagementGuideline : public Singleton<VobAccountManagementGuideline> {
public:
    using ProfileListener = std::function<void(const VobException& exception, VobUserProfile profile)>;

    void setAccountManagementGuidelineDelegate(std::function<void(const VobSession&)> onSessionExpired) const;
    void loadUser(ProfileListener listener);
    // Uses the profile that the SDK holds if it belongs to this session; the listener then runs within the
    // call.
    void loadUserFromServerOrCache(ProfileListener listener);
    VobUserProfile getUserProfile() const {
        return VobUserProfile(Sdk().Call<AndroidObject>("getUserProfile"));
    }

    // Hubs for VobLoginScene and VobBindingScene.
    AndroidObject getAccountLoginScene() const;
    AndroidObject getAccountBindScene() const;

private:
    struct Compat;
    static AndroidObject Sdk();
    void setSupportTypes(std::vector<std::string> types);
    std::shared_ptr<Compat> mCompatProxy;
};

}  // namespace game
