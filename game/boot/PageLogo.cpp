/*
 * Speaks a randomly chosen voice line and keeps IsPlaying true for 1.5 seconds. The volume is set
 * before the event is posted, and the line's bank is unloaded only after the wait, before the
 * system voices are loaded.
 */
#include "game/boot/PageLogo.h"

#include "framework/shared/ParameterManager.h"
#include "game/sound/SonqSoundManager.h"
#include "game/sound/TitleVoice.h"

namespace game {

engine::Routine PageLogo::PlayProcess() {
    auto* sounds = SonqSoundManager::Instance();
    const TitleVoice voice = TitleVoice::Any("VOB");
    sounds->LoadBank(voice.bank);
    const ParameterOption& options = ParameterManager::Instance()->GameOptions;
    sounds->SetVolume(SoundType::VOICE, options.VoiceVolume, !options.EnableSound);
    sounds->PostEvent(voice.event, SoundType::VOICE);
    IsPlaying = true;
    co_await engine::Seconds(1.5f);
    IsPlaying = false;
    sounds->UnLoadBank(voice.bank);
    sounds->LoadBank(SoundBankType::Vo_System);
}

}  // namespace game
