/*
 * Checks how rewards are described and drawn: pictures, names and stars by kind, the number owned,
 * and the icon with its details behind a tap. The first tests ask PackObjHelper and ItemUtility
 * directly, without any objects. The later ones create an icon from its layout with Make, give it
 * data and look at what became active or visible. One icon is used for several rewards in a row,
 * so they also show that new data replaces the old.
 */
#include <gmock/gmock.h>

#include "data/masterdata/CharaMstDataManager.h"
#include "data/playerdata/BaseAttrComponent.h"
#include "data/protocol/schema/GameEnum.pb.h"
#include "engine/base/Format.h"
#include "framework/shared/StringExtension.h"
#include "game/assets/AssetManager.h"
#include "game/reward/BaseRewardIconView.h"
#include "game/reward/ItemUtility.h"
#include "game/reward/PackObjHelper.h"
#include "tests/game/reward/RewardTest.h"

using namespace game;
using IconType = PackObjHelper::IconType;

namespace {

class RewardsTest : public RewardTest {
protected:
    // Creates it behind the dialogs, where a scene's objects are.
    template <class T>
    T& Make(std::string_view layout) {
        // The parent of the object called Name serves as the canvas. The scene owns what is
        // created there; the caller gets just a reference.
        engine::Object* canvas = engine::Scenes::Find("Name")->Parent();
        return *engine::Instantiate(layout, canvas)->Get<T>();
    }
    // Returns -1 when the whole display is switched off, which differs from 0, a display with no
    // star lit. Otherwise it adds up the active children of the row, where true counts as 1.
    static int StarsOf(const engine::Object& icon) {
        const auto* stars = icon.GetBelow<Rarity>();
        if (!stars->GetObject().IsActive()) return -1;
        int count = 0;
        const engine::Object& row = stars->GetObject().Child(0);
        for (int i = 0; i < row.ChildCount(); ++i) count += row.Child(i).IsActive();
        return count;
    }
};

// By kind: the picture in three sizes, the name, and the stars.
TEST_F(RewardsTest, EveryKindHasItsPictureAndName) {
    const struct {
        Msg::PackObjType type;
        int32_t id;
        // A null name means that the exact text isn't fixed here; the test then checks that there
        // is a text at all.
        const char *small, *large, *xlarge, *name;
        int32_t rarity;
    } cases[] = {
        {Msg::PackObjType_Rice, 0, "icon_rice_s", "icon_rice_l", "icon_0016", "Rice", 0},
        {Msg::PackObjType_Elixir, 0, "icon_eric_s", "icon_eric_l", "icon_0028", "Elixir", 0},
        {Msg::PackObjType_PaidGem, 0, "icon_gem_new_s", "icon_gem_new", "gem1", "Gems", 0},
        {Msg::PackObjType_Character, 10009, "icon_chara", "icon_chara", "icon_chara", nullptr, 4},
        {Msg::PackObjType_Material, 305, "comet", "comet", "comet", nullptr, 5},
        {Msg::PackObjType_GeneralItem, 4, "icon_0004", "icon_0004", "icon_0004", nullptr, 2},
        {Msg::PackObjType_Exp, 5, "icon_0010", "icon_0010", "icon_0010", "", 0},
        {Msg::PackObjType_FullRice, 0, "", "", "", "", 0},
    };
    const auto nameOf = [](const engine::SpriteRef& icon) {
        // Keeps what follows the last slash. Without a slash rfind gives npos, and adding 1 wraps
        // to 0, so the whole name stays. No icon gives an empty string, as expected of FullRice.
        return icon ? icon->name.substr(icon->name.rfind('/') + 1) : "";
    };
    for (const auto& [type, id, small, large, xlarge, name, rarity] : cases) {
        SCOPED_TRACE(type);
        EXPECT_EQ(nameOf(PackObjHelper::Icon(type, id, IconType::Small)), small);
        EXPECT_EQ(nameOf(PackObjHelper::Icon(type, id, IconType::Large)), large);
        EXPECT_EQ(nameOf(PackObjHelper::Icon(type, id, IconType::XLarge)), xlarge);
        EXPECT_EQ(PackObjHelper::Rarity(type, id), rarity);
        const std::string shown = PackObjHelper::Name(type, id);
        if (name) {
            EXPECT_EQ(shown, name);
        } else {
            // The name must differ from its text id, which is what would be seen if the id were
            // passed through untranslated.
            EXPECT_NE(shown, ItemUtility::Describe(type, id).NameId);  // it has a text
        }
    }
    // An id that isn't in the tables gives an empty name and no failure.
    EXPECT_EQ(PackObjHelper::Name(Msg::PackObjType_Material, 99999), "");
    EXPECT_TRUE(PackObjHelper::PackIcon());
}

TEST_F(RewardsTest, CountsWhatThePlayerHas) {
    const auto owned = [](Msg::PackObjType type, int32_t id) {
        return ItemUtility::GetItemInfo(type, id, true).PossessionNum;
    };
    Msg::PlayerData data;
    data.mutable_base_data()->set_free_gem(30);
    data.mutable_base_data()->set_paid_gem(12);
    data.mutable_resource()->set_rice(450);
    auto* item = data.add_item_data_list();
    // In the player's data an item's number includes its kind: 10005 is the general item 5 that is
    // asked for below.
    item->set_id(10005);
    item->set_num(3);
    player().UpdateDirtyData(data, SyncType::All, true);
    // Free and paid gems count together: 30 + 12 = 42.
    EXPECT_EQ(owned(Msg::PackObjType_Gem, 0), 42);
    EXPECT_EQ(owned(Msg::PackObjType_Rice, 0), 450);
    EXPECT_EQ(owned(Msg::PackObjType_GeneralItem, 5), 3);
    EXPECT_EQ(owned(Msg::PackObjType_GeneralItem, 4), 0);
    EXPECT_EQ(owned(Msg::PackObjType_Material, 5), 0);  // another kind with the same id
}

TEST_F(RewardsTest, AnIconShowsTheNumberAndStarsOfItsReward) {
    auto& icon = Make<BaseRewardIconView>("common/RewardIcon");
    // Rice is written out at 99'999 and shortened at 250'000, while materials keep their full
    // number even then. Resources have no stars, so theirs are switched off.
    const struct {
        Msg::PackObjData reward;
        const char* number;
        int stars;  // -1: none at all
    } cases[] = {
        {Reward(Msg::PackObjType_Rice, 0, 99'999), "×99999", -1},
        {Reward(Msg::PackObjType_Rice, 0, 250'000), "×250K", -1},
        {Reward(Msg::PackObjType_Material, 305, 250'000), "×250000", 5},
        {Reward(Msg::PackObjType_Character, 10009, 1), "×1", 4},
    };
    for (const auto& [reward, number, stars] : cases) {
        // The same icon goes from hidden stars to five and then to four, so SetData has to switch
        // the display back on and take a star away again.
        icon.SetData(reward);
        EXPECT_TRUE(driver.Shows(number)) << number;
        EXPECT_EQ(StarsOf(icon.GetObject()), stars) << number;
    }
}

TEST_F(RewardsTest, ATapOpensTheDetailsOfAReward) {
    auto& icon = Make<BaseRewardIconView>("common/RewardIcon");
    // Gems have no details to show, so the tap must find the button and yet open nothing.
    icon.SetData(Reward(Msg::PackObjType_Gem, 0, 5));
    driver.Step();
    ASSERT_TRUE(driver.Tap("_btnIcon"));
    driver.Run(0.5);
    EXPECT_FALSE(dialogs()->IsOpenDialog());

    icon.SetData(Reward(Msg::PackObjType_Material, 305, 5));
    ASSERT_TRUE(driver.Tap("_btnIcon"));
    driver.Run(0.5);
    EXPECT_TRUE(driver.Shows(PackObjHelper::Name(Msg::PackObjType_Material, 305)));
    EXPECT_TRUE(driver.Shows(Localize("material_info_305")));
    ASSERT_TRUE(driver.Tap("_btnClose"));
    driver.Run(0.5);
    EXPECT_FALSE(dialogs()->IsOpenDialog());

    // A trainer is always shown at its best.
    std::vector<std::pair<bool, bool>> shown;
    // Takes the place of the hero's introduction and notes two of its arguments, so no such dialog
    // has to be built here.
    GameHooks::Get().OpenCharaIntroduction = [&](int32_t, bool isAtMax, bool tellsMax, const auto&) {
        shown.emplace_back(isAtMax, tellsMax);
    };
    const auto& charas = CharaMstDataManager::Instance()->CharaMstList;
    const auto trainer = std::ranges::find_if(charas, &CharaMstData::IsTrainer);
    // Checked first, because the trainer's id is read through this iterator below.
    ASSERT_NE(trainer, charas.end());
    // An ordinary hero gets both flags as asked: false and false, then true and true. The trainer
    // is asked for without the maximum and still comes at its best, but the second flag stays
    // false.
    for (const auto& [id, isMax] : {std::pair{10009, false}, {10009, true}, {trainer->Id, false}})
        EXPECT_TRUE(PackObjHelper::ShowInfoDialog(Msg::PackObjType_Character, id, {}, isMax));
    EXPECT_THAT(shown,
                testing::ElementsAre(std::pair(false, false), std::pair(true, true), std::pair(true, false)));
}

TEST_F(RewardsTest, TiersAreShownOneAtATime) {
    auto& icon = Make<TierIcon>("Achievement/TierIcon");
    // The steps 0 and 4 lie just outside the three icons and must leave all of them off. In
    // between a single one is on: step 2 lights _step2Icon and turns off the one before it.
    for (int step = 0; step <= 4; ++step) {
        icon.SetStep(step);
        for (int i = 1; i <= 3; ++i)
            EXPECT_EQ(icon.GetObject().Find(engine::Format("_step{0}Icon", i))->IsActive(), i == step)
                << step;
    }
}

}  // namespace
