#include <gmock/gmock.h>

#include "framework/LocalizeText.h"
#include "game/chara/PopupCharaDetail.h"
#include "game/chara/PopupManager.h"
#include "tests/game/chara/CharaTest.h"

using namespace game;
using testing::IsEmpty;

namespace {

class CharaDetailTest : public CharaTest {
protected:
    // The popup, once it is open.
    PopupCharaDetail* Wait(PopupCharaDetail* popup) {
        EXPECT_TRUE(driver.RunUntil([&] { return popup->State() == PopupState::Open; }));
        driver.Run(1);
        return popup;
    }
    static PopupCharaDetail* Show(int32_t id, CharaDisplayMode mode = CharaDisplayMode::Detail) {
        return PopupCharaDetail::Open(id, false, true, mode);
    }
    void Look(const std::string& name) {
        driver.KeepPicture(name);
        EXPECT_THAT(driver.CutTexts(), IsEmpty()) << name;
    }
    static CharaView* Figure() { return engine::Scenes::Find<CharaView>(); }
};

// Every kind of text and value, in every language.
TEST_F(CharaDetailTest, EverythingFits) {
    Own({{10014, 20}});
    for (int language = 0; language < Languages; ++language) {
        Speak(language);
        PopupCharaDetail* popup = Wait(Show(1));
        Look("CharaDetail-" + std::to_string(language));
        popup->Close(true);
        driver.Run(0.3);
    }
}

}  // namespace
