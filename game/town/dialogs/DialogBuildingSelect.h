#pragma once

#include <vector>

#include "engine/controls/RecyclingList.h"
#include "game/town/dialogs/CostLines.h"
#include "game/town/dialogs/TownDialog.h"

namespace game {

// What can be built on an empty place: one kind is recommended, the others stand below it, in a list when
// there are many.
class DialogBuildingSelect : public TownDialog, public engine::Rows<ConstructOption> {
public:
    std::vector<Msg::BuildingType> ConstructList;  // the others

    // Offers only a building of that type; with UnknownBuildingType, all that can be built there.
    void Set(int32_t placeId, Msg::BuildingType type);
    void OnConstruct(Msg::BuildingType type);
    void OnConstructTutorial(int32_t type);  // called by name

    void Init() override;
    int GetNumberOfCells(engine::RecyclingList&) override { return static_cast<int>(ConstructList.size()); }

private:
    static constexpr size_t MostPlainRows = 2;

    static bool IsPossible(Msg::BuildingType type);  // the town may have one more
    bool SetScrollData();                            // false when there are few enough for plain rows
    bool SetRecommend(Msg::BuildingType type);
    void SetOther();
    void AddOption(engine::Object& parent, Msg::BuildingType type);
    void ShowPlainRows();  // in a window no higher than they need
    ConstructOption::BuildAction OnBuild();

    engine::Field<engine::Object> _windowContainer{this, "_windowContainer"},
        _inventoryObject{this, "_inventoryObject"}, _recommendObject{this, "_recommendObject"},
        _otherObject{this, "_otherObject"}, _normoreText{this, "_normoreText"};
    engine::Field<engine::RecyclingList> _scroller{this, "_scroller"};
    engine::Ref<ConstructOption> _baseCellView;
    int32_t _placeId = 0;
    Msg::BuildingType _recommendType = Msg::UnknownBuildingType;
};

}  // namespace game
