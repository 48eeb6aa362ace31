#include "game/chara/growth/LevelUpPage.h"

#include "framework/OpensLater.h"

namespace game::PageLevelUp {

PageSelectElement* PageSelectElement::Open(int32_t, bool, engine::Object*, bool) {
    OpensLater::TellPage("Chara/PageLevelUp/PageSelectElement");
    return nullptr;
}

}  // namespace game::PageLevelUp
