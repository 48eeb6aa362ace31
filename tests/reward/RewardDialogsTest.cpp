/*
 * Opens the dialogs that show rewards, in each language, and checks that none of their texts is
 * cut off. Every dialog takes the same path: Open fills it with rewards made here or taken from
 * the master data, then Look keeps a picture, checks the texts and closes it. The language has to
 * be set before a dialog is opened and before the longest description is searched, as both depend
 * on it.
 */
#include "reward/RewardDialogs.h"

#include <gmock/gmock.h>

#include "framework/StringExtension.h"
#include "masterdata/DailyMissionDataManager.h"
#include "masterdata/ItemMstDataManager.h"
#include "masterdata/LoginBonusMstDataManager.h"
#include "masterdata/ShopMstDataManager.h"
#include "protocol/schema/GameFunction.pb.h"
#include "reward/DialogItemGetInfo.h"
#include "reward/DialogShopBuyResult.h"
#include "tests/reward/RewardTest.h"

using namespace game;
using testing::Contains;
using testing::IsEmpty;

namespace {

class RewardDialogsTest : public RewardTest {
protected:
    // What a day of the login bonus may hold.
    static LoginBonusRewardMst Day(std::string icon, int count) {
        // Takes the first `count` of six items, so `count` must lie between 0 and 6. Day("gift",
        // 2) holds the rice and the character.
        LoginBonusRewardMst day;
        day.IconFile = std::move(icon);
        const LoginBonusRewardMst::Item items[] = {
            {0, Msg::PackObjType_Rice, 250'000},  {10009, Msg::PackObjType_Character, 1},
            {5, Msg::PackObjType_GeneralItem, 3}, {305, Msg::PackObjType_Material, 12},
            {0, Msg::PackObjType_Gem, 30},        {5001, Msg::PackObjType_Equipment, 1}};
        day.ItemList.assign(items, items + count);
        return day;
    }
    // Starts with the six different kinds and fills up with materials whose ids go round from 100
    // to 104: the seventh reward has 100 + 6 % 5 = 101, the eleventh has 100 again. For 30 rewards
    // that makes 24 materials.
    static std::vector<Msg::PackObjData> Many(int count) {
        std::vector<Msg::PackObjData> rewards;
        for (const auto& item : Day("", 6).ItemList)
            rewards.push_back(PackObj{item.ItemType, item.ItemId, item.ItemValue});
        while (static_cast<int>(rewards.size()) < count)
            rewards.push_back(
                Reward(Msg::PackObjType_Material, 100 + static_cast<int>(rewards.size()) % 5, 7));
        // Matters for fewer than six, when the list is already too long.
        rewards.resize(count);
        return rewards;
    }
    // The language is part of the picture's name, or each language would replace the pictures of
    // the one before. The dialog is closed at the end so that its texts don't count for the next
    // one.
    void Look(const std::string& name, int language) {
        driver.KeepPicture(name + "-" + std::to_string(language));
        EXPECT_THAT(driver.CutTexts(), IsEmpty()) << name << " in language " << language;
        Close();
    }
};

// In every language nothing is cut off, with one reward and with many.
TEST_F(RewardDialogsTest, EverythingFits) {
    // The id of the entry whose description is longest in the current language. It compares the
    // size of the strings, not their width on the screen, and needs a list that isn't empty.
    const auto longest = [](const auto& list) {
        return std::ranges::max_element(
                   list, {}, [](const auto& item) { return StringExtension::Localize(item.DescId).size(); })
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
        // Here and for ItemInfo the search runs anew for every language, because another item may
        // have the longest text.
        Open<DialogGetRewardOne>(DialogType::LoginBonusGetRewardOne, [&](auto& dialog) {
            dialog.Setup(Reward(Msg::PackObjType_Material, longest(items.MaterialMstList), 3));
        });
        Look("OneItem", language);
        Open<DialogRecieveRewards>(DialogType::RecieveRewards, [](auto& dialog) {
            dialog.Setup("Achievements_text_11", Reward(Msg::PackObjType_Gem, 0, 30));
        });
        Look("ReceivedOne", language);
        // Far more rewards than fit at a glance, together with a second list in which one amount
        // is large and the other is 0.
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
        // The notice is put together as if the purchase had just been made: the pack's id, and the
        // things of its first group from the master data.
        for (int pack : {1, 21, 24}) {
            Msg::MarketPurchaseResultNotify result;
            result.set_pack_id(pack);
            for (const ShopGiftPackItemData& thing :
                 ShopMstDataManager::Instance()->GetGiftPackItemMst(pack)->Group1ItemList)
                *result.add_obj_list() =
                    PackObj{thing.ItemData.ObjectType, thing.ItemData.ObjectID, thing.ItemData.ObjectNum};
            // This pack also gets a piece of equipment, so that one of the dialogs has this kind
            // among its contents.
            if (pack == 24) *result.add_obj_list() = Reward(Msg::PackObjType_Equipment, 5001, 1);
            Open<DialogShopBuyResult>(DialogType::ShopBuyResult, [&](auto& dialog) { dialog.Set(result); });
            Look("Bought" + std::to_string(pack), language);
        }
    }
}

}  // namespace
