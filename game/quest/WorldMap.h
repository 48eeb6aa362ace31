#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/controls/Button.h"
#include "engine/graphics/Canvas.h"
#include "engine/graphics/Image.h"
#include "engine/graphics/Text.h"
#include "engine/motion/Animator.h"
#include "engine/objects/Fields.h"
#include "framework/widget/LocalizeText.h"

namespace game {

struct NormalAreaMst;

enum class MapMode : int32_t { Normal = 0, Hard = 1 };

// An area on the world map. In the Hard mode it stands for that area's other version, and keeps its number.
class AreaNode : public engine::Component {
public:
    enum class AreaStatus : int32_t { None = 0, New = 1, Clear = 2, Complete = 3, Lock = 4 };

    AreaStatus Status = AreaStatus::None;
    bool IsCurrent = false;
    std::function<void(AreaNode& node)> OnBtnAction;

    int32_t AreaId() const { return _areaId; }  // in the Normal mode
    void Set(int32_t areaId, MapMode mode);
    void SetStatus();

    void Awake() override;

private:
    engine::Field<engine::Text> _statusText{this, "_statusText"}, _numberText{this, "_numberText"};
    engine::Field<LocalizeText> _nameText{this, "_nameText"}, _nameLockText{this, "_nameLockText"};
    engine::Field<engine::Button> _areaBtn{this, "_areaBtn"};
    engine::Field<engine::Object> _statusBox{this, "_statusBox"}, _nameBoxLock{this, "_nameBoxLock"};
    engine::Field<engine::Image> _currentImage{this, "_currentImage"}, _lockImage{this, "_lockImage"};
    engine::Field<engine::Image> _nameBoxNewImage{this, "_nameBoxNewImage"},
        _nameBoxImage{this, "_nameBoxImage"};
    engine::Field<engine::Image> _nameBoxCompImage{this, "_nameBoxCompImage"};
    engine::Field<engine::Image> _numberBoxNewImage{this, "_numberBoxNewImage"};
    engine::Field<engine::Image> _numberBoxImage{this, "_numberBoxImage"};
    engine::Field<engine::Image> _numberBoxCompImage{this, "_numberBoxCompImage"};
    engine::Field<engine::Animator> _animator{this, "_animator"};
    int32_t _areaId = 0;
};

// The islands of all areas on one large picture.
class WorldMapController : public engine::Component {
public:
    using AreaStatus = AreaNode::AreaStatus;

    // The area at which the world map opens next. To be set before the change of scene; none: the player's
    // own area.
    static inline std::optional<int32_t> FocusAreaId;

    std::function<void(int32_t areaId, bool isFromWorldMap, AreaStatus status)> EventCallback;
    int32_t CurrentAreaId = 0;

    bool IsActive() const { return _worldCanvas->GetObject().IsActiveSelf(); }
    void SetIsActive(bool isActive);
    void SetWorldSprite(MapMode mode);
    // The paths of the pictures of all islands and clouds.
    std::vector<std::string> Pictures(MapMode mode) const;
    void RefreshNode(MapMode mode);
    void InitPos(int32_t areaId);  // below 1: the player's own area
    AreaStatus GetAreaStatus(int32_t areaId) const;
    void SetFocus(float scale, float seconds);  // only for maps with a MapScalingController

    void Start() override;

private:
    static bool CheckUnlock(const NormalAreaMst& area);
    int32_t IdOf(int32_t normalId) const;  // in the present mode
    void Refresh(AreaNode& node);
    void SetLockMask(int32_t normalId, bool isLocked);
    void SetParticle(int32_t normalId);
    void OnButtonEvent(AreaNode& node);

    engine::Field<engine::Canvas> _worldCanvas{this, "_worldCanvas"};
    engine::Field<engine::Object> _area{this, "_area"}, _islands{this, "_islands"}, _clouds{this, "_clouds"};
    engine::Field<engine::Object> _areaParticle{this, "_areaParticle"};  // the weather of some areas
    engine::Field<engine::Object> _statueShadow{this, "_statueShadow"},
        _skyImageLight{this, "_skyImageLight"};
    MapMode _mapMode = MapMode::Normal;
    bool _isStart = false;
};

}  // namespace game
