#pragma once

#include <optional>

#include "data/masterdata/AchievementExMstDataManager.h"
#include "engine/controls/Button.h"
#include "engine/graphics/Text.h"
#include "engine/objects/Fields.h"
#include "framework/widget/LocalizeText.h"

namespace game {

// What the player could achieve next. It opens and closes, and leads there.
class QuickAchivement : public engine::Component {
public:
    void UpdateState();
    void Jump();

    void Awake() override;

private:
    void SetIsOpen(bool isOpen);

    engine::Field<engine::Object> _detail{this, "_detail"}, _plusIcon{this, "_plusIcon"},
        _badgeBG{this, "_badgeBG"};
    engine::Field<engine::Object> fxClear{this, "fxClear", engine::Optional};  // its reward waits
    engine::Field<engine::Button> _btnOnOff{this, "_btnOnOff"}, _btnJump{this, "_btnJump"};
    engine::Field<LocalizeText> _title{this, "_title"};
    std::optional<AchievementExMstDataManager::CurrentAchievementResult> currentAchievement;
};

}  // namespace game
