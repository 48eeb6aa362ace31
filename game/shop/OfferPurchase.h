#pragma once

#include <functional>

#include "data/protocol/ResultCode.h"
#include "engine/objects/Routine.h"

namespace Msg {
class EventShop;
}

namespace game {

// Buys an offer of the moment, for money or for gems. The result is shown by a dialog of its own, on whatever
// screen the player is by then.
struct OfferPurchase {
    std::function<void()> onStoreEnd;                      // the store has closed, whatever happened there
    std::function<void()> goToGems;                        // the player is short of gems and wants more
    std::function<void(Msg::ResultCode result)> onAnswer;  // after a purchase for gems

    // Nothing is called once `owner` is gone.
    void Buy(engine::Component& owner, const Msg::EventShop& shop) const;

    // Asks whether to go where gems are sold.
    static void OfferGems(std::function<void()> goThere);
    // Opens the shop's page for gems, from a scene without a shop over it.
    static void OpenGemPage();
};

}  // namespace game
