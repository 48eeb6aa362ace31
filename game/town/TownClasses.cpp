/*
 * Registers the town's component classes under text names, some with methods that can be called by
 * name, and gives the tutorial a way to open the research. AddTownClasses has to run before a
 * layout that uses one of these names is loaded. InstallTown only stores a function that looks for
 * the town when it is called, so it can run before there is a town.
 */
#include "game/town/TownClasses.h"

#include "engine/objects/Classes.h"
#include "game/town/BuildingBalloon.h"
#include "game/town/BuildingCamera.h"
#include "game/town/BuildingContent.h"
#include "game/town/BuildingItem.h"
#include "game/town/BuildingSprites.h"
#include "game/town/DayNightControl.h"
#include "game/town/ProgressPanel.h"
#include "game/town/SelectOrderPanel.h"
#include "game/town/TownPanels.h"
#include "game/town/TownScenery.h"
#include "game/town/Walker.h"
#include "game/town/dialogs/BuildingDialog.h"
#include "game/town/dialogs/CostLines.h"
#include "game/town/dialogs/DialogBuildingAlready.h"
#include "game/town/dialogs/DialogBuildingExecute.h"
#include "game/town/dialogs/DialogBuildingForge.h"
#include "game/town/dialogs/DialogBuildingInsufficient.h"
#include "game/town/dialogs/DialogBuildingItemInfo.h"
#include "game/town/dialogs/DialogBuildingLevelUp.h"
#include "game/town/dialogs/DialogBuildingMore.h"
#include "game/town/dialogs/DialogBuildingOption.h"
#include "game/town/dialogs/DialogBuildingRaid.h"
#include "game/town/dialogs/DialogBuildingResearch.h"
#include "game/town/dialogs/DialogBuildingResult.h"
#include "game/town/dialogs/DialogBuildingSelect.h"
#include "game/town/dialogs/DialogBuildingUpgrade.h"
#include "game/town/dialogs/DialogBuildingWarning.h"
#include "game/town/dialogs/ResearchTree.h"
#include "game/tutorial/DialogTutorial.h"

using engine::Classes;

