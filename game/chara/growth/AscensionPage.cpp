#include "game/chara/growth/AscensionPage.h"

#include "framework/OpensLater.h"

namespace game::PageAscension {

PageSelectElement* PageSelectElement::Open(int32_t, bool, engine::Object*, bool) {
    OpensLater::TellPage("Chara/PageAscension/PageSelectElement");
    return nullptr;
}

}  // namespace game::PageAscension
