/*
 * Checks that events reach their handlers in order of registration, and what happens when handlers
 * change the list, throw, lose their owner, are stored away or come from other threads. Most
 * handlers add a name to one string, so a single comparison shows who was called and in which
 * order.
 */
#include "framework/util/GameEvent.h"

#include <gtest/gtest.h>

#include <thread>

#include "engine/objects/Object.h"
#include "tests/support/Driver.h"

using namespace game;

namespace {

class GameEventTest : public testing::Test {
protected:
    // Handlers without an owner stay for the whole process, so each test begins with an empty list.
    GameEventTest() { GameEvent::StoreGameEventAndClear(); }
    // The handlers refer to this fixture, so none may stay registered once it is gone.
    ~GameEventTest() override { GameEvent::StoreGameEventAndClear(); }

    GameEvent::Id Listen(std::string name) {
        return GameEvent::OnEvent([this, name](auto, int64_t, auto&) { heard += name; });
    }
    // Forgets what was heard before, so the result belongs to this one event.
    std::string Hear() {
        heard.clear();
        GameEvent::Trigger(GameEventType::PlayerParamsChanged);
        return heard;
    }
    std::string heard;
};

TEST_F(GameEventTest, PassesTheThreeValuesToEveryHandlerInOrder) {
    Listen("a");
    GameEvent::OnEvent([&](GameEventType type, int64_t param, const GameEventObject& object) {
        // The number needs more than 32 bits, so it would show if the value were narrowed on the
        // way.
        heard += type == GameEventType::DeckEditted && param == 1LL << 40 && std::any_cast<int>(object) == 7
                     ? "b"
                     : "?";
    });
    Listen("c");
    GameEvent::Trigger(GameEventType::DeckEditted, 1LL << 40, 7);
    EXPECT_EQ(heard, "abc");
}

TEST_F(GameEventTest, WhatAHandlerChangesCountsFromTheNextEvent) {
    GameEvent::Id later = 0;
    GameEvent::OnEvent([&](auto, int64_t, auto&) {
        // Makes the change just once. During the first event "old" is still called although it has
        // been removed, and "new" isn't called yet.
        if (later == 0) return;
        GameEvent::Remove(later);
        later = 0;
        Listen("new");
    });
    later = Listen("old");
    EXPECT_EQ(Hear(), "old");
    EXPECT_EQ(Hear(), "new");
}

TEST_F(GameEventTest, AHandlerThatThrowsDoesNotStopTheOthers) {
    const Driver driver;
    GameEvent::OnEvent([](auto, int64_t, auto&) { throw std::runtime_error("no such page"); });
    Listen("rest");
    EXPECT_EQ(Hear(), "rest");
    EXPECT_TRUE(driver.HasLogged("no such page"));
}

TEST_F(GameEventTest, AHandlerEndsWithItsOwner) {
    Driver driver;
    engine::Object& owner = engine::Object::Make("Page");
    GameEvent::OnEvent(owner, [&](auto, int64_t, auto&) { heard += "page"; });
    Listen("rest");
    EXPECT_EQ(Hear(), "pagerest");
    // The handler goes with the object at once, without a frame in between.
    owner.Destroy();
    EXPECT_EQ(Hear(), "rest");
}

TEST_F(GameEventTest, RestoringBringsTheStoredHandlersBackInPlaceOfLaterOnes) {
    // Brings back what the constructor stored, before the test stores a list of its own.
    GameEvent::RestoreGameEvent();
    Listen("a");
    Listen("b");
    GameEvent::StoreGameEventAndClear();
    EXPECT_EQ(Hear(), "");
    Listen("x");
    GameEvent::RestoreGameEvent();
    EXPECT_EQ(Hear(), "ab");
}

TEST_F(GameEventTest, OtherThreadsMayRegister) {
    std::vector<std::thread> threads;
    for (int i = 0; i < 4; ++i)
        threads.emplace_back([this] {
            for (int n = 0; n < 100; ++n) {
                // Adding and removing go on in four threads at once. Each round leaves one
                // handler, so 4 times 100 dots remain. The handlers themselves run only after the
                // threads have ended, so heard needs no lock.
                const auto passing = Listen("?");
                Listen(".");
                GameEvent::Remove(passing);
            }
        });
    for (std::thread& thread : threads) thread.join();
    EXPECT_EQ(Hear(), std::string(400, '.'));
}

}  // namespace
