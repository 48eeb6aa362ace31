/*
 * Plays battles by sending the client's messages to a local server, then compares the answers with
 * the client's own copy of the player. Most tests open a battle with a start message and close it
 * with an end message; an end without an open battle is refused. Situations that would take long
 * to play are written straight into the save with online.server.Change, and the next request works
 * on them. Blows against the guild's titan are single messages without a start, and the state of
 * the titan and of the guild carries over from one blow to the next, so the order of the steps
 * matters there.
 */
#include <set>

#include "data/masterdata/PlayerMstDataManager.h"
#include "data/playerdata/BaseAttrComponent.h"
#include "data/playerdata/ItemComponent.h"
#include "data/playerdata/ProfileComponent.h"
#include "data/playerdata/QuestComponent.h"
#include "data/playerdata/RewardComponent.h"
#include "data/playerdata/SocialComponent.h"
#include "data/protocol/schema/GameEnum.pb.h"
#include "data/protocol/schema/Login.pb.h"
#include "data/protocol/schema/ResultCode.pb.h"
#include "data/protocol/schema/SocialFunction.pb.h"
#include "framework/shared/DateTimeUtil.h"
#include "game/chara/CharaUtility.h"
#include "localserver/Bots.h"
#include "localserver/Inventory.h"
#include "tests/game/battle/BattleTest.h"

using namespace game;

