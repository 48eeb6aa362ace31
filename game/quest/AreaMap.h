#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/controls/Button.h"
#include "engine/graphics/Image.h"
#include "engine/graphics/Text.h"
#include "engine/objects/Fields.h"
#include "game/quest/PageTop.h"
#include "game/quest/WorldMap.h"

namespace game {

struct NormalQuestMst;

// Where a quest stands on its area's map, in both modes. From each, a way leads on to the next number.
class QuestInfo : public engine::Component {
public:
    engine::Setting<int32_t> QuestNo{this, "_questNo"};                             // within the area
    engine::Setting<engine::Vec2> BossPos{this, "_bossPos", engine::Vec2{52, 44}};  // of its boss's picture
};

namespace MapArea {

// The way from one quest to the next.
class QuestEdge : public engine::Component {
public:
    void SetDistance(float length);
    void SetAlready(bool isOpen);

private:
    engine::Field<engine::Image> _arrowsImage{this, "_arrowsImage"};
};

// A quest on its area's map.
class QuestNode : public engine::Component {
public:
    enum class QuestStatus : int32_t { None = 0, Current = 1, Clear = 2, Lock = 3 };

    int32_t AreaId = 0, QuestId = 0, QuestNo = 0;
    engine::Vec2 BossPos;
    engine::Ref<QuestEdge> Edge;  // that leads here
    QuestStatus Status = QuestStatus::None;
    std::function<void(QuestNode& node)> OnBtnAction;

    void SetStatus();

    void Awake() override;
    void Start() override;

private:
    void OnTap();
    void SetStar();
    void SetBossImage();

    engine::Field<engine::Button> _questBtn{this, "_questBtn"};
    engine::Fields<engine::Image> _starImage{this, "_starImage"};
    engine::Field<engine::Image> _lockImage{this, "_lockImage"}, _numberImage{this, "_numberImage"};
    engine::Field<engine::Image> _bossImage{this, "_bossImage"};
    engine::Field<engine::Text> _numberText{this, "_numberText"};
    engine::Field<engine::Object> _clearGlow{this, "_clearGlow"}, _currentCursor{this, "_currentCursor"};
};

}  // namespace MapArea

// One area: its quests in the order in which they are played.
class AreaMapController : public engine::Component {
public:
    using QuestNode = MapArea::QuestNode;
    using QuestStatus = QuestNode::QuestStatus;

    std::function<void(int32_t areaId)> EventCallback;  // called by Back; 0: the world's camera stays
    int32_t AreaId = 0, CurrentQuestId = 0;
    bool IsFromWorldMap = false, IsComplete = false;

    MapMode Mode() const { return _mapMode; }
    void Set(int32_t areaId, MapMode mode);
    static std::vector<std::string> Pictures(int32_t areaId, MapMode mode);  // paths of the large pictures
    void SetIsActive(bool isActive);
    void Back();  // to the world; no quest opens any more until the map is shown again
    void TutorialCallQuest(int32_t questId);

    void Start() override;

private:
    const QuestInfo* GetQuestInfo(int32_t questNo) const;
    MapArea::QuestEdge* CreateEdge(const QuestInfo& from) const;
    QuestNode* CreateNode(const NormalQuestMst& quest, const QuestInfo& info);
    QuestStatus GetQuestStatus(const NormalQuestMst& quest);
    void ReadyQuest(QuestNode& node);

    engine::Field<engine::Image> _back{this, "_back"}, _island{this, "_island"}, _lighting{this, "_lighting"};
    engine::Field<engine::Object> _places{this, "_places"}, _quest{this, "_quest"}, _edges{this, "_edges"};
    MapMode _mapMode = MapMode::Normal;
    bool _isBack = false;
    engine::Ref<PageTop> _pageTop;
};

}  // namespace game
