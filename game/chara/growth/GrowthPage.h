#pragma once

#include <cstdint>
#include <string_view>

#include "framework/shared/InputManager.h"
#include "game/chara/PageBaseBg.h"

namespace game {

// Base of the level-up page and the ascension page of a character. If the player uses up the character on
// another device, the page closes by itself, and its buttons do nothing more.
class GrowthPage : public CharaPage {
public:
    int32_t CharaDataId = 0;

    engine::Routine PreCloseProcess() override;
    void Update() override;

protected:
    // Without a parent the page lies below the scene's page controller. `isSpecificJump`: the player came
    // from the character's detail popup, which opens again when the page closes.
    template <class Page>
    static Page* OpenPage(std::string_view layout, int32_t charaDataId, bool isUseTransition,
                          engine::Object* parentNode, bool isSpecificJump) {
        auto* page = Create<Page>(layout, parentNode);
        if (!page) return nullptr;
        page->CharaDataId = charaDataId;
        page->IsUseTransition = isUseTransition;
        page->_isSpecificJump = isSpecificJump;
        return page;
    }

    bool IsCharaThere() const;
    static int32_t Rice();                  // how much the player has
    virtual void SetIsShown(bool isShown);  // with its background; hidden during the presentation

    InputLock inputLock_;  // held from the server's answer until the presentation has ended

private:
    bool _isSpecificJump = false;
};

}  // namespace game
