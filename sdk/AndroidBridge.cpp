/*
 * Carries calls from the game's handles to the Android side, and calls from there to the functions
 * of a proxy. The runtime in use is one shared object that Use has to set before anything calls
 * Get. Calling a method on an empty handle throws, and so does Get without a runtime, but reading
 * a field of an empty handle or invoking a method that a proxy lacks gives an empty value.
 */
#include "sdk/AndroidBridge.h"

#include <stdexcept>

namespace game {
namespace {

std::unique_ptr<AndroidRuntime>& Runtime() {
    static std::unique_ptr<AndroidRuntime> runtime;
    return runtime;
}

}  // namespace

AndroidValue AndroidObject::CallList(const std::string& method, const AndroidArgs& args) const {
    if (!peer_) throw std::runtime_error("\"" + method + "\" was called on an object that isn't there");
    return peer_->Call(method, args);
}

template <class Result>
Result AndroidObject::GetField(const std::string& field) const {
    return peer_ ? peer_->GetField(field).template As<Result>() : Result();
}
// The template's body is in this file only, so each result type that other files use needs its own
// line here. Without it the program doesn't link.
template std::string AndroidObject::GetField<std::string>(const std::string&) const;
template AndroidObject AndroidObject::GetField<AndroidObject>(const std::string&) const;

AndroidValue AndroidProxy::Invoke(const std::string& method, const AndroidArgs& args) const {
    const auto found = methods_.find(method);
    return found == methods_.end() ? AndroidValue() : found->second(args);
}

AndroidRuntime& AndroidRuntime::Get() {
    if (!Runtime()) throw std::runtime_error("there is no Android side");
    return *Runtime();
}
bool AndroidRuntime::IsThere() { return Runtime() != nullptr; }
// Destroys the runtime set before; after Use(nullptr), IsThere gives false and Get throws again.
void AndroidRuntime::Use(std::unique_ptr<AndroidRuntime> runtime) { Runtime() = std::move(runtime); }

}  // namespace game
