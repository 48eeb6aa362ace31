#pragma once

#include "game/town/BuildingColliderSprite.h"

// The kinds of pictures that stand on the places of the town.
namespace game {

// An ordinary building.
class BuildingSprite : public BuildingColliderSprite {
public:
    void ReadySelectOrder(int32_t placeId, float x, float y, Msg::BuildingType type) override;
    void Relocate(int32_t placeId1, int32_t placeId2) override;
    void SetZ() override;
    void FlashOn() override { Pulse(); }
    void FlashOff() override { StopPulse(); }
};

// The scaffold around a building.
class UnderConstructSprite : public BuildingSprite {};

// The sky port, the arena and the academy have places of their own. They change with their level, and never
// move.
class LandmarkSprite : public BuildingColliderSprite {
public:
    void Start() override;
    void ReadySelectOrder(int32_t placeId, float x, float y, Msg::BuildingType type) override;
    void Set() override;
    bool IsFor(Msg::BuildingType type) const override { return type == looks_.type; }

protected:
    struct Looks {
        Msg::BuildingType type;
        const char* states[3];  // up to level 9, up to 19, and above
    };
    explicit LandmarkSprite(Looks looks) : looks_(looks) {}
    // Calls BuildingManager::LoadCitySprite for a part of this picture. Does nothing when `part` is null.
    void LoadPart(engine::SpriteRenderer* part, const char* name);

private:
    Looks looks_;
};

class StrongholdSprite : public LandmarkSprite {
public:
    StrongholdSprite()
        : LandmarkSprite(
              {Msg::SkyPort, {"anime_Stronghold001", "anime_Stronghold003", "anime_Stronghold004"}}) {}
    void Start() override;

private:
    engine::Field<engine::SpriteRenderer> _castle_1_1{this, "_castle_1_1", engine::Optional};
};

class ArenaSprite : public LandmarkSprite {
public:
    ArenaSprite()
        : LandmarkSprite(
              {Msg::Arena, {"anime_ArenaSprite001", "anime_ArenaSprite002", "anime_ArenaSprite003"}}) {}
};

class AcademySprite : public LandmarkSprite {
public:
    AcademySprite()
        : LandmarkSprite({Msg::Academy, {"anime_Academy001", "anime_Academy003", "anime_Academy004"}}) {}
    void Start() override;

private:
    engine::Field<engine::SpriteRenderer> _academy_3{this, "_academy_3", engine::Optional};
};

// An empty plot.
class WastelandSprite : public BuildingColliderSprite {
public:
    void ReadySelectOrder(int32_t placeId, float x, float y, Msg::BuildingType type) override;
    void Relocate(int32_t placeId1, int32_t placeId2) override;
    void SetZ() override;
    void FlashOn() override { Pulse(); }
    void FlashOff() override { StopPulse(); }
    void EnabledSprite(bool show) override;
};

// The arena's empty plot. It is visible before the arena can be built.
class WastelandArenaSprite : public BuildingColliderSprite {
public:
    void ReadySelectOrder(int32_t placeId, float x, float y, Msg::BuildingType type) override;
    void Set() override;
    void SetZ() override;
    void EnabledSprite(bool show) override;

private:
    static bool IsAllowed();
    engine::Field<engine::SpriteRenderer> _spriteRendererGlow{this, "_spriteRendererGlow", engine::Optional};
};

class WastelandAcademySprite : public BuildingColliderSprite {
public:
    void ReadySelectOrder(int32_t placeId, float x, float y, Msg::BuildingType type) override;
    void SetZ() override;
    void EnabledSprite(bool show) override;
};

}  // namespace game
