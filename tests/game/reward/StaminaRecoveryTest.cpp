/*
 * Sets item counts by hand and checks where RecoverStaminaDialog leads. A small dialog component
 * is registered for the real layout's path and records the item ID it is handed. Without items, 2
 * and 4 lead nowhere, one piece of item 2 opens the dialog, and item 3, still at zero, leads to
 * the resource page of the shop.
 */
#include "engine/objects/Classes.h"
#include "game/reward/StaminaRecovery.h"
#include "tests/game/reward/RewardTest.h"

using namespace game;

namespace {

struct StaminaDialog : DialogBehaviour {
    void SetItemMstID(int32_t id) { shown = id; }
    // Static, because the engine creates the dialog and the test holds no pointer to that
    // instance.
    static inline int32_t shown = 0;
};

using StaminaRecoveryTest = RewardTest;

TEST_F(StaminaRecoveryTest, LeadsToTheItemOrTheShop) {
    engine::Classes::Add<StaminaDialog, DialogBehaviour>("StaminaDialog")
        .Method("SetItemMstID", &StaminaDialog::SetItemMstID);
    driver.AddResource("layouts/dialog/ItemUseStaminaRecovery.xml",
                       R"(<Object component="StaminaDialog"><Object name="Root"/></Object>)");
    AddScene("Shop");
    const auto give = [&](int32_t item, int32_t num) {
        Msg::PlayerData data;
        auto* record = data.add_item_data_list();
        record->set_id(Msg::GeneralItem + item);
        record->set_num(num);
        player().UpdateDirtyData(data, SyncType::All, true);
    };
    for (const int32_t item : {1, 2, 3}) give(item, 0);
    RecoverStaminaDialog(2);
    RecoverStaminaDialog(4);
    driver.Run(0.5);
    EXPECT_FALSE(dialogs()->IsOpenDialog());
    EXPECT_FALSE(engine::Scenes::IsLoaded("Shop"));

    give(2, 1);
    RecoverStaminaDialog(2);
    EXPECT_EQ(StaminaDialog::shown, 2);
    Close();
    driver.Run(0.5);

    RecoverStaminaDialog(3);
    EXPECT_EQ(ParameterManager::Instance()->EnterShopSceneParameter.StartDisplay,
              ShopSceneParamer::Display::Resource);
    EXPECT_TRUE(driver.RunUntil([] { return engine::Scenes::IsLoaded("Shop"); }));
}

}  // namespace
