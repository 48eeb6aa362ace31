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
    // Returns false when the subtitles can't be read. Then the film isn't played.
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
    // Makes the box high enough for all lines of the scene together.
    void FitBox(const SceneData& scene);
    void ShowBox(bool isShown, bool isSlow);

    engine::Field<engine::FilmPlayer> _player{this, "_player"};
    engine::Field<engine::Button> _btnSkip{this, "_btnSkip"};
    engine::Field<engine::Object> _messageRoot{this, "_messageRoot"};
    engine::Field<engine::Text> _messageLine{this, "_messageLine"};

    std::vector<SceneData> scenes_;  // in the player's language; empty: the film has no subtitles
    size_t _currentSceneIndex = 0;
    bool _isDispMessage = false;
    engine::Tween _fadeTween;
    double _currMatchTime = -1;  // seconds since the film's first frame
};

}  // namespace game
