/*
 * Runs purchases through the SDK's payment object and keeps track of products that are bought but
 * not yet delivered. `initialize` makes the object for the current account, its preparation report
 * triggers `loadItems`, and only after a successful report does `buyItem` accept a purchase. The
 * listener's calls arrive on the main thread and end the purchase through `EndPurchase` or
 * `OnNotPaid`. A paid product stays in `onTheirWay_` until `OnDelivered` removes it.
 */
#include "sdk/VobPayment.h"

#include <algorithm>

#include "engine/assets/Scenes.h"
#include "engine/base/Log.h"
#include "framework/dialog/DialogManager.h"
#include "framework/dialog/MessageBox.h"
#include "framework/scene/OverlayDialogs.h"
#include "framework/scene/TransitionManager.h"
#include "framework/shared/StringExtension.h"
#include "framework/util/GameEvent.h"
#include "sdk/BrumoPlayer.h"
#include "sdk/VobSDK.h"
#include "sdk/account/VobSession.h"

namespace game {

using engine::Log;
using Limitation = VobSDKConstant::VobPaymentPurchaseLimitation;

void VobGameItemPurchase::setCurrency(VobSDKConstant::Currency currency) const {
    // The enumeration's number is the index into `CurrencyNames`, so both must keep the same
    // order. The name must be that of the Java constant.
    const std::string name(VobSDKConstant::CurrencyNames[static_cast<size_t>(currency)]);
    mObject.Call("setCurrency", EnumToObject(name, "com.vob.sdk.payment.bean.VobCurrency$Currency"));
}

std::string VobGameItemPurchase::ToString() const {
    return engine::Format("getCurrencyDisplay:{0}getFormattedPrice:{1} ", getCurrencyDisplay(),
                          getFormattedPrice());
}

std::string VobGameItem::ToString() const {
    return engine::Format("title:{0} Id:{1} Point:{2} FreePoint:{3} Purchase:{4}", getTitle(), getId(),
                          getPoint(), getFreePoint(), getPurchase().ToString());
}

// --- Setting up ------------------------------------------------------------------------------------------

void VobPayment::initialize(OnItemLoad listener) {
    // Also serves to start again, for example with another account. The items must be cleared,
    // because `onVobPurchasePreparingFinished` ignores a report while there are any.
    if (payment_) payment_.Call("destroy");
    paymentReady = false;
    mVobGameItems.clear();
    EndPurchase(VobException(), true);  // the old payment object won't report how it ends
    // `onTheirWay_` is kept by this ID and isn't cleared here, so an account that comes back finds
    // its undelivered products again.
    mCurrentVobID = VobSession::currentSession().getVobId();
    mCurrentGameId = VobSDK::shareInstance().getGameId();
    payment_ = AndroidClass("com.vob.sdk.payment.VobPayment")
                   .New(BrumoPlayer::currentActivity(), mCurrentGameId, mCurrentVobID, useLecagyPayment);
    mItemLoadCallBack = std::move(listener);
    // Has to follow the assignment of `payment_`: the listener remembers the object that it
    // belongs to when it is built.
    payment_.Call("initialize", PurchaseListener());
}

AndroidProxy::Method VobPayment::Queued(
    std::function<void(VobPayment& self, const AndroidArgs& args)> handle) const {
    // Ties a handler to the payment object of this moment. If `initialize` has made another one
    // before the queued call runs, the call is dropped, so a late report for one account can't
    // change the state of the next. The weak pointer doesn't keep the old object alive, and the
    // test of `told` keeps two nulls from matching.
    return QueuedMethod(
        [payment = std::weak_ptr(payment_.Peer()), handle = std::move(handle)](const AndroidArgs& args) {
            const auto told = payment.lock();
            if (told && told == Instance()->payment_.Peer()) handle(*Instance(), args);
        });
}

std::shared_ptr<AndroidProxy> VobPayment::PurchaseListener() const {
    const auto onPrepared = [](VobPayment& self, const AndroidArgs& args) {
        self.onVobPurchasePreparingFinished(VobException(args[0].As<AndroidObject>()));
    };
    // An error at the start is only logged. The purchase and its callback stay open for the
    // reports that end it.
    const auto onStarted = [](VobPayment&, const AndroidArgs& args) {
        const VobException ex(args[0].As<AndroidObject>());
        if (ex.isOccurred()) Log::Error("onVobPurchaseStartingFinished error: {0}", ex.getCode());
    };
    const auto onFinished = [](VobPayment& self, const AndroidArgs& args) {
        const VobException ex(args[0].As<AndroidObject>());
        // Without an error the product stays in `onTheirWay_`, since payment is not yet delivery.
        ex.isOccurred() ? self.OnNotPaid(ex, false) : self.EndPurchase(ex, false);
    };
    // No purchase takes place here, so the buyer is told that it was cancelled, with an empty
    // exception.
    const auto onNeedless = [](VobPayment& self, const AndroidArgs&) {
        self.OnNotPaid(VobException(), true);
    };
    const auto onFailed = [](VobPayment& self, const AndroidArgs& args) {
        // The Java constant's position is cast directly, so `VobPurchaseFailureType` must list its
        // values in the same order.
        const int32_t type = VobObject::ObjectToEnum(args[1].As<AndroidObject>());
        self.onVobPurchaseFailed(VobException(args[0].As<AndroidObject>()),
                                 static_cast<VobPurchaseFailureType>(type));
    };
    return std::make_shared<AndroidProxy>(
        "com.vob.sdk.payment.VobPayment$VobPurchaseListener",
        std::map<std::string, AndroidProxy::Method>{
            {"onVobPurchasePreparingFinished", Queued(onPrepared)},
            {"onVobPurchaseStartingFinished", Queued(onStarted)},
            {"onVobSubscriptionShouldMakeRecurringPaymentsInstead", Queued(onNeedless)},
            {"onVobPurchaseFinished", Queued(onFinished)},
            {"onVobPurchaseFailed", Queued(onFailed)}});
}

void VobPayment::onVobPurchasePreparingFinished(const VobException& ex) {
    // Once items are there, a repeated report changes nothing, so a late error can't close a
    // working shop.
    if (!mVobGameItems.empty()) return;
    paymentReady = !ex.isOccurred();
    if (paymentReady) {
        Log::Info("onVobPurchasePreparingFinished Successed");
        loadItems(true);
        return;
    }
    // The items are loaded even after a failure, without Google Play prices. `buyItem` still
    // refuses, because `paymentReady` is false.
    loadItems(false);
    Log::Error("onVobPurchasePreparingFinished error: {0}", ex.getCode());
    Log::Error("Initialization failed, cannot purchase");
    OnVobPaymentErrorOccured();
}

void VobPayment::loadItems(bool isGoogle) {
    // Set before the request below, so that it applies to this load.
    AndroidClass("com.vob.sdk.payment.configure.VobPaymentConfigure")
        .CallStatic<AndroidObject>("sharedInstance")
        .Call("setGetGooglePlayPrice", isGoogle);
    // `argument` is the position of the list, which differs between the two methods: 1 for loaded
    // items, 0 for cached ones. Each call replaces the whole list and calls the listener, so the
    // listener has to cope with several calls.
    const auto loaded = [this](size_t argument) {
        return Queued([argument](VobPayment& self, const AndroidArgs& args) {
            const auto list = args[argument].As<AndroidObject>();
            if (!list) Log::Error("onLoadCachePaymentItemsFinished null");
            // A null list becomes an empty one, and the listener is still called.
            self.mVobGameItems = VobObject::ListFrom<VobGameItem>(list);
            // Works on a copy, so the function stays alive even if the listener calls `initialize`
            // and replaces the member.
            if (const OnItemLoad callback = self.mItemLoadCallBack) callback(self.mVobGameItems);
        });
    };
    payment_.Call("loadItems",
                  std::make_shared<AndroidProxy>("com.vob.sdk.payment.VobPayment$VobPaymentItemsListener",
                                                 std::map<std::string, AndroidProxy::Method>{
                                                     {"onPaymentItemsLoadFinished", loaded(1)},
                                                     {"onLoadCachePaymentItemsFinished", loaded(0)}}));
}

// --- Buying ----------------------------------------------------------------------------------------------

const VobGameItem* VobPayment::GetGameItem(const std::string& pcId) const {
    // The pointer leads into `mVobGameItems` and is valid only until the list is loaded again or
    // cleared.
    for (const VobGameItem& item : mVobGameItems)
        if (item.getId() == pcId) return &item;
    return nullptr;
}

Limitation VobPayment::getPurchaseLimit() const {
    return static_cast<Limitation>(payment_.Call<int32_t>("getPurchaseLimit"));
}

bool VobPayment::buyItem(const std::string& pcId, OnItemBuy listener) {
    const VobGameItem* item = GetGameItem(pcId);
    // Copies the item because the purchase may call an earlier buyer's listener, which could
    // replace the list. An unknown ID gives false.
    return item && buyItem(VobGameItem(*item), std::move(listener));
}

bool VobPayment::buyItem(const VobGameItem& item, OnItemBuy listener) {
    // Whenever this function returns false, the new listener is dropped without being called, so
    // the caller must check the result.
    if (!payment_ || !paymentReady) return false;
    const Limitation limit = getPurchaseLimit();
    const auto& names = VobSDKConstant::PurchaseLimitationNames;
    const auto number = static_cast<size_t>(limit);  // a newer SDK may have more limits
    const std::string name = number < std::size(names) ? std::string(names[number]) : std::to_string(number);
    Log::Info("{0}", name);
    // Any other limit blocks the purchase, including a number that has no name here.
    if (limit != Limitation::VobPaymentPurchaseLimitationNone) {
        Log::Error("buyProduce failure:{0}", name);
        OverlayDialogConfirm::Open(MessageStyle::Ok, Localize("Shop_text_52"));
        return false;
    }
    EndPurchase(VobException(), true);  // an earlier buyer is called back now, not at the end of his purchase
    mBuyCallBack = std::move(listener);
    const std::string pcId = item.getId();
    // Noted before the SDK is called, and at the end of the list, since `OnNotPaid` removes the
    // last entry.
    onTheirWay_[mCurrentVobID].push_back(pcId);
    const bool isSubscription =
        item.getType() == static_cast<int32_t>(VobSDKConstant::VobGameItemType::VobGameItemTypeCoin);
    payment_.Call(isSubscription ? "subscribeTo" : "pay", pcId);
    GameEvent::Trigger(GameEventType::EventShopChanged);
    return true;
}

void VobPayment::EndPurchase(const VobException& ex, bool isCancelled) {
    // The member is emptied before the call. The listener can start another purchase at once
    // without losing its new callback, and a second report finds nothing to call.
    if (const OnItemBuy callback = std::exchange(mBuyCallBack, nullptr)) callback(ex, isCancelled);
}

// Only the latest purchase can end unpaid: earlier ones have been paid, and are being confirmed.
void VobPayment::OnNotPaid(const VobException& ex, bool isCancelled) {
    // Removed before the listener runs, so `IsOnItsWay` is already up to date for it. With A paid
    // and B cancelled, the list {A, B} becomes {A}.
    if (auto& products = onTheirWay_[mCurrentVobID]; !products.empty()) products.pop_back();
    EndPurchase(ex, isCancelled);
    GameEvent::Trigger(GameEventType::EventShopChanged);
}

bool VobPayment::IsOnItsWay(const std::string& pcId) const {
    // Uses `find`, since indexing would add an entry and isn't possible on a const map.
    const auto own = onTheirWay_.find(mCurrentVobID);
    return own != onTheirWay_.end() && std::ranges::find(own->second, pcId) != own->second.end();
}

void VobPayment::OnDelivered(const std::string& pcId) {
    auto& products = onTheirWay_[mCurrentVobID];
    // Removes one entry per delivery: after two purchases of the same product, one is still on its
    // way. A delivery that isn't in the list is ignored and triggers no event.
    const auto delivered = std::ranges::find(products, pcId);
    if (delivered == products.end()) return;
    products.erase(delivered);
    GameEvent::Trigger(GameEventType::EventShopChanged);
}

// Calls the buyer's listener in any case. If the money has been paid, the goods may still come, so the
// purchase stays in `onTheirWay_`.
void VobPayment::onVobPurchaseFailed(const VobException& ex, VobPurchaseFailureType type) {
    switch (type) {
        case VobPurchaseFailureType::IAB_PURCHASE:
            Log::Error("Failed to make a purchase");
            break;
        case VobPurchaseFailureType::VOB_GATEWAY:
            Log::Error(
                "Succeeded to make a purchase, but failed on the communication with VOB Payment Gateway");
            break;
        case VobPurchaseFailureType::IAB_CANCELED:
            Log::Error("User cancels the purchase");
            break;
        default:
            Log::Error("unknow");
            break;
    }
    // Here the money has been taken, so this must not reach `OnNotPaid`, which would remove the
    // product.
    if (type == VobPurchaseFailureType::VOB_GATEWAY) return EndPurchase(ex, false);
    // Only a cancellation by the user is passed on as cancelled; the other types reach the buyer
    // as errors.
    OnNotPaid(ex, type == VobPurchaseFailureType::IAB_CANCELED);
}

void VobPayment::onActivityResult(int32_t requestCode, int32_t resultCode, const VobObject& intent) const {
    // Results of other activities can arrive before `initialize` has made the payment object.
    if (payment_) payment_.Call("onActivityResult", requestCode, resultCode, intent.GetObject());
}

void VobPayment::OnVobPaymentErrorOccured() {
    auto* dialogs = DialogManager::Instance();
    // The dialog opens only in the shop, and its button leads out of it. Elsewhere the failure is
    // just logged.
    if (!dialogs || !engine::Scenes::IsLoaded(TransitionManager::SHOP_SCENE)) return;
    dialogs->OpenOverlayDialog<DialogYesNoOk>(DialogType::OkYesNo, [](auto& dialog) {
        dialog.Set(MessageStyle::Ok, "Error", "Shop_text_48",
                   [] { TransitionManager::Instance()->ChangeScene(TransitionManager::BUILDING_SCENE); }, {},
                   {});
    });
}

}  // namespace game
