/*
 * Pins down the text and byte forms of the protocol's messages: ids and their paired answers,
 * shortened names, wire encoding and the readable dump. The first test walks the whole enum of
 * ids, so a new id is checked without a new line here, while the others compare fixed examples
 * with exact strings. Driver is needed just for the dump, where it sets the time zone in which
 * dates are printed.
 */
#include "data/protocol/MsgHelper.h"

#include <gtest/gtest.h>

#include "data/protocol/ResultCode.h"
#include "data/protocol/ShortName.h"
#include "data/protocol/schema/GameFunction.pb.h"
#include "data/protocol/schema/Login.pb.h"
#include "data/protocol/schema/MsgType.pb.h"
#include "data/protocol/schema/SocialFunction.pb.h"
#include "engine/base/Format.h"
#include "tests/support/Driver.h"

using namespace game;

namespace {

TEST(MsgHelperTest, EveryIdOfTheClientHasItsMessageAndEveryRequestItsAnswer) {
    const auto& ids = *Msg::MsgType_descriptor();
    for (int i = 0; i < ids.value_count(); ++i) {
        const std::string& name = ids.value(i)->name();
        const int id = ids.value(i)->number();
        SCOPED_TRACE(name);
        const auto* message = MsgHelper::GetMsgParser(id);
        // Works both ways: an id above 1000 without a message fails, and so does an id up to 1000
        // that has one.
        ASSERT_EQ(message != nullptr, id > 1000) << "the others are the servers' own";
        if (!message) continue;
        EXPECT_EQ(MsgHelper::GetMsgTypeEnumValue(*message), id);
        EXPECT_EQ(MsgHelper::GetMsgTypeName(id), message->GetDescriptor()->name() + "Type");
        // An answer's id is its request's id plus one, so the two must stay neighbours in the
        // enum. Ids that aren't requests give 0.
        EXPECT_EQ(MsgHelper::GetReplyMsgTypeValue(*message), name.ends_with("ReqType") ? id + 1 : 0);
    }
    EXPECT_EQ(MsgHelper::GetMsgTypeEnumValue(Msg::PlayerData()), 0);
    EXPECT_EQ(MsgHelper::GetReplyMsgTypeValue(Msg::ForcePlayerLogoutNotify()), 0);
}

TEST(MsgHelperTest, ValuesHaveShortNames) {
    EXPECT_EQ(ShortName(Msg::PackObjType_Rice), "Rice");
    EXPECT_EQ(ShortName(Msg::IOS), "Ios");
    EXPECT_EQ(ShortName(Msg::zh_hans), "ZhHans");
    EXPECT_EQ(ShortName(Msg::CharaFlags_IsGuest), "CharaFlagsIsGuest");
    // A capital that follows a capital becomes small, so "InARow" turns into "InArow", as "IOS"
    // turns into "Ios" above.
    EXPECT_EQ(ShortName(Msg::AchievementType_PvpWinNumInARowUpTo), "PvpWinNumInArowUpTo");
    EXPECT_EQ(ShortName(Msg::UnknownServerConfigType), "UnknownServerConfigType");
    EXPECT_EQ(ShortName(Msg::IsTutorialBattle1Finished), "IsTutorialBattle1Finished");
    EXPECT_EQ(ResultCodeName(Msg::YouHaveAlreadSentAFeedBack), "YouHaveAlreadSentAfeedBack");
    // A number that the enum doesn't name comes out as its digits.
    EXPECT_EQ(ResultCodeName(static_cast<Msg::ResultCode>(999)), "999");
    EXPECT_EQ(PropertyName("is_10x_loot"), "Is10XLoot");
    EXPECT_EQ(PropertyName("__category_tag_gm_command"), "CategoryTagGmCommand");
}

TEST(MsgHelperTest, TheSchemaHasItsNumbersOnTheWire) {
    const auto bytes = [](const google::protobuf::Message& message) {
        std::string text;
        for (const unsigned char c : message.SerializeAsString()) text += engine::Format("{0:X2}", c);
        return text;
    };
    Msg::ItemData item;
    item.set_id(7);
    item.set_num(3);
    // 0x10 is field 2 as a varint (2 << 3) and 0x28 is field 5 (5 << 3), each followed by its
    // value.
    EXPECT_EQ(bytes(item), "10072803");
    item.Clear();
    Msg::PvpLog log;
    log.set_log_id(1);
    log.set_dirty_flag(2);
    EXPECT_EQ(bytes(log), "08015002");
    Msg::LevelUpCharaReq levelUp;
    levelUp.set_chara_id(3);
    levelUp.add_used_chara_id_list(7);
    levelUp.add_used_chara_id_list(9);
    // 0x22 is field 4 with a length (4 << 3 | 2): the repeated ids are packed into one record of 2
    // bytes, 07 09.
    EXPECT_EQ(bytes(levelUp), "100322020709");
    Msg::EndQuestBattleExReq battle;
    battle.set_quest_id(101);
    battle.set_is_won(true);
    battle.set_killed_enemy_num(12);
    EXPECT_EQ(bytes(battle), "10651801400C");
    EXPECT_EQ(Msg::GetSocialPlayerDataAns::kResultFieldNumber, 2);
    EXPECT_EQ(Msg::GetSocialPlayerDetailDataAns::kResultFieldNumber, 1);
}

TEST(MsgHelperTest, TheDumpShowsWhatChangedAndNoSecrets) {
    Driver driver;
    driver.SetUtcOffset(3600);
    Msg::SyncPlayerDataAns answer;
    auto& data = *answer.mutable_sync_data();
    data.set_server_time(1'714'555'805'042);
    data.mutable_base_data()->set_level(5);  // not marked as changed
    auto& item = *data.add_item_data_list();
    // 18 is 2 + 16, bits 1 and 4, and the dump shows id and num, the fields 2 and 5 of ItemData.
    // So num is printed although it was never set.
    item.set_dirty_flag(18);
    item.set_id(7);
    // Without a flag the second item keeps its index line but not its id.
    data.add_item_data_list()->set_id(8);
    EXPECT_EQ(MsgHelper::DumpMsg(answer, true),
              "---------- SyncPlayerDataAns msg, byte size=25 ----------\n"
              "SyncPlayerDataAns\n"
              "   Result: ResultCode=Success\n"
              "   SyncData: PlayerData\n"
              "      ServerTime: int64=2024/05/01 10:30:05.042\n"
              "      ItemDataList<ItemData>, Count=2\n"
              "         index: 0\n"
              "            Id: int32=7\n"
              "            Num: int32=0\n"
              "         index: 1\n");

    Msg::PlayerLoginToLSReq login;
    login.set_access_token("open sesame");
    Msg::PlayerLoginToLSAns code;
    code.set_validation_code("open sesame");
    login.set_device_id(19770525);
    for (const google::protobuf::Message* secret :
         {(google::protobuf::Message*)&login, (google::protobuf::Message*)&code})
        for (const bool dirtyOnly : {true, false}) {
            const std::string dump = MsgHelper::DumpMsg(*secret, dirtyOnly);
            EXPECT_EQ(dump.find("sesame"), std::string::npos) << dump;
            EXPECT_EQ(dump.find("19770525"), std::string::npos) << dump;
            // The masked field must still be listed. Otherwise a dump that left everything out
            // would pass the two checks above.
            EXPECT_NE(dump.find("=***"), std::string::npos) << dump;
        }
}

}  // namespace
