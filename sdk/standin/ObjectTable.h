#pragma once

#include <functional>
#include <initializer_list>
#include <map>
#include <memory>
#include <mutex>
#include <string>
#include <utility>
#include <vector>

#include "sdk/AndroidBridge.h"

namespace game::standin {

using Method = AndroidProxy::Method;
using Methods = std::map<std::string, Method>;
using Fields = std::map<std::string, AndroidValue>;

// An object of the Android side: its methods by their names.
AndroidObject MakeObject(Methods methods, Fields fields = {});

// A method that only returns a value, one that acts and returns nothing, and one that does nothing.
Method Answers(AndroidValue value);
Method Does(std::function<void(const AndroidArgs& args)> action);
inline Method Ignores() { return Answers({}); }

// A value that the methods of an object share, on any thread. Copies refer to the same value.
template <class Value>
class SharedValue {
public:
    void Set(Value value) const {
        const std::lock_guard lock(state_->mutex);
        state_->value = std::move(value);
    }
    Value Get() const {
        const std::lock_guard lock(state_->mutex);
        return state_->value;
    }

private:
    struct State {
        std::mutex mutex;
        Value value{};
    };
    std::shared_ptr<State> state_ = std::make_shared<State>();
};

AndroidObject MakeList(std::vector<AndroidValue> elements = {});
std::vector<AndroidValue> ElementsOf(const AndroidObject& list);

// A constant of an enumeration.
AndroidObject MakeConstant(int32_t ordinal);

struct Class {
    std::function<AndroidObject(const AndroidArgs& args)> constructor;
    Methods methods;                                              // the static ones
    std::map<std::string, std::function<AndroidValue()>> fields;  // the static ones

    static Class Enumeration(const std::vector<std::string>& constants);
    // One object for the whole game.
    static Class Shared(const AndroidObject& object);
};

// Classes by their full names. Asking for something that isn't there throws std::runtime_error.
class ObjectTable : public AndroidRuntime {
public:
    explicit ObjectTable(std::map<std::string, Class> classes) : classes_(std::move(classes)) {}

    AndroidObject New(const std::string& className, const AndroidArgs& args) override;
    AndroidValue CallStatic(const std::string& className, const std::string& method,
                            const AndroidArgs& args) override;
    AndroidValue GetStatic(const std::string& className, const std::string& field) override;

private:
    std::map<std::string, Class> classes_;
};

}  // namespace game::standin
