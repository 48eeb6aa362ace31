/*
 * Runs the map of open dungeons and the list of quests in front of it. OnStart makes a node for
 * each usable daily or event record, may reopen a list after a battle, and starts a timer that
 * watches for dungeons that close. A tap on a node goes through OnClickDungeon to showQuest and
 * ShowQuest; ShowDungeon leads back to the map. ShowQuest also sets currentDungeonArea, which the
 * score, the details and the rewards read, so it has to run before them.
 */
#include "game/quest/SceneEventDungeon.h"

#include <algorithm>

#include "data/playerdata/QuestComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/schema/GameEnum.pb.h"
#include "engine/assets/Layout.h"
#include "engine/controls/EventSystem.h"
#include "engine/objects/Need.h"
#include "framework/dialog/DialogManager.h"
#include "framework/dialog/MessageBox.h"
#include "framework/scene/TransitionManager.h"
#include "framework/shared/HomeOverlay.h"
#include "framework/shared/ParameterManager.h"
#include "framework/shared/StringExtension.h"
#include "framework/util/GameObjectUtil.h"
#include "framework/widget/ButtonExtension.h"
#include "game/chara/growth/OpenGrowthPage.h"
#include "game/quest/DialogCirclingDungeon.h"
#include "game/quest/PageCustomController.h"
#include "game/quest/QuestCamera.h"
#include "game/sound/SceneMusic.h"
#include "game/story/StoryManager.h"

