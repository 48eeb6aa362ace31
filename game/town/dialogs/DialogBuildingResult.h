#pragma once

#include <vector>

#include "engine/controls/RecyclingList.h"
#include "game/town/dialogs/BuildingDialog.h"
#include "game/town/dialogs/ResultView.h"
#include "game/town/dialogs/TownDialog.h"

namespace Msg {
class TakeBuildingTaskResultAns;
}

namespace game {

// Takes what a building has made, and shows it. Opening the dialog sends the request.
class DialogBuildingResult : public TownDialog, public engine::Rows<ResultView> {
public:
    // Both actions are called once the results are shown, never after an error: first `onCollectAfter`, with
    // the battle item that was made, or -1, and not for research; then `onCollectAction`.
    void Set(int32_t placeId, Msg::BuildingType type, int32_t taskType, int32_t taskValue,
             TownAction onCollectAction, std::function<void(int32_t itemId)> onCollectAfter);

    int GetNumberOfCells(engine::RecyclingList&) override { return static_cast<int>(_resultList.size()); }
    float GetCellViewSize(engine::RecyclingList&, int dataIndex) override;

private:
    void SetLayout();
    engine::Routine TakeResults();
    void ShowCharas(const Msg::TakeBuildingTaskResultAns& answer);
    void ShowEquips(const Msg::TakeBuildingTaskResultAns& answer);
    int32_t ShowBattleItem(const Msg::TakeBuildingTaskResultAns& answer);  // returns the item's id
    void ShowList();
    void SetActiveOneContent(std::string_view nameId, engine::SpriteRef image, int32_t num, int32_t rarity,
                             int32_t attribute);
    void UpdateRankAcademy();
    engine::SpriteRef GetIcon() const;

    engine::Field<engine::Object> _windowContainer{this, "_windowContainer"},
        _detailBack{this, "_detailBack"}, _rectCloseButton{this, "_closeButton"},
        _rectScroller{this, "_rectScroller"}, _itemBack{this, "_itemBack"}, _content{this, "_content"};
    engine::Field<LocalizeText> _closeText{this, "_closeText"}, _titleText{this, "_titleText"},
        _message{this, "_message"}, _detail{this, "_detail"};
    engine::Field<engine::RecyclingList> _scroller{this, "_scroller"};
    engine::Field<engine::Text> _name{this, "_name"};
    engine::Field<engine::Image> _image{this, "_image"}, _elemImage{this, "_elemImage"};
    engine::Field<Rarity> _iconRarity{this, "_iconRarity"};

    int32_t _placeId = 0;
    Msg::BuildingType _type = Msg::UnknownBuildingType;
    int32_t _taskType = 0, _taskValue = 0;  // of research: its branch and rank
    TownAction _onCollectAction;
    std::function<void(int32_t)> _onCollectAfter;
    std::vector<ResultData> _resultList;
    engine::Ref<ResultView> _baseCellView;
};

}  // namespace game
