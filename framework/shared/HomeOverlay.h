#pragma once

#include <cstdint>
#include <functional>
#include <vector>

#include "engine/objects/Object.h"

namespace Msg {
class EventGacha;
class EventShop;
}  // namespace Msg

namespace game {

// The header and the footer that lie over the main scenes, as far as other parts need them. The parts that
// show them set these functions at the start; until then they do nothing.
//
//     if (engine::Object* icon = HomeOverlay::Get().Find(HomeOverlay::Target::Rice)) …
struct HomeOverlay {
    // Objects that other parts need: the header's icons and the footer's button for the characters, to which
    // collected things fly; the footer; and the chat's lines above it. Those that aren't shown now are
    // inactive.
    enum class Target { Rice, Iron, Elixir, Heroes, Footer, ChatLines };
    std::function<engine::Object*(Target target)> Find = [](Target) { return nullptr; };
    // The parent for things that fly there: it lies above everything of the scene.
    std::function<engine::Object*()> Layer = [] { return nullptr; };

    // Both read the player's data afresh.
    std::function<void()> RefreshHeader = [] {};
    std::function<void()> RefreshFooter = [] {};

    // The header alone: who the player is and, with `withStores`, what he owns.
    std::function<void(bool withStores)> ShowHeader = [](bool) {};
    // The buttons that lead to other scenes, between header and footer.
    std::function<void(bool isVisible)> ShowNavigation = [](bool) {};
    // The player's own profile.
    std::function<void()> OpenProfile = [] {};

    // What the shop has for the home screen. The icons go below `parent`.
    struct Offer {
        int32_t OrderNum = 0;            // the highest first
        bool IsPurchaseLimited = false;  // bought as often as it may be
        std::function<void(engine::Object& parent)> MakeIcon;
    };
    std::function<std::vector<Offer>()> Offers = [] { return std::vector<Offer>(); };
    // The fund's icon goes there too, while the fund can be bought.
    std::function<void(engine::Object& parent)> MakeFundIcon = [](engine::Object&) {};

    // What is offered once a day to a player who comes home, each in a dialog of its own. `onEnd` is called
    // once, and told whether the player has followed the offer.
    using OnOffered = std::function<void(bool leadsAway)>;
    std::function<void(const Msg::EventGacha& gacha, OnOffered onEnd)> OfferGacha =
        [](const Msg::EventGacha&, const OnOffered& onEnd) { onEnd(false); };
    std::function<void(const Msg::EventShop& shop, OnOffered onEnd)> OfferPack =
        [](const Msg::EventShop&, const OnOffered& onEnd) { onEnd(false); };

    static HomeOverlay& Get() {
        static HomeOverlay overlay;
        return overlay;
    }
};

}  // namespace game
