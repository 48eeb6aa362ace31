/*
 * Opens the player's profile from the home screen and checks its statistics, the choice of
 * pictures and the way the back key closes it. Tests prepare the player's record with Change
 * before they tap, then compare the labels or the player's data with it. TextOf reads a label's
 * text and Worn the icon in the player's data, so a change can be followed on the screen and
 * behind it.
 */
#include <gmock/gmock.h>

#include "data/playerdata/BaseAttrComponent.h"
#include "data/playerdata/Icons.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "engine/graphics/Text.h"
#include "framework/shared/ParameterManager.h"
#include "framework/util/GameEvent.h"
#include "tests/support/GameFixture.h"

using namespace game;
using testing::IsEmpty;

namespace {

class ProfileTest : public GameFixture {
protected:
    static std::string TextOf(std::string_view object) {
        return engine::Scenes::Find(object)->Get<engine::Text>()->GetText();
    }
    // Built anew from the player's data on each call, so a test must keep the old id itself if it
    // wants to compare.
    static AvatarIconData Worn() {
        return AvatarIconData(PlayerManager::Player()->BaseAttr->PersonalData.IconData);
    }
};

TEST_F(ProfileTest, ShowsTheNameAndTheStatistics) {
    Change([](Msg::PlayerData& data) {
        // The tag is part of the name and has to arrive in the label unchanged.
        data.mutable_personal_data()->set_name("<size=99>Wilhelmina");
        // More than 32 bits can hold, so the label shows the right number only if the count stays
        // 64 bits wide on its way.
        data.mutable_resource_profile()->set_total_collected_rice(12'345'678'901);
        data.mutable_pvp_profile()->set_highest_trophy(4321);
        data.mutable_guild_profile()->set_guild_boss_killed_top(20003);
    });
    driver.Run(1.5);
    Tap("_btnChara");
    driver.Run(1);
    driver.KeepPicture("profile");
    EXPECT_EQ(TextOf("_playerName"), "<size=99>Wilhelmina");
    EXPECT_EQ(TextOf("_base1"), "12345678901");
    EXPECT_EQ(TextOf("_pvp2"), "4321");
    EXPECT_FALSE(Shown("_btnShop")) << "the home screen's ways lie below";
    // The index is set before the event, so whoever listens finds the new language. The list ends
    // with 0, which is the language the loop leaves behind.
    for (const int32_t language : {3, 2, 1, 0}) {
        ParameterManager::Instance()->GameOptions.LanguageIndex = language;
        GameEvent::Trigger(GameEventType::LocalizeLanguageChanged);
        driver.Run(0.1);
        EXPECT_THAT(driver.CutTexts(), IsEmpty()) << language;
    }
    driver.PressBack();
    driver.Run(1);
    EXPECT_FALSE(Shown("_playerId"));
    EXPECT_TRUE(Shown("_btnShop"));
    Tap("_btnMap");  // and the game hears the player again
    EXPECT_TRUE(driver.RunUntil([] { return IsAt("Quest"); }));
}

TEST_F(ProfileTest, ThePlayerChangesHisPicture) {
    Change([](Msg::PlayerData& data) {
        std::string& avatars = *data.mutable_own_icons()->mutable_chara_avatar();
        // One bit for each id, starting with id 1 at the lowest bit of byte 0. For 110027 that is
        // 110026 / 8 = byte 13753 and bit 2. The string has 27501 bytes, and 220001 falls on the
        // first bit of the last one, byte 27500.
        avatars.resize(220'005 / 8 + 1);
        for (const int bought : {110'027, 110'030, 220'001})
            avatars[(bought - 1) / 8] |= 1 << (bought - 1) % 8;
    });
    driver.Run(1.5);
    Tap("_btnChara");
    Tap("_btnAvatar");
    driver.KeepPicture("profile-avatars");
    EXPECT_THAT(driver.CutTexts(), IsEmpty());
    // Taken before the tap, since the player's data hold the new picture afterwards.
    const int32_t before = Worn().IconId;
    Tap("_elementIconList1/_root/_btnIconSelect");
    driver.KeepPicture("profile-changed");
    EXPECT_NE(Worn().IconId, before);
    EXPECT_TRUE(Shown("_elementIconList1/_root/_btnIconSelect/_cursorImage"));
    Tap("_typeToggleList1");
    driver.KeepPicture("profile-borders");
    Tap("_btnDone");
    EXPECT_TRUE(Shown("_base1"));
    EXPECT_FALSE(Shown("_typeToggleList1"));
}

TEST_F(ProfileTest, TheBackKeyClosesOnlyTheFrontDialog) {
    Tap("_btnChara");
    Tap("_btnName");
    driver.PressBack();
    driver.Run(1);
    EXPECT_TRUE(Shown("_playerId")) << "only the dialog of the name has gone";
    // A page or a shop that ends closes all popups; this one stays for as long as its scene.
    Go("Quest");
    EXPECT_FALSE(Shown("_playerId"));
    Tap("_btnChara");
    driver.KeepPicture("profile-quest");
    Tap("_btnClose");
    EXPECT_FALSE(Shown("_playerId"));
}

}  // namespace
