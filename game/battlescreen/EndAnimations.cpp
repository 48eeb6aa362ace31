/*
 * Ends a battle on the battle screen: the clear data given to Play is stored, and OnComplete
 * chooses what comes next. The choice depends on the stage type in the shared ParameterManager,
 * not on which Play was called. Normal and tutorial stages open the clear or lose result, PvP
 * opens its own result, and other stages leave for the building scene. A victory plays a voice
 * first.
 */
#include "game/battlescreen/EndAnimations.h"

#include "framework/scene/TransitionManager.h"
#include "framework/shared/CommonFunc.h"
#include "framework/shared/ParameterManager.h"
#include "game/battle/BattleResults.h"
#include "game/battle/ZibuCombatManager.h"
#include "game/sound/PostSound.h"
#include "game/sound/SceneMusic.h"
#include "game/sound/SonqSoundManager.h"

namespace game {
namespace {

PuzzleStageType Stage() { return ParameterManager::Instance()->EnterPuzzleParameter.StageType; }

}  // namespace

// Copies the data, so the pointer need only be valid during the call. Null clears the gains of an
// earlier call; then no voice plays and ShowClear gets null.
void ZibuVictoryAnimation::Play(const PuzzleClearData* dropData) {
    _dropData = dropData ? std::optional(*dropData) : std::nullopt;
    OnComplete();
}

void ZibuVictoryAnimation::Play(const PvpClearData& dropData) {
    _dropData.reset();
    _pvpData = dropData;
    OnComplete();
}

void ZibuVictoryAnimation::OnComplete() {
    const BattleResults& results = BattleResults::Get();
    PlayVoice();
    switch (Stage()) {
        case PuzzleStageType::Normal:
        case PuzzleStageType::Tutorial:
            return results.ShowClear(_dropData ? &*_dropData : nullptr);
        case PuzzleStageType::Pvp:
            return results.ShowPvpResult(_pvpData);
        default:
            BattleResults::LeaveFor(TransitionManager::BUILDING_SCENE);
    }
}

// Plays the voice of the member who has done the most damage, or of a random one.
void ZibuVictoryAnimation::PlayVoice() const {
    // PvP and unknown gains stay silent. A CharaId below 1 means that nobody is named: with valid
    // players 12 and 15, CharaId 0 picks one of those two, while CharaId 7 is kept as it is.
    if (Stage() == PuzzleStageType::Pvp || !_dropData) return;
    int32_t chara = _dropData->CharaId;
    if (const auto* combat = Get<ZibuCombatManager>(); combat && chara < 1) {
        std::vector<int32_t> team;
        for (const ZibuCombatUnit& unit : combat->Players)
            if (unit.IsValid) team.push_back(unit.MasterId);
        if (!team.empty()) chara = team[CommonFunc::RandomInt(0, static_cast<int32_t>(team.size()))];
    }
    if (auto* sound = SonqSoundManager::Instance(); sound && chara > 0)
        sound->PlayCharaVoice(chara, SonqSoundManager::CharaVoiceType::VIC, true);
}

void ZibuDefeatAnimation::Play(const PvpClearData& dropData) {
    _pvpData = dropData;
    OnComplete();
}

void ZibuDefeatAnimation::OnComplete() {
    const BattleResults& results = BattleResults::Get();
    switch (Stage()) {
        case PuzzleStageType::Normal:
        case PuzzleStageType::Tutorial:
            return results.ShowLose();
        case PuzzleStageType::Pvp:
            return results.ShowPvpResult(_pvpData);
        default:
            // Only this branch starts the music, since it goes to the town without a result
            // screen.
            PlayTownMusic();
            BattleResults::LeaveFor(TransitionManager::BUILDING_SCENE);
    }
}

void ZibuDefeatAnimation::OnDefeat() { PostSe("Play_enemy_death"); }

}  // namespace game
