#pragma once

#include <functional>

#include "engine/controls/Button.h"
#include "engine/graphics/Text.h"
#include "engine/objects/Fields.h"
#include "framework/dialog/DialogBehaviour.h"
#include "game/battle/ClearData.h"

namespace Msg {
class QuickFinishQuestBattleAns;
}

namespace game {

// Finishes a quest that the player has mastered without playing it, once or several times, for skip tickets
// and stamina. The clear dialog then shows what it has brought.
class DialogSkipQuest : public DialogBehaviour {
public:
    // Tells whether to go on: 1, or 0 when the player would rather make room for new characters first.
    using CharaFullCheck = std::function<void(std::function<void(int32_t answer)>)>;

    // `maxNum` tickets; `vipId` is the character on the clear dialog, by master id.
    void Set(int32_t maxNum, int32_t questId, int32_t areaId, int32_t vipId, CharaFullCheck action);
    void SkipQuest();

    void Init() override;
    bool Close() override { return false; }  // only its own buttons close it

private:
    void ChangeNum(int32_t by);
    engine::Routine SkipQuestRoutine();
    PuzzleClearData GetQuestDrop(const Msg::QuickFinishQuestBattleAns& answer) const;

    engine::Field<engine::Button> _okButton{this, "_okButton"}, _noButton{this, "_noButton"};
    engine::Field<engine::Button> _plusButton{this, "_plusButton"}, _minusButton{this, "_minusButton"};
    engine::Field<engine::Text> _numTicket{this, "_numTicket"}, _numStamina{this, "_numStamina"};
    engine::Field<engine::Text> _hasTicket{this, "_hasTicket"};

    int32_t _useNum = 1, _maxTicket = 1;
    int32_t _questId = 0, _areaId = 0, _vipId = 0;
    int32_t _prevLevel = 0;   // of the player
    int32_t _staminaReq = 0;  // for each time
    CharaFullCheck _charaFullCheck;
};

}  // namespace game
