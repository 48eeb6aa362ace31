#pragma once

#include "engine/graphics/Image.h"
#include "engine/graphics/Text.h"
#include "engine/objects/Fields.h"
#include "framework/dialog/ClosableDialog.h"
#include "framework/widget/LocalizeText.h"

namespace game {

// What there is to know of a quest: where it is, how its stars are won, and which materials the area has.
class DialogQuestDetail : public ClosableDialog {
public:
    void SetQuestId(int32_t areaId, int32_t questId);
    void Refresh();

    void FadeIn(Action onComplete) override;

private:
    engine::Field<engine::Image> _questBg{this, "_questBg"};
    engine::Field<LocalizeText> _questName{this, "_questName"}, _questDesc{this, "_questDesc"};
    engine::Field<engine::Object> _materials{this, "_materials"};
    engine::Fields<engine::Text> _starText{this, "_stars{0}/Text"};
    engine::Fields<engine::Image> _starImage{this, "_stars{0}/Star"};
    engine::Setting<std::string> _starOn{this, "_starOn"}, _starOff{this, "_starOff"};
    int32_t _areaId = 0, _questId = 0;
};

}  // namespace game
