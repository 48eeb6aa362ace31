/*
 * Keeps a figure and a black copy of it as shadow for each team slot with a member of five stars
 * or more. Preload creates both hidden; Load then picks a slot, and Play, Unload and the colour
 * methods work on that slot through Current. For a slot without figures they do nothing, so
 * callers needn't ask first.
 */
#include "game/battlescreen/ZibuCutinSkeleton.h"

#include <algorithm>

#include "data/masterdata/CharaMstDataManager.h"
#include "framework/shared/Constants.h"
#include "game/assets/AssetManager.h"

using engine::Figure;
using engine::Object;

namespace game {
namespace {

constexpr int FiveStars = 5;
constexpr float Size = 0.077f;              // world units for each unit of the figures' layouts
constexpr engine::Vec2 Offset{1.3f, 1.3f};  // of the shadow

void PlayTap(Figure& figure) {
    constexpr int Track = 1;
    constexpr float Mix = 0.5f;  // seconds in which the figure comes to rest again
    // Either spelling will do; a figure with neither is shown without a tap clip.
    const char* tap = figure.Has("tap") ? "tap" : "Tap";
    if (!figure.Has(tap)) return;
    // A tap that still runs goes on instead of starting again.
    if (const auto playing = figure.Current(Track); playing && playing->Name() == tap) return;
    figure.Clear(Track);
    figure.Queue(tap, false, 0.01f, Track);
    figure.QueuePause(Mix, -Mix, Track);
}

}  // namespace

void ZibuCutinSkeleton::Preload(std::span<const int32_t> mastIds) {
    for (size_t i = 0; i < _skeletons.size(); ++i) {
        // Emptied first, so that a slot skipped below has no figure: with three ids, slots 3 and 4
        // stay empty.
        _skeletons[i] = nullptr;
        if (i >= mastIds.size() || mastIds[i] < 1) continue;
        const auto* mst = CharaMstDataManager::Instance()->GetMstById(mastIds[i]);
        if (!mst || mst->Rarity < FiveStars) continue;
        // The same figure twice: order 30 lies in front of the shadow's 20.
        Object* chara = LoadAndSetShader(mastIds[i], 30);
        Object* shadow = LoadAndSetShader(mastIds[i], 20);
        if (!chara || !shadow) continue;
        auto skeleton = std::make_unique<CutinSkeleton>();
        skeleton->Chara = chara;
        skeleton->Shadow = shadow;
        skeleton->CharaSkeleton = chara->GetBelow<Figure>();
        skeleton->ShadowSkeleton = shadow->GetBelow<Figure>();
        skeleton->Attribute = static_cast<ZibuAttribute>(mst->Attribute);
        skeleton->Rarity = mst->Rarity;
        shadow->place.SetLocalPosition(Offset);
        skeleton->ShadowSkeleton->SetFill({0, 0, 0, 1}, 1);
        _skeletons[i] = std::move(skeleton);
    }
}

Object* ZibuCutinSkeleton::LoadAndSetShader(int32_t masterId, int order) {
    Object* chara = AssetManager::Instance()->LoadAndInstantiateNormal(masterId, &GetObject());
    // Refused without a Figure, so that Preload and Play can rely on the Figure of each stored
    // object.
    if (!chara || !chara->GetBelow<Figure>()) return nullptr;
    chara->SetLayer(GetObject().Layer(), true);
    chara->place.SetLocalPosition({});
    chara->place.SetScale(Size);
    chara->GetBelow<Figure>()->SetSorting({engine::SortingLayer::Effect3D, order});
    chara->SetActive(false);
    return chara;
}

const ZibuCutinSkeleton::CutinSkeleton* ZibuCutinSkeleton::Current() const {
    // None before the first Load, as _currId begins at -1, and for a slot that Preload left empty.
    return _currId >= 0 && _currId < static_cast<int>(_skeletons.size()) ? _skeletons[_currId].get()
                                                                         : nullptr;
}

void ZibuCutinSkeleton::Play() {
    const CutinSkeleton* current = Current();
    if (!current || !current->Chara || !current->Shadow) return;
    current->Chara->SetActive(true);
    current->Shadow->SetActive(true);
    PlayTap(*current->CharaSkeleton);
    PlayTap(*current->ShadowSkeleton);
}

void ZibuCutinSkeleton::Unload() {
    const CutinSkeleton* current = Current();
    if (!current || !current->Chara || !current->Shadow) return;
    current->Chara->SetActive(false);
    current->Shadow->SetActive(false);
}

engine::Color ZibuCutinSkeleton::GetColor() const {
    const CutinSkeleton* current = Current();
    return current ? Constants::ATTR_COLORS.at(current->Attribute) : engine::Color::White();
}

// Phase is the share of the colour: 0 gives the figure's own look back, 0.5 is half way, 1 covers
// it.
void ZibuCutinSkeleton::Fill(engine::Color color, float phase) {
    if (const CutinSkeleton* current = Current(); current && current->CharaSkeleton)
        current->CharaSkeleton->SetFill(color, phase);
}

}  // namespace game