namespace game::EventDungeon {
namespace {

using State = DungeonQuestMst::State;

QuestComponent* Dungeons() {
    const Player* player = PlayerManager::Player();
    return player ? player->QuestAttr : nullptr;
}

// The quest that has to be played next: the first one that is open.
const DungeonQuestMst* NextOf(const std::vector<const DungeonQuestMst*>& quests) {
    // Goes by the order of the list: for Clear, Open, Open it gives the second quest. The result
    // is null when none is open.
    const auto next = std::ranges::find(quests, State::Open, &DungeonQuestMst::GetState);
    return next == quests.end() ? nullptr : *next;
}

// The latest record of a dungeon: the server may have closed it early.
std::shared_ptr<const IDungeonInfo> Latest(std::shared_ptr<const IDungeonInfo> known) {
    const QuestComponent* quests = Dungeons();
    if (!quests) return known;
    // The type decides where the id is looked up. A daily dungeon without a record isn't sought
    // among the events; it keeps the known one.
    if (known->QuestType() == Msg::QuestType_DailyDungeon) {
        if (auto dungeon = quests->GetDailyDungeon(known->AreaId()))
            return std::make_shared<DungeonInfo_Daily>(std::move(dungeon));
    } else if (auto dungeon = quests->GetEventDungeon(known->AreaId())) {
        return std::make_shared<DungeonInfo_Event>(std::move(dungeon));
    }
    // With no newer record the caller keeps what it had, so a node's info doesn't become null
    // here.
    return known;
}

}  // namespace

// --- Start -----------------------------------------------------------------------------------------------

void SceneEventDungeon::OnAwake() {
    const auto bind = [this](engine::Button& button, void (SceneEventDungeon::*action)(),
                             engine::SoundId sound) {
        BindTap(button, sound, [this, action] { (this->*action)(); });
    };
    bind(*btnHome, &SceneEventDungeon::OnBackHome, UiSound::Play_ui_select_a);
    bind(*btnBackToMap, &SceneEventDungeon::ShowDungeon, UiSound::Play_ui_select_d);
    bind(Need<engine::Button>(*circling, "BtnDetail"), &SceneEventDungeon::ShowDetail,
         UiSound::Play_ui_select_a);
    bind(Need<engine::Button>(*circling, "BtnReward"), &SceneEventDungeon::ShowReward,
         UiSound::Play_ui_select_a);
    // Stays off for the whole scene: ShowDungeon and ShowQuest switch only Freez.
    QuestCamera::Instance()->PinchInOutEnable = false;
    if (InputManager* input = InputManager::Instance())
        input->TouchEvent.Add(*this, [this](const InputManager::TouchInfo& touch) { OnTouch(touch); });
}

// The order matters. SetMenu hides the list, so it can't come after ReturnToQuests, which may open
// it; and ReturnToQuests searches the nodes that ShowOpenDungeons makes.
void SceneEventDungeon::OnStart() {
    SetMenu();
    ShowOpenDungeons();
    ReturnToQuests();
    // Kept in a field so that CheckTimeLeft can stop it.
    disposable = Every(1, [this] { CheckTimeLeft(); });
}

void SceneEventDungeon::SetMenu() {
    HomeOverlay::Get().ShowHeader(true);
    PlayTownMusic();  // a victory has stopped the music
    // No nodes exist yet at this point, so this only resets the camera, the home button and the
    // list.
    ShowDungeon();
}

void SceneEventDungeon::ShowOpenDungeons() {
    const QuestComponent* quests = Dungeons();
    if (!quests) return;
    const auto create = [this](std::shared_ptr<const IDungeonInfo> info) {
        const DungeonAreaMst* area =
            DungeonMstDataManager::Instance()->GetDungeonAreaMst(info->AreaId(), info->QuestType());
        // A record gets a node only if it is active now, has master data and has at least one
        // quest to list.
        if (info->IsActived() && area && !area->QuestsMap.empty()) CreateDungeonNode(std::move(info), *area);
    };
    for (const auto& [area, dungeon] : quests->DailyDungeonList)
        create(std::make_shared<DungeonInfo_Daily>(dungeon));
    for (const auto& [area, dungeon] : quests->EventDungeonList)
        create(std::make_shared<DungeonInfo_Event>(dungeon));
    // Collected after both loops, so that the camera gets the daily and the event dungeons
    // together.
    std::vector<engine::Object*> places;
    for (const auto& node : dungeonNodes) places.push_back(&node->GetObject());
    QuestCamera::Instance()->Focus(0, places);
}

DungeonNode* SceneEventDungeon::CreateDungeonNode(std::shared_ptr<const IDungeonInfo> info,
                                                  const DungeonAreaMst& area) {
    // Places are found by name: priority 3 looks for a child called "3". Without such a child the
    // node hangs directly under dungeonNode.
    engine::Object* place = dungeonNode->FindChild(std::to_string(area.Priority));
    engine::Object* made = engine::Layout::Clone(
        dungeonPrefab->GetObject(), place ? place : dungeonNode.Get(), "Dungeon" + std::to_string(area.Id));
    DungeonNode* node = made ? made->Get<DungeonNode>() : nullptr;
    if (!node) return nullptr;
    // The clone is switched on here, whatever the state of the prefab it came from.
    made->SetActive(true);
    node->Setup(std::move(info), area);
    node->OnButtonClick = [this](DungeonNode& clicked, DungeonDifficulty difficulty) {
        OnClickDungeon(clicked, difficulty);
    };
    // Added only after Setup, because the other methods read a node's info and quests without
    // checking them.
    dungeonNodes.push_back(node);
    return node;
}

// After a battle, opens the dungeon's list of quests again, unless all of them are cleared.
void SceneEventDungeon::ReturnToQuests() {
    auto& parameter = ParameterManager::Instance()->EnterQuestSceneParameter;
    const DungeonQuestMst* quest = parameter.Dungeon;
    // The quest is copied out first, as Reset clears it. Resetting even when nothing is opened
    // keeps a later visit from returning to the same dungeon.
    parameter.Reset();
    if (!quest) return;
    for (const auto& node : dungeonNodes) {
        const auto& quests = node->Quests(quest->Difficulty);
        // Quests are compared by address, so the parameter has to point to the same master data
        // object as the node's list.
        if (std::ranges::find(quests, quest) == quests.end()) continue;
        // The last quest stands for the whole list. If it is Clear the map stays; if it is
        // Rechallengable the list opens.
        if (quests.back()->GetState() == State::Clear) return;
        const DungeonQuestMst* next = NextOf(quests);
        // Without an opening story ahead, the list can open at once.
        if (!next || next->GetStoryID(DungeonQuestMst::Opening) == 0)
            return OnClickDungeon(*node, quest->Difficulty);
        // A quest with a story opens a scene, which is refused while the curtain still rises.
        StartRoutine([this, node, difficulty = quest->Difficulty]() -> engine::Routine {
            co_await TransitionManager::WhenFree();
            // The routine holds its own copy of the reference, which may have become empty during
            // the wait.
            if (node) OnClickDungeon(*node, difficulty);
        });
        return;
    }
}

// --- The map and the lists -------------------------------------------------------------------------------

void SceneEventDungeon::ShowDungeon() {
    // Undoes what ShowQuest did to the camera, the home button and the nodes. currentDungeonArea
    // keeps its last value.
    QuestCamera* camera = QuestCamera::Instance();
    camera->Freez = false;
    btnHome->GetObject().SetActive(true);
    for (const auto& node : dungeonNodes) node->GetObject().SetActive(true);
    dungeonQuestNode->SetActive(false);
    camera->ZoomOut();
}

void SceneEventDungeon::OnClickDungeon(DungeonNode& node, DungeonDifficulty difficulty) {
    // Only the tapped dungeon may keep its choice of difficulty open.
    for (const auto& other : dungeonNodes)
        if (other.Get() != &node) other->ShowDifficulty(false);
    // The story is asked about the next open quest, or null if there is none. When it takes over,
    // the list isn't shown from here.
    if (StoryManager::Instance()->DungeonOpening(NextOf(node.Quests(difficulty)))) return;
    showQuest(node, difficulty);
}

void SceneEventDungeon::showQuest(const DungeonNode& node, DungeonDifficulty difficulty) {
    // Comes first because it activates the list's object, which is then filled and scrolled.
    ShowQuest(*node.info, difficulty);
    const auto& quests = node.Quests(difficulty);
    dungeonQuestView->SetData(quests);
    dungeonQuestView->Refresh();
    // Searches from the end for the last quest already played: with Clear, Clear, Open the list
    // jumps to index 1. If none has been cleared, the list stays where Refresh left it. The signed
    // index makes an empty list start at -1 and skip the loop.
    for (int i = static_cast<int>(quests.size()) - 1; i >= 0; --i) {
        const State state = quests[static_cast<size_t>(i)]->GetState();
        if (state == State::Clear || state == State::Rechallengable)
            return dungeonQuestView->JumpToDataIndex(i);
    }
}

void SceneEventDungeon::ShowQuest(const IDungeonInfo& info, DungeonDifficulty difficulty) {
    // Set before anything else, since the zoom callback, the title and SetupRewardButton use it.
    currentDungeonArea =
        DungeonMstDataManager::Instance()->GetDungeonAreaMst(info.AreaId(), info.QuestType());
    QuestCamera* camera = QuestCamera::Instance();
    camera->Freez = true;
    camera->ZoomIn(Guard([this, area = currentDungeonArea] {
        // The zoom takes time, and the player may be back on the map when it ends. The details are
        // then neither opened nor marked as opened.
        if (!area->AutoOpenInfo() || !dungeonQuestNode->IsActive()) return;
        area->SetInfoOpened();
        ShowDetail();
    }));
    btnHome->GetObject().SetActive(false);
    for (const auto& node : dungeonNodes) node->GetObject().SetActive(false);
    dungeonQuestNode->SetActive(true);

    std::string name = Localize(currentDungeonArea->Name);
    const std::string level = DungeonMstDataManager::GetDungeonDifficultyText(difficulty);
    // A difficulty without a text leaves the name alone, instead of adding empty brackets.
    if (!level.empty()) name += " (" + level + ")";
    questName->SetText(name);
    timeleft->SetText(info.LeftTimeText());
    const bool hasPoints = currentDungeonArea->EventType == EventType::Circling;
    circling->SetActive(hasPoints);
    constexpr float BelowPoints = 388, BelowTime = 288;  // where the list begins
    engine::Place& list = questPanel->place;
    // Only the upper edge moves, down by 388 with points or 288 without; the horizontal offset and
    // the lower edge stay. The values are negative because the offset counts upwards.
    list.SetOffsets(list.OffsetMin(), {list.OffsetMax().x, hasPoints ? -BelowPoints : -BelowTime});
    SetupRewardButton();
}

// A touch beside a dungeon closes the choice of its difficulty.
void SceneEventDungeon::OnTouch(const InputManager::TouchInfo& touch) {
    // Only the start of a touch counts; a drag or a release changes nothing.
    if (touch.State != TouchPhaseEx::Began) return;
    const auto touched = engine::EventSystem::Under({touch.CurrPosition.x, touch.CurrPosition.y});
    for (const auto& node : dungeonNodes) {
        const auto isItsOwn = [&](const engine::Object* object) {
            return object->IsBelow(node->GetObject());
        };
        // Each node is checked on its own, so a touch on one dungeon closes the choices of the
        // others. A touch on nothing gives an empty list, for which none_of is true, and closes
        // them all.
        if (std::ranges::none_of(touched, isItsOwn)) node->ShowDifficulty(false);
    }
}

// --- Points ----------------------------------------------------------------------------------------------

void SceneEventDungeon::SetupRewardButton() {
    // Also runs for dungeons without points, whose circling object ShowQuest has just hidden.
    Need<engine::Text>(*circling, "Score")
        .SetText(std::to_string(DialogCirclingDungeonRewardList::PointsIn(*currentDungeonArea)));
    currentDungeonArea->ScoreIcon(Guard([this](const engine::SpriteRef& icon) {
        // An empty icon leaves the present picture in place.
        if (icon) Need<engine::Image>(*circling, "ScoreIcon").SetSprite(icon);
    }));
    // The reward list isn't limited to one dungeon, so the badge counts only the rewards of this
    // area that can be taken now.
    const auto count = std::ranges::count_if(
        DungeonMstDataManager::Instance()->EventDungeonRewardList,
        [this](const auto& reward) { return reward.AreaId() == currentDungeonArea->Id && reward.Takable(); });
    ShowBadge(Need(*circling, "Badge"), static_cast<int32_t>(count));
}

void SceneEventDungeon::ShowDetail() {
    // Needs currentDungeonArea, which is null until a list has been shown once. The button belongs
    // to circling, and the automatic opening starts in ShowQuest.
    DialogManager::Instance()->OpenDialog<DialogCirclingDungeonInfo>(
        DialogType::CirclingDungeonInfo, [this](auto& dialog) { dialog.Setup(*currentDungeonArea); });
}

void SceneEventDungeon::ShowReward() {
    DialogManager::Instance()->OpenDialog<DialogCirclingDungeonRewardList>(
        DialogType::CirclingDungeonRewardList, [this](auto& dialog) { dialog.Setup(*currentDungeonArea); },
        Guard([this] { SetupRewardButton(); }));
}

// --- Leaving the scene -----------------------------------------------------------------------------------

void SceneEventDungeon::CheckTimeLeft() {
    // The records are renewed before the check, so that a closing decided by the server is noticed
    // as well as one by time.
    for (const auto& node : dungeonNodes) node->info = Latest(node->info);
    // One closed dungeon is enough to go on. With no nodes all_of is true, so an empty map stays
    // open.
    if (std::ranges::all_of(dungeonNodes, [](const auto& node) { return node->info->IsActived(); })) return;
    // Without this, the next tick would show the message again a second later.
    disposable.Stop();
    // Captures nothing of the scene, so it doesn't depend on the scene when the message calls it.
    const auto leave = [] {
        const QuestComponent* quests = Dungeons();
        const bool isAnyOpen = quests && std::ranges::any_of(quests->DailyDungeonList, [](const auto& entry) {
                                   return DungeonInfo_Daily(entry.second).IsActived();
                               });
        // The target can be this same scene, which has to be loaded anew to build its nodes from
        // the current records.
        TransitionManager::Instance()->ChangeScene(
            isAnyOpen ? TransitionManager::EVENT_DUNGEON_SCENE : TransitionManager::BUILDING_SCENE, {}, {},
            0.3f, /*isReload=*/true, 0);
    };
    ShowMessage("map_text_13", leave);
}

void SceneEventDungeon::OnBackHome() {
    TransitionManager::Instance()->ChangeScene(TransitionManager::BUILDING_SCENE);
}

void SceneEventDungeon::OnGameEvent(GameEventType type, int64_t param, const GameEventObject&) {
    // The back key leaves the scene even while a list is open; it doesn't return to the map first.
    if (type == GameEventType::AndroidBackKey) return OnBackHome();
    if (auto* pages = PageCustomController::Of()) OpenGrowthPage(type, param, pages->NodeForChara());
}

}  // namespace game::EventDungeon
