#pragma once

#include "engine/controls/Button.h"
#include "game/gacha/GachaFlowBase.h"

namespace game {

// Presents the results of a draw in stages: the guide calls a door, the door opens, each hero steps out of
// it, and at last all of them stand side by side with the buttons for what to do next. The skip button leads
// to that last stage at once.
class GachaFlowController : public engine::Component {
public:
    enum class gachaFlowType { DOOR_IN, DOOR_OPEN, CHARA_NORMAL, CHARA_LV4, CHARA_LV5, FINAL_RESULT };

    // `onFin` is called when the player returns from the last stage. With `isSkip` only that stage is shown.
    void StartGacha(int32_t gachaEventID, GachaResults resultList, std::function<void()> onFin, bool isSkip);
    // For a result that the player can still keep, though its offer has ended.
    void StartGachaByMstID(int32_t gachaMstID, GachaResults resultList, std::function<void()> onFin,
                           bool isSkip);
    void StartTutorialGacha(int32_t gachaEventID, GachaResults resultList, std::function<void()> onFin);
    void OnGachaFin(int32_t gachaEventID);

    void Start() override;

private:
    void Begin(GachaDraw draw, std::function<void()> onFin, bool isSkip);
    engine::Routine Reveal();
    engine::Routine ShowResult(size_t index);
    // Ends when the stage has ended. The stage stays visible until Clear.
    engine::Routine PlayStage(gachaFlowType type, size_t resultIndex);
    bool IsSkipped() const { return !skipBtn->GetObject().IsActiveSelf(); }
    void Clear();
    GachaListView& List() const;

    // A tap hides the button; while it is hidden, the rest is skipped.
    engine::Field<engine::Button> skipBtn{this, "skipBtn"};
    engine::Field<engine::Object> gachaFlowParent{this, "gachaFlowParent"};
    GachaDraw draw_;
    engine::RoutineRef process_;
    std::function<void()> onFin_;
};

}  // namespace game
