#pragma once

#include <functional>

#include "data/protocol/ResultCode.h"
#include "engine/objects/Routine.h"

namespace Msg {
class EventShop;
}

namespace game {

// Buys an offer for money or for gems. The goods may arrive when the player is on another screen, so a dialog
// of its own shows the result there.
struct OfferPurchase {
    std::function<void()> onStoreEnd;  // the purchase for money has ended, successfully or not
    std::function<void()> goToGems;    // the player lacks gems, and wants to buy some
    std::function<void(Msg::ResultCode result)> onAnswer;  // after a purchase for gems

    // When `owner` has been destroyed, none of these functions is called.
    void Buy(engine::Component& owner, const Msg::EventShop& shop) const;

    // Asks whether the player wants to buy gems. `goThere` is called when he does.
    static void OfferGems(std::function<void()> goThere);
    // Opens the shop with its page for gems, from a scene outside the shop.
    static void OpenGemPage();
};

}  // namespace game
