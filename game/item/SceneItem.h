#pragma once

#include "engine/controls/Button.h"
#include "framework/scene/SceneController.h"
#include "game/item/ItemListViews.h"

namespace game::item {

// The tabs of the bag, each with a badge for what is new in it.
class ItemTopView : public engine::Component {
public:
    void Setup();
    void ShowTab(InventoryItemType type);

private:
    void ChangeView(InventoryItemType type);

    engine::Fields<engine::Toggle> _toggles{this, "_pageTab"};
    engine::Fields<engine::Object> _badges{this, "_pageTab{0}/Badge"};
    engine::Fields<ItemListView> _pageViews{this, "_pageView"};
};

// The player's bag. When he leaves it, nothing in it counts as new any more.
class SceneItem : public SceneController {
public:
    void OnStart() override;
    void OnEnd() override;
    void OnGameEvent(GameEventType type, int64_t param, const GameEventObject& object) override;

private:
    engine::Field<ItemTopView> _topView{this, "_topView"};
    engine::Field<engine::Button> _btnHome{this, "_btnHome"};
};

}  // namespace game::item
