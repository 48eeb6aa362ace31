#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "engine/objects/Fields.h"
#include "framework/util/Singleton.h"

namespace game {

// Somebody who walks through the streets of the town, from point to point of the master data.
class Walker : public engine::Component {
public:
    enum class WalkingType { Straight = 0, Zigzag = 1 };
    // On which side of the street.
    enum class WalkingRoute { None = 0, Top = 1, Bottom = 2, Middle = 3 };

    int32_t Type = 0;  // 0: a boy
    WalkingRoute Route = WalkingRoute::Top;
    int32_t CurrentId = 0;  // the point that the walker comes from
    int32_t NextId = 0;     // the point that he goes to; 0: he stays
    std::function<void(Walker&)> SetRoute;

    void Set(int32_t pointId);  // begins there, or is destroyed if no way leads on
    void SetNext(int32_t pointId);
    void GoNext();

    static float GetAngle(engine::Vec2 from, engine::Vec2 to);  // degrees from straight up, clockwise

private:
    engine::Vec2 GetNextOffset() const;
    float GetPathOffset() const;
    std::vector<engine::Vec2> GetPath(engine::Vec2 target) const;
    void SetDirection(engine::Vec2 target);

    engine::Setting<float> _moveTime{this, "_moveTime", 20};  // seconds for each unit of the way
    engine::Setting<float> _offset{this, "_offset", 0.08f};   // between the sides of a street
    engine::Setting<WalkingType> _walkingType{this, "_walkingType", WalkingType::Straight};
    WalkingRoute _oldRoute = WalkingRoute::Middle;
};

// Fills the streets: the higher the sky port's level, the more people walk. Those who meet on a street keep
// to different sides.
class WalkerController : public SingletonBehaviour<WalkerController> {
public:
    void Start() override;
    // Adds the walkers of a town that has grown. The game doesn't call it: they come with the next visit.
    void UpdateNum();

    // Changes the walker's side of the street for each other one who comes towards him on the same side. When
    // he has tried all sides, his Route is None.
    void SetRoute(Walker& walker);
    void Add(Walker& walker) { _walkerList.emplace_back(walker); }

private:
    void UpdateMax();
    void UpdateWalkingPoints();
    void InitialPlace(int32_t pointId);
    void Spawn();
    engine::Routine SpawnCoroutine();

    engine::Setting<std::string> _walker{this, "_walker", "Building/Walker"};
    engine::Setting<int> _initialNum{this, "_initialNum", 4};
    engine::Field<engine::Object> _walkers{this, "_walkers"};
    int32_t _max = 0;
    bool _inSpawn = false;
    std::vector<int32_t> _walkingPoints, _spawnPoints;
    std::vector<engine::Ref<Walker>> _walkerList;
};

}  // namespace game
