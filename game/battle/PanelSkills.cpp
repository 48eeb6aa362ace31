/*
 * Plays skills and battle items in two stages: the combat manager or the item controller is asked
 * first and hands back a result, then a routine shows that result on the screen. A null result
 * means that nothing was used, and no routine starts. Each routine closes input, or finds it
 * closed, and ends through FinishSkill, which gives the result back, settles a changed board and
 * runs CombatOver. Whatever a routine needs from the result must therefore be read before that
 * call. SkillBoardChange stands apart: it builds the animation for one piece that a skill changes.
 */
#include "game/battle/ZibuPanelController.h"

#include "data/masterdata/ZibuSkillManager.h"
#include "game/battle/ZibuItemController.h"
#include "game/board/ZibuManager.h"
#include "game/sound/PostSound.h"
#include "game/sound/SonqSoundManager.h"

using engine::Routine;

// What the player does besides linking: a member's skill, the guest's, a battle item. None of them costs a
// turn.
namespace game {

// The input check sits here and not in UsePlayerSkill, so code that calls UsePlayerSkill directly
// has to choose its own moment.
void ZibuPanelController::LaunchPlayerSkill(int32_t member) {
    if (_isAcceptInput) UsePlayerSkill(member);
}

// Returns false when the member has no skill that is ready.
bool ZibuPanelController::UsePlayerSkill(int32_t member) {
    // The combat manager's call changes the units at once, before anything is shown, so the boss
    // is compared right before and after it. A boss that was already dead doesn't count as killed
    // by this skill.
    const bool wasBossAlive = isBossAlive();
    SkillResultRef result = _combatManager->UsePlayerSkill(member);
    if (!result) return false;
    if (wasBossAlive && !isBossAlive()) _questStarMissionMgr.OnBossDeadBySkill();
    StartRoutine(PlayPlayerSkill(member, std::move(result)));
    return true;
}

// Takes the result by value because the routine outlives its caller. ShowPlayerSkill gets a copy
// of the reference, so that this one can still be moved into FinishSkill.
Routine ZibuPanelController::PlayPlayerSkill(int32_t member, SkillResultRef result) {
    SetAcceptInput(false);
    PostSe(engine::SoundIdOf("Play_player_energy_release"));
    _questStarMissionMgr.OnUseSkill();
    SyncSkillGauge();
    co_await ShowPlayerSkill(member, result);
    co_await FinishSkill(std::move(result));
    ReenableInput();
    ApplyAutoPlay();
    // Auto play picks its next move only now, when the board has settled and input has been handed
    // back.
    if (_isAutoPlay) NextAutoMove();
}

Routine ZibuPanelController::ShowPlayerSkill(int32_t member, SkillResultRef result) {
    const ZibuAttribute attribute = _combatManager->Players.at(member).Attribute;
    // Capturing by reference works here because the routine's frame, which holds these variables,
    // stays alive while it waits for done.
    co_await Shown([&](Action done) { _screen->SyncSkillCutin(member, attribute, done); });
    co_await Shown(
        [&](Action done) { _screen->SyncSkillBeginVfx(*result, member, SkillUserType::Player, done); });
    co_await Shown([&](Action done) { _screen->SyncSkillEndVfx(*result, true, done); });
    playSkillHitSE(result->SkillId);
    // Once the time limit is over, the result's animation is skipped, but the buff display below
    // is still updated.
    if (!_timeLimit.IsOver())
        co_await Shown([&](Action done) { _screen->SyncSkillResult(*result, done, true); });
    SyncBuffUi();
}

// To be called when a skill or an item has been shown.
Routine ZibuPanelController::FinishSkill(SkillResultRef result) {
    // Read first, because the next line moves the result away.
    const bool isBoardChanged = result->IsBoardChanged();
    _combatManager->ReturnSkillResult(std::move(result));
    if (isBoardChanged) co_await SettleBoard();
    co_await CombatOver();
}

// After a skill has changed pieces: updates their frames and their glow, and makes sure that there is a move.
Routine ZibuPanelController::SettleBoard() {
    _board.Sync(_puzzleManager->PieceInfos());
    co_await ShuffleUntilCanMove();
}

void ZibuPanelController::LaunchGuestSkill() {
    if (!_isAcceptInput) return;
    if (SkillResultRef result = _combatManager->UseGuestSkill())
        StartRoutine(PlayGuestSkill(std::move(result)));
}

// Shorter than a member's skill: no cut-in and no begin effect, and nothing is reported to the
// star missions.
Routine ZibuPanelController::PlayGuestSkill(SkillResultRef result) {
    SetAcceptInput(false);
    co_await Shown([&](Action done) { _screen->SyncSkillEndVfx(*result, true, done); });
    playSkillHitSE(result->SkillId);
    co_await Shown([&](Action done) { _screen->SyncSkillResult(*result, done, false); });
    SyncBuffUi();
    co_await FinishSkill(std::move(result));
    ReenableInput();
}

void ZibuPanelController::LaunchBattleItem(int32_t item, int32_t target) {
    if (_isQuestOver) return;
    SetAcceptInput(false);
    const int32_t masterId = _itemController->GetMasterId(item);
    SkillResultRef result = _itemController->UseItem(item, target);
    // Nothing was used, so no routine will run to reopen input; it has to be done here.
    if (!result) return SetAcceptInput(true);
    if (masterId > 0) {
        // Keeps one pair of id and count for each kind of item: using id 7 twice leaves {7, 2},
        // not two entries. An id of 0 or less isn't listed, yet still counts as a used item for
        // the missions.
        const auto used = std::ranges::find(_usedBattleItem, masterId, &std::pair<int32_t, int32_t>::first);
        if (used == _usedBattleItem.end()) {
            _usedBattleItem.emplace_back(masterId, 1);
        } else {
            ++used->second;
        }
    }
    _questStarMissionMgr.OnUseItem();
    StartRoutine(PlayBattleItem(std::move(result)));
}

Routine ZibuPanelController::PlayBattleItem(SkillResultRef result) {
    co_await Shown([&](Action done) { _screen->SyncItemEndVfx(*result, done); });
    co_await Shown([&](Action done) { _screen->SyncItemResult(*result, done); });
    _screen->SyncItemCount();
    if (result->IsShuffle) co_await ForceShuffle();
    // A new piece buff replaces the turns and rate of a running one; they aren't added up. A
    // result without turns leaves the running buff alone.
    if (result->PieceUpTurn > 0) {
        _combatManager->PieceUpTurn = result->PieceUpTurn;
        _combatManager->PieceUpRate = result->PieceUpRate;
        if (_board) _board.View()->ShowPieceBuff(true);
    }
    SyncBuffUi();
    co_await FinishSkill(std::move(result));
    ReenableInput();
}

void ZibuPanelController::playSkillHitSE(int32_t skillId) {
    const ZibuMainSkill* skill = ZibuSkillManager::Instance()->GetSkill(skillId);
    auto* sounds = SonqSoundManager::Instance();
    if (!skill || !sounds) return;
    // Keeps what follows the last slash: "A/B/Fire" gives "Play_Fire_hit". Without a slash, rfind
    // returns npos, and npos + 1 wraps to 0, so the whole name is used.
    const std::string effect = skill->EndEffect.substr(skill->EndEffect.rfind('/') + 1);
    sounds->PostEvent(engine::Format("Play_{0}_hit", effect), SoundType::SE);
}

void ZibuPanelController::PlaySkillBeamHit(ZibuAttribute attribute, float delay) {
    for (const engine::Vec2 orb : _screen->GetAllSkillOrbPos(attribute))
        _effects->BeginSkillBeamHit(orb, attribute, delay);
}

// Returns the steps for the caller to play. The sequence is empty when the cell has no piece, or
// when a changed piece has no board to be shown on.
engine::Sequence ZibuPanelController::SkillBoardChange(int32_t cell, int32_t boardSkillType,
                                                       ZibuAttribute attribute, PieceSpecial special) {
    PieceHex* piece = _puzzleManager->GetPieceAt(cell);
    if (!piece) return engine::Sequence(*this);
    const engine::Vec2 place = _board.PlaceOf(piece->Coordinate);
    if (boardSkillType == ZibuSkillBoard::ChangeNormal || boardSkillType == ZibuSkillBoard::ChangeSpecial) {
        // The piece itself changes now, even without a board; only its look follows with the
        // animation.
        piece->Type = attribute;
        piece->SpecialType = special;
        if (!_board) return engine::Sequence(*this);
        const char* effect = special == PieceSpecial::Single ? "Skill/Piece/FxSkillPieceChanging01"
                                                             : "Skill/Piece/FxSkillPieceChanging02";
        return _board.View()->PieceChangeAttribute(cell, attribute, special,
                                                   [=, this] { _effects->BeginEffect(effect, place); });
    }
    static constexpr const char* Swirls[] = {
        "UI/SkillGaugeTarget/FxPieceSwirlRed01",   "UI/SkillGaugeTarget/FxPieceSwirlRed01",
        "UI/SkillGaugeTarget/FxPieceSwirlBlue01",  "UI/SkillGaugeTarget/FxPieceSwirlGreen01",
        "UI/SkillGaugeTarget/FxPieceSwirlLight01", "UI/SkillGaugeTarget/FxPieceSwirlDark01",
    };
    // A negative attribute becomes a huge size_t, so the single comparison below catches both ends
    // of the range and falls back to the first entry.
    const auto now = static_cast<size_t>(piece->Type);
    const char* swirl = Swirls[now < std::size(Swirls) ? now : 0];
    engine::Sequence steps(*this);
    // The type is copied while the steps are built, since the piece may have changed by the time
    // the callback runs.
    steps.AppendCallback([=, this, type = piece->Type] {
        _effects->BeginMatchEffect(place, type, 0.1f, [=, this] { _effects->BeginEffect(swirl, place); });
    });
    steps.AppendInterval(0.2f);
    steps.AppendCallback([this] { _board.Sync(_puzzleManager->PieceInfos()); });
    return steps;
}

}  // namespace game
