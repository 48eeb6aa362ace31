/*
 * Starts a quest through a server request and carries the answer into the battle scene, leaving
 * `battle` ready for the player's first move.
 */
#pragma once

#include "data/masterdata/PuzzleParameterEx.h"
#include "data/protocol/WebApiRequest.h"
#include "data/protocol/schema/GameFunction.pb.h"
#include "engine/assets/Scenes.h"
#include "framework/scene/TransitionManager.h"
#include "framework/shared/ParameterManager.h"
#include "game/battle/ZibuPanelController.h"
#include "game/board/ZibuCache.h"
#include "tests/support/GameFixture.h"

// A quest as a player fights it: in the real game, against its server.
class WholeQuest : public GameFixture {
protected:
    // The assertions leave only this method, so a caller that must not go on after a failure has
    // to check for it.
    void Begin(int32_t quest) {
        Msg::StartQuestBattleExReq message;
        message.set_quest_id(quest);
        message.set_deck_id(1);
        const auto request = game::WebApiRequest<Msg::StartQuestBattleExAns>::Request(message);
        ASSERT_TRUE(driver.RunUntil([&] { return request->IsDone; }));
        ASSERT_FALSE(request->IsError) << game::ResultCodeName(request->Result);
        game::PuzzleParameter& parameter = game::ParameterManager::Instance()->EnterPuzzleParameter;
        parameter.Reset();
        // The area is the quest number without its last two digits: 101 lies in area 1.
        parameter.AreaId = quest / 100;
        parameter.QuestId = quest;
        game::PuzzleParameterEx::SetDrop(parameter, request->ResponseData()->quest_drop());
        // Done before the scene is entered, whose board works with this cache.
        game::ZibuCache::Allocate();
        Go(game::TransitionManager::ZIBU_SCENE);
        battle = engine::Scenes::Find<game::ZibuPanelController>();
        ASSERT_TRUE(battle);
        ASSERT_TRUE(driver.RunUntil([&] { return battle->IsAcceptInput(); }));
    }
    // Turns false once the battle is gone, which tests use to see that it has ended.
    engine::Ref<game::ZibuPanelController> battle;
};
