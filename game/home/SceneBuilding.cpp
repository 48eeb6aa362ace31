/*
 * Ties the town's scene to the events around it. When the scene awakes, the overlay is refreshed
 * and a voice may be played; once the scene change has ended, the camera goes to a building if one
 * was asked for. The back key opens a question, and a yes quits the game.
 */
#include "game/home/SceneBuilding.h"

#include <string>

#include "engine/Engine.h"
#include "engine/base/Random.h"
#include "framework/dialog/MessageBox.h"
#include "framework/scene/TransitionManager.h"
#include "framework/shared/DateTimeUtil.h"
#include "game/home/HomeMenu.h"
#include "game/sound/SonqSoundManager.h"
#include "game/town/BuildingManager.h"

namespace game {

void SceneBuilding::OnAwake() {
    if (HomeMenu* menu = HomeMenu::Instance()) {
        menu->SetVisible(HomeMenu::Display::All, true);
        menu->Refresh();  // the master data may have come only now
    }
    playVoiceWhenEnterSceneBuilding();
}

void SceneBuilding::OnGameEvent(GameEventType type, int64_t, const GameEventObject&) {
    if (type == GameEventType::SceneChangedEnd) StartProcess();
    if (type == GameEventType::AndroidBackKey) AskToQuit();
}

// Greets the player, but not at every return, and never with the same voice twice in a row.
void SceneBuilding::playVoiceWhenEnterSceneBuilding() {
    static constexpr const char* Voices[] = {
        "Play_SYS_LG_10001_1", "Play_SYS_LG_10002_2", "Play_SYS_LG_10003_1", "Play_SYS_LG_10003_2",
        "Play_SYS_LG_10004_1", "Play_SYS_LG_10004_2", "Play_SYS_LG_10005_1", "Play_SYS_LG_10005_2",
        "Play_SYS_LG_24011_1", "Play_SYS_LG_24011_2", "Play_SYS_LG_34009_1", "Play_SYS_LG_34009_2",
    };
    constexpr int Count = std::size(Voices);
    constexpr int64_t Minute = 60'000;
    // Static, so the pause and the last voice outlive the scene object and still count when the
    // town opens again.
    static int64_t nextPlayVoiceTime = 0;
    // -1 means that no voice has played yet, so the first pick is among all 12. Later an offset
    // from 1 to 11 is added: after voice 10, an offset of 3 gives 13 % 12 = 1.
    static int lastPlayVoice = -1;

    const int64_t now = DateTimeUtil::GetNowTimestamp();
    auto* sounds = SonqSoundManager::Instance();
    if (now < nextPlayVoiceTime || !sounds) return;
    // Any voice but the last one, all equally likely.
    const int voice = lastPlayVoice < 0 ? engine::Random::Range(0, Count)
                                        : (lastPlayVoice + engine::Random::Range(1, Count)) % Count;
    sounds->PostEvent(std::string_view(Voices[voice]), SoundType::VOICE);
    lastPlayVoice = voice;
    // The upper end is excluded, as with the index above, so the pause is 5, 6 or 7 minutes.
    nextPlayVoiceTime = now + engine::Random::Range(5, 8) * Minute;
}

void SceneBuilding::StartProcess() {
    // Takes the wish and clears it in one step, so the next visit doesn't move the camera again.
    const std::optional<int32_t> type = std::exchange(FocusBuildingType, std::nullopt);
    if (type && BuildingManager::Instance())
        BuildingManager::Instance()->Focus(static_cast<Msg::BuildingType>(*type));
}

void SceneBuilding::AskToQuit() {
    auto* question = AskYesNo("Dialog_name_changing_is_invalid_title", "Home_shutdown_dialog",
                              [] { engine::Engine::Quit(); });
    if (question) question->SwitchYesNo();
}

}  // namespace game
