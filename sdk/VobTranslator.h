#pragma once

#include <functional>
#include <string>
#include <vector>

#include "sdk/VobObject.h"
#include "sdk/VobSDKConstant.h"

// Machine translation of short texts.
namespace game {

class VobTranslationSource : public VobObject {
public:
    using VobObject::VobObject;
    explicit VobTranslationSource(const std::string& text)
        : VobObject(AndroidClass("com.vob.sdk.translate.VobTranslationSource").New(text)) {}
    std::string getText() const { return mObject.Call<std::string>("getText"); }
};

// A text with a name, by which its translation is found in the result.
class VobTranslationNamedSource : public VobObject {
public:
    VobTranslationNamedSource(const std::string& name, const std::string& text)
        : VobObject(AndroidClass("com.vob.sdk.translate.VobTranslationNamedSource").New(name, text)) {}
    std::string getName() const { return mObject.Call<std::string>("getName"); }
    std::string getText() const { return mObject.Call<std::string>("getText"); }
};

class VobTranslation : public VobObject {
public:
    using VobObject::VobObject;
    std::string getText() const { return isNull() ? "" : mObject.Call<std::string>("getText"); }
    std::string getLanguage() const { return mObject.Call<std::string>("getLanguage"); }
    std::string getSourceLanguage() const { return mObject.Call<std::string>("getSourceLanguage"); }
    std::string getSourceText() const { return mObject.Call<std::string>("getSourceText"); }
    std::string ToString() const;
};

class VobTranslationSet : public VobObject {
public:
    using VobObject::VobObject;
    VobTranslation getByIndex(int32_t index) const {
        return VobTranslation(mObject.Call<AndroidObject>("getByIndex", index));
    }
    VobTranslation getByName(const std::string& name) const {
        return VobTranslation(mObject.Call<AndroidObject>("getByName", name));
    }
    VobSDKConstant::VobTranslationType getType() const {
        return static_cast<VobSDKConstant::VobTranslationType>(
            ObjectToEnum(mObject.Call<AndroidObject>("getType")));
    }
};

// Languages are those of VobSDKConstant::VobLanguage. One of the two callbacks runs, on the main thread.
// Either may be missing.
class VobTranslator : public VobObject {
public:
    using Listener1 = std::function<void(const VobTranslationSet& translations)>;
    using Listener2 =
        std::function<void(const VobException& error, const std::vector<VobTranslationSource>& sources)>;

    VobTranslator(const std::string& sourceLanguage, const std::string& targetLanguage);

    void translateText(const VobTranslationSource& source, Listener1 translated, Listener2 failed = {}) const;
    void translateTexts(const std::vector<VobTranslationSource>& sources, Listener1 translated,
                        Listener2 failed = {}) const;
    void translateNamedTexts(const std::vector<VobTranslationNamedSource>& sources, Listener1 translated,
                             Listener2 failed = {}) const;

    // What players ask for: one text, whatever its language is. The callback runs once, with an empty text
    // when there is no translation.
    static void TranslateText(const std::string& text, const std::string& targetLanguage,
                              std::function<void(const std::string& translation)> callback);
};

}  // namespace game
