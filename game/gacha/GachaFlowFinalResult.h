#pragma once

#include "engine/graphics/Text.h"
#include "game/gacha/GachaFlowBase.h"
#include "game/gacha/NextDraw.h"

namespace game {

// The last stage: all results of a draw, and the buttons for what to do next. In the tutorial there are no
// buttons, and a tap ends the stage.
class GachaFlowFinalResult : public GachaFlowBase {
public:
    void Play(GachaDraw draw, size_t resultIndex, std::function<void()> onFin) override;

private:
    bool IsTutorial() const { return draw_.gachaEventID < 0; }
    bool IsOneGacha() const;

    engine::Routine play();
    void ShowCards();
    void ShowButtons();

    engine::Field<engine::Object> Chara1Go{this, "Chara1Go"}, Chara10Go{this, "Chara10Go"};
    engine::Field<NextDraw> Next{this, "Next"};
    engine::Field<engine::Text> TutorialTap{this, "TutorialTap"};
};

}  // namespace game
