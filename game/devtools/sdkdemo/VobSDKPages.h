/*
 * Declares the three pages that VobSDKUI holds as fields: bound logins, account switching and the
 * store. Each fills itself in onShow; the two account pages also connect their buttons once in
 * onBindUI, whereas the shop connects a button for each row as its products arrive.
 */
#pragma once

#include "engine/graphics/Text.h"
#include "game/devtools/sdkdemo/VobSDKBaseUI.h"
#include "sdk/VobPayment.h"
#include "sdk/account/VobSession.h"

namespace game {

// Shows the logins that are bound to the account, and lets the player bind further ones.
class VobSDKAccountInfoUI : public VobSDKBaseUI {
protected:
    void onBindUI() override;
    // Redraws at each showing, so changes made on other pages appear here.
    void onShow() override { UpdateAccount(); }

private:
    void UpdateAccount();
    // `boundAccountId` matters only together with an error; it then names the account that already
    // has this login.
    void OnBindFinished(const VobException& exception, const std::string& boundAccountId);

    engine::Field<engine::Button> mSwitch{this, "mSwitch"}, mFacebookBind{this, "mFacebookBind"},
        mGooglePlayBind{this, "mGooglePlayBind"}, mVobPassportBind{this, "mVobPassportBind"};
    engine::Field<engine::Text> mVobID{this, "mVobID"}, mLoginType{this, "mLoginType"},
        mBinTipText{this, "mBinTipText"}, mDeviceName{this, "mDeviceName"},
        mFacebookName{this, "mFacebookName"}, mGooglePlayName{this, "mGooglePlayName"},
        mVobPassportName{this, "mVobPassportName"};
};

// Lets the player log in to another account.
class VobSDKSwitchAccountUI : public VobSDKBaseUI {
protected:
    void onBindUI() override;
    void onShow() override;
    void onHide() override;

private:
    // Static, because VobLogin keeps it as a hook and it needs no state of the page.
    static void CheckStateBox(const std::string& accountId, VobSDKConstant::AccountState state,
                              VobSDKConstant::VobLoginType loginType, std::function<void(bool)> callback);
    void OnLoginFinished(const VobException& exception, const VobSession& session);

    // Note the capital B in mFaceBook; the account page spells its fields mFacebook.
    engine::Field<engine::Button> mFaceBook{this, "mFaceBook"}, mGooglePlay{this, "mGooglePlay"},
        mDevice{this, "mDevice"}, mVobPassport{this, "mVobPassport"};
    engine::Field<engine::Text> mVobID{this, "mVobID"}, mLoginType{this, "mLoginType"};
};

// Lists the products of the store, which can be bought.
class VobSDKShopUI : public VobSDKBaseUI {
protected:
    void onShow() override;

private:
    void OnGameItemLoad(const std::vector<VobGameItem>& items);
    // Static, so that the tap handler of a row has to carry only the product's id.
    static void onBuyItem(const std::string& pcId);

    // Copies of mItemTemplate become the rows below mContent.
    engine::Field<engine::Object> mContent{this, "mContent"}, mItemTemplate{this, "mItemTemplate"};
};

}  // namespace game
