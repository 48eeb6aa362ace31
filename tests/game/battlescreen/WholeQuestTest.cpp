#include "data/masterdata/PuzzleParameterEx.h"
#include "data/playerdata/BaseAttrComponent.h"
#include "data/playerdata/QuestComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/WebApiRequest.h"
#include "data/protocol/schema/GameFunction.pb.h"
#include "engine/Scenes.h"
#include "framework/ParameterManager.h"
#include "framework/TransitionManager.h"
#include "game/battle/ZibuPanelController.h"
#include "game/board/ZibuCache.h"
#include "tests/support/Playing.h"

using namespace game;

namespace {

// A quest as a player fights it: in the real game, against its server.
class WholeQuest : public Playing {
protected:
    void Begin(int32_t quest) {
        Msg::StartQuestBattleExReq message;
        message.set_quest_id(quest);
        message.set_deck_id(1);
        const auto request = WebApiRequest<Msg::StartQuestBattleExAns>::Request(message);
        ASSERT_TRUE(driver.RunUntil([&] { return request->IsDone; }));
        ASSERT_FALSE(request->IsError) << ResultCodeName(request->Result);
        PuzzleParameter& parameter = ParameterManager::Instance()->EnterPuzzleParameter;
        parameter.Reset();
        parameter.AreaId = quest / 100;
        parameter.QuestId = quest;
        PuzzleParameterEx::SetDrop(parameter, request->ResponseData()->quest_drop());
        ZibuCache::Allocate();
        Go(TransitionManager::ZIBU_SCENE);
        battle = engine::Scenes::Find<ZibuPanelController>();
        ASSERT_TRUE(battle);
        ASSERT_TRUE(driver.RunUntil([&] { return battle->IsAcceptInput(); }));
    }
    ZibuPanelController* battle = nullptr;
};

TEST_F(WholeQuest, AWonOneShowsItsGains) {
    Begin(101);
    const int64_t exp = PlayerManager::Player()->BaseAttr->BaseData.Exp;
    ASSERT_TRUE(driver.Tap("_autoButton"));
    ASSERT_TRUE(driver.RunUntil([&] { return battle->IsQuestOver(); }, 300)) << "turn " << battle->Turn();
    driver.Run(6);
    driver.KeepPicture("whole-quest-won");
    EXPECT_GT(PlayerManager::Player()->BaseAttr->BaseData.Exp, exp);
    EXPECT_EQ(PlayerManager::Player()->QuestAttr->CurrentQuestId(), 102);
    EXPECT_TRUE(driver.CutTexts().empty());
}

TEST_F(WholeQuest, ALostOneOffersToGoOn) {
    Begin(101);
    auto& team = battle->Get<ZibuCombatManager>()->Players;
    const auto fall = [&] {
        for (ZibuCombatUnit& member : team) member.CurrHp = 0;
    };
    const int32_t gems = PlayerManager::Player()->BaseAttr->Gem();
    fall();
    ASSERT_TRUE(driver.Tap("_autoButton"));
    ASSERT_TRUE(Sees("Revive the whole team"));
    driver.Run(0.5);
    driver.KeepPicture("whole-quest-continue");
    EXPECT_TRUE(driver.CutTexts().empty());
    ASSERT_TRUE(driver.Tap("_yesButton"));
    ASSERT_TRUE(driver.RunUntil([&] { return team[0].IsOk(); }));
    EXPECT_EQ(PlayerManager::Player()->BaseAttr->Gem(), gems - 100);

    driver.Run(3);
    fall();
    ASSERT_TRUE(Sees("Revive the whole team"));
    driver.Run(0.5);
    ASSERT_TRUE(driver.Tap("_noButton"));
    driver.Run(4);
    driver.KeepPicture("whole-quest-lost");
    EXPECT_EQ(PlayerManager::Player()->QuestAttr->CurrentQuestId(), 101);
}

TEST_F(WholeQuest, FleeingLeadsOut) {
    Begin(101);
    ASSERT_TRUE(driver.Tap("_fleeButton"));
    driver.Run(0.5);
    driver.KeepPicture("whole-quest-flee");
    ASSERT_TRUE(driver.Tap("_yesButton"));
    ASSERT_TRUE(driver.RunUntil([&] { return !engine::Scenes::IsLoaded(TransitionManager::ZIBU_SCENE); }));
    driver.Run(2);
    driver.KeepPicture("whole-quest-fled");
}

}  // namespace
