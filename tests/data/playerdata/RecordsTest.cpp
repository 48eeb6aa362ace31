/*
 * Checks the helpers that interpret raw player records and server answers: unpacking of packed
 * integers, time windows, mail attachments, reward lists and rankings. Most tests set a few raw
 * fields and compare what a helper derives from them, often from a table of cases around a limit.
 * Where a helper needs icons, a power formula or master tables, the test installs a hook or writes
 * a small table first. Time is measured from the fixture's fixed Now.
 */
#include "data/playerdata/Records.h"

#include "data/masterdata/DungeonMstDataManager.h"
#include "data/masterdata/LoginBonusMstDataManager.h"
#include "data/playerdata/AnswerExtensions.h"
#include "data/playerdata/CharaComponent.h"
#include "data/playerdata/EventExtensions.h"
#include "data/playerdata/ExtendedRecords.h"
#include "data/playerdata/MailExtensions.h"
#include "data/playerdata/RecordExtensions.h"
#include "data/playerdata/SocialPlayerList.h"
#include "data/protocol/schema/SocialFunction.pb.h"
#include "engine/base/Format.h"
#include "tests/data/masterdata/MstTest.h"

using namespace game;

namespace {

class RecordsTest : public MstTest {};

// Puts four 16-bit numbers into one value, the first in the lowest bits: Pack(0, 5, 0, 0) is 5 <<
// 16 = 327680. The shifts are unsigned because a large fourth number reaches the sign bit. Each
// argument must lie in 0 to 65535, or it spills into its neighbours.
constexpr int64_t Pack(int64_t a, int64_t b, int64_t c, int64_t d) {
    return static_cast<int64_t>(static_cast<uint64_t>(d) << 48 | static_cast<uint64_t>(c) << 32 |
                                static_cast<uint64_t>(b) << 16 | static_cast<uint64_t>(a));
}

TEST_F(RecordsTest, ADeckUnpacksItsSlots) {
    DeckShadowEx deck;
    EXPECT_TRUE(deck.IsEmpty());
    // The lowest number of a slot is the character and the other three are its equipment. This
    // slot has equipment but no character.
    deck.Set(deck.Slot2, Pack(0, 2, 3, 65535));
    EXPECT_TRUE(deck.IsEmpty()) << "equipment alone makes no deck";
    deck.Set(deck.Slot1, Pack(10, 2, 3, 4));
    EXPECT_FALSE(deck.IsEmpty());
    EXPECT_EQ(deck.CharaId(1), 10);
    // 65535 in the top 16 bits makes the whole packed value negative, so a plain signed shift
    // without a mask would give -1.
    EXPECT_EQ(deck.EquipId(2, 3), 65535) << "not a negative number";

    // The reference is kept across Reset on purpose: the slot object must stay at its address
    // while its contents follow the record.
    const DeckShadowEx::Slot& slot = deck.GetSlot(1);
    EXPECT_EQ(slot.No, 1);
    EXPECT_EQ(slot.CharaId, 10);
    EXPECT_EQ(slot.Equip1Id, 2);
    EXPECT_EQ(slot.Equip2Id, 3);
    EXPECT_EQ(slot.Equip3Id, 4);
    deck.Reset();
    EXPECT_EQ(&deck.GetSlot(1), &slot);
    EXPECT_EQ(slot.CharaId, 0);
    EXPECT_EQ(deck.GetSlot(6).No, 6);

    // Items holds four item ids with places counted from 1. Place 2 holds 5, which becomes the
    // data id 20000 + 5.
    deck.Set(deck.Items, Pack(0, 5, 0, 0));
    EXPECT_EQ(deck.ItemId(2), 5);
    EXPECT_EQ(deck.GetItemDataId(2), 20005);
    // Places 0 and 5 lie outside the four, and place 1 is empty. They must give 0 and not a bare
    // 20000.
    for (const int32_t none : {0, 1, 5}) EXPECT_EQ(deck.GetItemDataId(none), 0);
}

TEST_F(RecordsTest, ADeckWithoutANameGoesByItsNumber) {
    DeckShadowEx deck;
    deck.Set(deck.Id, 3);
    // The fixture's text is the id followed by {0} and {1}. The deck fills in just its number, so
    // {1} stays as it is.
    EXPECT_EQ(deck.GetName(), "DeckModificationScreen_text_06 3 {1}");
    deck.Set(deck.Name, "Vorhut");
    EXPECT_EQ(deck.GetName(), "Vorhut");
}

TEST_F(RecordsTest, StarsAreTheBitsOfAnArea) {
    QuestAchievedDataShadowEx area;
    // 0b101 has two bits set and INT64_MAX has 63. A negative value counts as no stars, although
    // -1 has all 64 bits set.
    for (const auto& [value, stars] :
         {std::pair{int64_t{0b101}, 2}, {int64_t{0}, 0}, {int64_t{-1}, 0}, {INT64_MAX, 63}}) {
        area.Set(area.Value, value);
        EXPECT_EQ(area.StarNum(), stars) << value;
    }
}

TEST_F(RecordsTest, IconsAndEmblemsAreUnpacked) {
    // The avatar sits at the bottom, the background starts at bit 32 and the pin at bit 48. Bit 31
    // is set as a stray, which would turn the avatar into a huge or negative number if it were
    // read along.
    const int64_t packed = 5 | int64_t{1} << 31 | int64_t{2} << 32 | int64_t{3} << 48;
    Msg::ChatData line;
    line.set_icon_data(packed);
    EXPECT_EQ(ChatDataExtensions::Avatar(line), 5) << "bit 31 belongs to nothing";
    EXPECT_EQ(ChatDataExtensions::Background(line), 2);
    EXPECT_EQ(ChatDataExtensions::Pin(line), 3);

    Msg::PvpLog log;
    log.set_target_icon_data(-1);
    EXPECT_EQ(PvpLogDataExtensions::Pin(log), 65535) << "not a negative number";
    GuildPostShadow post;
    post.Set(post.PosterIconData, packed);
    EXPECT_EQ(GuildPostExtensions::Background(post), 2);
    PvpLogShadow fight;
    fight.Set(fight.TargetIconData, packed);
    EXPECT_EQ(PvpLogShadowExtension::Avatar(fight), 5);

    SocialPlayerDataShadowEx other;
    // The 32-bit value has the symbol at the bottom and the pattern from bit 16 on. Bits 15 and 31
    // are set as strays, and neither may show up in the 3 or the 5.
    other.Set(other.GuildIconData, 3 | 1 << 15 | 5 << 16 | INT32_MIN);
    // The low byte is the skill level, 5, and the byte above it the grade-up count, 3.
    other.Set(other.FavorCharaAttr, 0x0305);
    EXPECT_EQ(other.GuildSymbol(), 3);
    EXPECT_EQ(other.GuildPattern(), 5);
    EXPECT_EQ(other.SkillLevel(), 5);
    EXPECT_EQ(other.GradeUpCount(), 3);
}

TEST_F(RecordsTest, OtherPlayersKeepTheirMarksUntilTheyAreDeleted) {
    google::protobuf::RepeatedPtrField<Msg::SimpleSocialPlayerData> follower;
    google::protobuf::RepeatedPtrField<Msg::SocialPlayerData> fetched;
    SocialPlayerDataShadowListEx list;
    // An empty list changes nobody, which the result reports as false.
    EXPECT_FALSE(list.UpdateFollowerList(follower));
    follower.Add()->set_vobid(9);
    EXPECT_TRUE(list.UpdateFollowerList(follower));
    // The follower entry alone created this record. It stays marked as not taken from the server
    // until the player's full data arrives.
    const auto player = list.GetData(9);
    EXPECT_TRUE(player->IsFollower);
    EXPECT_FALSE(player->IsFollowingPerson);
    EXPECT_FALSE(player->IsDataTakenFromServer());

    fetched.Add()->set_vobid(9);
    fetched[0].set_name("Nina");
    list.UpdateSocialPlayerDirtyData(fetched);
    // The pointer was taken before the update, so seeing the new name through it proves that the
    // record is changed in place and not replaced.
    EXPECT_EQ(player->Name_Str, "Nina");
    EXPECT_TRUE(player->IsFollower) << "the server's record doesn't know of it";
    EXPECT_EQ(player->LastUpdateTime, DateTime::Now());
    EXPECT_EQ(list.AllData()[0], player);

    // A deleted follower entry clears the mark, whereas a deleted entry among the fetched players
    // takes the record out of the list.
    follower[0].set_deleted(true);
    list.UpdateFollowerList(follower);
    EXPECT_FALSE(player->IsFollower);
    fetched[0].set_deleted(true);
    list.UpdateSocialPlayerDirtyData(fetched);
    EXPECT_EQ(list.Count(), 0);
}

TEST_F(RecordsTest, ResourcesGoByTheirKind) {
    PlayerResourceDataShadow resource;
    // The three values differ, so a mix-up of two kinds, or of an amount with its maximum, would
    // show.
    resource.Set(resource.Rice, 1);
    resource.Set(resource.IronMax, 20);
    resource.Set(resource.Elixir, 4);
    EXPECT_EQ(PlayerResourceDataShadowEx::Current(resource, Msg::PackObjType_Rice), 1);
    EXPECT_EQ(PlayerResourceDataShadowEx::Current(resource, Msg::Elixir), 4);
    EXPECT_EQ(PlayerResourceDataShadowEx::Max(resource, Msg::Iron), 20);
    EXPECT_EQ(PlayerResourceDataShadowEx::Current(resource, Msg::PackObjType_Gem), 0);
}

TEST_F(RecordsTest, TheTitanStaysUntilItIsKilledOrItsTimeIsUp) {
    struct Case {
        int32_t id;
        int64_t end, kill, remains;
        bool isEnd;
        const char* text;
    };
    // The rest is in milliseconds and the text rounds down: 1500 gives one second, 999 none. Hours
    // run on past a day, as 90,061 seconds are 25 h 1 min 1 s. A kill time brings the rest to 0.
    // With boss id 0 the plain rest is still a day, but the event counts as over and the text
    // shows zeros.
    for (const Case& c :
         {Case{1, Now + 1500, 0, 1500, false, "00:00:01"}, Case{1, Now + 999, 0, 999, false, "00:00:00"},
          Case{1, Now + 90'061 * Second, 0, 90'061 * Second, false, "25:01:01"},
          Case{1, Now - 5, 0, 0, true, "00:00:00"}, Case{1, Now + Day, Now, 0, true, "00:00:00"},
          Case{0, Now + Day, 0, Day, true, "00:00:00"}}) {
        PlayerGuildBossInfoShadow boss;
        boss.Set(boss.BossId, c.id);
        boss.Set(boss.EndTime, c.end);
        boss.Set(boss.KillTime, c.kill);
        EXPECT_EQ(PlayerGuildBossInfoShadowExtensions::RemainTime(boss), c.remains);
        EXPECT_EQ(PlayerGuildBossInfoShadowExtensions::IsEventEnd(&boss), c.isEnd);
        EXPECT_EQ(PlayerGuildBossInfoShadowExtensions::RemainTimeText(&boss), c.text);
    }
    EXPECT_TRUE(PlayerGuildBossInfoShadowExtensions::IsEventEnd(nullptr));
}

TEST_F(RecordsTest, AnAchievementIsTakableOnceAStepIsReached) {
    // A reached step below the current one isn't enough by itself: 1 with 0 is takable, but 0 with
    // -1 isn't, as no step has been reached. Equal steps leave nothing to take.
    for (const auto& [current, reached, takable] : {std::tuple{0, -1, false}, {1, 0, true}, {2, 2, false}}) {
        AchievementDataShadow achievement;
        achievement.Set(achievement.CurrentStep, current);
        achievement.Set(achievement.ReachedStep, reached);
        EXPECT_EQ(AchievementDataExtensions::IsTakable(achievement), takable) << current;
    }
}

TEST_F(RecordsTest, AMailsAttachmentsAreReadWholeOrNotAtAll) {
    struct Case {
        const char* text;
        size_t count;
    };
    // Each entry must be three integers: type, id and number. One bad entry discards the good ones
    // beside it. 2147483648 is one above the largest int32_t, and 18446744073709551615 would
    // become -1 if it were simply narrowed.
    for (const Case& c : {Case{"[[1,0,500],[8,3,2]]", 2}, Case{"", 0}, Case{"no list", 0}, Case{"{}", 0},
                          Case{"[[1,0,500],[8,3]]", 0}, Case{"[[1,0,500],8]", 0}, Case{"[[1,0,\"5\"]]", 0},
                          Case{"[[1,0,2147483648]]", 0}, Case{"[[1,0,18446744073709551615]]", 0}}) {
        MailDataShadow mail;
        mail.Set(mail.Attachment, c.text);
        const auto& attachments = MailDataExtensions::GetAttachments(mail);
        EXPECT_EQ(attachments.size(), c.count) << c.text;
        if (c.count == 2) {
            EXPECT_EQ(attachments[0].num(), 500);
            EXPECT_EQ(attachments[1].type(), Msg::PackObjType_GeneralItem);
            EXPECT_EQ(attachments[1].id(), 3);
        }
    }

    MailDataShadow mail;
    // Reading an empty attachment counts as the one reading, so the text set afterwards goes
    // unnoticed. Reset forgets the stored result.
    EXPECT_TRUE(MailDataExtensions::GetAttachments(mail).empty());
    mail.Set(mail.Attachment, "[[1,0,500]]");
    EXPECT_TRUE(MailDataExtensions::GetAttachments(mail).empty()) << "they are read once";
    mail.Reset();
    mail.Set(mail.Attachment, "[[1,0,500]]");
    EXPECT_EQ(MailDataExtensions::GetAttachments(mail).size(), 1u);
}

TEST_F(RecordsTest, AMailShowsWhatItBrings) {
    using IconSize = PlayerDataHooks::IconSize;
    // An icon that is known by its name.
    const auto icon = [](std::string name) {
        auto sprite = std::make_shared<engine::Sprite>();
        sprite->name = std::move(name);
        return sprite;
    };
    // The name spells out the arguments, so "8/102/2" below means type 8, id 102 and icon size 2.
    tables.RewardIcon = [&](int32_t type, int32_t id, IconSize size) {
        return icon(engine::Format("{0}/{1}/{2}", type, id, static_cast<int>(size)));
    };
    tables.PackIcon = [&] { return icon("pack"); };
    tables.LoginBonusIcon = [&](const std::string& file) { return icon(file); };
    for (const char* other : {"LoginBonus_setting", "D_LoginBonus"})
        Table(other, "n_id,n_item_group_id\n5,1\n");
    // Only this table gives its bonus a title of its own; the mails that point to the other kind
    // are expected to show title_daily.
    Table("E_LoginBonus", "n_id,n_item_group_id,s_title_text_id\n5,1,event5\n");
    const std::string days = "n_id,n_item_group_id,n_item1_type,n_item1_id,s_icon_file\n";
    // The daily items leave the icon file empty, while those of the event name a chest. That
    // decides which icon a mail with several attachments shows.
    Table("D_LoginBonus_item", days + "1,1,8,100,\n2,1,8,101,\n3,1,8,102,\n");
    Table("E_LoginBonus_item", days + "1,1,8,100,chest\n2,1,8,101,chest\n3,1,8,102,chest\n");
    // The tables must be written before this, as the manager takes its rows from them.
    SetUp<LoginBonusMstDataManager>();
    const char* one = "[[1,0,500]]";
    const char* two = "[[1,0,500],[8,3,2]]";
    struct Case {
        Msg::MailType type;
        int32_t extra;  // day, kind and id of a login bonus
        const char* attachment;
        const char *description, *icon;
    };
    // In 0x020105 the low byte is bonus 5, the next is kind 1, the event table, and the top one is
    // day 2. Days count from 0, so this is the third item, 102. One attachment shows that item,
    // two show the chest. Day 3 has no item and so no icon. In 0x000507 the middle byte is neither
    // 0 nor 1, and the two low bytes serve as type 5 and id 7 of the icon.
    for (const Case& c : {Case{Msg::MailType_Customized, 0, one, "Hello", "1/0/1"},
                          Case{Msg::MailType_Customized, 0, two, "Hello", "pack"},
                          Case{Msg::MailType_Event, 0, "", "Hello", ""},
                          Case{Msg::MailType_LoginBonus, 0x020005, two, "title_daily", "8/102/2"},
                          Case{Msg::MailType_LoginBonus, 0x020105, one, "event5", "8/102/2"},
                          Case{Msg::MailType_LoginBonus, 0x020105, two, "event5", "chest"},
                          Case{Msg::MailType_LoginBonus, 0x030005, one, "title_daily", ""},
                          Case{Msg::MailType_LoginBonus, 0x000507, one, "title_daily", "5/7/2"}}) {
        MailDataShadow mail;
        mail.Set(mail.MailType, c.type);
        mail.Set(mail.ExtraValue, c.extra);
        mail.Set(mail.Attachment, c.attachment);
        mail.Set(mail.Message, "Hello");
        const std::string description = MailDataShadowExtensions::Description(mail);
        // Cuts off the placeholders that follow the text id. Without a space, find gives npos and
        // the whole text is compared.
        EXPECT_EQ(description.substr(0, description.find(' ')), c.description);
        const engine::SpriteRef shown = MailDataShadowExtensions::MailIcon(mail);
        EXPECT_EQ(shown ? shown->name : "", c.icon) << c.extra;
    }
}

TEST_F(RecordsTest, OffersAreOpenFromTheirStartToJustBeforeTheirEnd) {
    struct Case {
        int64_t start, end;
        bool isOpen;
    };
    // The start belongs to the window and the end doesn't: an offer that ends exactly at Now is
    // closed.
    for (const Case& c :
         {Case{Now, Now + 1, true}, Case{Now - 1, Now, false}, Case{Now + 1, Now + 2, false}}) {
        Msg::EventGacha gacha;
        gacha.set_start_time(c.start);
        gacha.set_end_time(c.end);
        EXPECT_FALSE(EventGachaExtensions::IsActived(gacha)) << "not enabled";
        gacha.set_enabled(true);
        EXPECT_EQ(EventGachaExtensions::IsActived(gacha), c.isOpen);
        // Deleted outweighs enabled, even within the window.
        gacha.set_deleted(true);
        EXPECT_FALSE(EventGachaExtensions::IsActived(gacha));

        Msg::DailyDungeon dungeon;
        dungeon.set_start_time(c.start);
        dungeon.set_end_time(c.end);
        EXPECT_EQ(DailyDungeonInfoExtensions::IsActived(dungeon), c.isOpen);
        dungeon.set_expired(true);
        EXPECT_FALSE(DailyDungeonInfoExtensions::IsActived(dungeon));
    }
}

TEST_F(RecordsTest, SomeEventDungeonsNeedANewerApplication) {
    // No row for area 4 has been written yet, so no version is asked for and the dungeon is open.
    Msg::EventDungeon dungeon;
    dungeon.set_area_id(4);
    dungeon.set_enabled(true);
    dungeon.set_end_time(Now + 1);
    EXPECT_TRUE(EventDungeonInfoExtensions::IsActived(dungeon));

    const std::string version = engine::System::AppVersion();
    // The application's own version is enough, but the same with one more part counts as newer. 99
    // and 0.99 differ in the leading part alone, and that part decides.
    for (const auto& [from, isOpen] : {std::pair{version, true},
                                       {"0.9.10", true},
                                       {version + ".0", false},
                                       {"99", false},
                                       {"0.99", true}}) {
        Table("event_dungeon_area", "n_id,s_version\n4," + from + "\n");
        // The list keeps the rows of its last reading, so the rewritten table has to be read again
        // in each round.
        DungeonMstDataManager::Instance()->EventDungeonAreaMstList.Read();
        EXPECT_EQ(EventDungeonInfoExtensions::IsActived(dungeon), isOpen) << from;
    }
}

TEST_F(RecordsTest, TheTimeLeftIsToldInTwoUnits) {
    // Below a day the text has hours and minutes: a day less 60 seconds is 23 and 59. From a full
    // day on it changes to days and hours, 1 and 0. Time that is already over shows as zeros, not
    // as negative numbers.
    for (const auto& [left, text] : {std::pair{Day - 60 * Second, "map_text_20 23 59"},
                                     {Day, "map_text_25 1 0"},
                                     {-Hour, "map_text_20 0 0"}}) {
        Msg::DailyDungeon dungeon;
        dungeon.set_end_time(Now + left);
        EXPECT_EQ(DailyDungeonInfoExtensions::LeftTimeText(dungeon), text);
    }
}

TEST_F(RecordsTest, AWinningStreakHasAByteForEachBattle) {
    // The first battle is in the lowest byte. A zero byte between two wins keeps its place, so 20
    // | 30 << 16 gives 20, 0, 30, while the zeros above the last win are dropped. A negative value
    // gives no battles instead of eight times 255.
    for (const auto& [packed, trophys] : {std::pair{int64_t{20 | 30 << 8}, std::vector{20, 30}},
                                          {int64_t{20 | 30 << 16}, {20, 0, 30}},
                                          {0, {}},
                                          {-1, {}}}) {
        Msg::EndPvpBattleAns answer;
        answer.set_pvp_got_trophy(packed);
        EXPECT_EQ(EndPvpBattleExtension::PvpWonTrophys(answer), trophys);
        EXPECT_EQ(EndPvpBattleExtension::PvpWonCount(answer), static_cast<int32_t>(trophys.size()));
    }
}

TEST_F(RecordsTest, ATeamsPowerIsThatOfItsMembers) {
    // The weights keep the members apart in the sum: master id 2 at level 3 gives 2300, and master
    // id 1 with 7 hit points gives 1007.
    tables.CalcPower = [](const CharaDataShadow& chara, float atk, float def, float hp) {
        return chara.CharaMstId * 1000 + chara.Level * 100 + static_cast<int32_t>(atk + def + hp);
    };
    Msg::PvpDeckData team;
    EXPECT_EQ(PvpCharaDataExtensions::TotalPower(team), 0);
    team.mutable_chara1()->set_master_id(2);
    team.mutable_chara1()->set_level(3);
    // This member has no master id and must add nothing, although the formula above would give 50
    // for it.
    team.mutable_chara3()->set_atk(50);
    team.mutable_chara5()->set_master_id(1);
    team.mutable_chara5()->set_hp(7);
    EXPECT_EQ(PvpCharaDataExtensions::TotalPower(team), 2300 + 1007);
}

// Generated messages have no operator==, so the rewards are turned into plain numbers that gtest
// can compare and print.
std::vector<std::vector<int>> Numbers(const std::vector<Msg::PackObjData>& rewards) {
    std::vector<std::vector<int>> numbers;
    for (const auto& reward : rewards) numbers.push_back({reward.type(), reward.id(), reward.num()});
    return numbers;
}

TEST_F(RecordsTest, ATitansAttackRewardsWhatDidntFit) {
    using Rewards = std::vector<std::vector<int>>;
    Msg::EndGuildBossBattleAns answer;
    // With an empty answer there are no rewards, yet the overflows still list rice and iron with a
    // number of 0.
    EXPECT_EQ(Numbers(EndGuildBossBattleAnsExtensions::GetRewards(answer)), Rewards());
    EXPECT_EQ(Numbers(EndGuildBossBattleAnsExtensions::GetOverflows(answer)),
              (Rewards{{Msg::PackObjType_Rice, 0, 0}, {Msg::PackObjType_Iron, 0, 0}}));
    answer.set_overflowed_rice(40);
    answer.set_added_gem(3);
    answer.mutable_added_obj()->set_type(Msg::PackObjType_Equipment);
    // The object has a type but a number of 0, so the two rewards are the rice that overflowed and
    // the gems.
    EXPECT_EQ(EndGuildBossBattleAnsExtensions::GetRewards(answer).size(), 2u) << "none of the object";
    answer.mutable_added_obj()->set_num(1);
    EXPECT_EQ(Numbers(EndGuildBossBattleAnsExtensions::GetRewards(answer)),
              (Rewards{{Msg::PackObjType_Rice, 0, 40},
                       {Msg::PackObjType_Gem, 0, 3},
                       {Msg::PackObjType_Equipment, 0, 1}}));
}

TEST_F(RecordsTest, ATitansEndRewardsTheWholeGuild) {
    // The trainer list of the answer names a character by the player's own id, 31. The player must
    // own it first, so that the reward can show its master id, 10007.
    Sync([](Msg::PlayerData& data) {
        Msg::CharaData& chara = *data.add_chara_data_list();
        chara.set_id(31);
        chara.set_chara_mst_id(10007);
    });
    Msg::GetGuildBossRewardAns answer;
    // The lists hold different message types that share an id and a number, hence the generic
    // parameter.
    const auto add = [](auto* item, int id, int num) {
        item->set_id(id);
        item->set_num(num);
    };
    // The lists are filled in another order than the one expected below, which shows that
    // GetRewards sets the order itself.
    add(answer.add_trainer_list(), 31, 1);
    add(answer.add_flask_list(), 2, 5);
    add(answer.add_ingredient_material_list(), 12, 6);
    add(answer.add_ascension_material_list(), 11, 7);
    answer.set_added_iron(9);
    EXPECT_EQ(Numbers(GetGuildBossRewardAnsExtensions::GetRewards(answer, *player.CharaAttr)),
              (std::vector<std::vector<int>>{{Msg::PackObjType_Iron, 0, 9},
                                             {Msg::PackObjType_Material, 11, 7},
                                             {Msg::PackObjType_Material, 12, 6},
                                             {Msg::PackObjType_GeneralItem, 2, 5},
                                             {Msg::PackObjType_Character, 10007, 1}}));

    // Player 2 did no damage and is left out. Players 1 and 4 tie at 500: they stay in the order
    // of the answer and still get separate ranks, 2 and 3.
    for (const auto& [id, damage] : {std::pair{1, 500}, {2, 0}, {3, 900}, {4, 500}}) {
        Msg::GuildBossEventDamageData& data = *answer.add_damage_data_list();
        data.set_vobid(id);
        data.set_damage(damage);
    }
    std::vector<std::pair<int64_t, int32_t>> ranks;
    for (const auto& line : GetGuildBossRewardAnsExtensions::GetDamageList(answer))
        ranks.emplace_back(line.VobId, line.Rank);
    EXPECT_EQ(ranks, (std::vector<std::pair<int64_t, int32_t>>{{3, 1}, {1, 2}, {4, 3}}));
}

}  // namespace
