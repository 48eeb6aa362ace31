/*
 * Connects the quest code to callers that know it only by a string or through a hook.
 * AddQuestClasses enters the classes in the engine's registry, some with methods that can be
 * called by name. InstallQuest fills the shared GameHooks and BattleResults objects with
 * functions. Neither opens a page or dialog itself; that waits until an installed function is
 * called. Code that looks up these names or calls these hooks needs the matching function to have
 * run first.
 */
#include "game/quest/QuestClasses.h"

#include "data/masterdata/QuestMstDataManager.h"
#include "engine/objects/Classes.h"
#include "framework/dialog/DialogManager.h"
#include "framework/shared/GameHooks.h"
#include "game/assets/AssetManager.h"
#include "game/battle/BattleResults.h"
#include "game/battlescreen/ZibuUiController.h"
#include "game/quest/CirclingDungeon.h"
#include "game/quest/ClearGains.h"
#include "game/quest/DialogCirclingDungeon.h"
#include "game/quest/DialogPlayerLevelup.h"
#include "game/quest/DialogPuzzleClear.h"
#include "game/quest/DialogPuzzleLose.h"
#include "game/quest/DialogQuestDetail.h"
#include "game/quest/DialogSkipQuest.h"
#include "game/quest/MapScalingController.h"
#include "game/quest/PageBg.h"
#include "game/quest/PageCustomController.h"
#include "game/quest/PageSelectGuest.h"
#include "game/quest/PageTop.h"
#include "game/quest/QuestCamera.h"
#include "game/quest/QuestReturn.h"
#include "game/quest/SceneEventDungeon.h"
#include "game/quest/SceneQuest.h"

using engine::Classes;

namespace game {

// The strings are keys of their own, separate from the C++ names. Renaming a class leaves its key
// as it is, while changing a key affects whatever refers to it by that string.
void AddQuestClasses() {
    Classes::Add<DialogPuzzleClear>("DialogPuzzleClear")
        .Method("OnEnterAnimeFinished", &DialogPuzzleClear::OnEnterAnimeFinished);
    Classes::Add<DialogPlayerLevelup>("DialogPlayerLevelup");
    Classes::Add<DialogPuzzleLose>("DialogPuzzleLose");
    Classes::Add<DialogQuestDetail>("DialogQuestDetail");
    Classes::Add<DialogSkipQuest>("DialogSkipQuest");
    Classes::Add<ClearGains>("ClearGains");
    Classes::Add<ClearResource>("ClearResource");
    Classes::Add<LevelRewardItem>("LevelRewardItem");
    Classes::Add<PlayerLevelDigit>("PlayerLevelDigit");
    Classes::Add<PlayerUpgradeItem>("PlayerUpgradeItem");
    // The second type argument names a further type for the entry, here the general reward icon;
    // list entries below name engine::ListCell in the same way.
    Classes::Add<PuzzleClearDrop, BaseRewardIconView>("PuzzleClearDrop");

    Classes::Add<SceneQuest>("SceneQuest")
        .Method("MapInit", &SceneQuest::MapInit)
        .Method("MapUnlock", &SceneQuest::MapUnlock);
    Classes::Add<MapInfo>("MapInfo");
    Classes::Add<TitanPanel>("TitanPanel");
    Classes::Add<QuestCamera>("QuestCamera");
    // MapButtons adds no members of its own, but it still needs an entry to be found by name.
    Classes::Add<MapButtons>("MapButtons");
    Classes::Add<MapScalingController>("MapScalingController");
    Classes::Add<WorldMapController>("WorldMapController");
    Classes::Add<AreaNode>("AreaNode");
    Classes::Add<AreaMapController>("AreaMapController")
        .Method("TutorialCallQuest", &AreaMapController::TutorialCallQuest);
    Classes::Add<QuestInfo>("QuestInfo");
    // The key differs from the class name because EventDungeon has a QuestNode too, and the two
    // need separate keys.
    Classes::Add<MapArea::QuestNode>("MapQuestNode");
    Classes::Add<MapArea::QuestEdge>("MapQuestEdge");

    Classes::Add<PageCustomController>("PageCustomController");
    Classes::Add<PageBg>("PageBg");
    // The two methods take no arguments, unlike the private EditDeck behind the first, which also
    // needs a mode and a slot.
    Classes::Add<PageTop>("PageTop")
        .Method("TutorialOpenDeck", &PageTop::TutorialOpenDeck)
        .Method("TutorialGotoGuest", &PageTop::TutorialGotoGuest);
    Classes::Add<PageSelectGuest>("PageSelectGuest")
        .Method("TutorialSelectGuest", &PageSelectGuest::TutorialSelectGuest)
        .Method("TutorialFight", &PageSelectGuest::TutorialFight);
    Classes::Add<GuestListView, engine::ListCell>("GuestListView");
    Classes::Add<DeckIconView>("DeckIconView")
        .Method("OnCharaIconLongPressEvent", &DeckIconView::OnCharaIconLongPressEvent);
    Classes::Add<RewardIconView>("RewardIconView");
    Classes::Add<ConfirmIconView>("ConfirmIconView");

    Classes::Add<EventDungeon::SceneEventDungeon>("SceneEventDungeon");
    Classes::Add<EventDungeon::DungeonNode>("DungeonNode");
    Classes::Add<EventDungeon::DungeonQuestView>("DungeonQuestView");
    // The dungeon's counterpart to MapQuestNode, with the prefix that keeps the keys apart.
    Classes::Add<EventDungeon::QuestNode, engine::ListCell>("DungeonQuestNode");
    Classes::Add<CirclingDungeon::CirclingDungeonCharacters>("CirclingDungeonCharacters");
    Classes::Add<CirclingDungeon::CirclingDungeonReward>("CirclingDungeonReward");
    Classes::Add<DialogCirclingDungeonInfo>("DialogCirclingDungeonInfo");
    Classes::Add<DialogCirclingDungeonRewardList>("DialogCirclingDungeonRewardList");
}

// Each hook is assigned, so a second call replaces the functions with the same ones and doesn't
// add to them.
void InstallQuest() {
    GameHooks& hooks = GameHooks::Get();
    // Only stores the id in a static member, so no WorldMapController has to exist at that moment.
    hooks.FocusArea = [](int32_t areaId) { WorldMapController::FocusAreaId = areaId; };
    // Reads the selection when the hook is called, not when it is installed, so the caller gets
    // the current guest.
    hooks.SelectedGuest = [] { return GuestListView::SelectedVobId; };
    hooks.QuestBackground = [](const NormalQuestMst& quest) {
        // The asset manager and IsDay are also read at the call, so the background follows the
        // time of day that is set then.
        return AssetManager::Instance()->LoadQuestBg(quest.BgId, ZibuUiController::IsDay);
    };
    hooks.DungeonBackground = [] { return AssetManager::Instance()->LoadDungeonBg(); };

    BattleResults& results = BattleResults::Get();
    results.ShowClear = [](const PuzzleClearData* data) {
        // Without data there is nothing to show, so the quest is left directly and no dialog
        // opens.
        if (!data) return QuestReturn::Leave();
        // The setup function captures the pointer and not the data, which therefore has to stay
        // alive until that function has run.
        DialogManager::Instance()->OpenDialog<DialogPuzzleClear>(
            DialogType::PuzzleClear, [data](auto& dialog) { dialog.Set(*data, false); });
    };
    // Losing passes no data on, so the dialog is created by its type alone, without a setup
    // function.
    results.ShowLose = [] { DialogManager::Instance()->CreateDialog(DialogType::PuzzleLose); };
}

}  // namespace game
