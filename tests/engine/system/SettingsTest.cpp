/*
 * Checks that settings survive restarts, damaged files, refused saves and a killed process, and
 * covers the device id, the lock on the data folder, file names and small system queries. Most
 * settings tests build an engine over a folder, change or prepare files there, and build another
 * engine to see what it finds. The settings are reached through static calls, so the earlier
 * engine has to be gone before the next one starts. Tests that change environment variables put
 * them back, since the whole process shares them.
 */
#include "engine/system/Settings.h"

#include <gtest/gtest.h>

#include <csignal>
#include <cstdlib>

#include "engine/system/DataLock.h"
#include "engine/system/Files.h"
#include "engine/system/SettingsFile.h"
#include "engine/system/System.h"
#include "tests/support/Driver.h"

using namespace engine;

namespace {

// Without a window. The caller owns the engine, and resetting the pointer ends the game, which
// also saves what is unsaved.
std::unique_ptr<Engine> Start(const std::filesystem::path& data) {
    return std::make_unique<Engine>(EngineOptions{.headless = true, .data = data});
}

// A second engine over the same data stands for the next start of the game.
class SettingsTest : public testing::Test {
protected:
    // The order matters: data is made from the driver, and file from data.
    Driver driver;
    std::filesystem::path data = driver.DataFolder() / "own";
    std::filesystem::path file = data / "settings.json";
};

TEST_F(SettingsTest, ValuesKeepTheirTypeFromOneStartToTheNext) {
    auto game = Start(data);
    Settings::SetInt("volume", -7);
    // A whole number set as a float has to come back as one; it must not turn into an int on its
    // way through the file. GetInt("speed", 3) below gives 3 for that reason.
    Settings::SetFloat("speed", 2);
    // Compared exactly later on, so the file has to hold enough digits.
    Settings::SetFloat("third", 1 / 3.f);
    // JSON has no NaN, and the text below ends in the middle of a UTF-8 character. Neither may
    // make the save fail or spoil the other values.
    Settings::SetFloat("nothing", NAN);
    Settings::SetString("name", "月の \"猫\"\n");
    Settings::SetString("bytes", "cut \xe6\x9c");
    Settings::SetInt("gone", 1);
    Settings::Delete("gone");
    ASSERT_TRUE(Settings::Save());
    Settings::SetInt("late", 5);  // saved by the end of the game

    // Ends the old engine first. A plain assignment would build the new one while the old one
    // still holds the late value unsaved.
    game.reset();
    game = Start(data);
    EXPECT_EQ(Settings::GetInt("volume"), -7);
    EXPECT_EQ(Settings::GetFloat("speed"), 2);
    EXPECT_EQ(Settings::GetFloat("third"), 1 / 3.f);
    EXPECT_EQ(Settings::GetString("name"), "月の \"猫\"\n");
    EXPECT_EQ(Settings::GetInt("late"), 5);
    EXPECT_FALSE(Settings::Has("gone"));
    EXPECT_EQ(Settings::GetInt("speed", 3), 3) << "another type gives the default";
    EXPECT_EQ(Settings::GetString("volume", "none"), "none");
}

TEST_F(SettingsTest, ADamagedFileIsSetAsideAndTheGameStarts) {
    // In order: an empty file, one cut short, a list instead of an object, a nested object, a
    // number beyond 32 bits, and bytes that aren't UTF-8.
    for (const char* bytes :
         {"", "{\"volume\": 5", "[1]", "{\"a\": {}}", "{\"a\": 99999999999}", "\xff\xfe"}) {
        ASSERT_TRUE(Files::Write(file, bytes));
        // Otherwise the message of an earlier round would satisfy the check.
        driver.ForgetLog();
        const auto game = Start(data);
        EXPECT_FALSE(Settings::Has("volume"));
        EXPECT_TRUE(driver.HasLogged("settings.json are damaged")) << bytes;
        // The damaged bytes are kept under another name, where they replace those of the round
        // before.
        EXPECT_EQ(Files::Read(data / "settings.json.damaged"), bytes);
        EXPECT_FALSE(std::filesystem::exists(file));
    }
}

TEST_F(SettingsTest, ARefusedSaveCanBeRepeated) {
    auto game = Start(data);
    // A plain file takes the name of the data folder, so nothing can be stored below it.
    ASSERT_TRUE(Files::Write(data, "in the way"));
    Settings::SetInt("a", 1);
    EXPECT_FALSE(Settings::Save());
    EXPECT_TRUE(driver.HasLogged("settings.json"));
    std::filesystem::remove(data);
    // Nothing was set in between, so the failed save must not have marked the value as stored.
    EXPECT_TRUE(Settings::Save());
    game.reset();
    // Counts the entries of the folder, which leaves room for the settings file alone.
    EXPECT_EQ(std::distance(std::filesystem::directory_iterator(data), {}), 1) << "no temporary file stays";
}

TEST_F(SettingsTest, WhatIsSavedOutlivesAKilledGame) {
    auto game = Start(data);
    Settings::SetInt("a", 1);
    game.reset();
    // Runs in the child process of the death test. SIGKILL can't be caught and no destructor runs,
    // so 51, which was set but not saved, is lost and 50 is what the next start finds.
    const auto playAndDie = [this] {
        const auto killed = Start(data);
        for (int i = 2; i <= 50; ++i) {
            Settings::SetInt("a", i);
            Settings::Save();
        }
        Settings::SetInt("a", 51);
        raise(SIGKILL);
    };
    EXPECT_EXIT(playAndDie(), testing::KilledBySignal(SIGKILL), "");
    game = Start(data);
    EXPECT_EQ(Settings::GetInt("a"), 50);
}

// A power cut leaves a damaged file where the disk hadn't come that far.
TEST_F(SettingsTest, TheNewestWholeFileCounts) {
    const auto newest = data / "settings.json.new";
    ASSERT_TRUE(Files::Write(file, "{\"a\": 1}"));
    // Nine zero bytes can't be read as settings, so the older file with 1 counts. A whole .new
    // file wins over settings.json and gives 2.
    for (const auto& [bytes, value] : {std::pair(std::string(9, '\0'), 1), {"{\"a\": 2}", 2}}) {
        ASSERT_TRUE(Files::Write(newest, bytes));
        const auto game = Start(data);
        EXPECT_EQ(Settings::GetInt("a"), value);
    }
}

TEST_F(SettingsTest, TheDeviceKeepsItsId) {
    auto game = Start(data);
    const std::string id = System::DeviceId();
    EXPECT_EQ(id.size(), 32u);
    // The mask 077 covers the rights of the group and of others.
    EXPECT_EQ(std::filesystem::status(data / "device-id").permissions() & std::filesystem::perms(077),
              std::filesystem::perms::none)
        << "nobody else may read it";
    game = nullptr;
    // The id belongs to the data folder: another folder gets another id, and the first one gives
    // the old id again.
    game = Start(driver.DataFolder() / "another device");
    EXPECT_NE(System::DeviceId(), id);
    game = nullptr;
    game = Start(data);
    EXPECT_EQ(System::DeviceId(), id);
}

// Under another name, a new version wouldn't find what players have stored.
TEST_F(SettingsTest, WithoutOptionsTheGameWritesToItsFolderBelowTheUsers) {
    const char* set = std::getenv("XDG_DATA_HOME");
    // Copied, because setenv may make the pointer from getenv invalid.
    const std::string before = set ? set : "";
    setenv("XDG_DATA_HOME", data.c_str(), true);
    {
        // The engine has to end before the variable is put back, hence the inner block.
        const auto game = Start({});
        EXPECT_EQ(System::DataFolder(), data / "hexhaven");
    }
    before.empty() ? unsetenv("XDG_DATA_HOME") : setenv("XDG_DATA_HOME", before.c_str(), true);
}

TEST_F(SettingsTest, AFolderHasOneGameAtATimeWhichTidiesUp) {
    const auto game = Start(data);
    // Looks like a leftover of a cut write: the file's name, two numbers joined by a dash, then
    // .tmp.
    const auto cut = data / "cache/Sound/a.bnk.4711-3.tmp";
    ASSERT_TRUE(Files::Write(cut, "half"));
    ASSERT_TRUE(Files::Write(data / "cache/Sound/a.bnk", "whole"));
    // Each misses a part of that pattern: no numbers, another ending, or a single number. They
    // have to stay.
    const std::filesystem::path others[] = {data / "letter.tmp", data / "backup.2026-12.tmp.txt",
                                            data / "sheet.4711.tmp"};
    for (const auto& file : others) ASSERT_TRUE(Files::Write(file, "of another program"));
    {
        const DataLock first;
        EXPECT_FALSE(first.IsRefused());
        EXPECT_FALSE(std::filesystem::exists(cut));
        EXPECT_EQ(Files::Read(data / "cache/Sound/a.bnk"), "whole");
        for (const auto& file : others) EXPECT_TRUE(std::filesystem::exists(file)) << file;
        // Written again while the first lock is held. The second lock is refused and must leave
        // the folder untouched, since this file may be in use.
        ASSERT_TRUE(Files::Write(cut, "being written"));
        EXPECT_TRUE(DataLock().IsRefused());
        EXPECT_TRUE(std::filesystem::exists(cut)) << "it's the other game's";
    }
    // The first lock went with its block, so the folder is free again.
    EXPECT_FALSE(DataLock().IsRefused());
}

TEST(FilesTest, NamesThatLeaveTheirFolderAreKnown) {
    // Dots inside a name or a leading ./ are harmless; only a whole part named .. leads upwards.
    for (const char* name : {"a", "build/icon.png", "a..b/..c", "./a"})
        EXPECT_TRUE(Files::StaysInFolder(name)) << name;
    // Even a/.. is refused, though it ends in the folder itself, and a backslash separates parts
    // as a slash does.
    for (const char* name : {"", "/etc/passwd", "..", "a/../../b", "a/..", "..\\b"})
        EXPECT_FALSE(Files::StaysInFolder(name)) << name;
}

TEST(SystemTest, LanguagesByTheirNumbers) {
    const std::string before = getenv("LANG") ? getenv("LANG") : "";
    // Chinese depends on the region and has a number of its own without one. C and an empty locale
    // give the same number as English.
    const std::pair<const char*, int> cases[] = {
        {"ja_JP.UTF-8", 22}, {"zh_TW.UTF-8", 41}, {"zh_CN.UTF-8", 40}, {"zh", 6},
        {"en_GB", 10},       {"C.UTF-8", 10},     {"fr_FR", 42},       {"", 10}};
    for (const auto& [locale, number] : cases) {
        // The language is asked for again after each change, so it must not be remembered from the
        // first call.
        setenv("LANG", locale, 1);
        EXPECT_EQ(static_cast<int>(System::Language()), number) << locale;
    }
    setenv("LANG", before.c_str(), 1);
}

TEST(SystemTest, OnlyWebAddressesAreOpened) {
    Driver driver;
    System::OpenBrowser("https://example.com/news");
    EXPECT_TRUE(driver.HasLogged("Opens https://example.com/news"));
    driver.ForgetLog();
    // A file address, something a command would take for an option, a plain path and an empty
    // text: none of them may be opened.
    for (const char* address : {"file:///etc/passwd", "--help", "/bin/sh", ""}) System::OpenBrowser(address);
    EXPECT_FALSE(driver.HasLogged("Opens"));
}

TEST(SystemTest, TheSafeAreaIsTheScreenUnlessToldOtherwise) {
    Driver driver;
    EXPECT_EQ(System::SafeArea(), (Rect{0, 0, 640, 1136}));
    System::SetSafeArea({0, 40, 640, 1000});
    EXPECT_EQ(System::SafeArea(), (Rect{0, 40, 640, 1000}));
    // A new resolution drops the safe area set before, which belonged to the old screen.
    System::SetResolution(1280, 720, false);
    EXPECT_EQ(System::ScreenSize(), (Vec2{1280, 720}));
    EXPECT_EQ(System::SafeArea(), (Rect{0, 0, 1280, 720}));
}

}  // namespace
