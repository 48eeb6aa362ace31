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

// Shows the values of the device's accelerometer, and turns the view with them, up to a limit.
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

// Logs in, closes the connection and reconnects. The events of the session are written to the log.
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

// Shows the safe area of the screen as numbers, and with a picture that has to fit into it.
class TestSafeArea : public engine::Component {
public:
    void Start() override;

private:
    engine::Field<engine::Text> _textRect{this, "_textRect"};
    engine::Field<engine::Object> _testBg{this, "_testBg"};
    engine::Field<engine::Button> _btnBack{this, "_btnBack"};
};

// Shows the header and the footer over an empty scene.
class TestScene : public engine::Component {
public:
    void Start() override;
};

}  // namespace game
