#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace game {

// The remote app configuration, as its operators write it. Every value is a text; flags are on when they are
// "1". A missing block is none, and a missing value an empty text.
struct VobServerConfig {
    struct IsMaintain {
        std::string state, startAt, endAt;
    };
    struct Update {
        std::optional<IsMaintain> isMaintain;
        std::string googleUrl, appleUrl;
    };
    struct WhiteList {
        std::string userList;  // one account id, despite its name
    };
    struct LoginBox {
        std::string nextVersion, version, forceVersion, StarRate, showLoginPop, startTime, endTime;
        std::vector<WhiteList> whiteList;
    };
    struct Minors {
        std::string antiAddiction, purchaseLimit;
    };
    struct Compliance {
        std::string realname, purchaseLimit;
        std::optional<Minors> minors;
    };
    struct Content {
        std::string maintain, update, forceUpdate, loginTip;
    };
    struct Messages {
        std::optional<Content> content;
    };
    struct PageLink {
        std::string event, news, game_guide;
    };
    struct ReviewCheck {
        std::string version, server, port, resourceServer;
    };
    struct LoginServer {
        std::string host, port;
    };

    std::optional<Update> update;
    std::optional<LoginBox> loginBox;
    std::optional<Compliance> compliance;
    std::optional<Messages> messages;
    std::optional<PageLink> pageLink;
    std::optional<ReviewCheck> reviewCheck;
    std::vector<LoginServer> loginServer;

    // Keys count in any letter case. None when the text isn't JSON.
    static std::optional<VobServerConfig> Parse(std::string_view text);

    // The message of the block, empty when it is absent.
    std::string Message(std::string Content::*text) const {
        return messages && messages->content ? (*messages->content).*text : std::string();
    }
};

}  // namespace game
