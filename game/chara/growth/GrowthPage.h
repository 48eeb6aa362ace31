#pragma once

#include <cstdint>
#include <string_view>

#include "framework/shared/InputManager.h"
#include "game/chara/PageBaseBg.h"

namespace game {

// A page on which one character grows. If the character is used up on another device meanwhile, the page
// closes by itself, and its buttons do nothing more.
class GrowthPage : public CharaPage {
public:
    int32_t CharaDataId = 0;

    engine::Routine PreCloseProcess() override;
    void Update() override;

protected:
    // Without a parent it lies under the scene's page controller. After a specific jump, which came from the
    // character's detail popup, closing it leads back there.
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
    virtual void SetIsShown(bool isShown);  // with its frame; hidden during the presentation

    InputLock inputLock_;  // from the server's consent until the presentation has ended

private:
    bool _isSpecificJump = false;
};

}  // namespace game
