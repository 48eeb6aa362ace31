#pragma once

#include <filesystem>
#include <functional>
#include <optional>
#include <string>

#include "engine/objects/Component.h"
#include "engine/objects/Routine.h"
#include "sdk/VobSDKConstant.h"

namespace game {

// The maker's storage for files such as battle reports: what was sent there has an address of its own.
class VobStorageService : public engine::Component {
public:
    struct WebRequestReturn {
        int32_t errcode = 0;  // 0: success
        std::string errmsg;
        std::string data;  // the file's address there after an upload, its path here after a download
    };
    // None when no answer came, or none that can be read.
    using RequestCallback = std::function<void(bool successed, const WebRequestReturn* respon)>;

    static VobStorageService& shareInstance();

    // Keeps it for some days, or for good. Without data the file at that path is sent.
    void UploadFile(VobSDKConstant::VobStorageTime type, const std::string& file, RequestCallback callback,
                    std::optional<std::string> data, bool bUseCDN);
    // A file that was fetched before is there at once.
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
