/*
 * Keeps what the frame behind the pages before a battle needs to redraw itself. SetData is the way
 * in: it stores the ids and the dungeon's record, and later refreshes work from these, so that a
 * timer or an event can trigger them without arguments. The record is not owned and has to outlive
 * the page.
 */
#pragma once

#include "engine/controls/Button.h"
#include "engine/graphics/Image.h"
#include "engine/graphics/Text.h"
#include "engine/objects/Fields.h"
#include "framework/scene/PageController.h"
#include "framework/widget/LocalizeText.h"

namespace game {

// A pointer is all this header needs, which keeps the dungeon tables out of whatever includes it.
struct DungeonQuestMst;

// What the pages before a battle share: the place, the quest's name and stars, the stamina, and the way back.
class PageBg : public PageBgView {
public:
    // `dungeon` is none for a normal quest.
    void SetData(int32_t areaId, int32_t questId, const DungeonQuestMst* dungeon);

    void OnGameEvent(GameEventType type, int64_t param, const GameEventObject& object) override;
    void Awake() override;

private:
    // Safe to repeat: it redraws from the stored ids and makes no second ground.
    void Refresh();
    void RefreshNormal();
    void RefreshDungeon();
    void ShowGround(const std::string& layout);
    void RefreshStamina();

    engine::Field<engine::Object> _header{this, "_header"}, _bgRect{this, "_bgRect"};
    engine::Field<engine::Object> _questEval{this, "_questEval"},
        _staminaTimerNode{this, "_staminaTimerNode"};
    engine::Field<engine::Image> _titleMidashi{this, "_titleMidashi"}, _staminaBar{this, "_staminaBar"};
    engine::Fields<engine::Image> _star{this, "Star"};
    engine::Field<LocalizeText> _questName{this, "_questName"};
    engine::Field<engine::Text> _stamina{this, "_stamina"}, _staminaTimer{this, "_staminaTimer"};
    engine::Field<engine::Button> _btnBack{this, "_btnBack"}, _btnDetail{this, "_btnDetail"};
    // Sprite paths set in the layout. They are loaded when a star or the title is drawn.
    engine::Setting<std::string> _starOn{this, "_starOn"}, _starOff{this, "_starOff"};
    engine::Setting<std::string> _titleMidashiNormal{this, "_titleMidashiNormal"};
    engine::Setting<std::string> _titleMidashiHard{this, "_titleMidashiHard"};

    int32_t _areaId = 0, _questId = 0;
    const DungeonQuestMst* _dungeon = nullptr;
};

}  // namespace game
