#pragma once

#include <optional>
#include <string>
#include <vector>

#include "sdk/VobObject.h"
#include "sdk/VobSDKConstant.h"

namespace game {

// The session of the player who is signed in with the SDK. After another sign-in, an object still holds the
// old session.
class VobSession : public VobObject {
public:
    using VobObject::VobObject;

    static VobSession currentSession() {
        return VobSession(Class().GetStatic<AndroidObject>("currentSession"));
    }
    static void invalidateCurrentSession() { Class().CallStatic("invalidateCurrentSession"); }

    // All of them are empty when there is no session. The keys are secrets.
    std::string getAccesskey() const { return Text("getAccesskey"); }
    std::string getVobId() const { return Text("getVobId"); }  // decimal
    std::string getThirdPlatformId() const { return Text("getThirdPlatformId"); }
    std::string getThirdPlatformAccessKey() const { return Text("getThirdPlatformAccessKey"); }
    bool isHasBind() const { return !isNull() && mObject.Call<bool>("isHasBind"); }
    bool isValid() const { return !isNull() && !mObject.Call<bool>("isSessionExpired"); }
    VobSDKConstant::VobLoginType getLoginType() const;
    std::string ToString() const;  // for the log, without the keys

private:
    static AndroidClass Class() { return AndroidClass("com.vob.sdk.account.VobSession"); }
    std::string Text(const char* getter) const { return isNull() ? "" : mObject.Call<std::string>(getter); }
};

// One login that leads to the account.
class VobUserBindingProfile : public VobObject {
public:
    using VobObject::VobObject;

    std::string getType() const { return mObject.Call<std::string>("getType"); }
    VobSDKConstant::VobLoginType getTypeEnum() const { return VobSDKConstant::LoginTypeOf(getType()); }
    bool isHasBound() const { return mObject.Call<bool>("isHasBound"); }
    std::string getDisplayName() const { return mObject.Call<std::string>("getDisplayName"); }
    std::string getKey() const { return mObject.Call<std::string>("getKey"); }
    std::string ToString() const;
};

class VobUserProfile : public VobObject {
public:
    using VobObject::VobObject;

    std::string getVobID() const { return isNull() ? "" : mObject.Call<std::string>("getVobID"); }
    std::string getLoginType() const { return isNull() ? "" : mObject.Call<std::string>("getLoginType"); }
    VobSDKConstant::VobLoginType getLoginTypeEnum() const {
        return VobSDKConstant::LoginTypeOf(getLoginType());
    }
    VobSDKConstant::GuestBindState getDeviceBindState();

    const std::vector<VobUserBindingProfile>& getBindingProfiles();  // as they are now
    // The first of a type, or none. Asks the SDK only at the first call.
    const VobUserBindingProfile* getBindingProfile(VobSDKConstant::VobLoginType type);

private:
    std::optional<std::vector<VobUserBindingProfile>> mUsers;
};

}  // namespace game
