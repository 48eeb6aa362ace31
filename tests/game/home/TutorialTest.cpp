/*
 * Plays the tutorial and the lessons after it against a local test server, by tapping what the
 * game shows until a condition holds. FollowUntil is the motor of the tutorial tests: each look
 * asks the condition first, then lets Follow tap one thing or Fight make one move, and then lets
 * time pass. Around this loop the tests restart the game, press the back key, tap at random or
 * have the server refuse requests, and then compare the player's record with what the tutorial
 * should have left. The later fixtures start from a player who is past the tutorial, and test
 * achievement lessons and the lesson in the first quest.
 */
#include <algorithm>
#include <random>
#include <set>

#include "data/masterdata/AchievementExMstDataManager.h"
#include "data/playerdata/BaseAttrComponent.h"
#include "data/playerdata/BuildingComponent.h"
#include "data/playerdata/CharaComponent.h"
#include "data/playerdata/QuestComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/SessionScreens.h"
#include "data/protocol/schema/GameEnum.pb.h"
#include "data/protocol/schema/Login.pb.h"
#include "data/protocol/schema/MsgType.pb.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Bundle.h"
#include "engine/assets/Scenes.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/graphics/Canvas.h"
#include "engine/graphics/Image.h"
#include "engine/graphics/Text.h"
#include "engine/system/Files.h"
#include "engine/system/Settings.h"
#include "engine/system/System.h"
#include "framework/dialog/DialogManager.h"
#include "framework/scene/TransitionManager.h"
#include "framework/shared/GameHooks.h"
#include "framework/shared/ParameterManager.h"
#include "framework/shared/StringExtension.h"
#include "game/battle/ZibuPanelController.h"
#include "game/board/ZibuCache.h"
#include "game/board/ZibuManager.h"
#include "game/board/ZibuPuzzleController.h"
#include "game/town/BuildingGrid.h"
#include "game/town/BuildingManager.h"
#include "game/tutorial/TutorialManager.h"
#include "localserver/LocalServer.h"
#include "tests/support/GameFixture.h"

using namespace game;

namespace {

// A new player who does what the tutorial tells him.
class TutorialTest : public GameFixture {
protected:
    // Doesn't call GameFixture::SetUp, so the game starts at its first scene, and each test must
    // get through title and login by itself.
    void SetUp() override { engine::Scenes::Load("Starter"); }
    // A logged line with this text fails whichever test of this fixture or its children wrote it,
    // so no test has to look for it.
    void TearDown() override {
        for (const auto& line : driver.Log())
            EXPECT_EQ(line.find("The tutorial points at"), std::string::npos) << line;
    }

    // -1 means that there is no player yet. 0 is the value of a finished tutorial, so the two
    // mustn't be confused when waiting for the end.
    static int32_t Step() {
        const Player* player = PlayerManager::Player();
        return player ? player->QuestAttr->QuestData.TutorialId : -1;
    }
    static bool IsThere(std::string_view object) { return engine::Scenes::Find(object) != nullptr; }

