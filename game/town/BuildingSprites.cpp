/*
 * Passes selections and moves of town pictures on to Town() and picks the animation state a
 * picture plays. Ordinary buildings hand over the type they are given, landmarks their own fixed
 * type, and empty plots ask for the construct selection instead. Depth follows the grid a picture
 * stands on. Landmarks choose their state by level once the base class has started, and choose
 * again when a separately loaded part has arrived.
 */
#include "game/town/BuildingSprites.h"

#include "data/masterdata/BuildingMstDataManager.h"
#include "game/sound/PostSound.h"
#include "game/town/BuildingUtility.h"
#include "game/town/Town.h"

namespace game {
namespace {

void SetDepth(BuildingColliderSprite& sprite, float behind = 0) {
    if (sprite.BaseGrid) sprite.GetObject().place.SetZ(sprite.BaseGrid->GetTransformPosition().y + behind);
}

}  // namespace

// --- Buildings -------------------------------------------------------------------------------------------

void BuildingSprite::ReadySelectOrder(int32_t placeId, float x, float y, Msg::BuildingType type) {
    Town().ReadySelectOrder(placeId, x, y, type);
}
void BuildingSprite::Relocate(int32_t placeId1, int32_t placeId2) { Town().RelocateGrid(placeId1, placeId2); }
void BuildingSprite::SetZ() { SetDepth(*this); }

void LandmarkSprite::Start() {
    BuildingColliderSprite::Start();
    Set();
}

void LandmarkSprite::ReadySelectOrder(int32_t placeId, float x, float y, Msg::BuildingType) {
    Town().ReadySelectOrder(placeId, x, y, looks_.type);
}

void LandmarkSprite::Set() {
    // A landmark without a grid counts as level 0. Levels 9, 10 and 20 pick states 0, 1 and 2; the
    // test for 20 has to come first, since 20 also passes the test for 10.
    const int32_t level = BaseGrid ? BaseGrid->Level() : 0;
    PlayState(looks_.states[level >= 20 ? 2 : level >= 10 ? 1 : 0]);
}

void LandmarkSprite::LoadPart(engine::SpriteRenderer* part, const char* name) {
    if (part)
        Town().LoadCitySprite(*part, name, Guard([this] {
            // Set runs again here because Start chose its state before the part was requested.
            SetSprite();
            Set();
        }));
}

void StrongholdSprite::Start() {
    LandmarkSprite::Start();
    LoadPart(_castle_1_1.Get(), "castle_1_1");
}

void AcademySprite::Start() {
    LandmarkSprite::Start();
    LoadPart(_academy_3.Get(), "academy_3");
}

// --- Empty plots -----------------------------------------------------------------------------------------

void WastelandSprite::ReadySelectOrder(int32_t placeId, float, float, Msg::BuildingType) {
    // BaseGrid must be set by now. Plots of the kinds None and Lookout ignore the selection.
    const auto kind = BaseGrid->Wasteland.Get();
    if (kind != BuildingManager::BuildingWasteland::None &&
        kind != BuildingManager::BuildingWasteland::Lookout)
        Town().ShowSelectConstruct(placeId);
}
void WastelandSprite::Relocate(int32_t placeId1, int32_t placeId2) {
    Town().RelocateGrid(placeId1, placeId2);
}
void WastelandSprite::SetZ() { SetDepth(*this, 0.2f); }

void WastelandSprite::EnabledSprite(bool show) {
    if (!BaseGrid) return;
    GetObject().SetActive(show);
    if (show) PlayState("anime_WastelandSprite_vfx");
}

bool WastelandArenaSprite::IsAllowed() {
    // A building limit of 0 at the current sky port level means that no arena can be built yet. It
    // is looked up on each call, so a higher level counts at once.
    return BuildingRules().GetBuildingLimit(Msg::Arena, BuildingUtility::SkyPortLevel()) > 0;
}

void WastelandArenaSprite::ReadySelectOrder(int32_t placeId, float, float, Msg::BuildingType) {
    if (IsAllowed()) {
        Town().ShowSelectConstruct(placeId);
        return;
    }
    Town().ShowMessage("Mine_text_17");
    PostSe(SoundEventType::Play_ui_error);
}

void WastelandArenaSprite::Set() {
    if (!IsAllowed() && _spriteRendererGlow) _spriteRendererGlow->SetEnabled(false);
}
void WastelandArenaSprite::SetZ() { SetDepth(*this); }

void WastelandArenaSprite::EnabledSprite(bool show) {
    // A request to hide is dropped, unlike on the other plots, so this method can only switch the
    // object on.
    if (!BaseGrid || !show) return;
    GetObject().SetActive(true);
    PlayState("anime_WastelandArenaSprite_vfx");
}

void WastelandAcademySprite::ReadySelectOrder(int32_t placeId, float, float, Msg::BuildingType) {
    Town().ShowSelectConstruct(placeId);
}
void WastelandAcademySprite::SetZ() { SetDepth(*this); }

void WastelandAcademySprite::EnabledSprite(bool show) {
    if (!BaseGrid) return;
    GetObject().SetActive(show);
    if (show) PlayState("anime_WastelandAcademySprite_vfx");
}

}  // namespace game
