/*
 * Shows the outcome of a level-up or an ascension. Setup picks the caption and fills the value
 * view with the earlier values and then the present ones, so it relies on the player's data being
 * up to date already. Play starts the timeline and, beside it, a routine for the voice that fits
 * the mode and the result. It needs the parameter that Setup has stored.
 */
#include "game/chara/growth/EnhanceCharacterResult.h"

#include "framework/widget/ButtonExtension.h"
#include "framework/widget/LocalizeText.h"
#include "game/chara/OwnedChara.h"
#include "game/sound/PostSound.h"

namespace game {

void EnhanceCharacterResult::Awake() {
    BindDelayedTap(*_btnTouch, UiSound::Play_ui_cancel, [this] {
        // A tap does nothing until the prompt is visible, so the values can't be skipped by
        // accident.
        if (_director->IsPlaying() && _touchTapScreenText->IsActive()) _director->Stop();
    });
}

void EnhanceCharacterResult::Setup(const EnhanceDirectorPlayParameter& playParam) {
    _playParameter = playParam;
    const bool isAscension = playParam._mode == EnhanceMode::Ascension;
    const LevelupResultType success = playParam._successType;
    // An ordinary Success has no caption. The text below is still set to the last choice then, but
    // stays hidden.
    _resultCaption->SetActive(isAscension || success != LevelupResultType::Success);
    _resultCaption->GetBelow<LocalizeText>()->SetTextId(isAscension ? "CharacterScreen_text_63"
                                                        : success == LevelupResultType::BigSuccess
                                                            ? "CharacterScreen_text_61"
                                                            : "CharacterScreen_text_62");

    // The earlier values have to go in first: Set stores them for comparison, and
    // UpdateToCurrentParam then draws the present ones against them. A character raised from level
    // 5 to 8 shows 8 with "(+3)".
    _charaParamView->Set(playParam._charaDataId, playParam._prevLevelParam, playParam._prevAscensionUpCount,
                         playParam._prevSkillLevelParam);
    _charaParamView->UpdateToCurrentParam();
    const OwnedChara chara(playParam._charaDataId);
    // The ascension icon is optional in the layout. Without it the value view goes on showing the
    // ascension itself.
    if (!_iconAscension || !chara) return;
    _iconAscension->Setup(chara);
    _charaParamView->SetIsVisibleAscension(false);  // _iconAscension shows it already
}

void EnhanceCharacterResult::Play() {
    _director->Play();
    StartRoutine(checkDirector());
}

engine::Routine EnhanceCharacterResult::checkDirector() {
    co_await engine::Seconds(0.5f);
    const LevelupResultType success = _playParameter._successType;
    // For an ascension the success type isn't looked at, as it only describes a level-up.
    const std::string_view voice = _playParameter._mode == EnhanceMode::Ascension ? "Play_SYS_0019"
                                   : success == LevelupResultType::Success        ? "Play_SYS_0020"
                                   : success == LevelupResultType::BigSuccess     ? "Play_SYS_0021"
                                                                                  : "Play_SYS_0022";
    PostVoice(voice);
}

}  // namespace game
