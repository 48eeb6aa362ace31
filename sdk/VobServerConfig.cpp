/*
 * Turns the JSON text of the remote configuration into nested structs of texts. Parse reads the
 * top-level blocks. Read finds a key and, by the type of the field, copies a text, fills an
 * optional block or appends to a list; for blocks and lists it calls ReadMembers, which calls Read
 * again one level down. Missing or unfitting parts are passed over one by one, so the rest of the
 * configuration still arrives.
 */
#include "sdk/VobServerConfig.h"

#include <algorithm>
#include <nlohmann/json.hpp>

namespace game {
namespace {

using Json = nlohmann::json;

// Returns the first key that matches in any letter case. nlohmann::json keeps its keys sorted,
// capitals first, so "Port" wins over "port" when both are there. The pointer leads into the given
// object and is valid only as long as it.
const Json* Member(const Json& object, std::string_view key) {
    if (!object.is_object()) return nullptr;
    // std::tolower is defined only for EOF and the values of unsigned char, and a plain char may
    // be negative.
    const auto same = [](unsigned char a, unsigned char b) { return std::tolower(a) == std::tolower(b); };
    for (const auto& [name, value] : object.items())
        if (name.size() == key.size() && std::equal(name.begin(), name.end(), key.begin(), same))
            return &value;
    return nullptr;
}

using Config = VobServerConfig;

// In a class, so that blocks may hold blocks that are read further down.
struct Reader {
    static void Read(const Json& from, std::string_view key, std::string& text) {
        const Json* value = Member(from, key);
        // JSON null leaves the text as it was, like a missing key.
        if (!value || value->is_null()) return;
        // Other values are taken over as JSON writes them: 8080 gives "8080" and 1 gives "1", but
        // true gives "true", which differs from the "1" of a flag that is on.
        text = value->is_string() ? value->get<std::string>() : value->dump();
    }

    template <class T>
    static void Read(const Json& from, std::string_view key, std::optional<T>& block) {
        const Json* value = Member(from, key);
        // An empty object makes a block that is present with empty texts; a text or a number in
        // its place makes none.
        if (value && value->is_object()) ReadMembers(*value, block.emplace());
    }

    template <class T>
    static void Read(const Json& from, std::string_view key, std::vector<T>& list) {
        const Json* value = Member(from, key);
        if (!value || !value->is_array()) return;
        // Even an element that isn't an object adds an entry: Member finds nothing in it, so its
        // texts stay empty. [{"host":"a","port":80}, 5] gives two entries, the second blank.
        for (const Json& element : *value) ReadMembers(element, list.emplace_back());
    }

    static void ReadMembers(const Json& json, Config::IsMaintain& block) {
        Read(json, "state", block.state);
        Read(json, "startAt", block.startAt);
        Read(json, "endAt", block.endAt);
    }
    static void ReadMembers(const Json& json, Config::Update& block) {
        Read(json, "isMaintain", block.isMaintain);
        Read(json, "googleUrl", block.googleUrl);
        Read(json, "appleUrl", block.appleUrl);
    }
    static void ReadMembers(const Json& json, Config::WhiteList& block) {
        Read(json, "userList", block.userList);
    }
    static void ReadMembers(const Json& json, Config::LoginBox& block) {
        Read(json, "nextVersion", block.nextVersion);
        Read(json, "version", block.version);
        Read(json, "forceVersion", block.forceVersion);
        Read(json, "StarRate", block.StarRate);
        Read(json, "showLoginPop", block.showLoginPop);
        Read(json, "startTime", block.startTime);
        Read(json, "endTime", block.endTime);
        Read(json, "whiteList", block.whiteList);
    }
    static void ReadMembers(const Json& json, Config::Minors& block) {
        Read(json, "antiAddiction", block.antiAddiction);
        Read(json, "purchaseLimit", block.purchaseLimit);
    }
    static void ReadMembers(const Json& json, Config::Compliance& block) {
        Read(json, "realname", block.realname);
        // Kept apart from the value of the same name in the minors block.
        Read(json, "purchaseLimit", block.purchaseLimit);
        Read(json, "minors", block.minors);
    }
    static void ReadMembers(const Json& json, Config::Content& block) {
        Read(json, "maintain", block.maintain);
        Read(json, "update", block.update);
        Read(json, "forceUpdate", block.forceUpdate);
        Read(json, "loginTip", block.loginTip);
    }
    static void ReadMembers(const Json& json, Config::Messages& block) {
        Read(json, "content", block.content);
    }
    static void ReadMembers(const Json& json, Config::PageLink& block) {
        Read(json, "event", block.event);
        Read(json, "news", block.news);
        Read(json, "game_guide", block.game_guide);
    }
    static void ReadMembers(const Json& json, Config::ReviewCheck& block) {
        Read(json, "version", block.version);
        Read(json, "server", block.server);
        Read(json, "port", block.port);
        Read(json, "resourceServer", block.resourceServer);
    }
    static void ReadMembers(const Json& json, Config::LoginServer& block) {
        Read(json, "host", block.host);
        Read(json, "port", block.port);
    }
};

}  // namespace

std::optional<VobServerConfig> VobServerConfig::Parse(std::string_view text) {
    // With exceptions off, broken text gives a discarded value. That isn't an object, so the next
    // line covers it along with arrays and bare values.
    const Json json = Json::parse(text, nullptr, false);
    if (!json.is_object()) return {};
    VobServerConfig config;
    Reader::Read(json, "update", config.update);
    Reader::Read(json, "loginBox", config.loginBox);
    Reader::Read(json, "compliance", config.compliance);
    Reader::Read(json, "messages", config.messages);
    Reader::Read(json, "pageLink", config.pageLink);
    Reader::Read(json, "reviewCheck", config.reviewCheck);
    Reader::Read(json, "loginServer", config.loginServer);
    return config;
}

}  // namespace game
