/*
 * Puts requests to the handlers within the test's own process, without a connection: Ask builds a
 * call from the fixture's player, clock and guild, and what the handler changes is there for the
 * next Ask.
 */
#pragma once

#include <gtest/gtest.h>

#include <filesystem>

#include "data/masterdata/MstDataManager.h"
#include "framework/util/Singleton.h"
#include "localserver/Accounts.h"
#include "localserver/Guilds.h"
#include "localserver/Handlers.h"

// A new player whose requests go straight to the server's handlers, with the game's own tables. The test
// moves the clock.
class HandlersFixture : public testing::Test {
protected:
    HandlersFixture() {
        const auto program = std::filesystem::read_symlink("/proc/self/exe").parent_path();
        game::MstDataManager::LoadTables((program / "content-server/Production/MasterData/").string());
    }
    ~HandlersFixture() override { game::DestroySingletons(); }

    template <class Answer, class Request>
    Answer Ask(const Request& request) {
        game::localserver::Call call{player, now, clientCopy, PlayerId, guild};
        const auto answer = handlers.Answer(call, request);
        guild = call.guild;
        // The cast isn't checked, so Answer must be the type that belongs to Request.
        return static_cast<const Answer&>(*answer);
    }

    static constexpr int64_t PlayerId = 1;
    const game::localserver::Handlers handlers;
    int64_t now = 1'700'000'000'000;
    // now has to be declared earlier, as members are initialised in their order.
    Msg::PlayerData player = game::localserver::NewPlayer(PlayerId, now), clientCopy = player;
    game::localserver::Guild guild;
};
