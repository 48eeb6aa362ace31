/*
 * Registers the component classes of the bag, the present box, the missions and the achievements,
 * each under a string name. AddItemClasses has to run before a layout that uses one of these names
 * is loaded.
 */
#include "game/item/ItemClasses.h"

#include "engine/objects/Classes.h"
#include "game/item/Achievements.h"
#include "game/item/DailyMission.h"
#include "game/item/DialogGeneralItemGetInfo.h"
#include "game/item/GiftBoxDialogs.h"
#include "game/item/ItemUseDialogs.h"
#include "game/item/PresentBox.h"
#include "game/item/SceneItem.h"

using engine::Classes;

namespace game {

void AddItemClasses() {
    // Method adds a member function under a name of its own, beside the class. EquipView does the
    // same for OnToggleEvent.
    Classes::Add<DialogItemUseStamina>("DialogItemUseStamina")
        .Method("SetItemMstID", &DialogItemUseStamina::SetItemMstID);
    Classes::Add<DialogItemUseBooster>("DialogItemUseBooster");
    Classes::Add<DialogGeneralItemGetInfo>("DialogGeneralItemGetInfo");

    // The second template argument names the base class: SceneController for the scenes,
    // engine::ListCell for the rows of lists.
    Classes::Add<item::SceneItem, SceneController>("SceneItem");
    Classes::Add<item::ItemTopView>("ItemTopView");
    Classes::Add<item::BattleItemView>("BattleItemView");
    Classes::Add<item::EquipView>("EquipView").Method("OnToggleEvent", &item::EquipView::OnToggleEvent);
    Classes::Add<item::MaterialView>("MaterialView");
    Classes::Add<item::GeneralItemView>("GeneralItemView");
    Classes::Add<item::ItemIconListView, engine::ListCell>("ItemIconListView");
    // The three bag icons are registered under names that differ from their C++ classes. The
    // string is what counts for a layout, so renaming a class must leave it alone.
    Classes::Add<item::ItemIconView>("BagItemIcon");
    Classes::Add<item::GeneralItemIconView>("BagGeneralItemIcon");
    Classes::Add<item::EquipIconView>("BagEquipIcon");

    Classes::Add<item::ScenePresentBox, SceneController>("ScenePresentBox");
    Classes::Add<item::PresentBoxTopView>("PresentBoxTopView");
    Classes::Add<item::PresentItemView, engine::ListCell>("PresentItemView");
    Classes::Add<item::PresentIcon>("PresentIcon");
    Classes::Add<item::RecieveItemView>("RecieveItemView");
    Classes::Add<item::DialogGiftBoxDetail>("DialogGiftBoxDetail");
    Classes::Add<item::DialogGiftBoxRecieve>("DialogGiftBoxRecieve");

    Classes::Add<item::SceneDailyMission, SceneController>("SceneDailyMission");
    Classes::Add<item::DailyMissionListView, engine::ListCell>("DailyMissionListView");
    Classes::Add<item::SceneAchievement, SceneController>("SceneAchievement");
    Classes::Add<item::AchievementTopView>("AchievementTopView");
    Classes::Add<item::AchievementListView, engine::ListCell>("AchievementListView");
    Classes::Add<item::DialogAchievementDetail>("DialogAchievementDetail");
}

}  // namespace game
