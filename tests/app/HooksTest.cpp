#include <gtest/gtest.h>

#include <set>

#include "data/playerdata/PlayerDataHooks.h"
#include "framework/shared/GameHooks.h"
#include "framework/shared/HomeOverlay.h"
#include "tests/support/GameFixture.h"

using namespace game;

namespace {

struct HookCheck {
    template <class Hook>
    void Add(const char* name, const Hook& hook, const Hook& byDefault) {
        if (hook.target_type() == byDefault.target_type()) unset.insert(name);
        ++count;
    }
    std::set<std::string> unset;
    size_t count = 0;
};

// The functions below return the names of the hooks that nobody has set: they still are the defaults of their
// header. Each has to list all hooks of its header; the size shows if one is missing.
#define CHECK(name) check.Add(#name, now.name, fresh.name)

std::set<std::string> UnsetHooks(const GameHooks& now) {
    const GameHooks fresh;
    HookCheck check;
    CHECK(GetLocalizeText);
    CHECK(FirstQuest);
    CHECK(GetNormalQuestMst);
    CHECK(QuestWaves);
    CHECK(DungeonWaves);
    CHECK(DailyDungeonUnlock);
    CHECK(IsLoggedIn);
    CHECK(ResourcesUrl);
    CHECK(IsSoundReady);
    CHECK(PostSe);
    CHECK(PostVoice);
    CHECK(PlayWithoutFocus);
    CHECK(PauseSound);
    CHECK(PlaySe);
    CHECK(PlaySceneMusic);
    CHECK(UnloadNonPlayingClips);
    CHECK(UnloadAssets);
    CHECK(LoadSprite);
    CHECK(UpdateMasterData);
    CHECK(QuestBackground);
    CHECK(DungeonBackground);
    CHECK(SelectedGuest);
    CHECK(FocusArea);
    CHECK(OnCharaAscensionUp);
    CHECK(OnGetRank5CharaAt10Gacha);
    CHECK(OnPvp5WinStreak);
    CHECK(FocusBuilding);
    CHECK(IsTutorialFinished);
    CHECK(ExecuteTutorial);
    CHECK(ShowHomeMenu);
    CHECK(RunStartPopups);
    CHECK(LaunchAchivementTutorial);
    CHECK(FollowLink);
    CHECK(GotoGacha);
    CHECK(GotoQuest);
    CHECK(IsPopupOpen);
    CHECK(PopupBack);
    CHECK(CloseAllPopups);
    CHECK(OpenCharaIntroduction);
    EXPECT_EQ(check.count * sizeof(std::function<void()>), sizeof(GameHooks)) << "list the new hook above";
    return check.unset;
}

std::set<std::string> UnsetHooks(const PlayerDataHooks& now) {
    const PlayerDataHooks fresh;
    HookCheck check;
    CHECK(RewardIcon);
    CHECK(PackIcon);
    CHECK(LoginBonusIcon);
    CHECK(ShowBought);
    CHECK(CalcPower);
    CHECK(NotificationMessageFromNow);
    EXPECT_EQ(check.count * sizeof(std::function<void()>), sizeof(PlayerDataHooks))
        << "list the new hook above";
    return check.unset;
}

std::set<std::string> UnsetHooks(const HomeOverlay& now) {
    const HomeOverlay fresh;
    HookCheck check;
    CHECK(Find);
    CHECK(Layer);
    CHECK(RefreshHeader);
    CHECK(RefreshFooter);
    CHECK(ShowHeader);
    CHECK(ShowNavigation);
    CHECK(OpenProfile);
    CHECK(Offers);
    CHECK(MakeFundIcon);
    CHECK(OfferGacha);
    CHECK(OfferPack);
    EXPECT_EQ(check.count * sizeof(std::function<void()>), sizeof(HomeOverlay)) << "list the new hook above";
    return check.unset;
}

#undef CHECK

class HooksTest : public GameFixture {};

// The running game sets all functions through which a part calls those above it. GameFixture removes the
// tutorial's, since its player has finished the tutorial.
TEST_F(HooksTest, TheGameSetsAllButTheTutorials) {
    EXPECT_EQ(UnsetHooks(GameHooks::Get()), std::set<std::string>{"ExecuteTutorial"});
    EXPECT_EQ(UnsetHooks(PlayerDataHooks::Get()), std::set<std::string>{});
    EXPECT_EQ(UnsetHooks(HomeOverlay::Get()), std::set<std::string>{});
}

}  // namespace
