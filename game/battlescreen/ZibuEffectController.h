#pragma once

#include <array>
#include <functional>
#include <map>
#include <memory>
#include <queue>
#include <set>
#include <string>
#include <string_view>

#include "engine/assets/Layout.h"
#include "engine/objects/Fields.h"
#include "framework/shared/Constants.h"
#include "framework/widget/EffectSetting.h"
#include "game/battle/BattleEffects.h"

namespace game {

// Plays the battle's particle effects. Each effect is a layout below EFFECT_PATH, which is shown at a place
// of the world and hidden at its end. Hidden effects are used again.
//
//     effects.BeginEffect("UI/FxGuestSkillTap01", place);
//     effects.BeginHitEffect(isSkill, isCritical, ZibuAttribute::Fire, place);
//
// A callback is called exactly once, and never before the function returns: at the effect's high point; in
// the next frame when there is nothing to play; after one pass of a looping effect, which is stopped then.
// Without a callback a looping effect runs until it is stopped.
//
// The time scale is how much longer than usual an effect takes; 0 and below leave it as it is.
class ZibuEffectController : public engine::Component, public BattleEffects {
public:
    using Callback = std::function<void()>;
    using Vec2 = engine::Vec2;

    static constexpr std::string_view EFFECT_PATH = "Asset/Vfx/Particle/";
    static constexpr float OriginLength = 65;  // of a charge trail at scale 1, in units of the world

    static std::string FullPath(std::string_view effectName);
    static bool IsAttribute(ZibuAttribute attr);

    // --- Any effect, by its name. The result is none when there is no such effect. ---
    EffectSetting* BeginEffect(std::string_view effectName, Vec2 effectPosition, Callback onComplete = {},
                               float timeScale = -1) override;
    // From one place towards another.
    EffectSetting* BeginEffect(std::string_view effectName, Vec2 startPosition, Vec2 endPosition,
                               Callback onComplete = {}, float timeScale = -1);
    EffectSetting* BeginEffectLoop(std::string_view effectName, Vec2 effectPosition);
    void StopEffectLoop(engine::Ref<EffectSetting> effect);
    // Ends an effect that BeginEffect has returned. Does nothing for none.
    void StopEffect(std::string_view effectName, engine::Ref<EffectSetting> effect);

    // --- Before the first turn, so that no effect holds up a frame later ---
    void PreloadEffectPrefab(std::string_view effectName) override;
    void PreloadCombatEffectPrefab() override;
    void PreloadEraseEffect(Callback onComplete) override;

    // --- The team ---
    void BeginTapSkillEffect(Vec2 effectPosition);
    void BeginChargeEffect(Vec2 effectPosition, ZibuAttribute attr);
    // Around the card of a member whose gauge is full; one for each member.
    void BeginMaxEffect(Vec2 effectPosition, ZibuAttribute attr, int playerId);
    void StopMaxEffect(int playerId);
    // Over the team's cards, the effect is smaller and leans back like the cards.
    EffectSetting* BeginSkillEndVfx(std::string_view effectName, Vec2 effectPosition, bool isOnPlayer,
                                    Callback onComplete = {});

    // --- The enemies ---
    void BeginEnemyAppearEffect(Vec2 effectPosition, bool isBoss, Callback onComplete = {});
    void BeginEnemySandSmoke(Vec2 effectPosition, bool up, Callback onComplete = {});
    void BeginEnemyDefeatEffect(Vec2 effectPosition, bool isBoss, Callback onComplete = {});
    void BeginHitEffect(bool isSkill, bool isCritical, ZibuAttribute attr, Vec2 effectPosition);

    // --- The board ---
    void BeginMatchEffect(Vec2 effectPosition, ZibuAttribute attr, float timeScale) override;
    void BeginMatchEffect(Vec2 effectPosition, ZibuAttribute attr, float timeScale,
                          Callback onComplete) override;
    void BeginLinkEffect(Vec2 effectPosition, ZibuAttribute attr, int dir, float timeScale) override;
    void BeginBombEffect(Vec2 effectPosition, float timeScale) override;
    void BeginXBombEffect(Vec2 effectPosition, float timeScale) override;
    void BeginHyperBombEffect(Vec2 effectPosition, float timeScale) override;
    void BeginHyperBlastEffect(Vec2 effectPosition, float timeScale) override;
    // With two flares along its line, whose lengths are hiScale and loScale; none for 0 or less.
    void BeginBlastEffect(Vec2 effectPosition, ZibuAttribute attr, int dir, float hiScale, float loScale,
                          float timeScale) override;
    EffectSetting* BeginTrailEffect(ZibuAttribute attr, Vec2 pos) override;
    void EnableDropSpecial(Vec2 pos, bool val) override;

    // --- The energy that erased pieces add to the members' gauges ---
    void BeginSkillChargeBeam(Vec2 effectPosition, ZibuAttribute attr, Vec2 targetPosition) override {
        BeginSkillChargeBeam(effectPosition, attr, targetPosition, {});
    }
    void BeginSkillChargeBeam(Vec2 effectPosition, ZibuAttribute attr, Vec2 targetPosition,
                              Callback onComplete);
    void BeginPieceDeath(Vec2 effectPosition, ZibuAttribute attr) override;
    void BeginSkillBeamHit(Vec2 effectPosition, ZibuAttribute attr, float delaySeconds) override {
        BeginSkillBeamHit(effectPosition, attr, delaySeconds, {});
    }
    void BeginSkillBeamHit(Vec2 effectPosition, ZibuAttribute attr, float delaySeconds, Callback onComplete);

    // --- Fever ---
    void BeginFeverClearEffect(Vec2 effectPosition, ZibuAttribute attr, float timeScale) override;
    void BeginFeverTapEffect(Vec2 effectPosition);
    void BeginFeverFrameEffect(Vec2 pos);
    void StopFeverFrameEffect() override;
    void BeginFeverHintEffect(Vec2 pos);
    void StopFeverHitEffect();

    // Returns an effect for a path: one that has ended and can be used again, else a new one.
    EffectSetting* FindEffect(const std::string& path);

    void OnLowMemory() override;  // destroys the effects that wait to be used again

private:
    using Template = std::shared_ptr<const engine::Layout>;
    using EffectRef = engine::Ref<EffectSetting>;

    EffectSetting* Begin(const std::string& path, EffectSetting* effect, Vec2 position, Callback onComplete,
                         float timeScale);
    void Recycle(const std::string& path, EffectRef effect);
    Template FindTemplate(const std::string& path, bool keep);
    EffectSetting* Make(const Template& prefab);
    // Calls the callback of an effect that doesn't exist in the next frame.
    void Skip(Callback onComplete);

    engine::Setting<bool> _isRecycle{this, "_isRecycle", true};
    engine::Field<engine::Object> _effectContainer{this, "_effectContainer"};
    engine::Field<engine::Object> _dropSpecialVfx{this, "_dropSpecialVfx", engine::Optional};

    std::map<std::string, Template> _effectPrefabPool;
    std::map<std::string, std::queue<EffectRef>> _effectPool;
    std::array<EffectRef, Constants::MAX_CHARA_IN_PUZZLE> _maxSkillEffect;
    EffectRef _feverFrameEffect, _feverHintEffect;
};

}  // namespace game
