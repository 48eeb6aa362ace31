/*
 * Opens the dialogs about rewards with chosen contents and checks that their texts fit, that
 * losses are marked, that the balloon stays on the screen and that bought pictures come out right.
 * Day and Many make the contents, Open from RewardTest builds a dialog around them, and Look keeps
 * a picture, checks for cut texts and closes it. Some tests read the dialog's objects within the
 * setup callback itself, others look at the scene after it. A dialog is closed before the next
 * opens, so that lookups by name meet just one.
 */
#include "game/reward/RewardDialogs.h"

#include <gmock/gmock.h>

#include "data/masterdata/DailyMissionDataManager.h"
#include "data/masterdata/ItemMstDataManager.h"
#include "data/masterdata/LoginBonusMstDataManager.h"
#include "data/masterdata/ShopMstDataManager.h"
#include "data/protocol/schema/GameFunction.pb.h"
#include "framework/shared/StringExtension.h"
#include "game/reward/DialogItemGetInfo.h"
#include "game/reward/DialogShopBuyResult.h"
#include "game/reward/ShopItemInfoView.h"
#include "tests/game/reward/RewardTest.h"

using namespace game;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class RewardDialogsTest : public RewardTest {
protected:
    // What a day of the login bonus may hold.
    static LoginBonusRewardMst Day(std::string icon, int count) {
        LoginBonusRewardMst day;
        day.IconFile = std::move(icon);
        // The order is id, kind, number, unlike PackObj, which begins with the kind. Resources
        // such as rice and gems have the id 0.
        const LoginBonusRewardMst::Item items[] = {
            {0, Msg::PackObjType_Rice, 250'000},  {10009, Msg::PackObjType_Character, 1},
            {5, Msg::PackObjType_GeneralItem, 3}, {305, Msg::PackObjType_Material, 12},
            {0, Msg::PackObjType_Gem, 30},        {5001, Msg::PackObjType_Equipment, 1}};
        // Takes the first `count` entries, so the count must lie between 0 and 6; more would read
        // past the array. Day("gift", 2) holds the rice and the hero.
        day.ItemList.assign(items, items + count);
        return day;
    }
    static std::vector<Msg::PackObjData> Many(int count) {
        std::vector<Msg::PackObjData> rewards;
        // The six kinds of Day come first, so that a long list mixes resources, a hero, items and
        // equipment.
        for (const auto& item : Day("", 6).ItemList)
            rewards.push_back(PackObj{item.ItemType, item.ItemId, item.ItemValue});
        // Fills up with seven each of the materials 100 to 104 in turn: with six entries there,
        // the next id is 100 + 6 % 5 = 101, and with ten it is 100 again.
        while (static_cast<int>(rewards.size()) < count)
            rewards.push_back(
                Reward(Msg::PackObjType_Material, 100 + static_cast<int>(rewards.size()) % 5, 7));
        // Matters when fewer than six are wanted: Many(1) keeps just the rice.
        rewards.resize(count);
        return rewards;
    }
    void Look(const std::string& name, int language) {
        driver.KeepPicture(name + "-" + std::to_string(language));
        // Has to come before Close, as the texts are measured on the open dialog.
        EXPECT_THAT(driver.CutTexts(), IsEmpty()) << name << " in language " << language;
        Close();
    }
};

// In every language nothing is cut off, with one reward and with many.
TEST_F(RewardDialogsTest, EverythingFits) {
    // Gives the id of the entry whose description is longest in the current language, the first
    // one if several are equal. The list must not be empty, since the result is dereferenced. It
    // is called after Speak, so each language is tried with its own worst case.
    const auto longest = [](const auto& list) {
        return std::ranges::max_element(list, {},
                                        [](const auto& item) { return Localize(item.DescId).size(); })
            ->Id;
    };
    const ItemMstDataManager& items = *ItemMstDataManager::Instance();
    for (int language = 0; language < Languages; ++language) {
        Speak(language);
        Open<DialogGetReward>(DialogType::LoginBonusGetReward,
                              [](auto& dialog) { dialog.Setup(Day("gift", 2)); });
        Look("Pack", language);
        Open<DialogGetReward>(DialogType::LoginBonusGetReward,
                              [](auto& dialog) { dialog.Setup(Day("", 6)); });
        Look("PackMany", language);
        Open<DialogGetRewardOne>(DialogType::LoginBonusGetRewardOne, [](auto& dialog) {
            dialog.Setup(Reward(Msg::PackObjType_Elixir, 0, 1200));
        });
        Look("OneResource", language);
        Open<DialogGetRewardOne>(DialogType::LoginBonusGetRewardOne, [&](auto& dialog) {
            dialog.Setup(Reward(Msg::PackObjType_Material, longest(items.MaterialMstList), 3));
        });
        Look("OneItem", language);
        Open<DialogRecieveRewards>(DialogType::RecieveRewards, [](auto& dialog) {
            dialog.Setup("Achievements_text_11", Reward(Msg::PackObjType_Gem, 0, 30));
        });
        Look("ReceivedOne", language);
        // Thirty rewards, more than fit beside each other, and a loss of rice next to iron with a
        // loss of 0.
        Open<DialogRecieveRewards>(DialogType::RecieveRewards, [](auto& dialog) {
            dialog.Setup("Achievements_text_11", Many(30),
                         {Reward(Msg::PackObjType_Rice, 0, 123'456), Reward(Msg::PackObjType_Iron, 0, 0)});
        });
        Look("ReceivedMany", language);
        Open<DialogDailyMissionRewardPopup>(DialogType::DailyMissionRewardPop, [](auto& dialog) {
            dialog.Set({620, 800}, DailyMissionDataManager::Instance()->DailyMissionBounsMstList[1]);
        });
        Look("DailyBonus", language);
        Open<DialogItemGetInfo>(DialogType::ItemGetInfo, [&](auto& dialog) {
            dialog.SetItemMstId(InventoryItemType::Material, longest(items.MaterialMstList),
                                DialogItemGetInfo::HowToGet);
        });
        Look("ItemInfo", language);
        for (int pack : {1, 21, 24}) {
            // Builds the notice from the pack's own contents in the shop table, so that the dialog
            // gets the things that the pack really holds.
            Msg::MarketPurchaseResultNotify result;
            result.set_pack_id(pack);
            for (const ShopGiftPackItemData& thing :
                 ShopMstDataManager::Instance()->GetGiftPackItemMst(pack)->Group1ItemList)
                *result.add_obj_list() =
                    PackObj{thing.ItemData.ObjectType, thing.ItemData.ObjectID, thing.ItemData.ObjectNum};
            // Pack 24 also gets a piece of equipment, so that this kind is laid out among the
            // bought things too.
            if (pack == 24) *result.add_obj_list() = Reward(Msg::PackObjType_Equipment, 5001, 1);
            Open<DialogShopBuyResult>(DialogType::ShopBuyResult, [&](auto& dialog) { dialog.Set(result); });
            Look("Bought" + std::to_string(pack), language);
        }
    }
}

// The slots that are shown, with their texts as they are marked up.
TEST_F(RewardDialogsTest, LossesAreShownInRedAndOnlyWhenThereAreAny) {
    using Rewards = std::vector<Msg::PackObjData>;
    // Opens the dialog with one reward and the given losses, and returns the texts of the slots
    // that are active. They are read in the callback right after Setup, as that is where the
    // dialog is at hand.
    const auto slots = [&](const Rewards& overflows) {
        std::vector<std::string> texts;
        Open<DialogRecieveRewards>(DialogType::RecieveRewards, [&](auto& dialog) {
            dialog.Setup("Achievements_text_11", Many(1), overflows);
            for (int i = 0; i < 4; ++i) {
                const auto* slot = dialog.GetObject().Find("_overflows" + std::to_string(i));
                if (slot->IsActive())
                    texts.push_back(
                        slot->FindChild("ItemBg")->FindChild("Num")->template Get<engine::Text>()->GetText());
            }
        });
        Close();
        return texts;
    };
    const auto rice = [](int32_t num) { return Reward(Msg::PackObjType_Rice, 0, num); };
    EXPECT_THAT(slots({}), IsEmpty());
    // Neither zero nor a negative number is a loss, so alone they leave the slots hidden.
    EXPECT_THAT(slots({rice(0), rice(-3)}), IsEmpty());
    // One real loss is enough to show the negative entry as well. Its sign is dropped and it has
    // no colour: 3 becomes a red 3, and -3 a plain 3.
    EXPECT_THAT(slots({rice(3), rice(-3)}), ElementsAre("<color=#FF0000FF>3</color>", "3"));
    // Six losses meet four slots; the last two find no place.
    EXPECT_EQ(slots(Rewards(6, rice(1))).size(), 4u);
}

// The balloon stays on a screen of the usual width, wherever its bonus is.
TEST_F(RewardDialogsTest, TheDailyBonusStaysOnTheScreen) {
    const DailyMissionBounsMst& bonus = DailyMissionDataManager::Instance()->DailyMissionBounsMstList[0];
    // The touched x and the middle that the balloon should have. In the open the two agree, as
    // with 300. Near the edges the middle is held at 130 and 510, which lie equally far from the
    // sides of a screen 640 wide.
    for (const auto& [touched, middle] : {std::pair{10.f, 130.f}, {300.f, 300.f}, {639.f, 510.f}}) {
        Open<DialogDailyMissionRewardPopup>(DialogType::DailyMissionRewardPop, [&](auto& dialog) {
            dialog.Set({touched, 700}, bonus);
        });
        EXPECT_FLOAT_EQ(driver.MiddleOf("_rect").x, middle);
        EXPECT_FALSE(engine::Scenes::Find("_rewards1"));  // it gives one thing
        EXPECT_FALSE(engine::Scenes::Find("_chacks0"));
        Close();
    }
}

TEST_F(RewardDialogsTest, BoughtPicturesAreShownByTheirKind) {
    const auto& shop = *ShopMstDataManager::Instance();
    // The upper bits of a type id give the kind of picture and the lower 16 its number: 2 << 16 |
    // 4 is 131076, border 4. A bare 4 has the kind 0 and so names nothing.
    const struct {
        int32_t typeId;
        std::string name;
        engine::SpriteRef icon;
    } cases[] = {
        {shop.GetShopAvatarMst(1)->GetTypeId(), shop.GetShopAvatarMst(1)->GetItemName(),
         AssetManager::Instance()->LoadMonsterIcon(shop.GetShopAvatarMst(1)->GetAvatarID().Icon)},
        {2 << 16 | 4, "Fire", AssetManager::Instance()->LoadAvatarBorder(4)},
        {3 << 16 | 5, "Snowflake", AssetManager::Instance()->LoadAvatarPin(5)},
        {1 << 16 | 200, "", nullptr},  // no such offer
        {4, "", nullptr},
    };
    for (const auto& [typeId, name, icon] : cases) {
        Msg::PurchaseAns answer;
        answer.set_shop_type(Msg::ShopType_IconShop);
        answer.set_id(typeId);
        Open<DialogShopBuyResult>(DialogType::ShopBuyResult, [&](auto& dialog) {
            dialog.Set(answer);
            EXPECT_EQ(dialog.GetObject().Find("Name")->template Get<engine::Text>()->GetText(), name);
            const auto cards = dialog.GetObject().template GetAllBelow<ShopItemInfoView>();
            // One card for a known picture, none for an unknown one. A failure leaves only the
            // callback, which keeps cards[0] below from being read in an empty list.
            ASSERT_EQ(cards.size(), icon ? 1u : 0u) << typeId;
            if (!icon) return;
            // The card has separate images for portraits and for other things. Which one to
            // compare depends on the part that is switched on.
            const bool isPortrait = cards[0]->GetObject().Find("_Chara")->IsActive();
            EXPECT_FALSE(cards[0]->GetObject().Find("Star1")->IsActive()) << typeId;  // it is no hero
            const auto* image = cards[0]->GetObject().Find(isPortrait ? "_ImgChara" : "_ImgItem");
            EXPECT_EQ(image->template Get<engine::Image>()->GetSprite(), icon) << typeId;
        });
        Close();
    }
}

}  // namespace
