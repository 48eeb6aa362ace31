#pragma once

#include <functional>
#include <vector>

#include "engine/controls/Button.h"
#include "engine/graphics/Image.h"
#include "engine/graphics/Text.h"
#include "engine/motion/Tween.h"
#include "engine/objects/Fields.h"
#include "game/tutorial/TutorialPuzzleSetting.h"

namespace game {

// The tutorial over the battle: somebody speaks, all but one spot goes dark, and a finger shows what to tap
// or how to trace. A step is pending until its last page was tapped. A step that waits for the player's path
// is pending until the next touch.
class BattleTutorial : public engine::Component {
public:
    using Action = std::function<void()>;

    void SetTutorialChara(int32_t charaFlag);  // on the left below 1, else on the right
    // `done` is called when the last page was tapped.
    void ShowTutorial(const TutorialPuzzleSetting::Command& command, Action done);
    void HideTutorial();
    bool IsTutorialEnd() const { return !_tutorialPending; }

    void ShowFingerMove(const std::vector<engine::Vec2>& points);  // in the world; a single point: a tap
    void TutorialFingerTapMove();
    void SetTutorialMask(int32_t maskType, engine::Vec2 scale, engine::Vec2 pos);
    void OnTutorialTap();

    void Start() override;
    void Update() override;

private:
    void ShowPage(size_t page);
    void PointAt(const TalkAction& page);
    void PutTapArea(engine::Vec2 place, engine::Vec2 size);
    void OnPageTapped(size_t page);

    engine::Field<engine::Image> _tutorialMask{this, "_tutorialMask"};
    engine::Field<engine::Object> _tutorialDialog{this, "_tutorialDialog"};
    engine::Field<engine::Button> _tutorialButton{this, "_tutorialButton"};
    engine::Field<engine::Object> _tutorialFinger{this, "_tutorialFinger"};
    engine::Field<engine::Text> _tutorialText{this, "_tutorialText"};

    TutorialPuzzleSetting::Command command_;  // the step that is being shown
    Action done_;
    std::function<void()> _tutorialTapAction;
    engine::Tween _tutorialFingerMove;
    bool _tutorialPending = false;
    bool waitsForTouch_ = false;  // the step ends with the next touch
};

}  // namespace game