namespace {

// What battles cost and bring, as the client hears of it.
class BattleAnswersTest : public BattleTest {
protected:
    // The caller names the answer's type, while the request's type is deduced from the argument;
    // that is why Answer comes first.
    template <class Answer, class Request>
    Msg::ResultCode ResultOf(const Request& message) {
        return Ask<Answer>(message)->Result;
    }
    // Leaves the battle open on success, so a Win with the same quest can follow. No deck is named
    // here.
    Msg::ResultCode Start(int32_t quest, Msg::QuestType type = Msg::QuestType_NormalQuest) {
        Msg::StartQuestBattleExReq message;
        message.set_quest_type(type);
        message.set_quest_id(quest);
        return ResultOf<Msg::StartQuestBattleExAns>(message);
    }
    // Reports the first and the third condition as met and leaves the second unset. The quest type
    // is unset too, so this suits battles begun with Start's default type; the dungeon tests build
    // their own end message.
    std::shared_ptr<const Msg::EndQuestBattleExAns> Win(int32_t quest) {
        Msg::EndQuestBattleExReq message;
        message.set_quest_id(quest);
        message.set_is_won(true);
        message.set_condition1_achieved(true);
        message.set_condition3_achieved(true);
        return Ask<Msg::EndQuestBattleExAns>(message)->ResponseData();
    }
    // A titan that nobody has hurt yet, and that only the player attacks. Its id.
    int32_t HasFreshTitan() {
        // Filled inside the callback, so the returned id is right only because Change runs the
        // callback before it returns.
        int32_t bossId = 0;
        online.server.Change(Online::Account, [&](Msg::PlayerData& player) {
            Msg::PlayerGuildBossInfo& titan = *player.mutable_guild_boss_info();
            bossId = titan.boss_id();
            titan.set_damage(0);
            titan.set_kill_time(0);
            // Far in the future, so the titan cannot escape during the test. The 64-bit type is
            // needed, as a 32-bit 1 cannot be shifted by 50.
            titan.set_end_time(int64_t{1} << 50);
            // Older entries have to go, or the log would hold blows that the titan's cleared
            // damage no longer shows.
            player.clear_internal_guild_boss_log_list();
            // The guild has just attacked, and rests.
            for (const localserver::Bot& member : localserver::Bots()) {
                // One entry for each bot, dated far ahead so that its rest does not run out while
                // the test goes on. No damage is set, so the entries do not contradict the titan's
                // full health.
                Msg::GuildBossBattleLog& log = *player.add_internal_guild_boss_log_list();
                log.set_vobid(member.social.vobid());
                log.set_log_time(int64_t{1} << 50);
            }
        });
        return bossId;
    }
    std::shared_ptr<const Msg::EndGuildBossBattleAns> Strike(int32_t bossId, int32_t damage) {
        Msg::EndGuildBossBattleReq message;
        message.set_boss_id(bossId);
        message.set_damage(damage);
        return Ask<Msg::EndGuildBossBattleAns>(message)->ResponseData();
    }
    // Looks the component up at each call, so a read after an answer shows what the client holds
    // by then. Keep a value in a local variable to compare before and after.
    const BaseAttrComponent& Base() const { return *online.player.BaseAttr; }
    const QuestComponent& Quests() const { return *online.player.QuestAttr; }
};

TEST_F(BattleAnswersTest, AWonQuestGivesWhatItDroppedAndOpensTheNext) {
    const int32_t stamina = Base().GetStamina().CurrentStamina, rice = Base().Resource.Rice;
    // The two refusals differ: 103 exists but lies beyond the player's progress, while 9999 is no
    // quest at all.
    EXPECT_EQ(Start(103), Msg::QuestIsNotOpened);
    EXPECT_EQ(Start(9999), Msg::QuestIsNotExist);
    ASSERT_EQ(Start(101), Msg::Success);
    EXPECT_LT(Base().GetStamina().CurrentStamina, stamina);

    const auto won = Win(101);
    ASSERT_EQ(won->result(), Msg::Success);
    EXPECT_GT(won->added_rice(), 0);
    // The client's total has to rise by just the amount that the answer names, otherwise the
    // result screen and the account would disagree.
    EXPECT_EQ(Base().Resource.Rice, rice + won->added_rice());
    EXPECT_GT(won->added_exp(), 0);
    // The experience from before the fight is not read here, so a lower bound is all that can be
    // checked.
    EXPECT_GE(Base().BaseData.Exp, won->added_exp());
    EXPECT_EQ(Quests().CurrentQuestId(), 102);
    EXPECT_TRUE(Quests().IsQuestCleared(101));
    // One byte for each condition: the outer two are 1 for those that Win reports, the middle one
    // stays 0 for the second.
    EXPECT_EQ(Quests().GetQuestAchievedResult(101), 0x010001);
    // The first end has closed the battle, so the same message now finds none to reward.
    EXPECT_EQ(Win(101)->result(), Msg::YouAreNotInQuestBattle) << "nothing is given twice";
}

TEST_F(BattleAnswersTest, TheDiaryBringsAFifthMoreExperienceForADay) {
    constexpr int32_t Diary = 41;
    const auto fight = [&] {
        Start(101);
        return Win(101)->added_exp();
    };
    // Two victories in one request, to see how the bonus is rounded on a sum.
    const auto finishTwiceAtOnce = [&] {
        Msg::QuickFinishQuestBattleReq message;
        message.set_quest_id(101);
        message.set_count(2);
        return Ask<Msg::QuickFinishQuestBattleAns>(message)->ResponseData()->added_exp();
    };
    // Measured before the item is used, as the yardstick for all later amounts.
    const int32_t usual = fight();
    Msg::UseGeneralItemReq use;
    use.set_item_id(Diary);
    ASSERT_EQ(ResultOf<Msg::UseGeneralItemAns>(use), Msg::Success);
    // Read after the first fight, so that the sum below counts just the two requests that follow.
    const int64_t before = Base().BaseData.Exp;
    // The initialisers run from left to right, so the single fight comes before the double one.
    const int32_t more = fight(), twice = finishTwiceAtOnce();
    // Multiplying comes first, because 6 / 5 alone is 1 in whole numbers. If a fight usually
    // brings 13, one brings 78 / 5 = 15, while two at once bring 156 / 5 = 31 and not 30: the sum
    // is rounded once.
    EXPECT_EQ(more, usual * 6 / 5);
    EXPECT_EQ(twice, 2 * usual * 6 / 5);
    EXPECT_EQ(Base().BaseData.Exp, before + more + twice) << "what is shown is what is given";

    // An end time of 1 is long past, so the bonus has run out. The entry at index 0 exists because
    // the item was used above.
    online.server.Change(Online::Account,
                         [](Msg::PlayerData& player) { player.mutable_buff_list(0)->set_end_time(1); });
    EXPECT_EQ(fight(), usual);
}

TEST_F(BattleAnswersTest, ANewLevelFillsAllStaminas) {
    // Starting takes quest stamina, so the full bar that is expected later has to come from the
    // new level.
    ASSERT_EQ(Start(101), Msg::Success);
    // One point short of level 2, so the experience of any victory is enough to reach it.
    const int32_t almost = PlayerMstDataManager::Instance()->CalcSumExp(2) - 1;
    online.server.Change(Online::Account, [almost](Msg::PlayerData& player) {
        player.mutable_base_data()->set_exp(almost);
        const int64_t now = DateTimeUtil::GetNowTimestamp();
        auto& stamina = *player.mutable_stamina();
        // Emptied, with the update time at now, so that time gone by cannot explain a full bar
        // afterwards.
        stamina.set_guild_boss_stamina(0);
        stamina.set_guild_boss_stamina_last_updated_time(now);
        stamina.set_pvp_stamina(GameRules().DuelStaminaMax + 2);  // from an item
        stamina.set_pvp_stamina_last_updated_time(now);
    });
    ASSERT_EQ(Win(101)->result(), Msg::Success);
    ASSERT_EQ(Base().BaseData.Level, 2);
    EXPECT_TRUE(Base().IsStaminaMax());
    EXPECT_TRUE(Base().IsGigantStaminaMax());
    // Filling must raise a low value without cutting a higher one: two above the maximum stays two
    // above.
    EXPECT_EQ(Base().GetDuelStamina().CurrentStamina, GameRules().DuelStaminaMax + 2) << "nothing is lost";
}

TEST_F(BattleAnswersTest, AWonQuestCountsForMissionsAndAchievements) {
    const ProfileComponent& profile = *online.player.ProfileComp;
    // The record may not exist before the first victory; value and state then count as 0.
    const auto quests = [&] {
        const auto mission = profile.DailyMissionRecordList.GetData(1);
        return std::pair(mission ? mission->Value : 0, mission ? mission->State : 0);
    };
    for (int i = 1; i <= 5; ++i) {
        online.server.Change(Online::Account, [](Msg::PlayerData& player) {
            // Refilled before each battle, so that none of the five starts fails for lack of
            // stamina.
            player.mutable_stamina()->set_quest_stamina(20);
            // Skips ahead: with four victories recorded, the count jumps to 19 and the fifth
            // battle becomes the twentieth victory. The daily mission keeps its own count, which
            // is why it still reads 5 after that battle.
            if (player.quest_profile().total_quest_win() == 4)
                player.mutable_quest_profile()->set_total_quest_win(19);
        });
        ASSERT_EQ(Start(101), Msg::Success);
        Win(101);
        EXPECT_EQ(quests().first, i);
    }
    // The fifth victory of the day completes the mission, as the loop has brought its value to 5.
    EXPECT_EQ(quests().second, Msg::DailyMissionState_Finished);
    const auto victories = profile.AchievementList.GetData(Msg::AchievementType_TotalQuestWinCountUpTo);
    ASSERT_TRUE(victories) << "the twentieth victory reaches its first tier";
    EXPECT_EQ(victories->CurrentStep, 1);
}

TEST_F(BattleAnswersTest, TheHardModeFollowsTheLastArea) {
    online.server.Change(Online::Account, [](Msg::PlayerData& player) {
        // Puts the player right at the last quest before the hard mode, without playing the areas
        // up to there.
        player.mutable_quest()->set_current_quest_id(1515);
        player.mutable_quest()->set_quest_id_ex(1514);
    });
    EXPECT_EQ(Start(1601), Msg::QuestIsNotOpened);
    ASSERT_EQ(Start(1515), Msg::Success);
    ASSERT_EQ(Win(1515)->result(), Msg::Success);
    // The next quest is not simply the following number: after 1515 comes 1601, not 1516.
    EXPECT_EQ(Quests().CurrentQuestId(), 1601);
    EXPECT_EQ(Start(1601), Msg::Success);
}

TEST_F(BattleAnswersTest, StartingTakesStaminaUntilThereIsNone) {
    // Counts successful starts. The limit of 100 ends the loop if stamina never runs out; the
    // result would then still be Success and the check below fails. No battle is ended in between,
    // so a start is also accepted while another battle is open.
    int starts = 0;
    Msg::ResultCode result;
    while ((result = Start(101)) == Msg::Success && starts < 100) ++starts;
    EXPECT_EQ(result, Msg::StaminaIsNotEnough);
    EXPECT_GT(starts, 0);
}

TEST_F(BattleAnswersTest, DungeonsAreOpenOnTheirDaysOnly) {
    int open = 0;
    for (int32_t area = 1; area <= 5; ++area) {
        // The id is made of the area and its first stage: area 3 gives 301. Normal quests use such
        // numbers too, so the type has to be sent along.
        const Msg::ResultCode result = Start(100 * area + 1, Msg::QuestType_DailyDungeon);
        EXPECT_TRUE(result == Msg::Success || result == Msg::ThisDungeonIsNotOpenedOrClosed) << result;
        open += result == Msg::Success;
        // The server's answer and the client's list of open dungeons must agree, or the client
        // would offer a closed one or hide an open one.
        EXPECT_EQ(result == Msg::Success, Quests().GetDailyDungeon(area) != nullptr) << area;
    }
    // Holds on whichever day the test runs: two of the five areas are open.
    EXPECT_EQ(open, 2);
}

// The materials of the area and those of the stage may be the same.
TEST_F(BattleAnswersTest, ADungeonDropsEachMaterialInOnePile) {
    Msg::StartQuestBattleExReq message;
    message.set_quest_type(Msg::QuestType_EventDungeon);
    message.set_quest_id(11101);
    const auto started = Ask<Msg::StartQuestBattleExAns>(message)->ResponseData();
    ASSERT_EQ(started->result(), Msg::Success);
    // Shared by the three lists, so an id is also caught when it returns in another list. The
    // insertion reports false for an id that is already there.
    std::set<int32_t> ids;
    const Msg::QuestDrop& drop = started->quest_drop();
    for (const auto* list :
         {&drop.ingredient_material_list(), &drop.ascension_material_list(), &drop.equipment_material_list()})
        for (const Msg::IdNumData& pile : *list) EXPECT_TRUE(ids.insert(pile.id()).second) << pile.id();
    // Guards against empty lists, for which the loop above would check nothing.
    EXPECT_GE(ids.size(), 2u);
}

// Two heroes of the first party are special in this area: they bring a fifth and a tenth more.
TEST_F(BattleAnswersTest, SomeHeroesEarnMorePointsInADungeon) {
    // The second party has one slot filled and serves as the comparison without a bonus.
    online.server.Change(Online::Account, [](Msg::PlayerData& player) {
        Msg::Deck& others = *player.add_deck_list();
        others.set_id(2);
        others.set_slot2(1);
    });
    const auto points = [&](int32_t party) {
        Msg::StartQuestBattleExReq start;
        start.set_quest_type(Msg::QuestType_EventDungeon);
        start.set_quest_id(11101);
        start.set_deck_id(party);
        // EXPECT rather than ASSERT, since ASSERT cannot be used in a function that returns a
        // value.
        EXPECT_EQ(ResultOf<Msg::StartQuestBattleExAns>(start), Msg::Success);
        Msg::EndQuestBattleExReq end;
        // Copied from the start, so that the end names the very battle that was opened.
        end.set_quest_type(start.quest_type());
        end.set_quest_id(start.quest_id());
        end.set_is_won(true);
        return Ask<Msg::EndQuestBattleExAns>(end)->ResponseData()->added_event_dungeon_point();
    };
    // The bonuses are added before they are applied: 50 + 10 + 5 = 65. Applied one after the
    // other, they would give 50 * 1.2 * 1.1 = 66.
    EXPECT_EQ(points(1), 65);
    EXPECT_EQ(points(2), 50);
}

TEST_F(BattleAnswersTest, PointsOfADungeonBringEachRewardOnce) {
    const auto take = [&](int32_t reward) {
        Msg::TakeEventDungeonPointRewardReq message;
        message.set_reward_id(reward);
        return ResultOf<Msg::TakeEventDungeonPointRewardAns>(message);
    };
    EXPECT_EQ(take(1101), Msg::PointIsNotEnoughToTakeTheReward) << "never played";
    online.server.Change(Online::Account, [](Msg::PlayerData& player) {
        // Writes the points directly instead of earning them. 2500 is enough for reward 1105, the
        // fifth of area 11, but not for 1106.
        auto& area = *player.add_event_dungeon_area_record_list();
        area.set_area_id(11);
        area.set_event_key(1);
        area.set_point(2500);
    });
    const int32_t gems = Base().Gem();
    EXPECT_EQ(take(1105), Msg::Success);
    EXPECT_EQ(Base().Gem(), gems + 100);
    EXPECT_TRUE(Quests().IsEventDungeonRewardTaken(1105));
    // Rewards are marked one by one: taking the fifth neither needs nor marks the fourth.
    EXPECT_FALSE(Quests().IsEventDungeonRewardTaken(1104));
    EXPECT_EQ(take(1105), Msg::RewardIsAlreadyTake);
    EXPECT_EQ(take(1106), Msg::PointIsNotEnoughToTakeTheReward);
    // Neither of the two refusals may have paid anything.
    EXPECT_EQ(Base().Gem(), gems + 100);
}

TEST_F(BattleAnswersTest, AnEventsEndGivesTheRewardsThatWereNotTaken) {
    online.server.Change(Online::Account, [](Msg::PlayerData& player) {
        auto& area = *player.add_event_dungeon_area_record_list();
        area.set_area_id(11);
        area.set_event_key(1);
        area.set_point(2500);  // five rewards
        // The lowest bit stands for the first reward, 1101. That leaves 1102 to 1105 for the
        // server to hand out.
        area.set_reward_taken_flag(0b00001);
        // Moves the end of all events into the past, so the next sync finds them over.
        for (Msg::EventDungeon& dungeon : *player.mutable_event_dungeon_list()) dungeon.set_end_time(1);
    });
    const ItemComponent& items = *online.player.ItemAttr;
    const auto& mails = online.player.RewardAttr->MailList;
    const int32_t mailsBefore = mails.Count();
    const int32_t gems = Base().Gem(), first = items.GetItemNum(Msg::Material + 301),
                  fourth = items.GetItemNum(Msg::Material + 304);
    // The first sync closes the event and pays what was left. The second must add neither rewards
    // nor another mail, which the exact sums below would reveal.
    for (int i = 0; i < 2; ++i) Ask<Msg::SyncPlayerDataAns>(Msg::SyncPlayerDataReq());
    EXPECT_EQ(Base().Gem(), gems + 100);
    EXPECT_EQ(items.GetItemNum(Msg::Material + 301), first) << "taken before";
    EXPECT_EQ(items.GetItemNum(Msg::Material + 304), fourth + 4);
    EXPECT_FALSE(Quests().IsEventDungeonRewardTaken(1101)) << "the next event gives it again";
    EXPECT_EQ(mails.Count(), mailsBefore + 1) << "tells of it";
}

// The new day's stages and the new event's rewards are still to be won.
TEST_F(BattleAnswersTest, ABattleFromBeforeADungeonBeganAnewMarksNoStage) {
    const struct {
        Msg::QuestType type;
        int32_t area, quest;
    } dungeons[] = {{Msg::QuestType_DailyDungeon, 1, 101}, {Msg::QuestType_EventDungeon, 11, 11101}};
    // The battle from before has to come first: it must leave no mark, and that could not be seen
    // once the other one has marked the stage.
    for (const auto& dungeon : dungeons)
        for (const bool isFromBefore : {true, false}) {
            SCOPED_TRACE(testing::Message() << dungeon.quest << (isFromBefore ? " from before" : ""));
            // Makes the first daily dungeon the open one, whatever the day on which the test runs.
            online.server.Change(Online::Account, [&](Msg::PlayerData& player) {
                player.clear_daily_dungeon_list();
                Msg::DailyDungeon& daily = *player.add_daily_dungeon_list();
                daily.set_area_id(1);
                daily.set_end_time(int64_t{1} << 50);
            });
            ASSERT_EQ(Start(dungeon.quest, dungeon.type), Msg::Success);
            online.server.Change(Online::Account, [&](Msg::PlayerData& player) {
                // One second ago, so the dungeons have already begun when the battle ends.
                const int64_t begin = DateTimeUtil::GetNowTimestamp() - 1000;
                for (auto& daily : *player.mutable_daily_dungeon_list()) daily.set_start_time(begin);
                for (auto& event : *player.mutable_event_dungeon_list()) event.set_start_time(begin);
                Msg::QuestDrop drop;
                // The drop is stored as serialized bytes. It is parsed, given another start time
                // and written back through this reference.
                auto& bytes = *player.mutable_internal_quest_data()->mutable_challenging_quest_drop();
                drop.ParseFromString(bytes);
                // The flag is subtracted as 1 or 0: one millisecond before the dungeon's begin
                // makes the battle an old one, while the very same time still belongs to the
                // current run.
                drop.set_start_time(begin - isFromBefore);
                bytes = drop.SerializeAsString();
            });
            Msg::EndQuestBattleExReq end;
            end.set_quest_type(dungeon.type);
            end.set_quest_id(dungeon.quest);
            end.set_is_won(true);
            const int32_t rice = Base().Resource.Rice;
            const auto won = Ask<Msg::EndQuestBattleExAns>(end)->ResponseData();
            ASSERT_EQ(won->result(), Msg::Success);
            // Even a battle from before pays its loot; what it lacks is the mark on the stage.
            EXPECT_EQ(Base().Resource.Rice, rice + won->added_rice());
            const bool isMarked = dungeon.type == Msg::QuestType_DailyDungeon
                                      ? Quests().DailyDungeonRecordList.GetData(1) != nullptr
                                      : Quests().EventDungeonRecordList.Count() > 0;
            EXPECT_EQ(isMarked, !isFromBefore);
            // Points count in both cases. At 50 points a fight, the area holds 50 after the first
            // round and 100 after the second.
            if (dungeon.type == Msg::QuestType_EventDungeon)
                EXPECT_EQ(Quests().EventDungeonAreaRecordList.GetData(11)->Point,
                          won->added_event_dungeon_point() * (isFromBefore ? 1 : 2));
        }
}

TEST_F(BattleAnswersTest, GoingOnCostsGems) {
    Msg::ContinueQuestBattleExReq message;
    message.set_quest_id(101);
    // Asked before any start, to show that going on needs an open battle.
    EXPECT_EQ(ResultOf<Msg::ContinueQuestBattleExAns>(message), Msg::YouAreNotInQuestBattle);
    ASSERT_EQ(Start(101), Msg::Success);
    const int32_t gems = Base().Gem();
    EXPECT_EQ(ResultOf<Msg::ContinueQuestBattleExAns>(message), Msg::Success);
    EXPECT_EQ(Base().Gem(), gems - 100);
    // One gem less than the price of 100 seen above. The battle is still open, so the refusal can
    // only be about gems.
    online.server.Change(Online::Account,
                         [](Msg::PlayerData& player) { player.mutable_base_data()->set_free_gem(99); });
    EXPECT_EQ(ResultOf<Msg::ContinueQuestBattleExAns>(message), Msg::GemIsNotEnough);
}

TEST_F(BattleAnswersTest, TheTitanRewardsTheFirstAndTheLastBlow) {
    const int32_t bossId = HasFreshTitan();
    // The blows fall on one titan in this order. The negative one is answered as a first attack,
    // and so is the 500 after it, so it must not use up the first blow. The huge one kills, and
    // whatever follows meets a dead titan and earns nothing.
    const struct {
        int32_t damage;
        Msg::GuildBossDropType drop;
        int32_t gems;
    } blows[] = {{-50, Msg::FirstAttack, 10},
                 {500, Msg::FirstAttack, 10},
                 {500, Msg::Attack, 0},
                 {1 << 30, Msg::LastAttack, 10},
                 {500, Msg::BossKilled, 0}};
    for (const auto& blow : blows) {
        const auto answer = Strike(bossId, blow.damage);
        EXPECT_EQ(answer->drop_type(), blow.drop) << blow.damage;
        EXPECT_EQ(answer->added_gem(), blow.gems) << blow.damage;
    }

    // The guild hears how it ended, and who has helped.
    Msg::GuildPost told;
    // The newest post is the last in the list. It is copied out, to be examined after the
    // callback.
    online.server.Change(Online::Account,
                         [&](Msg::PlayerData& player) { told = *player.guild_post_list().rbegin(); });
    EXPECT_EQ(told.post_type(), Msg::GuildBossIsKilled);
    Msg::GuildBossBattleResult result;
    // The post carries a whole serialized result in its text parameter, not words to show.
    ASSERT_TRUE(result.ParseFromString(told.s_param()));
    const auto best = std::ranges::max_element(result.damage_data_list(), {},
                                               &Msg::GuildBossBattleResult::DamageData::damage);
    const TitanQuestData* titan = QuestMstDataManager::Instance()->GetTitanData(bossId);
    // The killing blow counts just for the health that was left: after 500 + 500 that is MaxHp -
    // 1000, not the 2^30 that was sent. The player's blows therefore add up to MaxHp.
    EXPECT_EQ(best->damage(), titan->MaxHp);

    // And it counts in the player's records.
    const auto& records = online.player.ProfileComp->GuildProfile;
    EXPECT_EQ(records.GuildBossTotalKilled, 1);
    EXPECT_EQ(records.GuildBossKilledTop, bossId);
    EXPECT_EQ(records.GuildBossKilledMaxLevel, titan->Level);
    EXPECT_EQ(records.GuildBossMaxKilledInARow, 1);
}

TEST_F(BattleAnswersTest, APlayerWhoLeavesTheGuildKeepsTheRewardForADefeatedTitan) {
    // A reference, so that each check below sees what the latest answer has changed.
    const auto& reward = online.player.SocialAttr->GuildBossReward;
    // The titan that survives comes first. Joining again then brings a titan for the second round,
    // and the reward kept in that round is still waiting after the loop.
    for (const bool isKilled : {false, true}) {
        const int32_t bossId = HasFreshTitan();
        Strike(bossId, isKilled ? 1 << 30 : 500);
        ASSERT_EQ(ResultOf<Msg::QuitGuildAns>(Msg::QuitGuildReq()), Msg::Success);
        // Holds the id of the defeated titan while a reward waits, and 0 when there is none.
        EXPECT_EQ(reward.BossRewardValue, isKilled ? bossId : 0);
        EXPECT_EQ(online.player.SocialAttr->GuildBossInfo.BossId, 0);
        Msg::JoinGuildReq again;
        again.set_guild_id(1);
        ASSERT_EQ(ResultOf<Msg::JoinGuildAns>(again), Msg::Success);
        Ask<Msg::GetGuildBossBattleLogAns>(Msg::GetGuildBossBattleLogReq());  // time for its titan to come
        EXPECT_EQ(online.player.SocialAttr->GuildBossInfo.BossId > 0, !isKilled)
            << "he would be rewarded for the same one again";
    }
    const int32_t gems = Base().Gem();
    const auto answer = Ask<Msg::GetGuildBossRewardAns>(Msg::GetGuildBossRewardReq())->ResponseData();
    EXPECT_TRUE(answer->is_killed());
    EXPECT_GT(answer->damage_data_list_size(), 1) << "the others of his former guild";
    EXPECT_GT(answer->added_gem(), 0);
    EXPECT_EQ(Base().Gem(), gems + answer->added_gem());
    // The reward was handed out by the request before, so nothing is left to ask for.
    EXPECT_EQ(ResultOf<Msg::GetGuildBossRewardAns>(Msg::GetGuildBossRewardReq()), Msg::InvalidRequest);
}

TEST_F(BattleAnswersTest, AGuildHasTheStrengthOfItsMembersAndThePointsOfItsFights) {
    // A guild founded by the player has him as its one member, so its strength can be compared
    // with that of his party alone.
    ASSERT_EQ(ResultOf<Msg::QuitGuildAns>(Msg::QuitGuildReq()), Msg::Success);
    Msg::CreateGuildReq founded;
    founded.set_name("Two");
    ASSERT_EQ(ResultOf<Msg::CreateGuildAns>(founded), Msg::Success);
    online.server.Change(Online::Account, [](Msg::PlayerData& player) {
        // Raises the first hero and the first piece of equipment, so that levels and worn
        // equipment have a part in the compared strength.
        player.mutable_chara_data_list(0)->set_level(7);
        player.mutable_equip_data_list(0)->set_level(3);
        // The first hero wears the first piece.
        player.mutable_deck_list(0)->set_slot1(localserver::PackSlot({1, 1}));
    });
    const auto guild = [this] {
        return Ask<Msg::GetGuildDetailInfoAns>(Msg::GetGuildDetailInfoReq())->ResponseData()->guild_info();
    };
    // The right side is computed by the client's code from its own data, so the server's figure
    // has to follow the same formula.
    EXPECT_EQ(guild().power(), CharaUtility::CalcDeckSumPower(1));
    EXPECT_EQ(guild().boss_point(), 0);
    Strike(HasFreshTitan(), 700);
    // One point for 100 damage: 700 / 100 = 7.
    EXPECT_EQ(guild().boss_point(), 7);
    online.server.Change(Online::Account, [](Msg::PlayerData& player) {
        player.mutable_guild_boss_info()->set_start_time(1);  // the next one comes
    });
    // The points belong to the guild and not to the titan, so they outlast its replacement.
    EXPECT_EQ(guild().boss_point(), 7);
    ASSERT_EQ(ResultOf<Msg::DisbandGuildAns>(Msg::DisbandGuildReq()), Msg::Success);
    ASSERT_EQ(ResultOf<Msg::CreateGuildAns>(founded), Msg::Success);
    // A new guild begins at 0, even with the same name and founder.
    EXPECT_EQ(guild().boss_point(), 0);
}

TEST_F(BattleAnswersTest, ATitansEscapeIsPostedOnce) {
    online.server.Change(Online::Account, [](Msg::PlayerData& player) {
        Msg::PlayerGuildBossInfo& titan = *player.mutable_guild_boss_info();
        titan.set_kill_time(0);
        // The titan was not killed and its time is over, which makes it an escaped one.
        titan.set_end_time(titan.start_time() + 1);
        player.clear_guild_post_list();
        // With a start at S, the escape is at S + 1 and this post at S + 2. A later post must not
        // make the server believe that the escape was already told.
        player.add_guild_post_list()->set_post_time(titan.end_time() + 1);  // before the escape was noticed
        player.mutable_guild_profile()->set_private_guild_boss_killed(3);
    });
    // The first request notices the escape, the second must not post it again: one old post and
    // one new make two.
    for (int i = 0; i < 2; ++i) Ask<Msg::GetGuildBossBattleLogAns>(Msg::GetGuildBossBattleLogReq());
    // Change serves here to read the save. A failed ASSERT leaves just this callback, which still
    // keeps the index below in range.
    online.server.Change(Online::Account, [](Msg::PlayerData& player) {
        ASSERT_EQ(player.guild_post_list_size(), 2);
        EXPECT_EQ(player.guild_post_list(1).post_type(), Msg::GuildBossIsEscaped);
        // An escape ends the row of three kills set above.
        EXPECT_EQ(player.guild_profile().private_guild_boss_killed(), 0);
    });
}

}  // namespace
