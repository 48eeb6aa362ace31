/*
 * Follows the links of JumpHelper and checks which scene they open, what that scene is told, and
 * which message appears when the way is barred. Follow does the shared work: it goes back to the
 * Chara scene, clears what an earlier link left behind, runs the link and waits for the outcome.
 * The hooks installed in SetUp record a building or an area that a link wants to bring into view.
 * The tests change the player's guild, quest progress and titan to open or bar the way.
 */
#include "data/playerdata/QuestComponent.h"
#include "data/playerdata/SocialComponent.h"
#include "data/protocol/schema/GameEnum.pb.h"
#include "framework/ServerConfig.h"
#include "framework/shared/DateTimeUtil.h"
#include "framework/shared/StringExtension.h"
#include "game/reward/JumpHelper.h"
#include "localserver/LocalServer.h"
#include "tests/game/reward/RewardTest.h"
#include "tests/support/SignedIn.h"

using namespace game;

namespace {

class JumpTest : public RewardTest {
protected:
    void SetUp() override {
        RewardTest::SetUp();
        // Shop is left out here, as the test that needs it adds it itself.
        for (const char* scene : {"Social", "Gacha", "Pvp", "EventDungeon", "BuildingScene", "Titan", "Item"})
            AddScene(scene);
        auto& hooks = GameHooks::Get();
        // A coroutine that ends at once, so that no jump has to wait for new master data.
        hooks.UpdateMasterData = []() -> engine::Routine { co_return; };
        hooks.FocusBuilding = [this](int32_t type) { building = type; };
        hooks.FocusArea = [this](int32_t id) { area = id; };
    }
    // Follows a link. Returns the scene that it led to, or the text id of the message that says why it
    // didn't.
    std::string Follow(const char* link) {
        // Starting from the same scene makes the result clear: a link that leads nowhere returns
        // "Chara" and not the place of the link before it.
        transition()->ChangeScene("Chara");
        driver.RunUntil([&] { return IsAt("Chara") && !transition()->IsBusy(); });
        // Cleared after the way back and before the link, so that what is found afterwards was set
        // by this link.
        building = area = 0;
        ParameterManager::Instance()->ResetEnterSceneParams();
        JumpHelper::Exec(link);
        // Gives a transition or a dialog time to begin. Without it the next wait could find
        // nothing busy yet and end too early.
        driver.Run(0.5);
        driver.RunUntil([&] { return !transition()->IsBusy(); });
        if (!dialogs()->IsOpenDialog()) return transition()->CurrentSceneName();
        // A message is known by its text alone, so each candidate is put into the current language
        // and looked for on the screen. It is closed before returning, so that the next link
        // starts without a dialog.
        for (const char* notice : {"Achievements_text_22", "Achievements_text_23", "Achievements_text_24"}) {
            if (!driver.Shows(Localize(notice))) continue;
            Close();
            return notice;
        }
        return "some dialog";
    }
    int32_t building = 0, area = 0;
};

TEST_F(JumpTest, LinksLeadToTheirScenes) {
    // A guild id of 0 means no guild, which bars both the guild chat and the titan.
    player().SocialAttr->GuildData.Set(player().SocialAttr->GuildData.GuildId, 0);
    // With this progress Quest/3 opens the quest scene and leaves the area at 0, while Quest/4
    // also brings area 4 into view.
    player().QuestAttr->QuestData.Set(player().QuestAttr->QuestData.CurrentQuestId, 305);
    const struct {
        const char *link, *scene;
        // Left out of a case, they are 0, the value that Follow puts there before it runs the
        // link.
        int32_t building = 0, area = 0;
    } cases[] = {
        {"", "Chara"},
        {"/-", "Chara"},
        {"/Gacha", "Gacha"},
        {"Item", "Item"},
        {"BuildingScene/Arena", "BuildingScene", Msg::Arena},
        {"BuildingScene/9", "BuildingScene", Msg::Arena},
        {"BuildingScene/Castle", "BuildingScene"},
        {"Quest", "Quest"},
        {"Quest/3", "Quest"},
        {"Quest/4", "Quest", 0, 4},
        {"Social", "Social"},
        {"Social/GuildChat", "Achievements_text_22"},
        {"Titan", "Achievements_text_22"},
        {"Pvp", "Achievements_text_23"},
    };
    for (const auto& [link, scene, expectedBuilding, expectedArea] : cases) {
        SCOPED_TRACE(link);
        EXPECT_EQ(Follow(link), scene);
        EXPECT_EQ(building, expectedBuilding);
        EXPECT_EQ(area, expectedArea);
    }
}

TEST_F(JumpTest, TheShopOpensOnTop) {
    AddScene("Shop");
    // The shop is loaded over the scene that was there, so the current scene is still Chara.
    EXPECT_EQ(Follow("Shop"), "Chara");
    EXPECT_TRUE(engine::Scenes::IsLoaded("Shop"));
}

TEST_F(JumpTest, ScenesAreToldWhatToShow) {
    // References into the shared parameters. Follow resets their contents before each link, so a
    // value found here can't be left over from the link before.
    const ParameterManager& parameters = *ParameterManager::Instance();
    player().QuestAttr->QuestData.Set(player().QuestAttr->QuestData.CurrentQuestId, 305);
    Follow("Quest/2");
    EXPECT_EQ(parameters.EnterQuestSceneParameter.AreaId, 2);

    const SocialSceneParameter& social = parameters.EnterSocialSceneParameter;
    Follow("Social/Follow");
    EXPECT_EQ(social.Category, SocialSceneParameter::TopCategory::Follow);

    SocialComponent& mine = *player().SocialAttr;
    Follow("Social/GlobalChat");
    EXPECT_EQ(social.StartDisplay, SocialSceneParameter::Display::Chat);
    EXPECT_EQ(mine.LastSawChatChannel, 0);
    // Any id but 0 puts the player into a guild, and the same link that was refused in the table
    // above now opens the chat.
    mine.GuildData.Set(mine.GuildData.GuildId, 8);
    EXPECT_EQ(Follow("Social/GuildChat"), "Social");
    EXPECT_EQ(mine.LastSawChatChannel, SocialComponent::GuildChatChannel);
    EXPECT_EQ(Follow("Titan"), "Social");  // the guild, while no titan is there
}

TEST_F(JumpTest, TheLinkToAPresentTitanNeedsNoGuild) {
    const localserver::LocalServer server;
    // The address and the sign-in have to be in place before Login, which needs both. The player
    // data is changed after the login has ended, so that the login can't overwrite it.
    ServerConfig::LoginUrl = server.Address();
    SdkInfo::Provide(std::make_unique<SignedIn>());
    PlayerManager& manager = *PlayerManager::Instance();
    manager.Login();
    ASSERT_TRUE(driver.RunUntil([&] { return !manager.IsLoginPending(); }));

    player().SocialAttr->GuildData.Set(player().SocialAttr->GuildData.GuildId, 0);
    PlayerGuildBossInfoShadow& titan = player().SocialAttr->GuildBossInfo;
    const int64_t now = DateTimeUtil::GetNowTimestamp();
    titan.Set(titan.BossId, 20001);
    // The titan is present from now on, and its end lies ahead by 3'600'000.
    titan.Set(titan.StartTime, now);
    titan.Set(titan.EndTime, now + 3'600'000);
    EXPECT_EQ(Follow("Titan"), "Titan");
    // A titan with a time of death no longer counts as present, although its end is still ahead.
    // Without a guild the link is then refused again.
    titan.Set(titan.KillTime, now);
    EXPECT_EQ(Follow("Titan"), "Achievements_text_22");
    // Takes the sign-in out of the shared place, so that it isn't left for the tests that follow.
    SdkInfo::Provide(nullptr);
}

}  // namespace
