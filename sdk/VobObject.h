#pragma once

#include <atomic>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/objects/Routine.h"
#include "sdk/AndroidBridge.h"

namespace game {

// The base of all wrappers: one object of the maker's SDK. Wrappers are cheap, so make one wherever it is
// needed.
class VobObject {
public:
    VobObject() = default;
    explicit VobObject(AndroidObject object) : mObject(std::move(object)) {}

    bool isNull() const { return !mObject; }
    const AndroidObject& GetObject() const { return mObject; }

    // Converts to lists and maps of the Android side; null gives an empty object.
    static AndroidObject ListToList(const std::vector<std::string>* list);
    template <class Wrapper>
    static AndroidObject ListToList(const std::vector<Wrapper>* list) {
        if (!list) return {};
        const AndroidObject result = AndroidClass("java.util.ArrayList").New();
        for (const Wrapper& element : *list) result.Call("add", element.GetObject());
        return result;
    }
    static AndroidObject DicToMap(const std::map<std::string, std::string>* dictionary);

    // A constant of an enumeration by its name, and the number of one.
    static AndroidObject EnumToObject(const std::string& enumName, const std::string& className);
    static int32_t ObjectToEnum(const AndroidObject& constant) { return constant.Call<int32_t>("ordinal"); }

    template <class Wrapper>
    static std::vector<Wrapper> ListFrom(const AndroidObject& list) {
        std::vector<Wrapper> result;
        const int32_t size = list ? list.Call<int32_t>("size") : 0;
        for (int32_t i = 0; i < size; ++i) result.emplace_back(list.Call<AndroidObject>("get", i));
        return result;
    }

protected:
    AndroidObject mObject;
};

// What went wrong in the SDK; an empty object stands for success.
class VobException : public VobObject {
public:
    using VobObject::VobObject;

    bool isNone() const { return isNull() || mObject.Call<bool>("isNone"); }
    bool isOccurred() const { return !isNull() && mObject.Call<bool>("isOccurred"); }
    std::string getCode() const { return isNull() ? "" : mObject.Call<std::string>("getCode"); }
    std::string getSituation() const { return mObject.Call<std::string>("getSituation"); }
    std::string getSuggestion() const { return mObject.Call<std::string>("getSuggestion"); }
    VobException getUnderlyingException() const {
        return isNull() ? VobException()
                        : VobException(mObject.Call<AndroidObject>("getUnderlyingException"));
    }
    std::string ToString() const;
};

// A method of a listener of the SDK's: `callback` runs on the main thread with what the method was given.
// Without a callback the call does nothing.
AndroidProxy::Method QueuedMethod(std::function<void(const AndroidArgs& args)> callback);
// A listener that has only one method.
std::shared_ptr<AndroidProxy> QueuedListener(const std::string& interfaceName, const std::string& method,
                                             std::function<void(const AndroidArgs& args)> callback);

// Runs a task on a thread of its own while a routine waits: `co_await task`. It tells whether the task went
// well.
class VobWaitForThreadedTask {
public:
    explicit VobWaitForThreadedTask(std::function<void()> task)
        : ended_(engine::RunOnWorker(std::move(task))) {}
    bool isRunning() const { return !ended_.IsEnded(); }
    engine::Signal Ended() const { return ended_; }

private:
    engine::Signal ended_;
};

}  // namespace game
