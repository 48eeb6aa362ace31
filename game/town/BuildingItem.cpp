/*
 * Answers whether the player has enough of something, and flies icons from a building to a counter
 * on the home menu. Move and MovePath plan one flight and start several icons along it, each with
 * its own delay and a slightly different path. Counters or flags shared by the icons' callbacks
 * turn many starts and arrivals into single calls of the caller's actions. The player's balance is
 * only read here, never changed.
 */
#include "game/town/BuildingItem.h"

#include <algorithm>
#include <memory>

#include "data/playerdata/BaseAttrComponent.h"
#include "data/playerdata/RecordExtensions.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "engine/base/Random.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Canvas.h"
#include "engine/motion/Tween.h"
#include "engine/render/Sprite.h"
#include "framework/util/GameObjectUtil.h"
#include "game/town/BuildingManager.h"

using engine::Random;
using engine::Tweens;
using engine::Vec2;

namespace game {
namespace {

// Null while there is no player, so callers check it before use.
const BaseAttrComponent* BaseAttr() {
    const Player* player = PlayerManager::Player();
    return player ? player->BaseAttr : nullptr;
}

// A path a little beside the straight line, so that many items at once spread out.
std::vector<Vec2> GetPath(Vec2 start, Vec2 target) {
    // A start left of zero bends to the right, others to the left. From (-200, 0) to (0, 0),
    // halfway with 40 aside and 0 up, the path passes (-60, 0). The start isn't in the list,
    // because Fly has already put the icon there.
    const auto aside = static_cast<float>(start.x < 0 ? Random::Range(30, 50) : Random::Range(-50, -30));
    const auto up = static_cast<float>(Random::Range(-10, 10));
    return {engine::Lerp(start, target, Random::Range(0.4f, 0.6f)) + Vec2{aside, up}, target};
}

}  // namespace

bool BuildingItem::IsHave(int32_t resourceType, int32_t num) {
    // The range check relies on the order of the enum. Types outside it give false, even for an
    // amount of 0.
    return BaseAttr() && resourceType >= Msg::Rice && resourceType <= Msg::Elixir &&
           PlayerResourceDataShadowEx::Current(BaseAttr()->Resource, resourceType) >= num;
}

bool BuildingItem::IsHaveGem(int32_t num) { return BaseAttr() && BaseAttr()->Gem() >= num; }

int32_t BuildingItem::GetImageCount(int32_t amount) {
    struct Step {
        int32_t upTo, icons;
    };
    // Bounds rise and the first that fits wins: 100 gives 3 icons, 101 gives 5, 20001 falls
    // through to 10. Zero also gives 3.
    constexpr Step Steps[] = {{100, 3}, {1000, 5}, {5000, 7}, {10000, 8}, {20000, 9}};
    for (const Step& step : Steps)
        if (amount <= step.upTo) return step.icons;
    return 10;
}

BuildingItem::Flight BuildingItem::Plan(Vec2 position, HomeOverlay::Target target) const {
    engine::Object* layer = HomeOverlay::Get().Layer();
    // Without an overlay layer the icons fly on the town's own menu canvas.
    if (!layer) layer = &BuildingManager::Instance()->MenueCanvas->GetObject();
    Flight flight{layer, {}, {}};
    const engine::Canvas* canvas = engine::Canvas::Of(*layer);
    // The building lies in the camera's world and the icons on a canvas, so the position goes
    // through screen coordinates into the layer's units. Without a camera or canvas the start
    // keeps its initial value.
    if (const engine::Camera* camera = engine::Camera::Main(); camera && canvas)
        flight.start = layer->place.WorldToLocal(canvas->ScreenToWorld(camera->WorldToScreen(position)));
    if (const engine::Object* icon = HomeOverlay::Get().Find(target))
        flight.target = layer->place.WorldToLocal(icon->place.WorldPosition());
    return flight;
}

void BuildingItem::Fly(const Flight& flight, Msg::ResourceType type, int32_t number, Action onStart,
                       Action onEnd) {
    ResourceImage* image = ResourceImage::Create("Building/ResourceImage", flight.layer, type);
    if (!image) {
        // onStart may be empty, as from MovePath, but onEnd is called unchecked and must be set.
        // Running both here keeps the callers' counts complete.
        if (onStart) onStart();
        onEnd();
        return;
    }
    engine::Object& icon = image->GetObject();
    // Icons that have arrived are destroyed and leave empty references; dropping them keeps the
    // list from growing.
    std::erase_if(flying_, [](const auto& other) { return !other; });
    flying_.emplace_back(icon);
    // Paths are planned in the layer's units but the tween moves in world units, so start and
    // points are converted.
    const engine::Affine toWorld = flight.layer->place.ToWorld();
    icon.place.SetWorldPosition(toWorld * flight.start);
    std::vector<Vec2> points = GetPath(flight.start, flight.target);
    for (Vec2& point : points) point = toWorld * point;
    // A distance of 1000 layer units takes 0.6 s, and icon number 4 sets off 0.2 s after the
    // first.
    Tweens::MoveAlong(icon, points, (flight.target - flight.start).Length() * 0.0001f + 0.5f)
        .SetDelay(static_cast<float>(number) * 0.05f)
        .SetEase(engine::Ease::InQuad)
        .OnStart(std::move(onStart))
        .OnComplete([&icon, onEnd = std::move(onEnd)] {
            icon.Destroy();
            onEnd();
        });
}

void BuildingItem::OnDestroy() {
    for (const auto& icon : flying_)
        if (icon) icon->Destroy();
    SingletonBehaviour::OnDestroy();
}

int32_t BuildingItem::Move(int32_t resourceType, int32_t amount, Vec2 position,
                           std::function<void(bool)> startAction, std::function<void(bool)> endAction,
                           bool isRemoveBallon) {
    using Target = HomeOverlay::Target;
    const auto type = static_cast<Msg::ResourceType>(resourceType);
    // Recruits have a place in the enum's range too, but are refused here; they fly with MovePath.
    if (!BaseAttr() || (type != Msg::Rice && type != Msg::Iron && type != Msg::Elixir)) return 0;
    const int32_t free = PlayerResourceDataShadowEx::Max(BaseAttr()->Resource, type) -
                         PlayerResourceDataShadowEx::Current(BaseAttr()->Resource, type);
    // Full storage gives -1, which callers can tell from 0, where nothing was left over.
    if (free < 1) return -1;

    // With room for 300, an amount of 500 leaves 200, which is also the return value.
    const int32_t overflow = std::max(amount - free, 0);
    const bool isFull = overflow > 0;
    const int32_t count = GetImageCount(isFull ? overflow : amount);
    const Flight flight = Plan(position, type == Msg::Rice   ? Target::Rice
                                         : type == Msg::Iron ? Target::Iron
                                                             : Target::Elixir);
    struct Swarm {
        int32_t toStart, toEnd;
    };
    // The callbacks run after this method has returned, so the counters are shared by them and
    // live as long as the last one.
    const auto swarm = std::make_shared<Swarm>(Swarm{count, count});
    for (int32_t i = 0; i < count; ++i)
        Fly(
            flight, type, i,
            [=] {
                // The last icon to set off reports the start. The balloon goes if the caller
                // demands it or if everything fitted.
                if (--swarm->toStart == 0 && startAction) startAction(isRemoveBallon || !isFull);
            },
            [=] {
                // Only the last arrival reports the end, however many icons fly.
                if (--swarm->toEnd == 0 && endAction) endAction(isFull);
            });
    return overflow;
}

void BuildingItem::MovePath(Vec2 position, int32_t count, std::function<void()> action) {
    if (count < 1) return;
    const Flight flight = Plan(position, HomeOverlay::Target::Heroes);
    const auto isFirst = std::make_shared<bool>(true);
    for (int32_t i = 0; i < count; ++i)
        Fly(flight, Msg::Recruit, i, {}, [=] {
            // The exchange clears the flag as it reads it, so the first arrival runs the action
            // and later ones find false.
            if (std::exchange(*isFirst, false) && action) action();
        });
}

// --- ResourceImage ---------------------------------------------------------------------------------------

ResourceImage* ResourceImage::Create(std::string_view path, engine::Object* parent, Msg::ResourceType type) {
    auto* image = GameObjectUtil::CreatePrefab<ResourceImage>(path, parent);
    // A missing prefab is passed on as null, and Fly then runs its actions without a picture.
    if (image) image->Set(type);
    return image;
}

void ResourceImage::Set(Msg::ResourceType type) {
    // Indexed by distance from Rice, so the names must keep the enum's order from Rice to Elixir.
    constexpr const char* Names[] = {"icon_rice_s", "icon_iron_s", "icon_heroes_s", "icon_eric_s"};
    if (type < Msg::Rice || type > Msg::Elixir) return;
    _image->SetSprite(engine::LoadSprite("AtlasUI/common/" + std::string(Names[type - Msg::Rice])));
}

}  // namespace game
