#pragma once

#include <functional>

#include "engine/controls/Button.h"
#include "engine/graphics/Image.h"
#include "engine/graphics/Text.h"
#include "engine/objects/Fields.h"
#include "framework/widget/LocalizeText.h"
#include "game/town/BuildingGrid.h"

namespace game {

// The menu below a building that was tapped. Its buttons lead to the building's own action, to the upgrade
// (or to the skipping of running work, for gems), and to more information. It isn't updated while it is open.
class SelectOrderPanel : public engine::Component {
public:
    engine::Ref<BuildingGrid> BaseGrid;
    std::function<void(int32_t placeId, int32_t level, TownAction onCollect)> CollectAction;
    std::function<void(int32_t placeId, Msg::BuildingType type)> UpgradeAction;
    std::function<void(int32_t placeId, Msg::BuildingType type, int32_t level)> MoreAction;

    void OnClickEquip();
    void OnClickCollect();
    void OnClickUpgrade();
    void OnClickMore();
    void OnClickTrainTutorial();

    void Awake() override;
    void Start() override;
    void OnDestroy() override;

private:
    void ShowTypeAction();
    void ArrangeButtons();
    void ShowSkip(int32_t cost);
    void Close() { GetObject().Destroy(); }

    engine::Field<engine::Object> _namePanel{this, "_namePanel"};
    engine::Field<LocalizeText> _nameText{this, "_nameText"}, _collectLabel{this, "_collectLabel"},
        _updateLabel{this, "_updateLabel"};
    engine::Field<engine::Text> _levelText{this, "_levelText"}, _skipCostText{this, "_skipCostText"};
    engine::Field<engine::Button> equipButton{this, "equipButton"}, collectButton{this, "collectButton"},
        updateButton{this, "updateButton"}, moreButton{this, "moreButton"};
    engine::Field<engine::Image> _updateImage{this, "_updateImage"};
};

}  // namespace game
