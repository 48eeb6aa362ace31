/*
 * Colours an area's name by mode and reads a quest's stars from the player's packed result.
 */
#include "game/quest/QuestMode.h"

#include "data/playerdata/QuestComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"

namespace game {

engine::Color QuestMode::NameColor(bool isHard) {
    return isHard ? engine::Color::Bytes(255, 224, 90) : engine::Color::White();
}

bool QuestMode::HasStar(int32_t questId, int index) {
    const Player* player = PlayerManager::Player();
    // Each star has its own byte, and any nonzero value counts: 0x010001 holds stars 0 and 2, so
    // StarCount gives 2.
    return player && (player->QuestAttr->GetQuestAchievedResult(questId) >> (index * 8) & 0xff) != 0;
}

int QuestMode::StarCount(int32_t questId) {
    return HasStar(questId, 0) + HasStar(questId, 1) + HasStar(questId, 2);
}

}  // namespace game
