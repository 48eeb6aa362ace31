#pragma once

#include <cstdint>

#include "framework/PageUIView.h"

namespace game::PageAscension {

// The page on which a character is graded up with rice and materials.
class PageSelectElement : public PageUIView {
public:
    // As for the level-up page.
    static PageSelectElement* Open(int32_t charaDataId, bool isUseTransition, engine::Object* parentNode,
                                   bool isSpecificJump);
};

}  // namespace game::PageAscension
