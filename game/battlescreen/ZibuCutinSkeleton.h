#pragma once

#include <array>
#include <memory>
#include <span>

#include "engine/motion/Figure.h"
#include "engine/objects/Component.h"
#include "framework/shared/ZibuAttribute.h"

namespace game {

// The figures of members of the highest rarity in the cut-in before their skill, each with a shadow behind
// it. They are created when the battle begins, and are hidden until Play.
class ZibuCutinSkeleton : public engine::Component {
public:
    // By the team's slots; an id below 1 is nobody.
    void Preload(std::span<const int32_t> mastIds);
    void Load(int index) { _currId = index; }  // chooses the member whom Play shows

    void Play();
    void Unload();  // hides the figure again

    // How the figure is filled; the shadow stays black.
    void ColorWhite() { Fill(engine::Color::White(), 1); }
    void ColorAttribute() { Fill(GetColor(), 1); }
    void ColorAlpha() { Fill({0, 0, 0, 1}, 0.5f); }
    void ColorNormal() { Fill(engine::Color::White(), 0); }
    engine::Color GetColor() const;  // of the chosen member's element; white for an empty slot

private:
    struct CutinSkeleton {
        engine::Ref<engine::Object> Chara, Shadow;
        engine::Ref<engine::Figure> CharaSkeleton, ShadowSkeleton;
        ZibuAttribute Attribute = ZibuAttribute::None;
        int32_t Rarity = 0;
    };
    engine::Object* LoadAndSetShader(int32_t masterId, int order);
    const CutinSkeleton* Current() const;
    void Fill(engine::Color color, float phase);

    std::array<std::unique_ptr<CutinSkeleton>, 5> _skeletons;
    int _currId = -1;
};

}  // namespace game