    // Does at most one thing per call outside battles, apart from the name, so that the caller can
    // look at the screen again before the next tap.
    void Follow() {
        if (IsAt(TransitionManager::ZIBU_SCENE)) return Fight();
        // After typing there is no return: the loop below confirms the name in the same call.
        if (driver.Shows("Your name")) {
            driver.PressBack();  // it can't be put off
            driver.Tap("_name");
            // The field gets three frames to react to the tap before the text arrives.
            driver.Step(3);
            driver.Type("Kira");
            driver.Run(0.3);
        }
        // The order counts. The first button that can be tapped ends the call, so a story is
        // skipped before anything else on the screen is confirmed.
        for (const char* button : {"_btnSkip", "_btnOk", "_okButton", "_actionButton", "_tapButton"})
            if (driver.Tap(button)) return;
        // The draw is moved on by a tap on the screen itself. This comes last, so it is reached
        // only when none of the buttons above took a tap.
        if (IsAt(TransitionManager::GACHA_SCENE)) driver.Tap(engine::Vec2{320, 560});
    }
    // Makes one move in the puzzle. It is called anew for each look, and returns early whenever
    // the board isn't ready or another button has to be tapped first.
    void Fight() {
        // Recorded at every look. The set keeps one entry per quest, however many turns the battle
        // takes.
        fought.insert(ParameterManager::Instance()->EnterPuzzleParameter.QuestId);
        if (driver.Tap("_okButton")) return;  // an error
        if (driver.Tap("_tutorialButton")) driver.Run(0.4);
        auto* controls = engine::Scenes::Find<ZibuPanelController>();
        if (!controls) return;
        std::vector<Int2> path;
        // The tutorial may prescribe the path of a turn, counted from 0: in turn 1 the target with
        // index 0 is asked for. Without a target, the game's own autoplay chooses the move.
        if (const auto* target = TutorialManager::Instance()->GetTurnLinkTarget(controls->Turn() - 1)) {
            for (const int32_t cell : *target) path.push_back(ZibuCache::GetCoordByIndex(cell));
        } else {
            const AutoPlayResult move = controls->Get<ZibuManager>()->FindAutoResult();
            // A special piece is a move by itself, so the path is then that one cell. Otherwise it
            // is the chain of pieces to be linked.
            path = move.SpecialPiece == Int2::Empty ? move.MovablePiece : std::vector{move.SpecialPiece};
        }
        const auto* board = controls->Get<ZibuPuzzleController>();
        // Takes the main camera afresh at each call, because the scene may change between two
        // steps of the drag.
        const auto place = [&](Int2 cell) {
            return engine::Camera::Main()->WorldToScreen(board->GetPiecePosition(cell));
        };
        // Without a move there is no first cell to press. The next look tries again.
        if (path.empty()) return;
        driver.Press(place(path[0]));
        // Begins with path[0] again, so that even a path of one cell gets three frames between
        // press and release.
        for (const Int2 cell : path) {
            // Each step runs frames in which the battle can end. place() would then use a camera
            // that is gone.
            if (!engine::Camera::Main()) break;  // the battle is left
            driver.Move(place(cell));
            driver.Step(3);
        }
        // Also reached after the break above, so the finger never stays down for the next scene.
        driver.Release();
    }
    // Follows the tutorial until holds() is true. Each look runs the game for 0.5 seconds besides
    // the time of the taps, so the default of 600 looks gives at least 300 seconds. The condition
    // may act on the game itself, as several tests do, since it is called exactly once per look.
    testing::AssertionResult FollowUntil(const std::function<bool()>& holds, int looks = 600) {
        std::string talk;
        for (int i = 0; i < looks; ++i) {
            // Asked before Follow, so on success the screen is still as the condition saw it. A
            // test that waits for a text can rely on nobody having tapped it away.
            if (holds()) return testing::AssertionSuccess();
            if (IsThere("_actionButton") || IsThere("_tapButton")) {
                const auto texts = driver.Texts();
                // The exchange stores the newest text and compares the one before it, so a talk
                // that stays for several looks is kept as one picture. Counting from 100 gives
                // names of equal length up to look 899, which then sort by time.
                if (!texts.empty() && std::exchange(talk, texts.back()) != texts.back())
                    driver.KeepPicture("tutorial-" + std::to_string(100 + i));
            }
            Follow();
            driver.Run(0.5);
        }
        // The picture and the texts on the screen tell where the tutorial stopped when the looks
        // run out.
        driver.KeepPicture("tutorial-stuck");
        return testing::AssertionFailure()
               << "at step " << Step() << ", " << testing::PrintToString(driver.Texts());
    }
    // The scene alone isn't enough, as lessons take place in the town too. The tutorial must be
    // over and the map button must exist.
    static bool IsHome() {
        return IsAt(TransitionManager::BUILDING_SCENE) && TutorialManager::Instance()->IsFinished &&
               IsThere("_btnMap");
    }
    std::set<int32_t> fought;  // quests

