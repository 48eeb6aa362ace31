/*
 * Covers the helpers for text and files and the widgets that show text. The string and file tests
 * call static functions and compare results, the latter in the driver's own data folder. The
 * localization tests replace the hook that looks texts up with a small table and change the
 * language through a ParameterManager. What LocalizeText and DebugMessage show is read back from
 * their Text components.
 */
#include <gtest/gtest.h>

#include "engine/assets/Layout.h"
#include "engine/base/Format.h"
#include "framework/FrameworkClasses.h"
#include "framework/shared/FileUtil.h"
#include "framework/shared/GameHooks.h"
#include "framework/shared/ParameterManager.h"
#include "framework/shared/StringExtension.h"
#include "framework/widget/DebugMessage.h"
#include "framework/widget/LocalizeText.h"
#include "tests/support/Driver.h"

using namespace game;

namespace {

TEST(StringExtensionTest, ReadsNumbersWholeOrNotAtAll) {
    EXPECT_EQ(StringExtension::ToInt(" -7 ", 1), -7);
    EXPECT_EQ(StringExtension::ToInt("+7", 1), 7);
    // Whatever isn't a number from end to end gives the fallback, here 1. 2147483648 is one more
    // than a 32-bit int can hold, so it is refused too and not cut down.
    for (const char* text : {"", "7x", "7 8", "2147483648", "1.5"})
        EXPECT_EQ(StringExtension::ToInt(text, 1), 1) << text;
    EXPECT_EQ(StringExtension::ToLong("-9000000000", 1), -9'000'000'000);
    EXPECT_EQ(StringExtension::ToFloat("1.5", 0), 1.5f);
    EXPECT_EQ(StringExtension::ToFloat("1,5", 0), 0);
}

TEST(StringExtensionTest, WritesWordsWithACapital) {
    // A letter after a space, an underscore or a digit begins a word, so 2nd becomes 2Nd, but one
    // after an apostrophe doesn't. A word that is all capitals, like NPC, is left alone.
    const std::pair<const char*, const char*> cases[] = {{"idle", "Idle"},
                                                         {"wAR aND peace", "War And Peace"},
                                                         {"the NPC home", "The NPC Home"},
                                                         {"éclair_2nd", "Éclair_2Nd"},
                                                         {"", ""},
                                                         {"don't", "Don't"}};
    for (const auto& [text, title] : cases) EXPECT_EQ(StringExtension::ToTitleCase(text), title);
}

TEST(StringExtensionTest, GivesBytes) {
    EXPECT_EQ(StringExtension::ToBytes("é"), "\xc3\xa9");
    // The length is given because the second byte is zero and would otherwise end the string.
    EXPECT_EQ(StringExtension::ToBytes("é", "UTF-16LE"), std::string("\xe9\0", 2));
    // Counts bytes in UTF-8 and not characters: three characters of three bytes each make 9.
    EXPECT_EQ(StringExtension::GetWordCountForMessage("日本語"), 9);
}

TEST(FileUtilTest, KeepsFilesAndFolders) {
    Driver driver;
    const std::string root = (driver.DataFolder() / "files").string();
    FileUtil::CreateDirectory(root + "/b/c");
    EXPECT_TRUE(FileUtil::Write("\x01", root + "/b/c/deep"));
    // Refused content leaves no file behind, as the two reads of this path below show.
    EXPECT_FALSE(FileUtil::Write("", root + "/nothing"));
    EXPECT_TRUE(FileUtil::WriteText("ä", root + "/text"));
    // WriteText puts the UTF-8 byte order mark in front and ReadText takes it off again. A plain
    // Read shows it.
    EXPECT_EQ(FileUtil::Read(root + "/text"), "\xef\xbb\xbfä");
    EXPECT_EQ(FileUtil::ReadText(root + "/text"), "ä");
    EXPECT_EQ(FileUtil::Read(root + "/nothing"), std::nullopt);
    EXPECT_EQ(FileUtil::ReadText(root + "/nothing"), "");
    // Write doesn't make the folders on the way. That is left to CreateDirectory.
    EXPECT_THROW(FileUtil::Write("x", root + "/no/such/folder"), std::exception);
    std::vector<std::string> files;
    FileUtil::GetAllFiles(root, files);
    // The files of a folder come before those of the folders in it.
    EXPECT_EQ(files, (std::vector<std::string>{root + "/text", root + "/b/c/deep"}));
    FileUtil::DeleteFile(root + "/text");
    // Deleting a file that is already gone must do no harm.
    FileUtil::DeleteFile(root + "/text");
    EXPECT_FALSE(FileUtil::IsExistFile(root + "/text"));
    FileUtil::DeleteDirectory(root);
    EXPECT_FALSE(FileUtil::IsExistDirectory(root));

    EXPECT_EQ(FileUtil::GetCachePath("Bundles"), FileUtil::GetCacheRootPath() + "/Bundles");
    EXPECT_EQ(FileUtil::GetCachePath("Bundles", "a/b"), FileUtil::GetCacheRootPath() + "/Bundles/a/b");
    // Only folder names change, never the file name at the end. A folder without an underscore,
    // like plain below, also stays as it is.
    EXPECT_EQ(FileUtil::ConvertToCamelPath("area_map/town_hall/file_name.png"),
              "AreaMap/TownHall/file_name.png");
    EXPECT_EQ(FileUtil::ConvertToCamelPath("file_name.png"), "file_name.png");
    EXPECT_EQ(FileUtil::ConvertToCamelPath("/plain/NPC_face/x"), "/plain/NPCFace/x");
}

class LocalizeTest : public testing::Test {
protected:
    LocalizeTest() {
        // Puts the number of the language into the text, so a result tells which language was
        // asked for. The table claims to have "0" too, yet the lookup must treat that id as
        // missing.
        GameHooks::Get().GetLocalizeText = [](int32_t language, std::string_view id, bool& isExist) {
            isExist = id == "greeting" || id == "0";
            return isExist ? engine::Format("hello\\nworld {0}", language) : "";
        };
    }
    ~LocalizeTest() override { GameHooks::Get() = before; }
    // Set before the body of the constructor runs, so it holds the hooks as they were and the
    // destructor can put them back.
    const GameHooks before = GameHooks::Get();
    Driver driver;
};

TEST_F(LocalizeTest, LooksTextsUpInThePlayersLanguage) {
    EXPECT_EQ(Localize("greeting"), "greeting") << "before the options are there";
    auto& parameters = engine::Object::Make("Parameters").Add<ParameterManager>();
    parameters.GameOptions.LanguageIndex = 2;
    EXPECT_EQ(Localize("greeting"), "hello\nworld 2");
    EXPECT_TRUE(StringExtension::HasLocalize("greeting"));
    for (const char* id : {"missing", "0", ""}) {
        EXPECT_EQ(Localize(id), id);
        EXPECT_FALSE(StringExtension::HasLocalize(id));
    }
}

TEST_F(LocalizeTest, ATextFollowsThePlayersLanguage) {
    AddFrameworkClasses();
    auto& parameters = engine::Object::Make("Parameters").Add<ParameterManager>();
    parameters.GameOptions.LanguageIndex = 0;
    driver.AddResource(
        "layouts/Title.xml",
        R"(<Text component="LocalizeText" _localizeTextId="greeting" _isUseNonBreakSpace="true"/>)");
    auto* title = engine::Instantiate("Title")->Get<LocalizeText>();
    driver.Step();
    EXPECT_EQ(title->Text()->GetText(), "hello\nworld\u00a00");
    title->SetPostTextString(" (new)");
    title->SetTextId("");
    // A new index alone doesn't touch a text that is already shown. It is looked up again when the
    // event is triggered.
    parameters.GameOptions.LanguageIndex = 1;
    EXPECT_EQ(title->Text()->GetText(), "hello\nworld\u00a00 (new)");
    GameEvent::Trigger(GameEventType::LocalizeLanguageChanged);
    EXPECT_EQ(title->Text()->GetText(), "hello\nworld\u00a01 (new)");
    // An id that the table lacks is shown itself, with its backslash and n turned into a line
    // break. The text set to follow it stays.
    title->SetTextId("plain\\ntext");
    EXPECT_EQ(title->Text()->GetText(), "plain\ntext (new)");
}

TEST(DebugMessageTest, ShowsTheLastElevenMessages) {
    Driver driver;
    AddFrameworkClasses();
    driver.AddResource("layouts/Debug.xml",
                       R"(<Object component="DebugMessage"><Text name="_messageText"/></Object>)");
    engine::Object* object = engine::Instantiate("Debug");
    // Twelve messages go in and the first drops out, which leaves 2 to 12.
    for (int i = 1; i <= 12; ++i) DebugMessage::Instance()->Log(std::to_string(i));
    EXPECT_EQ(object->FindChild("_messageText")->Get<engine::Text>()->GetText(),
              "2\n3\n4\n5\n6\n7\n8\n9\n10\n11\n12\n");
    EXPECT_EQ(driver.Log().back(), "12");
}

}  // namespace
