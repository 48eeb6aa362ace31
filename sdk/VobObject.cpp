/*
 * Converts containers and enumeration constants for the Android side, and builds listeners whose
 * calls are passed on to the main thread. The wrappers of the SDK's objects share these helpers.
 */
#include "sdk/VobObject.h"

#include "engine/base/Format.h"
#include "sdk/VobSDK.h"

namespace game {

AndroidObject VobObject::ListToList(const std::vector<std::string>* list) {
    // Null and empty differ: an empty vector gives an `ArrayList` without elements.
    if (!list) return {};
    const AndroidObject result = AndroidClass("java.util.ArrayList").New();
    for (const std::string& element : *list) result.Call("add", element);
    return result;
}

AndroidObject VobObject::DicToMap(const std::map<std::string, std::string>* dictionary) {
    if (!dictionary) return {};
    const AndroidObject result = AndroidClass("java.util.HashMap").New();
    for (const auto& [key, value] : *dictionary) result.Call("put", key, value);
    return result;
}

AndroidObject VobObject::EnumToObject(const std::string& enumName, const std::string& className) {
    // Java keeps enumeration constants as static fields of their class; a nested class is written
    // with "$".
    return AndroidClass(className).GetStatic<AndroidObject>(enumName);
}

std::string VobException::ToString() const {
    // Needed here, since `getSituation` and `getSuggestion` call the object without testing it.
    if (isNull()) return "VobException: null";
    return engine::Format("VobException:code {0} Sit:{1} Sug:{2}", getCode(), getSituation(),
                          getSuggestion());
}

AndroidProxy::Method QueuedMethod(std::function<void(const AndroidArgs& args)> callback) {
    // Returns an empty value at once, before the callback has run, so this suits only methods
    // whose result the SDK doesn't use. The arguments are copied into the task, which runs later.
    return [callback = std::move(callback)](const AndroidArgs& args) {
        if (callback) VobSDK::RunInMainThread([callback, args] { callback(args); });
        return AndroidValue();
    };
}

std::shared_ptr<AndroidProxy> QueuedListener(const std::string& interfaceName, const std::string& method,
                                             std::function<void(const AndroidArgs& args)> callback) {
    return std::make_shared<AndroidProxy>(interfaceName, std::map<std::string, AndroidProxy::Method>{
                                                             {method, QueuedMethod(std::move(callback))}});
}

}  // namespace game
