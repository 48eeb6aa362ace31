#pragma once

#include <functional>
#include <map>
#include <string>
#include <vector>

#include "framework/util/Singleton.h"
#include "sdk/VobObject.h"
#include "sdk/VobSDKConstant.h"

namespace game {

// The price of a store item.
class VobGameItemPurchase : public VobObject {
public:
    using VobObject::VobObject;

    std::string getCurrencyDisplay() const { return mObject.Call<std::string>("getCurrencyDisplay"); }
    std::string getFormattedPrice() const { return mObject.Call<std::string>("getFormattedPrice"); }
    void setCurrency(VobSDKConstant::Currency currency) const;
    // The price as the store shows it to the player, and the code of its currency.
    std::string getCurrentShopPirce() const {
        return mObject.Call<std::string>("getGooglePlayCurrencyPrice");
    }
    std::string getCurrentShopPriceCode() const {
        return mObject.Call<std::string>("getGooglePlayPriceCurrencyCode");
    }
    std::string ToString() const;
};

// Something that is sold for real money.
class VobGameItem : public VobObject {
public:
    using VobObject::VobObject;

    std::string getId() const { return std::to_string(Number("getId")); }  // the game's product id
    int32_t getPoint() const { return Number("getPoint"); }
    int32_t getFreePoint() const { return Number("getFreePoint"); }
    std::string getTitle() const { return mObject.Call<std::string>("getTitle"); }
    int32_t getType() const { return mObject.Call<int32_t>("getType"); }
    int32_t getFlag() const { return mObject.Call<int32_t>("getFlag"); }
    double getCreditRate() const { return mObject.Call<double>("getCreditRate"); }
    VobGameItemPurchase getPurchase() const {
        return VobGameItemPurchase(mObject.Call<AndroidObject>("getPurchase"));
    }
    std::string ToString() const;

private:
    int32_t Number(const char* getter) const {
        return mObject.Call<AndroidObject>(getter).Call<int32_t>("intValue");
    }
};

// Sells the store's items through the SDK. It only handles the payment: the game server delivers what was
// bought.
class VobPayment : public Singleton<VobPayment> {
public:
    using OnItemLoad = std::function<void(const std::vector<VobGameItem>& gameItems)>;
    // `bIsUserCancle`: the player has cancelled the purchase. Otherwise `ex` tells whether it has failed.
    using OnItemBuy = std::function<void(const VobException& ex, bool bIsUserCancle)>;

    enum class VobPurchaseFailureType : int32_t {
        IAB_SETUP = 0,
        IAB_PURCHASE = 1,
        VOB_GATEWAY = 2,
        IAB_CANCELED = 3
    };

    bool useLecagyPayment = false;  // from the application's SDK configuration

    // Starts anew for the account that is signed in, and ends what ran before. The listener gets the items,
    // and may run twice: with the remembered ones, and with the present ones.
    void initialize(OnItemLoad listener);
    const std::string& Buyer() const { return mCurrentVobID; }  // the account that it was last started for
    const std::vector<VobGameItem>& GetVobGameItems() const { return mVobGameItems; }
    const VobGameItem* GetGameItem(const std::string& pcId) const;
    // False when no purchase has begun. Then the listener isn't called; otherwise it is called once.
    bool buyItem(const std::string& pcId, OnItemBuy listener);
    bool buyItem(const VobGameItem& item, OnItemBuy listener);
    VobSDKConstant::VobPaymentPurchaseLimitation getPurchaseLimit() const;

    // Whether the player may have paid for that product, but hasn't got it yet: from the tap until the game's
    // server tells that it has come, or the store that nothing was paid. Selling it again meanwhile could
    // take the player's money twice. EventShopChanged tells of each change.
    bool IsOnItsWay(const std::string& pcId) const;
    void OnDelivered(const std::string& pcId);  // perhaps before the store reports the payment

    void onActivityResult(int32_t requestCode, int32_t resultCode, const VobObject& intent) const;

private:
    // A method of the SDK's listeners, for the main thread. Calls that come from an earlier payment object
    // are ignored. The listener doesn't keep the object alive.
    AndroidProxy::Method Queued(std::function<void(VobPayment& self, const AndroidArgs& args)> handle) const;
    std::shared_ptr<AndroidProxy> PurchaseListener() const;
    void loadItems(bool isGoogle);
    void onVobPurchasePreparingFinished(const VobException& ex);
    void EndPurchase(const VobException& ex, bool isCancelled);  // calls the buyer's listener
    void OnNotPaid(const VobException& ex, bool isCancelled);
    void onVobPurchaseFailed(const VobException& ex, VobPurchaseFailureType type);
    static void OnVobPaymentErrorOccured();

    AndroidObject payment_;
    std::vector<VobGameItem> mVobGameItems;
    OnItemLoad mItemLoadCallBack;
    OnItemBuy mBuyCallBack;  // of the purchase that is open
    // The products for which IsOnItsWay is true, by account. They stand in the order of the taps, since the
    // store names no product when it tells how a purchase ended.
    std::map<std::string, std::vector<std::string>> onTheirWay_;
    std::string mCurrentGameId, mCurrentVobID;
    bool paymentReady = false;
};

}  // namespace game
