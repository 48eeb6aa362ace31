/*
 * Compares the names that the code uses for texts, pictures, layouts, films and sounds with the
 * content that is there. Texts and sources are read from the source tree, found through TestFiles,
 * while pages, bundles and sound banks lie beside the running program. Tests that load assets
 * create a Driver first, and those that need downloaded assets also keep the result of OpenBundles
 * until they end. The text manager is shared by the whole process, so the test that fills it
 * empties it again.
 */
#include <google/protobuf/descriptor.h>
#include <gtest/gtest.h>

#include <regex>
#include <set>

#include "app/GameClasses.h"
#include "data/masterdata/TextMstDataManager.h"
#include "data/protocol/ResultCode.h"
#include "data/protocol/schema/GameEnum.pb.h"
#include "data/protocol/schema/ResultCode.pb.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Layout.h"
#include "engine/assets/Resources.h"
#include "engine/controls/HtmlToText.h"
#include "engine/motion/Figure.h"
#include "engine/motion/Film.h"
#include "engine/render/Sprite.h"
#include "engine/sound/SoundBank.h"
#include "engine/system/Files.h"
#include "framework/shared/Deployment.h"
#include "game/tutorial/TutorialSettings.h"
#include "tests/support/Driver.h"
#include "tests/support/TestFiles.h"
#include "tools/content/Texts.h"

