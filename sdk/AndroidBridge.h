#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <type_traits>
#include <variant>
#include <vector>

// The way to objects on the Android side: their classes and methods are known by name, and the game's
// listeners are handed over as proxies of an interface. AndroidRuntime::Use sets the implementation of the
// Android side.
namespace game {

class AndroidPeer;
class AndroidProxy;
class AndroidValue;
using AndroidArgs = std::vector<AndroidValue>;

// A handle to an object on the Android side. It may be empty, like null there.
class AndroidObject {
public:
    AndroidObject() = default;
    explicit AndroidObject(std::shared_ptr<AndroidPeer> peer) : peer_(std::move(peer)) {}

    explicit operator bool() const { return peer_ != nullptr; }
    const std::shared_ptr<AndroidPeer>& Peer() const { return peer_; }

    // Throws std::runtime_error when the handle is empty, or the object has no such method.
    template <class Result = void, class... Args>
    Result Call(const std::string& method, Args&&... args) const;
    template <class Result>
    Result GetField(const std::string& field) const;

private:
    AndroidValue CallList(const std::string& method, const AndroidArgs& args) const;
    std::shared_ptr<AndroidPeer> peer_;
};

// What can be passed to the Android side and back: texts, numbers, objects and proxies.
class AndroidValue {
public:
    AndroidValue() = default;
    AndroidValue(bool value) : value_(value) {}
    AndroidValue(int32_t value) : value_(value) {}
    AndroidValue(int64_t value) : value_(value) {}
    AndroidValue(double value) : value_(value) {}
    AndroidValue(std::string value) : value_(std::move(value)) {}
    AndroidValue(const char* value) : value_(std::string(value)) {}
    AndroidValue(AndroidObject value) : value_(std::move(value)) {}
    AndroidValue(std::shared_ptr<AndroidProxy> value) : value_(std::move(value)) {}

    // The value as a T; an empty one when it is something else.
    template <class T>
    T As() const {
        const T* value = std::get_if<T>(&value_);
        return value ? *value : T();
    }

private:
    std::variant<std::monostate, bool, int32_t, int64_t, double, std::string, AndroidObject,
                 std::shared_ptr<AndroidProxy>>
        value_;
};

// The Android side's end of an AndroidObject: it runs the calls.
class AndroidPeer {
public:
    virtual ~AndroidPeer() = default;
    virtual AndroidValue Call(const std::string& method, const AndroidArgs& args) = 0;
    virtual AndroidValue GetField(const std::string& /*field*/) { return {}; }
};

// An object of the game's that the Android side sees as one of its interfaces. It is called on threads of
// that side.
class AndroidProxy {
public:
    using Method = std::function<AndroidValue(const AndroidArgs& args)>;

    AndroidProxy(std::string interfaceName, std::map<std::string, Method> methods)
        : interfaceName_(std::move(interfaceName)), methods_(std::move(methods)) {}

    const std::string& InterfaceName() const { return interfaceName_; }
    AndroidValue Invoke(const std::string& method, const AndroidArgs& args = {}) const;

private:
    std::string interfaceName_;
    std::map<std::string, Method> methods_;
};

class AndroidRuntime {
public:
    virtual ~AndroidRuntime() = default;
    virtual AndroidObject New(const std::string& className, const AndroidArgs& args) = 0;
    virtual AndroidValue CallStatic(const std::string& className, const std::string& method,
                                    const AndroidArgs& args) = 0;
    virtual AndroidValue GetStatic(const std::string& className, const std::string& field) = 0;

    static AndroidRuntime& Get();  // throws std::runtime_error when there is none
    static bool IsThere();
    static void Use(std::unique_ptr<AndroidRuntime> runtime);
};

class AndroidClass {
public:
    explicit AndroidClass(std::string name) : name_(std::move(name)) {}

    template <class... Args>
    AndroidObject New(Args&&... args) const {
        return AndroidRuntime::Get().New(name_, {AndroidValue(std::forward<Args>(args))...});
    }
    template <class Result = void, class... Args>
    Result CallStatic(const std::string& method, Args&&... args) const {
        const AndroidValue value =
            AndroidRuntime::Get().CallStatic(name_, method, {AndroidValue(std::forward<Args>(args))...});
        if constexpr (!std::is_void_v<Result>) return value.template As<Result>();
    }
    template <class Result>
    Result GetStatic(const std::string& field) const {
        return AndroidRuntime::Get().GetStatic(name_, field).template As<Result>();
    }

private:
    std::string name_;
};

template <class Result, class... Args>
Result AndroidObject::Call(const std::string& method, Args&&... args) const {
    const AndroidValue value = CallList(method, {AndroidValue(std::forward<Args>(args))...});
    if constexpr (!std::is_void_v<Result>) return value.template As<Result>();
}

}  // namespace game
