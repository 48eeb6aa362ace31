#pragma once

#include "engine/graphics/Text.h"
#include "game/gacha/GachaFlowBase.h"
#include "game/gacha/NextDraw.h"

namespace game {

// All that a draw has brought, and how it goes on. In the tutorial a tap ends it.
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
