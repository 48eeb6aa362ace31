/*
 * Checks how records copy protobuf messages, note changes as bits, and merge into keyed lists. One
 * templated round trip runs over a list of record types, with messages filled through reflection;
 * the other tests use hand-built messages on a few concrete records. Data goes in through
 * UpdateDirtyData or Set and is read back from the fields, from DirtyFlag and from CloneMsg.
 * Single records weigh marks and equality before they take a message, whereas lists merge by key.
 */
#include <gtest/gtest.h>

#include "data/playerdata/Records.h"
#include "data/protocol/schema/PlayerData.pb.h"
#include "tests/support/Driver.h"

using namespace game;
using google::protobuf::FieldDescriptor;
using google::protobuf::Message;

namespace {

// A message with another value in every field.
void Fill(Message& message) {
    // Reflection walks whatever fields the message has, so a field added to the schema is covered
    // without a change here.
    const auto* reflection = message.GetReflection();
    for (int i = 0; i < message.GetDescriptor()->field_count(); ++i) {
        const FieldDescriptor* field = message.GetDescriptor()->field(i);
        // Neighbouring numbers differ by 7, so two swapped integers or texts show up: field 3 gets
        // 21, field 4 gets 28. The dirty flag is filled too and is never 0, which the unforced
        // update in ComesBackUnchanged relies on.
        const int value = field->number() * 7;
        switch (field->cpp_type()) {
            case FieldDescriptor::CPPTYPE_INT32:
                reflection->SetInt32(&message, field, value);
                break;
            case FieldDescriptor::CPPTYPE_INT64:
                // Bit 40 is lost if a 64-bit field is squeezed through 32 bits on its way.
                reflection->SetInt64(&message, field, (int64_t{1} << 40) + value);
                break;
            case FieldDescriptor::CPPTYPE_BOOL:
                reflection->SetBool(&message, field, true);
                break;
            case FieldDescriptor::CPPTYPE_STRING:
                reflection->SetString(&message, field, "text " + std::to_string(value));
                break;
            default:
                // FAIL() returns from the function, which works only because Fill returns void.
                // The caller still carries on with a half-filled message.
                FAIL() << field->full_name() << " can't be mirrored";
        }
    }
}

// Bit n - 1 for each field n, without the dirty flag itself.
int32_t BitsOfFields(const Message& message) {
    // Field 10, for example, gives 1 << 9 = 512. The mask has room for field numbers up to 32.
    int32_t bits = 0;
    for (int i = 0; i < message.GetDescriptor()->field_count(); ++i)
        if (const FieldDescriptor* field = message.GetDescriptor()->field(i); field->name() != "dirty_flag")
            bits |= 1 << (field->number() - 1);
    return bits;
}

// Carries the record types as a parameter pack and holds no data. A record type joins the round
// trip by being named in AllRecords.
template <class... Records>
struct RecordList {};
using AllRecords = RecordList<
    PlayerLoginDataShadow, PlayerPersonalDataShadow, PlayerBaseDataShadow, PlayerResourceDataShadow,
    PlayerStaminaDataShadow, PlayerAcademyDataShadow, PlayerQuestDataShadow, PlayerBattleDataShadow,
    PlayerSocialPropertiesShadow, PlayerGuildDataShadow, PlayerGuildBossInfoShadow,
    PlayerGuildBossRewardShadow, PlayerOwnIconsShadow, PlayerBuffShadow, PlayerVipDataShadow,
    PlayerProfileShadow, ResourceProfileShadow, QuestProfileShadow, PvpProfileShadow, GuildProfileShadow,
    DailyDungeonRecordShadow, EventDungeonRecordShadow, EventDungeonAreaRecordShadow, LoginBonusRecordShadow,
    PlayerDailyMissionDataShadow, FundItemPurchseDataShadow, DailyMissionRecordShadow,
    SimpleSocialPlayerDataShadow, SocialPlayerDataShadow, BlockedPlayerDataShadow, CharaDataShadow,
    DeckShadow, EquipDataShadow, ItemDataShadow, RedrawGachaDataShadow, IconShopDataShadow,
    QuestAchievedDataShadow, BuildingDataShadow, AchievementDataShadow, NotificationShadow, MailDataShadow,
    GuildPostShadow, PvpLogShadow, DailyFreeGachaRecordShadow, EventShopRecordShadow, EventGachaRecordShadow,
    ConditionShopRecordShadow>;

// The argument serves for its type alone: converting the record to its Mirror base lets the
// compiler deduce Data, so the list needs to name just the records.
template <class Record, class Data>
void ComesBackUnchanged(const Mirror<Record, Data>&) {
    Data data;
    Fill(data);
    Record record;
    // The update isn't forced. It goes through because Fill left a non-zero dirty flag in the
    // message.
    EXPECT_TRUE(record.UpdateDirtyData(data, false)) << data.GetTypeName();
    EXPECT_TRUE(record.IsEqual(data)) << data.GetTypeName();
    EXPECT_EQ(record.DirtyFlag(), BitsOfFields(data)) << data.GetTypeName();
    // Fill put a multiple of 7 into the flag, while the record now carries its full mask. The two
    // have to agree before the bytes can be compared.
    data.set_dirty_flag(record.AllDirtyBit());
    EXPECT_EQ(record.CloneMsg().SerializeAsString(), data.SerializeAsString()) << data.GetTypeName();

    record.Reset();
    EXPECT_FALSE(record.IsDirty());
    EXPECT_FALSE(record.IsEqual(data));
}

// The fold over the comma operator runs the check once for each type, in the order of the list.
template <class... Records>
void AllComeBackUnchanged(RecordList<Records...>) {
    (ComesBackUnchanged(Records()), ...);
}

Msg::PlayerBaseData BaseData(int level, int dirtyFlag) {
    Msg::PlayerBaseData data;
    data.set_level(level);
    data.set_dirty_flag(dirtyFlag);
    return data;
}

// In the lists below the type acts as the key, and an end time of 0 makes the buff count as
// deleted.
Msg::PlayerBuff Buff(int type, int64_t endTime, int value = 0) {
    Msg::PlayerBuff buff;
    buff.set_type(type);
    buff.set_end_time(endTime);
    buff.set_value(value);
    return buff;
}

google::protobuf::RepeatedPtrField<Msg::PlayerBuff> Buffs(std::initializer_list<Msg::PlayerBuff> buffs) {
    return {buffs.begin(), buffs.end()};
}

class MirrorTest : public ::testing::Test {
protected:
    Driver driver;
};

TEST_F(MirrorTest, EveryRecordTakesAndGivesBackAllFieldsOfItsMessage) { AllComeBackUnchanged(AllRecords()); }

TEST_F(MirrorTest, DirtyBitsFollowTheFieldNumbers) {
    MailDataShadow mail;
    // ValidForNewPlayers is field 10, hence 1 << 9 = 512; Message is field 7, hence 1 << 6 = 64.
    // Marks add up until they are cleared.
    mail.Set(mail.ValidForNewPlayers, 1);
    EXPECT_EQ(mail.DirtyFlag(), 512);
    mail.Set(mail.Message, "hello");
    EXPECT_EQ(mail.DirtyFlag(), 512 | 64);
    EXPECT_EQ(mail.Message_Str, "hello");
}

TEST_F(MirrorTest, SettingTheSameValueLeavesNoMark) {
    PlayerBaseDataShadow record;
    // A new record already holds level 0, so this is no change: neither a bit nor the update time
    // may move.
    record.Set(record.Level, 0);
    EXPECT_FALSE(record.IsDirty());
    EXPECT_EQ(record.LocalDataLastUpdateTime(), DateTime());

    record.Set(record.Level, 5);
    EXPECT_EQ(record.DirtyFlag(), 2);
    const DateTime changed = record.LocalDataLastUpdateTime();
    EXPECT_EQ(changed, DateTime::Now());
    // Time has to move on before the second Set, or a wrongly renewed update time would equal the
    // old one and go unnoticed.
    driver.Step(60);
    record.Set(record.Level, 5);
    EXPECT_EQ(record.LocalDataLastUpdateTime(), changed);
}

TEST_F(MirrorTest, ASingleRecordIsTakenWhenItIsMarkedAndDiffers) {
    struct Case {
        const char* what;
        int level, dirtyFlag;
        bool force, taken;
    };
    // A new record has level 0, so the cases that send 0 are the equal ones. Force replaces a
    // missing mark but doesn't make an equal message count as taken.
    for (const Case& c :
         {Case{"marked and different", 5, 3, false, true},
          Case{"different, but not marked", 5, 0, false, false}, Case{"not marked, forced", 5, 0, true, true},
          Case{"marked, but the same", 0, 3, false, false}, Case{"the same, forced", 0, 3, true, false}}) {
        PlayerBaseDataShadow record;
        EXPECT_EQ(record.UpdateDirtyData(BaseData(c.level, c.dirtyFlag), c.force), c.taken) << c.what;
        EXPECT_EQ(record.Level, c.taken ? c.level : 0) << c.what;
        // Taking a message marks the whole record, not just the bits 3 that the message named.
        EXPECT_EQ(record.DirtyFlag(), c.taken ? record.AllDirtyBit() : 0) << c.what;
    }
}

TEST_F(MirrorTest, ARecordThatTheAnswerLacksChangesNothing) {
    PlayerBaseDataShadow record;
    record.Set(record.Level, 5);
    // Reading an unset submessage gives protobuf's default instance, whose level is 0. If that
    // weren't told apart from a real record, the forced update would overwrite the 5.
    const Msg::PlayerData answer;
    EXPECT_FALSE(
        PlayerBaseDataShadow::CheckAndUpdateDirtyData(record, answer.base_data(), SyncType::All, true));
    EXPECT_EQ(record.Level, 5);
}

TEST_F(MirrorTest, UpdatesReachRecordsThatTrustTheServer) {
    // SyncType combines as bits, and the ServerTrust bit decides here: ClientServerTrust alone
    // doesn't reach these records, but does so together with it.
    for (const auto& [type, reaches] : {std::pair{SyncType::ClientTrust, false},
                                        {SyncType::ClientServerTrust, false},
                                        {SyncType::ServerTrust, true},
                                        {SyncType::ClientServerTrust | SyncType::ServerTrust, true},
                                        {SyncType::All, true}}) {
        PlayerBaseDataShadow record;
        // Flag 2 is the bit of the level, so the message is marked and different. A refusal can
        // then come only from the sync type.
        EXPECT_EQ(PlayerBaseDataShadow::CheckAndUpdateDirtyData(record, BaseData(5, 2), type, false),
                  reaches);
        PlayerBuffShadowList list;
        // Record 7 is missing from the forced update that follows, so its disappearance shows that
        // the update got through to the list.
        list.GetData(7, true);
        PlayerBuffShadowList::CheckAndUpdateDirtyData(list, Buffs({Buff(1, 10)}), type, true);
        EXPECT_EQ(list.GetData(7) == nullptr, reaches);
    }
}

TEST_F(MirrorTest, AbsentBytesDifferFromEmptyOnes) {
    Msg::Deck empty;
    empty.set_dirty_flag(1);
    DeckShadow deck;
    // A new deck has no name at all, which differs from a name of length 0. Taking the empty
    // message therefore counts as a change the first time and as none the second time.
    EXPECT_FALSE(deck.Name.isPresent);
    EXPECT_FALSE(deck.IsEqual(empty));
    EXPECT_TRUE(deck.UpdateDirtyData(empty, false));
    EXPECT_TRUE(deck.Name.isPresent);
    EXPECT_EQ(deck.Name_Str, "");
    EXPECT_FALSE(deck.UpdateDirtyData(empty, false));

    deck.Reset();
    EXPECT_FALSE(deck.Name.isPresent);
    deck.Set(deck.Name, "");
    EXPECT_TRUE(deck.IsDirty());
    EXPECT_EQ(DeckShadow().CloneMsg().name(), "");
}

TEST_F(MirrorTest, AListTakesWhatComesAndKeepsTheRest) {
    PlayerBuffShadowList list;
    list.UpdateDirtyData(Buffs({Buff(2, 20), Buff(1, 10)}), false);
    const auto first = list.GetData(1), second = list.GetData(2);
    // With the marks cleared, the check of DirtyFlag below can tell whether the next update copied
    // this record again.
    first->ClearDataDirtyFlag();

    // None of these buffs carries a dirty flag, yet they are taken: unlike a single record, a list
    // looks at neither marks nor equality. Record 2 isn't mentioned and stays, as the update isn't
    // forced.
    list.UpdateDirtyData(Buffs({Buff(1, 10), Buff(3, 30), Buff(3, 31)}), false);
    ASSERT_EQ(list.Count(), 3);
    EXPECT_EQ(first->DirtyFlag(), first->AllDirtyBit()) << "an equal record is copied all the same";
    EXPECT_EQ(list.GetData(2), second);
    EXPECT_EQ(list.GetData(3)->EndTime, 31) << "the later of two counts";
    EXPECT_EQ(list.AllData()[0], second) << "in the order of adding";
    EXPECT_EQ(list.AllData()[2]->Type, 3);

    // A forced update drops the records that it doesn't mention, so an empty one clears the list.
    list.UpdateDirtyData(Buffs({Buff(3, 40)}), true);
    EXPECT_EQ(list.Count(), 1);
    EXPECT_EQ(first->EndTime, 10) << "whoever holds a record keeps it";
    list.UpdateDirtyData(Buffs({}), true);
    EXPECT_EQ(list.Count(), 0);
}

TEST_F(MirrorTest, DeletedRecordsStayUntilTheyAreRemoved) {
    PlayerBuffShadowList list;
    list.UpdateDirtyData(Buffs({Buff(1, 10), Buff(2, 20)}), false);
    list.UpdateDirtyData(Buffs({Buff(1, 0)}), false);
    EXPECT_EQ(list.Count(), 2);
    EXPECT_TRUE(list.GetData(1)->GetDeleted());
    EXPECT_TRUE(PlayerBuffShadow::IsDataDeleted(Buff(1, 0)));

    // The argument true removes the deleted records as well; the ones that stay merely lose their
    // marks.
    list.ClearDataDirtyFlag(true);
    EXPECT_EQ(list.GetData(1), nullptr);
    ASSERT_EQ(list.AllData().size(), 1u);
    EXPECT_FALSE(list.AllData()[0]->IsDirty());

    BlockedPlayerDataShadow blocked;
    EXPECT_FALSE(blocked.GetDeleted());
    blocked.SetDeleted();
    EXPECT_TRUE(blocked.Deleted && blocked.GetDeleted());
    EXPECT_FALSE(DeckShadow().GetDeleted()) << "decks are never deleted";
}

TEST_F(MirrorTest, ARecordIsMadeOnDemandWithItsKey) {
    SocialPlayerDataShadowList list;
    // The id doesn't fit into 32 bits, so a key narrowed on the way would not be found again.
    const int64_t id = 5'000'000'000;
    EXPECT_EQ(list.GetData(id), nullptr);
    const auto made = list.GetData(id, true);
    EXPECT_EQ(made->Vobid, id);
    EXPECT_EQ(made->DirtyFlag(), made->AllDirtyBit());

    auto other = std::make_shared<SocialPlayerDataShadow>();
    other->Set(other->Vobid, id);
    list.AddData(other);
    EXPECT_EQ(list.GetData(id), made) << "the first one stays";
}

TEST_F(MirrorTest, AnInstalledCreatorMakesTheListsRecords) {
    struct Extended : PvpLogShadow {
        int more = 3;
    };
    PvpLogShadow::MsgCreator = [] { return std::make_shared<Extended>(); };
    PvpLogShadowList list;
    EXPECT_NE(std::dynamic_pointer_cast<Extended>(list.GetData(1, true)), nullptr);
    // The creator is static and would outlast this test, handing its local type to later lists.
    PvpLogShadow::MsgCreator = nullptr;
}

}  // namespace
