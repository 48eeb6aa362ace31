/*
 * Holds the FacebookSDK in use, which is never null: it starts as the base class that does
 * nothing, and providing null puts a fresh one of these in place.
 */
#include "sdk/FacebookSDK.h"

namespace game {
namespace {

std::unique_ptr<FacebookSDK>& Sdk() {
    static std::unique_ptr<FacebookSDK> sdk = std::make_unique<FacebookSDK>();
    return sdk;
}

}  // namespace

FacebookSDK& FacebookSDK::Get() { return *Sdk(); }
void FacebookSDK::Provide(std::unique_ptr<FacebookSDK> sdk) {
    Sdk() = sdk ? std::move(sdk) : std::make_unique<FacebookSDK>();
}

}  // namespace game
