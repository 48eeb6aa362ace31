#pragma once

#include <functional>
#include <string>

#include "framework/util/Singleton.h"
#include "sdk/VobObject.h"

namespace game {

// Message boxes, toasts and the like of the device. A box or the toast can be replaced by one of the game's.
class VobSDKUtils : public Singleton<VobSDKUtils> {
public:
    using MsgBoxReturn = std::function<void(bool sure)>;  // on the main thread

    std::function<void(std::string message)> showToastListener;
    std::function<void(std::string message, std::string title, std::string ok, std::string cancle,
                       MsgBoxReturn)>
        showMsgBoxListener1;
    std::function<void(std::string message, std::string title, std::string ok, MsgBoxReturn)>
        showMsgBoxListener2;

    void ShowMsgBox(const std::string& message, const std::string& title, const std::string& ok,
                    const std::string& cancle, MsgBoxReturn listener) const;
    void ShowMsgBox(const std::string& message, const std::string& title, const std::string& ok,
                    MsgBoxReturn listener) const;
    void ShowToast(const std::string& message) const;
    void OpenBrowser(const std::string& url) const;
    // The device doesn't tell how its share sheet ended: the listener always gets true.
    void ShareMore(const std::string& title, const std::string& message, const std::string& image,
                   std::function<void(bool sure)> listener) const;
    void FetchGooglePlayToken(std::function<void(bool succeed, std::string token)> listener) const;

    static bool isNetworkConnected();
    std::string getCountryCode() const;
    // Whether the new password is allowed, and was repeated correctly. If not, a toast says what is wrong.
    bool checkPassword(const std::string& pwd1, const std::string& pwd2) const;
};

// The addresses of the maker's support pages.
class VobURLBundle : public VobObject {
public:
    static VobURLBundle shareInstance() {
        return VobURLBundle(
            AndroidClass("com.vob.sdk.VobURLBundle").CallStatic<AndroidObject>("sharedInstance"));
    }
    std::string forumURL() const { return mObject.Call<std::string>("forumURL"); }
    std::string livechatURL() const { return mObject.Call<std::string>("livechatURL"); }
    std::string paymentLivechatURL() const { return mObject.Call<std::string>("paymentLivechatURL"); }
    std::string serviceURL() const { return mObject.Call<std::string>("serviceURL"); }
    std::string reportScoreUrl() const;  // holds the access key: never to be logged

private:
    using VobObject::VobObject;
};

}  // namespace game
