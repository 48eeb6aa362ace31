#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "framework/util/Singleton.h"
#include "game/sound/SonqSoundManager.h"

namespace game {

// An action that a motion triggers at some moment, such as a sound. Motion files write it as one word, with
// semicolons: "event 0.5 OnAnimEventOccured:SHAKE;Door;12;8;0.3".
struct AnimationEventData {
    enum class AnimEventType : int32_t {
        SHAKE = 0,              // x, y, seconds
        SHAKE_MAIN_CAMERA = 1,  // the same
        VOICE = 2,              // bank, event; without an event GachaFlowBase plays the drawn hero's voice
        JUMP = 3,               // to this second; with a rarity and a second see GachaFlowDoorOpen
        STOP_PARTICLE = 4,      // "true": also the particles of the objects below
        LOAD_PREFAB = 5,        // layout, place ("x,y"), seconds
        SE = 6,                 // bank (perhaps empty), event
    };
    AnimEventType Type = AnimEventType::SHAKE;
    std::string GameObjectPath;  // below the animated object; empty: that object itself
    std::string Param1, Param2, Param3;
};
bool FromText(std::string_view text, AnimationEventData& data);

// Passes the events of the motions on its object to AnimationEventManager.
class AnimationEventExtension : public engine::Component {
public:
    void OnAnimEventOccured(AnimationEventData eventData);
};

// Carries out the events of motions, and then calls the listeners.
class AnimationEventManager : public SingletonBehaviour<AnimationEventManager> {
public:
    engine::Event<engine::Object&, const AnimationEventData&> callback;

    void Trigger(engine::Object& target, const AnimationEventData& animEventData);

    static void Shake(engine::Object& target, engine::Vec2 strength, float seconds);
    void ShakeMainCamera(engine::Vec2 strength, float seconds);
    void PlaySE(const std::string& bankName, std::string_view eventName);
    void PlayVoice(const std::string& bankName, std::string_view eventName);
    void PlayVoice(int32_t charaId, SonqSoundManager::CharaVoiceType type);
    // Continues the running animation from that second.
    static void JumpAnimation(engine::Object& target, float seconds);
    static void StopParticle(engine::Object& target, bool withChildren, bool clearAll);
    void LoadPrefab(std::string_view name, engine::Vec2 position, float seconds);

    void OnDestroy() override;

private:
    void Post(const std::string& bankName, std::string_view eventName, SoundType type);

    std::vector<std::string> loadedBankList;  // unloaded with the scene
};

}  // namespace game
