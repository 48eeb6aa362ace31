/*
 * Gives the tests of the character rules a player who owns just the characters that a test names.
 * SetUp() empties the characters and decks, and Own() then fills in records directly, without a
 * server.
 */
#pragma once

#include <initializer_list>
#include <memory>
#include <string>

#include "data/playerdata/BaseAttrComponent.h"
#include "data/playerdata/CharaComponent.h"
#include "game/chara/CharaClasses.h"
#include "game/chara/CharaUtility.h"
#include "tests/game/reward/RewardTest.h"

// The game with its own tables and pictures, and a player whose characters a test chooses.
class CharaTest : public RewardTest {
protected:
    void SetUp() override {
        RewardTest::SetUp();
        game::InstallChara();
        charas().CharaDataList.Reset();
        charas().DeckList.Reset();
    }

    static game::CharaComponent& charas() { return *player().CharaAttr; }

    // The order of the fields matters, as tests use bare lists: {10001, 50, 3, 8} is level 50,
    // three grade-ups and skill level 8.
    struct Chara {
        int32_t mstId, level = 1, gradeUps = 0, skillLevel = 1, flags = 0;
    };
    // Gives the player these characters, with ids from 1 on.
    static void Own(std::initializer_list<Chara> owned) {
        for (const Chara& chara : owned) {
            auto record = game::CharaDataShadow::Create();
            // Count() grows with each record added, so a second call continues the ids of the
            // first.
            record->Set(record->Id, charas().CharaDataList.Count() + 1);
            record->Set(record->CharaMstId, chara.mstId);
            record->Set(record->Level, chara.level);
            record->Set(record->GradeUpCount, chara.gradeUps);
            record->Set(record->SkillLevel, chara.skillLevel);
            record->Set(record->Flags, chara.flags);
            charas().CharaDataList.AddData(record);
        }
    }
};
