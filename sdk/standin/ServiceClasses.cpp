#include "engine/base/Log.h"
#include "framework/shared/Deployment.h"
#include "framework/shared/StringExtension.h"
#include "sdk/account/VobAgreementSigning.h"
#include "sdk/standin/StandInContext.h"

namespace game::standin {
namespace {

using engine::Log;

const std::string Package = "com.vob.sdk.";

// --- Agreements ------------------------------------------------------------------------------------------

AndroidObject Agreement(VobAgreementType type, const char* nameId, const char* page) {
    // Translated when the game calls it: then this is the game's thread, and the player's language is known.
    const auto name = [nameId](const AndroidArgs&) { return AndroidValue(Localize(nameId)); };
    return MakeObject(
        {{"getId", Answers(static_cast<int32_t>(type))},
         {"getType", Answers(static_cast<int32_t>(type))},
         {"getTitle", name},
         {"getLocalizedName", name},
         {"getVersion", Answers("1.0")},
         {"getInnerVersion", Answers(1)},
         {"getUrl", [page](const AndroidArgs&) { return AndroidValue(Deployment::Get(page) + "en"); }}});
}

// Every account has these two agreements. The stand-in's outcomes decide whether they must be signed again,
// until the player has done so.
void AddAgreements(Classes& classes, const std::shared_ptr<StandInContext>& context) {
    const AndroidObject agreements =
        MakeList({Agreement(VobAgreementType::TermsOfService, "Option_text_20", "pages.agreement"),
                  Agreement(VobAgreementType::PrivacyPolicy, "Option_text_21", "pages.privacyPolicy")});
    const auto localized = [](const char* textId) {
        return [textId](const AndroidArgs&) { return AndroidValue(Localize(textId)); };
    };
    const AndroidObject file = MakeObject({{"getAgreements", Answers(agreements)},
                                           {"getLocalizedTitle", localized("Option_text_20")},
                                           {"getLocalizedCaption", localized("Service_agreement_msg")},
                                           {"getLocalizedAction", localized("Common_btn_agree")}});
    const SharedValue<bool> isSigned;
    const auto errorCode = [=] {
        const std::string outcome = context->Outcome("agreement");
        return outcome == "signed" || outcome == "renew" ? std::string() : outcome;
    };

    const AndroidObject signing = MakeObject({
        {"requestStatus", Does([=](const AndroidArgs& args) {
             const bool isDue = context->Outcome("agreement") == "renew" && !isSigned.Get();
             const auto value =
                 isDue ? VobAgreementSigningStatusValue::ShouldRenew : VobAgreementSigningStatusValue::Signed;
             const AndroidObject status =
                 MakeObject({{"getVobAgreementSigningStatusValue", Answers(static_cast<int32_t>(value))},
                             {"prepareFileToBeSigned", Answers(file)}});
             context->CallListener(
                 ListenerIn(args), "onResponse",
                 {MakeException(errorCode()), errorCode().empty() ? status : AndroidObject()});
         })},
        {"requestAssignedAgreements", Does([=](const AndroidArgs& args) {
             const AndroidObject assigned = MakeObject({{"getAgreements", Answers(agreements)}});
             context->CallListener(
                 ListenerIn(args), "onResponse",
                 {MakeException(errorCode()), errorCode().empty() ? assigned : AndroidObject()});
         })},
        {"sign", Does([=](const AndroidArgs& args) {
             if (errorCode().empty()) isSigned.Set(true);
             context->CallListener(ListenerIn(args), "onSigned", {MakeException(errorCode())});
         })},
    });
    classes[Package + "agreementsigning.VobAgreementSigning"].constructor = [=](const AndroidArgs&) {
        return signing;
    };
}

// --- Translation -----------------------------------------------------------------------------------------

// Puts the language before the text: "[ja] Hello".
AndroidObject Translation(const std::string& source, const std::string& from, const std::string& to) {
    return MakeObject({{"getText", Answers("[" + to + "] " + source)},
                       {"getLanguage", Answers(to)},
                       {"getSourceLanguage", Answers(from == "auto" ? "en" : from)},
                       {"getSourceText", Answers(source)}});
}

// The translations of a call, in the order of their sources. Those of named sources have their names.
AndroidObject TranslationSet(const std::vector<AndroidValue>& sources, bool isNamed, const std::string& from,
                             const std::string& to) {
    std::vector<AndroidObject> texts;
    std::map<std::string, AndroidObject> byName;
    for (const AndroidValue& value : sources) {
        const auto source = value.As<AndroidObject>();
        texts.push_back(Translation(source.Call<std::string>("getText"), from, to));
        if (isNamed) byName[source.Call<std::string>("getName")] = texts.back();
    }
    const auto at = [texts](const AndroidArgs& args) {
        const auto index = static_cast<size_t>(args.at(0).As<int32_t>());
        return AndroidValue(index < texts.size() ? texts[index] : AndroidObject());
    };
    const auto named = [byName](const AndroidArgs& args) {
        const auto found = byName.find(args.at(0).As<std::string>());
        return AndroidValue(found == byName.end() ? AndroidObject() : found->second);
    };
    return MakeObject(
        {{"getByIndex", at}, {"getByName", named}, {"getType", Answers(MakeConstant(isNamed ? 1 : 0))}});
}

AndroidObject Translator(const std::shared_ptr<StandInContext>& context, const std::string& from,
                         const std::string& to) {
    const auto translate = [=](const std::vector<AndroidValue>& sources, bool isNamed,
                               const Listener& listener) {
        const std::string outcome = context->Outcome("translation");
        if (outcome == "ok") {
            context->CallListener(listener, "onTranslated", {TranslationSet(sources, isNamed, from, to)});
        } else {
            context->CallListener(listener, "onFailed", {MakeException(outcome), MakeList(sources)});
        }
    };
    const auto list = [=](bool isNamed) {
        return Does([=](const AndroidArgs& args) {
            translate(ElementsOf(args.at(0).As<AndroidObject>()), isNamed, ListenerIn(args));
        });
    };
    return MakeObject({{"translateText", Does([=](const AndroidArgs& args) {
                            translate({args.at(0)}, false, ListenerIn(args));
                        })},
                       {"translateTexts", list(false)},
                       {"translateNamedTexts", list(true)}});
}

void AddTranslator(Classes& classes, const std::shared_ptr<StandInContext>& context) {
    classes[Package + "translate.VobTranslationSource"].constructor = [](const AndroidArgs& args) {
        return MakeObject({{"getText", Answers(args.at(0))}});
    };
    classes[Package + "translate.VobTranslationNamedSource"].constructor = [](const AndroidArgs& args) {
        return MakeObject({{"getName", Answers(args.at(0))}, {"getText", Answers(args.at(1))}});
    };
    classes[Package + "translate.VobTranslator"].constructor = [=](const AndroidArgs& args) {
        return Translator(context, args.at(2).As<std::string>(), args.at(3).As<std::string>());
    };
}

// --- The maker's social app ------------------------------------------------------------------------------

void AddSocialApp(Classes& classes, const std::shared_ptr<StandInContext>& context) {
    classes["com.vob.android.core.model.MoorlinkSDKParams"].constructor = [](const AndroidArgs&) {
        Methods setters;
        for (const char* name :
             {"setGameAccountId", "setSdkId", "setNickName", "setSkinType", "setLandscape", "setSessionkey"})
            setters[name] = Ignores();
        return MakeObject(std::move(setters));
    };
    const SharedValue<Listener> redDot;
    const AndroidObject app = MakeObject({
        {"setSdkParams", Ignores()},
        {"setMlkMsgReddotListener", Does([=](const AndroidArgs& args) { redDot.Set(ListenerIn(args)); })},
        {"initialize",
         [=](const AndroidArgs& args) {
             const bool isThere = context->Outcome("socialApp") != "none";
             context->CallListener(ListenerIn(args), "onShowEntrance", {isThere});
             if (isThere) context->CallListener(ListenerIn(args), "onInitComplete", {});
             return AndroidValue(0);
         }},
        {"checkNewNoticeMessage",
         [=](const AndroidArgs&) {
             context->CallListener(redDot.Get(), "onMsgReddot", {context->Outcome("socialApp") == "news"});
             return AndroidValue(0);
         }},
        {"startBrowser",
         [](const AndroidArgs&) {
             Log::Info("the social app opens");
             return AndroidValue(0);
         }},
        {"setInComBat", Ignores()},
        {"onResume", Ignores()},
        {"onPause", Ignores()},
        {"onDestroy", Ignores()},
    });
    classes["com.vob.android.MoorlinkSDK"].methods["getInstance"] = Answers(app);
}

}  // namespace

void AddServiceClasses(Classes& classes, const std::shared_ptr<StandInContext>& context) {
    AddAgreements(classes, context);
    AddTranslator(classes, context);
    AddSocialApp(classes, context);
}

}  // namespace game::standin
