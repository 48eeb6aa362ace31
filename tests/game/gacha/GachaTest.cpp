/*
 * Drives the screen for drawing heroes, from the list of offers through price, animation and
 * result and back to the list. Enter sets the gems and opens the screen; the tests then tap
 * objects by name and compare what is shown with the player's data, which Charas, Gems and
 * CountedByMission read. A draw that can be repeated is the special case: its heroes belong to the
 * player only once he keeps them. Other tests leave the flow aside and work on single parts, such
 * as the result card, the close-ups, the popup or the choice of currency.
 */
#include <gmock/gmock.h>

#include "data/masterdata/CharaMstDataManager.h"
#include "data/masterdata/GachaMstDataManager.h"
#include "data/playerdata/BaseAttrComponent.h"
#include "data/playerdata/CharaComponent.h"
#include "data/playerdata/ItemComponent.h"
#include "data/playerdata/ProfileComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/schema/GameEnum.pb.h"
#include "data/protocol/schema/MsgType.pb.h"
#include "engine/graphics/Mask.h"
#include "framework/dialog/DialogManager.h"
#include "framework/scene/TransitionManager.h"
#include "framework/shared/DateTimeUtil.h"
#include "framework/shared/HomeOverlay.h"
#include "framework/util/GameObjectUtil.h"
#include "game/chara/CharaView.h"
#include "game/gacha/DialogEventPopup.h"
#include "game/gacha/DialogGachaPopup.h"
#include "game/gacha/GachaAnimUI.h"
#include "game/gacha/GachaCharaCutin.h"
#include "game/gacha/GachaFlowController.h"
#include "game/gacha/GachaListView.h"
#include "game/gacha/GachaResultCharaUI.h"
#include "localserver/Inventory.h"
#include "localserver/LocalServer.h"
#include "tests/support/GameFixture.h"

using namespace game;
using testing::IsEmpty;

