/*
 * Runs the quest map, switching between the world map and the map of one area, in Normal or Hard
 * mode. The world map lasts as long as the scene; an area map is created when needed and destroyed
 * on the way back. Taps arrive through the maps' EventCallback and pass through Fade, which swaps
 * the maps at its darkest point, while the start of the scene swaps them directly. Both ways draw
 * by _mapMode, so it has to be set first. Entering Hard goes through EnterHardMode, which
 * downloads its assets before going on.
 */
#include "game/quest/SceneQuest.h"

#include <algorithm>
#include <map>

#include "data/masterdata/QuestMstDataManager.h"
#include "data/playerdata/QuestComponent.h"
#include "data/playerdata/SocialComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Layout.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/motion/Tween.h"
#include "engine/render/Sprite.h"
#include "engine/system/Settings.h"
#include "framework/dialog/CommonDialogs.h"
#include "framework/dialog/DialogManager.h"
#include "framework/dialog/MessageBox.h"
#include "framework/scene/OverlayDialogs.h"
#include "framework/scene/TransitionManager.h"
#include "framework/shared/CommonFunc.h"
#include "framework/shared/DateTimeUtil.h"
#include "framework/shared/ParameterManager.h"
#include "framework/shared/StringExtension.h"
#include "framework/widget/ButtonExtension.h"
#include "game/assets/AssetManager.h"
#include "game/chara/growth/OpenGrowthPage.h"
#include "game/quest/PageCustomController.h"
#include "game/quest/PageTop.h"
#include "game/quest/QuestCamera.h"
#include "game/quest/QuestMode.h"

