#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/controls/Button.h"
#include "engine/graphics/Image.h"
#include "engine/graphics/Text.h"
#include "engine/motion/Tween.h"
#include "engine/objects/Fields.h"
#include "framework/dialog/DialogBehaviour.h"
#include "game/tutorial/TutorialPuzzleSetting.h"

namespace game {

// One talk of the tutorial: somebody speaks, page by page, the screen goes dark but for one spot, and a
// finger shows what to tap there.
class DialogTutorial : public DialogBehaviour {
public:
    // The speaker stands on the left below 1, else on the right; his box stands at the height posY. The
    // finger points at an object by its path, and follows it; without one it stands at fingerPos. With
    // isFinger a tap there ends the talk, else a tap anywhere. A blank talk only waits for a tap. `action` is
    // called at the end, after this tap.
    void Set(int32_t chara, float posY, std::string targetTransform, engine::Vec2 fingerPos,
             std::vector<TalkAction> talkAction, bool isFinger, bool isBlank, Action action, float delay = 1);
    void Hide();

    void Init() override;
    void FadeIn(Action onComplete) override { onComplete(); }
    void FadeOut(Action onComplete) override { onComplete(); }
    bool Close() override { return false; }  // only the tutorial closes the talk

    // Opens the academy's research if nothing is researched there. InstallTown sets this function.
    static inline std::function<void()> OpenResearch;

private:
    engine::Routine Talk();
    void ShowPage(const TalkAction& page);
    void PlaceFinger();
    void UpdateFingerPos();
    void SetTutorialMask(int32_t type, engine::Vec2 scale, engine::Vec2 position);
    bool IsOnMap() const;

    engine::Field<engine::Object> _leftChara{this, "_leftChara"}, _rightChara{this, "_rightChara"};
    engine::Field<engine::Object> _container{this, "_container"};
    engine::Field<engine::Text> _tutorial{this, "_tutorial"};
    engine::Field<engine::Button> _actionButton{this, "_actionButton"}, _tapButton{this, "_tapButton"};
    engine::Field<engine::Image> _finger{this, "_finger"}, _tutorialMask{this, "_tutorialMask"};
    engine::Setting<std::string> _fillCenter{this, "_fillCenter"}, _fillCircle{this, "_fillCircle"};
    engine::Setting<std::string> _fingerSpr{this, "_fingerSpr"}, _arrowSpr{this, "_arrowSpr"};

    Action _action;     // called at the end of the talk
    Action _tapAction;  // what a tap anywhere does now
    std::vector<TalkAction> _talkAction;
    std::string _targetTransform;
    engine::Ref<engine::Object> _targetRect;
    engine::Vec2 _fingerPos;
    bool _isFinger = false, _isBlank = false, isPageTapped_ = false;
    float _delay = 1;  // seconds
    engine::Tween _tween;
};

// The figure of Hexa, who explains the game, here and in battles. Loads her picture, which is downloaded
// separately from the layouts of the talks.
class TutorialGuide : public engine::Component {
public:
    void Awake() override;
};

// A notice of the tutorial, with one button.
class DialogTutorialCircle : public DialogBehaviour {
public:
    Action OnOk;  // runs when the player himself has closed it

    void Init() override;
    bool Close() override { return false; }

private:
    engine::Field<engine::Button> _okButton{this, "_okButton"};
};

}  // namespace game
