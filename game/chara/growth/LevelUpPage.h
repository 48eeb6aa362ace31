#pragma once

#include <cstdint>

#include "framework/PageUIView.h"

namespace game::PageLevelUp {

// The page on which a character grows by others that are fed to it.
class PageSelectElement : public PageUIView {
public:
    // Without a parent it lies under the scene's page controller. After a specific jump, which came from the
    // character's detail popup, closing it leads back there. None when there is no such page.
    static PageSelectElement* Open(int32_t charaDataId, bool isUseTransition, engine::Object* parentNode,
                                   bool isSpecificJump);
};

}  // namespace game::PageLevelUp
