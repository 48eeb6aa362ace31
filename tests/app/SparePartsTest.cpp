#include "data/masterdata/ShopMstDataManager.h"
#include "data/protocol/schema/GameEnum.pb.h"
#include "data/protocol/schema/GameFunction.pb.h"
#include "data/protocol/schema/MsgType.pb.h"
#include "engine/assets/Scenes.h"
#include "engine/graphics/Canvas.h"
#include "engine/render/Sprite.h"
#include "framework/scene/TransitionManager.h"
#include "framework/util/GameObjectUtil.h"
#include "game/item/PresentBox.h"
#include "game/shop/DialogShopAtHome.h"
#include "game/shop/ShopBuyDialogs.h"
#include "game/town/dialogs/OptionView.h"
#include "localserver/LocalServer.h"
#include "tests/support/GameFixture.h"

using namespace game;

namespace {

// Parts of the game that no screen places yet.
class SpareParts : public GameFixture {
protected:
    template <class Part>
    Part& Make(const char* layout) {
        const auto* canvas = engine::Scenes::Find("_btnShop")->GetAbove<engine::Canvas>();
        return *GameObjectUtil::CreatePrefab<Part>(layout, &canvas->GetObject());
    }
    static bool Shows(const engine::Component& part, std::string_view object) {
        return part.GetObject().Find(object)->IsActive();
    }
};

TEST_F(SpareParts, ShowTheirDataAndReactToTaps) {
    auto& offer = Make<DialogShopBuyRecommend>("dialog/ShopBuyRecommend");
    const engine::Ref<DialogShopBuyRecommend> open(offer);
    offer.SetData(23);
    driver.Run(0.5);
    driver.KeepPicture("spare-offer");
    for (const char* button : {"_btnAddItem", "_btnReduceItem", "_btnReduceItem", "_btnBuy"}) Tap(button);
    const auto request = servers.Game()->LastRequest<Msg::PurchaseReq>();
    ASSERT_TRUE(request);
    EXPECT_EQ(request->id(), 23);
    EXPECT_EQ(request->num(), 0);
    EXPECT_TRUE(open) << "the refusal wasn't read yet";
    Tap("_okButton");
    EXPECT_FALSE(open);

    servers.Game()->InjectFault(Msg::PurchaseReqType, localserver::Fault::Answer(Msg::GemIsNotEnough));
    const engine::Ref<DialogShopBuyRecommend> tooDear(
        Make<DialogShopBuyRecommend>("dialog/ShopBuyRecommend"));
    driver.Run(0.5);
    Tap("_btnBuy");
    Tap("_okButton");  // of the message that every refused purchase shows
    driver.KeepPicture("spare-offer-too-dear");
    EXPECT_TRUE(tooDear);
    Tap("_yesButton");
    EXPECT_FALSE(tooDear);
    EXPECT_TRUE(driver.RunUntil([] { return TransitionManager::Instance()->IsShopOrStoryLoaded(); }));
    TransitionManager::Instance()->UnloadShopScene();
    driver.Run(1);

    auto& thing = Make<ItemInfoAtHome>("Shop/ItemInfoAtHome");
    thing.SetShopMst({{Msg::PackObjType_Gem, 0, 300}, 0}, 0, false);
    EXPECT_TRUE(driver.Shows("300 Gems"));
    EXPECT_TRUE(Shows(thing, "_leftItem") && !Shows(thing, "_rightItem") && Shows(thing, "_plus"));
    thing.SetShopMst({{Msg::PackObjType_BattleItem, 1, 3}, 0}, 1, true);
    EXPECT_TRUE(driver.Shows("Healing Potion x3"));
    EXPECT_TRUE(!Shows(thing, "_leftItem") && Shows(thing, "_rightItem") && !Shows(thing, "_plus"));
    driver.Run(0.5);
    driver.KeepPicture("spare-thing");
    thing.GetObject().Destroy();

    Make<item::PresentIcon>("PresentBox/PresentIcon")
        .Set(engine::LoadSprite("AtlasUI/common/icon_gem"), 150000);
    driver.Run(0.5);
    driver.KeepPicture("spare-present");
    EXPECT_TRUE(driver.Shows("150K"));
}

// A row in the list of a building's tasks.
TEST_F(SpareParts, ATaskIsDoneIdleOrLocked) {
    auto& row = Make<OptionView>("Building/Dialog/OptionView");
    int started = 0, taken = 0;
    row.PointerUpCraft = [&](int32_t) { ++started; };
    row.PointerUpDone = [&] { ++taken; };
    OptionData task;
    task.Id = 7;
    row.Refresh(1, Msg::Factory, task);
    row.UpdateDone(7);
    Tap("_craftButton");
    EXPECT_EQ(taken, 1);
    row.ClearView();
    Tap("_craftButton");
    EXPECT_EQ(started, 1);
    task.IsLock = true;
    row.Refresh(1, Msg::Factory, task);
    row.UpdateDone(8);
    EXPECT_FALSE(Shown("_craftButton"));
    EXPECT_EQ(taken, 1);
}

}  // namespace
