#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>

namespace game {

struct VobServerConfig;

// What the game reads of the account services. Without them all of it is empty.
class SdkInfo {
public:
    virtual ~SdkInfo() = default;

    virtual std::string GameId() const { return {}; }     // decimal text
    virtual std::string AccountId() const { return {}; }  // of the current session, decimal text
    virtual std::string AccessKey() const {
        return {};
    }  // of the current session; never to be shown or logged
    virtual std::string ServiceUrl() const { return {}; }  // the customer service's page
    // None until it is loaded, and when it can't be read.
    virtual const VobServerConfig* AppConfig() const { return nullptr; }

    // The address of one of the maker's pages ("news", "event", "game_guide"), to be filled in: {0} is 0, {1}
    // the game id, {2} the access key, {3} a signature. Empty while there is no app configuration.
    virtual std::string PageLink(std::string_view /*page*/) const { return {}; }
    // The services' own time now, in seconds since 1970 UTC. None while there is no app configuration.
    virtual std::optional<double> ServerTime() const { return {}; }

    static const SdkInfo& Get();
    // The account services put themselves here at the start; null brings the empty answers back.
    static void Provide(std::unique_ptr<const SdkInfo> info);
};

}  // namespace game
