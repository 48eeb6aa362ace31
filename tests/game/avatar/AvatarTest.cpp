/*
 * Checks how avatars are unpacked from a number, which of their parts an icon shows, where the
 * preview opens, and the helpers for countdowns, unread posts and guild lists. Tests with pictures
 * put layouts on the canvas of the running scene, set their data and run the driver until the
 * sprites had time to load. The unpacking and the sorting need no scene and use no fixture.
 */
#include "data/playerdata/SocialComponent.h"
#include "engine/assets/Layout.h"
#include "framework/dialog/DialogManager.h"
#include "framework/shared/DateTimeUtil.h"
#include "game/avatar/DialogAvatarPreview.h"
#include "game/avatar/SocialUtility.h"
#include "tests/game/reward/RewardTest.h"

using namespace game;

namespace {

using Type = AvatarIconData::AvatarType;

AvatarIconData Of(int32_t icon, int32_t border, int32_t pin, Type type = Type::Player) {
    AvatarIconData data;
    data.SetData(icon, border, pin, type);
    return data;
}

// The icon is in bits 0 to 30, the border in bits 32 to 47 and the pin in bits 48 to 63. With all
// bits set, the pin must come out as 65535 and not as -1, although the packed number is signed.
TEST(AvatarIconDataTest, ReadsAllPartsOfThePackedNumber) {
    const AvatarIconData data(int64_t{3} << 48 | int64_t{2} << 32 | int64_t{1} << 31 | 10001);
    EXPECT_EQ(data.IconId, 10001) << "bit 31 doesn't count";
    EXPECT_EQ(data.BorderId, 2);
    EXPECT_EQ(data.PinId, 3);
    const AvatarIconData all(int64_t{-1});
    EXPECT_EQ(all.IconId, 2147483647);
    EXPECT_EQ(all.BorderId, 65535);
    EXPECT_EQ(all.PinId, 65535);
}

class AvatarTest : public RewardTest {
protected:
    // The parent of the object "Name" serves as the canvas, so a scene with that object must be
    // open before this is called.
    static engine::Object& Canvas() { return *engine::Scenes::Find("Name")->Parent(); }
    // Icon must be a component on the root object of the layout, because the result of Get is used
    // directly.
    template <class Icon>
    static Icon& Make(const char* layout, float x, float y) {
        engine::Object& icon = *engine::Instantiate(layout, &Canvas());
        icon.place.SetPosition({x, y});
        return *icon.Get<Icon>();
    }
    // Both checks are needed: a hidden part may still hold the sprite of its former data.
    static bool HasPicture(const engine::Image& part) {
        return part.GetObject().IsActive() && part.GetSprite();
    }
};

TEST_F(AvatarTest, EachKindHasItsParts) {
    struct Case {
        const char* what;
        AvatarIconData data;
        bool icon, border, pin;
    };
    // Number 0 means different things for each part: no picture for the icon, the default for the
    // border, and nothing for the pin. An unknown border or pin stays hidden, while an unknown
    // guild icon still shows a picture. Guilds show no border even if their data has one, as with
    // 101 here.
    const Case cases[] = {
        {"a new player", {}, true, true, true},
        {"the default border, no pin", Of(10002, 0, 0), true, true, false},
        {"no picture", Of(0, 3, 2), false, true, true},
        {"unknown border and pin", Of(10003, 999, 999), true, false, false},
        {"a guild", Of(1, 101, 0, Type::Guild), true, false, false},
        {"a guild that the tables lack", Of(999, 999, 0, Type::Guild), true, false, false},
    };
    // The six icons stand side by side, 110 apart, from -250 to 300.
    float x = -250;
    for (const Case& one : cases) {
        auto& icon = Make<SocialAvatarIcon>("Avatar/Icon", x, 150);
        x += 110;
        icon.SetIsVisibleExtraIcon(one.icon);
        icon.SetData(one.data);
        driver.Run(0.5);
        EXPECT_EQ(HasPicture(icon.Icon()), one.icon) << one.what;
        EXPECT_EQ(HasPicture(icon.Boarder()), one.border) << one.what;
        EXPECT_EQ(HasPicture(icon.Pin()), one.pin) << one.what;
    }
    driver.KeepPicture("avatars");
}

// Icons are reused for other entries, so the second SetData must win in both directions: no face
// may appear from an outdated load, and an entry without a face must not keep the icon hidden for
// the next.
TEST_F(AvatarTest, AReusedIconNeverShowsTheFormerFace) {
    auto& icon = Make<SocialAvatarIcon>("Avatar/Icon", 0, 0);
    icon.SetData(Of(10005, 1, 1));
    icon.SetData(Of(0, 1, 1));  // while the first still loads
    driver.Run(1);
    EXPECT_FALSE(HasPicture(icon.Icon()));

    auto& sold = Make<ShopAvatarIcon>("Avatar/Own", 0, 0);
    sold.SetData(Of(0, 1, 1));
    sold.SetData(Of(10005, 1, 1));
    driver.Run(1);
    EXPECT_TRUE(HasPicture(sold.Icon())) << "an offer without a picture has hidden it for good";
}

TEST_F(AvatarTest, APreviewStaysWithinTheList) {
    // The button is far to the left on purpose. A popup centred on it would have its middle near
    // -280, but the preview has to be moved inside, to about 110.
    engine::Object& button = Make<SocialAvatarIcon>("Avatar/Icon", -280, 380).GetObject();
    auto* preview = DialogManager::Instance()->OpenDialog<DialogAvatarPreview>(
        DialogType::AvatarPreview, [&](auto& dialog) { dialog.Set(Of(10004, 5, 3), button, Canvas()); });
    ASSERT_TRUE(preview);
    driver.Run(1);
    driver.KeepPicture("avatar-preview");
    const engine::Vec2 popup = driver.MiddleOf("Root/Popup");
    EXPECT_NEAR(popup.x, 110, 1) << "its left edge would be out of the list";
    EXPECT_TRUE(driver.Tap("_btnClose"));
    driver.Run(1);
    EXPECT_FALSE(dialogs()->IsOpenDialog());
}

TEST_F(AvatarTest, CountsDownHoursThatDontEndAtTwentyFour) {
    const int64_t now = DateTimeUtil::GetNowTimestamp();
    // 90,061,500 ms are 25 hours, 1 minute, 1 second and a half. The extra 500 ms cover the time
    // between reading the clock here and in the function, and are cut off in the text.
    EXPECT_EQ(SocialUtility::GetNextTimeFormat(now + 90'061'500), "25:01:01");
    // 30 days are 2,592,000,000 ms, more than a 32-bit int can hold, hence the ll.
    EXPECT_EQ(SocialUtility::GetNextTimeFormat(now + 30 * 86'400'000ll + 500), "720:00:00");
    // A time in the past gives zeros and no negative numbers.
    EXPECT_EQ(SocialUtility::GetNextTimeFormat(0), "00:00:00");
}

TEST_F(AvatarTest, OnlyNewVisiblePostsCountAsUnread) {
    SocialComponent& social = *player().SocialAttr;
    social.LastSawGuildChatPostId = 5;
    // Post 5 is the last one seen and no longer counts. Of the three newer posts just two count,
    // so one of their types is left out of the badge.
    for (const auto& [id, type] : {std::pair(5, 10), {6, 10}, {7, 0}, {8, 2}}) {
        auto post = GuildPostShadow::Create();
        post->Set(post->PostId, id);
        post->Set(post->PostType, type);
        social.GuildPostList.AddData(post);
    }
    EXPECT_EQ(SocialUtility::GetChatBadgeCount(SocialDefine::GuildChatChannel), 2);
}

// Guilds 1 and 3 have equal trophies and must stay in that order even when sorting downwards,
// which gives "213". Sorting upwards and reversing the result would give "231" instead.
TEST(SocialUtilityTest, SortingKeepsTheOrderOfEqualGuilds) {
    SocialUtility::GuildList guilds(3);
    const int trophies[] = {10, 20, 10}, needed[] = {3, 1, 2};
    for (int i = 0; i < 3; ++i) {
        guilds[i].set_guild_id(i + 1);
        guilds[i].set_trophy(trophies[i]);
        guilds[i].set_required_trophy(needed[i]);
    }
    const auto order = [&](GuildSortType type, bool isDesc) {
        std::string ids;
        for (const auto& guild : SocialUtility::SortGuildList(guilds, type, isDesc))
            ids += std::to_string(guild.guild_id());
        return ids;
    };
    EXPECT_EQ(order(GuildSortType::GuildTrophy, true), "213");
    // GigantPoint compares the required trophies, here 3, 1 and 2, so the upward order is guild 2,
    // 3, 1.
    EXPECT_EQ(order(GuildSortType::GigantPoint, false), "231");
    // No guild has a power set, so all are equal and the list must come back unchanged.
    EXPECT_EQ(order(GuildSortType::GuildPower, true), "123");
}

}  // namespace
