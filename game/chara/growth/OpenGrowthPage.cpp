/*
 * Opens the level-up or ascension page for the character whose id comes with the event, narrowed
 * from 64 to 32 bits, without a transition and as a specific jump.
 */
#include "game/chara/growth/OpenGrowthPage.h"

#include "game/chara/growth/AscensionPage.h"
#include "game/chara/growth/LevelUpPage.h"

namespace game {

void OpenGrowthPage(GameEventType type, int64_t charaDataId, engine::Object* parent) {
    const auto id = static_cast<int32_t>(charaDataId);
    if (type == GameEventType::MoveToCharaLevelUp)
        PageLevelUp::PageSelectElement::Open(id, false, parent, true);
    else if (type == GameEventType::MoveToCharaAscensionUp)
        PageAscension::PageSelectElement::Open(id, false, parent, true);
}

}  // namespace game
