/*
 * Turns what the Java session and profile objects answer into enum values, log lines and C++
 * lists. The getters of a binding call Java without a null check, so null bindings are dropped
 * while the list is read into mUsers, which getBindingProfile then searches.
 */
#include "sdk/account/VobSession.h"

#include "engine/base/Format.h"
#include "sdk/VobSDK.h"

namespace game {

VobSDKConstant::VobLoginType VobSession::getLoginType() const {
    if (isNull()) return VobSDKConstant::VobLoginType::NONE;
    return static_cast<VobSDKConstant::VobLoginType>(
        ObjectToEnum(mObject.Call<AndroidObject>("getLoginType")));
}

std::string VobSession::ToString() const {
    return engine::Format(
        "VobSession Session loginType: {0}\nVobSession Session VOB Id: {1}\nVobSession Session bind state: "
        "{2}\nVobSession Session thirdPlatformId: {3}\n",
        VobSDKConstant::NameOf(getLoginType()), getVobId(), isHasBind(), getThirdPlatformId());
}

// The key of a guest's binding names the device, and whoever knows it owns the account.
std::string VobUserBindingProfile::ToString() const {
    return engine::Format("type:{0} name:{1} bind:{2} key:{3}…", getType(), getDisplayName(), isHasBound(),
                          getKey().substr(0, 4));
}

VobSDKConstant::GuestBindState VobUserProfile::getDeviceBindState() {
    return VobSDK::shareInstance().GetGuestBindState(*this);
}

const std::vector<VobUserBindingProfile>& VobUserProfile::getBindingProfiles() {
    // Replaces the old list even when the profile is null: the result is then empty, and since
    // mUsers has a value, getBindingProfile doesn't ask again.
    mUsers.emplace();
    const AndroidObject list = isNull() ? AndroidObject() : mObject.Call<AndroidObject>("getBindingProfiles");
    for (VobUserBindingProfile& binding : ListFrom<VobUserBindingProfile>(list))
        if (!binding.isNull()) mUsers->push_back(std::move(binding));
    return *mUsers;
}

// The result points into mUsers, so the next call of getBindingProfiles, which replaces that list,
// leaves it dangling.
const VobUserBindingProfile* VobUserProfile::getBindingProfile(VobSDKConstant::VobLoginType type) {
    if (!mUsers) getBindingProfiles();
    for (const VobUserBindingProfile& binding : *mUsers)
        if (binding.getTypeEnum() == type) return &binding;
    return nullptr;
}

}  // namespace game
