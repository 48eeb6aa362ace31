/*
 * Keeps one replaceable object for each of two interfaces, SessionScreens and AccountLogin. Get
 * gives the provided object or, without one, a plain instance of the interface class itself, so
 * callers need no null check. Provide destroys the object provided before, so a reference to that
 * one must not be kept across the call.
 */
#include "protocol/SessionScreens.h"

#include "protocol/AccountLogin.h"

namespace game {
namespace {

// What was put in the place of the plain one.
template <class Interface>
std::unique_ptr<Interface>& Provided() {
    static std::unique_ptr<Interface> provided;
    return provided;
}

template <class Interface>
Interface& GetProvided() {
    // Lives until the program ends, so providing null brings the plain one back into use.
    static Interface plain;
    return Provided<Interface>() ? *Provided<Interface>() : plain;
}

}  // namespace

SessionScreens& SessionScreens::Get() { return GetProvided<SessionScreens>(); }
void SessionScreens::Provide(std::unique_ptr<SessionScreens> screens) {
    Provided<SessionScreens>() = std::move(screens);
}

AccountLogin& AccountLogin::Get() { return GetProvided<AccountLogin>(); }
void AccountLogin::Provide(std::unique_ptr<AccountLogin> login) {
    Provided<AccountLogin>() = std::move(login);
}

}  // namespace game
