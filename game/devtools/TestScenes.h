#pragma once

#include <array>
#include <memory>

#include "engine/controls/Button.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Text.h"
#include "engine/objects/Fields.h"

// Small scenes in which developers try one thing each:
//
//     hexhaven --scene TestSafeArea
namespace game {

class Player;

// What the device's accelerometer says. The view turns with it, up to a limit.
class TestAccel : public engine::Component {
public:
    void Update() override;

private:
    engine::Field<engine::Camera> _camera{this, "_camera"};
    engine::Fields<engine::Text> _labels{this, "_label"};  // x, y and z
    engine::Setting<engine::Vec2> pos{this, "pos"};        // of the camera
    engine::Setting<float> limit_R{this, "limit_R", 15};   // degrees, each way
    engine::Vec3 _rotation;                                // in degrees, summed up
};

// Logs in at the servers, loses the connection and comes back. What the session tells on the way is in the
// log.
class TestPlayer : public engine::Component {
public:
    TestPlayer();
    ~TestPlayer() override;

    void Start() override;
    void Update() override;

private:
    engine::Routine Test();

    std::unique_ptr<Player> player;  // a session of its own
};

// Which part of the screen can be used, with a picture that has to fit into it.
class TestSafeArea : public engine::Component {
public:
    void Start() override;

private:
    engine::Field<engine::Text> _textRect{this, "_textRect"};
    engine::Field<engine::Object> _testBg{this, "_testBg"};
    engine::Field<engine::Button> _btnBack{this, "_btnBack"};
};

// The header and the footer over an empty scene.
class TestScene : public engine::Component {
public:
    void Start() override;
};

}  // namespace game
