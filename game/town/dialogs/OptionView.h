#pragma once

#include <functional>

#include "engine/controls/Button.h"
#include "engine/controls/RecyclingList.h"
#include "engine/graphics/Image.h"
#include "engine/graphics/Text.h"
#include "framework/util/TimeSpan.h"
#include "framework/widget/LocalizeText.h"
#include "game/town/dialogs/TaskKind.h"

namespace game {

struct BuildingDataShadow;

// A task of a camp, a forge or a factory. The running one shows how long it still takes, and its number can
// be changed: each tap on plus or minus is one request.
class OptionView : public engine::ListCell {
public:
    enum class OptionStatus : int32_t { None = 0, Process = 1, Done = 2, Lock = 3 };

    // Set by the dialog for every row that it shows.
    std::function<void(int32_t taskId)> PointerUpCraft;
    std::function<void()> PointerUpReCraft, PointerUpSkip, PointerUpDone;

    static OptionView* Create(engine::Object* parent);  // hidden, as the template of a list
    void Set() { GetObject().SetActive(true); }
    void Refresh(int32_t placeId, Msg::BuildingType type, const OptionData& data);
    // Once a second for the running task: the time for all of it, and the pieces that aren't finished yet.
    void RefreshInfo(TimeSpan remaining, int32_t count, int32_t skipCost);
    // The tutorial shows a time and a price of its own.
    void SetTutorialTime(TimeSpan remaining, int32_t skipCost);
    void Skip();                      // shows the running task as done
    void UpdateDone(int32_t taskId);  // shows that task as done, all others as locked or idle
    void ClearView();                 // shows that no task runs
    int32_t Id() const { return optionData.Id; }

    void OnPointerUpPlus();
    void OnPointerMinus();
    void OnClickResearch();
    void Awake() override;

private:
    void SetStatus();
    void SetNone(bool isBusy);
    void SetProcess();
    void SetDone();
    void SetLock();
    void SetCount(int32_t value);  // as the server has it
    void ShowTime(TimeSpan remaining, int32_t skipCost);
    void ShowRemaining(int32_t value);

    void OnClickCraft();
    void OnClickSkip();
    void ChangeTo(int32_t value);
    engine::Routine CountChange(int32_t value);
    bool HasRoomForRefund() const;

    engine::Field<LocalizeText> _title{this, "_title"}, _description{this, "_description"},
        _craftText{this, "_craftText"};
    engine::Field<engine::Image> _image{this, "_image"};
    engine::Field<engine::Object> _lockIcon{this, "_lockIcon"}, _inventoryObject{this, "_inventoryObject"},
        _processObject{this, "_processObject"}, _lockImage{this, "_lockImage"},
        _researchButton{this, "_researchButton"};
    engine::Field<engine::Text> _inventoryText{this, "_inventoryText"}, _timeText{this, "_timeText"},
        _countText{this, "_countText"}, _craftNum{this, "_craftNum"}, _skipNum{this, "_skipNum"},
        _researchText{this, "_researchText"};
    engine::Field<engine::Button> _craftButton{this, "_craftButton"}, _skipButton{this, "_skipButton"};

    OptionData optionData;
    bool isLock = false;  // the craft and skip buttons ignore taps
    OptionStatus status = OptionStatus::None;
    int32_t placeId = 0;
    Msg::BuildingType type = Msg::UnknownBuildingType;
    int32_t count = 0, maxNum = 0;  // pieces to be made, and as many as the player could pay for
    TimeSpan tutorialLeftTime;
    int32_t tutorialSkipCost = 0;
};

}  // namespace game
