/*
 * Syncs a folder with a small web server and checks what is fetched, reported and left on the
 * disk. Helpers run a download or a size request until no routine is left and turn the outcome
 * into a plain value. The server's files and the local folder last for a whole test, so calling
 * Download again shows what it remembers. The last test covers the other side, publishing a folder
 * with a list of versions.
 */
#include "framework/FileUploadUtil.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <map>

#include "engine/objects/Object.h"
#include "engine/system/Files.h"
#include "framework/shared/StringExtension.h"
#include "tests/support/Driver.h"
#include "tests/support/WebServer.h"

using namespace game;

namespace {

class FileSyncTest : public testing::Test {
protected:
    FileSyncTest() {
        folder = {server.Address(), "Sound", "SoundVersion.txt", (driver.DataFolder() / "banks").string()};
        folder.ignoreFiles = {"Init.bnk"};
    }

    // Gives the names of fetched files in order, or "error after " and the names finished before
    // it failed. An empty text reports success; the "?" makes a routine that never reports look
    // like a failure.
    std::string Download() {
        std::string error = "?", names;
        progress = -1;
        owner.StartRoutine(FileUploadUtil::DownloadAssets(
            folder, [&](std::string text) { error = text; }, [&](float part) { progress = part; },
            [&](std::string name) { names += name + " "; }));
        driver.RunUntil([&] { return engine::Routines::Count() == 0; }, 100);
        lastError = error;
        return error.empty() ? names : "error after " + names;
    }
    // In megabytes. It stays -1 if the request fails, which sets a failure apart from a size of 0.
    float Size() {
        float size = -1;
        owner.StartRoutine(FileUploadUtil::GetDownloadSize(
            folder, [&](float mb) { size = mb; }, [](std::string) {}));
        driver.RunUntil([&] { return engine::Routines::Count() == 0; }, 100);
        return size;
    }
    // With the flag set, DownloadAssets only reports the size and fetches nothing.
    int32_t Bytes() {
        int32_t size = -1;
        owner.StartRoutine(FileUploadUtil::DownloadAssets(
            folder, [](std::string) {}, {}, {}, true, [&](int32_t bytes) { size = bytes; }));
        driver.RunUntil([&] { return engine::Routines::Count() == 0; }, 100);
        return size;
    }
    std::string Local(const std::string& name) {
        return engine::Files::Read(std::filesystem::path(folder.copyToDir) / name).value_or("none");
    }