namespace game {
namespace {

constexpr int32_t ShowsModes = 1014, OpensHardMode = 1515;  // the quests that the player must have cleared
// The key under which the settings remember that the message about Hard mode has been shown.
constexpr const char* HardModePopup = "HardModePopup";

QuestComponent* Quests() {
    const Player* player = PlayerManager::Player();
    return player ? player->QuestAttr : nullptr;
}

// While an area's map is shown, no finger moves the world behind it.
void SetCameraFrozen(bool isFrozen) {
    QuestCamera* camera = QuestCamera::Instance();
    if (!camera) return;
    camera->Freez = isFrozen;
    camera->PinchInOutEnable = !isFrozen;
}

// All quests cleared, with or without all stars: then none of them is the present one.
bool IsComplete(AreaNode::AreaStatus status) {
    return status == AreaNode::AreaStatus::Clear || status == AreaNode::AreaStatus::Complete;
}

}  // namespace

void MapInfo::SetAreaInfo(int32_t areaId, MapMode mode) {
    const NormalAreaMst* area = QuestMstDataManager::Instance()->GetNormalAreaMst(areaId);
    // An unknown area leaves the title as it was.
    if (!area) return;
    _nameText->SetTextId(area->Name);
    _nameText->GetObject().Get<engine::Text>()->SetColor(QuestMode::NameColor(mode == MapMode::Hard));
    _nameBg->SetSprite(engine::LoadSprite(mode == MapMode::Hard ? "ui/title-hard" : "ui/title"));
}

// --- Start -----------------------------------------------------------------------------------------------

void SceneQuest::OnAwake() {
    BindTap(*_btnHome, [this] { OnBackHome(); });
    BindTap(*_btnMode, UiSound::Play_ui_select_c, [this] { OnChangeMode(); });
    // Repeated each second because the titan's remaining time runs down and it has to vanish at
    // the end.
    Every(1, [this] { UpdateTitan(); });
}

void SceneQuest::OnStart() {
    _worldMapController->EventCallback = [this](int32_t areaId, bool isFromWorldMap, AreaStatus status) {
        OnChangeAreaMap(areaId, isFromWorldMap, status);
    };
    const int32_t wanted = ParameterManager::Instance()->EnterQuestSceneParameter.AreaId;
    // An area was asked for, for example by QuestReturn after a battle. Any value below 1 leads to
    // the world map.
    if (wanted >= 1) {
        if (!QuestMode::IsHard(wanted)) return OnLoadArea();
        // Set before the map is made, as ChangeAreaMap reads it. The map itself waits until
        // EnterHardMode calls back.
        _mapMode = MapMode::Hard;
        return EnterHardMode([this] { OnLoadArea(); });
    }
    const QuestComponent* quests = Quests();
    // A remembered focus wins over the player's present area, and area 1 is the last resort. The
    // value only decides the mode here.
    const int32_t focus = WorldMapController::FocusAreaId.value_or(quests ? quests->CurrentQuestArea() : 1);
    if (!QuestMode::IsHard(focus)) return OnLoadWorld();
    _mapMode = MapMode::Hard;
    EnterHardMode([this] { OnLoadWorld(); });
}

void SceneQuest::OnLoadArea() {
    auto& parameter = ParameterManager::Instance()->EnterQuestSceneParameter;
    // Copied before Reset clears them, so that the next opening of the scene doesn't jump to the
    // same area again.
    const int32_t areaId = parameter.AreaId, questId = parameter.QuestId;
    parameter.Reset();
    _worldMapController->CurrentAreaId = areaId;
    ChangeAreaMap(areaId, false, IsComplete(_worldMapController->GetAreaStatus(areaId)));
    // ChangeAreaMap leaves no controller if the map can't be made, hence the second check.
    if (questId > 0 && _areaMapController) _areaMapController->TutorialCallQuest(questId);
}

void SceneQuest::OnLoadWorld() {
    // Without quest data the controller keeps the area it already has.
    if (const QuestComponent* quests = Quests())
        _worldMapController->CurrentAreaId = quests->CurrentQuestArea();
    ChangeWorldMap();
}

// --- The maps --------------------------------------------------------------------------------------------

void SceneQuest::ChangeAreaMap(int32_t areaId, bool isFromWorldMap, bool isComplete) {
    SetBtnHome(true, false);
    SetBtnMode(true);
    _worldMapController->SetIsActive(false);
    SetCameraFrozen(true);
    // Has to follow the switching off of the world map, whose state it checks. The titan then
    // vanishes at once rather than at the next tick.
    UpdateTitan();
    _mapInfo->SetIsActive(true);
    _mapInfo->SetAreaInfo(areaId, _mapMode);
    // The same area in the same mode is shown again as it is, without building a new map. Both
    // must match, or the old map is replaced.
    if (_areaMapController && _areaMapController->AreaId == areaId && _areaMapController->Mode() == _mapMode)
        return _areaMapController->SetIsActive(true);
    if (_areaMapController) _areaMapController->GetObject().Destroy();
    engine::Object* made = engine::Instantiate("Quest/AreaMap", _map.Get());
    _areaMapController = made ? made->Get<AreaMapController>() : nullptr;
    // If the map can't be made, the title and the buttons are already set, but there is no
    // controller to fill in.
    if (!_areaMapController) return;
    _areaMapController->EventCallback = [this](int32_t id) { OnChangeWorldMap(id); };
    // The callback and both flags are in place before Set builds the map, so they are there for it
    // to use.
    _areaMapController->IsFromWorldMap = isFromWorldMap;
    _areaMapController->IsComplete = isComplete;
    _areaMapController->Set(areaId, _mapMode);
    _areaMapController->SetIsActive(true);
}

void SceneQuest::ChangeWorldMap() {
    SetBtnHome(true, true);
    SetBtnMode(true);
    SetCameraFrozen(false);
    _worldMapController->SetIsActive(true);
    _worldMapController->SetWorldSprite(_mapMode);
    _worldMapController->RefreshNode(_mapMode);
    // Has to go, not just be hidden: OnBackHome and OnChangeMode take an existing area map as the
    // sign that one is open.
    if (_areaMapController) _areaMapController->GetObject().Destroy();
    _mapInfo->SetIsActive(false);
    // The focus serves for one opening only; after that the player's present area decides again.
    WorldMapController::FocusAreaId.reset();
    // Comes after the world map is active, since otherwise the titan would count as absent until
    // the next tick.
    UpdateTitan();
}

// Loads the pictures while the screen fades, and keeps them until they are shown, so that the game doesn't
// stop then. The first picture of each folder opens its bundle, then all are loaded together.
void SceneQuest::Fade(const std::vector<std::string>& pictures, Action atDarkest) {
    std::map<std::string, std::vector<std::string>> folders;
    // The folder is the part before the last slash: "ui/a/x" goes under "ui/a". A path without a
    // slash forms a folder of its own.
    for (const std::string& path : pictures) folders[path.substr(0, path.rfind('/'))].push_back(path);
    // Shared by the loading callbacks and the end of the tween. The capture there looks idle, but
    // it is what keeps the loaded pictures alive until the maps are swapped.
    const auto coming = std::make_shared<std::vector<engine::AssetLoading<engine::Sprite>>>();
    // The paths are copied into the callback because the map of folders is gone when this method
    // returns. A folder's list has at least one path, so paths[0] exists.
    for (const auto& [folder, paths] : folders)
        AssetManager::Instance()->AsyncLoad<engine::Sprite>(paths[0], [coming, paths](engine::SpriteRef) {
            for (const std::string& path : paths)
                coming->push_back(engine::Assets::LoadAsync<engine::Sprite>(path));
        });
    // Hidden so that nobody leaves or changes mode halfway. The new map's method shows them again,
    // so atDarkest has to call one.
    SetBtnHome(false, false);
    SetBtnMode(false);
    _fadePanel->GetObject().SetActive(true);
    _fadePanel->SetAlpha(0);
    constexpr float Dark = 0.8f;
    // Only the darkening is kept in _tween, so new changes are refused until the maps are swapped,
    // not until the panel is gone.
    _tween = engine::Tweens::Fade(*_fadePanel, Dark, _fadeTime).BindTo(*this);
    _tween.OnComplete([this, coming, atDarkest = std::move(atDarkest)] {
        engine::Tweens::Fade(*_fadePanel, 0, _fadeTime).BindTo(*this).OnComplete([this] {
            _fadePanel->GetObject().SetActive(false);
        });
        atDarkest();
    });
}

void SceneQuest::OnChangeAreaMap(int32_t areaId, bool isFromWorldMap, AreaStatus status) {
    // A second tap during the darkening is dropped, not queued.
    if (_tween.IsActive()) return;
    Fade(AreaMapController::Pictures(areaId, _mapMode),
         [=, this] { ChangeAreaMap(areaId, isFromWorldMap, IsComplete(status)); });
}

void SceneQuest::OnChangeWorldMap(int32_t areaId) {
    if (_tween.IsActive()) return;
    Fade(_worldMapController->Pictures(_mapMode), [=, this] {
        // 0 means that there is no area to move to, and the world map keeps its position. MapInit
        // passes it for this reason.
        if (areaId > 0) _worldMapController->InitPos(areaId);
        ChangeWorldMap();
    });
}

void SceneQuest::MapInit() {
    if (_areaMapController) _areaMapController->GetObject().Destroy();
    OnChangeWorldMap(0);
}

void SceneQuest::OnBackHome() {
    if (_tween.IsActive()) return;
    // On an area map the button is a back arrow, so the area map handles it; only the world map
    // leads home.
    if (_areaMapController) return _areaMapController->Back();
    TransitionManager::Instance()->ChangeScene(TransitionManager::BUILDING_SCENE);
}

void SceneQuest::OnGameEvent(GameEventType type, int64_t param, const GameEventObject&) {
    if (type == GameEventType::AndroidBackKey)
        TransitionManager::Instance()->ChangeScene(TransitionManager::BUILDING_SCENE);
    if (auto* pages = PageCustomController::Of()) OpenGrowthPage(type, param, pages->NodeForChara());
}

// --- The Hard mode ---------------------------------------------------------------------------------------

void SceneQuest::EnterHardMode(Action onReady) {
    const auto download = [this, onReady = std::move(onReady)] {
        StartRoutine(DownloadHardModeAsset(onReady));
    };
    // Only the presence of the key counts, not its value of 0. The message therefore appears once,
    // and later entries go straight to the download.
    if (engine::Settings::Has(HardModePopup)) return download();
    engine::Settings::SetInt(HardModePopup, 0);
    ShowMessage("map_text_34", download);
}

// Takes onReady by value, since the routine goes on after its caller has returned and needs a copy
// of its own.
engine::Routine SceneQuest::DownloadHardModeAsset(Action onReady) {
    auto* dialogs = DialogManager::Instance();
    AssetManager* assets = AssetManager::Instance();
    // The dialog stays open until the other map appears, so that nobody taps the old one.
    const engine::Ref<DialogLoading> loading =
        dialogs->OpenDialog<DialogLoading>(DialogType::Loading, [](auto& dialog) { dialog.SetDarkBg(); });
    // Without an asset manager the download is skipped, and the map still opens.
    bool tries = assets != nullptr;
    while (tries) {
        co_await assets->DownloadAssetBundles(
            [](int32_t bytes, std::function<void()> onConfirm) {
                const std::string size = CommonFunc::FormatSize(bytes);
                OverlayDialogConfirm::Open(MessageStyle::Ok, Localize("Common_confirm_size", size),
                                           std::move(onConfirm), {}, {});
            },
            [loading](float progress) {
                if (loading)
                    loading->LoadingText->SetText(engine::Format("{0}%", static_cast<int>(progress * 100)));
            },
            "hard", /*skipMasterSize=*/true);
        // Cleared after each attempt, so that only the retry answer below starts another one.
        // Going on without the pictures ends the loop, just as success does.
        tries = false;
        if (!assets->IsError()) break;
        // The player may go on without the pictures.
        co_await OverlayDialogConfirm::Ask(
            MessageStyle::YesNo, assets->Error(), {}, [&tries] { tries = true; }, {}, {},
            Localize("Common_btn_retry"), Localize("map_go_on"));
    }
    co_await engine::Seconds(1);
    // The dialog may have been closed in the meantime, which the reference shows.
    if (loading) dialogs->CloseDialog(loading->Id);
    // Reached after success, after giving up and without an asset manager alike, so the caller can
    // rely on its map being opened.
    onReady();
}

// Only the step from a Normal area's map to its Hard twin can be refused. If there were 20 areas
// in a mode, area 3 would need area 23 to exist and the player to have reached at least 23. From
// the world map the change is allowed.
bool SceneQuest::IsEnterArea(MapMode target) const {
    if (!_areaMapController || target == MapMode::Normal || QuestMode::IsHard(_areaMapController->AreaId))
        return true;
    const QuestComponent* quests = Quests();
    const int32_t hard = _areaMapController->AreaId + QuestMode::Areas;
    return quests && QuestMode::IsHard(quests->CurrentQuestArea()) &&
           QuestMstDataManager::Instance()->GetNormalAreaMst(hard) && quests->CurrentQuestArea() >= hard;
}

void SceneQuest::OnChangeMode() {
    const QuestComponent* quests = Quests();
    if (!quests || !quests->IsQuestCleared(OpensHardMode)) return ShowMessage("map_text_35");
    const MapMode other = _mapMode == MapMode::Hard ? MapMode::Normal : MapMode::Hard;
    if (!IsEnterArea(other)) return ShowMessage("map_text_36");
    // Switched before change or the download runs, as both maps are drawn by it. The checks above
    // come first, so a refusal leaves the mode alone.
    _mapMode = other;
    // Looks at the maps when it is called, not now, because a message and a download may lie in
    // between.
    const auto change = [this] {
        const bool isHard = _mapMode == MapMode::Hard;
        if (_areaMapController) {
            // The twin area lies one mode's worth of ids away: with 20 areas, 3 becomes 23, and 23
            // becomes 3 again.
            const int32_t id = _areaMapController->AreaId + (isHard ? QuestMode::Areas : -QuestMode::Areas);
            return OnChangeAreaMap(id, true, _worldMapController->GetAreaStatus(id));
        }
        const QuestComponent* present = Quests();
        // Hard keeps to the controller's current area, while Normal moves to the one that the
        // player has reached. Without quest data, 0 leaves the position alone.
        OnChangeWorldMap(isHard    ? _worldMapController->CurrentAreaId
                         : present ? present->CurrentQuestArea()
                                   : 0);
    };
    other == MapMode::Hard ? EnterHardMode(change) : change();
}

// --- Buttons ---------------------------------------------------------------------------------------------

void SceneQuest::SetBtnHome(bool isVisible, bool isHome) {
    _btnHome->GetObject().SetActive(isVisible);
    if (!isVisible) return;
    // A home sign with its text on the world map, a plain back arrow on an area map. A hidden
    // button keeps its last picture.
    _btnHomeIcon->SetSprite(engine::LoadSprite(isHome ? "AtlasUI/chara/sign_home" : "ui/back"));
    _textHome->SetActive(isHome);
}

// The button shows the mode that it leads to.
void SceneQuest::SetBtnMode(bool isVisible) {
    const QuestComponent* quests = Quests();
    // The button appears after quest 1014 but works only after 1515. In between, OnChangeMode
    // answers a tap with a message.
    _btnMode->GetObject().SetActive(isVisible && quests && quests->IsQuestCleared(ShowsModes));
    const bool isHard = _mapMode == MapMode::Hard;
    _textMode->SetTextId(isHard ? "map_text_27" : "map_text_29");
    _btnModeIcon->SetSprite(engine::LoadSprite(isHard ? "ui/area-number" : "ui/area-number-hard"));
    _btnModeBack->SetSprite(engine::LoadSprite(isHard ? "ui/button-blue" : "ui/button-red"));
}

// --- The titan -------------------------------------------------------------------------------------------

void SceneQuest::UpdateTitan() {
    const Player* player = PlayerManager::Player();
    const int32_t present =
        player && _worldMapController->IsActive() ? player->SocialAttr->GetCurrTitan() : 0;
    // In milliseconds, by the server's clock, so a wrong clock on the device doesn't matter.
    const int64_t left =
        player ? player->SocialAttr->GuildBossInfo.EndTime - DateTimeUtil::GetServerTimestamp() : 0;
    // Less than a whole second counts as over: 999 hides the titan, while 1500 shows it with 1
    // second left.
    const int32_t id = present > 0 && left >= 1000 ? present : 0;
    // The id picks one of the displays by remainder: with 3 of them, titan 4 uses index 1. The
    // others get 0, and so do all of them when no titan is present.
    for (int i = 0; i < _titanUI.Count(); ++i) _titanUI[i]->Show(id % _titanUI.Count() == i ? id : 0);
    // An id above 0 also proves that there is a player, so the pointer needs no further check.
    if (id > 0)
        _titanUI[id % _titanUI.Count()]->Refresh(player->SocialAttr->GuildBossInfo.Damage,
                                                 static_cast<int32_t>(left / 1000));
}

}  // namespace game
