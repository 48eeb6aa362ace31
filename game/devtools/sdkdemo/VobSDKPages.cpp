/*
 * Three developer pages for the account and store services, each reached through VobSDKUI. The
 * account page draws itself from the current user profile and binds further logins to it. The
 * switch page signs in with another account and, on success, opens the main page. The shop page
 * asks VobPayment for its products and makes one row for each. The pages keep no account or store
 * data of their own: they ask the shared SDK objects again when shown or tapped, and results come
 * back through callbacks.
 */
#include "game/devtools/sdkdemo/VobSDKPages.h"

#include <algorithm>

#include "engine/assets/Layout.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "framework/widget/ButtonExtension.h"
#include "game/devtools/sdkdemo/VobSDKMainUI.h"
#include "game/devtools/sdkdemo/VobSDKUI.h"
#include "sdk/VobPushNotification.h"
#include "sdk/VobSDK.h"
#include "sdk/VobSDKUtils.h"
#include "sdk/account/VobAccountManagementGuideline.h"
#include "sdk/account/VobLogin.h"

namespace game {

using engine::Format;
using engine::Log;
using LoginType = VobSDKConstant::VobLoginType;

namespace {

void Toast(const std::string& text) { VobSDKUtils::Instance()->ShowToast(text); }

// Fetches the profile again at each call, so a refresh after a successful bind works with what the
// SDK holds at that moment.
VobUserProfile Profile() { return VobAccountManagementGuideline::Instance()->getUserProfile(); }

}  // namespace

// --- The account -----------------------------------------------------------------------------------------

void VobSDKAccountInfoUI::onBindUI() {
    // The buttons differ only in the VobLogin method they start, so that method is passed as a
    // member pointer. VobLogin::Instance() is looked up at the tap, not while the page is being
    // set up, and every result ends in OnBindFinished.
    const auto bind = [this](engine::Button& button, void (VobLogin::*way)(VobLogin::BindListener)) {
        BindTap(button, UiSound::None, [this, way] {
            (VobLogin::Instance()->*way)(Guard(
                [this](const VobException& error, const std::string& id) { OnBindFinished(error, id); }));
        });
    };
    bind(*mFacebookBind, &VobLogin::BindToFacebook);
    bind(*mGooglePlayBind, &VobLogin::BindToGooglePlay);
    bind(*mVobPassportBind, &VobLogin::BindToVobPassport);
    BindTap(*mSwitch, UiSound::None, [] { VobSDKUI::self().SwitchAccount->ShowUI(); });
}

// Redraws the whole page from one profile. It runs at each showing and again after a successful
// bind, so it must set both states of every text and button, not just the newly bound ones.
void VobSDKAccountInfoUI::UpdateAccount() {
    VobUserProfile profile = Profile();
    mVobID->SetText(Format("VobID:{0}", profile.getVobID()));
    mLoginType->SetText(Format("LoginType:{0}", profile.getLoginType()));
    // A null profile is never passed to GetGuestBindState; it counts as NONE and gets the last of
    // the three texts below.
    const auto device = profile.isNull() ? VobSDKConstant::GuestBindState::NONE
                                         : VobSDK::shareInstance().GetGuestBindState(profile);
    mDeviceName->SetText(device == VobSDKConstant::GuestBindState::BIND_CURRENT_DEVICE ? "已绑定(当前设备)"
                         : device == VobSDKConstant::GuestBindState::BIND_NO_CURRENT_DEVICE
                             ? "已绑定(其它设备)"
                             : "无");
    bool isAnyBound = false;
    // Handles one login type. A bound type shows its display name and hides its button; an unbound
    // one, or any type of a null profile, shows an empty name and the button. With only Facebook
    // bound, the Facebook button disappears, the other two stay, and isAnyBound ends up true.
    const auto show = [&](LoginType type, engine::Text& name, engine::Button& bind) {
        const VobUserBindingProfile* binding = profile.isNull() ? nullptr : profile.getBindingProfile(type);
        const bool isBound = binding && binding->isHasBound();
        name.SetText(isBound ? binding->getDisplayName() : "");
        bind.GetObject().SetActive(!isBound);
        isAnyBound = isAnyBound || isBound;
    };
    show(LoginType::FACEBOOK, *mFacebookName, *mFacebookBind);
    show(LoginType::GOOGLE_PLAY, *mGooglePlayName, *mGooglePlayBind);
    show(LoginType::VOB_PASSPORT, *mVobPassportName, *mVobPassportBind);
    // Must come after the three show calls, since they collect isAnyBound. The tip is visible only
    // while nothing is bound.
    mBinTipText->GetObject().SetActive(!isAnyBound);
}

// The order of the tests matters: a boundAccountId that comes with an error is reported before the
// code is looked at, so the player learns which account already holds that login. Only success
// redraws the page; after an error it stays as it was.
void VobSDKAccountInfoUI::OnBindFinished(const VobException& exception, const std::string& boundAccountId) {
    // Codes are compared as text, because getCode() returns a string.
    constexpr const char* CancelledTooOften = "111405";
    if (exception.isNone()) {
        Toast("绑定成功!");
        UpdateAccount();
    } else if (!boundAccountId.empty()) {
        VobSDKUtils::Instance()->ShowMsgBox(
            Format("绑定失败。改账号在游戏内已经绑定了Vob ID：{0}", boundAccountId), "账号绑定", "确认", {});
    } else if (exception.getCode() == CancelledTooOften) {
        Toast("多次取消登陆，需要到账号中心去登陆GameCenter！");
    } else {
        Toast("操作失败 错误码:" + exception.getCode());
    }
}

// --- Another account -------------------------------------------------------------------------------------

void VobSDKSwitchAccountUI::onBindUI() {
    // Same pattern as on the account page, but with the listener type that delivers a VobSession
    // in place of an account id.
    const auto bind = [this](engine::Button& button, void (VobLogin::*way)(VobLogin::Listener)) {
        BindTap(button, UiSound::None, [this, way] {
            (VobLogin::Instance()->*way)(Guard([this](const VobException& error, const VobSession& session) {
                OnLoginFinished(error, session);
            }));
        });
    };
    bind(*mFaceBook, &VobLogin::SwitchToFacebook);
    bind(*mGooglePlay, &VobLogin::SwitchToGooglePlay);
    // The device button has no Switch method of its own; it signs in as a guest.
    bind(*mDevice, &VobLogin::GuestLogin);
    bind(*mVobPassport, &VobLogin::SwitchToVobPassport);
}

void VobSDKSwitchAccountUI::onShow() {
    const VobUserProfile profile = Profile();
    // An empty id means there is no account to show, so both texts are cleared and no bare
    // "VobID:" label is left.
    const std::string id = profile.getVobID();
    mVobID->SetText(id.empty() ? "" : Format("VobID:{0}", id));
    mLoginType->SetText(id.empty() ? "" : Format("LoginType:{0}", profile.getLoginType()));
    // VobLogin is shared with VobSDKUI, so the hook is set only while this page is shown; onHide
    // replaces it with an empty one.
    VobLogin::Instance()->setCheckStateBox(CheckStateBox);
}

void VobSDKSwitchAccountUI::onHide() { VobLogin::Instance()->setCheckStateBox({}); }

// Decides whether a login that was started here may go on, by handing true or false to the
// callback. An account that would be newly created needs the player's consent, so there the
// message box gets the callback and answers it.
void VobSDKSwitchAccountUI::CheckStateBox(const std::string& accountId, VobSDKConstant::AccountState state,
                                          LoginType loginType, std::function<void(bool)> callback) {
    if (state == VobSDKConstant::AccountState::CreateAccount)
        return VobSDKUtils::Instance()->ShowMsgBox("没有绑定过VobID 要以全新Vob ID进入游戏吗？", "提示",
                                                   "确认", "取消", std::move(callback));
    const VobSession session = VobSession::currentSession();
    // All three must match for the login to count as the current one: a valid session, the same
    // login type and the same id. The same id reached through another login type still goes on to
    // callback(true).
    if (session.isValid() && session.getLoginType() == loginType && session.getVobId() == accountId)
        return Toast("已经是当前账号，无需切换");
    callback(true);
}

// Sorts the result into three cases: no session and no error gives a toast, any error goes to
// ShowLoginError, even if a session came with it, and the rest is a success.
void VobSDKSwitchAccountUI::OnLoginFinished(const VobException& exception, const VobSession& session) {
    if (session.isNull() && exception.isNone()) return Toast("获取Token失败，请重新登陆！");
    if (!exception.isNone()) return VobSDKUI::ShowLoginError(exception);
    VobPushNotification::shareInstance().initialize();
    CloseUI();
    VobSDKUI::self().Main->ShowUI();
}

// --- The store -------------------------------------------------------------------------------------------

void VobSDKShopUI::onShow() {
    // The template only serves as a pattern for the rows, so it is hidden before the products
    // arrive.
    mItemTemplate->SetActive(false);
    VobPayment::Instance()->initialize(
        Guard([this](const std::vector<VobGameItem>& items) { OnGameItemLoad(items); }));
}

void VobSDKShopUI::OnGameItemLoad(const std::vector<VobGameItem>& items) {
    Log::Info("OnGameItemLoad");
    for (const VobGameItem& item : items) {
        // The currency has to be set before getFormattedPrice() is called below, so that the price
        // text is made with USD selected.
        item.getPurchase().setCurrency(VobSDKConstant::Currency::USD);
        engine::Object* row = engine::Layout::Clone(*mItemTemplate, mContent.Get());
        // The template was made inactive in onShow, so its copy has to be switched on.
        row->SetActive(true);
        row->GetBelow<engine::Text>()->SetText(
            Format("{0}:{1}", item.getTitle(), item.getPurchase().getFormattedPrice()));
        // Keeps a copy of the id, not the item: `item` refers to an element of the list that was
        // passed in, while the tap comes later. onBuyItem then looks the product up by that id.
        BindTap(*row->Get<engine::Button>(), UiSound::None, [id = item.getId()] { onBuyItem(id); });
    }
}

void VobSDKShopUI::onBuyItem(const std::string& pcId) {
    const VobGameItem* item = VobPayment::Instance()->GetGameItem(pcId);
    // An id that VobPayment doesn't know ends here without a message.
    if (!item) return;
    // The return value only tells whether the purchase has started. Its outcome arrives in the
    // callback, which just logs it and needs nothing from the page, so the page may be closed
    // meanwhile.
    const bool hasBegun =
        VobPayment::Instance()->buyItem(*item, [](const VobException& exception, bool isCancelled) {
            Log::Info("OnItemBuy:{0} UserCalcel:{1}", exception.getCode(), isCancelled);
        });
    if (!hasBegun) Toast("pay do not ready!");
}

}  // namespace game
