#pragma once

#include <string>

#include "engine/graphics/SpriteRenderer.h"
#include "engine/graphics/Text.h"
#include "engine/objects/Fields.h"
#include "game/town/BuildingBalloon.h"
#include "game/town/BuildingColliderSprite.h"
#include "game/town/BuildingGrid.h"

namespace game {

class BuildingInfo;

// What the player sees on a place and touches there: the picture of what stands on it, and its badge.
class BuildingContent : public engine::Component {
public:
    void SetInfo(int32_t level);  // the place's building at that level, or its empty plot
    void SetLevel(Msg::BuildingType type, int32_t level);
    // Shows a scaffold. Landmarks keep the picture that they have.
    void SetUnderConstruction(Msg::BuildingType type);
    void ClearColliderSprite(Msg::BuildingType type);

    void SetActiveHud(bool value);  // shows the badge's level
    void UpgradeIcon();             // shows or hides the sign that the building can be upgraded
    bool IsUpgradeable() const;
    void Select(bool value);
    void SetSelect(bool value);  // changes only the badge
    void Flashing(bool value);
    void EnableWasteland(bool locked);
    void SetBalloon(Msg::BuildingType type, int32_t taskId, bool value);
    void FullBallon(bool value);
    engine::Vec2 GetBalloonPos() const;
    void CollectionItem();
    void UpdateLevelPos();
    void Clear();  // destroys this object and the badge

    void Awake() override;

private:
    void Show(const std::string& path);

    engine::Setting<std::string> _hudTemplate{this, "_hudTemplate", "Building/BuildingInfo"};
    engine::Ref<BuildingGrid> _buildingGrid;
    engine::Ref<BuildingInfo> _buildingInfo;
    engine::Ref<BuildingColliderSprite> _colliderSprite;
};

// A building's badge: its level and name, whether it can be upgraded, and a balloon when there is something
// to collect.
class BuildingInfo : public engine::Component {
public:
    enum class BuildingHud { Balloon = 0, LevelUp = 1, Level = 2, LevelBack = 3, Name = 4 };

    engine::Ref<BuildingGrid> BaseGrid;

    void SetName(Msg::BuildingType type);
    void SetLevelUp(int32_t level);  // ignores a lower level than before
    void AjustPos(float x, float y);
    void SetVisible(BuildingHud hud, bool value);  // for Name, true hides it
    void SetBalloon(Msg::BuildingType type, int32_t taskId, bool value);
    void CreateBollon(Msg::BuildingType type, int32_t taskId);
    void RemoveBollon();
    void FullBallon(bool value);
    engine::Vec2 GetBalloonPos() const;

    // --- A tap on the balloon ---
    void OnCollect(Msg::BuildingType type, engine::Vec2 balloonPos);
    void CollectionItem();
    void CollectChara(engine::Vec2 balloonPos);
    int32_t GetCollectionNum() const;
    void OnCollectChara();

    void Awake() override;

private:
    engine::Field<engine::Object> _levelUpImage{this, "_levelUpImage"},
        _levelBackImage{this, "_levelBackImage"}, _subnamePanel{this, "_subnamePanel"},
        _balloonTransform{this, "_balloonTransform"}, _infoTransform{this, "_infoTransform"},
        _levelTransform{this, "_levelTransform"};
    engine::Field<engine::Text> _levelText{this, "_levelText"}, _subnameText{this, "_subnameText"};
    engine::Ref<BuildingBalloon> _buildingBalloon;
};

// The island in front of the town: a gate and a temple that grow with it.
class BuildingFront : public engine::Component {
public:
    void ActiveGrid(bool value);
    void SetLevel(int32_t level);

private:
    engine::Field<engine::SpriteRenderer> _templeSprite{this, "_templeSprite"};
    engine::Field<engine::Object> _gridSprite{this, "GridSprite"};
};

}  // namespace game
