#include "engine/assets/Resources.h"
#include "engine/base/Log.h"
#include "engine/system/MainThread.h"
#include "framework/util/CoroutineBehaviour.h"
#include "sdk/VobPayment.h"
#include "sdk/standin/StandInContext.h"

namespace game::standin {
namespace {

using nlohmann::json;
using Failure = VobPayment::VobPurchaseFailureType;

const std::string Package = "com.vob.sdk.payment.";

AndroidObject MakeNumber(int32_t number) { return MakeObject({{"intValue", Answers(number)}}); }

AndroidObject MakeItem(const json& entry) {
    const std::string price = entry.value("price", "");
    const AndroidObject purchase = MakeObject({{"getCurrencyDisplay", Answers("$")},
                                               {"getFormattedPrice", Answers(price)},
                                               {"getGooglePlayCurrencyPrice", Answers("$" + price)},
                                               {"getGooglePlayPriceCurrencyCode", Answers("USD")},
                                               {"setCurrency", Ignores()}});
    return MakeObject(
        {{"getId", Answers(MakeNumber(entry.value("id", 0)))},
         {"getPoint", Answers(MakeNumber(entry.value("gems", 0)))},
         {"getFreePoint", Answers(MakeNumber(0))},
         {"getTitle", Answers(entry.value("title", ""))},
         {"getType", Answers(static_cast<int32_t>(VobSDKConstant::VobGameItemType::VobGameItemTypeCash))},
         {"getFlag", Answers(static_cast<int32_t>(VobSDKConstant::VobGameItemFlag::VobGameItemFlagNormal))},
         {"getCreditRate", Answers(1.0)},
         {"getPurchase", Answers(purchase)}});
}

AndroidObject Items() {
    std::vector<AndroidValue> items;
    const auto text = engine::Resources::Read("sdk/store.json");
    const json catalogue = text ? json::parse(*text, nullptr, false) : json();
    if (!catalogue.is_array()) engine::Log::Error("sdk/store.json has no list of items");
    for (const json& entry : catalogue) items.emplace_back(MakeItem(entry));
    return MakeList(std::move(items));
}

// What a player sees as the store's own pages: the payment ends at once, as the outcomes say.
void Pay(const std::shared_ptr<StandInContext>& context, const Listener& listener, const std::string& vobId,
         const std::string& pcId) {
    const auto failed = [&](Failure why, const char* code) {
        context->CallListener(listener, "onVobPurchaseFailed",
                              {MakeException(code), MakeConstant(static_cast<int32_t>(why))});
    };
    const std::string outcome = context->Outcome("purchase");
    context->CallListener(listener, "onVobPurchaseStartingFinished", {MakeException()});
    if (outcome == "cancelled") return failed(Failure::IAB_CANCELED, "cancelled");
    if (outcome == "failed") return failed(Failure::IAB_PURCHASE, "store");
    if (outcome == "subscribed")
        return context->CallListener(listener, "onVobSubscriptionShouldMakeRecurringPaymentsInstead",
                                     {AndroidObject()});
    const auto order = context->Orders().Open(vobId, pcId);
    if (!order) return failed(Failure::IAB_PURCHASE, "order");
    // From here on it is paid.
    if (outcome == "gateway") return failed(Failure::VOB_GATEWAY, "gateway");
    context->CallListener(listener, "onVobPurchaseFinished", {MakeException()});
    const auto report = [order, used = std::weak_ptr(context)] {
        if (const auto stillUsed = used.lock()) stillUsed->ReportUntilDelivered(*order);
    };
    outcome == "late" ? CoroutineBehaviour::CallWaitForTime(5, report) : engine::MainThread::Post(report);
}

AndroidObject MakePayment(const std::shared_ptr<StandInContext>& context, const std::string& vobId) {
    const SharedValue<Listener> listener;
    const auto pay = Does(
        [=](const AndroidArgs& args) { Pay(context, listener.Get(), vobId, args.at(0).As<std::string>()); });
    return MakeObject({{"destroy", Ignores()},
                       {"onActivityResult", Ignores()},
                       {"initialize", Does([=](const AndroidArgs& args) {
                            listener.Set(ListenerIn(args));
                            context->CallListener(ListenerIn(args), "onVobPurchasePreparingFinished",
                                                  {MakeException(context->Outcome("storeSetup"))});
                        })},
                       {"loadItems", Does([=](const AndroidArgs& args) {
                            const bool isOpen = context->Outcome("network") != "none";
                            context->CallListener(
                                ListenerIn(args), "onPaymentItemsLoadFinished",
                                {MakeException(isOpen ? "" : "network"), isOpen ? Items() : AndroidObject()});
                        })},
                       {"getPurchaseLimit",
                        [=](const AndroidArgs&) {
                            const json limit = context->Setting("purchaseLimit");
                            return AndroidValue(limit.is_number() ? limit.get<int32_t>() : 0);
                        }},
                       {"pay", pay},
                       {"subscribeTo", pay}});
}

}  // namespace

void AddStoreClasses(Classes& classes, const std::shared_ptr<StandInContext>& context) {
    classes[Package + "VobPayment"].constructor = [=](const AndroidArgs& args) {
        return MakePayment(context, args.at(2).As<std::string>());
    };
    classes[Package + "configure.VobPaymentConfigure"] =
        Class::Shared(MakeObject({{"setGetGooglePlayPrice", Ignores()}}));
    classes[Package + "bean.VobCurrency$Currency"] = Class::Enumeration(
        {std::begin(VobSDKConstant::CurrencyNames), std::end(VobSDKConstant::CurrencyNames)});
}

}  // namespace game::standin
