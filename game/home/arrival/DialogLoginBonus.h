#pragma once

#include "framework/dialog/DialogBehaviour.h"
#include "game/home/arrival/LoginBonusBoard.h"

namespace game {

// Takes the login bonuses of the day, shows them one after another, and then closes itself.
class DialogLoginBonus : public DialogBehaviour {
public:
    void SetIsVisible(bool isVisible);  // the board that is being shown

    void Init() override;
    void FadeIn(Action onComplete) override;
    bool Close() override { return false; }  // not by the back key

private:
    engine::Routine StartProcess();
    engine::Routine ShowEvent(int32_t eventId, int32_t day);

    engine::Field<engine::Object> _root{this, "Root"};
    engine::Field<LoginBonusDaily> _daily{this, "_daily"};
    engine::Ref<LoginBonusEvent> _event;
};

}  // namespace game
