/*
 * Starts the game against servers at a given address, for tests in this process and for a second
 * process that a test can kill. Hooks, sign-in and addresses are set before the first scene loads,
 * because the game starts from there.
 */
#include "tests/game/boot/Road.h"

#include "app/GameClasses.h"
#include "engine/assets/Scenes.h"
#include "engine/base/Format.h"
#include "framework/shared/Deployment.h"
#include "framework/shared/GameHooks.h"
#include "localserver/ContentServer.h"
#include "tests/support/Driver.h"
#include "tests/support/SignedIn.h"

using namespace game;

void StartGameAt(const std::string& address) {
    AddGameClasses();
    GameHooks::Get() = {};
    SdkInfo::Provide(std::make_unique<SignedIn>());
    Deployment::Set("servers.login", address);
    Deployment::Set("servers.content",
                    engine::Format("http://{0}:{1}", address, localserver::ContentServer::Port));
    engine::Scenes::Load("Starter");
}

void PlayAt(const std::string& address, const std::string& data) {
    Driver player(data);
    StartGameAt(address);
    while (true) {
        player.Step();
        // A tap that fails is ignored, as the next step tries again while the question still
        // shows.
        if (player.Shows("OK")) (void)player.Tap("_okButton");
    }
}
