#pragma once

#include "engine/controls/Button.h"
#include "game/gacha/GachaFlowBase.h"

namespace game {

// Shows a draw: the guide lets the door come, the door opens, everybody drawn steps out alone, and at last
// all of them stand side by side. There the player decides how it goes on. Skipping leads to that end at
// once.
class GachaFlowController : public engine::Component {
public:
    enum class gachaFlowType { DOOR_IN, DOOR_OPEN, CHARA_NORMAL, CHARA_LV4, CHARA_LV5, FINAL_RESULT };

    // `onFin` comes when the player has seen it all.
    void StartGacha(int32_t gachaEventID, GachaResults resultList, std::function<void()> onFin, bool isSkip);
    // A result that still waits for the player's decision, while its offer has ended.
    void StartGachaByMstID(int32_t gachaMstID, GachaResults resultList, std::function<void()> onFin,
                           bool isSkip);
    void StartTutorialGacha(int32_t gachaEventID, GachaResults resultList, std::function<void()> onFin);
    void OnGachaFin(int32_t gachaEventID);

    void Start() override;

private:
    void Begin(GachaDraw draw, std::function<void()> onFin, bool isSkip);
    engine::Routine Reveal();
    engine::Routine ShowResult(size_t index);
    // Ends when the stage has ended. The stage's object stays.
    engine::Routine PlayStage(gachaFlowType type, size_t resultIndex);
    bool IsSkipped() const { return !skipBtn->GetObject().IsActiveSelf(); }
    void Clear();
    GachaListView& List() const;

    engine::Field<engine::Button> skipBtn{this, "skipBtn"};  // while hidden, the draw counts as skipped
    engine::Field<engine::Object> gachaFlowParent{this, "gachaFlowParent"};
    GachaDraw draw_;
    engine::RoutineRef process_;
    std::function<void()> onFin_;
};

}  // namespace game
