/*
 * Builds the map of one quest area and opens a quest when the player taps it. Set() has to run
 * before Start(): it stores the area and creates the object that holds the places, and Start()
 * then puts nodes on the places and ways between neighbours. A node gets its status from the
 * player's current quest and draws itself by it. A tap goes from the node through OnBtnAction to
 * ReadyQuest(), which leads to a story, the tutorial or the quest's page.
 */
#include "game/quest/AreaMap.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "data/masterdata/QuestMstDataManager.h"
#include "data/playerdata/QuestComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Layout.h"
#include "engine/base/Format.h"
#include "engine/render/Sprite.h"
#include "framework/shared/HomeOverlay.h"
#include "framework/widget/ButtonExtension.h"
#include "game/assets/AssetManager.h"
#include "game/quest/QuestMode.h"
#include "game/sound/PostSound.h"
#include "game/sound/SceneMusic.h"
#include "game/story/StoryManager.h"
#include "game/tutorial/TutorialManager.h"

namespace game {
namespace {

constexpr int32_t FirstQuest = 101;

}  // namespace

namespace MapArea {

// --- The way between two quests --------------------------------------------------------------------------

void QuestEdge::SetDistance(float length) { _arrowsImage->GetObject().place.SetWidth(length); }

void QuestEdge::SetAlready(bool isOpen) {
    _arrowsImage->SetColor(isOpen ? engine::Color::White() : engine::Color{0.5f, 0.5f, 0.5f, 1});
}

// --- A quest ---------------------------------------------------------------------------------------------

void QuestNode::Awake() {
    // No sound here, because ReadyQuest() plays one itself once it accepts the tap; a locked quest
    // stays silent.
    BindDelayedTap(*_questBtn, UiSound::None, [this] { OnTap(); });
}

void QuestNode::Start() {
    if (!QuestMstDataManager::Instance()->GetNormalQuestMst(AreaId, QuestId)) {
        Status = QuestStatus::Lock;
        SetStatus();
    }
    SetStar();
    SetBossImage();
    _numberText->SetText(std::to_string(QuestNo));
}

void QuestNode::SetStatus() {
    const bool isLocked = Status == QuestStatus::Lock, isCurrent = Status == QuestStatus::Current;
    // The edge is the way that leads to this quest; it may be null, as for the first one.
    if (Edge) Edge->SetAlready(!isLocked);
    _numberText->GetObject().SetActive(!isLocked);
    _numberText->SetColor(isCurrent ? engine::Color::Bytes(0x33, 0xF5, 0xC1) : engine::Color::White());
    _lockImage->GetObject().SetActive(isLocked);
    _numberImage->SetSprite(engine::LoadSprite(isLocked                    ? "ui/quest-node-locked"
                                               : isCurrent                 ? "ui/quest-node-current"
                                               : QuestMode::IsHard(AreaId) ? "ui/quest-node-hard"
                                                                           : "ui/quest-node"));
    // Neither test matches QuestStatus::None, so such a quest gets the look of a cleared one.
    _clearGlow->SetActive(!isLocked && !isCurrent);
    _currentCursor->SetActive(isCurrent);
}

// Shows how many stars the player has, not which ones.
void QuestNode::SetStar() {
    const int count = QuestMode::StarCount(QuestId);
    for (int i = 0; i < _starImage.Count(); ++i) _starImage[i]->GetObject().SetActive(i < count);
}

void QuestNode::SetBossImage() {
    _bossImage->GetObject().SetActive(false);
    // The first boss in the list gives the picture; without one the image stays hidden.
    for (const auto* monster : QuestMstDataManager::Instance()->GetAllMostersInQuest(AreaId, QuestId)) {
        if (!monster || !monster->IsBoss) continue;
        _bossImage->SetSprite(AssetManager::Instance()->LoadMonsterIcon(monster->MonsterId));
        _bossImage->GetObject().place.SetPosition(BossPos);
        return _bossImage->GetObject().SetActive(true);
    }
}

void QuestNode::OnTap() {
    if (Status != QuestStatus::Lock && OnBtnAction) OnBtnAction(*this);
}

}  // namespace MapArea

// --- The map ---------------------------------------------------------------------------------------------

// The Hard mode has the same areas under other ids.
static int32_t NormalId(int32_t areaId) { return (areaId - 1) % QuestMode::Areas + 1; }

void AreaMapController::Set(int32_t areaId, MapMode mode) {
    AreaId = areaId;
    _mapMode = mode;
    // The order must match that of Pictures(), since the loop pairs them by index. A picture that
    // isn't found leaves the image as it was.
    engine::Image* const images[] = {_back.Get(), _island.Get(), _lighting.Get()};
    const auto pictures = Pictures(areaId, mode);
    for (size_t i = 0; i < pictures.size(); ++i)
        if (const auto picture = engine::Assets::Load<engine::Sprite>(pictures[i]))
            images[i]->SetSprite(picture);
    // With 10 areas, say, area 12 gives (12 - 1) % 10 + 1 = 2, so the Hard mode reuses the places
    // of AreaMap2.
    engine::Instantiate(engine::Format("Quest/MapArea/AreaMap{0}", NormalId(areaId)), _places.Get());
}

// Area 3 in Normal mode gives "Asset/Quest/Area/Normal/area_03" for the island, and the same with
// "_lighting" added for its light.
std::vector<std::string> AreaMapController::Pictures(int32_t areaId, MapMode mode) {
    const char* folder = mode == MapMode::Hard ? "Hard" : "Normal";
    const std::string island = engine::Format("Asset/Quest/Area/{0}/area_{1:00}", folder, NormalId(areaId));
    return {engine::Format("Asset/Quest/World/{0}/Islands_Background", folder), island, island + "_lighting"};
}

// The quests stand where the map has a place for them, each at the end of the way from the one before it.
void AreaMapController::Start() {
    const NormalAreaMst* area = QuestMstDataManager::Instance()->GetNormalAreaMst(AreaId);
    if (!area) return;
    // Carries the way made at one quest over to the next, whose node it belongs to.
    engine::Ref<MapArea::QuestEdge> edge;
    for (const NormalQuestMst* quest : area->QuestList) {
        const QuestInfo* info = GetQuestInfo(quest->Id % 100);
        if (!info) continue;
        if (QuestNode* node = CreateNode(*quest, *info)) {
            node->Edge = edge;
            // Only now, because SetStatus() also colours the edge assigned above.
            node->SetStatus();
        }
        // A way is made only if the area has a next quest, so none leads on from the last.
        edge = area->GetQuestMst(quest->Id + 1) ? CreateEdge(*info) : nullptr;
    }
    PlayBattleMusic(AreaId);
}

const QuestInfo* AreaMapController::GetQuestInfo(int32_t questNo) const {
    const auto places = _places->GetAllBelow<QuestInfo>();
    const auto found = std::ranges::find_if(places, [&](auto* place) { return place->QuestNo == questNo; });
    return found == places.end() ? nullptr : *found;
}

MapArea::QuestEdge* AreaMapController::CreateEdge(const QuestInfo& from) const {
    const QuestInfo* next = GetQuestInfo(from.QuestNo + 1);
    engine::Object* made = next ? engine::Instantiate("Quest/QuestEdge", _edges.Get()) : nullptr;
    auto* edge = made ? made->Get<MapArea::QuestEdge>() : nullptr;
    if (!edge) return nullptr;
    // From (100, 50) to (130, 90) the way is (30, 40): its length is 50, and its angle about 53.1
    // degrees after the conversion from radians.
    const engine::Vec2 start = from.GetObject().place.Position(),
                       way = next->GetObject().place.Position() - start;
    edge->SetDistance(std::hypot(way.x, way.y));
    made->place.SetPosition(start);
    made->place.SetRotation(std::atan2(way.y, way.x) * 180 / std::numbers::pi_v<float>);
    return edge;
}

MapArea::QuestNode* AreaMapController::CreateNode(const NormalQuestMst& quest, const QuestInfo& info) {
    engine::Object* made = engine::Instantiate("Quest/QuestNode", _quest.Get());
    QuestNode* node = made ? made->Get<QuestNode>() : nullptr;
    if (!node) return nullptr;
    made->SetName(engine::Format("Quest{0}", info.QuestNo.Get()));
    // The node's own Start() uses the ids, the number and the boss position, so they have to be
    // set before it runs.
    node->AreaId = AreaId;
    node->QuestId = quest.Id;
    node->QuestNo = info.QuestNo;
    node->BossPos = info.BossPos;
    node->OnBtnAction = [this](QuestNode& tapped) { ReadyQuest(tapped); };
    node->Status = GetQuestStatus(quest);
    constexpr int32_t Special = 1, Boss = 2;
    made->place.SetPosition(info.GetObject().place.Position());
    made->place.SetScale(quest.StageType == Boss ? 1.25f : quest.StageType == Special ? 1.1f : 1.f);
    return node;
}

// This relies on ids that rise in the order of play. If the current quest is 103, then 102 is
// Clear and 104 is Lock. If the player has none yet (0), quest 101 becomes the current one, and
// 102 is locked because 102 > 0. CurrentQuestId is written anew at each call, unless the map is
// complete or there is no player.
AreaMapController::QuestStatus AreaMapController::GetQuestStatus(const NormalQuestMst& quest) {
    if (IsComplete) return QuestStatus::Clear;
    const Player* player = PlayerManager::Player();
    if (!player) return QuestStatus::None;
    CurrentQuestId = player->QuestAttr->CurrentQuestId();
    if (CurrentQuestId < 1 && quest.Id % 100 == 1) CurrentQuestId = quest.Id;
    if (quest.Id == CurrentQuestId) return QuestStatus::Current;
    return quest.Id > CurrentQuestId ? QuestStatus::Lock : QuestStatus::Clear;
}

void AreaMapController::SetIsActive(bool isActive) {
    GetObject().SetActive(isActive);
    if (!isActive) return;
    // Back() sets this, and ReadyQuest() ignores taps until it is cleared.
    _isBack = false;
    HomeOverlay::Get().ShowHeader(false);
    PlayBattleMusic(AreaId);
}

void AreaMapController::Back() {
    _isBack = true;
    if (EventCallback) EventCallback(IsFromWorldMap ? 0 : AreaId);
}

void AreaMapController::ReadyQuest(QuestNode& node) {
    // Stops a second tap from opening another page, and ignores taps once the player has chosen to
    // go back.
    if (_isBack || _pageTop) return;
    PostSe(UiSound::Play_ui_select_b);
    const Player* player = PlayerManager::Player();
    // Until it is cleared, the first quest skips the check for a story and starts the tutorial
    // after opening its page.
    if (node.QuestId == FirstQuest && player && !player->QuestAttr->IsQuestCleared(FirstQuest)) {
        TutorialCallQuest(FirstQuest);
        return TutorialManager::Instance()->Launch101();
    }
    if (StoryManager::Instance()->EnterQuestPrelogueScenario(AreaId, node.QuestId)) return;
    TutorialCallQuest(node.QuestId);
}

// Serves ordinary taps too, not just the tutorial. Keeping the page in _pageTop is what makes
// ReadyQuest() refuse further taps.
void AreaMapController::TutorialCallQuest(int32_t questId) {
    CurrentQuestId = questId;
    _pageTop = PageTop::Open(AreaId, questId);
}

}  // namespace game
