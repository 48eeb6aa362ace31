/*
 * Posts complaints and ratings to the report service as signed forms. The two public functions
 * fill in their own fields and start `Post` as a routine, which adds the game, the account, the
 * time and the checksum, waits for the answer and calls the callback once. `Parse` reads the
 * answer leniently, so a missing part keeps its default.
 */
#include "sdk/VobInGameReporting.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/objects/Object.h"
#include "engine/system/Http.h"
#include "framework/shared/Deployment.h"
#include "framework/util/Md5.h"
#include "sdk/VobSDK.h"
#include "sdk/account/VobSession.h"

namespace game {

using engine::Http;
using engine::Log;

namespace {

engine::Ref<VobInGameReporting> instance;

// The service's own form: every part may be missing.
std::optional<VobInGameReporting::WebRequestReturn> Parse(const std::string& body) {
    // Broken text and JSON other than an object give no result. An empty object gives a result
    // with no data and error code 0.
    const auto answer = nlohmann::json::parse(body, nullptr, false);
    if (!answer.is_object()) return {};
    VobInGameReporting::WebRequestReturn result;
    if (const auto data = answer.find("data"); data != answer.end() && data->is_array())
        result.data.assign(data->begin(), data->end());
    if (const auto error = answer.find("error"); error != answer.end() && error->is_object()) {
        const auto code = error->find("code"), message = error->find("message");
        // A code that is sent as text is ignored and stays 0.
        if (code != error->end() && code->is_number_integer()) result.error.code = code->get<int32_t>();
        if (message != error->end() && message->is_string())
            result.error.message = message->get<std::string>();
    }
    return result;
}

}  // namespace

VobInGameReporting& VobInGameReporting::shareInstance() {
    if (!instance)
        instance = engine::Object::Make("VobInGameReporting", &VobSDK::shareInstance().GetObject())
                       .Add<VobInGameReporting>();
    return *instance;
}

void VobInGameReporting::ReportComplain(const std::string& target_vobid, const std::string& target_nickname,
                                        const std::string& content, RequestCallback callback,
                                        const std::string& type_id) {
    // The field "nickname" carries the sender's character ID, not a name.
    StartRoutine(Post("/complain/do",
                      {{"content", content},
                       {"nickname", std::to_string(VobSDK::shareInstance().getCharID())},
                       {"target_vobid", target_vobid},
                       {"target_nickname", target_nickname},
                       {"type_id", type_id}},
                      std::move(callback)));
}

void VobInGameReporting::ReportScore(const std::string& content, int32_t star, RequestCallback callback,
                                     const std::string& type_id) {
    StartRoutine(Post("/score/do",
                      {{"content", content}, {"star", std::to_string(star)}, {"type_id", type_id}},
                      std::move(callback)));
}

// The map is sorted by key, so the order in which fields were added doesn't matter: b=2 and a=1
// are signed as "a=1&b=2". Only values are encoded, keys go in as they are.
std::string VobInGameReporting::Sign(const Fields& fields) {
    std::string parameters;
    for (const auto& [key, value] : fields)
        parameters += (parameters.empty() ? "" : "&") + key + "=" + Http::Encode(value);
    const std::string sign = Md5(parameters);
    Log::Info("param: {0}", parameters);
    Log::Info("sign: {0}", sign);
    return sign;
}

// Takes its arguments by value because the routine goes on after the caller has returned;
// references could be dangling after `co_await`.
engine::Routine VobInGameReporting::Post(std::string path, Fields fields, RequestCallback callback) {
    if (!callback) callback = [](bool, const WebRequestReturn*) {};
    fields["game_id"] = VobSDK::shareInstance().getGameId();
    fields["vobid"] = VobSession::currentSession().getVobId();
    fields["timestamp"] = std::to_string(engine::Clock::UtcMilliseconds());
    // Has to come last: the checksum covers the fields present at this point, and one added later
    // would not be signed.
    fields["sign"] = Sign(fields);
    const engine::HttpRequest request =
        Http::PostForm(Deployment::Get("reports.address") + path, Http::Fields(fields.begin(), fields.end()));
    co_await request;
    if (request.IsFailed()) {
        Log::Error("Send Error: {0}", request.Error());
        callback(false, nullptr);
        co_return;
    }
    const auto answer = Parse(request.Body());
    if (!answer) Log::Error("The report's answer can't be read");
    // Success means that the answer could be read, not that the report was accepted, so the
    // callback has to look at `error` too. The pointer is to a local variable and ends with this
    // routine.
    callback(answer.has_value(), answer ? &*answer : nullptr);
    Log::Info("Received: {0}", request.Body());
}

}  // namespace game