namespace game {

void AddTownClasses() {
    // The string, not the C++ name, is what a layout refers to. When a class is renamed the string
    // has to stay, or the layouts that use it no longer find their component.
    Classes::Add<BuildingCamera>("BuildingCamera");
    Classes::Add<BuildingCloud>("BuildingCloud");
    Classes::Add<BuildingDialog>("BuildingDialog");
    Classes::Add<BuildingItem>("BuildingItem");
    Classes::Add<BuildingSky>("BuildingSky");
    Classes::Add<BuildingUICamera>("BuildingUICamera");
    Classes::Add<DayNightControl>("DayNightControl");
    Classes::Add<Walker>("Walker");
    Classes::Add<WalkerController>("WalkerController");
    // The tutorial calls these methods by their names.
    Classes::Add<BuildingManager>("BuildingManager")
        .Method("ShowSelectConstructTutorial", &BuildingManager::ShowSelectConstructTutorial)
        .Method("SkipGridTutorial", &BuildingManager::SkipGridTutorial)
        .Method("ShowBallon", &BuildingManager::ShowBallon)
        .Method("MoveItemToStorageTutorial", &BuildingManager::MoveItemToStorageTutorial)
        .Method("SkipUpgradeGridTutorial", &BuildingManager::SkipUpgradeGridTutorial)
        .Method("CollectionItemTutorial", &BuildingManager::CollectionItemTutorial);

    // Type and string are given separately and nothing compares them, so a copied line needs both
    // changed. A new kind of sprite needs a line of its own here before a layout can name it.
    Classes::Add<AcademySprite>("AcademySprite");
    Classes::Add<ArenaSprite>("ArenaSprite");
    Classes::Add<BuildingSprite>("BuildingSprite");
    Classes::Add<StrongholdSprite>("StrongholdSprite");
    Classes::Add<UnderConstructSprite>("UnderConstructSprite");
    Classes::Add<WastelandAcademySprite>("WastelandAcademySprite");
    Classes::Add<WastelandArenaSprite>("WastelandArenaSprite");
    Classes::Add<WastelandSprite>("WastelandSprite");

    Classes::Add<BuildingBalloon>("BuildingBalloon");
    Classes::Add<BuildingContent>("BuildingContent");
    Classes::Add<BuildingFront>("BuildingFront");
    Classes::Add<BuildingGrid>("BuildingGrid");
    Classes::Add<BuildingInfo>("BuildingInfo");
    Classes::Add<BuildingMessagePanel>("BuildingMessagePanel");
    // This panel binds no taps in code; its two answers are reached through these names.
    Classes::Add<InitializePanel>("InitializePanel")
        .Method("OnOk", &InitializePanel::OnOk)
        .Method("OnNo", &InitializePanel::OnNo);
    Classes::Add<ProductionPanel>("ProductionPanel");
    Classes::Add<ProgressPanel>("ProgressPanel");
    Classes::Add<ResourceImage>("ResourceImage");
    // The four ordinary buttons are bound in the panel's Awake, so only the tutorial's way in
    // needs a name here.
    Classes::Add<SelectOrderPanel>("SelectOrderPanel")
        .Method("OnClickTrainTutorial", &SelectOrderPanel::OnClickTrainTutorial);

    // The second type argument ties a class to engine::ListCell as well. Four classes in this
    // group have it, and it has to be kept when a line is moved or copied; parts such as
    // NeededMaterial are registered by their own type alone.
    Classes::Add<ConstructOption, engine::ListCell>("ConstructOption");
    Classes::Add<InventoryResource>("InventoryResource");
    Classes::Add<NeededMaterial>("NeededMaterial");
    Classes::Add<NeededResource>("NeededResource");
    // The strings copy the spelling of the methods exactly, though the plus and minus names are
    // not formed alike. Making them uniform here would break callers that use the present names.
    Classes::Add<OptionView, engine::ListCell>("OptionView")
        .Method("OnPointerUpPlus", &OptionView::OnPointerUpPlus)
        .Method("OnPointerMinus", &OptionView::OnPointerMinus)
        .Method("OnClickResearch", &OptionView::OnClickResearch);
    Classes::Add<RaidResult, engine::ListCell>("RaidResult");
    Classes::Add<ResearchNode>("ResearchNode");
    Classes::Add<ResearchTree>("ResearchTree");
    Classes::Add<ResultView, engine::ListCell>("ResultView");

    Classes::Add<DialogBuildingAlready>("DialogBuildingAlready");
    Classes::Add<DialogBuildingExecute>("DialogBuildingExecute")
        .Method("OnClickButton", &DialogBuildingExecute::OnClickButton);
    // The same method name as in the dialog above does not clash, because each is added to the
    // entry of its own class.
    Classes::Add<DialogBuildingForge>("DialogBuildingForge")
        .Method("OnClickButton", &DialogBuildingForge::OnClickButton);
    Classes::Add<DialogBuildingInsufficient>("DialogBuildingInsufficient");
    Classes::Add<DialogBuildingItemInfo>("DialogBuildingItemInfo");
    Classes::Add<DialogBuildingLevelUp>("DialogBuildingLevelUp");
    Classes::Add<DialogBuildingMore>("DialogBuildingMore");
    // The compiler checks the member pointers but not the strings: a misspelled name still builds,
    // and is noticed only when something calls the method by its name.
    Classes::Add<DialogBuildingOption>("DialogBuildingOption")
        .Method("OnCraftActionTutorial", &DialogBuildingOption::OnCraftActionTutorial)
        .Method("OnSkipTutorial", &DialogBuildingOption::OnSkipTutorial);
    Classes::Add<DialogBuildingRaid>("DialogBuildingRaid");
    Classes::Add<DialogBuildingResearch>("DialogBuildingResearch");
    Classes::Add<DialogBuildingResult>("DialogBuildingResult");
    Classes::Add<DialogBuildingSelect>("DialogBuildingSelect")
        .Method("OnConstructTutorial", &DialogBuildingSelect::OnConstructTutorial);
    Classes::Add<DialogBuildingUpgrade>("DialogBuildingUpgrade")
        .Method("OnClickUpgradeTutorial", &DialogBuildingUpgrade::OnClickUpgradeTutorial);
    Classes::Add<DialogBuildingWarning>("DialogBuildingWarning");
}

// The stored function captures nothing, so it stays valid when a town is destroyed, and installing
// it again merely replaces it with the same one.
void InstallTown() {
    DialogTutorial::OpenResearch = [] {
        // Looked up anew at each call, since towns come and go while the function stays. Without a
        // town or an academy the call does nothing.
        auto* town = BuildingManager::Instance();
        const BuildingGrid* academy = town ? town->GetBuildingGridFromType(Msg::Academy) : nullptr;
        // The same test by which SelectOrderPanel recognises research: with any end time other
        // than zero nothing opens, even if that time has passed.
        if (academy && academy->TaskEndTime() == 0)
            town->ShowResearch(academy->PlaceId, academy->Level(), {});
    };
}

}  // namespace game
