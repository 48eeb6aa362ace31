/*
 * Turns presses on a town picture into taps and long presses, and highlights the picture while its
 * place is chosen. Start gathers the renderers with their normal materials, which SetSelected
 * later swaps for a shared silhouette and back. OnPointerDown notes where the picture stands on
 * the screen and, except for landmarks, starts a timer. Timer and OnPointerUp both clear
 * _isPressDown, so whichever comes first handles the press. A press is dropped if the picture has
 * moved on the screen meanwhile.
 */
#include "game/town/BuildingColliderSprite.h"

#include <cmath>
#include <numbers>

#include "engine/base/Clock.h"
#include "engine/base/Random.h"
#include "engine/graphics/Camera.h"
#include "framework/shared/InputManager.h"
#include "game/sound/PostSound.h"
#include "game/town/BuildingCamera.h"
#include "game/town/BuildingKind.h"
#include "game/town/BuildingUtility.h"

using engine::Material;
using engine::SpriteRenderer;
using engine::Vec2;

namespace game {
namespace {

constexpr float _sensitiveDist = 1;  // pixels that the picture may move during a press
constexpr float _pressTime = 2;      // seconds until a press is a long one

constexpr float Light = 0.3f;  // how much brighter a picture is while it is chosen
const Material _selectedMat{Material::Look::Silhouette, {1, 1, 0.85f, 1}, Light};

bool IsForArena(const BuildingGrid& grid) { return BuildingUtility::GetOnlyType(grid.PlaceId) == Msg::Arena; }

}  // namespace

// --- Its looks -------------------------------------------------------------------------------------------

void BuildingColliderSprite::Start() {
    SetSprite();
    if (!BaseGrid) return;
    const bool isBuilt = BaseGrid->Type() != Msg::UnknownBuildingType;
    // A locked empty plot is hidden, except the arena's, which stays so that a press on it can
    // show a message.
    if (BaseGrid->IsLock() && !isBuilt) GetObject().SetActive(IsForArena(*BaseGrid));
    // So that equal buildings don't move in step.
    auto* animator = Get<engine::Animator>();
    if (animator && isBuilt && !animator->State().empty())
        animator->Play(animator->State(), engine::Random::Range(0.f, animator->Length()));
}

// Takes the current materials as the normal ones. It must not run while the picture is
// highlighted, or SetSelected(false) would bring the highlight back.
void BuildingColliderSprite::SetSprite() {
    _spriteRenderer = Get<SpriteRenderer>();
    _spriteRenderers.clear();
    if (_spriteRenderer) {
        _normalMat = _spriteRenderer->GetMaterial();
        return;
    }
    for (int i = 0; i < GetObject().ChildCount(); ++i) {
        auto* renderer = GetObject().Child(i).Get<SpriteRenderer>();
        if (!renderer) continue;
        _spriteRenderers.emplace_back(renderer, renderer->GetMaterial());
        if (BaseGrid && BaseGrid->Type() == Msg::Mine) break;  // the other sprites are the mine's carts
    }
}

void BuildingColliderSprite::SetSelected(bool selected) {
    if (_spriteRenderer) _spriteRenderer->SetMaterial(selected ? _selectedMat : _normalMat);
    for (const auto& [renderer, normal] : _spriteRenderers)
        if (renderer) renderer->SetMaterial(selected ? _selectedMat : normal);
}

void BuildingColliderSprite::Pulse() {
    SetSelected(true);
    _flashTimer.Stop();
    // The sine repeats whenever the clock advances by 2, and the light swings around 0.3: 0.3 *
    // 1.7 = 0.51 at time 0.5, and 0.3 * 0.3 = 0.09 at time 1.5.
    _flashTimer = Every(0.1f, [this] {
        const auto turn = static_cast<float>(std::sin(engine::Clock::Time() * std::numbers::pi));
        const float light = Light * (1 + turn * 0.7f);
        if (_spriteRenderer) _spriteRenderer->SetMaterialPhase(light);
        for (const auto& [renderer, normal] : _spriteRenderers)
            if (renderer) renderer->SetMaterialPhase(light);
    });
}

void BuildingColliderSprite::StopPulse() {
    // Stopped before the normal materials return, since a later tick would change their phase too.
    _flashTimer.Stop();
    SetSelected(false);
}

void BuildingColliderSprite::PlayState(std::string_view state) {
    if (auto* animator = Get<engine::Animator>()) animator->Play(state);
}

// --- Touches ---------------------------------------------------------------------------------------------

Vec2 BuildingColliderSprite::ScreenPosition() const {
    const engine::Camera* camera = engine::Camera::Main();
    const Vec2 position = GetObject().place.WorldPosition();
    return camera ? camera->WorldToScreen(position) : position;
}

bool BuildingColliderSprite::HasMoved() const {
    // Measured on the screen, so scrolling the view counts as movement although the building keeps
    // its place in the world.
    return (ScreenPosition() - _downPosition).Length() > _sensitiveDist;
}

void BuildingColliderSprite::OnPointerDown(const engine::PointerEvent&) {
    if (!BaseGrid) return;
    if (BaseGrid->IsLock()) {
        if (!IsForArena(*BaseGrid)) return;
        BuildingManager::Instance()->ShowMessage("Mine_text_17");
        PostSe(SoundEventType::Play_ui_error);
        return;
    }
    if (auto* camera = BuildingCamera::Instance()) camera->IsBuildingOver = true;
    _downPosition = ScreenPosition();
    _isPressDown = true;
    // A tap leaves its timer running. With a tap at 0 s and a new press at 1.5 s, the old timer
    // would end the new press at 2 s, after half a second.
    pressTimer_.Stop();
    // Without a timer, a press on a landmark ends as a short one however long it lasts.
    if (BuildingKind::Of(BaseGrid->Type()).isLandmark) return;
    pressTimer_ = After(_pressTime, [this] {
        if (std::exchange(_isPressDown, false)) LongPress();
    });
}

void BuildingColliderSprite::OnPointerUp(const engine::PointerEvent&) {
    if (!BaseGrid || BaseGrid->IsLock()) return;
    if (std::exchange(_isPressDown, false)) ShortPress();
}

void BuildingColliderSprite::ShortPress() {
    const InputManager* input = InputManager::Instance();
    if (HasMoved() || (input && !input->Enabled())) return;
    const BuildingManager& town = *BuildingManager::Instance();
    // While a building is being moved, a tap names this place as its target instead of opening its
    // menu.
    if (town.IsRelocate)
        Relocate(town.RelocateId, BaseGrid->PlaceId);
    else
        ReadySelectOrder(BaseGrid->PlaceId, BaseGrid->PosX, BaseGrid->PosY, BaseGrid->Type());
}

void BuildingColliderSprite::LongPress() {
    // An empty plot has nothing to move.
    if (HasMoved() || BaseGrid->Type() == Msg::UnknownBuildingType) return;
    PostSe(SoundEventType::Play_ui_select_a);
    BuildingManager::Instance()->SetRelocateMode(BaseGrid->PlaceId);
    SetSelected(true);
}

}  // namespace game
