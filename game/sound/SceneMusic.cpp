/*
 * Chooses the music for a change of scene and posts it as an event to SonqSoundManager.
 * PlaySceneMusic compares the new scene with the previous one, then starts the town's, a battle's
 * or another piece, or leaves what plays as it is. StopClips is needed beside this because
 * SoundManager plays its music on sources of its own.
 */
#include "game/sound/SceneMusic.h"

#include <algorithm>

#include "engine/base/Format.h"
#include "framework/scene/TransitionManager.h"
#include "framework/shared/ParameterManager.h"
#include "game/sound/SonqSoundManager.h"
#include "game/sound/SoundManager.h"

namespace game {
namespace {

using Scene = TransitionManager;

void PlayMusic(engine::SoundId event) {
    auto* sounds = SonqSoundManager::Instance();
    sounds->LoadBank(SoundBankType::Bgm);
    // When this event is already listed on the music channel, PostEvent returns before it stops
    // anything, so the same piece runs on without a gap.
    sounds->PostEvent(event, SoundType::BGM, /*stopOthers=*/true);
}

void StopClips() {
    if (auto* clips = SoundManager::Instance()) clips->StopBgm();
}

}  // namespace

void PlayTownMusic() {
    if (SonqSoundManager::Instance()) PlayMusic(SoundEventType::Play_Bgm_Main_City);
}

// Each land has its own version of the same music.
void PlayBattleMusic(int32_t areaId) {
    auto* sounds = SonqSoundManager::Instance();
    PlayMusic(SoundEventType::Play_Bgm_Battle_Land);
    // Set even when the event was posted before, so a move to another island changes the switch
    // without a new start. Area 10 lies on island 7, which gives "Land07".
    sounds->SetSwitch(SoundSwitchType::Bgm_Battle_Land::GroupID,
                      engine::SoundIdOf(engine::Format("Land{0:00}", getIsland(areaId))), SoundType::BGM);
    sounds->SetState(SoundStateType::Battle_Land::GroupID, SoundStateType::Battle_Land::Battle);
}

int32_t getIsland(int32_t areaId) {
    constexpr int32_t Islands[] = {1, 1, 2, 3, 4, 4, 5, 5, 6, 6, 7, 7, 7, 8, 8, 8};
    // Areas outside 0 to 15 count as island 1.
    return areaId >= 0 && areaId < std::ssize(Islands) ? Islands[areaId] : 1;
}

void PlaySceneMusic(const std::string& scene, const std::string& previous) {
    auto* sounds = SonqSoundManager::Instance();
    if (!sounds) return;
    const auto isOneOf = [&](std::initializer_list<std::string_view> scenes) {
        return std::find(scenes.begin(), scenes.end(), previous) != scenes.end();
    };
    if (scene == Scene::BUILDING_SCENE &&
        isOneOf({Scene::QUEST_SCENE, Scene::TITLE_SCENE, Scene::GACHA_SCENE, Scene::ARENA_SCENE,
                 Scene::PVP_SCENE, Scene::ZIBU_SCENE})) {
        PlayTownMusic();
        StopClips();
    } else if ((scene == Scene::ARENA_SCENE || scene == Scene::PVP_SCENE) &&
               !isOneOf({Scene::PVP_SCENE, Scene::ARENA_SCENE})) {
        PlayMusic(SoundEventType::Play_Bgm_Pvp);
    } else if (scene == Scene::QUEST_SCENE && previous != scene) {
        StopClips();
    } else if (scene == Scene::GACHA_SCENE && previous != scene) {
        PlayMusic(SoundEventType::Play_Bgm_Lotto);
    } else if (scene == Scene::ZIBU_SCENE) {
        const auto* parameters = ParameterManager::Instance();
        if (parameters && parameters->EnterPuzzleParameter.IsPvp()) {
            StopClips();
            PlayMusic(SoundEventType::Play_Bgm_Pvp);
        } else if (previous != Scene::QUEST_SCENE) {
            PlayBattleMusic(parameters ? parameters->EnterPuzzleParameter.AreaId : 1);
        } else {
            sounds->LoadBank(SoundBankType::Bgm);
        }
    }
    // Comes last because PlayMusic stops other sounds, and would cut this voice off.
    if (previous == Scene::GACHA_SCENE) sounds->PostEvent(SoundEventType::Play_SYS_0013, SoundType::VOICE);
}

}  // namespace game
