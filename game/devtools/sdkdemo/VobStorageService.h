#pragma once

#include <filesystem>
#include <functional>
#include <optional>
#include <string>

#include "engine/objects/Component.h"
#include "engine/objects/Routine.h"
#include "sdk/VobSDKConstant.h"

namespace game {

// The maker's server for files such as battle reports. Each uploaded file gets its own URL.
class VobStorageService : public engine::Component {
public:
    struct WebRequestReturn {
        int32_t errcode = 0;  // 0: success
        std::string errmsg;
        std::string data;  // the file's address there after an upload, its path here after a download
    };
    // `respon` is none when there was no answer, or it can't be read.
    using RequestCallback = std::function<void(bool successed, const WebRequestReturn* respon)>;

    static VobStorageService& shareInstance();

    // Uploads `data` under the name `file`, or the file at that path when there are no data. `type` says how
    // long the server keeps it.
    void UploadFile(VobSDKConstant::VobStorageTime type, const std::string& file, RequestCallback callback,
                    std::optional<std::string> data, bool bUseCDN);
    // Uses the copy in the cache folder when the file was downloaded before.
    void DownloadFile(const std::string& url, RequestCallback callback);

private:
    struct Upload {
        std::string address, v, day, file;
        bool compress = false;
    };
    engine::Routine Send(Upload upload, std::optional<std::string> data, RequestCallback callback);
    engine::Routine Fetch(std::string url, RequestCallback callback);
    static std::filesystem::path StoragePath();
};

}  // namespace game