// The game's own content: what the code counts on.
namespace {

// The link leads to the running program, so the content is found from whatever folder the tests
// are started in.
const std::filesystem::path Program = std::filesystem::read_symlink("/proc/self/exe").parent_path();

// The codes come from the protocol's own description, so a code added there is checked without a
// change here.
TEST(GameContentTest, EveryAnswerOfTheServerHasATitleAndAMessage) {
    const content::Texts texts(TestFiles() / "../content/texts");
    const auto* codes = Msg::ResultCode_descriptor();
    for (int i = 0; i < codes->value_count(); ++i) {
        const std::string name =
            game::ResultCodeName(static_cast<Msg::ResultCode>(codes->value(i)->number()));
        EXPECT_TRUE(texts.Has(name)) << name;
        EXPECT_TRUE(texts.Has(name + "_title")) << name;
    }
}

// How the ids of texts like this one begin: "Shop_btn_ok" as "Shop_", "event_dungeon_name" as
// "event_dungeon_".
std::string FamilyOf(const std::string& id) {
    // An id without an underscore has no family: the search gives npos, adding 1 makes it 0, and
    // the result is empty.
    return id.substr(0, (std::isupper(id[0]) ? id.find('_') : id.rfind('_')) + 1);
}

// A string in the sources counts as a text's id when it is passed to a function that shows texts, and when
// there are texts with such ids.
TEST(GameContentTest, TextsThatTheCodeNamesAreThere) {
    // These look like ids of texts, since they begin like some, but they name other things.
    const std::set<std::string> otherNames{"Battle_Land",        "Language_locale",  "LoginBonus_next",
                                           "LoginBonus_setting", "LoginBonus_today", "mission_id"};
    const content::Texts texts(TestFiles() / "../content/texts");
    std::set<std::string> families;
    for (const content::TextTable& table : texts.Tables())
        for (const auto& text : table.texts) families.insert(FamilyOf(text.id));
    // Words without an underscore have the empty family. If it stayed in the set, each such string
    // in the sources would count as a text.
    families.erase("");

    // Group 1 is the call, if there is one, and group 3 is the string between the quotes. In
    // Localize("Shop_btn_ok") both match. Strings with slashes or dots don't match, which keeps
    // paths out. The raw string needs its own delimiter because the pattern itself contains a
    // bracket followed by a quote.
    const std::regex word(
        R"re((\b(Localize|SetTextId|ShowMessage|ShowFailure|Ask|AskYesNo|Tell)\(\s*)?"([\w ]*\w)")re");
    int found = 0;
    for (const char* folder : {"framework", "data", "sdk", "game", "app", "localserver"})
        for (const auto& file :
             std::filesystem::recursive_directory_iterator(TestFiles().parent_path() / folder)) {
            if (file.path().extension() != ".cpp" && file.path().extension() != ".h") continue;
            const std::string source = engine::Files::Read(file).value();
            for (std::sregex_iterator match(source.begin(), source.end(), word), end; match != end; ++match) {
                const std::string id = (*match)[3];
                // A string passed straight to one of the functions counts even if no text has such
                // a beginning, so a mistyped family is noticed too.
                const bool isText = (*match)[1].matched || families.contains(FamilyOf(id));
                // A string that ends in an underscore is only the beginning of an id, so it can't
                // be looked up as a whole.
                const bool isOther = id.ends_with('_') || id.ends_with("_anim") || id.ends_with("_level") ||
                                     otherNames.contains(id);
                if (!isText || isOther) continue;
                EXPECT_TRUE(texts.Has(id)) << file.path() << " asks for the text " << id;
                ++found;
            }
        }
    // Without this the test would pass if the folders or the pattern no longer yielded anything.
    EXPECT_GT(found, 500);
}

TEST(GameContentTest, TheGameCanShowAllPagesOfTheContentServer) {
    for (const auto& folder : std::filesystem::directory_iterator(Program / "content-server")) {
        // Production holds the downloads, such as the asset bundles, and no pages.
        if (folder.path().filename() == "Production" || !folder.is_directory()) continue;
        // A page that can't be read is treated as an empty one and so fails as well.
        for (const auto& page : std::filesystem::directory_iterator(folder))
            EXPECT_NE(engine::HtmlToText(engine::Files::Read(page).value_or(""), "en"), "") << page;
    }
}

// Opens each downloaded bundle under its file name. The caller keeps the returned pointers for as
// long as it loads assets from them.
std::vector<std::shared_ptr<engine::AssetBundle>> OpenBundles() {
    std::vector<std::shared_ptr<engine::AssetBundle>> bundles;
    const auto folder = Program / "content-server/Production/AssetBundles/Android/build";
    for (const auto& file : std::filesystem::directory_iterator(folder))
        bundles.push_back(engine::AssetBundle::Open(file.path(), file.path().filename()));
    return bundles;
}

// A row of the languages holds parts of names, which the code completes to paths and keys. Each
// part is completed here in the same way and then looked up.
TEST(GameContentTest, WhatARowOfTheLanguagesNamesIsThere) {
    Driver driver;
    game::AddGameClasses();
    const auto bundles = OpenBundles();
    auto& texts = *game::TextMstDataManager::Instance();
    // The manager may still hold texts from before, so it starts empty and is left empty at the
    // end.
    texts.Clear();
    ASSERT_TRUE(texts.SetupDefault());
    for (const game::LanguageData& language : texts.LanguageList()) {
        SCOPED_TRACE(language.Name);
        const std::string title = "Asset/Gacha/gacha_resulttitle_" + language.HeroTitle;
        // A picture that is missing shows up as the default sprite, so the comparison is the test
        // for its presence.
        for (const std::string& path :
             {"AtlasUI/battle/auto_" + language.AutoLabel, title, title + "_lv4", title + "_lv5"})
            EXPECT_NE(engine::LoadSprite(path), engine::DefaultSprite()) << path;
        for (const char* text : {"Text/Aggreement_", "Text/Privacy_"})
            EXPECT_TRUE(engine::Resources::Has(text + language.LegalTexts + ".txt")) << text;
        Msg::GlobalChannelType channel;
        // Parsing fails when the enum has no value of this name. The value itself isn't needed.
        EXPECT_TRUE(Msg::GlobalChannelType_Parse("GlobalChannelType_" + language.ChatChannel, &channel));
        for (const std::string& page : language.Community)
            EXPECT_NE(game::Deployment::Get("community." + page), "") << page;
        EXPECT_NE(game::Deployment::Get("community." + language.SocialPage), "");
    }
    texts.Clear();
}

TEST(GameContentTest, TheGameCanReadTheWholeTutorial) {
    using namespace game;
    Driver driver;
    const auto bundles = OpenBundles();
    const std::vector<TutorialContent> steps = TutorialSettings::LoadAll();
    EXPECT_FALSE(steps.empty());
    for (const TutorialContent& step : steps) {
        // A step without a name has no content to read.
        if (step.JsonName.empty()) continue;
        // The type decides which reader is tried, and whatever is neither a puzzle nor a scenario
        // is read as a building.
        const bool isRead =
            step.Type == TutorialType::Puzzle     ? TutorialSettings::LoadPuzzle(step.JsonName).has_value()
            : step.Type == TutorialType::Scenario ? TutorialSettings::LoadScenario(step.JsonName).has_value()
                                                  : TutorialSettings::LoadBuilding(step.JsonName).has_value();
        // The log goes into the message, since the result alone doesn't tell what went wrong.
        EXPECT_TRUE(isRead) << step.JsonName << ": " << testing::PrintToString(driver.Log());
    }
}

// Some stand in for whatever is missing, so they can't be missing themselves. Others are laid over another
// picture, where a stand-in would hide it.
TEST(GameContentTest, AllDefaultsAndMarksExist) {
    Driver driver;
    game::AddGameClasses();
    const auto bundles = OpenBundles();
    for (const char* path : {"Asset/Chara/default_chara_icon_type1",
                             "Asset/Chara/Common/default_chara_icon_type1",
                             "Asset/Chara/Common/default_chara_all",
                             "Asset/Monster/Monster_10003/icon_monster",
                             "Asset/Monster/Monster_10003/icon_type1",
                             "Asset/Titan/default_icon_titan",
                             "Asset/BuffIcon/default_buff",
                             "Asset/Equip/icon_default",
                             "Asset/ItemBattle/icon_default",
                             "AtlasUI/area_bg/top_bg_00001",
                             "AtlasUI/area_bg/default_top_bg",
                             "Asset/BuffIcon/up_arrow",
                             "Asset/BuffIcon/down_arrow",
                             "Asset/BuffIcon/normal_attack_damage_defense",
                             "Asset/BuffIcon/symbol_red",
                             "Asset/BuffIcon/symbol_blue",
                             "Asset/BuffIcon/symbol_green",
                             "Asset/BuffIcon/symbol_yellow",
                             "Asset/BuffIcon/symbol_purple",
                             "Asset/CirclingDungeon/icon_buff_arrow"})
        EXPECT_NE(engine::LoadSprite(path), engine::DefaultSprite()) << path;
    // One layout for each kind of figure. It must hold exactly one figure, and a height above 1
    // shows that there is something to draw.
    for (const char* path : {"Asset/Chara/Chara_12001/BustUp/Chara", "Asset/Chara/Chara_12001/Pvp/Chara",
                             "Asset/Chara/Chara_10001/Gacha", "Asset/Monster/Monster_10003/OsvekMonster",
                             "Asset/Titan/Titan_20003/OsvekMonster"}) {
        const auto layout = engine::Assets::Load<engine::Layout>(path);
        ASSERT_TRUE(layout) << path;
        const auto figures = layout->Instantiate()->GetAllBelow<engine::Figure>();
        ASSERT_EQ(figures.size(), 1u) << path;
        EXPECT_GT(figures[0]->Bounds().height, 1) << path;
    }
    // The message is put together only if the check fails, and then the log has a first entry.
    EXPECT_TRUE(driver.Log().empty()) << driver.Log()[0];
}

// On average an outline covers half of each pixel that it crosses.
TEST(GameContentTest, EmojiHaveSmoothEdges) {
    // Measures how opaque the outermost drawn pixels are. A hard edge would have 255 throughout,
    // while a smooth one mixes faint and strong pixels: 60, 100 and 200 give 120, which passes.
    Driver driver;
    for (const char* path : {"Asset/PuzzleBg/0012/right", "Asset/PuzzleBg/0015/right"}) {
        const auto& picture = *engine::LoadSprite(path)->texture;
        const auto alpha = [&](int x, int y) {
            // Pixels are stored row by row, so y counts whole widths.
            return int{picture.Pixels()[static_cast<size_t>(y) * picture.Width() + x].a};
        };
        int sum = 0, count = 0;
        // The outermost rows and columns are left out because the neighbours on all four sides are
        // read.
        for (int y = 1; y < picture.Height() - 1; ++y)
            for (int x = 1; x < picture.Width() - 1; ++x) {
                const bool isInside =
                    alpha(x - 1, y) && alpha(x + 1, y) && alpha(x, y - 1) && alpha(x, y + 1);
                // What remains is drawn itself but touches at least one empty pixel.
                if (alpha(x, y) == 0 || isInside) continue;
                sum += alpha(x, y);
                ++count;
            }
        // Stops before the division below if there is no outline, and refuses a picture with too
        // little of one to judge.
        ASSERT_GT(count, 100) << path;
        EXPECT_LT(sum / count, 128) << path;
    }
}

// The bank has to be loaded before the length of one of its sounds is asked for.
TEST(GameContentTest, TheMusicOfTheOpeningFilmIsAsLongAsTheFilm) {
    Driver driver;
    ASSERT_TRUE(engine::Sound::LoadBank("Bgm"));
    const auto film = engine::Assets::Load<engine::Film>("Asset/Video/opening");
    ASSERT_TRUE(film);
    EXPECT_NEAR(engine::Sound::Length(engine::SoundIdOf("Play_Bgm_Opening")), film->Length(), 0.1f);
}

// These banks are opened from the program's own resources, not from the content server's folder.
// Each is checked for one of its events, so a bank that opens but holds other sounds fails too.
TEST(GameContentTest, TheBanksNeededBeforeADownloadComeWithTheGame) {
    for (const auto& [bank, event] : std::map<std::string, std::string>{{"Init", "Play_ui_select_a"},
                                                                        {"Bgm", "Play_Bgm_Login"},
                                                                        {"UI", "Play_ui_cancel"},
                                                                        {"Vo_System", "Play_SYS_0004"}}) {
        const auto opened = engine::SoundBank::Open(Program / "resources/sounds" / (bank + ".bnk"));
        ASSERT_TRUE(opened) << bank;
        const auto& events = opened->Events();
        EXPECT_TRUE(std::any_of(events.begin(), events.end(), [&](const auto& e) { return e.name == event; }))
            << event;
    }
}

}  // namespace
