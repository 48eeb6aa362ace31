/*
 * Follows a guild's fight against a titan from the button in the town to the reward, with a local
 * server that answers or refuses the requests. Tests change the player's data first and then call
 * Enter, as the titan's scene shows this data once it is open. The last test needs no server's
 * answer: it gives one of its own to the dialog.
 */
#include <gmock/gmock.h>

#include "data/playerdata/BaseAttrComponent.h"
#include "data/playerdata/SocialComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/schema/GameData.pb.h"
#include "data/protocol/schema/MsgType.pb.h"
#include "data/protocol/schema/SocialFunction.pb.h"
#include "framework/dialog/DialogManager.h"
#include "framework/shared/ParameterManager.h"
#include "game/arena/DialogTitan.h"
#include "game/battle/ZibuPanelController.h"
#include "localserver/LocalServer.h"
#include "tests/support/GameFixture.h"

using namespace game;

namespace {

class TitanTest : public GameFixture {
protected:
    // Begins in the town and ends in the titan's scene, a second after it has opened. It has to
    // return void because of ASSERT_TRUE, which leaves only this function and not the test that
    // called it.
    void Enter() {
        driver.Run(1);
        Tap("_btnTitan");
        ASSERT_TRUE(driver.RunUntil([] { return IsAt("Titan"); }));
        driver.Run(1);
    }
    static std::string TextOf(std::string_view object) {
        return engine::Scenes::Find(object)->Get<engine::Text>()->GetText();
    }
};

TEST_F(TitanTest, APlayerAttacksTheTitanWithHisGuild) {
    Change([](Msg::PlayerData& data) {
        // Both members did the same damage, so the ranking has to cope with a tie. The entry is
        // added before the size is read: in an empty list the ids become 101 and 102. The name
        // contains markup, which the line in the log must keep as it was written.
        for (const auto& [vobid, damage] : {std::pair(9'000'000'004, 40'000), {9'000'000'007, 40'000}}) {
            auto& log = *data.add_internal_guild_boss_log_list();
            log.set_log_id(data.internal_guild_boss_log_list_size() + 100);
            log.set_vobid(vobid);
            log.set_name("<size=99>Elin</size>");
            log.set_damage(damage);
            log.set_log_time(data.guild_boss_info().start_time());
        }
    });
    Enter();
    driver.KeepPicture("titan");
    // The part after the arrows is evaluated only when the check fails. Then the list isn't empty
    // and has a first element.
    EXPECT_TRUE(driver.CutTexts().empty()) << driver.CutTexts()[0];
    EXPECT_EQ(TextOf("_topRank0/Text"), "1");
    EXPECT_THAT(TextOf("_contentRect/_eventLogPrefab(Clone)/Text"),
                testing::StartsWith("<size=99>Elin</size> dealt 40000"));
    Tap("_titanMoreLogButton");
    driver.KeepPicture("titan-ranking");
    Tap("_okButton");

    Tap("_fightButton");
    driver.Run(1.5);
    driver.KeepPicture("titan-deck");
    Tap("_btnFightTitan");
    ASSERT_TRUE(driver.RunUntil([] { return IsAt("PuzzleZibu"); }));
    // A titan fight costs one of the three points that a new player has.
    EXPECT_EQ(PlayerManager::Player()->BaseAttr->GetGigantStamina().CurrentStamina, 2);
    auto* battle = engine::Scenes::Find<ZibuPanelController>();
    ASSERT_TRUE(driver.RunUntil([&] { return battle->IsAcceptInput(); }));
    battle->SetAutoplay(true);
    driver.Run(3);
    driver.KeepPicture("titan-battle");
    // Read in the middle of the battle. The damage known at its end must be greater, which shows
    // that the result has reached the player's data.
    const int64_t hurt = PlayerManager::Player()->SocialAttr->GuildBossInfo.Damage;
    ASSERT_TRUE(driver.RunUntil([] { return Shown("_closeButton"); }, 120));
    driver.Run(1);
    driver.KeepPicture("titan-attack-reward");
    EXPECT_GT(PlayerManager::Player()->SocialAttr->GuildBossInfo.Damage, hurt);
    Tap("_closeButton");
    ASSERT_TRUE(driver.RunUntil([] { return IsAt("BuildingScene"); }));
}

// Enter would run on for a second, and the answer could arrive meanwhile. So the button is tapped
// directly and the test looks as soon as the first place is visible: icons are there already,
// names are a dash.
TEST_F(TitanTest, TheFirstPlacesHaveNoNamesUntilTheServerAnswers) {
    driver.Run(1);
    ASSERT_TRUE(driver.Tap("_btnTitan"));
    ASSERT_TRUE(driver.RunUntil([] { return Shown("_topRank0"); }));
    for (const std::string place : {"_topRank0", "_topRank1", "_topRank2"}) {
        EXPECT_TRUE(engine::Scenes::Find(place + "/RankIcon")->Get<engine::Image>()->GetSprite());
        EXPECT_EQ(TextOf(place + "/NameText"), "–");
    }
}

// After any error the player is back in the town, or can try again.
TEST_F(TitanTest, AfterAnErrorThePlayerCanGoOn) {
    const auto refuse = [this](Msg::MsgType request, Msg::ResultCode result) {
        servers.Game()->InjectFault(request, localserver::Fault::Answer(result));
    };
    // The scene sends both requests as it opens, so a refusal of either must lead back to the town
    // once the message is closed.
    for (const Msg::MsgType request : {Msg::GetGuildDetailInfoReqType, Msg::GetGuildBossBattleLogReqType}) {
        refuse(request, Msg::InvalidRequest);
        Enter();
        Tap("_okButton");
        ASSERT_TRUE(driver.RunUntil([] { return IsAt("BuildingScene"); })) << request;
    }
    // An invalid request leaves the player in the titan's scene, where he can try again. The end
    // of the event sends him to the town.
    for (const Msg::ResultCode result : {Msg::InvalidRequest, Msg::EventIsEnd}) {
        // After the first result the player is still here, so only the first round has to enter.
        if (!IsAt("Titan")) Enter();
        Tap("_fightButton");
        driver.Run(1);
        refuse(Msg::StartGuildBossBattleReqType, result);
        Tap("_btnFightTitan");
        Tap("_okButton");
        driver.Run(2);
        EXPECT_EQ(IsAt("BuildingScene"), result == Msg::EventIsEnd);
        driver.PressBack();  // out of the page for decks
        driver.Run(1);
    }
}

TEST_F(TitanTest, WithoutStaminaThereIsNoFight) {
    Change([](Msg::PlayerData& data) {
        data.clear_item_data_list();  // nothing that would bring it back
        data.mutable_stamina()->set_guild_boss_stamina(0);
        // The time lies so far ahead that waiting can't have restored a point either.
        data.mutable_stamina()->set_guild_boss_stamina_last_updated_time(int64_t{1} << 50);
    });
    Enter();
    Tap("_fightButton");
    EXPECT_TRUE(driver.Shows("no titan stamina left"));
}

TEST_F(TitanTest, AnEmptyPartyCantAttack) {
    Enter();
    Tap("_fightButton");
    driver.Run(1);
    for (int decks = 0; decks < 1; ++decks) Tap("_btnDeckScrollR");  // new players have one party
    Tap("_btnFightTitan");
    EXPECT_TRUE(Sees("This party can't go into battle"));
    // The refusal must come before anything is paid, so all three points are still there.
    EXPECT_EQ(PlayerManager::Player()->BaseAttr->GetGigantStamina().CurrentStamina, 3);
}

TEST_F(TitanTest, TheRewardsAreShownAtTheTitansEnd) {
    Msg::GetGuildBossRewardAns answer;
    answer.set_boss_id(20003);
    answer.set_is_killed(true);
    answer.set_max_damage(1200);
    answer.set_total_damage(5000);
    answer.set_rank(2);
    answer.set_added_rice(500);
    answer.set_added_gem(30);
    // 7000 occurs in no other field of the answer. When it shows up after the tap, it can only
    // come from this list.
    for (const int damage : {7000, 0}) answer.add_damage_data_list()->set_damage(damage);
    DialogManager::Instance()->OpenDialog<DialogTitan>(DialogType::Titan,
                                                       [&](auto& dialog) { dialog.Setup(answer); });
    driver.Run(1);
    driver.KeepPicture("titan-reward");
    EXPECT_TRUE(driver.Shows("Defeated"));
    EXPECT_TRUE(driver.CutTexts().empty()) << driver.CutTexts()[0];
    Tap("_rankingButton");
    EXPECT_TRUE(driver.Shows("7000"));
}

}  // namespace
