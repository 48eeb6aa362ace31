#pragma once

#include <optional>

#include "data/masterdata/AchievementExMstDataManager.h"
#include "engine/controls/Button.h"
#include "engine/graphics/Text.h"
#include "engine/objects/Fields.h"
#include "framework/widget/LocalizeText.h"

namespace game {

// Shows an achievement that the player could reach next, and a button that leads to the screen for it. A tap
// opens or closes the details.
class QuickAchivement : public engine::Component {
public:
    void UpdateState();
    void Jump();

    void Awake() override;

private:
    void SetIsOpen(bool isOpen);

    engine::Field<engine::Object> _detail{this, "_detail"}, _plusIcon{this, "_plusIcon"},
        _badgeBG{this, "_badgeBG"};
    // Shown while its reward can be taken.
    engine::Field<engine::Object> fxClear{this, "fxClear", engine::Optional};
    engine::Field<engine::Button> _btnOnOff{this, "_btnOnOff"}, _btnJump{this, "_btnJump"};
    engine::Field<LocalizeText> _title{this, "_title"};
    std::optional<AchievementExMstDataManager::CurrentAchievementResult> currentAchievement;
};

}  // namespace game
