/*
 * Lets the player change language, sound and message speed, and opens the dialogs for account,
 * community and help. Init first puts the saved options into the controls and only then attaches
 * the listeners, so filling them plays no samples and asks no questions. Sound changes are heard
 * at once but stored when the dialog is closed through its button. A new language is stored after
 * a confirmation, and the game then quits.
 */
#include "game/options/DialogOption.h"

#include "data/masterdata/TextMstDataManager.h"
#include "data/protocol/PlayerManager.h"
#include "engine/Engine.h"
#include "engine/system/System.h"
#include "framework/ApplicationManager.h"
#include "framework/dialog/DialogManager.h"
#include "framework/dialog/MessageBox.h"
#include "framework/shared/DataStorage.h"
#include "framework/shared/ParameterManager.h"
#include "framework/shared/SdkInfo.h"
#include "framework/widget/ButtonExtension.h"
#include "game/options/DialogOptionHelp.h"
#include "game/sound/SoundManager.h"

namespace game {
namespace {

// The event is played from this bank, so the bank has to be loaded first; SaveAndClose unloads it.
constexpr std::string_view SampleVoiceBank = "Vo_10001", SampleVoice = "Play_10001_APP";

ParameterOption& Options() { return ParameterManager::Instance()->GameOptions; }
SonqSoundManager& Sounds() { return *SonqSoundManager::Instance(); }

// Sets the volume of SoundManager, which plays clips, and of SonqSoundManager, which plays events.
void ApplyVolume(SoundType type, float volume, bool isMute) {
    SoundManager& clips = *SoundManager::Instance();
    switch (type) {
        case SoundType::BGM:
            clips.ApplyBgmVolume(volume, isMute);
            break;
        case SoundType::SE:
            clips.ApplySeVolume(volume, isMute);
            break;
        case SoundType::VOICE:
            clips.ApplyVoiceVolume(volume, isMute);
            break;
    }
    // Both managers must get the same values, or clips and events would differ in loudness.
    Sounds().SetVolume(type, volume, isMute);
}

void PlaySampleMusic() { Sounds().PostEvent(SoundEventType::Play_Bgm_Main_City, SoundType::BGM, true); }

}  // namespace

void DialogOption::Init() {
    DialogBehaviour::Init();
    std::vector<std::string> languages;
    for (const LanguageData& language : TextMstDataManager::Instance()->LanguageList())
        languages.push_back(language.Name);
    // The options follow the order of LanguageList, since LanguageIndex is a position in it. They
    // must be in place before ResumeOptionParameters selects one.
    _menuLanguage->ClearOptions();
    _menuLanguage->AddOptions(languages);

    ResumeOptionParameters();
    // Attached after the saved language is selected, so that this selection can't bring up the
    // question about a change.
    _menuLanguage->onChange.Add(*this, [this](int index) { OnLangChangedEvent(index); });

    const auto opens = [](DialogType type) {
        return [type] { DialogManager::Instance()->CreateDialog(type); };
    };
    BindDelayedTap(*_btnClose, UiSound::Play_ui_cancel, [this] { SaveAndClose(); });
    BindDelayedTap(*_btnAccount, opens(DialogType::Acount));
    BindDelayedTap(*_btnCommunity, opens(DialogType::Community));
    BindDelayedTap(*_btnHelp, opens(DialogType::OptionHelp));
    BindDelayedTap(*_btnSns, [] { DialogCommunity::Visit(PlayerLanguage().SocialPage); });
    BindDelayedTap(*_btnTicketService, [] { engine::System::OpenBrowser(SdkInfo::Get().ServiceUrl()); });

    _snsText->SetText(DialogCommunity::NameOf(PlayerLanguage().SocialPage));
    _versionText->SetText(ApplicationDefine::GetAppVersion());
    SetupSoundOption();
    // No callback is needed here: the message speed has no sample, and its value is read when the
    // options are saved.
    _messageSpeedControl->Setup({});
}

// --- Loading and saving ----------------------------------------------------------------------------------

void DialogOption::ResumeOptionParameters() {
    const ParameterOption& options = Options();
    _menuLanguage->SetValueSilently(options.LanguageIndex);
    _soundToggle->SetOnSilently(options.EnableSound);
    _bgmVolumeControl->SetPart(options.BgmVolume);
    _seVolumeControl->SetPart(options.SeVolume);
    _voiceVolumeControl->SetPart(options.VoiceVolume);
    _messageSpeedControl->SetPart(options.MessageSpeed);
    // Reads the volumes back from the sliders, so it has to come after they are set.
    ApplyVolumes(!options.EnableSound);
}

void DialogOption::SaveOptionParameters() {
    ParameterOption& options = Options();
    // The language isn't among these values, because OnLangChangedEvent writes it after the
    // player's consent.
    options.EnableSound = _soundToggle->IsOn();
    options.BgmVolume = _bgmVolumeControl->Part();
    options.SeVolume = _seVolumeControl->Part();
    options.VoiceVolume = _voiceVolumeControl->Part();
    options.MessageSpeed = _messageSpeedControl->Part();
    ParameterManager::Instance()->SaveGameOptions();
}

void DialogOption::SaveAndClose() {
    // Without a session there is no player data to save, but the options are still stored.
    if (auto* session = PlayerManager::Instance()) session->SavePlayerData(SaveDataType::Common);
    SaveOptionParameters();
    // The sample voice is stopped before the bank it plays from is unloaded.
    Sounds().Stop(SoundType::VOICE);
    Sounds().UnLoadBank(SampleVoiceBank);
    Close();
}

// --- Sound -----------------------------------------------------------------------------------------------

void DialogOption::ApplyVolumes(bool isMute) {
    const auto apply = [&](SoundType type, const SliderValueController& control) {
        // Mute sets the volume to 0 as well as the flag. A slider at 0.6 gives 0.6 and false with
        // sound on, 0 and true with sound off; the slider itself keeps 0.6 for later.
        ApplyVolume(type, isMute ? 0 : control.Part(), isMute);
    };
    apply(SoundType::BGM, *_bgmVolumeControl);
    apply(SoundType::SE, *_seVolumeControl);
    apply(SoundType::VOICE, *_voiceVolumeControl);
}

// Moving a slider plays a sample at the new volume.
void DialogOption::SetupSoundOption() {
    const auto whileOn = [this](SoundType type, std::function<void()> playSample) {
        return [this, type, playSample = std::move(playSample)](float volume) {
            // With sound off a slider can still be moved, but nothing is applied or played;
            // ApplyVolumes picks the new value up when sound is switched on.
            if (!_soundToggle->IsOn()) return;
            ApplyVolume(type, volume, false);
            playSample();
        };
    };
    _bgmVolumeControl->Setup(whileOn(SoundType::BGM, [] {
        // Music can come from either manager, so both are stopped before the sample starts, or two
        // pieces would overlap.
        SoundManager::Instance()->StopBgm();
        Sounds().Stop(SoundType::BGM);
        PlaySampleMusic();
    }));
    _seVolumeControl->Setup(whileOn(SoundType::SE, [] {
        // A drag can report many values, so the last sample is stopped before the next one starts.
        // The voice sample is stopped too, so that the effect is heard alone.
        Sounds().Stop(SoundType::SE);
        Sounds().Stop(SoundType::VOICE);
        Sounds().PostEvent(SoundEventType::Play_ui_select_a, SoundType::SE);
    }));
    _voiceVolumeControl->Setup(whileOn(SoundType::VOICE, [] {
        // The bank is asked for on each move, as no earlier step of the dialog loads it.
        Sounds().LoadBank(SampleVoiceBank);
        Sounds().Stop(SoundType::SE);
        Sounds().Stop(SoundType::VOICE);
        Sounds().PostEvent(SampleVoice, SoundType::VOICE);
    }));
    _soundToggle->onChange.Add(*this, [this](bool isOn) { OnSoundSwitched(isOn); });
}

void DialogOption::OnSoundSwitched(bool isOn) {
    // The volumes come first, so the music starts at the slider's level and not muted.
    ApplyVolumes(!isOn);
    if (isOn) PlaySampleMusic();
}

// --- Language --------------------------------------------------------------------------------------------

void DialogOption::OnLangChangedEvent(int index) {
    const auto change = [this, index] {
        // The index is set before the event, so listeners that look at the options find the new
        // language.
        Options().LanguageIndex = index;
        GameEvent::Trigger(GameEventType::LocalizeLanguageChanged);
        if (auto* session = PlayerManager::Instance()) session->SavePlayerData(SaveDataType::Common);
        // This also stores the new LanguageIndex, as it saves the same options object. Both saves
        // must be done before the game quits.
        SaveOptionParameters();
        engine::Engine::Quit();
    };
    // Until the player says yes, the options hold the old index. If he goes from 0 to 2 and
    // declines, the menu returns to 0, silently, so the question isn't asked again.
    const auto putBack = [this] { _menuLanguage->SetValueSilently(Options().LanguageIndex); };
    AskYesNo("Option_text_37", "Option_text_38", Guard(change), Guard(putBack));
}

}  // namespace game
