/*
 * Checks the option dialogs: volumes, language, the player's name, help, community links and
 * agreements. Tests open a dialog directly or through the menu, work its controls, and compare the
 * options in ParameterManager or the player's data afterwards. Calling ParameterManager's Init
 * reads the options again, which shows whether a change was saved or only held in memory. The
 * waits after opening and closing let the dialogs change before the next tap.
 */
#include "data/playerdata/BaseAttrComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "engine/controls/Button.h"
#include "engine/controls/DropDown.h"
#include "engine/controls/InputField.h"
#include "engine/objects/Object.h"
#include "framework/dialog/DialogManager.h"
#include "framework/shared/ParameterManager.h"
#include "tests/support/GameFixture.h"

using namespace game;

namespace {

class Options : public GameFixture {
protected:
    static DialogManager& dialogs() { return *DialogManager::Instance(); }
    static ParameterOption& options() { return ParameterManager::Instance()->GameOptions; }
    static const BaseAttrComponent& player() { return *PlayerManager::Player()->BaseAttr; }
    // The reference belongs to the dialog just created and must not be used once that is closed.
    DialogBehaviour& Open(DialogType type) {
        DialogBehaviour* dialog = dialogs().CreateDialog(type);
        driver.Run(0.6);
        return *dialog;
    }
    void CloseAll() {
        dialogs().CloseAllDialog();
        driver.Run(0.3);
    }
    // Finds a control by the name of its object. Both results are used unchecked, so the name must
    // exist in the dialog and carry a T.
    template <class T>
    static T& Part(DialogBehaviour& dialog, const char* name) {
        return *dialog.GetObject().Find(name)->Get<T>();
    }
};

TEST_F(Options, AreSavedByTheCloseButtonOnly) {
    options().BgmVolume = 0.7f;
    ASSERT_TRUE(driver.Tap("_btnMenu"));
    driver.Run(0.5);
    ASSERT_TRUE(driver.Tap("_btnOption"));
    driver.Run(0.6);
    driver.KeepPicture("Options");
    EXPECT_TRUE(driver.CutTexts().empty());
    // Volumes run from 0 to 1 but are shown in hundredths, and a button moves them by ten: 0.7
    // reads 70, then 60.
    EXPECT_TRUE(driver.Shows("70"));
    ASSERT_TRUE(driver.Tap("_bgmVolumeControl/SubButton"));
    EXPECT_TRUE(driver.Shows("60"));
    driver.PressBack();
    driver.Run(0.6);
    // The back key drops the change, so the option still has the value from before the dialog.
    EXPECT_FLOAT_EQ(options().BgmVolume, 0.7f);

    Open(DialogType::Option);
    ASSERT_TRUE(driver.Tap("_bgmVolumeControl/AddButton"));
    ASSERT_TRUE(driver.Tap("_soundToggle"));
    ASSERT_TRUE(driver.Tap("_seVolumeControl/SubButton"));  // silently
    ASSERT_TRUE(driver.Tap("_btnClose"));
    driver.Run(0.6);
    EXPECT_FALSE(dialogs().IsOpenDialog());
    EXPECT_FLOAT_EQ(options().BgmVolume, 0.8f);
    // One step down from 0.8. The volume can be changed although the sound was just switched off.
    EXPECT_FLOAT_EQ(options().SeVolume, 0.7f);
    EXPECT_FALSE(options().EnableSound);
    ParameterManager::Instance()->Init();  // as the next start reads them
    EXPECT_FLOAT_EQ(options().BgmVolume, 0.8f);
}

TEST_F(Options, ANewLanguageIsConfirmedAndEndsTheGame) {
    auto& language = Part<engine::DropDown>(Open(DialogType::Option), "_menuLanguage");
    // Setting the value brings up the question as a choice by the player would.
    language.SetValue(1);
    driver.Run(0.6);
    driver.KeepPicture("OptionsLanguage");
    ASSERT_TRUE(driver.Tap("_noButton"));
    driver.Run(0.6);
    // Refusing must put back the control as well as the option, or the dialog would show a
    // language that isn't in use.
    EXPECT_EQ(language.Value(), 0);
    EXPECT_EQ(options().LanguageIndex, 0);
    EXPECT_FALSE(driver.Shows("Change the language?"));

    language.SetValue(1);
    driver.Run(0.6);
    ASSERT_TRUE(driver.Tap("_yesButton"));
    EXPECT_TRUE(driver.RunUntil([] { return engine::Engine::WantsToQuit(); }, 2));
    // Reads the options from where they are kept, so the language must have been saved before the
    // game ended.
    ParameterManager::Instance()->Init();
    EXPECT_EQ(options().LanguageIndex, 1);
}

TEST_F(Options, ANameIsCheckedWhileItIsTypedAndCostsGemsTheSecondTime) {
    DialogBehaviour* dialog = &Open(DialogType::PlayerName);
    // Captures the pointer by reference, so after each reopening it types into the new dialog and
    // not into the closed one.
    const auto type = [&](const char* name) {
        Part<engine::InputField>(*dialog, "_name").SetText(name);
        driver.Run(0.1);
    };
    // Each name comes with the start of its expected complaint. The second mixes four Latin
    // letters with seven Chinese characters and is refused, while eight Chinese characters alone
    // are accepted.
    const struct {
        const char *name, *error;
    } cases[] = {{"", "Please enter"},
                 {"nine漢字漢字漢字漢", "Please enter"},
                 {"two words", "only letters and digits"},
                 {"under_score", "only letters and digits"},
                 {"漢字漢字漢字漢字", ""}};
    for (const auto& [name, error] : cases) {
        type(name);
        // Asks first whether there is any complaint at all, so a good name must also clear the one
        // left by the name before it. The next check tells which complaint it is.
        EXPECT_EQ(driver.Shows("Please enter") || driver.Shows("only letters and digits"), *error != '\0')
            << name;
        EXPECT_TRUE(driver.Shows(error)) << name;
        EXPECT_EQ(Part<engine::Button>(*dialog, "_btnChange").IsInteractable(), *error == '\0') << name;
    }
    driver.KeepPicture("OptionsName");

    const int32_t gems = player().Gem();
    for (const char* name : {"Newcomer", "Ayla"}) {  // the first name, and one change
        EXPECT_TRUE(driver.Shows("The first change is free."));
        type(name);
        ASSERT_TRUE(driver.Tap("_btnChange"));
        EXPECT_TRUE(driver.RunUntil([] { return !dialogs().IsOpenDialog(); }, 10));
        EXPECT_EQ(player().PersonalData.Name_Str, name);
        // A successful change closes the dialog. Opening it again serves the next round and, after
        // the last one, the change that costs gems.
        dialog = &Open(DialogType::PlayerName);
    }
    EXPECT_TRUE(driver.Shows("costs 50 gems"));
    // Nothing was typed, so the field still has the present name. That is refused only after the
    // price was accepted, and must cost nothing.
    ASSERT_TRUE(driver.Tap("_btnChange"));
    driver.Run(0.6);
    ASSERT_TRUE(driver.Tap("_yesButton"));
    EXPECT_TRUE(Sees("That is your name already."));
    type("Cleo");
    ASSERT_TRUE(driver.Tap("_btnChange"));
    driver.Run(0.6);
    ASSERT_TRUE(driver.Tap("_yesButton"));
    EXPECT_TRUE(driver.RunUntil([] { return !dialogs().IsOpenDialog(); }, 10));
    // Two free names, one refusal and one paid change: 50 gems are gone, not 100.
    EXPECT_EQ(player().Gem(), gems - 50);
}

TEST_F(Options, HelpLeadsToTheAgreementsAndTheGems) {
    Open(DialogType::OptionHelp);
    driver.KeepPicture("OptionsHelp");
    EXPECT_FALSE(driver.Shows("Payment services"));
    ASSERT_TRUE(driver.Tap("_btnAgreement"));
    driver.Run(0.6);
    EXPECT_TRUE(driver.Shows("Your account, with its heroes"));
    driver.KeepPicture("OptionsAgreement");
    // Going back closes only the agreement; the help below it has the button for the next step.
    driver.PressBack();
    driver.Run(0.6);
    ASSERT_TRUE(driver.Tap("_btnChargeGem"));
    driver.Run(0.6);
    driver.KeepPicture("OptionsGems");
    EXPECT_TRUE(driver.Shows(std::to_string(player().BaseData.FreeGem)));
    ASSERT_TRUE(driver.Tap("CloseBtn"));
}

TEST_F(Options, EachLanguageHasItsCommunity) {
    const struct {
        int32_t language;
        std::vector<std::string> links;
    } cases[] = {{0, {"Facebook", "Instagram", "Twitter", "YouTube"}},
                 {2, {"新浪微博", "Moorlink"}},
                 {5, {"Facebook", "Instagram", "Twitter", "YouTube"}}};
    for (const auto& [language, links] : cases) {
        // Must come before the dialog opens, as the links are chosen for the language set at that
        // time.
        options().LanguageIndex = language;
        DialogBehaviour& dialog = Open(DialogType::Community);
        std::vector<std::string> shown;
        for (engine::Text* text : dialog.GetObject().Find("Content")->GetAllBelow<engine::Text>())
            shown.push_back(text->GetText());
        // Compares number and order too, so a link too many fails like a missing one.
        EXPECT_EQ(shown, links) << language;
        driver.KeepPicture("OptionsCommunity" + std::to_string(language));
        CloseAll();
    }
    // The options live in a singleton, so the language is put back by hand.
    options().LanguageIndex = 0;
}

TEST_F(Options, AgreeingIsTheOnlyWayOutOfTheAgreements) {
    Open(DialogType::AppAgreement);
    driver.KeepPicture("OptionsAppAgreement");
    EXPECT_TRUE(driver.CutTexts().empty());
    driver.PressBack();
    driver.Run(0.6);
    // The back key must leave the dialog open; without it there would be nothing to agree to
    // below.
    ASSERT_TRUE(dialogs().IsOpenDialog());
    ASSERT_TRUE(driver.Tap("_btnAgree"));
    EXPECT_TRUE(driver.RunUntil([] { return !dialogs().IsOpenDialog(); }, 10));
    // A closed dialog isn't enough: the consent must also have reached the player's data.
    EXPECT_TRUE(player().IsAgreementAccepted());
}

}  // namespace
