#include <gtest/gtest.h>

#include <set>

#include "data/playerdata/PlayerDataHooks.h"
#include "framework/shared/GameHooks.h"
#include "framework/shared/HomeOverlay.h"
#include "tests/support/GameFixture.h"

using namespace game;

namespace {

struct Questions {
    template <class Answer>
    void Ask(const char* name, const Answer& answer, const Answer& own) {
        if (answer.target_type() == own.target_type()) open.insert(name);
        ++count;
    }
    std::set<std::string> open;
    size_t count = 0;
};

// Gives the functions of a header that nobody has set: they still are the header's defaults. All its members
// have to be listed here; a missing one is noticed by the size.
#define ASK(name) questions.Ask(#name, now.name, fresh.name)

std::set<std::string> OpenQuestions(const GameHooks& now) {
    const GameHooks fresh;
    Questions questions;
    ASK(GetLocalizeText);
    ASK(FirstQuest);
    ASK(GetNormalQuestMst);
    ASK(QuestWaves);
    ASK(DungeonWaves);
    ASK(DailyDungeonUnlock);
    ASK(IsLoggedIn);
    ASK(ResourcesUrl);
    ASK(IsSoundReady);
    ASK(PostSe);
    ASK(PostVoice);
    ASK(PlayWithoutFocus);
    ASK(PauseSound);
    ASK(PlaySe);
    ASK(PlaySceneMusic);
    ASK(UnloadNonPlayingClips);
    ASK(UnloadAssets);
    ASK(LoadSprite);
    ASK(UpdateMasterData);
    ASK(QuestBackground);
    ASK(DungeonBackground);
    ASK(SelectedGuest);
    ASK(FocusArea);
    ASK(OnCharaAscensionUp);
    ASK(OnGetRank5CharaAt10Gacha);
    ASK(OnPvp5WinStreak);
    ASK(FocusBuilding);
    ASK(IsTutorialFinished);
    ASK(ExecuteTutorial);
    ASK(ShowHomeMenu);
    ASK(RunStartPopups);
    ASK(LaunchAchivementTutorial);
    ASK(FollowLink);
    ASK(GotoGacha);
    ASK(GotoQuest);
    ASK(IsPopupOpen);
    ASK(PopupBack);
    ASK(CloseAllPopups);
    ASK(OpenCharaIntroduction);
    EXPECT_EQ(questions.count * sizeof(std::function<void()>), sizeof(GameHooks))
        << "name the new question above";
    return questions.open;
}

std::set<std::string> OpenQuestions(const PlayerDataHooks& now) {
    const PlayerDataHooks fresh;
    Questions questions;
    ASK(RewardIcon);
    ASK(PackIcon);
    ASK(LoginBonusIcon);
    ASK(ShowBought);
    ASK(CalcPower);
    ASK(NotificationMessageFromNow);
    EXPECT_EQ(questions.count * sizeof(std::function<void()>), sizeof(PlayerDataHooks))
        << "name the new question above";
    return questions.open;
}

std::set<std::string> OpenQuestions(const HomeOverlay& now) {
    const HomeOverlay fresh;
    Questions questions;
    ASK(Find);
    ASK(Layer);
    ASK(RefreshHeader);
    ASK(RefreshFooter);
    ASK(ShowHeader);
    ASK(ShowNavigation);
    ASK(OpenProfile);
    ASK(Offers);
    ASK(MakeFundIcon);
    ASK(OfferGacha);
    ASK(OfferPack);
    EXPECT_EQ(questions.count * sizeof(std::function<void()>), sizeof(HomeOverlay))
        << "name the new question above";
    return questions.open;
}

#undef ASK

class OpenQuestionsTest : public GameFixture {};

// The running game sets all functions through which a part calls those above it. GameFixture removes the
// tutorial's, since its player has finished the tutorial.
TEST_F(OpenQuestionsTest, AreOnlyThoseOfTheTutorial) {
    EXPECT_EQ(OpenQuestions(GameHooks::Get()), std::set<std::string>{"ExecuteTutorial"});
    EXPECT_EQ(OpenQuestions(PlayerDataHooks::Get()), std::set<std::string>{});
    EXPECT_EQ(OpenQuestions(HomeOverlay::Get()), std::set<std::string>{});
}

}  // namespace
