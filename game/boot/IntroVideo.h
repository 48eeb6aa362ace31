#pragma once

#include "engine/controls/Button.h"
#include "engine/graphics/Canvas.h"
#include "engine/graphics/Text.h"
#include "engine/motion/Film.h"
#include "engine/motion/Tween.h"
#include "engine/objects/Fields.h"
#include "game/boot/OpeningText.h"

namespace game {

// The opening film with its subtitles in the player's language, and a button to skip it.
class IntroVideo : public engine::Component {
public:
    // False when it can't start.
    bool Play();
    void End();
    bool IsPlaying() const { return _player->IsPlaying(); }
    bool IsPrepared() const { return _player->IsPrepared(); }

    void Awake() override;
    void Update() override;

private:
    using SceneData = OpeningText::SceneData;

    engine::Routine PlayProcess();
    void ShowLines(const SceneData& scene, float time);
    // The box is as large as all the scene's lines together need.
    void FitBox(const SceneData& scene);
    void ShowBox(bool isShown, bool isSlow);

    engine::Field<engine::FilmPlayer> _player{this, "_player"};
    engine::Field<engine::Button> _btnSkip{this, "_btnSkip"};
    engine::Field<engine::Object> _messageRoot{this, "_messageRoot"};
    engine::Field<engine::Text> _messageLine{this, "_messageLine"};

    std::vector<SceneData> scenes_;  // of the player's language; without them it plays without words
    size_t _currentSceneIndex = 0;
    bool _isDispMessage = false;
    engine::Tween _fadeTween;
    double _currMatchTime = -1;  // seconds since the first frame in which it played
};

}  // namespace game