namespace {

// The screen on which the player draws heroes.
class GachaTest : public GameFixture {
protected:
    // The gems are set before the scene opens, so it starts with the right number. The default of
    // 5000 pays for three draws of ten at 1350 each, or three first draws at 1500.
    void Enter(int32_t gems = 5000) {
        Change([&](Msg::PlayerData& data) { data.mutable_base_data()->set_free_gem(gems); });
        Go(TransitionManager::GACHA_SCENE);
        driver.Run(1);
    }
    // Heroes that are gone stay in the list with a mark, so the size of the list would be too
    // high.
    static int Charas() {
        const auto& all = PlayerManager::Player()->CharaAttr->CharaDataList.AllData();
        return static_cast<int>(
            std::ranges::count_if(all, [](const auto& chara) { return !chara->GetDeleted(); }));
    }
    // A player who hasn't drawn yet may have no record of this mission, which counts as 0.
    static int32_t CountedByMission() {  // "Call heroes"
        const auto mission = PlayerManager::Player()->ProfileComp->DailyMissionRecordList.GetData(9);
        return mission ? mission->Value : 0;
    }
    static int32_t Gems() { return PlayerManager::Player()->BaseAttr->Gem(); }
    // Scrolls the list to that offer.
    void LookAt(int32_t banner) {
        engine::Scenes::Find<GachaListView>()->JumpToGachaBanner(banner);
        driver.Run(0.2);
    }
    // Pays for a first draw of offer 3 and skips the animation. The list of offers has to be open,
    // and the result is neither kept nor repeated afterwards. It doesn't fit a result that still
    // waits, because the offer then asks for no payment and there is no "yes" to tap.
    void DrawStars() {
        LookAt(3);
        Tap("_btnRedrawGacha");
        Tap("_yesButton");
        Tap("skipBtn");
    }
    // For taps that mean the screen as a whole and no particular button.
    static constexpr engine::Vec2 Middle{320, 500};
};

TEST_F(GachaTest, TheFreeDrawOfTheDayBringsOneHero) {
    Enter();
    driver.KeepPicture("gacha-list");
    EXPECT_THAT(driver.CutTexts(), IsEmpty());
    const int before = Charas();
    Tap("_btnFreeGacha");
    // The list makes room as soon as the draw has been accepted.
    EXPECT_FALSE(Shown("_gachaTop"));
    driver.Tap(Middle);  // the door
    // This test doesn't skip, so the animation needs the time to play to its end.
    driver.Run(8);
    driver.KeepPicture("gacha-result");
    EXPECT_THAT(driver.CutTexts(), IsEmpty());
    EXPECT_TRUE(Shown("charaName"));
    // The number of taps depends on the hero that was drawn. The loop ends once the button for the
    // way back shows, and ten taps are the limit.
    for (int taps = 0; taps < 10 && !Shown("BtnReturn"); ++taps) {  // the rarest have more to show
        driver.Tap(Middle);
        driver.Run(1);
    }
    ASSERT_TRUE(Shown("BtnReturn"));
    driver.KeepPicture("gacha-final");
    EXPECT_THAT(driver.CutTexts(), IsEmpty());
    EXPECT_EQ(Charas(), before + 1);
    Tap("BtnReturn");
    LookAt(4);
    EXPECT_TRUE(driver.Shows("Free again in")) << "the last one, now that it costs";
    // The free draw has cost nothing, although the player had enough gems to pay.
    EXPECT_EQ(Gems(), 5000);
}

TEST_F(GachaTest, TenAreDrawnForGemsAndSkippingShowsThemAll) {
    Enter();
    const int before = Charas();
    LookAt(4);
    // The path names the banner, because other banners have a button of the same name.
    Tap("GachaBanner4/Buttons/_btnGacha10Time");
    EXPECT_TRUE(driver.Shows("Cost: 1350 gems"));
    Tap("_yesButton");
    Tap("skipBtn");
    driver.Run(1);
    driver.KeepPicture("gacha-ten");
    EXPECT_THAT(driver.CutTexts(), IsEmpty());
    // Skipping only shortens the animation: all ten heroes are in the player's data.
    EXPECT_EQ(Charas(), before + 10);
    EXPECT_EQ(Gems(), 5000 - 1350);
    // And once more from there.
    Tap("Btn10Go/GachaButton");
    // A repeat from the result asks no question about the price, so there is no "yes" to tap
    // before this. It costs the full price again: 5000, then 3650, then 2300 gems.
    Tap("skipBtn");
    EXPECT_EQ(Charas(), before + 20);
    EXPECT_EQ(Gems(), 5000 - 2700);
}

TEST_F(GachaTest, NoWhiteBoxesAreShownWhilePicturesLoad) {
    Enter();
    AssetManager& assets = *AssetManager::Instance();
    // Asks for four icons without using them, to keep the loading busy.
    const auto delayLoads = [&](int32_t from) {  // the next pictures have to wait for these
        for (int32_t id = from; id < from + 4; ++id) assets.AsyncLoadMonsterIcon(id, {});
    };
    delayLoads(90001);
    engine::Scenes::Find<GachaListView>()->RefreshGachaList();
    // Only two steps, so that the banner's picture is still waiting behind the icons when its
    // colour is read.
    driver.Step(2);
    driver.KeepPicture("gacha-list-loads");
    // A banner without its picture would be plain white here.
    EXPECT_NE(driver.ColorAtMiddleOf("GachaBanner0/_banner"), engine::Color32(255, 255, 255, 255));
    driver.Run(1);

    Tap("_btnFreeGacha");
    Tap("skipBtn");
    auto& card = *engine::Scenes::Find<GachaResultCharaUI>();
    // Puts a hero on the card and tells, one step later, whether the object inside the card's mask
    // is active. A longer wait would let the picture arrive and hide the difference that is
    // tested.
    const auto show = [&](int32_t hero) {
        card.Set({Msg::PackObjType_Character, hero}, true);
        driver.Step();
        return card.GetObject().GetBelow<engine::Mask>(false)->GetObject().Child(0).IsActiveSelf();
    };
    // This call only starts the loading, so its answer doesn't matter. Half a second later the
    // picture of 10001 is there.
    show(10001);
    driver.Run(0.5);
    // Other ids than before, since icons that are loaded already might not hold anything up.
    delayLoads(90005);
    EXPECT_TRUE(show(10001)) << "is there already";
    // The picture of 10002 hasn't been asked for yet and has to wait, so its place stays hidden
    // instead of showing a white box.
    EXPECT_FALSE(show(10002));
}

TEST_F(GachaTest, WithoutGemsTheShopIsOffered) {
    // Ten gems don't even pay for a single draw.
    Enter(10);
    Tap("GachaBanner1/Buttons/_btnGachaOneTime");
    Tap("_yesButton");
    EXPECT_TRUE(driver.Shows("You don't have enough gems"));
    // The refusal comes before any animation, so the list is still there.
    EXPECT_TRUE(Shown("_gachaTop"));
}

// The player doesn't own the heroes before he keeps the result, and can't draw anything else until then, even
// if he leaves the screen.
TEST_F(GachaTest, ARedrawIsRepeatedUntilThePlayerKeepsTheResult) {
    Enter();
    const int before = Charas();
    DrawStars();
    driver.Run(1);
    driver.KeepPicture("gacha-redraw");
    EXPECT_THAT(driver.CutTexts(), IsEmpty());
    // The first draw doesn't use up a redraw. Each repeat takes one: 10, then 9.
    EXPECT_TRUE(driver.Shows("Redraws left: 10"));
    Tap("BtnRedraw/Redraw");
    Tap("skipBtn");
    EXPECT_TRUE(driver.Shows("Redraws left: 9"));
    EXPECT_EQ(Gems(), 5000 - 1500) << "only the first one costs";
    // Two results have been shown by now, but neither the heroes nor the mission may count before
    // one is kept.
    EXPECT_EQ(Charas(), before);
    EXPECT_EQ(CountedByMission(), 0);

    // Leaving the screen takes its objects away, so the waiting result has to be brought back from
    // the player's data.
    Go(TransitionManager::BUILDING_SCENE);
    Go(TransitionManager::GACHA_SCENE);
    driver.Run(1);
    // Even a free draw is refused while a result waits.
    Tap("_btnFreeGacha");
    EXPECT_TRUE(driver.Shows("still waits for you"));
    Tap("_okButton");
    LookAt(3);
    Tap("_btnRedrawGacha");
    // No price and no "yes" this time: the offer leads straight to the result that is already paid
    // for.
    Tap("skipBtn");
    Tap("BtnRedraw/Keep");
    Tap("_okButton");
    EXPECT_EQ(Charas(), before + 10);
    // The mission counts heroes, not draws, and the redraw that was given up adds nothing: 10, not
    // 1 or 20.
    EXPECT_EQ(CountedByMission(), 10);
    EXPECT_TRUE(Shown("_gachaTop"));
}

// When another draw is refused, the old result stays on the screen, or the list of offers opens again with
// fresh data.
TEST_F(GachaTest, AfterARefusedDrawThePlayerCanGoOn) {
    // Makes the local server answer a draw with this code. It has to be called before the tap that
    // sends the request.
    const auto refuse = [this](Msg::ResultCode result) {
        servers.Game()->InjectFault(Msg::PlayGachaReqType, localserver::Fault::Answer(result));
    };
    // Enough for one draw of ten at 1350. The 50 gems that are left don't pay for the second.
    Enter(1400);
    LookAt(4);
    Tap("GachaBanner4/Buttons/_btnGacha10Time");
    Tap("_yesButton");
    Tap("skipBtn");
    Tap("Btn10Go/GachaButton");
    EXPECT_TRUE(driver.Shows("You don't have enough gems"));
    // Lacking gems doesn't take the old result away, so the player can buy some and try again from
    // here.
    EXPECT_FALSE(Shown("_gachaTop"));
    Tap("_noButton");
    EXPECT_TRUE(driver.Shows("50")) << "the rest of the gems";
    // The player buys gems.
    Change([](Msg::PlayerData& data) { data.mutable_base_data()->set_free_gem(4321); });
    // The result screen is still open and has to follow the change without being opened again.
    EXPECT_TRUE(driver.Shows("4321"));
    // This code means that the offer is over. The old result can't be repeated any more, so the
    // player goes back to the list.
    refuse(Msg::EventIsEnd);
    Tap("Btn10Go/GachaButton");
    Tap("_okButton");
    EXPECT_TRUE(Shown("_gachaTop"));
    EXPECT_FALSE(Shown("Btn10Go"));

    // Needs the list that has just opened again. The 4321 gems pay for the 1500 of a first draw.
    DrawStars();
    // Keeping a result sends the same kind of request as drawing, so the same refusal applies to
    // it.
    refuse(Msg::InvalidRequest);
    Tap("BtnRedraw/Keep");
    // One tap on OK more than when keeping succeeds, for the message about the refusal.
    Tap("_okButton");
    Tap("_okButton");
    // The result must stay, or the player would lose heroes that he has paid for.
    EXPECT_TRUE(Shown("BtnRedraw/Keep"));
    EXPECT_FALSE(Shown("_gachaTop"));
}

TEST_F(GachaTest, ARedrawResultCanBeKeptWhenItsOfferHasEnded) {
    Enter();
    const int before = Charas();
    DrawStars();
    // The offer ends after it was paid for: an end time of 1 is long past.
    Change([](Msg::PlayerData& data) {
        for (Msg::EventGacha& offer : *data.mutable_event_gacha_list())
            if (offer.master_id() == 3) offer.set_end_time(1);
    });
    // The screen is opened anew, so that it is built from the changed offers.
    Go(TransitionManager::BUILDING_SCENE);
    Go(TransitionManager::GACHA_SCENE);
    driver.Run(1);
    // The message comes by itself on entering, because the list no longer has an offer to tap for
    // this result.
    EXPECT_TRUE(driver.Shows("Your last draw isn't offered any more."));
    Tap("_okButton");
    driver.KeepPicture("gacha-redraw-ended");
    // Keeping is the only choice left, as a redraw would need the offer.
    EXPECT_FALSE(Shown("BtnRedraw/Redraw"));
    Tap("BtnRedraw/Keep");
    Tap("_okButton");
    EXPECT_EQ(Charas(), before + 10);
    // This draw is refused while a result waits, so its start shows that nothing waits any more.
    Tap("_btnFreeGacha");
    EXPECT_FALSE(Shown("_gachaTop")) << "everything else can be drawn again";
}

// This offer takes friend points or medals. The player's points are enough for one draw, but not for ten.
TEST_F(GachaTest, EachNumberOfDrawsIsPaidWithWhatThePlayerHas) {
    // One draw costs 100 points and ten cost 1000, so 300 points pay for the single draw only. The
    // ten medals are just enough for the ten draws.
    Change([](Msg::PlayerData& data) {
        data.mutable_social_properties()->set_friend_point(300);
        localserver::Give(data, localserver::MakePackObj(Msg::PackObjType_GeneralItem, 8, 10), 0);
    });
    Enter();
    LookAt(2);
    driver.KeepPicture("gacha-friends");
    EXPECT_THAT(driver.CutTexts(), IsEmpty());
    const int before = Charas();
    Tap("GachaBanner2/Buttons/_btnGachaOneTime");
    EXPECT_TRUE(driver.Shows("Cost: 100 friend points"));
    Tap("_yesButton");
    Tap("skipBtn");
    driver.KeepPicture("gacha-friends-one");
    // 300 points less the 100 for one draw.
    EXPECT_TRUE(driver.Shows("200")) << "friend points that are left";
    Tap("BtnReturn");
    LookAt(2);
    Tap("GachaBanner2/Buttons/_btnGacha10Time");
    // The remaining 200 points are short of 1000, so the same offer now asks for medals.
    EXPECT_TRUE(driver.Shows("Cost: 10 Silver Medal"));
    Tap("_yesButton");
    Tap("skipBtn");
    driver.KeepPicture("gacha-friends-ten");
    // One hero for points and ten for medals.
    EXPECT_EQ(Charas(), before + 11);
}

TEST_F(GachaTest, OnlyTheFirstHeroOfAKindIsMarkedAsNew) {
    Enter();
    // This draw is only needed to get a result card on the screen. The card is then filled by
    // hand.
    Tap("_btnFreeGacha");
    Tap("skipBtn");
    auto& card = *engine::Scenes::Find<GachaResultCharaUI>();
    const auto& own = PlayerManager::Player()->CharaAttr->CharaDataList.AllData();
    // The id means different things: for a redraw it is the kind of hero, otherwise it is one hero
    // of the player's own.
    const auto isNew = [&](int32_t id, bool isRedraw) {
        card.Set({Msg::PackObjType_Character, id}, isRedraw);
        return card.GetObject().Find("newText")->IsActiveSelf();
    };
    const auto count = [&](int32_t kind) {
        return std::ranges::count_if(own, [kind](const auto& chara) { return chara->CharaMstId == kind; });
    };
    for (const auto& chara : own) {
        // The hero on the card is already among the player's own, so a new one is the single hero
        // of his kind. With two of a kind neither is marked.
        EXPECT_EQ(isNew(chara->Id, false), count(chara->CharaMstId) == 1);
        // Heroes of a redraw aren't among the player's own yet. Here new means that he has none of
        // the kind, which can't be true for a kind from his list.
        EXPECT_FALSE(isNew(chara->CharaMstId, true));
    }
    // The other side of the rule: kinds that the player doesn't have are marked in a redraw.
    for (const CharaMstData& mst : CharaMstDataManager::Instance()->CharaMstList)
        if (count(mst.Id) == 0) EXPECT_TRUE(isNew(mst.Id, true)) << mst.Id;
}

// The whole draw on a single screen (GachaAnimUI), which no scene uses yet.
TEST_F(GachaTest, OneScreenShowsAWholeDraw) {
    Enter();
    auto* list = engine::Scenes::Find<GachaListView>();
    const auto& charas = PlayerManager::Player()->CharaAttr->CharaDataList.AllData();
    GachaResults results;
    // The player's own heroes serve as results, so nothing has to be drawn or paid.
    for (const auto& chara : charas) results.push_back({Msg::PackObjType_Character, chara->Id});
    auto* screen = GameObjectUtil::CreatePrefab<GachaAnimUI>(
        "gacha/GachaAnim", engine::Scenes::Find<GachaFlowController>()->GetObject().Parent());
    ASSERT_NE(screen, nullptr);
    // The screen hides this list while it shows a draw, and brings it back at the end.
    screen->gachaListView = *list;

    screen->Set(1, {results.front()}, false);
    screen->PlayGachaAnim();
    driver.Run(0.5);
    driver.KeepPicture("gacha-screen-kiss");
    EXPECT_FALSE(Shown("_gachaTop"));
    EXPECT_FALSE(Shown("GachaResultGo")) << "the guide comes first";
    driver.Run(6);
    driver.KeepPicture("gacha-screen-one");
    EXPECT_THAT(driver.CutTexts(), IsEmpty());
    EXPECT_TRUE(Shown("charaName"));
    EXPECT_NE(engine::Scenes::Find<CharaView>(), nullptr);

    screen->Set(1, results, true);
    // Starts at the result, without the guide that PlayGachaAnim shows first.
    screen->PlayGachaResultAnim();
    driver.Run(0.1);
    driver.KeepPicture("gacha-screen-ten");
    EXPECT_THAT(driver.CutTexts(), IsEmpty());
    EXPECT_TRUE(Shown("BtnBothGo/GachaButton"));
    EXPECT_TRUE(Shown("BtnBothGo/Gacha10Button"));
    // The way back has to do both: show the list again and take the ten heroes away.
    Tap("BtnReturn");
    EXPECT_TRUE(Shown("_gachaTop"));
    EXPECT_FALSE(Shown("CharaTen"));

    bool isClosed = false;
    screen->CloseTutorialAction = [&] { isClosed = true; };
    // The screen has been left through its button and has to be active again before it can play.
    screen->GetObject().SetActive(true);
    screen->Set(GachaUtility::TutorialGacha, results, false);
    screen->PlayGachaResultAnim();
    driver.Run(0.1);
    // The tutorial's draw is ended by a tap anywhere. It reports to CloseTutorialAction, so that
    // the tutorial can go on.
    driver.Tap(Middle);
    driver.Run(1);
    EXPECT_TRUE(isClosed);
}

TEST_F(GachaTest, CloseUpsHaveAnImageSectionForEachHero) {
    Enter();
    engine::Object* strips = GameObjectUtil::CreatePrefab(
        "gacha/Cutins", engine::Scenes::Find<GachaFlowController>()->GetObject().Parent());
    auto& strip = *strips->GetAllBelow<GachaCharaCutin>()[1];
    const engine::Place& picture = strip.GetObject().Find("charaImage")->place;
    // A copy of the position before any hero is set. The place itself is held by reference and
    // changes with each Set below.
    const engine::Vec2 ofLayout = picture.Position();
    const auto& heroes = *CharaMstDataManager::Instance();
    // This hero has his own section of the picture, which moves and turns the image.
    strip.Set(*heroes.GetMstById(90011), 1);
    driver.Run(0.5);
    driver.KeepPicture("gacha-close-look");
    EXPECT_NE(picture.Position(), ofLayout) << "his halberd";
    EXPECT_NE(picture.Rotation(), 0);
    // The same strip is used again, so whatever the hero before has moved or turned must be put
    // back.
    strip.Set(*heroes.GetMstById(10001), 1);
    EXPECT_EQ(picture.Position(), ofLayout) << "nobody has chosen anything of hers";
    EXPECT_EQ(picture.Rotation(), 0);
}

TEST_F(GachaTest, TheNextCloseUpsDontCoverTheFirstOne) {
    Enter();
    engine::Object* result = GameObjectUtil::CreatePrefab(
        "gacha/ResultLv5", engine::Scenes::Find<GachaFlowController>()->GetObject().Parent());
    const auto strips = result->GetAllBelow<GachaCharaCutin>();
    // With fewer strips nothing could cover the first one, and the test would pass without proving
    // anything.
    ASSERT_EQ(strips.size(), 3u);
    for (size_t i = 0; i < strips.size(); ++i)
        strips[i]->Set(*CharaMstDataManager::Instance()->GetMstById(10001), i);
    // By now the first close-up is in its place, and the colour of its middle is taken for
    // comparison.
    driver.Run(0.28);
    const engine::Color32 face = driver.ColorAtMiddleOf("CharaCutin0");
    // Eleven looks, 0.1 seconds apart, cover the time up to about 1.4 seconds. Another colour at
    // the same point would mean that a later strip lies over the first.
    for (int i = 0; i < 11; ++i) {
        driver.Run(0.1);
        EXPECT_EQ(driver.ColorAtMiddleOf("CharaCutin0"), face) << i;
    }
}

TEST_F(GachaTest, ATokensBalloonOpensBelowTheNumbers) {
    Enter();
    Tap("_btnSilverToken");
    const auto height = [](const char* object) { return engine::Scenes::Find(object)->place.Size().y; };
    // With y growing upwards, the middle plus half the height is the balloon's upper edge, and the
    // middle minus half the height is the button's lower edge.
    EXPECT_LT(driver.MiddleOf("HeaderPop/Root/_rect").y + height("HeaderPop/Root/_rect") / 2,
              driver.MiddleOf("_btnSilverToken").y - height("_btnSilverToken") / 2);
}

TEST_F(GachaTest, DrawsCostFriendPointsThenTokensThenGems) {
    constexpr int32_t Token = 8;
    // Points have to cover the whole number of draws: 1000 pay for ten at 100 each, 999 don't.
    // Then tokens come: 10 pay for ten draws, 9 don't, which leaves gems. What can't be paid at
    // all is named by a currency that the offer takes.
    const struct {
        int32_t friendPoints, tokens, count;
        // A token price of 0 means that this number of draws isn't sold for tokens. With 9 tokens
        // and a price of 0 for one draw, gems are taken.
        int32_t gems, tokenPrice, tenTokenPrice;  // of the offer, which also takes 100 friend points a draw
        GachaCostType expected;
    } cases[] = {
        {1000, 0, 10, 100, 1, 10, GachaCostType::FRIEND_POINT},
        {999, 0, 1, 100, 1, 10, GachaCostType::FRIEND_POINT},
        {999, 10, 10, 100, 1, 10, GachaCostType::TOKEN},
        {0, 9, 10, 100, 1, 10, GachaCostType::GEM},
        {0, 9, 10, -1, 1, 10, GachaCostType::TOKEN},  // not sold for gems: the player hears what he lacks
        {0, 9, 1, 100, 0, 10, GachaCostType::GEM},
        {0, 0, 10, 100, 1, 0, GachaCostType::GEM},
        {99, 0, 1, -1, 0, 0, GachaCostType::FRIEND_POINT},  // for nothing else: it is what he lacks
    };
    for (const auto& c : cases) {
        // Names the row of the table when a case fails, counted from 0.
        SCOPED_TRACE(testing::Message() << &c - cases);
        // The choice depends on what the player has at that moment, so his data is changed before
        // it is asked for.
        Change([&](Msg::PlayerData& player) {
            player.mutable_social_properties()->set_friend_point(c.friendPoints);
            auto& items = *player.mutable_item_data_list();
            // An entry from an earlier case is changed and the function left. Only without one is
            // an entry added, so the token never stands in the list twice.
            for (auto& item : items)
                if (item.id() == Msg::GeneralItem + Token) return item.set_num(c.tokens);
            auto& item = *items.Add();
            item.set_id(Msg::GeneralItem + Token);
            item.set_num(c.tokens);
        });
        // A copy, so the prices below don't change the table for other tests.
        GachaMstData offer = *GachaMstDataManager::Instance()->GetGachaMst(4);
        offer.FriendPoint = 100;
        offer.GachaCoinId = Token;
        offer.GemNum1 = c.gems;
        offer.GachaCoinNum = c.tokenPrice;
        offer.GachaCoinNum2 = c.tenTokenPrice;
        // A single draw is judged by the first token price and ten draws by the second.
        EXPECT_EQ(GachaUtility::GetGachaCostType(offer, c.count), c.expected);
    }
}

// An offer with better chances for some heroes is announced at home, with one of these heroes.
TEST_F(GachaTest, AnOfferLeadsFromHomeToTheDraws) {
    Enter();
    Go(TransitionManager::BUILDING_SCENE);
    const auto festival = PlayerManager::Player()->ItemAttr->GetEventGacha(2);
    std::vector<bool> answers;
    const auto offer = [&] {
        // The answer comes later, when the player taps. The callback writes to the list outside,
        // which has to outlive the popup.
        HomeOverlay::Get().OfferGacha(*festival, [&](bool leadsAway) { answers.push_back(leadsAway); });
        driver.Run(1);
    };
    offer();
    driver.KeepPicture("gacha-offer");
    EXPECT_THAT(driver.CutTexts(), IsEmpty());
    driver.PressBack();
    driver.Run(1);
    EXPECT_TRUE(answers.empty()) << "it wants an answer";
    // Closing is an answer too, and means that the player stays.
    Tap("_btnClose");
    offer();
    Tap("_btnOk");
    EXPECT_THAT(answers, testing::ElementsAre(false, true));
    // The tables may be older than an offer.
    Msg::EventGacha unknown = *festival;
    // An id that the tables don't contain. Such an offer can't be shown, so it is answered with
    // false at once, without any time passing.
    unknown.set_master_id(12345);
    HomeOverlay::Get().OfferGacha(unknown, [&](bool leadsAway) { answers.push_back(leadsAway); });
    EXPECT_THAT(answers, testing::ElementsAre(false, true, false));
    // The OK from before still leads to the draws; the unknown offer hasn't stopped it.
    EXPECT_TRUE(driver.RunUntil([] { return IsAt(TransitionManager::GACHA_SCENE); }));
}

TEST_F(GachaTest, ThePresentationCanBeClosedWhenAllHeroesAreShown) {
    DialogManager& dialogs = *DialogManager::Instance();
    // Opens the popup and tries to leave too early. The button is hidden and the back key mustn't
    // close anything yet, or the taps on OK further down would find no popup.
    const auto open = [&](auto present) {
        ASSERT_TRUE(dialogs.OpenDialog<DialogGachaPopup>(DialogType::GachaPopup, present));
        driver.Run(0.4);
        EXPECT_FALSE(Shown("GachaPopup/Root/_okButton"));
        driver.PressBack();
    };
    open([](DialogGachaPopup& popup) { popup.GachaOne(10001); });
    driver.Run(1);
    driver.KeepPicture("gacha-one-presented");
    Tap("GachaPopup/Root/_okButton");
    EXPECT_FALSE(dialogs.IsOpenDialog());

    open([](DialogGachaPopup& popup) {
        popup.GachaTen({10001, 10002, 10003, 10004, 10005, 12001, 10001, 10002, 10003, 10004, 10005});
    });
    // About 4.4 seconds after opening, a part of the heroes is still to come, and with them the
    // button.
    driver.Run(4);
    driver.KeepPicture("gacha-ten-halfway");
    EXPECT_FALSE(Shown("GachaPopup/Root/_okButton"));
    EXPECT_FALSE(Shown("_tenCharaImg9"));
    // After 8 more seconds everything is shown and the popup can be closed.
    driver.Run(8);
    driver.KeepPicture("gacha-ten-presented");
    EXPECT_TRUE(Shown("_tenCharaImg9"));
    Tap("GachaPopup/Root/_okButton");
    EXPECT_FALSE(dialogs.IsOpenDialog());
}

TEST_F(GachaTest, TheRemainingTimeGetsMorePreciseTowardsTheEnd) {
    // The 30 seconds on top keep the result stable. Without them, the moments that pass before the
    // time is read would turn 48 hours into one day and some hours.
    const auto in = [](double hours) {
        return DialogEventPopup::GetRemainTimeString(DateTimeUtil::GetNowDateTime() +
                                                     TimeSpan::FromSeconds(hours * 3600 + 30));
    };
    // Five days ahead a date is given instead of a remaining time.
    EXPECT_THAT(in(24 * 5), testing::StartsWith("Until "));
    EXPECT_EQ(in(24 * 2), "2d left");
    // The point after 60 keeps the fraction: 20 / 60 in whole numbers would be 0 and give three
    // hours sharp.
    EXPECT_EQ(in(3 + 20 / 60.), "3h 20m left");
}

}  // namespace
