/*
 * Turns the battle's requests into pooled particle effects. BeginEffect builds the path,
 * FindEffect takes an idle effect of that path or makes one from a template, and Begin plays it
 * and arranges its return through Recycle. The path is the key of both maps, so an effect must go
 * back under the name it began with. Loops from BeginEffectLoop stay outside the pool: they are
 * made new and destroyed when stopped. When there is no effect to play, Begin still sees to the
 * callback through Skip.
 */
#include "game/battlescreen/ZibuEffectController.h"

#include <cmath>

#include "engine/motion/Tween.h"
#include "engine/objects/Object.h"
#include "game/assets/AssetManager.h"
#include "game/battlescreen/EffectNames.h"

namespace game {
namespace {

constexpr float NextFrame = 0.001f;  // seconds

// The rotation of the effect from an erased piece to its neighbour, by the direction on the board.
constexpr float linkEffectRotation[Constants::HEX]{60, 0, 300, 240, 180, 120};
// The rotations of a blast's two flares, by the blast's direction.
constexpr float blastEffectRotate[][2]{{90, -90}, {30, -150}, {-30, 150}};

constexpr const char *FeverFrame = "Fever/FxFeverActivFrame01", *FeverHint = "Fever/FxFeverChageSpark01";

// Effects over the members' cards lean back by 35 degrees.
constexpr float OnPlayerScale = 0.75f, OnPlayerHeight = 0.819152f;

// First among its siblings, so that it is drawn behind the other effects. Accepts none, because
// BeginEffect may return none.
void SetBehind(EffectSetting* effect) {
    if (effect) effect->GetObject().SetFirst();
}

bool IsPiece(ZibuAttribute attr) { return attr != ZibuAttribute::None && attr != ZibuAttribute::Empty; }

}  // namespace

std::string ZibuEffectController::FullPath(std::string_view effectName) {
    return std::string(EFFECT_PATH).append(effectName);
}

bool ZibuEffectController::IsAttribute(ZibuAttribute attr) { return IsPiece(attr); }

// --- Templates and instances ---

ZibuEffectController::Template ZibuEffectController::FindTemplate(const std::string& path, bool keep) {
    if (const auto known = _effectPrefabPool.find(path); known != _effectPrefabPool.end())
        return known->second;
    AssetManager* assets = AssetManager::Instance();
    Template loaded =
        assets ? assets->Load<engine::Layout>(path) : engine::Assets::Load<engine::Layout>(path);
    // A load that fails isn't remembered, so the next request for the path tries it again.
    if (loaded && keep) _effectPrefabPool[path] = loaded;
    return loaded;
}

// None without a template, or when the new object has no EffectSetting. Position and scale are set
// anew, whatever the layout holds.
EffectSetting* ZibuEffectController::Make(const Template& prefab) {
    engine::Object* made = prefab ? prefab->Instantiate(_effectContainer.Get()) : nullptr;
    if (!made) return nullptr;
    made->place.SetLocalPosition({});
    made->place.SetScale(1);
    return made->Get<EffectSetting>();
}

EffectSetting* ZibuEffectController::FindEffect(const std::string& path) {
    if (_isRecycle) {
        // An idle effect leaves the queue before it is used, so that no two callers get the same
        // one. Entries whose effect was destroyed in the meantime are dropped, and the search goes
        // on.
        auto& idle = _effectPool[path];
        while (!idle.empty()) {
            const EffectRef effect = idle.front();
            idle.pop();
            if (!effect) continue;
            effect->Reset();
            effect->GetObject().SetLast();
            return effect.Get();
        }
    }
    return Make(FindTemplate(path, _isRecycle));
}

// `path` must be the one FindEffect was given, or the effect would come back for another name.
void ZibuEffectController::Recycle(const std::string& path, EffectRef effect) {
    if (!effect) return;
    if (_isRecycle) {
        _effectPool[path].push(effect);
    } else {
        effect->GetObject().Destroy();
    }
}

// Only idle effects are in the pool, so running ones go on. The templates stay in
// _effectPrefabPool, so later effects needn't load their layouts again.
void ZibuEffectController::OnLowMemory() {
    for (auto& [path, idle] : _effectPool) {
        for (; !idle.empty(); idle.pop())
            if (const EffectRef effect = idle.front()) effect->GetObject().Destroy();
    }
}

// A timer rather than a direct call keeps the callback from running inside the caller's own call.
// An empty callback starts none.
void ZibuEffectController::Skip(Callback onComplete) {
    if (onComplete) After(NextFrame, std::move(onComplete));
}

EffectSetting* ZibuEffectController::Begin(const std::string& path, EffectSetting* effect, Vec2 position,
                                           Callback onComplete, float timeScale) {
    if (!effect) {
        Skip(std::move(onComplete));
        return nullptr;
    }
    if (timeScale > 0) effect->SetTimeScale(timeScale);
    const EffectRef played = effect;
    // `onComplete` is copied here, because the branch for loops below still needs it. The last
    // argument recycles the effect at its end.
    effect->Play(position, onComplete, Guard([this, path, played] { Recycle(path, played); }));
    // A timer ends a loop after one pass: with a Duration of 2 it is stopped, recycled and
    // reported after 2 seconds. The callback comes even if the effect was destroyed during the
    // wait.
    if (effect->IsLoop() && onComplete) {
        After(effect->Duration(), [this, path, played, onComplete = std::move(onComplete)] {
            if (played) played->Stop();
            Recycle(path, played);
            onComplete();
        });
    }
    return effect;
}

EffectSetting* ZibuEffectController::BeginEffect(std::string_view effectName, Vec2 effectPosition,
                                                 Callback onComplete, float timeScale) {
    const std::string path = FullPath(effectName);
    return Begin(path, effectName.empty() ? nullptr : FindEffect(path), effectPosition, std::move(onComplete),
                 timeScale);
}

EffectSetting* ZibuEffectController::BeginEffect(std::string_view effectName, Vec2 startPosition,
                                                 Vec2 endPosition, Callback onComplete, float timeScale) {
    const std::string path = FullPath(effectName);
    EffectSetting* effect = effectName.empty() ? nullptr : FindEffect(path);
    const Vec2 way = endPosition - startPosition;
    // atan2(x, y) measures the angle from the y axis. A way of {0, -1} gives 180 - 180 = 0, {1, 0}
    // gives 90 and {0, 1} gives 180, so at rotation 0 the layout has to point towards negative y.
    if (effect)
        effect->GetObject().place.SetRotation(180 - std::atan2(way.x, way.y) * engine::RadiansToDegrees);
    return Begin(path, effect, startPosition, std::move(onComplete), timeScale);
}

EffectSetting* ZibuEffectController::BeginEffectLoop(std::string_view effectName, Vec2 effectPosition) {
    // Made new, never taken from the pool, since StopEffectLoop destroys it. The template is kept
    // even without recycling.
    EffectSetting* effect = effectName.empty() ? nullptr : Make(FindTemplate(FullPath(effectName), true));
    if (effect) effect->Play(effectPosition);
    return effect;
}

void ZibuEffectController::StopEffectLoop(EffectRef effect) {
    if (effect) effect->GetObject().Destroy();
}

// `effectName` must be the name the effect was begun with, because a loop goes back into the pool
// under it.
void ZibuEffectController::StopEffect(std::string_view effectName, EffectRef effect) {
    if (!effect) return;
    effect->Stop();
    if (effect->IsLoop()) Recycle(FullPath(effectName), effect);  // others are recycled when they end
}

// --- Before the first turn ---

void ZibuEffectController::PreloadEffectPrefab(std::string_view effectName) {
    if (_isRecycle && !effectName.empty()) FindTemplate(FullPath(effectName), true);
}

void ZibuEffectController::PreloadCombatEffectPrefab() {
    for (const char* name :
         {"UI/FxSkillStartTap01", "EnermyBoss/FxBossAppear01", "EnermyBoss/FxEnemyAppear01",
          "EnermyBoss/FxBossDefeat01", "EnermyBoss/FxEnemyDefeat01"})
        PreloadEffectPrefab(name);
}

// Plays one of each effect, so that the first erase doesn't have to load them. Calls `onComplete` when the
// effects of links are over. The battle's cover still hides the other effects then.
void ZibuEffectController::PreloadEraseEffect(Callback onComplete) {
    // Without recycling, no played effect would be left for later, so nothing is played and the
    // callback runs at once.
    if (!_isRecycle) {
        if (onComplete) onComplete();
        return;
    }
    // One count for each link effect, shared by the copies of onEnd. ATTRIBUTE_MAX must equal the
    // length of ATTRIBUTE_POOL: if it were larger, the count wouldn't reach 0. A missing effect
    // counts too, through Skip.
    const auto left = std::make_shared<int>(Constants::ATTRIBUTE_MAX);
    const auto onEnd = [left, onComplete = std::move(onComplete)] {
        if (--*left == 0 && onComplete) onComplete();
    };
    for (const ZibuAttribute attr : Constants::ATTRIBUTE_POOL) {
        BeginEffect(EffectOf(matchEffectName, attr), {});
        BeginEffect(EffectOf(linkEffectName, attr), {}, onEnd);
    }
}

// --- The team ---

void ZibuEffectController::BeginTapSkillEffect(Vec2 effectPosition) {
    BeginEffect("UI/FxSkillStartTap01", effectPosition);
}

void ZibuEffectController::BeginChargeEffect(Vec2 effectPosition, ZibuAttribute attr) {
    BeginEffect(EffectOf(chargeEffectName, attr), effectPosition);
}

void ZibuEffectController::BeginMaxEffect(Vec2 effectPosition, ZibuAttribute attr, int playerId) {
    // `playerId` must be an index of _maxSkillEffect, as at() throws for others. While an effect
    // runs, another call changes neither its place nor its element.
    EffectRef& running = _maxSkillEffect.at(playerId);
    if (!running) running = BeginEffectLoop(EffectOf(maxSkillEffectName, attr), effectPosition);
}

void ZibuEffectController::StopMaxEffect(int playerId) {
    StopEffectLoop(std::exchange(_maxSkillEffect.at(playerId), nullptr));
}

EffectSetting* ZibuEffectController::BeginSkillEndVfx(std::string_view effectName, Vec2 effectPosition,
                                                      bool isOnPlayer, Callback onComplete) {
    EffectSetting* effect = BeginEffect(effectName, effectPosition, std::move(onComplete));
    // The height is 0.75 * 0.819152, about 0.614: 0.819152 is the cosine of 35 degrees, by which
    // something leaning back looks shorter.
    if (effect && isOnPlayer) {
        effect->GetObject().place.SetRotation(0);
        effect->GetObject().place.SetScale({OnPlayerScale, OnPlayerScale * OnPlayerHeight});
    }
    return effect;
}

// --- The enemies ---

void ZibuEffectController::BeginEnemyAppearEffect(Vec2 effectPosition, bool isBoss, Callback onComplete) {
    BeginEffect(isBoss ? "EnermyBoss/FxBossAppear01" : "EnermyBoss/FxEnemyAppear01", effectPosition,
                std::move(onComplete));
}

void ZibuEffectController::BeginEnemySandSmoke(Vec2 effectPosition, bool up, Callback onComplete) {
    BeginEffect(up ? "Boss/10_Sandworm/FxBossLightSandSmoke01" : "Boss/10_Sandworm/FxBossLightSandSmoke02",
                effectPosition, std::move(onComplete));
}

void ZibuEffectController::BeginEnemyDefeatEffect(Vec2 effectPosition, bool isBoss, Callback onComplete) {
    BeginEffect(isBoss ? "EnermyBoss/FxBossDefeat01" : "EnermyBoss/FxEnemyDefeat01",
                effectPosition + Vec2{0, 3}, std::move(onComplete));
}

void ZibuEffectController::BeginHitEffect(bool isSkill, bool isCritical, ZibuAttribute attr,
                                          Vec2 effectPosition) {
    // The flags are the indices: a critical hit without a skill reads hitEffectName[0][1].
    BeginEffect(EffectOf(hitEffectName[isSkill][isCritical], attr), effectPosition);
}

// --- The board ---

void ZibuEffectController::BeginMatchEffect(Vec2 effectPosition, ZibuAttribute attr, float timeScale) {
    BeginMatchEffect(effectPosition, attr, timeScale, {});
}

void ZibuEffectController::BeginMatchEffect(Vec2 effectPosition, ZibuAttribute attr, float timeScale,
                                            Callback onComplete) {
    SetBehind(BeginEffect(EffectOf(matchEffectName, attr), effectPosition, std::move(onComplete), timeScale));
}

void ZibuEffectController::BeginLinkEffect(Vec2 effectPosition, ZibuAttribute attr, int dir,
                                           float timeScale) {
    if (!IsPiece(attr)) attr = ZibuAttribute::Fire;
    EffectSetting* effect = BeginEffect(EffectOf(linkEffectName, attr), effectPosition, {}, timeScale);
    if (!effect) return;
    SetBehind(effect);
    // Direction 2 turns the effect to 300 degrees. Outside 0 to HEX - 1 the rotation isn't
    // touched.
    if (dir >= 0 && dir < Constants::HEX) effect->GetObject().place.SetRotation(linkEffectRotation[dir]);
}

void ZibuEffectController::BeginBombEffect(Vec2 effectPosition, float timeScale) {
    BeginEffect("UI/SuperPieces/Bomb/FxSPBombActiveNoAttri01", effectPosition, {}, timeScale);
}

void ZibuEffectController::BeginXBombEffect(Vec2 effectPosition, float timeScale) {
    BeginEffect("UI/SuperPieces/Bomb/FxSPXBombActiveNoAttri01", effectPosition, {}, timeScale);
}

void ZibuEffectController::BeginHyperBombEffect(Vec2 effectPosition, float timeScale) {
    BeginEffect("UI/SuperPieces/Bomb/FxSPHyperBombActiveNoAttri01", effectPosition, {}, timeScale);
}

void ZibuEffectController::BeginHyperBlastEffect(Vec2 effectPosition, float timeScale) {
    BeginEffect("UI/SuperPieces/Blaster/FxSPHyperBlasterActiveNoAttri01", effectPosition, {}, timeScale);
}

// The element isn't used: one effect serves them all. `dir` picks a row of blastEffectRotate and
// must be 0, 1 or 2.
void ZibuEffectController::BeginBlastEffect(Vec2 effectPosition, ZibuAttribute, int dir, float hiScale,
                                            float loScale, float timeScale) {
    BeginEffect("UI/SuperPieces/Blaster/FxSPBlasterActiveNoAttri01", effectPosition, {}, timeScale);
    const float scales[]{hiScale, loScale};
    for (int side = 0; side < 2; ++side) {
        // With hiScale 3, loScale 0 and direction 1, one flare is played, stretched to 3 and
        // turned to 30 degrees. With both above 0, the second is turned to -150, the opposite way.
        if (scales[side] <= 0) continue;
        EffectSetting* flare =
            BeginEffect("UI/SuperPieces/Blaster/FxSPBlasterFlareNoAttri01", effectPosition, {}, timeScale);
        if (!flare) continue;
        flare->GetObject().place.SetScale({scales[side], 1});
        flare->GetObject().place.SetRotation(blastEffectRotate[dir][side]);
    }
}

EffectSetting* ZibuEffectController::BeginTrailEffect(ZibuAttribute attr, Vec2 pos) {
    const std::string_view name = EffectOf(pieceTrailEffect, attr);
    return name.empty() ? nullptr : BeginEffect(name, pos);
}

void ZibuEffectController::EnableDropSpecial(Vec2 pos, bool val) {
    if (!_dropSpecialVfx) return;
    _dropSpecialVfx->SetActive(val);
    _dropSpecialVfx->place.SetWorldPosition(pos);
    EffectSetting* effect = val ? _dropSpecialVfx->Get<EffectSetting>() : nullptr;
    if (effect) effect->Play(pos);
}

// --- The energy of erased pieces ---

void ZibuEffectController::BeginSkillChargeBeam(Vec2 effectPosition, ZibuAttribute attr, Vec2 targetPosition,
                                                Callback onComplete) {
    if (!IsPiece(attr)) return Skip(std::move(onComplete));
    EffectSetting* trail =
        BeginEffect(EffectOf(skillChargeTrailName, attr), targetPosition, std::move(onComplete));
    if (trail) {
        // The trail begins at the target, and is turned round so that it leads back to the piece.
        const Vec2 way = targetPosition - effectPosition;
        // Only the length is stretched: a way of 130 units gives 130 / 65 = 2.
        trail->GetObject().place.SetScale({1, way.Length() / OriginLength});
        trail->GetObject().place.SetRotation(180 - std::atan2(way.x, way.y) * engine::RadiansToDegrees);
    }
    BeginEffect(EffectOf(skillChargeSwirlName, attr), effectPosition);
}

void ZibuEffectController::BeginPieceDeath(Vec2 effectPosition, ZibuAttribute attr) {
    if (IsPiece(attr)) BeginEffect(EffectOf(skillChargeDeathName, attr), effectPosition);
}

void ZibuEffectController::BeginSkillBeamHit(Vec2 effectPosition, ZibuAttribute attr, float delaySeconds,
                                             Callback onComplete) {
    if (attr == ZibuAttribute::None) return Skip(std::move(onComplete));
    // Holds copies of its arguments, since it may run after this function has returned. A delay of
    // 0 or less starts the hit now.
    const auto begin = [this, effectPosition, attr, onComplete = std::move(onComplete)] {
        BeginEffect(EffectOf(skillChargeHitName, attr), effectPosition, onComplete);
    };
    if (delaySeconds > 0) {
        After(delaySeconds, begin);
    } else {
        begin();
    }
}

// --- Fever ---

void ZibuEffectController::BeginFeverClearEffect(Vec2 effectPosition, ZibuAttribute attr, float timeScale) {
    if (IsPiece(attr))
        SetBehind(BeginEffect(EffectOf(feverClearEffect, attr), effectPosition, {}, timeScale));
}

void ZibuEffectController::BeginFeverTapEffect(Vec2 effectPosition) {
    BeginEffect("Fever/FxFeverActivTap01", effectPosition);
}

void ZibuEffectController::BeginFeverFrameEffect(Vec2 pos) {
    // A second call while the effect runs is ignored, so that the reference which
    // StopFeverFrameEffect needs isn't lost.
    if (!_feverFrameEffect) _feverFrameEffect = BeginEffect(FeverFrame, pos);
}

void ZibuEffectController::StopFeverFrameEffect() {
    // The reference is cleared as it is handed over, so that the next BeginFeverFrameEffect starts
    // a new effect. Nothing happens if none runs.
    StopEffect(FeverFrame, std::exchange(_feverFrameEffect, nullptr));
}

void ZibuEffectController::BeginFeverHintEffect(Vec2 pos) {
    if (!_feverHintEffect) _feverHintEffect = BeginEffect(FeverHint, pos);
}

void ZibuEffectController::StopFeverHitEffect() {
    // Stops what BeginFeverHintEffect began, under the same name, and clears the reference for the
    // next hint.
    StopEffect(FeverHint, std::exchange(_feverHintEffect, nullptr));
}

}  // namespace game
