#pragma once

#include "engine/Button.h"
#include "engine/Image.h"
#include "engine/Text.h"
#include "game/gacha/GachaFlowBase.h"

namespace game {

// All that a draw has brought, and how it goes on: the same again, back to the list, or, where the result can
// be drawn anew, that or keeping it. In the tutorial a tap ends it.
class GachaFlowFinalResult : public GachaFlowBase {
public:
    void Init(GachaListView& gachaListView, GachaFlowController& controller) override;
    void Play(GachaDraw draw, size_t resultIndex, std::function<void()> onFin) override;

private:
    bool IsTutorial() const { return draw_.gachaEventID < 0; }
    bool IsOneGacha() const;
    bool IsRedraw() const { return GachaUtility::IsRedrawGacha(draw_.gachaMst); }
    // Of the same draw once more.
    GachaCostType GetGachaCostType(int32_t count) const;
    int32_t EventOfResult() const;

    engine::Routine play();
    void ShowCards();
    void ShowButtons();
    void UpdateButtonUI(engine::Object& group, int32_t count);

    void OnGacha(int32_t count);
    void OnReturn();
    void OnKeep();
    void OnRedraw();

    engine::Field<engine::Object> Btn1Go{this, "Btn1Go"}, Btn10Go{this, "Btn10Go"},
        BtnRedraw{this, "BtnRedraw"}, Chara1Go{this, "Chara1Go"}, Chara10Go{this, "Chara10Go"};
    engine::Field<engine::Button> BtnReturn{this, "BtnReturn"};
    engine::Field<engine::Text> TutorialTap{this, "TutorialTap"};
};

}  // namespace game
