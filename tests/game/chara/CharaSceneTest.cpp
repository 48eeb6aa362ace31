#include <gmock/gmock.h>

#include "data/masterdata/CharaDataExtensions.h"
#include "data/playerdata/BaseAttrComponent.h"
#include "data/playerdata/CharaComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "engine/Scenes.h"
#include "framework/TransitionManager.h"
#include "game/chara/PageTopCharaList.h"
#include "game/chara/PopupCharaDetail.h"
#include "tests/support/Playing.h"

using namespace game;
using testing::IsEmpty;

namespace {

class CharaSceneTest : public Playing {
protected:
    void SetUp() override {
        Playing::SetUp();
        Go(TransitionManager::CHARA_SCENE);
        driver.Run(2);
    }
    static CharaComponent& charas() { return *PlayerManager::Player()->CharaAttr; }
    static std::vector<int32_t> Shown() {
        std::vector<int32_t> ids;
        for (const auto* root : engine::Scenes::Roots())
            for (const auto* icon : root->GetAllBelow<chara::ElementIconView>(false))
                if (icon->CharaDataId > 0) ids.push_back(icon->CharaDataId);
        return ids;
    }
};

// The way that every player takes first.
TEST_F(CharaSceneTest, APlayerLooksAtOneAndLocksIt) {
    EXPECT_EQ(Shown().size(), 5u);
    driver.KeepPicture("CharaList");
    EXPECT_THAT(driver.CutTexts(), IsEmpty());

    ASSERT_TRUE(driver.Tap("_elementIconList0/_root/_btnIconSelect"));
    const auto isOpen = [] {
        const auto* popup = engine::Scenes::Find<PopupCharaDetail>();
        return popup && popup->State() == PopupState::Open;
    };
    ASSERT_TRUE(driver.RunUntil(isOpen));
    driver.Run(1);
    driver.KeepPicture("CharaDetail");
    const int32_t id = Shown().front();
    ASSERT_TRUE(driver.Tap("_btnLock"));
    ASSERT_TRUE(driver.Tap("_btnFavor"));
    driver.Run(0.5);
    ASSERT_TRUE(driver.Tap("_okButton"));
    driver.Run(0.5);
    driver.PressBack();
    ASSERT_TRUE(driver.RunUntil([&] { return !engine::Scenes::Find<PopupCharaDetail>(); }));
    EXPECT_TRUE(CharaDataExtensions::GetIsLock(*charas().GetCharaDataById(id)));
    EXPECT_EQ(charas().FavoriteChara()->Id, id);
    driver.PressBack();
    EXPECT_TRUE(driver.RunUntil([] { return IsAt(TransitionManager::BUILDING_SCENE); }));
}

}  // namespace
