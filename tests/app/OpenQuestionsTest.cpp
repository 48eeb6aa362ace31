#include <gtest/gtest.h>

#include <set>

#include "data/playerdata/PlayerDataNeighbours.h"
#include "framework/HomeOverlay.h"
#include "framework/Neighbours.h"
#include "tests/support/Playing.h"

using namespace game;

namespace {

// The questions of one header that still have the answers of its own. All its members are named here; one
// more is noticed by the size.
#define ASK(name)                                                               \
    if (now.name.target_type() == fresh.name.target_type()) open.insert(#name); \
    ++count;

std::set<std::string> OpenQuestions(const Neighbours& now) {
    const Neighbours fresh;
    std::set<std::string> open;
    size_t count = 0;
    ASK(GetLocalizeText)
        ASK(FirstQuest) ASK(GetNormalQuestMst) ASK(QuestWaves) ASK(DungeonWaves) ASK(DailyDungeonUnlock) ASK(
            IsLoggedIn) ASK(ResourcesUrl) ASK(IsSoundReady) ASK(PostSe) ASK(PostVoice) ASK(PlayWithoutFocus)
            ASK(PauseSound) ASK(PlaySe) ASK(PlaySceneMusic) ASK(UnloadNonPlayingClips) ASK(UnloadAssets)
                ASK(LoadSprite) ASK(UpdateMasterData) ASK(QuestBackground) ASK(DungeonBackground)
                    ASK(SelectedGuest) ASK(FocusArea) ASK(OnCharaAscensionUp) ASK(OnGetRank5CharaAt10Gacha)
                        ASK(OnPvp5WinStreak) ASK(FocusBuilding) ASK(IsTutorialFinished) ASK(ExecuteTutorial)
                            ASK(ShowHomeMenu) ASK(RunStartPopups) ASK(LaunchAchivementTutorial)
                                ASK(FollowLink) ASK(GotoGacha) ASK(GotoQuest) ASK(IsPopupOpen) ASK(PopupBack)
                                    ASK(CloseAllPopups) ASK(OpenCharaIntroduction)
                                        EXPECT_EQ(count * sizeof(std::function<void()>), sizeof(Neighbours))
        << "name the new question above";
    return open;
}

std::set<std::string> OpenQuestions(const PlayerDataNeighbours& now) {
    const PlayerDataNeighbours fresh;
    std::set<std::string> open;
    size_t count = 0;
    ASK(RewardIcon)
        ASK(PackIcon) ASK(LoginBonusIcon) ASK(ShowBought) ASK(CalcPower) ASK(NotificationMessageFromNow)
            EXPECT_EQ(count * sizeof(std::function<void()>), sizeof(PlayerDataNeighbours))
        << "name the new question above";
    return open;
}

std::set<std::string> OpenQuestions(const HomeOverlay& now) {
    const HomeOverlay fresh;
    std::set<std::string> open;
    size_t count = 0;
    ASK(Find)
        ASK(Layer) ASK(RefreshHeader) ASK(RefreshFooter) ASK(ShowHeader) ASK(ShowWays) ASK(OpenProfile)
            ASK(Offers) ASK(MakeFundIcon)
                EXPECT_EQ(count * sizeof(std::function<void()>), sizeof(HomeOverlay))
        << "name the new question above";
    return open;
}

#undef ASK

class OpenQuestionsTest : public Playing {};

// What lower rooms ask of higher ones, and nobody answers yet. Whoever builds such a room takes its questions
// from here.
TEST_F(OpenQuestionsTest, AreOnlyThoseOfRoomsThatAreToCome) {
    EXPECT_EQ(
        OpenQuestions(Neighbours::Get()),
        (std::set<std::string>{
            "ExecuteTutorial", "IsTutorialFinished", "LaunchAchivementTutorial", "RunStartPopups",  // home
            "OnCharaAscensionUp", "OnGetRank5CharaAt10Gacha", "OnPvp5WinStreak",  // the review prompt
        }));
    EXPECT_EQ(OpenQuestions(PlayerDataNeighbours::Get()), std::set<std::string>{});
    EXPECT_EQ(OpenQuestions(HomeOverlay::Get()),
              (std::set<std::string>{"MakeFundIcon", "Offers"}));  // the shop
}

}  // namespace
