/*
 * Keeps one replaceable implementation for each of the session's two interfaces and falls back to
 * a plain object of the interface itself.
 */
#include "data/protocol/SessionScreens.h"

#include "data/protocol/AccountLogin.h"
#include "framework/util/CoroutineBehaviour.h"

namespace game {
namespace {

// The implementation that Provide has set. Without one, GetProvided returns the plain class.
template <class Interface>
std::unique_ptr<Interface>& Provided() {
    // Each Interface gets its own static, created on first use, so Provide works at any time
    // during startup.
    static std::unique_ptr<Interface> provided;
    return provided;
}

template <class Interface>
Interface& GetProvided() {
    static Interface plain;
    return Provided<Interface>() ? *Provided<Interface>() : plain;
}

}  // namespace

SessionScreens& SessionScreens::Get() { return GetProvided<SessionScreens>(); }
void SessionScreens::Provide(std::unique_ptr<SessionScreens> screens) {
    Provided<SessionScreens>() = std::move(screens);
}

void SessionScreens::ReturnToBoot(Action loaded) {
    // Get is called anew for each check and after the wait, since Provide may have replaced the
    // screens in the meantime.
    CoroutineBehaviour::StartProcess([loaded = std::move(loaded)]() -> engine::Routine {
        co_await engine::Until([] { return !Get().IsChangingScene(); });
        Get().ReloadBoot(loaded);
    });
}

AccountLogin& AccountLogin::Get() { return GetProvided<AccountLogin>(); }
void AccountLogin::Provide(std::unique_ptr<AccountLogin> login) {
    Provided<AccountLogin>() = std::move(login);
}

}  // namespace game
