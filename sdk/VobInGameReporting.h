#pragma once

#include <functional>
#include <map>
#include <nlohmann/json.hpp>
#include <string>

#include "engine/objects/Component.h"

namespace game {

// Reports to the maker: complaints about other players, and ratings of the game.
class VobInGameReporting : public engine::Component {
public:
    struct WebRequestReturn {
        struct Error {
            int32_t code = 0;
            std::string message;
        };
        std::vector<nlohmann::json> data;
        Error error;  // a report that wasn't accepted has one, too
    };
    // Runs once. `retData` is none when no answer came, or when it can't be read.
    using RequestCallback = std::function<void(bool successed, const WebRequestReturn* retData)>;
    using Fields = std::map<std::string, std::string>;

    static VobInGameReporting& shareInstance();

    void ReportComplain(const std::string& target_vobid, const std::string& target_nickname,
                        const std::string& content, RequestCallback callback,
                        const std::string& type_id = "1");
    void ReportScore(const std::string& content, int32_t star, RequestCallback callback,
                     const std::string& type_id = "1");

    // The checksum with which the service checks a report.
    static std::string Sign(const Fields& fields);

private:
    engine::Routine Post(std::string path, Fields fields, RequestCallback callback);
};

}  // namespace game
