/*
 * Sends walkers through the town along a graph of points from the master data. A Walker keeps the
 * point it comes from and the one it heads for; GoNext starts a tween, whose completion picks the
 * next point and calls GoNext again, so the walk keeps itself going. WalkerController sets the
 * number of walkers and their starting points by the sky port's level, and lends each one
 * SetRoute, which picks a side of the street. SetNext has to come before SetRoute, and both before
 * GoNext, since each reads what was set before.
 */
#include "game/town/Walker.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <utility>

#include "data/masterdata/BuildingMstDataManager.h"
#include "engine/assets/Layout.h"
#include "engine/base/Random.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Tween.h"
#include "game/town/BuildingUtility.h"

using engine::Random;
using engine::Vec2;

namespace game {
namespace {

const MstList<WalkerMst>& Points() { return BuildingRules().WalkerMstList; }

// Needs at least one id, since it reads an element without a check.
int32_t AnyOf(const std::vector<int32_t>& ids) {
    return ids[static_cast<size_t>(Random::Range(0, static_cast<int>(ids.size())))];
}

Vec2 PlaceOf(int32_t pointId) {
    const WalkerMst* point = Points().Find(pointId);
    return point ? Vec2{point->PosX, point->PosY} : Vec2();
}

}  // namespace

// --- Walker ----------------------------------------------------------------------------------------------

void Walker::Set(int32_t pointId) {
    SetNext(pointId);
    if (SetRoute) SetRoute(*this);
    // With no way on, or no free side of the street, the walker is given up before it is placed;
    // InitialPlace checks for this afterwards.
    if (!NextId || Route == WalkingRoute::None) {
        GetObject().Destroy();
        return;
    }
    GetObject().place.SetWorldPosition(PlaceOf(pointId));
    // Gives 0 or 1; SetDirection plays the girl's animations for 1.
    Type = Random::Range(0, 2);
    GoNext();
}

void Walker::SetNext(int32_t pointId) {
    const int32_t previous = std::exchange(CurrentId, pointId);
    // Zero stands for nowhere to go, and makes GoNext stop.
    NextId = 0;
    const WalkerMst* point = Points().Find(pointId);
    if (!point) return;
    std::vector<int32_t> ways;
    for (const int32_t id : point->NextIdList)
        if (const WalkerMst* next = Points().Find(id);
            next && next->LockId <= BuildingUtility::SkyPortLevel())
            ways.push_back(id);
    if (ways.empty()) return;
    // Walkers turn back only at dead ends.
    if (ways.size() > 1) std::erase(ways, previous);
    // Coming from 4 to a point with the ways 4 and 6, it goes on to 6; with 4 alone it turns
    // round.
    NextId = AnyOf(ways);
    // The manner of walking changes only where both ends of the stretch agree; otherwise the last
    // one is kept.
    if (point->WalkingType == Points().Find(NextId)->WalkingType)
        _walkingType = static_cast<WalkingType>(point->WalkingType);
}

Vec2 Walker::GetNextOffset() const {
    return {0, Route == WalkingRoute::Top ? _offset : Route == WalkingRoute::Bottom ? -_offset : 0};
}

void Walker::GoNext() {
    if (!NextId) return;
    const Vec2 position = GetObject().place.WorldPosition(), target = PlaceOf(NextId) + GetNextOffset();
    SetDirection(target);
    engine::Place& place = GetObject().place;
    // The time grows with the distance, which keeps the pace even: 2 units at a _moveTime of 3
    // take 6.
    engine::Tweens::MoveAlong(GetObject(), GetPath(target), (position - target).Length() * _moveTime,
                              engine::Tweens::Path::Straight)
        .SetEase(engine::Ease::Linear)
        .OnUpdate([&place] { place.SetZ(place.WorldPosition().y); })
        .OnComplete([this] {
            SetNext(NextId);
            // Kept before SetRoute may change Route, so that GetPath can tell that the side
            // changes on the next stretch.
            _oldRoute = Route;
            if (SetRoute) SetRoute(*this);
            // On the way a blocked street is no reason to vanish, unlike in Set: the walker goes
            // on in the middle.
            if (Route == WalkingRoute::None) Route = WalkingRoute::Middle;
            GoNext();
        });
}

// How far it has to step aside to change its side of the street.
float Walker::GetPathOffset() const {
    const auto side = [](WalkingRoute route) {
        return route == WalkingRoute::Top ? 1 : route == WalkingRoute::Bottom ? -1 : 0;
    };
    if (_oldRoute == WalkingRoute::None || Route == WalkingRoute::None) return 0;
    // From Top to Bottom this is (-1 - 1) * _offset, two steps down; from Middle to Top it is one
    // step up.
    return static_cast<float>(side(Route) - side(_oldRoute)) * _offset;
}

std::vector<Vec2> Walker::GetPath(Vec2 target) const {
    const Vec2 start = GetObject().place.WorldPosition();
    std::vector<Vec2> path;
    // The extra point a tenth of the way along makes the walker step aside early, not gradually
    // over the whole stretch.
    if (Route != _oldRoute) path.push_back(engine::Lerp(start, target, 0.1f) + Vec2{0, GetPathOffset()});
    if (_walkingType == WalkingType::Zigzag)
        for (const float part : {0.33f, 0.66f})
            path.push_back(engine::Lerp(start, target, part) +
                           Vec2{Random::Range(-0.05f, 0.05f), Random::Range(-0.05f, 0.05f)});
    // The target itself is never shifted at random, so deviations don't add up from stretch to
    // stretch.
    path.push_back(target);
    return path;
}

float Walker::GetAngle(Vec2 from, Vec2 to) {
    // With x before y the angle runs clockwise from straight up: right is 90, down 180. Left comes
    // out as -90 and becomes 270.
    const float angle = std::atan2(to.x - from.x, to.y - from.y) * 180 / std::numbers::pi_v<float>;
    return angle < 0 ? angle + 360 : angle;
}

void Walker::SetDirection(Vec2 target) {
    auto* animator = Get<engine::Animator>();
    if (!animator) return;
    const float angle = GetAngle(GetObject().place.WorldPosition(), target);
    const bool isDown = angle > 90 && angle < 270;
    animator->Play(isDown ? Type ? "anime_city_chara_walk_girl_f" : "anime_city_chara_walk_guy_f"
                   : Type ? "anime_city_chara_walk_girl_b"
                          : "anime_city_chara_walk_guy_b");
    if (auto* sprite = GetObject().GetBelow<engine::SpriteRenderer>())
        sprite->SetFlipX(isDown ? angle < 180 : angle > 180);
}

// --- WalkerController ------------------------------------------------------------------------------------

void WalkerController::Start() {
    UpdateMax();
    UpdateWalkingPoints();
    std::vector<int32_t> taken;
    for (int32_t i = 0; i < _max; ++i) {
        const int32_t index =
            BuildingUtility::ExcludedRandom(0, static_cast<int32_t>(_walkingPoints.size()), taken);
        // Each point is used once, so with 5 points and a _max of 8 the loop ends after 5;
        // SpawnCoroutine brings the others.
        if (index < 0) break;
        taken.push_back(index);
        InitialPlace(_walkingPoints[static_cast<size_t>(index)]);
    }
    StartRoutine(SpawnCoroutine());
}

void WalkerController::UpdateNum() {
    UpdateMax();
    UpdateWalkingPoints();
    StartRoutine(SpawnCoroutine());
}

void WalkerController::UpdateMax() {
    struct Step {
        int32_t fromLevel, more;
    };
    // Has to stay sorted from the highest level down, since the first match wins: level 13 stops
    // at 12 and adds 10.
    constexpr Step Steps[] = {{19, 14}, {16, 12}, {12, 10}, {6, 8}, {4, 6}, {3, 4}, {2, 2}};
    const int32_t level = BuildingUtility::SkyPortLevel();
    const auto* found =
        std::ranges::find_if(Steps, [level](const Step& step) { return level >= step.fromLevel; });
    _max = _initialNum + (found == std::end(Steps) ? 0 : found->more);
}

void WalkerController::UpdateWalkingPoints() {
    _walkingPoints.clear();
    _spawnPoints.clear();
    for (const WalkerMst& point : Points()) {
        if (point.LockId > BuildingUtility::SkyPortLevel()) continue;
        _walkingPoints.push_back(point.PlaceId);
        if (point.IsSpawn) _spawnPoints.push_back(point.PlaceId);
    }
}

void WalkerController::InitialPlace(int32_t pointId) {
    engine::Object* object = engine::Instantiate(_walker.Get(), _walkers.Get());
    auto* walker = object ? object->Get<Walker>() : nullptr;
    if (!walker) return;
    // Has to be set before Set, which already asks for a route.
    walker->SetRoute = Guard([this](Walker& who) { SetRoute(who); });
    walker->Set(pointId);
    if (!object->IsDestroyed()) Add(*walker);
}

void WalkerController::Spawn() {
    constexpr int32_t MainStreet = 3;
    InitialPlace(_spawnPoints.empty() ? MainStreet : AnyOf(_spawnPoints));
}

engine::Routine WalkerController::SpawnCoroutine() {
    // Lets only one spawning loop run, however often UpdateNum is called; the running loop sees
    // the new _max by itself.
    if (std::exchange(_inSpawn, true)) co_return;
    while (static_cast<int32_t>(_walkerList.size()) < _max) {
        co_await engine::Seconds(10);
        // A walker that gives up at once isn't added to the list, so the loop tries again after
        // another wait.
        Spawn();
    }
    _inSpawn = false;
}

void WalkerController::SetRoute(Walker& walker) {
    using Route = Walker::WalkingRoute;
    const Route first = walker.Route;
    for (const auto& other : _walkerList) {
        if (!other || other == &walker || !other->NextId || !walker.NextId) continue;
        // Only walkers on the same stretch in the opposite direction count: one from 3 to 4 meets
        // one from 4 to 3.
        const bool comesTowards = walker.CurrentId == other->NextId && walker.NextId == other->CurrentId;
        if (!comesTowards || other->Route != walker.Route) continue;
        walker.Route = walker.Route == Route::Top      ? Route::Bottom
                       : walker.Route == Route::Bottom ? Route::Middle
                                                       : Route::Top;
        // Back at the side it started with, all three have been tried. From Middle, oncoming
        // walkers met in the order Middle, Top, Bottom lead to None.
        if (walker.Route == first) {
            walker.Route = Route::None;
            return;
        }
    }
}

}  // namespace game
