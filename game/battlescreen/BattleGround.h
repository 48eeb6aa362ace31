#pragma once

#include <functional>

#include "engine/graphics/Image.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Tween.h"
#include "engine/objects/Fields.h"

namespace game {

// Where the battle takes place: a sky, and a ground that passes by as the team walks from wave to wave.
class BattleGround : public engine::Component {
public:
    using Action = std::function<void()>;

    void MoveBackgroundInit(Action done);                   // the team arrives
    void MoveForward(int32_t currWave, int32_t waveCount);  // the team leaves that wave
    // The ground collapses when a boss enters. Only one area has this animation; elsewhere `done` is
    // called at once.
    void PlayExtraBackgroundAnim(Action done);
    // Flashes in inverted colours, and keeps them from then on.
    void BackgroundInvertFlash();

    void Awake() override;

private:
    static constexpr int32_t CollapsingArea = 3;

    void SetLook(engine::Material::Look look);

    engine::Field<engine::Image> _puzzleBgSky{this, "_puzzleBgSky"};
    engine::Field<engine::Object> _movableParent{this, "_movableParent"};
    engine::Ref<engine::Object> _movableGroundObject;
    engine::Ref<engine::Animator> animator_;
};

}  // namespace game
