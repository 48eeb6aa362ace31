#include "engine/assets/Scenes.h"
#include "engine/system/Files.h"
#include "framework/shared/GameHooks.h"
#include "tests/support/GameFixture.h"

using namespace game;

namespace {

// Somebody who has played before, and whose files have lost their second halves.
class DamagedProgress : public GameFixture {
protected:
    void SetUp() override {
        ASSERT_TRUE(engine::Files::Write(driver.DataFolder() / "sdk/accounts.json",
                                         R"({"device": "d", "current": "1000000001", "currentType": "guest",
                "accounts": [{"vobId": "1000000001", "accessKey": "k", "bindings": []}]})"));
        ASSERT_TRUE(engine::Files::Write(Record(), "base_data {\n  level: 30\n  ex"));
        ASSERT_TRUE(engine::Files::Write(Guild(), "guild_info {\n  gui"));
        Relaunch();
        GameHooks::Get().ExecuteTutorial = {};
        engine::Scenes::Load("Starter");
    }
    std::filesystem::path Record() const { return driver.GameData() / "server/accounts/1000000001.txt"; }
    std::filesystem::path Guild() const { return driver.GameData() / "server/accounts/1000000001.guild.txt"; }
};

TEST_F(DamagedProgress, IsSetAsideAndThePlayerIsToldWhere) {
    for (const auto& file : {Guild(), Record()}) {
        ASSERT_TRUE(driver.RunUntil([&] {
            driver.Tap("_btnSkip");
            return driver.Shows(file.string() + ".damaged");
        }));
        driver.KeepPicture("damaged-progress");
        ASSERT_TRUE(driver.Tap("_okButton"));
    }
    const auto name = [&] { return driver.Shows("Player 1000000001"); };
    for (int tries = 0; tries < 100 && !name(); ++tries) {
        for (const char* button : {"_btnSkip", "_okButton"})
            if (driver.Tap(button)) break;
        driver.Run(0.25);
    }
    EXPECT_TRUE(name()) << "he can begin anew";
}

}  // namespace
