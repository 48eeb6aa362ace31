/*
 * Checks how the player's components take in what the server sends and answer questions about it.
 * Many tests pass a message through Sync and compare the events it returns, so both their number
 * and their order matter. Others write a record's field directly, move the driver's clock and ask
 * again. A deleted entry is marked in the message itself, by a zero or a flag, and being absent
 * from a later message deletes nothing. Where bits stand for rewards or icons, the first one has
 * bit 0, and the tests ask beyond both ends of the range.
 */
#include "data/masterdata/LoginBonusMstDataManager.h"
#include "data/masterdata/ShopMstDataManager.h"
#include "data/playerdata/BaseAttrComponent.h"
#include "data/playerdata/BuildingComponent.h"
#include "data/playerdata/CharaComponent.h"
#include "data/playerdata/ItemComponent.h"
#include "data/playerdata/ProfileComponent.h"
#include "data/playerdata/QuestComponent.h"
#include "data/playerdata/RewardComponent.h"
#include "data/protocol/SaveLoadData.h"
#include "data/protocol/schema/GameFunction.pb.h"
#include "engine/base/Format.h"
#include "tests/data/masterdata/MstTest.h"

using namespace game;

namespace {

const auto ParamsChanged = GameEventType::PlayerParamsChanged;

// --- The player's own values -----------------------------------------------------------------------------

class BaseAttrTest : public MstTest {
protected:
    BaseAttrComponent& own = *player.BaseAttr;
};

TEST_F(BaseAttrTest, AStaminaComesBackWithTime) {
    // The first three numbers and elapsed are put in, the last three are expected. A stored value
    // above the maximum is kept (12 of 10), a clock that went back takes no point away, and 0
    // seconds for a point must not become a division by zero.
    struct Case {
        const char* what;
        int32_t secondsForPoint, stored, max;
        int64_t elapsed;
        int32_t current, untilNext, untilFull;
    };
    // The time until full is (max - stored) * secondsForPoint - elapsed: 5 * 300 - 700 = 800. Its
    // remainder by 300 is the time until the next point, 200, and 700 / 300 = 2 whole points make
    // 5 into 7. The time until full isn't cut off at 0, so 3000 seconds give 1500 - 3000 = -1500.
    for (const Case& c : {Case{"on the way", 300, 5, 10, 700, 7, 200, 800},
                          Case{"just written down", 300, 5, 10, 0, 5, 0, 1500},
                          Case{"long full", 300, 5, 10, 3000, 10, 0, -1500},
                          Case{"more than the maximum", 300, 12, 10, 9000, 12, 0, -9600},
                          Case{"a clock that went back", 300, 5, 10, -700, 5, 100, 2200},
                          Case{"none comes back", 0, 5, 10, 700, 5, 0, -700}}) {
        SetUpRules(engine::Format("n_duel_stamina_recovery_time,{0}\nn_duel_stamina_max,{1}\n",
                                  c.secondsForPoint, c.max));
        own.Stamina.Set(own.Stamina.PvpStamina, c.stored);
        // A negative elapsed puts the last update into the future.
        own.Stamina.Set(own.Stamina.PvpStaminaLastUpdatedTime, Now - c.elapsed * Second);
        const StaminaData stamina = own.GetDuelStamina();
        EXPECT_EQ(stamina.CurrentStamina, c.current) << c.what;
        EXPECT_EQ(stamina.RemainSecTime, c.untilNext) << c.what;
        EXPECT_EQ(stamina.RemainSecTimeAll, c.untilFull) << c.what;
        // At least the maximum and not exactly it, as 12 of 10 is full too.
        EXPECT_EQ(own.IsDuelStaminaMax(), c.current >= c.max) << c.what;
    }
}

TEST_F(BaseAttrTest, AnUnknownLevelHasTheHighestOnesStamina) {
    SetUpRules("n_quest_stamina_recovery_time,300\n",
               "n_level,n_max_stamina_num,n_chara_capacity\n1,3,30\n2,5,40\n");
    // 4 lies between the two maxima, 3 and 5, so the answer shows which level's row was used.
    own.Stamina.Set(own.Stamina.QuestStamina, 4);
    own.Stamina.Set(own.Stamina.QuestStaminaLastUpdatedTime, Now);
    own.BaseData.Set(own.BaseData.ExtraCharaNum, 5);
    // Level 99 has no row. It borrows the maximum of level 2, so 4 of 5 isn't full, but it borrows
    // no room for characters: only the extra 5 remain.
    for (const auto& [level, isFull, charaNum] : {std::tuple{1, true, 35}, {2, false, 45}, {99, false, 5}}) {
        own.BaseData.Set(own.BaseData.Level, level);
        EXPECT_EQ(own.IsStaminaMax(), isFull) << level;
        EXPECT_EQ(own.MaxCharaNum(), charaNum) << level;
    }
}

TEST_F(BaseAttrTest, TheDeviceTellsWhenAStaminaIsFull) {
    std::vector<std::pair<int32_t, std::string>> reminders;
    tables.NotificationMessageFromNow = [&](int32_t seconds, const std::string& message, const std::string&) {
        reminders.emplace_back(seconds, message);
    };
    // No other stamina has rules here, so a single reminder is due. The stored value was never
    // set, so all 10 points are missing: 10 * 60 = 600 seconds.
    SetUpRules("n_gigant_stamina_recovery_time,60\nn_gigant_stamina_max,10\n");
    own.Stamina.Set(own.Stamina.GuildBossStaminaLastUpdatedTime, Now);
    own.SetLocalPushMessage();
    EXPECT_EQ(
        reminders,
        (std::vector<std::pair<int32_t, std::string>>{{600, "Local_push_gigant_stamina_full {0} {1}"}}));
}

TEST_F(BaseAttrTest, EndedBoostsAreAnnouncedBeforeTheChange) {
    const auto add = [](Msg::PlayerData& data, int type, int64_t endTime) {
        Msg::PlayerBuff& buff = *data.add_buff_list();
        buff.set_type(type);
        buff.set_value(30);
        buff.set_end_time(endTime);
    };
    EXPECT_EQ(Sync([&](auto& data) { add(data, 2, Now + Hour); }), Events{ParamsChanged});
    EXPECT_EQ(own.GetBuffValue(2), 30);
    EXPECT_EQ(own.GetBuffValue(3), 0);

    // The end time itself no longer belongs to the boost.
    driver.SetUtc(Now + Hour);
    EXPECT_EQ(own.GetBuffValue(2), 0) << "before the server deletes it";
    // An end time of 0 deletes boost 2. The event for its end has to come before ParamsChanged,
    // and boost 3, new in the same message, adds no further event.
    EXPECT_EQ(Sync([&](auto& data) {
                  add(data, 2, 0);
                  add(data, 3, Now + Day);
              }),
              (Events{GameEventType::ITEM_EFFECT_ENDED, ParamsChanged}));
}

TEST_F(BaseAttrTest, AChangeIsAnnouncedOnce) {
    EXPECT_EQ(Sync([](auto&) {}), Events{});
    // Two records change in one message, and still a single event follows.
    EXPECT_EQ(Sync([](Msg::PlayerData& data) {
                  data.mutable_vip_data()->set_vip_type(1);
                  data.mutable_vip_data()->set_vip_end_time(Now + 1);
                  data.mutable_vip_data()->set_dirty_flag(2);
                  data.mutable_base_data()->set_paid_gem(7);
                  data.mutable_base_data()->set_dirty_flag(2);
              }),
              Events{ParamsChanged});
    EXPECT_EQ(own.Gem(), 7);
    EXPECT_TRUE(own.IsVIP());
    // At its end time the status is already over.
    driver.SetUtc(Now + 1);
    EXPECT_FALSE(own.IsVIP());
}

TEST_F(BaseAttrTest, FlagsTellWhatWasDoneOnce) {
    // Bit 2 stands for the name. Pack n has bit 9 + n, so bits 10 and 16 are packs 1 and 7.
    own.PersonalData.Set(own.PersonalData.Flags, 1 << 2 | 1 << 10 | 1 << 16 | 1 << 17);
    EXPECT_TRUE(own.IsNameSet());
    EXPECT_FALSE(own.IsAgreementAccepted());
    // Bit 17 is where pack 8 would lie. It is set, but the packs end at 7, so it must not be taken
    // for a purchase.
    for (const auto& [pack, isPurchased] :
         {std::pair{0, false}, {1, true}, {2, false}, {7, true}, {8, false}})
        EXPECT_EQ(own.IsGemShopItemPurchased(pack), isPurchased) << pack;
}

TEST_F(BaseAttrTest, IconsAreOwnedByTheirBitOrByEverybody) {
    Table("pin", "n_id,n_default\n1,1\n2,0\n9,0\n");
    ShopMstDataManager::Instance()->PinMstList.Read();
    // The list is filled by hand, so this test needs no avatar table.
    ShopMstDataManager::Instance()->AvatarIdToAvatarMstIdList = {{1, 10001}, {3, 10003}, {4, 10004}};
    // Pin 1 has n_default set and belongs to the player without any bit.
    EXPECT_EQ(own.GetAllOwnIcons(Msg::PlayerIconType_Pin), std::vector{1});
    // Icon n has bit n - 1, counted from the lowest bit of the first byte: 0x04 is pin 3, and 0x01
    // in the second byte is pin 9.
    own.OwnIcons.Set(own.OwnIcons.PinEx, std::string_view("\x04\x01", 2));
    own.OwnIcons.Set(own.OwnIcons.CharaAvatar, "\x05");
    EXPECT_EQ(own.GetAllOwnIcons(Msg::PlayerIconType_Pin), (std::vector{1, 9}));
    EXPECT_FALSE(own.ContainsIcon(Msg::PlayerIconType_Pin, 3)) << "its bit is set, but there is no such pin";
    // 0x05 holds avatars 1 and 3. Avatar 4 is known, but its bit isn't set.
    EXPECT_EQ(own.GetAllOwnIcons(Msg::PlayerIconType_CharaAvatar), (std::vector{1, 3}));
    EXPECT_FALSE(own.ContainsIcon(Msg::PlayerIconType_CharaAvatar, 0));
    EXPECT_EQ(own.GetAllOwnIcons(Msg::PlayerIconType_Unknown), std::vector<int>{});
}

// --- Quests ----------------------------------------------------------------------------------------------

class QuestTest : public PlayerDataTest {
protected:
    QuestComponent& quests = *player.QuestAttr;
};

TEST_F(QuestTest, OnlyTheQuestRecordIsAnnounced) {
    EXPECT_EQ(Sync([](Msg::PlayerData& data) {
                  data.mutable_quest()->set_quest_id_ex(305);
                  data.mutable_quest()->set_dirty_flag(1);
              }),
              Events{ParamsChanged});
    EXPECT_TRUE(quests.IsQuestCleared(305));
    EXPECT_FALSE(quests.IsQuestCleared(306));
    // The stars arrive without a quest record, so no event follows.
    EXPECT_EQ(Sync([](Msg::PlayerData& data) {
                  data.add_quest_achieved_list()->set_area_id(12);
                  // Each quest has three bits, the first quest the lowest: 1201 has 011, 1202 has
                  // 000 and 1203 has 101, which makes four stars.
                  data.mutable_quest_achieved_list(0)->set_value(0b101'000'011);
              }),
              Events{});
    EXPECT_EQ(quests.TotalQuestStarNum(), 4);
    // Each star's bit is spread to a byte of its own: 011 gives 1 + 256 = 257, and 101 gives 1 +
    // 65536 = 65537. Quest 1222 would begin at bit 63, where three bits no longer fit into 64, and
    // area 13 has no record; both give 0.
    for (const auto& [quest, stars] : {std::pair{1203, 65537}, {1201, 257}, {1202, 0}, {1222, 0}, {1301, 0}})
        EXPECT_EQ(quests.GetQuestAchievedResult(quest), stars) << quest;
}

TEST_F(QuestTest, EventRewardsAreTakenByTheirBit) {
    Sync([](Msg::PlayerData& data) {
        for (const int area : {12, 13}) {
            auto& record = *data.add_event_dungeon_area_record_list();
            record.set_area_id(area);
            record.set_event_key(area == 12);  // the other one is deleted
            // Bits 0 and 63, which are the first and the last reward an area can have.
            record.set_reward_taken_flag(INT64_MIN | 1);
        }
    });
    // A reward's number is its area times 100 plus a place from 1 to 64. 1200 and 1265 lie just
    // outside, and a shift that wrapped round would take 1265 for 1201. Area 13 has the same bits
    // set, but its record is deleted.
    for (const auto& [reward, isTaken] :
         {std::pair{1201, true}, {1202, false}, {1264, true}, {1265, false}, {1200, false}, {1301, false}})
        EXPECT_EQ(quests.IsEventDungeonRewardTaken(reward), isTaken) << reward;
}

TEST_F(QuestTest, EndedDailyDungeonsLeaveOneByOne) {
    const int64_t half = Hour / 2;
    FullSync([&](Msg::PlayerData& data) {
        // A dungeon may leave half an hour after its end, so areas 1 and 2 are due at once and
        // area 3 is not. Area 4 never ends, and adding the half hour to its INT64_MAX would
        // overflow.
        for (const auto& [area, end] :
             {std::pair{1, Now - half}, {2, Now - 2 * half}, {3, Now}, {4, INT64_MAX}}) {
            data.add_daily_dungeon_list()->set_area_id(area);
            // The areas run from 1 without a gap, so area - 1 is the index of the entry just
            // added.
            data.mutable_daily_dungeon_list(area - 1)->set_end_time(end);
        }
        data.add_event_dungeon_list()->set_area_id(4);
    });
    FullSync([](auto&) {});
    EXPECT_EQ(quests.DailyDungeonList.size(), 4u) << "the server names what is new";
    const auto countAfter = [&](double seconds) {
        driver.Run(seconds);
        player.Update();
        return quests.DailyDungeonList.size();
    };
    // The list is looked through when a little more than 5 seconds have passed, and one dungeon
    // leaves each time: 4 are left after 5 seconds, 3 after 5.1, still 3 after 10.1 and 2 after
    // 10.2.
    EXPECT_EQ(countAfter(5), 4u);
    EXPECT_EQ(countAfter(0.1), 3u);
    EXPECT_EQ(countAfter(5), 3u);
    EXPECT_EQ(countAfter(0.1), 2u);
    EXPECT_EQ(countAfter(6), 2u) << "it hasn't ended for half an hour";
    EXPECT_TRUE(quests.GetDailyDungeon(3));
    // Area 4 is also in the list of event dungeons, which the clearing of daily ones leaves alone.
    EXPECT_TRUE(quests.GetEventDungeon(4));
}

// --- Characters ------------------------------------------------------------------------------------------

class CharaTest : public PlayerDataTest {
protected:
    static void Add(Msg::PlayerData& data, int id, int masterId) {
        Msg::CharaData& chara = *data.add_chara_data_list();
        chara.set_id(id);
        chara.set_chara_mst_id(masterId);
    }
    CharaComponent& charas = *player.CharaAttr;
};

TEST_F(CharaTest, WhatTheFirstSyncBringsIsNotNew) {
    // A master id of 0 tells that the character is deleted, so 2 must not count among the known
    // ones.
    EXPECT_EQ(Sync([](auto& data) {
                  Add(data, 1, 10001);
                  Add(data, 2, 0);
              }),
              Events{});
    EXPECT_EQ(charas.PrevCharaDataIdList, std::vector{1});
    EXPECT_EQ(charas.GetCharaDataById(2), nullptr) << "deleted";
    // The entry of a deleted character stays in the list, so Count includes it although the lookup
    // by id returns null.
    EXPECT_EQ(charas.CharaDataList.Count(), 2);
    // A character that comes after the first sync stays new, and so out of the list, until
    // UpdatePrevCharaIdList is called.
    Sync([](auto& data) { Add(data, 3, 10003); });
    EXPECT_EQ(charas.PrevCharaDataIdList, std::vector{1});
    charas.UpdatePrevCharaIdList();
    EXPECT_EQ(charas.PrevCharaDataIdList, (std::vector{1, 3}));
    // A deletion has to take the id off the known ones as well. Otherwise character 10004, which
    // comes under the same id, would pass for one already seen.
    Sync([](auto& data) { Add(data, 3, 0); });
    Sync([](auto& data) { Add(data, 3, 10004); });
    EXPECT_EQ(charas.PrevCharaDataIdList, std::vector{1}) << "another one with the id of a deleted one";
}

TEST_F(CharaTest, DecksExistAsFarAsThePlayerMayHaveThem) {
    FullSync([](Msg::PlayerData& data) {
        // One extra deck makes six in all, with ids 1 to 6. The server sent deck 2 alone, and the
        // others appear as empty decks.
        data.mutable_base_data()->set_extra_deck_num(1);
        data.mutable_battle()->set_defense_deck_id(6);
        data.add_deck_list()->set_id(2);
        data.mutable_deck_list(0)->set_slot1(10);
    });
    std::vector<std::pair<int32_t, bool>> decks;
    for (const auto& deck : charas.GetDeckExList()) decks.emplace_back(deck->Id, deck->IsEmpty());
    EXPECT_EQ(decks, (std::vector<std::pair<int32_t, bool>>{
                         {1, true}, {2, false}, {3, true}, {4, true}, {5, true}, {6, true}}));
    // 0 and 7 are the ids just outside the six decks.
    EXPECT_EQ(charas.GetDeckById(0), nullptr);
    EXPECT_EQ(charas.GetDeckById(7), nullptr);
    EXPECT_EQ(charas.GetDeckSlotBySlotNo(2, 1).CharaId, 10);

    // The deck for quests is a choice the component keeps itself, while the one for duel defence
    // is the defense_deck_id from the server. An unknown use has no deck.
    charas.DeckIdForQuest = 2;
    EXPECT_EQ(charas.GetDeckByType(Msg::DeckUseType_ForQuest)->Id, 2);
    EXPECT_EQ(charas.GetDeckByType(Msg::DeckUseType_ForDuelDef)->Id, 6);
    EXPECT_EQ(charas.GetDeckByType(Msg::DeckUseType_Unknown), nullptr);
}

TEST_F(CharaTest, TheDeviceKeepsTheChosenDecks) {
    SaveLoadData record;
    record.DeckIdForGigant = 4;
    charas.PrevEquipDataIdList = {5};
    // The record was given no duel deck, so loading has to replace this 3 with deck 1.
    charas.DeckIdForDuel = 3;
    charas.LoadData(SaveDataType::Common, record);
    EXPECT_EQ(charas.DeckIdForGigant, 4);
    EXPECT_EQ(charas.DeckIdForDuel, 1);
    EXPECT_EQ(charas.PrevEquipDataIdList, std::vector{5}) << "the record knows of none";
    // Saving goes the other way and writes the list that loading left alone into the record.
    charas.SaveData(SaveDataType::Common, record);
    EXPECT_EQ(record.PrevEquipDataIdList, std::vector{5});
}

// --- Items -----------------------------------------------------------------------------------------------

class ItemTest : public PlayerDataTest {
protected:
    static void Add(Msg::PlayerData& data, int id, int num) {
        Msg::ItemData& item = *data.add_item_data_list();
        item.set_id(id);
        item.set_num(num);
    }
    ItemComponent& items = *player.ItemAttr;
};

TEST_F(ItemTest, ItemsGoByTypeAndMasterId) {
    EXPECT_EQ(Sync([](auto& data) {
                  // An item's id is its type times 10000 plus its master id. 10000 and 19999 are
                  // the first and last general items, and 9999 and 20000 are their neighbours of
                  // other types.
                  for (const int id : {9999, 10000, 19999, 20000}) Add(data, id, 3);
                  Add(data, 10001, 0);
              }),
              Events{ParamsChanged});
    std::vector<int32_t> general;
    for (const auto& item : items.GetItemListByType(Msg::GeneralItem)) general.push_back(item->Id);
    // 10001 is a general item too, but with none left it isn't listed.
    EXPECT_EQ(general, (std::vector{10000, 19999}));
    EXPECT_EQ(ItemDataExtensions::GetMstId(*items.GetItemById(19999)), 9999);
    EXPECT_EQ(items.GetItemNum(Msg::BattleItem, 0), 3);
    EXPECT_EQ(items.GetItemNum(10001), 0);
    EXPECT_TRUE(items.GetItemById(10001)) << "used up, but known";
    EXPECT_EQ(items.GetItem(Msg::Material, 5), nullptr);

    // The five include 10001, whose number is 0.
    EXPECT_EQ(items.PreviousItemNumList.size(), 5u) << "nothing is new at first";
    EXPECT_EQ(Sync([](auto& data) { Add(data, 9999, 3); }), Events{ParamsChanged}) << "the same again";
    // Records of the event shop are no items, so no event follows.
    EXPECT_EQ(Sync([](auto& data) { data.add_event_shop_record_list()->set_id(1); }), Events{});
}

TEST_F(ItemTest, OffersStayUntilTheyAreDeleted) {
    const auto offer = [](bool deleted) {
        return [deleted](Msg::PlayerData& data) {
            data.add_event_gacha_list()->set_id(5);
            data.mutable_event_gacha_list(0)->set_deleted(deleted);
        };
    };
    Sync(offer(false));
    // Held across the syncs below: one that doesn't mention the offer must leave the very same
    // object in place.
    const auto gacha = items.GetEventGacha(5);
    FullSync([](auto&) {});
    EXPECT_EQ(items.GetEventGacha(5), gacha);
    Sync(offer(true));
    // Deleting an offer that is already gone has to be harmless.
    Sync(offer(true));
    EXPECT_EQ(items.GetEventGacha(5), nullptr);
    EXPECT_EQ(gacha->id(), 5) << "whoever holds it reads on";
}

TEST_F(ItemTest, PurchasesAreAnnouncedWithTheirAnswer) {
    // Addresses are collected because the events have to carry the very messages that were handed
    // in, not copies of them.
    std::vector<const void*> objects;
    const int listener = GameEvent::OnEvent([&](GameEventType type, int64_t, const GameEventObject& object) {
        // std::any_cast throws unless the type matches exactly, so the const of the pointer
        // belongs to what senders and listeners agree on.
        if (type == GameEventType::BUY_GEM) objects.push_back(std::any_cast<const Msg::PurchaseAns*>(object));
        if (type == GameEventType::BUY_GIFT_PACK)
            objects.push_back(std::any_cast<const Msg::MarketPurchaseResultNotify*>(object));
    });
    const Msg::PurchaseAns answer;
    const Msg::MarketPurchaseResultNotify notice;
    items.HandleMsg(answer);
    items.HandleMsg(notice);
    // This answer raises neither of the two events, so the list stays at two.
    items.HandleMsg(Msg::PlayGachaAns());
    // The listener refers to a local of this test and must be gone before that is.
    GameEvent::Remove(listener);
    EXPECT_EQ(objects, (std::vector<const void*>{&answer, &notice}));
}

TEST_F(ItemTest, AFreeDrawComesBackADayAfterTheLastOnesDate) {
    const TimeSpan reset = TimeSpan::FromHours(5);
    EXPECT_TRUE(items.CanPlayFreeGacha(1, reset)) << "never drawn";
    // This makes a record without a time, and such a record doesn't count as a draw.
    const auto record = items.DailyFreeGachaRecordList.GetData(1, true);
    EXPECT_TRUE(items.CanPlayFreeGacha(1, reset)) << "deleted";
    // On one day before and after the reset.
    for (const int hour : {3, 23}) {
        record->Set(record->LastUpdateTime, DateTime(2021, 3, 5, hour).MillisecondsSince1970());
        // Only the date of the draw counts: after 3:00 as well as 23:00 on 5 March the next free
        // one comes at 5:00 on 6 March. If 3:00 were counted to the day before because of the
        // reset, 4:59 would be free already.
        for (const auto& [now, isFree] :
             {std::pair{DateTime(2021, 3, 6, 4, 59), false}, {DateTime(2021, 3, 6, 5), true}}) {
            driver.SetUtc(now.MillisecondsSince1970());
            EXPECT_EQ(items.CanPlayFreeGacha(1, reset), isFree) << hour;
        }
    }
}

TEST_F(ItemTest, TheFundsRewardsAreTakenByTheirBit) {
    EXPECT_FALSE(items.IsFundItemPurchased());
    // Bits 0 and 31, the latter being the sign bit, stand for rewards 1 and 32.
    items.FundItemPurchaseData.Set(items.FundItemPurchaseData.FundItemTakenFlag, INT32_MIN | 1);
    // Reward n has bit n - 1. 0 and 33 fall outside the 32 bits and have to read as not taken
    // instead of being shifted out of range.
    for (const auto& [reward, isTaken] :
         {std::pair{0, false}, {1, true}, {2, false}, {32, true}, {33, false}})
        EXPECT_EQ(items.IsFundRewardTaken(reward), isTaken) << reward;
}

// --- Buildings, rewards, missions ------------------------------------------------------------------------

class OtherDataTest : public PlayerDataTest {};

TEST_F(OtherDataTest, BuildingsAreCountedByType) {
    BuildingComponent& town = *player.BuildingAttr;
    EXPECT_EQ(town.GetSkyPortLevel(), 1) << "before there is one";
    EXPECT_EQ(Sync([](Msg::PlayerData& data) {
                  // The levels differ from place to place, so the highest mine, 5, can't be
                  // mistaken for another building's level.
                  for (const auto& [place, type, level] : {std::tuple{1, Msg::Mine, 3},
                                                           {2, Msg::Mine, 5},
                                                           {3, Msg::UnknownBuildingType, 9},
                                                           {4, Msg::SkyPort, 7}}) {
                      Msg::BuildingData& building = *data.add_building_list();
                      building.set_place_id(place);
                      building.set_type(type);
                      building.set_level(level);
                  }
              }),
              Events{});
    EXPECT_EQ(town.GetBuildingNumber(Msg::Mine), 2);
    EXPECT_EQ(town.GetMaxBuildingLevelByType(Msg::Mine), 5);
    // A type without a building has level 0, while the sky port is answered with 1 even before it
    // is built.
    EXPECT_EQ(town.GetMaxBuildingLevelByType(Msg::Camp), 0);
    EXPECT_EQ(town.GetSkyPortLevel(), 7);
    EXPECT_TRUE(town.ContainsKeyBuilding(3)) << "torn down, but known";
    EXPECT_FALSE(town.ContainsKeyBuilding(5));
}

TEST_F(OtherDataTest, TheLoginBonusIsDueOnceADay) {
    struct Case {
        DateTime last, now;
        bool isDue;
    };
    RewardComponent& rewards = *player.RewardAttr;
    // The cases are written in the server's local time, 8 hours ahead of UTC, so 8 hours are taken
    // off before they are stored or set as the clock.
    DateTimeUtil::ServerTimezoneOffset = 8 * 3600;
    LoginBonusMstDataManager& bonuses = *LoginBonusMstDataManager::Instance();
    // Read as 4:00 on the clock, which the first three cases put to the test.
    bonuses.DailyLoginBonusResetTime = 400;
    EXPECT_FALSE(rewards.IsEnableReceiveLoginBonus()) << "there are none at present";
    // Without these dates no bonus is on offer. Every case below lies between them.
    bonuses.ReleaseStartDate = "2020/01/01";
    bonuses.ReleaseEndDate = "2030/01/01";
    EXPECT_TRUE(rewards.IsEnableReceiveLoginBonus()) << "never taken";
    // A bonus day runs from 4:00 to 4:00: 3:30 and 4:10 on one date belong to two days, but 4:10
    // and 3:59 on the next date to one. The last two cases step from a 31st to a 1st, where
    // comparing the day of the month alone would fail.
    for (const Case& c : {Case{{2021, 3, 5, 3, 30}, {2021, 3, 5, 4, 10}, true},
                          Case{{2021, 3, 5, 4, 10}, {2021, 3, 5, 23, 0}, false},
                          Case{{2021, 3, 5, 4, 10}, {2021, 3, 6, 3, 59}, false},
                          Case{{2021, 3, 31, 12}, {2021, 4, 1, 12}, true},
                          Case{{2021, 12, 31, 12}, {2022, 1, 1, 12}, true}}) {
        rewards.LastReceivedLoginBonusTime = c.last.MillisecondsSince1970() - 8 * Hour;
        driver.SetUtc(c.now.MillisecondsSince1970() - 8 * Hour);
        EXPECT_EQ(rewards.IsEnableReceiveLoginBonus(), c.isDue) << c.now.Format("MM/dd HH:mm");
    }
}

TEST_F(OtherDataTest, TheFirstDaysMissionsRunForTheirDays) {
    ProfileComponent& profile = *player.ProfileComp;
    EXPECT_EQ(profile.CurrentSevenDaysMissionDay(), 0) << "they never began";
    profile.DailyMissionData.Set(profile.DailyMissionData.SevenDaysMissionStartTime, Now);
    // The day is the number of whole days since the start plus 1, and it runs up to 10 in spite of
    // the name. After 10 * Day it is 0 again. A start that still lies ahead gives 0 too, although
    // -1 divided by Day is 0 in whole numbers and would make it day 1.
    for (const auto& [later, day] : {std::pair{int64_t{-1}, 0},
                                     {int64_t{0}, 1},
                                     {Day - 1, 1},
                                     {Day, 2},
                                     {10 * Day - 1, 10},
                                     {10 * Day, 0}}) {
        driver.SetUtc(Now + later);
        EXPECT_EQ(profile.CurrentSevenDaysMissionDay(), day) << later;
    }
    // Reward n has bit n - 1, so bit 30 is reward 31. Bit 31 is set as well, but reward 32 doesn't
    // exist and has to read as not taken.
    profile.DailyMissionData.Set(profile.DailyMissionData.DailyMissionTakenFlag, 1 << 30 | INT32_MIN);
    for (const auto& [reward, isTaken] : {std::pair{0, false}, {1, false}, {31, true}, {32, false}})
        EXPECT_EQ(profile.IsDailyMissinRewardTaken(reward), isTaken) << reward;
}

}  // namespace
