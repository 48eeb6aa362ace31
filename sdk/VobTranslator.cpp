/*
 * Wraps the SDK's Java translator. A request goes out through a translator object together with a
 * listener proxy, which brings back either a set of translations or an error with the sources.
 * TranslateText builds on translateText and folds both outcomes into one callback with a plain
 * text. Results are queued, so callbacks must own whatever they use.
 */
#include "sdk/VobTranslator.h"

#include "engine/base/Format.h"
#include "sdk/VobSDK.h"

namespace game {
namespace {

const std::string Package = "com.vob.sdk.translate.";

// Both callbacks go into one Java listener, each under the name of its method. An empty one is
// passed over when its result comes.
std::shared_ptr<AndroidProxy> MakeListener(VobTranslator::Listener1 translated,
                                           VobTranslator::Listener2 failed) {
    const auto onTranslated = [translated = std::move(translated)](const AndroidArgs& args) {
        if (translated) translated(VobTranslationSet(args[0].As<AndroidObject>()));
    };
    const auto onFailed = [failed = std::move(failed)](const AndroidArgs& args) {
        if (failed)
            failed(VobException(args[0].As<AndroidObject>()),
                   VobObject::ListFrom<VobTranslationSource>(args[1].As<AndroidObject>()));
    };
    return std::make_shared<AndroidProxy>(
        Package + "VobTranslatorListener",
        std::map<std::string, AndroidProxy::Method>{{"onTranslated", QueuedMethod(onTranslated)},
                                                    {"onFailed", QueuedMethod(onFailed)}});
}

}  // namespace

std::string VobTranslation::ToString() const {
    return engine::Format("VobTranslation:source {0} target:{1} sourceText:{2} targetText:{3}",
                          getSourceLanguage(), getLanguage(), getSourceText(), getText());
}

// The data center and the game id are read once, here, so the SDK's core has to be available
// before a translator is made.
VobTranslator::VobTranslator(const std::string& sourceLanguage, const std::string& targetLanguage)
    : VobObject(AndroidClass(Package + "VobTranslator")
                    .New(VobSDK::shareInstance().Core().Call<AndroidObject>("getDataCenter"),
                         VobSDK::shareInstance().getGameId(), sourceLanguage, targetLanguage)) {}

void VobTranslator::translateText(const VobTranslationSource& source, Listener1 translated,
                                  Listener2 failed) const {
    mObject.Call("translateText", source.GetObject(), MakeListener(std::move(translated), std::move(failed)));
}

void VobTranslator::translateTexts(const std::vector<VobTranslationSource>& sources, Listener1 translated,
                                   Listener2 failed) const {
    mObject.Call("translateTexts", ListToList(&sources),
                 MakeListener(std::move(translated), std::move(failed)));
}

// On failure the sources come back as VobTranslationSource, so the callback can read their texts
// but has no getName.
void VobTranslator::translateNamedTexts(const std::vector<VobTranslationNamedSource>& sources,
                                        Listener1 translated, Listener2 failed) const {
    mObject.Call("translateNamedTexts", ListToList(&sources),
                 MakeListener(std::move(translated), std::move(failed)));
}

void VobTranslator::TranslateText(const std::string& text, const std::string& targetLanguage,
                                  std::function<void(const std::string&)> callback) {
    // The translator is a temporary that is gone after this statement, so the lambdas hold copies
    // of the callback and nothing of the translator. The callback is called unchecked and must not
    // be empty. A null translation becomes an empty text in getText.
    VobTranslator("auto", targetLanguage)
        .translateText(
            VobTranslationSource(text),
            [callback](const VobTranslationSet& set) { callback(set.getByIndex(0).getText()); },
            [callback](const VobException&, const std::vector<VobTranslationSource>&) { callback(""); });
}

}  // namespace game
