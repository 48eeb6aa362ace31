/*
 * Turns event words from motion files into actions such as shakes, sounds, jumps and temporary
 * effects. FromText splits the word into an AnimationEventData, AnimationEventExtension passes it
 * on with its object, and Trigger in AnimationEventManager carries it out. Parameters that don't
 * fit the built-in action are skipped there, but the listeners still get the event and can give it
 * their own meaning. The manager also records the sound banks it loads and releases them when it
 * is destroyed.
 */
#include "game/gacha/AnimationEvents.h"

#include <algorithm>

#include "engine/base/FromText.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Particles.h"
#include "engine/motion/Tween.h"
#include "framework/shared/StringExtension.h"
#include "framework/util/GameObjectUtil.h"

namespace game {

using AnimEventType = AnimationEventData::AnimEventType;
using engine::Object;
using engine::Particles;

namespace {

float Number(std::string_view text) {
    // Starts at 0 because the result of FromText is ignored here, so an empty parameter doesn't
    // leave the number undefined.
    float value = 0;
    engine::FromText(text, value);
    return value;
}

}  // namespace

bool FromText(std::string_view text, AnimationEventData& data) {
    // The position of a name becomes its AnimEventType, so the order must match the enum: "JUMP"
    // is at index 3, and JUMP = 3.
    constexpr std::string_view Names[] = {"SHAKE",         "SHAKE_MAIN_CAMERA", "VOICE", "JUMP",
                                          "STOP_PARTICLE", "LOAD_PREFAB",       "SE"};
    auto parts = StringExtension::Split(text, ';');
    // Fills up missing fields with empty ones and drops extra ones, so the indexes 0 to 4 below
    // always exist. "SHAKE;Door;12;8;0.3" gives the path "Door" and the parameters "12", "8" and
    // "0.3".
    parts.resize(5);
    const auto found = std::ranges::find(Names, parts[0]);
    data = {static_cast<AnimEventType>(found - std::begin(Names)), std::string(parts[1]),
            std::string(parts[2]), std::string(parts[3]), std::string(parts[4])};
    // With an unknown name `data` has been overwritten too, and its Type is outside the enum, so
    // it may be used only after true.
    return found != std::end(Names);
}

void AnimationEventExtension::OnAnimEventOccured(AnimationEventData eventData) {
    // Without a manager the event is dropped.
    if (auto* manager = AnimationEventManager::Instance()) manager->Trigger(GetObject(), eventData);
}

// --- What events do --------------------------------------------------------------------------------------

void AnimationEventManager::Trigger(Object& animated, const AnimationEventData& data) {
    const std::string &first = data.Param1, &second = data.Param2, &third = data.Param3;
    // Null if the path leads nowhere. The cases that act on an object test for this; camera
    // shakes, sounds and prefabs don't need it.
    Object* at = data.GameObjectPath.empty() ? &animated : animated.Find(data.GameObjectPath);
    switch (data.Type) {
        case AnimEventType::SHAKE:
            if (at) Shake(*at, {Number(first), Number(second)}, Number(third));
            break;
        case AnimEventType::SHAKE_MAIN_CAMERA:
            ShakeMainCamera({Number(first), Number(second)}, Number(third));
            break;
        case AnimEventType::VOICE:
            // An event with a missing bank or name plays nothing here and is left to the
            // listeners.
            if (!first.empty() && !second.empty()) PlayVoice(first, second);
            break;
        case AnimEventType::JUMP:
            // A first parameter that isn't a number, such as a rarity, makes no jump here; a
            // listener can still use it.
            if (float seconds; at && engine::FromText(first, seconds)) JumpAnimation(*at, seconds);
            break;
        case AnimEventType::STOP_PARTICLE:
            // Further parameters mean that the event isn't meant for this action, so it does
            // nothing then.
            if (at && second.empty() && third.empty()) StopParticle(*at, first == "true", false);
            break;
        case AnimEventType::LOAD_PREFAB: {
            engine::Vec2 position;
            const auto parts = StringExtension::Split(second, ',');
            // "120,-40" gives the position (120, -40); with fewer than two parts the default
            // position stays.
            if (parts.size() >= 2) position = {Number(parts[0]), Number(parts[1])};
            if (!first.empty() && !second.empty() && !third.empty())
                LoadPrefab(first, position, Number(third));
            break;
        }
        case AnimEventType::SE:
            if (!second.empty()) PlaySE(first, second);
            break;
    }
    // Runs after every event, whether or not an action took place, and passes the animated object
    // rather than the one found by the path.
    callback(animated, data);
}

void AnimationEventManager::Shake(Object& target, engine::Vec2 strength, float seconds) {
    engine::Tweens::Shake(target, strength, seconds);
}

// The screens lie on canvases, which no camera moves: the canvas shakes in its place.
void AnimationEventManager::ShakeMainCamera(engine::Vec2 strength, float seconds) {
    Shake(GetObject(), strength, seconds);
}

void AnimationEventManager::Post(const std::string& bankName, std::string_view eventName, SoundType type) {
    auto* sounds = SonqSoundManager::Instance();
    if (!sounds) return;
    if (!bankName.empty()) {
        // Recorded once for each load, repeats included, so OnDestroy unloads a bank as often as
        // it was loaded here.
        loadedBankList.push_back(bankName);
        sounds->LoadBank(bankName);
    }
    sounds->PostEvent(eventName, type);
}
void AnimationEventManager::PlaySE(const std::string& bankName, std::string_view eventName) {
    Post(bankName, eventName, SoundType::SE);
}
void AnimationEventManager::PlayVoice(const std::string& bankName, std::string_view eventName) {
    Post(bankName, eventName, SoundType::VOICE);
}

void AnimationEventManager::PlayVoice(int32_t charaId, SonqSoundManager::CharaVoiceType type) {
    if (auto* sounds = SonqSoundManager::Instance()) {
        // Hands over the same list that OnDestroy goes through.
        sounds->LoadBank(charaId, loadedBankList);
        sounds->PlayCharaVoice(charaId, type, false);
    }
}

void AnimationEventManager::JumpAnimation(Object& target, float seconds) {
    auto* animator = target.Get<engine::Animator>();
    // The length is a divisor below, so an animation without one is left alone.
    if (!animator || animator->Length() <= 0) return;
    // Play takes the start as a fraction of the length: second 1.5 of a 6-second animation is
    // 0.25. Passing the current state's name keeps the same animation running.
    animator->Play(std::string(animator->State()), seconds / animator->Length());
}

void AnimationEventManager::StopParticle(Object& target, bool withChildren, bool clearAll) {
    // Only a stop that includes the children and doesn't ask for clearing lets living particles
    // finish. Trigger passes false for clearAll, so "true" means finish and anything else clears
    // the object's own particles.
    const auto rest = clearAll || !withChildren ? Particles::StopMode::Clear : Particles::StopMode::Finish;
    if (!withChildren) {
        if (auto* particles = target.Get<Particles>()) particles->StopAlone(rest);
        return;
    }
    for (Particles* particles : target.GetAllBelow<Particles>()) particles->StopAlone(rest);
}

void AnimationEventManager::LoadPrefab(std::string_view name, engine::Vec2 position, float seconds) {
    Object* made = GameObjectUtil::CreatePrefab(name, &GetObject());
    if (!made) return;
    made->place.SetPosition(position);
    // The effect may be destroyed before the time is up, for example along with its parent, so it
    // is held by a Ref and tested first.
    After(seconds, [effect = engine::Ref<Object>(made)] {
        if (effect) effect->Destroy();
    });
}

void AnimationEventManager::OnDestroy() {
    // The sound manager may already be gone when the scene is taken down; the list is cleared
    // either way.
    if (auto* sounds = SonqSoundManager::Instance())
        for (const std::string& bank : loadedBankList) sounds->UnLoadBank(bank);
    loadedBankList.clear();
    SingletonBehaviour::OnDestroy();
}

}  // namespace game
