/*
 * Uploads files to the storage server of the data centre and downloads them into a cache folder.
 * UploadFile works out the address, form fields and packing, and Send carries them out;
 * DownloadFile leaves everything to Fetch. Both are routines that move file access and compression
 * to a worker thread and wait for it. What the worker needs is copied or shared, never reached
 * through the component, so it stays valid if the component goes away. The outcome is reported
 * through the callback, if there is one.
 */
#include "game/devtools/sdkdemo/VobStorageService.h"

#include <memory>

#include <nlohmann/json.hpp>

#include "engine/base/Gzip.h"
#include "engine/base/Log.h"
#include "engine/objects/Object.h"
#include "engine/system/Files.h"
#include "engine/system/Http.h"
#include "engine/system/System.h"
#include "framework/shared/Deployment.h"
#include "framework/util/Md5.h"
#include "sdk/VobObject.h"
#include "sdk/VobSDK.h"

namespace game {

using engine::Http;
using engine::Log;

namespace {

// The data centre of this build has its own storage.
std::string Host() {
    // Indexed by the numeric value of VobIDC below, so the entries must stay in the order of that
    // enum.
    constexpr const char* Settings[] = {"storage.snd", "storage.tw", "storage.sg", "storage.eu"};
    const VobGameConfig* config = VobSDK::shareInstance().gameConfig();
    // Without a config, or with an empty Android list, SND is used; otherwise the first Android
    // entry decides.
    const auto center =
        config && !config->Android.empty() ? config->Android.front().DataCenter : VobSDKConstant::VobIDC::SND;
    return Deployment::Get(Settings[static_cast<size_t>(center)]);
}

// Without a slash, find_last_of gives npos, and npos + 1 wraps to 0, so the whole text is the
// name. "a/b.gz" gives "b.gz", and "a/" gives an empty name.
std::string NameIn(const std::string& path) { return path.substr(path.find_last_of('/') + 1); }

std::optional<VobStorageService::WebRequestReturn> Parse(const std::string& body) {
    // The last argument turns exceptions off: broken JSON gives a discarded value, which is not an
    // object and so is refused on the next line.
    const auto answer = nlohmann::json::parse(body, nullptr, false);
    if (!answer.is_object()) return {};
    // A missing key or a value that isn't text becomes an empty string, so a partial answer can
    // still be read. In the same way, errcode becomes 0 when it isn't an integer.
    const auto text = [&](const char* key) {
        const auto found = answer.find(key);
        return found != answer.end() && found->is_string() ? found->get<std::string>() : "";
    };
    const auto code = answer.find("errcode");
    const bool hasCode = code != answer.end() && code->is_number_integer();
    return VobStorageService::WebRequestReturn{hasCode ? code->get<int32_t>() : 0, text("errmsg"),
                                               text("data")};
}

}  // namespace

VobStorageService& VobStorageService::shareInstance() {
    static engine::Ref<VobStorageService> _instance;
    // Created at the first call, below the object of VobSDK. The Ref becomes empty when the
    // service is destroyed, and the next call then makes a new one.
    if (!_instance)
        _instance = engine::Object::Make("VobStorageService", &VobSDK::shareInstance().GetObject())
                        .Add<VobStorageService>();
    return *_instance;
}

std::filesystem::path VobStorageService::StoragePath() { return engine::System::CacheFolder() / "storage"; }

// --- Upload ----------------------------------------------------------------------------------------------

void VobStorageService::UploadFile(VobSDKConstant::VobStorageTime type, const std::string& file,
                                   RequestCallback callback, std::optional<std::string> data, bool bUseCDN) {
    const std::string extension = std::filesystem::path(file).extension();
    const auto isOneOf = [&](std::initializer_list<const char*> names) {
        return std::find(names.begin(), names.end(), extension) != names.end();
    };
    Upload upload{.file = file};
    if (type != VobSDKConstant::VobStorageTime::None) {
        upload.address = Host() + "/push.php";
        // The enum's number itself is sent as the day field. Files of type None leave `day` empty,
        // and Send then omits the field.
        upload.day = std::to_string(static_cast<int32_t>(type));
        upload.v = "3";
        // Anything that isn't already a .gz gets packed, so "report.txt" is sent as
        // "report.txt.gz".
        upload.compress = extension != ".gz";
    } else {
        upload.address = Host() + "/protracted/push.php";
        upload.v = bUseCDN ? "3" : "2";
        // Packed files are left as they are, and with the CDN so are images and videos: "clip.mp4"
        // keeps its name there, but without the CDN it becomes "clip.mp4.gz".
        upload.compress = !isOneOf({".gz", ".bz"}) && !(bUseCDN && isOneOf({".png", ".mp4", ".jpg"}));
    }
    StartRoutine(Send(std::move(upload), std::move(data), std::move(callback)));
}

// The parameters are taken by value because the routine outlives the call that started it.
engine::Routine VobStorageService::Send(Upload upload, std::optional<std::string> data,
                                        RequestCallback callback) {
    const std::string gameId = VobSDK::shareInstance().getGameId();
    std::string fileName = NameIn(upload.file);
    // The worker thread shares the data, so that they are still there if this object is destroyed.
    const auto content = std::make_shared<std::optional<std::string>>(std::move(data));
    co_await VobWaitForThreadedTask([content, file = upload.file, compress = upload.compress] {
        // Reads the file only if the caller gave no data; otherwise upload.file serves merely as a
        // name.
        if (!*content) *content = engine::Files::Read(file);
        if (*content && compress) *content = engine::Gzip(**content);
    });
    // Empty here means that the file couldn't be read or packed. An existing file of zero length
    // is not the same as this.
    if (!*content) {
        Log::Error("Send Error: {0} can't be read", upload.file);
        if (callback) callback(false, nullptr);
        co_return;
    }
    // Has to come before the parts are built: the file name sent and the signature must both
    // contain the suffix.
    if (upload.compress) fileName += ".gz";
    std::vector<Http::Part> parts{{"v", upload.v}};
    if (!upload.day.empty()) parts.push_back({"day", upload.day});
    parts.push_back({"g_id", gameId});
    parts.push_back({"video", std::move(**content), fileName});
    parts.push_back({"sign", Md5(gameId + fileName + Deployment::Get("storage.salt"))});
    const engine::HttpRequest request = Http::PostParts(upload.address, parts);
    co_await request;
    const auto answer = request.IsFailed() ? std::nullopt : Parse(request.Body());
    if (answer) {
        Log::Info("Received: {0}", request.Body());
    } else {
        Log::Error("Send Error: {0}", request.IsFailed() ? request.Error() : "the answer can't be read");
    }
    // `successed` tells only that a readable answer came; the server's own verdict is in errcode.
    // The pointer refers to a local, so the callback must copy whatever it wants to keep.
    if (callback) callback(answer.has_value(), answer ? &*answer : nullptr);
}

// --- Download --------------------------------------------------------------------------------------------

void VobStorageService::DownloadFile(const std::string& url, RequestCallback callback) {
    StartRoutine(Fetch(url, std::move(callback)));
}

engine::Routine VobStorageService::Fetch(std::string url, RequestCallback callback) {
    const bool isPacked = url.ends_with(".gz");
    std::string name = NameIn(url);
    // A URL that ends in ".gz" has a last part of at least three characters, so this can't go
    // below zero. ".../report.txt.gz" is stored unpacked as "report.txt".
    if (isPacked) name.resize(name.size() - 3);
    // These names would stand for a folder rather than a file in the cache, so they are refused
    // before any request.
    const bool isName = !name.empty() && name != "." && name != "..";
    const std::filesystem::path path = StoragePath() / name;
    const WebRequestReturn reply{.data = path};
    const auto end = [&](bool isThere) {
        if (callback) callback(isThere, isThere ? &reply : nullptr);
    };
    if (!isName) co_return end(false);
    // The cached copy is already unpacked, so it can be reported at once without a request.
    if (std::filesystem::exists(path)) co_return end(true);

    const engine::HttpRequest request = Http::Get(url);
    co_await request;
    if (request.IsFailed()) {
        Log::Error("Send Error: {0}", request.Error());
        co_return end(false);
    }
    // Shared with the worker, which may still be running when this routine is gone.
    const auto isWritten = std::make_shared<bool>(false);
    co_await VobWaitForThreadedTask([isWritten, request, isPacked, path] {
        // Content that can't be unpacked is not written, so a failed download leaves no file that
        // the test above would later take for a cached one.
        const auto content = isPacked ? engine::Gunzip(request.Body()) : std::optional(request.Body());
        *isWritten = content && engine::Files::Write(path, *content);
    });
    end(*isWritten);
}

}  // namespace game
