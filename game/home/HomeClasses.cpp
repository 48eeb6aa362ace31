/*
 * Connects the home overlay to the rest of the game. AddHomeClasses() registers component types
 * under names, and InstallHome() fills two shared tables of functions, HomeOverlay and GameHooks,
 * so that lower layers can reach the overlay without including its headers. The functions that
 * need the menu ask HomeMenu::Instance() anew on each call, so they can be installed before the
 * overlay exists; until then they do nothing or return nullptr.
 */
#include "game/home/HomeClasses.h"

#include "engine/objects/Classes.h"
#include "framework/scene/TransitionManager.h"
#include "framework/shared/GameHooks.h"
#include "framework/shared/HomeOverlay.h"
#include "game/home/HomeMenu.h"
#include "game/home/SceneBuilding.h"
#include "game/home/arrival/DialogLoginBonus.h"
#include "game/home/arrival/EventPopupManager.h"
#include "game/home/arrival/ReviewDialogs.h"
#include "game/home/arrival/ReviewSystem.h"
#include "game/home/tutorial/TutorialSteps.h"
#include "game/town/BuildingManager.h"

using engine::Classes;

namespace game {

namespace {

// Turns an abstract target into the layout object that stands for it, taken from the header, the
// footer or the chat box. The objects stay the property of the overlay.
engine::Object* FindTarget(const HomeMenu& menu, HomeOverlay::Target target) {
    switch (target) {
        case HomeOverlay::Target::Rice:
            return menu.HeaderView().FoodIconPos();
        case HomeOverlay::Target::Iron:
            return menu.HeaderView().IronIconPos();
        case HomeOverlay::Target::Footer:
            return &menu.FooterView().GetObject();
        case HomeOverlay::Target::ChatLines:
            return &menu.ChatLines();
        case HomeOverlay::Target::Elixir:
            return menu.HeaderView().ElixirIconPos();
        // Any target without a case of its own ends at the footer's heroes icon. Because of this
        // default, a new enum value that was forgotten here gives no compiler warning and simply
        // leads there.
        default:
            return menu.FooterView().HeroesIconPos();
    }
}

// Leaves the header as the only visible part. The order matters: hiding everything comes first,
// then SetVisible() shows the header with all its parts on, and only after that can the money and
// lower parts be switched off. With withStores false, the upper values remain.
void ShowHeader(bool withStores) {
    HomeMenu* menu = HomeMenu::Instance();
    if (!menu) return;
    menu->SetVisible(HomeMenu::Display::All, false);
    menu->SetVisible(HomeMenu::Display::Header, true);
    menu->HeaderView().SetIsVisibleMoneyParam(withStores);
    menu->HeaderView().SetIsVisibleLowerParams(withStores);
}

// Shows a building in the town: at once, or when the town opens next.
void FocusBuilding(int32_t type) {
    if (auto* town = BuildingManager::Instance()) return town->Focus(static_cast<Msg::BuildingType>(type));
    SceneBuilding::FocusBuildingType = type;
}

}  // namespace

// The strings are the names by which layouts refer to these types, so a changed string has to be
// changed in the layouts too.
void AddHomeClasses() {
    Classes::Add<HomeMenu>("HomeMenu");
    Classes::Add<HeaderView>("HeaderView");
    Classes::Add<FooterView>("FooterView");
    Classes::Add<ChatPreview>("ChatPreview");
    Classes::Add<QuickAchivement>("QuickAchivement");
    Classes::Add<SceneBuilding, SceneController>("SceneBuilding");
    Classes::Add<EventPopupManager>("EventPopupManager");
    Classes::Add<DialogLoginBonus>("DialogLoginBonus");
    Classes::Add<LoginBonusDaily>("LoginBonusDaily");
    Classes::Add<LoginBonusEvent>("LoginBonusEvent");
    Classes::Add<LoginBonusIconListView>("LoginBonusIconListView");
    Classes::Add<LoginBonusIconView>("LoginBonusIconView");
    Classes::Add<DialogReviewHaveFun>("DialogReviewHaveFun");
    Classes::Add<DialogReviewFeedback>("DialogReviewFeedback");
    Classes::Add<DialogReviewToStore>("DialogReviewToStore");
}

void InstallHome() {
    HomeOverlay& overlay = HomeOverlay::Get();
    // Callers get nullptr while there is no overlay, so they have to check the result before
    // flying anything to it.
    overlay.Find = [](HomeOverlay::Target target) -> engine::Object* {
        const HomeMenu* menu = HomeMenu::Instance();
        return menu ? FindTarget(*menu, target) : nullptr;
    };
    // The layer is the parent of the menu's own object, so whatever is put there becomes a sibling
    // of the overlay and isn't hidden along with its parts.
    overlay.Layer = []() -> engine::Object* {
        const HomeMenu* menu = HomeMenu::Instance();
        return menu ? menu->GetObject().Parent() : nullptr;
    };
    overlay.RefreshHeader = [] {
        if (const HomeMenu* menu = HomeMenu::Instance()) menu->HeaderView().Refresh();
    };
    overlay.RefreshFooter = [] {
        if (const HomeMenu* menu = HomeMenu::Instance()) menu->FooterView().Refresh();
    };
    overlay.ShowHeader = ShowHeader;
    // Touches only the buttons between the bars; header and footer keep their state. ShowHomeMenu
    // below switches all three.
    overlay.ShowNavigation = [](bool isVisible) {
        if (HomeMenu* menu = HomeMenu::Instance()) menu->SetVisible(HomeMenu::Display::HomeMenu, isVisible);
    };

    GameHooks& hooks = GameHooks::Get();
    hooks.ShowHomeMenu = [](bool isVisible) {
        if (HomeMenu* menu = HomeMenu::Instance()) menu->SetVisible(HomeMenu::Display::All, isVisible);
    };
    hooks.GotoGacha = [] {
        if (const HomeMenu* menu = HomeMenu::Instance()) menu->FooterView().OnGachaBtn();
    };
    hooks.GotoQuest = [](int32_t areaId) {
        if (const HomeMenu* menu = HomeMenu::Instance()) menu->FooterView().OnQuestBtn(areaId);
    };
    TutorialSteps::Install();
    hooks.FocusBuilding = FocusBuilding;
    hooks.OnCharaAscensionUp = [] { ReviewSystem::Instance()->OnCharaAscensionUp(); };
    hooks.OnGetRank5CharaAt10Gacha = [] { ReviewSystem::Instance()->OnGetRank5CharaAt10Gacha(); };
    hooks.OnPvp5WinStreak = [] { ReviewSystem::Instance()->OnPvp5WinStreak(); };
    // Without an EventPopupManager the request is dropped, not kept for later.
    hooks.RunStartPopups = [](bool isLogin) {
        if (auto* popups = EventPopupManager::Instance()) popups->RunPopup(isLogin);
    };
}

}  // namespace game
