/*
 * Draws the world map and works out from the player's cleared quests how far each area has come.
 * Start fills the anchors with nodes, and RefreshNode then gives them their names and states;
 * before Start it does nothing. Nodes keep the Normal id in both modes, and the controller
 * converts it to the id of the present mode for the status and for CurrentAreaId. A tap travels
 * from the node to OnButtonEvent, which hands the converted id to EventCallback.
 */
#include "game/quest/WorldMap.h"

#include "data/masterdata/QuestMstDataManager.h"
#include "data/playerdata/QuestComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Layout.h"
#include "engine/base/FromText.h"
#include "engine/base/Random.h"
#include "engine/render/Sprite.h"
#include "framework/shared/Constants.h"
#include "framework/shared/HomeOverlay.h"
#include "framework/widget/ButtonExtension.h"
#include "game/quest/MapScalingController.h"
#include "game/quest/QuestCamera.h"
#include "game/quest/QuestMode.h"
#include "game/sound/SceneMusic.h"
#include "game/story/StoryManager.h"

namespace game {
namespace {

// Where the camera looks for each area; both modes share the places.
constexpr engine::Vec2 Places[] = {
    {-17.1f, -21.4f}, {-16.4f, 35.9f}, {-21.5f, 76.5f}, {9.3f, 105.7f},  {38.8f, 125.7f},
    {48.6f, 103.8f},  {74.6f, 117.5f}, {96.7f, 74.4f},  {85.8f, 32.7f},  {111.6f, 17},
    {118, -6.5f},     {95.8f, 0.3f},   {68, -18},       {50.6f, -35.7f}, {39, -35.4f},
};

const engine::Color Complete = engine::Color::Bytes(0x33, 0xF5, 0xC1);

}  // namespace

// --- An area ---------------------------------------------------------------------------------------------

void AreaNode::Awake() {
    // The handler reads Status at the moment of the tap, so a node that is locked or opened later
    // needs no new binding.
    BindDelayedTap(*_areaBtn, UiSound::Play_ui_select_b, [this] {
        if (Status != AreaStatus::Lock && OnBtnAction) OnBtnAction(*this);
    });
}

void AreaNode::Set(int32_t areaId, MapMode mode) {
    const NormalAreaMst* area = QuestMstDataManager::Instance()->GetNormalAreaMst(areaId);
    // An unknown area leaves _areaId as it was, which is 0 on a fresh node, and Refresh treats 0
    // as locked.
    if (!area) {
        Status = AreaStatus::Lock;
        return SetStatus();
    }
    _areaId = areaId;
    const bool isHard = mode == MapMode::Hard;
    for (LocalizeText* name : {_nameText.Get(), _nameLockText.Get()}) {
        name->SetTextId(area->Name);
        name->GetObject().Get<engine::Text>()->SetColor(QuestMode::NameColor(isHard));
    }
    _numberText->SetText(std::to_string(areaId));
    const auto number = engine::LoadSprite(isHard ? "ui/area-number-hard" : "ui/area-number");
    const auto box = engine::LoadSprite(isHard ? "ui/title-hard" : "ui/title");
    for (engine::Image* image : {_numberBoxImage.Get(), _numberBoxNewImage.Get()}) image->SetSprite(number);
    for (engine::Image* image : {_nameBoxImage.Get(), _nameBoxNewImage.Get()}) image->SetSprite(box);
}

void AreaNode::SetStatus() {
    const bool isLocked = Status == AreaStatus::Lock, isNew = Status == AreaStatus::New;
    const bool isComplete = Status == AreaStatus::Complete,
               isDone = isComplete || Status == AreaStatus::Clear;
    const auto show = [](auto& field, bool isShown) { field->GetObject().SetActive(isShown); };
    show(_nameText, !isLocked);
    _nameBoxLock->SetActive(isLocked);
    show(_lockImage, isLocked);
    show(_numberText, !isLocked);
    _numberText->SetColor(isComplete ? Complete : engine::Color::White());
    show(_nameBoxNewImage, isNew);
    show(_numberBoxNewImage, isNew);
    show(_nameBoxCompImage, isComplete);
    show(_numberBoxCompImage, isComplete);
    // The plain boxes serve both None and Clear; Clear is told apart by the status box below.
    show(_nameBoxImage, !isLocked && !isNew && !isComplete);
    show(_numberBoxImage, !isLocked && !isNew && !isComplete);
    _statusBox->SetActive(isDone);
    if (isDone)
        _statusText->GetObject().Get<LocalizeText>()->SetTextId(isComplete ? "map_text_04" : "map_text_08");
    show(_currentImage, IsCurrent);

    // Each animation starts at a random time, so that the areas don't move in step.
    _animator->SetSpeed(isLocked ? 0.f : 1.f);
    if (!isLocked)
        _animator->Play(isDone ? "anime_AreaButton_clear" : "anime_AreaButton_not_clear",
                        engine::Random::Range(0.f, 1.f));
}

// --- The map ---------------------------------------------------------------------------------------------

void WorldMapController::Start() {
    // With no area requested, the 0 makes InitPos fall back to the player's own area.
    InitPos(FocusAreaId.value_or(0));
    for (int i = 0; i < _area->ChildCount(); ++i) {
        engine::Object& anchor = _area->Child(i);
        engine::Object* made = engine::Instantiate("Quest/AreaNode", &anchor);
        AreaNode* node = made ? made->Get<AreaNode>() : nullptr;
        if (node) node->OnBtnAction = [this](AreaNode& tapped) { OnButtonEvent(tapped); };
    }
    // RefreshNode returns at once while this flag is false, so it has to be set before the call. A
    // mode given to SetWorldSprite before Start is already in _mapMode and reaches the nodes here.
    _isStart = true;
    RefreshNode(_mapMode);
}

int32_t WorldMapController::IdOf(int32_t normalId) const {
    // Hard ids follow the Normal ones: area 3 stays 3 in the Normal mode and becomes 3 +
    // QuestMode::Areas in the Hard mode.
    return _mapMode == MapMode::Hard ? normalId + QuestMode::Areas : normalId;
}

void WorldMapController::RefreshNode(MapMode mode) {
    if (!_isStart) return;
    _mapMode = mode;
    CurrentAreaId = std::max(CurrentAreaId, 1);
    for (int i = 0; i < _area->ChildCount(); ++i) {
        engine::Object& anchor = _area->Child(i);
        AreaNode* node = anchor.GetBelow<AreaNode>();
        int32_t id = 0;
        // The anchor's name is the area's Normal id, so the node below an anchor named "7" shows
        // area 7. Anchors without a node or with a name that isn't a number are skipped.
        if (!node || !engine::FromText(anchor.Name(), id)) continue;
        node->Set(id, mode);
        Refresh(*node);
    }
}

void WorldMapController::Refresh(AreaNode& node) {
    // The status and the current mark go by the id of the present mode, while clouds and weather
    // go by the Normal id, because both modes share them.
    const int32_t id = IdOf(node.AreaId());
    node.Status = node.AreaId() > 0 ? GetAreaStatus(id) : AreaStatus::Lock;
    node.IsCurrent = id == CurrentAreaId;
    // SetStatus draws from Status and IsCurrent, so both must be up to date before this call.
    node.SetStatus();
    SetLockMask(node.AreaId(), node.Status == AreaStatus::Lock);
    if (node.Status == AreaStatus::Lock) SetParticle(node.AreaId());
}

void WorldMapController::SetLockMask(int32_t normalId, bool isLocked) {
    if (engine::Object* clouds = _clouds->Find(std::to_string(normalId))) clouds->SetActive(isLocked);
}

// Hides the area's weather. It stays hidden until the scene is opened again, even when the other mode shows
// the area open.
void WorldMapController::SetParticle(int32_t normalId) {
    if (engine::Object* weather = _areaParticle->FindChild(std::to_string(normalId)))
        weather->SetActive(false);
}

void WorldMapController::SetFocus(float scale, float seconds) {
    if (auto* scaling = GetObject().Get<MapScalingController>()) scaling->StartTweenAutoFocus(scale, seconds);
}

void WorldMapController::InitPos(int32_t areaId) {
    const Player* player = PlayerManager::Player();
    QuestCamera* camera = QuestCamera::Instance();
    if (!player || !camera) return;
    if (areaId < 1) areaId = player->QuestAttr->CurrentQuestArea();
    // Ids of both modes are accepted: 2 and 2 + QuestMode::Areas both give index 1, the second
    // place. An id above the Hard range leaves the camera where it is.
    if (areaId >= 1 && areaId <= 2 * QuestMode::Areas)
        camera->SetPos(Places[(areaId - 1) % QuestMode::Areas]);
}

// Area 1 is open without conditions. Any other area needs every quest of its previous area cleared
// and CurrentQuestArea at its own id or beyond; it stays locked when the previous area is negative
// or has no data.
bool WorldMapController::CheckUnlock(const NormalAreaMst& area) {
    if (area.Id == 1) return true;
    const Player* player = PlayerManager::Player();
    if (!player || area.PreviousAreaId < 0) return false;
    const NormalAreaMst* previous = QuestMstDataManager::Instance()->GetNormalAreaMst(area.PreviousAreaId);
    if (!previous) return false;
    for (const NormalQuestMst* quest : previous->QuestList)
        if (!player->QuestAttr->IsQuestCleared(quest->Id)) return false;
    return player->QuestAttr->CurrentQuestArea() >= area.Id;
}

WorldMapController::AreaStatus WorldMapController::GetAreaStatus(int32_t areaId) const {
    const Player* player = PlayerManager::Player();
    const NormalAreaMst* area = QuestMstDataManager::Instance()->GetNormalAreaMst(areaId);
    if (!player || !area || !CheckUnlock(*area)) return AreaStatus::Lock;
    // The first uncleared quest in list order decides. If it is the front one, the area is New; if
    // two of five are cleared and the third is not, it is None, meaning open but unfinished. With
    // all cleared, a single quest below MAX_STAR makes it Clear instead of Complete.
    bool hasAllStars = true;
    for (const NormalQuestMst* quest : area->QuestList) {
        if (!player->QuestAttr->IsQuestCleared(quest->Id))
            return quest == area->QuestList.front() ? AreaStatus::New : AreaStatus::None;
        hasAllStars = hasAllStars && QuestMode::StarCount(quest->Id) == Constants::MAX_STAR;
    }
    return hasAllStars ? AreaStatus::Complete : AreaStatus::Clear;
}

void WorldMapController::SetWorldSprite(MapMode mode) {
    _mapMode = mode;
    const bool isHard = mode == MapMode::Hard;
    _statueShadow->SetActive(!isHard);
    _skyImageLight->SetActive(isHard);
    // Pictures walks the same children in the same order, so index i belongs to child i. A child
    // whose sprite doesn't load keeps its present one.
    const auto pictures = Pictures(mode);
    for (int i = 0; i < _islands->ChildCount(); ++i)
        if (auto* image = _islands->Child(i).Get<engine::Image>())
            if (const auto sprite = engine::Assets::Load<engine::Sprite>(pictures[i]))
                image->SetSprite(sprite);
}

std::vector<std::string> WorldMapController::Pictures(MapMode mode) const {
    const std::string folder =
        mode == MapMode::Hard ? "Asset/Quest/World/Hard/" : "Asset/Quest/World/Normal/";
    std::vector<std::string> pictures;
    for (int i = 0; i < _islands->ChildCount(); ++i) pictures.push_back(folder + _islands->Child(i).Name());
    return pictures;
}

void WorldMapController::SetIsActive(bool isActive) {
    _worldCanvas->GetObject().SetActive(isActive);
    // Hiding the map leaves the header and the music as they are.
    if (!isActive) return;
    HomeOverlay::Get().ShowHeader(false);
    PlayTownMusic();
}

void WorldMapController::OnButtonEvent(AreaNode& node) {
    // When a story scene takes the tap, the current area stays unchanged and the callback isn't
    // called.
    if (StoryManager::Instance()->EnterAreaScenario(node.AreaId())) return;
    CurrentAreaId = IdOf(node.AreaId());
    if (EventCallback) EventCallback(CurrentAreaId, true, node.Status);
    // The callback may have hidden the world map. Only if it is still active are the nodes
    // redrawn, which moves the current mark to the tapped area.
    if (IsActive()) RefreshNode(_mapMode);
}

}  // namespace game
