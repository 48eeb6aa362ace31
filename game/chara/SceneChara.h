#pragma once

#include "engine/objects/Fields.h"
#include "framework/scene/SceneController.h"

namespace game {

class EnhanceCharacterPlayController;

// The scene of the player's characters. It begins with their list; from there, and from a character's detail
// popup, the way leads to level-ups, ascensions and decks.
class SceneChara : public SceneController {
public:
    // Where the level-up page shows the character's figure.
    engine::Object* ModelNodeLevelup() const { return _modelNodeLevelup.Get(); }
    // Lets the tutorial's next talk wait until the presentation of the level-up is over.
    void OnLevelUpFinished();
    engine::Ref<EnhanceCharacterPlayController> AnimaController;  // of the tutorial's level-up

    void OnStart() override;
    void OnEnd() override;
    void OnGameEvent(GameEventType type, int64_t param, const GameEventObject& object) override;

private:
    engine::Field<engine::Object> _modelNodeLevelup{this, "_modelNodeLevelup"};
};

}  // namespace game
