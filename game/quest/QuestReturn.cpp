/*
 * Turns the parameters of the battle just played into those of the next quest scene, then leaves
 * for the map or the dungeons.
 */
#include "game/quest/QuestReturn.h"

#include "data/masterdata/QuestMstDataManager.h"
#include "data/playerdata/QuestComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "framework/scene/TransitionManager.h"
#include "framework/shared/ParameterManager.h"
#include "game/battle/BattleResults.h"

namespace game {

void QuestReturn::SetQuestScene() {
    const PuzzleParameter& battle = ParameterManager::Instance()->EnterPuzzleParameter;
    auto& scene = ParameterManager::Instance()->EnterQuestSceneParameter;
    // Clears what an earlier visit left. For a dungeon only Dungeon is then filled in.
    scene.Reset();
    scene.Dungeon = battle.Dungeon;
    if (battle.IsDungeon()) return;
    const Player* player = PlayerManager::Player();
    scene.AreaId = battle.IsCleared || !player ? battle.AreaId : player->QuestAttr->CurrentQuestArea();
    // An area without master data can't be shown, so the map falls back to the area of the battle.
    if (!QuestMstDataManager::Instance()->GetNormalAreaMst(scene.AreaId)) scene.AreaId = battle.AreaId;
}

void QuestReturn::Leave() {
    const bool isDungeon = ParameterManager::Instance()->EnterPuzzleParameter.IsDungeon();
    SetQuestScene();
    BattleResults::LeaveFor(isDungeon ? TransitionManager::EVENT_DUNGEON_SCENE
                                      : TransitionManager::QUEST_SCENE);
}

}  // namespace game
