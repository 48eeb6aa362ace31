/*
 * Passes small device services on to static Java methods, from message boxes and toasts to network
 * and country queries. Boxes and toasts go first to a replacement that the game may have set, and
 * reach the device only when there is none. Answers of the device's boxes and of the token request
 * come back through listener proxies. The password check reports through the same toast as
 * everything else.
 */
#include "sdk/VobSDKUtils.h"

#include <algorithm>

#include "engine/base/Format.h"
#include "engine/base/Utf8.h"
#include "framework/shared/Deployment.h"
#include "sdk/BrumoPlayer.h"
#include "sdk/VobSDK.h"
#include "sdk/account/VobSession.h"

namespace game {
namespace {

const AndroidClass Plugin("com.brumo.plugin.VobSDKUtils");
const AndroidClass DeviceUtil("com.vob.util.DeviceUtil");

// Turns the C++ callback into a Java listener. Without a callback onComplete stays empty, but
// QueuedListener is called all the same, so the Java method still gets its full number of
// arguments.
std::shared_ptr<AndroidProxy> BoxListener(VobSDKUtils::MsgBoxReturn listener) {
    std::function<void(const AndroidArgs&)> onComplete;
    if (listener)
        onComplete = [listener = std::move(listener)](const AndroidArgs& args) {
            listener(args[0].As<bool>());
        };
    return QueuedListener("VobSDKUtils$MsgBoxReturnListener", "onComplete", std::move(onComplete));
}

}  // namespace

void VobSDKUtils::ShowMsgBox(const std::string& message, const std::string& title, const std::string& ok,
                             const std::string& cancle, MsgBoxReturn listener) const {
    // The replacement takes over the whole box, including the duty to call the listener.
    if (showMsgBoxListener1) return showMsgBoxListener1(message, title, ok, cancle, std::move(listener));
    Plugin.CallStatic("ShowMsgBox", message, title, ok, cancle, BoxListener(std::move(listener)));
}

void VobSDKUtils::ShowMsgBox(const std::string& message, const std::string& title, const std::string& ok,
                             MsgBoxReturn listener) const {
    // This form has its own replacement: setting showMsgBoxListener1 alone leaves it on the
    // device's box.
    if (showMsgBoxListener2) return showMsgBoxListener2(message, title, ok, std::move(listener));
    Plugin.CallStatic("ShowMsgBox", message, title, ok, BoxListener(std::move(listener)));
}

void VobSDKUtils::ShowToast(const std::string& message) const {
    if (showToastListener) return showToastListener(message);
    Plugin.CallStatic("ShowToast", message);
}

void VobSDKUtils::OpenBrowser(const std::string& url) const { Plugin.CallStatic("OpenBrowser", url); }

void VobSDKUtils::ShareMore(const std::string& title, const std::string& message, const std::string& image,
                            std::function<void(bool sure)> listener) const {
    Plugin.CallStatic("ShareMore", title, message, image);
    // Runs before ShareMore returns, whatever the player does with the sheet.
    if (listener) listener(true);
}

void VobSDKUtils::FetchGooglePlayToken(std::function<void(bool succeed, std::string token)> listener) const {
    Plugin.CallStatic("FetchGoogleToken",
                      QueuedListener("VobSDKUtils$TokenListener", "onComplete",
                                     [listener = std::move(listener)](const AndroidArgs& args) {
                                         if (listener)
                                             listener(args[0].As<bool>(), args[1].As<std::string>());
                                     }));
}

bool VobSDKUtils::isNetworkConnected() {
    return DeviceUtil.CallStatic<bool>("isNetworkConnected", BrumoPlayer::getApplication());
}
std::string VobSDKUtils::getCountryCode() const {
    return DeviceUtil.CallStatic<std::string>("getCountryCode", BrumoPlayer::getApplication());
}

bool VobSDKUtils::checkPassword(const std::string& pwd1, const std::string& pwd2) const {
    const auto has = [&](bool (*fits)(char)) { return std::any_of(pwd1.begin(), pwd1.end(), fits); };
    // The length is counted in characters, while the tests for digits and letters look at single
    // bytes. That works for UTF-8, where the bytes of longer characters lie above the ASCII range.
    const int characters = engine::CountCharacters(pwd1);
    const bool isStrong = characters >= 8 && characters <= 16 &&
                          has([](char c) { return c >= '0' && c <= '9'; }) &&
                          has([](char c) { return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z'); });
    // The first case that applies decides the toast, so the repetition matters only once the
    // password is strong. With "abcd1234" and "abcd1235", the 8 characters with digits and letters
    // pass, and the mismatch is shown.
    const char* wrong = pwd1.empty()   ? "请输入新密码"
                        : !isStrong    ? "8-16个字符,至少包含1个数字以及1个字母"
                        : pwd2.empty() ? "请输入确认密码"
                        : pwd1 != pwd2 ? "确认密码不匹配"
                                       : nullptr;
    if (wrong) ShowToast(wrong);
    return !wrong;
}

std::string VobURLBundle::reportScoreUrl() const {
    // Reads the session at each call, so an address built before a change of account carries the
    // earlier key.
    return Deployment::Get("reports.address") + engine::Format("/score?game_id={0}&signed_key={1}",
                                                               VobSDK::shareInstance().getGameId(),
                                                               VobSession::currentSession().getAccesskey());
}

}  // namespace game
