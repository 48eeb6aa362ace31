#pragma once

#include <cstdint>
#include <optional>

#include "framework/scene/SceneController.h"

namespace game {

// The town's scene, as far as it isn't about buildings: shows the overlay (HomeMenu), plays the greeting of a
// hero, and asks at the back key whether the player wants to quit.
class SceneBuilding : public SceneController {
public:
    // The building to which the camera moves when the town opens next.
    static inline std::optional<int32_t> FocusBuildingType;

    void OnAwake() override;
    void OnGameEvent(GameEventType type, int64_t param, const GameEventObject& object) override;

private:
    static void playVoiceWhenEnterSceneBuilding();
    static void StartProcess();
    static void AskToQuit();
};

}  // namespace game
