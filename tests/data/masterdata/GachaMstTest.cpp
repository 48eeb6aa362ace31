/*
 * Checks which gacha offers a player sees, in what order, and when free draws come back. The
 * constructor fills the gacha table; Offer then signs a player in with events, a purchase count
 * and a possible repeat draw. Each test asks the manager for the ids that result, so an event's
 * position in the answer matters as much as its presence. Events carry their own id besides that
 * of their gacha, and several may share one gacha.
 */
#include "data/masterdata/GachaMstDataManager.h"

#include "tests/data/masterdata/MstTest.h"

using namespace game;

namespace {

// Times are in milliseconds like Now, the start included and the end not. An end of 0 switches the
// time check off, even for a start that is still to come.
struct Event {
    int32_t id, master, order = 0;
    int64_t start = 0, end = 0;
    bool enabled = true;
};

class GachaMstTest : public MstTest {
protected:
    GachaMstTest() {
        // Gacha 9 may be bought three times, and gacha 10 is the one with a free draw. The
        // character lists cover an unreadable entry, an empty one, a space inside a number and no
        // list.
        Table("gacha_config",
              "n_id,n_max_purchase_count,n_free_gacha,n_redraw_num,s_popup_character\n"
              "3,-1,0,1,\"1001,1002,x\"\n9,3,0,2,\"1001,,1002\"\n10,-1,1,5,10 01\n12,0,0,0,\n",
              "n_daily_gacha_reset_time,1530\n");
        Table("tutorial_drop", "n_id\n", "n_training_chara,10002\n");
        SetUp<GachaMstDataManager>();
    }
    // The player has bought gacha 9 so often, and may draw again from another.
    static void Offer(const std::vector<Event>& events, int32_t bought = 0, int32_t redraw = 0,
                      bool freeIsDrawn = true) {
        SignIn([&](Msg::PlayerData& data) {
            for (const Event& event : events) {
                auto* gacha = data.add_event_gacha_list();
                gacha->set_id(event.id);
                gacha->set_master_id(event.master);
                gacha->set_order_num(event.order);
                gacha->set_start_time(event.start);
                gacha->set_end_time(event.end);
                gacha->set_enabled(event.enabled);
                // A free draw recorded at Now is used up; without this record gacha 10 moves to
                // the front.
                if (freeIsDrawn) {
                    auto* drawn = data.add_daily_free_gacha_record_list();
                    drawn->set_event_gacha_id(event.id);
                    drawn->set_last_update_time(Now);
                }
            }
            auto* record = data.add_event_gacha_record_list();
            record->set_master_id(9);
            record->set_purchase_count(bought);
            data.mutable_redraw_gacha_data()->set_redraw_gacha_id(redraw);
        });
    }
    const GachaMstDataManager& gachas = *GachaMstDataManager::Instance();
};

using Ids = std::vector<int32_t>;

TEST_F(GachaMstTest, OffersAreOpenInTheirTime) {
    EXPECT_EQ(gachas.GetValidEventGachaId(), Ids()) << "before a login";
    // The last case passes although its limit is 0, since Offer records purchases for gacha 9
    // alone.
    const struct {
        const char* what;
        Event event;
        bool isOpen;
    } cases[] = {{"no end: no time at all", {1, 3, 0, Now + Day, 0}, true},
                 {"from now", {1, 3, 0, Now, Now + 1}, true},
                 {"until now", {1, 3, 0, 0, Now}, false},
                 {"soon", {1, 3, 0, Now + 1, Now + 2}, false},
                 {"switched off", {1, 3, 0, 0, 0, false}, false},
                 {"unknown", {1, 99}, false},
                 {"never bought, none allowed", {1, 12}, true}};
    for (const auto& test : cases) {
        Offer({test.event});
        EXPECT_EQ(gachas.GetValidEventGachaId(), test.isOpen ? Ids{1} : Ids()) << test.what;
    }
}

TEST_F(GachaMstTest, TheLastDrawCanBeRepeatedWhenNoMoreCanBeBought) {
    // The limit is 3, so two purchases leave it open. After the third, only a pending repeat of
    // this same gacha, 9, keeps it open; one of gacha 10 doesn't help.
    for (const auto& [bought, redraw, isOpen] :
         {std::tuple{2, 0, true}, {3, 0, false}, {3, 9, true}, {3, 10, false}}) {
        Offer({{1, 9}}, bought, redraw);
        EXPECT_EQ(gachas.GetValidEventGachaId().size(), isOpen) << bought << " " << redraw;
    }
    Offer({{1, 3}, {2, 9}, {3, 10}});
    // Gacha 3 allows a single draw and is left out; 9 and 10 allow 2 and 5.
    EXPECT_EQ(gachas.GetValidEventGachaRedrawId(), (Ids{2, 3}));
}

TEST_F(GachaMstTest, AFreeDrawComesFirst) {
    // Higher order numbers come first, then higher gacha ids, then lower event ids: 3 and 4 before
    // 2, and 1 last. An unused free draw outweighs all three and brings event 1 to the front.
    const std::vector<Event> events{{1, 10, 5}, {2, 3, 7}, {3, 9, 7}, {4, 9, 7}};
    Offer(events);
    EXPECT_EQ(gachas.GetValidEventGachaId(), (Ids{3, 4, 2, 1}));
    Offer(events, 0, 0, false);
    EXPECT_EQ(gachas.GetValidEventGachaId(), (Ids{1, 3, 4, 2}));
}

TEST_F(GachaMstTest, FreeDrawsComeBackByTheEasternClock) {
    const auto reset = [&](int32_t time) {
        GachaMstDataManager::Instance()->FreeGachaResetTime = time;
        return gachas.GetGachaResetTime().Format("MM/dd HH:mm");
    };
    // 03:00 UTC is 22:00 on 1 March at UTC−5, and the reset is taken on that day: 15:30 there is
    // 20:30 UTC. 2575 is held at 23:59, which gives a time still ahead of now.
    driver.SetUtc(DateTime(2021, 3, 2, 3).MillisecondsSince1970());
    DateTimeUtil::ClientTimezoneOffset = 0;
    EXPECT_EQ(reset(1530), "03/01 20:30");
    EXPECT_EQ(reset(2575), "03/02 04:59");
    EXPECT_EQ(reset(0), "03/01 05:00");
    DateTimeUtil::ClientTimezoneOffset = 9 * 3600;
    EXPECT_EQ(reset(1530), "03/02 05:30");
}

TEST_F(GachaMstTest, ThePopUpsCharactersAreAList) {
    // Entries that are no number become 0 and keep their place, the space in "10 01" is dropped,
    // and an empty text gives an empty list.
    const std::map<int32_t, Ids> lists{{3, {1001, 1002, 0}}, {9, {1001, 0, 1002}}, {10, {1001}}, {12, {}}};
    for (const auto& [id, charas] : lists) EXPECT_EQ(gachas.GetGachaMst(id)->PopCharaId, charas) << id;
    EXPECT_EQ(gachas.TutorialTrainCard, 10002);
}

}  // namespace