    // Counts the requests of one type that the game server has recorded up to now.
    auto Count(int32_t request) const {
        const auto requests = servers.Game()->Requests();
        return std::ranges::count(requests, request);
    }
};

TEST_F(TutorialTest, LeadsFromTheFirstBattleHome) {
    std::vector<std::string> errors;
    // The sink refers to the local vector, so it must be removed before any ASSERT can leave the
    // function. That is why the result of FollowUntil is kept first and checked only afterwards.
    const int sink = engine::Log::AddSink([&](engine::Log::Level level, std::string_view line) {
        if (level == engine::Log::Level::Error) errors.emplace_back(line);
    });
    const auto isHome = FollowUntil(IsHome);
    engine::Log::RemoveSink(sink);
    ASSERT_TRUE(isHome);
    EXPECT_EQ(Step(), 0);
    EXPECT_EQ(fought, (std::set<int32_t>{9801, 9803})) << "nobody wins the second one, and all go on";
    // The message is evaluated only on failure, when there is at least one line, so errors[0]
    // exists.
    EXPECT_TRUE(errors.empty()) << errors[0];
    EXPECT_EQ(Count(Msg::UpdateTutorialIdReqType), 4) << "once for each step, but for that of the draw";

    const Player& player = *PlayerManager::Player();
    EXPECT_EQ(player.BaseAttr->PersonalData.Name_Str, "Kira");
    EXPECT_EQ(BuildingManager::Instance()->GetBuildingGrid(5)->Type(), Msg::Mine);
    EXPECT_GT(player.CharaAttr->GetCharaDataById(1)->Level, 1);

    // A player who comes back is at home at once. New agreements come before the greeting.
    ASSERT_TRUE(engine::Files::Write(driver.DataFolder() / "sdk/outcomes.json", R"({"agreement": "renew"})"));
    // The server keeps the finished player while the game starts anew.
    Relaunch();
    bool isGreeted = false;
    // Replaces the hook that shows the greeting by one that only notes the call. It must be set
    // before the scene is loaded.
    GameHooks::Get().RunStartPopups = [&](bool isLogin) { isGreeted = isLogin; };
    engine::Scenes::Load("Starter");
    ASSERT_TRUE(driver.RunUntil([] { return IsThere("_btnAgree"); }, 60));
    // A greeting that came too early would have a second to show itself before the check below.
    driver.Run(1);
    driver.KeepPicture("tutorial-agreement");
    EXPECT_FALSE(isGreeted);
    Tap("_btnAgree");
    EXPECT_TRUE(isGreeted);
}

TEST_F(TutorialTest, ARestartBeginsTheStepAnew) {
    // Each pair holds the text at which the game is left and the text with which it must resume.
    // Leaving at "Here she can train" leads back to "Your new friends are waiting", the beginning
    // of that step, and not to the beginning of the tutorial.
    for (const auto& [last, first] : {std::pair{"Your name", "Your name"},
                                      std::pair{"Here she can train", "Your new friends are waiting"},
                                      std::pair{"the first of fifteen islands", "Battles bring materials"}}) {
        ASSERT_TRUE(FollowUntil([&] { return driver.Shows(last); }));
        // Forgets the battles fought so far, so that the check below sees only those after the
        // restart.
        fought.clear();
        Relaunch();
        engine::Scenes::Load("Starter");
        ASSERT_TRUE(FollowUntil([&] { return driver.Shows(first); }));
        EXPECT_TRUE(fought.empty()) << "the first battles are behind him";
    }
    ASSERT_TRUE(FollowUntil(IsHome));
    EXPECT_EQ(engine::Settings::GetInt("ShowAgreement"), 1) << "he was led to the end, not only to the town";
}

// The player leaves the game while the mine is being built. A save may also have another building there.
TEST_F(TutorialTest, TheLessonAboutTheMineIsOverOnceThereIsABuilding) {
    ASSERT_TRUE(FollowUntil([&] { return driver.Shows(Localize("Tutorial_town_5")); }));
    // The first round resumes the save just as it was left. The second sets the step back to 2 and
    // turns the last building into a rice field, so the lesson must be passed over whatever stands
    // there.
    for (const Msg::BuildingType type : {Msg::Mine, Msg::RiceField}) {
        if (type != Msg::Mine)
            Change([type](Msg::PlayerData& player) {
                player.mutable_quest()->set_tutorial_id(2);
                player.mutable_building_list()->rbegin()->set_type(type);
            });
        Relaunch();
        engine::Scenes::Load("Starter");
        ASSERT_TRUE(FollowUntil([&] {
            // Checked at every look, so the test fails even if the lesson about building appears
            // for a moment only.
            EXPECT_FALSE(driver.Shows(Localize("Tutorial_town_3")));
            return driver.Shows(Localize("Tutorial_draw_1"));
        }));
        EXPECT_EQ(Step(), 3);
        const auto& buildings = *PlayerManager::Player()->BuildingAttr;
        EXPECT_EQ(buildings.GetBuildingDataById(5)->Type, type);
        // The building must still be completed after the restart, although the lesson about it is
        // over.
        EXPECT_TRUE(driver.RunUntil([&] { return buildings.GetBuildingDataById(5)->Level == 1; }, 40));
    }
    // Covers all the starts of this test: the request was sent before the first restart, and
    // neither restart may send another.
    EXPECT_EQ(Count(Msg::CreateBuildingReqType), 1);
}

// Only lessons about building need an empty place.
TEST_F(TutorialTest, ATalkMayPointAtABuilding) {
    // Waits for the end of the download, so that the test's own bundle is opened after the real
    // assets have arrived.
    ASSERT_TRUE(FollowUntil([&] { return driver.HasLogged("Download all asset end"); }));
    const auto path = driver.DataFolder() / "talk";
    const std::string folder = "assets/assetbundleresources/tutorial/";
    ASSERT_TRUE(engine::Files::Write(
        path, engine::Bundle::Write(
                  {{folder + "tutorial.json",
                    R"({"Tutorials": [{"Step": 1, "SubStep": 1, "Type": 3, "JsonName": "Port"}]})"},
                   {folder + "port.json", R"({"Scene": "BuildingScene", "IsFocus": true, "TargetPlace": 1,
                       "Message": [{"Content": "Our port", "MaskType": -1}]})"}})));
    // The variable looks unused, but it holds the bundle open while the game reads the talk from
    // it.
    const auto talk = engine::AssetBundle::Open(path, "talk");
    EXPECT_TRUE(driver.RunUntil([&] { return driver.Shows("Our port"); }));
    driver.KeepPicture("tutorial-port");
}

TEST_F(TutorialTest, WithoutItsListOfStepsNothingIsStored) {
    ASSERT_TRUE(FollowUntil([&] { return driver.HasLogged("Download all asset end"); }));
    const auto path = driver.DataFolder() / "broken";
    // A lone brace is no valid JSON, so the file is found but can't be read as a list of steps.
    ASSERT_TRUE(engine::Files::Write(
        path, engine::Bundle::Write({{"assets/assetbundleresources/tutorial/tutorial.json", "{"}})));
    auto broken = engine::AssetBundle::Open(path, "broken");
    ASSERT_TRUE(FollowUntil([&] { return driver.Shows("Game data on this device is damaged"); }));
    EXPECT_EQ(Step(), 1);
    EXPECT_EQ(Count(Msg::UpdateTutorialIdReqType), 0);
    // Lets go of the broken bundle before the error is confirmed, so that the next try finds the
    // proper list.
    broken.reset();
    Tap("_okButton");
    EXPECT_TRUE(FollowUntil([] { return Step() == 2; })) << "the title tries again";
}

// The page that the talk points at may open after the talk, but must lie below it.
TEST_F(TutorialTest, TheBackKeyClosesNothingThatATalkPointsAt) {
    // This condition takes part in the play: from step 4 on, each look presses the back key and
    // taps the name before Follow acts. So the back key is tried at every point on the way to the
    // talk.
    ASSERT_TRUE(FollowUntil([&] {
        if (Step() != 4) return false;
        driver.PressBack();
        driver.Tap("_name");
        driver.Run(0.3);
        return driver.Shows(Localize("Tutorial_heroes_4"));
    }));
    // While the talk is open its own button must be the only one that can be tapped. The page
    // below is there but out of reach.
    EXPECT_EQ(driver.Buttons().size(), 1);
    driver.PressBack();
    driver.Run(1);
    EXPECT_TRUE(IsThere("_btnLevelup"));
}

TEST_F(TutorialTest, ItsDrawHasAnInvisibleSkipButton) {
    ASSERT_TRUE(FollowUntil([&] { return driver.Shows(Localize("Tutorial_draw_2")); }));
    Tap("_actionButton");
    // The button exists and takes taps although it isn't seen, so it is looked for by name. The
    // checks below cover both its missing label and its alpha of 0.
    ASSERT_TRUE(driver.RunUntil([] { return IsThere("skipBtn"); }));
    driver.Run(1);
    driver.KeepPicture("tutorial-draw");
    EXPECT_FALSE(driver.Shows("Skip"));
    EXPECT_EQ(engine::Scenes::Find("skipBtn")->Get<engine::Image>()->GetColor().a, 0);
    Tap("skipBtn");
    EXPECT_TRUE(IsThere("TutorialTap"));
}

// The player is interrupted once in every part of the tutorial. In the end he still has all that it gives.
class InterruptedTest : public TutorialTest {
protected:
    // Describes the present part of the tutorial. Empty during a change of scene, and before the tutorial has
    // begun.
    std::string Part() const {
        const auto* transition = TransitionManager::Instance();
        if (!transition || transition->IsBusy()) return "";
        // Scene, speech and open dialogs together make the key. Two moments in one scene count as
        // different parts if the speech or a dialog differs.
        std::string part = transition->CurrentSceneName();
        if (part == TransitionManager::BOOT_SCENE || part == TransitionManager::TITLE_SCENE) return "";
        if (const auto* speech = engine::Scenes::Find("_container/Box/_tutorial"))
            part += ": " + speech->Get<engine::Text>()->GetText();
        for (const char* dialog : {"_name", "TutorialTap", "Circle", "TapScreen"})
            if (IsThere(dialog)) part += std::string(", ") + dialog;
        return part;
    }
    // The state that any interrupted run must reach: what an undisturbed one leaves, and at least
    // 14 characters.
    void ExpectAll() const {
        const Player& player = *PlayerManager::Player();
        EXPECT_EQ(Step(), 0);
        EXPECT_EQ(player.BaseAttr->PersonalData.Name_Str, "Kira");
        EXPECT_EQ(BuildingManager::Instance()->GetBuildingGrid(5)->Type(), Msg::Mine);
        EXPECT_GT(player.CharaAttr->GetCharaDataById(1)->Level, 1);
        EXPECT_GE(player.CharaAttr->CharaDataList.Count(), 14);
    }
};

TEST_F(InterruptedTest, ReturningToTheBootSceneLosesNothing) {
    std::set<std::string> left;
    const auto isHome = [&] {
        const std::string part = Part();
        // insert().second is true only the first time a part is seen, so each part is interrupted
        // once and passed at the next visit. Without that the tutorial would never get past its
        // first part. Home itself isn't recorded, as IsHome() is asked first.
        if (IsHome() || part.empty() || !left.insert(part).second) return IsHome();
        SessionScreens::ReturnToBoot();
        // Ten rounds of 0.1 seconds cover about one second of the scene change.
        for (int i = 0; i < 10; ++i) {  // he taps on while the scene changes
            Follow();
            driver.PressBack();
            driver.Run(0.1);
        }
        return false;
    };
    // Each interruption repeats a piece of the way, so this needs far more looks than the default.
    ASSERT_TRUE(FollowUntil(isHome, 4000));
    // Guards the test itself: if Part() hardly ever told parts apart, few interruptions would
    // happen and the rest would prove little.
    EXPECT_GT(left.size(), 20u) << testing::PrintToString(left);
    ExpectAll();
}

TEST_F(InterruptedTest, AForcedLogoutLosesNothing) {
    for (const char* speech : {"Tutorial_town_4", "Tutorial_draw_2", "Tutorial_heroes_5"}) {
        SCOPED_TRACE(speech);
        ASSERT_TRUE(FollowUntil([&] { return driver.Shows(Localize(speech)); }));
        Msg::ForcePlayerLogoutNotify notify;
        notify.set_reason(Msg::PlayerLoginType_KickedBecauseMultpleDevicesLogin);
        ASSERT_TRUE(servers.Game()->Push(PlayerManager::Player()->VobId, notify));
        ASSERT_TRUE(driver.Await([] { return engine::Scenes::IsLoaded(TransitionManager::FORCE_LOGOUT); }));
        driver.Run(2);
        // After two seconds nothing may lie over the notice of the logout, neither the talk nor an
        // error about the lost connection.
        EXPECT_FALSE(DialogManager::Instance()->IsOpenDialog());
        Relaunch();
        engine::Scenes::Load("Starter");
    }
    ASSERT_TRUE(FollowUntil(IsHome));
    ExpectAll();
}

// Each request fails once, and the player quits. The server has refused it, or has granted it and the answer
// is lost.
class QuittingTest : public InterruptedTest, public testing::WithParamInterface<bool> {};

TEST_P(QuittingTest, LosesNothing) {
    using localserver::Fault;
    const bool isGranted = GetParam();
    std::set<std::pair<int32_t, int32_t>> spoilt;  // by type and step
    // Injects one fault for each pair of type and step, so the same request succeeds when it is
    // repeated after the restart.
    const auto spoil = [&](int32_t type, int32_t step) {
        if (spoilt.emplace(type, step).second)
            servers.Game()->InjectFault(type,
                                        isGranted ? Fault::LoseAnswer() : Fault::Answer(Msg::InternalError));
    };
    // Only lost answers need a spoilt login. If the server refuses, this starts as true and no
    // login fault is ever injected.
    bool isLoginSpoilt = !isGranted;
    int quits = 0;
    ASSERT_TRUE(FollowUntil(
        [&] {
            // Follow never taps this button, so quitting is done here. It comes before the check
            // of Part(), which is empty on the title and during a change of scene.
            if (driver.Tap("_noButton")) {
                ++quits;
                isLoginSpoilt = !isGranted;
            }
            if (Part().empty() || Step() == 0) return IsHome();
            // These requests belong to one place in the tutorial, so they share the step 0 and
            // fail once in all. The request that ends a step fails once for each step.
            for (const int32_t type :
                 {Msg::UpdateMainSceniorIdReqType, Msg::UpdatePlayerNameReqType, Msg::CreateBuildingReqType,
                  Msg::GetTutorialGachaReqType, Msg::LevelUpCharaReqType})
                spoil(type, 0);
            if (Step() != 3) spoil(Msg::UpdateTutorialIdReqType, Step());  // the draw ends that one
            // A new login would repeat the request, and get its answer.
            if (!std::exchange(isLoginSpoilt, true))
                servers.Game()->InjectFault(Msg::PlayerLoginToLSReqType, Fault::Answer(Msg::InternalError));
            return false;
        },
        4000));
    // Five types that fail once, and the request that ends a step at four steps: 5 + 4 = 9.
    EXPECT_EQ(quits, 9);
    ExpectAll();
}
// false has each request refused, true has it granted with the answer lost.
INSTANTIATE_TEST_SUITE_P(, QuittingTest, testing::Bool());

// The tutorial is finished, and the player opens his first quest.
class FirstLessonTest : public TutorialTest {
protected:
    // Uses the fixture's own start instead of TutorialTest's, as the tutorial is already over
    // here. Each button is tapped as soon as it can be, and a story that comes between is skipped.
    void SetUp() override {
        GameFixture::SetUp();
        for (const char* button : {"_btnMap", "_area/1/AreaNode/Body/_areaBtn", "_quest/Quest1/_questBtn"}) {
            ASSERT_TRUE(driver.RunUntil([&] {
                if (IsAt(TransitionManager::STORY_SCENE) && !driver.Tap("_yesButton")) driver.Tap("_btnSkip");
                return static_cast<bool>(driver.Tap(button));
            })) << button;
            driver.Run(1);
        }
    }
    // Checks it in a tall window and in one of the usual size.
    void ExpectBelow(std::string_view box, std::string_view object, std::string_view reason) {
        for (const int height : {1493, 1136}) {
            SCOPED_TRACE(height);
            engine::System::SetResolution(640, height, false);
            driver.Step(2);
            const float upperEdge = driver.MiddleOf(box).y + engine::Scenes::Find(box)->place.Size().y / 2;
            EXPECT_LT(upperEdge, driver.MiddleOf(object).y) << reason;
        }
    }
};

TEST_F(FirstLessonTest, LeadsThroughTheWholeQuestAndOn) {
    ASSERT_TRUE(FollowUntil([&] { return driver.Shows(Localize("Tutorial_first_7")); }));
    ExpectBelow("_tutorialDialog/DialogBox", "_playerButtons0",
                "the guide speaks of the enemies' numbers and of the heroes' cards");
    ASSERT_TRUE(FollowUntil([] { return PlayerManager::Player()->QuestAttr->IsQuestCleared(101); }));
    EXPECT_GT(ParameterManager::Instance()->EnterPuzzleParameter.GuestVobId, 0);
    ASSERT_TRUE(FollowUntil([&] { return driver.Shows("All this goes home with us"); }));
    EXPECT_FALSE(Shown("_buttonReplay"));
    driver.KeepPicture("lesson-won");
    ExpectBelow("_container/Box", "_characterSelf", "the hero's face stays free");
    Tap("_actionButton");
    EXPECT_TRUE(FollowUntil([] { return IsAt(TransitionManager::QUEST_SCENE); }));
    EXPECT_EQ(Step(), 0) << "the tutorial doesn't begin anew";
}

// A player who also taps at random, and presses the back key.
class ImpatientTest : public TutorialTest, public testing::WithParamInterface<int> {};

TEST_P(ImpatientTest, RandomTapsDontStopTheTutorial) {
    // A fixed seed and a plain modulo give the same sequence on every platform, which the
    // standard's distributions don't promise. A failure can so be repeated by its parameter.
    std::mt19937 random(static_cast<unsigned>(GetParam()));
    const auto any = [&](int count) { return static_cast<int>(random() % count); };
    ASSERT_TRUE(FollowUntil([&] {
        if (IsHome()) return true;
        // Adds 0 to 3 actions before Follow's own. With buttons on the screen, the back key, a
        // random point and a random button are about equally likely. Without any, the point takes
        // the button's share.
        for (int i = any(4); i > 0; --i) {
            const auto buttons = driver.Buttons();
            if (any(3) == 0) {
                driver.PressBack();
            } else if (buttons.empty() || any(2) == 0) {
                driver.Tap(engine::Vec2{static_cast<float>(any(640)), static_cast<float>(any(1136))});
            } else {
                driver.Tap(buttons[any(static_cast<int>(buttons.size()))]);
            }
            driver.Run(any(3) * 0.2);
        }
        return false;
    }));
    EXPECT_EQ(BuildingManager::Instance()->GetBuildingGrid(5)->Type(), Msg::Mine);
    EXPECT_GT(PlayerManager::Player()->CharaAttr->GetCharaDataById(1)->Level, 1);
}
INSTANTIATE_TEST_SUITE_P(, ImpatientTest, testing::Values(1, 2, 18));

TEST_F(TutorialTest, WhatTheServerRefusesIsTriedAgainFromTheTitle) {
    for (const auto& [request, step] :
         {std::pair{Msg::UpdateTutorialIdReqType, 1}, std::pair{Msg::GetTutorialGachaReqType, 3}}) {
        servers.Game()->InjectFault(request, localserver::Fault::Answer(Msg::InvalidRequest));
        // Stops while the error is still open. The next FollowUntil confirms it and goes on from
        // there.
        ASSERT_TRUE(FollowUntil([&] { return driver.Shows(Localize("InvalidRequest")); }));
        EXPECT_EQ(Step(), step);
        EXPECT_TRUE(FollowUntil([step = step] { return Step() == step + 1; }));
    }
}

using AchievementTutorialTest = GameFixture;

TEST_F(AchievementTutorialTest, AnAchievementTeachesWhatItIsAbout) {
    const auto* camp = AchievementExMstDataManager::Instance()->GetCurrentAchievementInfo(
        *PlayerManager::Player(), Msg::AchievementType_CampLevelUpTo);
    ASSERT_TRUE(camp && camp->IsTutorial);
    // Starts away from the town, so the jump has to change the scene before the lesson can begin.
    Go(TransitionManager::CHARA_SCENE);
    camp->JumpExec();
    camp->JumpExec();  // two fingers
    ASSERT_TRUE(Sees("room for a camp here"));
    driver.KeepPicture("achievement-camp");
    EXPECT_TRUE(driver.CutTexts().empty());
    Tap("_tapButton");
    // If the second call had queued a talk of its own, it would show up now.
    EXPECT_FALSE(driver.Shows("room for a camp here"));
    driver.Run(2);
    camp->JumpExec();
    driver.Run(3);
    EXPECT_FALSE(driver.Shows("room for a camp here")) << "once is enough";
    EXPECT_TRUE(driver.Shows("What shall we build here?")) << "the town is the player's again";
}

TEST_F(AchievementTutorialTest, ALessonPointsAtItsPlaceAtOnce) {
    // The academy's place is locked until the sky port has level 5. The test relies on the port
    // being the first building of the record.
    Change([](Msg::PlayerData& record) { record.mutable_building_list(0)->set_level(5); });
    Restart();
    for (const auto& [type, text] : {std::pair{Msg::AchievementType_CampLevelUpTo, "Tutorial_camp_1"},
                                     {Msg::AchievementType_AcademyLevelUpTo, "Tutorial_academy_1"}}) {
        SCOPED_TRACE(text);
        // Opens the menu of another building first, which the lesson has to close before it points
        // at its own place.
        BuildingManager::Instance()->Focus(Msg::SkyPort);
        ASSERT_TRUE(driver.RunUntil([] { return Shown("updateButton"); }));
        AchievementExMstDataManager::Instance()
            ->GetCurrentAchievementInfo(*PlayerManager::Player(), type)
            ->JumpExec();
        ASSERT_TRUE(driver.RunUntil([&] { return driver.Shows(Localize(text)); }, 4));
        driver.KeepPicture(text);
        EXPECT_FALSE(driver.HasLogged("The tutorial points at"));
        EXPECT_FALSE(Shown("updateButton")) << "the menu of another building";
        Tap("_tapButton");
    }
}

// The place that the lesson points at may be locked, or another building may stand there.
TEST_F(AchievementTutorialTest, ALessonWaitsUntilItsPlaceCanBeBuiltOn) {
    Change([](Msg::PlayerData& record) {
        Msg::BuildingData& field = *record.add_building_list();
        field.set_place_id(2);  // where the lesson about the camp points
        field.set_type(Msg::RiceField);
        field.set_level(1);
    });
    Restart();
    // The academy's place is locked and the camp's is taken. In both cases the player gets the
    // usual answer instead of the lesson, which stays open for later because it isn't marked as
    // done.
    for (const auto& [type, answer] :
         {std::pair{Msg::AchievementType_AcademyLevelUpTo, "The sky port must reach level 5 first."},
          {Msg::AchievementType_CampLevelUpTo, "What shall we build here?"}}) {
        const auto& achievements = *AchievementExMstDataManager::Instance();
        achievements.GetCurrentAchievementInfo(*PlayerManager::Player(), type)->JumpExec();
        EXPECT_TRUE(Sees(answer));
        EXPECT_FALSE(achievements.GetAchievementResult(*PlayerManager::Player(), type).IsTutorialDone);
        driver.Run(1);
        driver.PressBack();
        driver.Run(1);
    }
}

TEST_F(AchievementTutorialTest, WhatTheServerRefusesIsTaughtNextTime) {
    const auto* camp = AchievementExMstDataManager::Instance()->GetCurrentAchievementInfo(
        *PlayerManager::Player(), Msg::AchievementType_CampLevelUpTo);
    ASSERT_TRUE(camp);
    // The server has to accept that the lesson is marked as done before the talk appears. The
    // fault works once, so the second jump teaches it.
    servers.Game()->InjectFault(Msg::SetAchievementTutorialReqType,
                                localserver::Fault::Answer(Msg::InvalidRequest));
    camp->JumpExec();
    driver.Run(3);
    EXPECT_FALSE(driver.Shows("room for a camp here"));
    camp->JumpExec();
    EXPECT_TRUE(Sees("room for a camp here"));
}

// What follows the tutorial: a lesson in a real quest, for which the server gives the drops.
class FirstQuestTest : public GameFixture {
protected:
    void SetUp() override {
        GameFixture::SetUp();
        const auto file = [](const char* name, const char* json) {
            return engine::Bundle::File{engine::Format("assets/assetbundleresources/tutorial/{0}.json", name),
                                        json};
        };
        // Replaces the list of steps by a short one: step 101 goes from a talk on the map to a
        // battle in quest 101. The layout has 35 cells, seven for each of the values 1 to 5.
        const auto path = driver.DataFolder() / "lesson";
        ASSERT_TRUE(engine::Files::Write(
            path, engine::Bundle::Write(
                      {file("tutorial", R"({"Tutorials": [
                          {"Step": 101, "SubStep": 1, "Type": 4, "JsonName": "Look"},
                          {"Step": 101, "SubStep": 2, "Type": 5, "JsonName": ""},
                          {"Step": 101, "SubStep": 3, "Type": 2, "JsonName": "Fight"},
                          {"Step": 102, "SubStep": 1, "Type": 4, "JsonName": "Look"}]})"),
                       file("look", R"({"Scene": "Quest", "Message": [{"Content": "A look at the map"}]})"),
                       file("fight", R"({"AreaId": 1, "QuestId": 101, "ShowItem": true, "AllowSkill": true,
                          "Layout": [1, 1, 1, 1, 1, 1, 1, 2, 2, 2, 2, 2, 2, 2, 3, 3, 3, 3, 3, 3, 3,
                                     4, 4, 4, 4, 4, 4, 4, 5, 5, 5, 5, 5, 5, 5]})")})));
        lesson_ = engine::AssetBundle::Open(path, "lesson");
    }

private:
    // Held as a member so that the bundle stays open until the test ends, not just until the end
    // of SetUp.
    std::shared_ptr<engine::AssetBundle> lesson_;
};

TEST_F(FirstQuestTest, IsARealBattleOfTheServer) {
    Go(TransitionManager::QUEST_SCENE);
    TutorialManager::Instance()->Launch101();
    ASSERT_TRUE(Sees("A look at the map"));
    Tap("_tapButton");
    ASSERT_TRUE(driver.RunUntil(
        [] {
            // The panel exists only once the battle is loaded, so autoplay is switched on at every
            // look.
            if (auto* controls = engine::Scenes::Find<ZibuPanelController>()) controls->SetAutoplay(true);
            return PlayerManager::Player()->QuestAttr->IsQuestCleared(101);
        },
        300));
    Tap("_buttonNext");
    EXPECT_TRUE(driver.RunUntil([] { return IsAt(TransitionManager::STORY_SCENE); }, 20))
        << "the quest's own story follows";
}

TEST_F(FirstQuestTest, StaysOnTheMapWhenTheServerRefusesTheBattle) {
    Go(TransitionManager::QUEST_SCENE);
    TutorialManager::Instance()->Launch101();
    ASSERT_TRUE(Sees("A look at the map"));
    // The fault must be in place before the tap below, which ends the talk and starts the battle.
    servers.Game()->InjectFault(Msg::StartQuestBattleExReqType,
                                localserver::Fault::Answer(Msg::InvalidRequest));
    Tap("_tapButton");
    ASSERT_TRUE(Sees(Localize("InvalidRequest")));
    Tap("_okButton");
    EXPECT_TRUE(IsAt(TransitionManager::QUEST_SCENE));
    // The refused battle mustn't leave the lesson half done: a new launch begins with its first
    // talk again.
    TutorialManager::Instance()->Launch101();
    EXPECT_TRUE(Sees("A look at the map"));
}

}  // namespace
