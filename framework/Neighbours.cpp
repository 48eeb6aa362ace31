#include "framework/Neighbours.h"

#include "framework/ParameterManager.h"
#include "framework/TransitionManager.h"

namespace game {

Neighbours& Neighbours::Get() {
    static Neighbours neighbours;
    return neighbours;
}

void Neighbours::ChangeToGacha() {
    if (auto* transition = TransitionManager::Instance())
        transition->ChangeScene(TransitionManager::GACHA_SCENE);
}

void Neighbours::ChangeToQuest(int32_t areaId) {
    QuestSceneParameter& parameter = ParameterManager::Instance()->EnterQuestSceneParameter;
    parameter.Reset();
    parameter.AreaId = areaId;
    if (auto* transition = TransitionManager::Instance())
        transition->ChangeScene(TransitionManager::QUEST_SCENE);
}

}  // namespace game
