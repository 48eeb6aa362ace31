/*
 * Joins a PlayerManager to a LocalServer, with recorded screens and a fake account login in
 * between. Screens shows nothing: it keeps texts, counters and button actions for the test to read
 * and press. Login starts the manager over and lets the driver run until the answer is in.
 */
#include "tests/support/Online.h"

#include "engine/objects/Object.h"
#include "framework/ServerConfig.h"
#include "tests/support/SignedIn.h"

using namespace game;

namespace {

template <class Interface, class Own>
Own& Provide(std::unique_ptr<Own> own) {
    // Taken before the move, which leaves `own` empty.
    Own& provided = *own;
    Interface::Provide(std::move(own));
    return provided;
}

}  // namespace

int32_t Online::Screens::OpenLoading(bool) {
    // One more than the last open id, so open ids never clash. A closed one may return: with 1 and
    // 2 open, closing 2 makes the next one 2 again.
    dialogs.push_back(dialogs.empty() ? 1 : dialogs.back() + 1);
    return dialogs.back();
}
void Online::Screens::CloseDialog(int32_t id) { std::erase(dialogs, id); }
bool Online::Screens::IsOpen(int32_t id) const { return std::count(dialogs.begin(), dialogs.end(), id) > 0; }

void Online::Screens::OpenMessage(Style, const std::string& text, const std::string&, Action pressed) {
    panel = text;
    ok = std::move(pressed);
}
int32_t Online::Screens::OpenAccountSwitch(const std::string&, Action cancelled) {
    cancel = std::move(cancelled);
    return OpenLoading(false);
}
void Online::Screens::OpenAccountSwitchForBlocked(const std::string&, Action) { ++blockedSwitches; }

void Online::Screens::AskRetry(const std::string& text, Action yes, Action no) {
    ++panelsShown;
    panel = text;
    retry = std::move(yes);
    quit = std::move(no);
}
void Online::Screens::TellLoginFailure(const std::string& text, Action pressed) {
    ++panelsShown;
    panel = text;
    ok = std::move(pressed);
}
void Online::Screens::CloseConfirm() { panel.clear(); }
void Online::Screens::TellAccountBlock(Style, const std::string& textId, Action pressed) {
    ++panelsShown;
    panel = textId;
    ok = std::move(pressed);
}
void Online::Screens::CloseAccountBlock() { panel.clear(); }
void Online::Screens::ReloadBoot(Action loaded) {
    ++boots;
    // Answers at once, as if the scene had loaded.
    if (loaded) loaded();
}

void Online::Screens::Press(Action& button) {
    // Button and panel are cleared before the action runs, so a new panel that it opens stays.
    const Action pressed = std::exchange(button, nullptr);
    panel.clear();
    if (pressed) pressed();
}

Online::Online(localserver::LocalServer::Options options)
    : server(std::move(options)),
      manager(engine::Object::Make("PlayerManager").Add<PlayerManager>()),
      screens(Provide<SessionScreens>(std::make_unique<Screens>())),
      sdk(Provide<AccountLogin>(std::make_unique<Sdk>())),
      player(*PlayerManager::Player()) {
    // Asks for `accountId` at each call, so a test can switch accounts midway.
    SdkInfo::Provide(std::make_unique<SignedIn>([this] { return accountId; }));
    ServerConfig::LoginUrl = server.Address();
}

Online::~Online() {
    SessionScreens::Provide(nullptr);
    AccountLogin::Provide(nullptr);
    SdkInfo::Provide(nullptr);
}

bool Online::Login() {
    manager.StartOver();
    manager.Login();
    // True means that the login is over, even if it failed.
    return Until([this] { return !manager.IsLoginPending(); });
}
