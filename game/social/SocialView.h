#pragma once

#include <optional>

#include "engine/controls/Button.h"
#include "engine/motion/Animator.h"
#include "engine/objects/Fields.h"
#include "engine/sound/Sound.h"
#include "framework/shared/ParameterManager.h"
#include "framework/util/GameEvent.h"

namespace game {

// One of the two halves of the scene "Social", which take turns on the screen.
class SocialView : public engine::Component {
public:
    using Category = SocialSceneParameter::TopCategory;

    // Sets the view up when it is first shown, and returns true; false from then on.
    bool Setup(std::optional<Category> category);
    virtual void Refresh(bool isForceUpdate) = 0;
    virtual void OnGameEvent(GameEventType type, int64_t param, const GameEventObject& object) = 0;

    void SetIsVisible(bool isVisible);
    bool IsMoving() const;  // whether it slides in or out
    // The half that the scene began with has buttons for home and for the other half. The other half only has
    // a back button.
    void SetFooter(bool isInitView);

protected:
    // `otherView` is the name of the button that leads to the other half. The sounds are those of the home
    // button and of that button.
    SocialView(const char* otherView, engine::SoundId homeSound, engine::SoundId otherSound)
        : _btnOther(this, otherView), homeSound_(homeSound), otherSound_(otherSound) {}
    virtual void OnSetup(std::optional<Category> category) = 0;

private:
    void BindFooter();

    engine::Field<engine::Animator> _topAnim{this, "_topAnim"};
    engine::Field<engine::Button> _btnHome{this, "_btnHome"}, _btnBack{this, "_btnBack"}, _btnOther;
    engine::SoundId homeSound_, otherSound_;
    bool _isSetup = false;
};

}  // namespace game
