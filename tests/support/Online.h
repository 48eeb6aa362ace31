#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "data/protocol/AccountLogin.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/SessionScreens.h"
#include "data/protocol/schema/GameFunction.pb.h"
#include "data/protocol/schema/SocialFunction.pb.h"
#include "framework/shared/DataStorage.h"
#include "localserver/LocalServer.h"
#include "tests/support/Driver.h"

// A client that talks to a server of its own over a real socket, for tests. `screens` has the dialogs that
// the session opens, and their buttons.
class Online {
public:
    static constexpr int64_t Account = 7001;

    struct Screens : game::SessionScreens {
        int32_t OpenLoading(bool) override;
        void CloseDialog(int32_t id) override;
        bool IsOpen(int32_t id) const override;
        void OpenMessage(Style, const std::string& text, const std::string&, Action ok) override;
        int32_t OpenAccountSwitch(const std::string&, Action cancel) override;
        void OpenAccountSwitchForBlocked(const std::string&, Action switched) override;
        void AskRetry(const std::string& text, Action retry, Action quit) override;
        void TellLoginFailure(const std::string& text, Action ok) override;
        void CloseConfirm() override;
        void TellAccountBlock(Style, const std::string& textId, Action ok) override;
        void CloseAccountBlock() override;
        bool IsChangingScene() const override { return isChangingScene; }
        void ReloadBoot(Action loaded) override;
        void GotoForceLogout() override { ++forcedLogouts; }

        // Presses a button of what is shown, which closes it.
        void Press(Action& button);

        std::string panel;  // the text that lies above everything; empty: none
        Action ok, retry, quit, cancel;
        std::vector<int32_t> dialogs;  // that are open
        int panelsShown = 0, blockedSwitches = 0, boots = 0, forcedLogouts = 0;
        bool isChangingScene = false;
    };
    struct Sdk : game::AccountLogin {
        void Login() override { ++logins; }
        game::AccountLoginState State() const override { return state; }
        void SetState(game::AccountLoginState newState) override { state = newState; }

        game::AccountLoginState state = game::AccountLoginState::Successful;
        int logins = 0;
    };

    explicit Online(game::localserver::LocalServer::Options options = {});
    ~Online();

    // Logs in as the scene "Boot" does, and waits until the login has succeeded or failed.
    bool Login();
    bool Until(const std::function<bool()>& holds, double seconds = 30) {
        return driver.RunUntil(holds, seconds);
    }
    bool Await(const std::function<bool()>& holds) { return driver.Await(holds); }

    Driver driver;
    game::localserver::LocalServer server;
    game::PlayerManager& manager;  // brings screens of its own, which those below replace
    Screens& screens;
    Sdk& sdk;
    std::string accountId = std::to_string(Account);  // who is signed in with the account services
    game::Player& player;
};
