/*
 * Provides the fixture for tests that play battles against the local server. Its constructor loads
 * the tables and logs in; a test then calls StartQuest, if it wants MakeScreen, and finally Open,
 * which puts the controllers on one object and starts them together. After that the waiting
 * functions let time pass until the battle accepts input or the screen has recorded an end. The
 * end is also counted through the shared BattleResults, which the destructor resets.
 */
#pragma once

#include <gtest/gtest.h>

#include <filesystem>

#include "data/masterdata/MstDataManager.h"
#include "data/masterdata/PuzzleParameterEx.h"
#include "data/protocol/WebApiRequest.h"
#include "data/protocol/schema/GameFunction.pb.h"
#include "engine/objects/Object.h"
#include "framework/shared/DateTimeUtil.h"
#include "framework/shared/ParameterManager.h"
#include "game/battle/BattleResults.h"
#include "game/battle/HeadlessBattleScreen.h"
#include "game/battle/ZibuItemController.h"
#include "game/battle/ZibuPanelController.h"
#include "game/battle/ZibuSkillController.h"
#include "game/board/ZibuCache.h"
#include "game/board/ZibuManager.h"
#include "tests/support/Online.h"

// Whole battles without a picture, with the game's own tables, against the local server.
class BattleTest : public testing::Test {
protected:
    BattleTest() {
        using namespace game;
        const auto content =
            std::filesystem::read_symlink("/proc/self/exe").parent_path() / "content-server/Production";
        engine::Object::Make("Parameters").Add<ParameterManager>();
        std::filesystem::create_directories(ParameterManager::MasterDataPath());
        // The directory itself is copied without subdirectories, and must be in place before
        // LoadMstData reads the tables.
        std::filesystem::copy(content / "MasterData", ParameterManager::MasterDataPath());
        engine::Object::Make("MasterData").Add<MstDataManager>().LoadMstData();
        DateTimeUtil::Init();
        BattleResults& results = BattleResults::Get();
        // These callbacks hold this fixture but live in a shared object, so the destructor has to
        // replace them.
        results.ShowClear = [this](const PuzzleClearData*) { ++shownEnds; };
        results.ShowLose = [this] { ++shownEnds; };
        results.ShowPvpResult = [this](const PvpClearData&) { ++shownEnds; };
        EXPECT_TRUE(online.Login());
    }
    // The battle is destroyed before the cache that it was opened with is freed. The reference is
    // false if no battle was made, or if the test has already destroyed it.
    ~BattleTest() override {
        if (root) root->Destroy();
        game::ZibuCache::Free();
        game::BattleResults::Get() = {};
    }

    static game::PuzzleParameter& Parameter() {
        return game::ParameterManager::Instance()->EnterPuzzleParameter;
    }
    // Sends a request and lets time pass until it is done. Answer has to be named by the caller,
    // while Request follows from the message. An answer with an error also counts as done, so the
    // caller checks IsError.
    template <class Answer, class Request>
    std::shared_ptr<game::WebApiRequest<Answer>> Ask(const Request& message) {
        auto request = game::WebApiRequest<Answer>::Request(message);
        EXPECT_TRUE(online.Until([&] { return request->IsDone; }));
        return request;
    }
    // Enters the quest like the page for its preparation, with a player who has got that far.
    void StartQuest(int32_t area, int32_t quest) {
        online.server.Change(Online::Account, [quest](Msg::PlayerData& player) {
            Msg::PlayerQuestData& quests = *player.mutable_quest();
            // The maximum keeps a player who is already further from being set back.
            quests.set_current_quest_id(std::max(quests.current_quest_id(), quest));
        });
        Msg::StartQuestBattleExReq message;
        message.set_quest_id(quest);
        message.set_deck_id(1);
        const auto request = Ask<Msg::StartQuestBattleExAns>(message);
        // If the server refuses, the function returns before it touches the parameters.
        ASSERT_FALSE(request->IsError) << game::ResultCodeName(request->Result);
        // The parameters are shared and may hold values of an earlier battle, so they are cleared
        // before the new ones are set.
        Parameter().Reset();
        Parameter().AreaId = area;
        Parameter().QuestId = quest;
        game::PuzzleParameterEx::SetDrop(Parameter(), request->ResponseData()->quest_drop());
    }
    // Gives the battle a screen of the test's own. To be called before Open.
    template <class Screen>
    void MakeScreen() {
        engine::Object& made = engine::Object::Make("Battle");
        root = &made;
        // The object stays inactive while components are added, so that none of them starts before
        // the others are there. Open activates it as its last step.
        made.SetActive(false);
        screen = &made.Add<Screen>();
    }
    // Opens the battle with only the components of the scene's root object, without its layout.
    void Open() {
        using namespace game;
        ZibuCache::Allocate();
        // A screen made by MakeScreen is kept; otherwise the plain headless one is used.
        if (!root) MakeScreen<HeadlessBattleScreen>();
        engine::Object& made = *root;
        board = &made.Add<ZibuManager>();
        combat = &made.Add<ZibuCombatManager>();
        made.Add<ZibuSkillController>();
        items = &made.Add<ZibuItemController>();
        battle = &made.Add<ZibuPanelController>();
        made.SetActive(true);
    }
    // Returns false when the time runs out, so callers should assert the result before they go on.
    bool UntilInput(double seconds = 30) {
        return online.Until([this] { return battle->IsAcceptInput(); }, seconds);
    }
    bool UntilEnd(double seconds = 600) {
        return online.Until([this] { return !screen->ends.empty(); }, seconds);
    }
    void Wait(double seconds) { online.driver.Run(seconds); }

    Online online;
    engine::Ref<engine::Object> root;
    // These components belong to the root object. The pointers are null until Open, except for the
    // screen, which MakeScreen sets, and must not be used once the root is destroyed.
    game::HeadlessBattleScreen* screen = nullptr;
    game::ZibuManager* board = nullptr;
    game::ZibuCombatManager* combat = nullptr;
    game::ZibuItemController* items = nullptr;
    game::ZibuPanelController* battle = nullptr;
    // Counts wins, defeats and PvP results together, so a test can tell that a result was shown
    // once.
    int shownEnds = 0;
};