    // Members are built in this order: the driver is there before the owner is made, and the
    // server before files refers to its map.
    Driver driver;
    engine::Component& owner = engine::Object::Make("Owner").Add<engine::Component>();
    WebServer server;
    std::map<std::string, std::string>& files = server.files;
    FileUploadUtil::Folder folder;
    float progress = -1;
    std::string lastError;
};

TEST_F(FileSyncTest, FetchesWhatHasAnotherVersionAndNothingTwice) {
    // A line holds name, sum, version and megabytes. Both kinds of line end are read, Init.bnk is
    // ignored, the line with two fields is skipped, and a missing size counts as 0. That leaves
    // 0.5 + 0.25 = 0.75 MB, or 786,432 bytes.
    files["/Sound/SoundVersion.txt"] =
        "a.bnk,1,3,0.5\r\nsub/b c.bnk,2,1,0.25\nInit.bnk,3,1,9\nbroken,1\nd.bnk,4,1\n";
    files["/Sound/a.bnk"] = "A";
    files["/Sound/sub/b c.bnk"] = "B";
    EXPECT_EQ(Size(), 0.75f);
    EXPECT_EQ(Bytes(), 786432);
    EXPECT_EQ(Local("a.bnk"), "none");
    // The server doesn't have d.bnk yet. The two files before it are kept and remembered, so the
    // next download fetches d.bnk alone.
    EXPECT_EQ(Download(), "error after a.bnk sub/b c.bnk ");
    EXPECT_LT(progress, 1);
    files["/Sound/d.bnk"] = "D";
    EXPECT_EQ(Download(), "d.bnk ");
    EXPECT_EQ(Local("sub/b c.bnk"), "B");
    // The version of a.bnk goes from 3 down to 2, while sub/b c.bnk gets another sum but keeps its
    // version.
    files["/Sound/SoundVersion.txt"] = "a.bnk,1,2,0.5\nsub/b c.bnk,9,1,0.25\nd.bnk,4,1\n";
    EXPECT_EQ(Download(), "a.bnk ") << "an older version is another one, too; another sum isn't";
    EXPECT_EQ(Download(), "");
    EXPECT_EQ(progress, 1);
    EXPECT_EQ(Size(), 0);
}

TEST_F(FileSyncTest, AServerWithoutAListHasNothingToOffer) {
    EXPECT_EQ(Download(), "");
    EXPECT_EQ(progress, 1);
    EXPECT_EQ(Size(), 0);
    // A list that is missing means that there is nothing to fetch, but an answer of 500 is a
    // failure.
    server.missing = 500;
    EXPECT_EQ(Download(), "error after ");
    EXPECT_EQ(Size(), -1);
}

TEST_F(FileSyncTest, NamesThatLeadOutOfTheFolderAreLeftOut) {
    // Backslashes separate folders, too, and a name must end in a file. Four of the five names are
    // dropped along with their 4 MB, which leaves a size of 1. The slash in front of fine.bnk does
    // no harm, as the file still lands inside the folder.
    files["/Sound/SoundVersion.txt"] =
        "../../evil,1,1,4\na/..\\..\\evil,1,1,4\nfolder/,1,1,4\n,1,1,4\n/fine.bnk,1,1,1\n";
    // The server has these files, so a name that is left out was left out for its form and not
    // because the file was missing.
    for (const char* name : {"/evil", "/Sound/../../evil", "/Sound//fine.bnk"}) files[name] = "X";
    EXPECT_EQ(Size(), 1);
    EXPECT_EQ(Download(), "/fine.bnk ");
    EXPECT_EQ(Local("fine.bnk"), "X");
    EXPECT_TRUE(driver.HasLogged("outside its folder"));
}

TEST_F(FileSyncTest, OnlyWhatTheListPromisesCounts) {
    files["/Sound/SoundVersion.txt"] = "a.bnk,7FC56270E7A70FA81A5935B72EACBE29,1,1\n";  // the sum of "A"
    // The page arrives as a good answer, and only its sum gives it away. The one-digit sums in the
    // other tests aren't held against the contents.
    files["/Sound/a.bnk"] = "<html>Please log in to this network</html>";
    EXPECT_EQ(Download(), "error after ");
    EXPECT_EQ(Local("a.bnk"), "none");
    files["/Sound/a.bnk"] = "A";
    EXPECT_EQ(Download(), "a.bnk ");
    files["/Sound/SoundVersion.txt"] = "<html>Please log in to this network</html>";
    EXPECT_EQ(Download(), "error after ") << "a page instead of the list";
    EXPECT_EQ(Size(), -1);
}

TEST_F(FileSyncTest, AFileThatIsGoneIsFetchedAgain) {
    files["/Sound/SoundVersion.txt"] = "a.bnk,1,1,1\n.,1,1,1\nsub/.,1,1,1\n";
    files["/Sound/a.bnk"] = "A";
    EXPECT_EQ(Download(), "a.bnk ") << "names of the folder itself are left out";
    EXPECT_EQ(Download(), "");
    // The version is still remembered as fetched, so the file itself must be looked for as well.
    std::filesystem::remove(std::filesystem::path(folder.copyToDir) / "a.bnk");
    EXPECT_EQ(Download(), "a.bnk ");
}

TEST_F(FileSyncTest, AFileThatCannotBeWrittenIsFetchedAgain) {
    files["/Sound/SoundVersion.txt"] = "a.bnk,1,1,1\n";
    files["/Sound/a.bnk"] = "A";
    // A folder with something in it stands where the file should go, so the download succeeds but
    // writing fails.
    std::filesystem::create_directories(std::filesystem::path(folder.copyToDir) / "a.bnk" / "in the way");
    EXPECT_EQ(Download(), "error after ");
    EXPECT_EQ(lastError, Localize("Common_disk_error")) << "there is room, and a connection";
    std::filesystem::remove_all(folder.copyToDir);
    EXPECT_EQ(Download(), "a.bnk ");
}

TEST(Publishing, RaisesTheVersionOfWhatHasChanged) {
    const Driver driver;
    const std::string base = driver.DataFolder().string();
    const auto write = [&](const std::string& name, const char* text) {
        engine::Files::Write(base + name, text);
    };
    // Publishes to the staging folder, whose name takes the place of {0}, and reads back the list
    // written there. Only .bnk files count, so notes.txt never appears in it.
    const auto upload = [&] {
        FileUploadUtil::Upload(base + "/source", base + "/info/Version.txt", base + "/{0}/Sound",
                               FileUploadUtil::ServerType::STAGING, {".bnk"});
        return FileUploadUtil::ReadFileInfo(base + "/Staging/Sound/Version.txt");
    };
    write("/source/a.bnk", "one");
    write("/source/sub/b.bnk", "two");
    write("/source/notes.txt", "no");
    EXPECT_EQ(upload().size(), 2u);
    write("/source/a.bnk", "three");
    // The second upload compares sums with the list of the first: a.bnk has changed and goes from
    // 1 to 2, while sub/b.bnk stays at 1.
    const auto infos = upload();
    EXPECT_EQ(infos[0].Version, 2);
    EXPECT_EQ(infos[0].Md5Value, "35d6d33467aae9a2e3dccb4b6b027878");
    EXPECT_EQ(infos[1].Version, 1);
    EXPECT_EQ(engine::Files::Read(base + "/Staging/Sound/a.bnk"), "three");
}

}  // namespace
