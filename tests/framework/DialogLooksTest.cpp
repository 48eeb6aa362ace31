/*
 * Opens the dialogs of a table one after another in four languages and fails for each text the
 * driver reports as cut. Each table entry becomes a test of its own through its index. The test
 * copies the master data into place, starts the game and then, for each language, switches, opens,
 * waits, checks, keeps a picture and closes everything, so that the next round begins with an
 * empty screen.
 */
#include "data/masterdata/MstDataManager.h"
#include "framework/dialog/CommonDialogs.h"
#include "framework/dialog/WebDialogs.h"
#include "framework/scene/OverlayDialogs.h"
#include "framework/shared/DateTimeUtil.h"
#include "framework/shared/ParameterManager.h"
#include "framework/shared/SdkInfo.h"
#include "framework/shared/StringExtension.h"
#include "tests/framework/GlobalScene.h"

using namespace game;

namespace {

// Mixes long English lines, blank lines and a Japanese sentence, and stays the same in every
// language, so wrapping is tried with both scripts whatever the game is set to.
const char* const Long =
    "Long ago, the sea rose into the sky and became clouds. Islands fly there now, and on each of them "
    "somebody waits.\n\n"
    "「雲の上の町では、今日も風が吹いている。」\n\n"
    "Whoever wants to visit them needs a ship, some friends, and a good reason to come back in time for "
    "supper.";

// The cast is unchecked, so the type must be one whose dialog really is a Dialog. The inner
// function holds setUp by reference and may therefore run only while CreateDialog is running.
template <class Dialog>
void Open(DialogType type, std::function<void(Dialog&)> setUp) {
    DialogManager::Instance()->CreateDialog(
        type, [&](DialogBehaviour& made) { setUp(static_cast<Dialog&>(made)); });
}

// The functions are plain pointers, so their lambdas can't capture anything. The names become
// parts of test names, which must be unique and made of letters and digits, and of picture names.
const struct {
    const char* name;
    void (*open)();
} Looks[] = {
    {"Ok",
     [] {
         Open<DialogYesNoOk>(DialogType::OkYesNo, [](DialogYesNoOk& dialog) {
             dialog.Set(MessageStyle::Ok, "Option_text_39", "SessionExpired", {}, {}, {});
         });
     }},
    {"YesNo",
     [] {
         Open<DialogYesNoOk>(DialogType::OkYesNo, [](DialogYesNoOk& dialog) {
             dialog.Set(MessageStyle::YesNo, "", "AccountLockout", {}, {}, {});
         });
     }},
    {"CustomerService",
     [] {
         Open<DialogYesNoOk>(DialogType::OkYesNo, [](DialogYesNoOk& dialog) {
             dialog.Set(MessageStyle::CS, "api_error_common_title", "CancelBindTooManyTime", {}, {}, {});
         });
     }},
    {"OkClose",
     [] {
         Open<DialogOkClose>(DialogType::OkClose, [](DialogOkClose& dialog) {
             dialog.Set("VersionUpdate", "CreateNewAccount", {}, {}, "Common_goto_store");
         });
     }},
    {"Simple",
     [] {
         Open<DialogSimple>(DialogType::Simple, [](DialogSimple& dialog) { dialog.Set("Clouds", Long); });
     }},
    {"Balloon",
     [] {
         Open<DialogHeaderPopup>(DialogType::HeaderPop, [](DialogHeaderPopup& dialog) {
             dialog.Set({40, -120}, "Rice feeds the heroes.", true, false);
         });
     }},
    {"Loading",
     [] {
         Open<DialogLoading>(DialogType::Loading, [](DialogLoading& dialog) {
             dialog.SetDarkBg();
             dialog.LoadingText->SetText("12.5 MB / 25.0 MB");
         });
     }},
    {"LongText",
     [] {
         Open<DialogTextview>(DialogType::TextView, [](DialogTextview& dialog) {
             dialog.SetTitle("Option_text_39");
             // Five copies make well over a thousand characters.
             dialog.SetText(std::string(Long) + "\n\n" + Long + "\n\n" + Long + "\n\n" + Long + "\n\n" +
                            Long);
         });
     }},
    {"Web",
     [] {
         Open<DialogWebview>(DialogType::Webview, [](DialogWebview& dialog) {
             dialog.SetTitle("LoginNotify");
             dialog.SetUrl("https://www.example/a/page");
         });
     }},
    {"Raid", [] { DialogManager::Instance()->CreateDialog(DialogType::BuildingRaid); }},
    {"Question",
     [] { OverlayDialogConfirm::Open(MessageStyle::YesNo, Localize("Scene_load_failed"), {}, {}, {}); }},
    {"Warning",
     [] {
         OverlayDialogWarning::Open(MessageStyle::YesNo, Localize("VersionUpdate"), Long, {}, {}, {}, {}, {},
                                    {}, Localize("Common_goto_store"));
     }},
    {"Maintenance",
     [] { OverlayDialogMaitain::Open(Long, engine::Clock::UtcMilliseconds() + 1'800'000, {}, {}, {}); }},
    {"Blocked",
     [] {
         // Goes straight to the panel that the manager holds, which is why the test has to switch
         // the panel off itself afterwards.
         DialogManager::Instance()->OverlayAccountBlock->Get<OverlayAccountBlock>()->Set(
             MessageStyle::YesNo, "Option_text_39", "AccountLockout", "", "", "", {}, {}, {});
     }},
};

// Gives the driver's clock as the server's time, in seconds. Dividing by a floating-point number
// keeps the milliseconds as a fraction.
struct ServerInfo : SdkInfo {
    std::optional<double> ServerTime() const override { return engine::Clock::UtcMilliseconds() / 1000.; }
};

// Every dialog in every language, with its texts inside their boxes. GAME_PICTURES=folder shows them.
class DialogLooks : public GlobalScene, public testing::WithParamInterface<int> {
protected:
    // Something behind them.
    DialogLooks() {
        // The base class has already added a plain Boot scene. This one takes its place, as the
        // game hasn't started yet.
        AddScene("Boot", "<Image sprite='Background/title' type='cover' anchor='stretch'/>");
        SdkInfo::Provide(std::make_unique<ServerInfo>());
    }
    // The provider is set through a static function and would outlast this test, so it is taken
    // away again.
    ~DialogLooks() override { SdkInfo::Provide(nullptr); }
};

TEST_P(DialogLooks, HaveRoomForTheirTexts) {
    static constexpr const char* Languages[] = {"en", "ja", "zh-CN", "zh-TW"};
    const auto& look = Looks[GetParam()];
    // Must happen before the master data is loaded. The source is found beside the test program,
    // not in the working directory. The copy throws if a file is there already, so the target has
    // to start without these files.
    std::filesystem::create_directories(ParameterManager::MasterDataPath());
    std::filesystem::copy(std::filesystem::read_symlink("/proc/self/exe").parent_path() /
                              "content-server/Production/MasterData",
                          ParameterManager::MasterDataPath(), std::filesystem::copy_options::recursive);
    StartGame();
    MstDataManager::Instance()->LoadMstData();
    for (int i = 0; i < 4; ++i) {
        const std::string name = std::string(look.name) + "-" + Languages[i];
        SCOPED_TRACE(name);
        // The index comes first, so that whoever handles the event already finds the new language.
        ParameterManager::Instance()->GameOptions.LanguageIndex = i;
        GameEvent::Trigger(GameEventType::LocalizeLanguageChanged);
        look.open();
        // Long enough for the dialog to finish fading in, so that it is judged and pictured at
        // rest.
        driver.Run(0.6);
        // A failure here doesn't end the test, so one run names all cut texts of all languages.
        // The first line is enough to recognise a text; one without a line break is shown whole.
        for (const std::string& text : driver.CutTexts()) ADD_FAILURE() << text.substr(0, text.find('\n'));
        driver.KeepPicture(name);
        dialogs()->CloseAllDialog();
        // These panels are switched off by hand, whichever of them was used, as closing the
        // dialogs isn't relied on to hide them.
        for (auto* panel : {&dialogs()->OverlayConfirm, &dialogs()->OverlayWarning,
                            &dialogs()->OverlayMaintain, &dialogs()->OverlayAccountBlock})
            (*panel)->SetActive(false);
        // Lets the closing dialog fade out before the next language opens it again.
        driver.Run(0.4);
    }
}
INSTANTIATE_TEST_SUITE_P(, DialogLooks, testing::Range(0, static_cast<int>(std::size(Looks))),
                         [](const auto& info) { return std::string(Looks[info.param].name); });

}  // namespace
