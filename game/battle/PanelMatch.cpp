/*
 * Runs the player's half of a turn as one routine, BeginPieceMatchProcess, which ends by handing
 * over to BeginCombatProgress. Damage is settled in the combat data while the board erases the
 * pieces, and the screen catches up later: AttackWithPiece fills _pieceAttackInfo, FlyPieces
 * animates the entries, and ShowAttack reads them when a piece lands. That list and the target and
 * kill arrays are reset in PieceErase, so they describe a single chain step. The erase counter
 * covers the whole turn, and the fever points carry on from turn to turn.
 */
#include "game/battle/ZibuPanelController.h"

#include <algorithm>

#include "data/masterdata/PlayerMstDataManager.h"
#include "game/board/ZibuCache.h"
#include "game/sound/PostSound.h"
#include "game/sound/SonqSoundManager.h"
#include "game/tutorial/TutorialManager.h"

using engine::Routine;

// The first half of a turn: the linked pieces are erased and hit the enemies, and new pieces fall. This
// repeats as long as special pieces go off in a chain.
namespace game {

// Special pieces may be created only by the step that the player linked himself; the loop in
// BeginPieceMatchProcess clears the flag before the chain steps.
void ZibuPanelController::TapBeginMatch() {
    _shouldCreateSpecial = true;
    SetAcceptInput(false);
    StartRoutine(BeginPieceMatchProcess());
}

// Counts the chain steps that follow the linked path. A path followed by two chain steps shows
// combos 1, 2 and 3, leaves chained at 2, and it is this 2 that _maxCombo is compared with.
Routine ZibuPanelController::BeginPieceMatchProcess() {
    SetAcceptInput(false);
    _screen->HideTutorial();
    co_await ParseTutorialCmd(TutorialManager::ON_LINK);

    _curPieceErased = 0;
    if (_combatManager->Turn > 0) _combatManager->ResetTitanHitWeakPoint();
    _screen->SyncTitanStun(_combatManager->IsTitanStun());
    // Taken before any damage of this turn. BeginCombatProgress compares it with the state after
    // the enemies have acted to find out who fell in between.
    const Alive alive = GetAllPlayersIfAlive();
    int32_t chained = 0;
    for (;;) {
        co_await PieceErase(chained + 1);
        OnCombo(chained + 1);
        _screen->ShowCombo(chained + 1);
        co_await PieceDrop();
        _screen->SyncTitanStun(_combatManager->IsTitanStun());
        // Asked after the drop, because the fallen pieces decide whether another step follows.
        if (!_puzzleManager->RecordComboPath().IsAvailable) break;
        ++chained;
        _shouldCreateSpecial = false;
    }
    // Shown combos start at 1, so -1 can't be mistaken for a count.
    _screen->ShowCombo(-1);
    _combatManager->CountPieceUpTurn();
    if (_board) _board.View()->ShowPieceBuff(_combatManager->IsPieceUp());
    CheckSpecialDropVFX();
    if (const float wait = UpdateBosses(BossActionState::PLAYER_FIN_ATTACK)) co_await engine::Seconds(wait);
    // _curPieceErased sums up all steps of the turn: 5 linked pieces and 3 more in a chain make 8,
    // which replaces an earlier best of 7.
    _maxPieceErased = std::max(_maxPieceErased, _curPieceErased);
    _maxCombo = std::max(_maxCombo, chained);

    // False means that a forced tutorial skill has cut the turn short, so neither the syncing
    // below nor the next automatic move may run.
    if (!co_await BeginCombatProgress(alive)) co_return;
    _screen->SyncAllHp();
    _screen->SyncTitanWeakPoint(_combatManager->TitanWeakPoint());
    if (const float wait = UpdateBosses(BossActionState::TURN_FIN)) co_await engine::Seconds(wait);
    ApplyAutoPlay();
    if (_isAutoPlay) NextAutoMove();
}

// UpdateBossState writes the seconds to wait into its second argument. A negative value becomes 0,
// which lets callers use the result directly as the condition for waiting.
float ZibuPanelController::UpdateBosses(BossActionState state) {
    float wait = 0;
    _combatManager->UpdateBossState(state, wait);
    return std::max(wait, 0.f);
}

// The flags follow the order of Players, so two snapshots can be compared index by index.
ZibuPanelController::Alive ZibuPanelController::GetAllPlayersIfAlive() const {
    Alive alive{};
    std::ranges::transform(_combatManager->Players, alive.begin(), &ZibuCombatUnit::IsOk);
    return alive;
}

Routine ZibuPanelController::PieceErase(int32_t combo) {
    if (_board) _board.View()->StopAllActivedSpecialPiece();
    const ErasedPieceInfo* erased = _puzzleManager->MatchPieceToErase(_shouldCreateSpecial);
    // With nothing to erase the step ends here, without attacks, fever points or PieceEraseEnd.
    if (!erased) co_return;
    const ErasedPieceInfo& info = *erased;
    _curPieceErased += info.TotalErasedPieces;
    const auto isHyper = [](const ErasedPiece& piece) {
        return piece.SpecialType == PieceSpecial::HyperBomb || piece.SpecialType == PieceSpecial::HyperBlast;
    };
    if (combo == 1 && !info.HitBySpecial.empty() && std::ranges::any_of(info.ErasedPieces, isHyper))
        _screen->ShakeCamera();
    OnErased(info);

    // Has to be empty before Erase starts, since its callback appends an entry for each piece that
    // attacks.
    _pieceAttackInfo.clear();
    _pieceAttacker.fill(false);
    _killedEnemy.fill(false);
    // Fixed before the first piece strikes. Enemies that die during this step are noted in
    // _killedEnemy instead.
    std::ranges::transform(_combatManager->Enemies, _alivedEnemy.begin(), &ZibuCombatUnit::IsOk);
    co_await Shown([&](Action done) {
        _board.Erase(
            info,
            [this, combo](Int2 cell, int32_t index, ZibuAttribute attribute) {
                AttackWithPiece(cell, index, attribute, combo);
            },
            done);
    });
    Praise(info);
    // Waiting here also protects _pieceAttackInfo: the landing callbacks still look up entries by
    // index, and the next step clears the list.
    co_await FlyPieces();
    SyncSkillGauge();
    if (!_timeLimit.IsOver()) co_await Shown([this](Action done) { onFlyPieceFin(_killedEnemy, done); });

    const auto& rules = GameRules();
    // The sound belongs to the moment when the gauge fills. With a FeverCount of 30, going from 28
    // to 33 points plays it; the next step finds wasReady set and stays silent.
    const bool wasReady = _feverReadyGo;
    _feverChargedPoints += info.TotalErasedPieces;
    _feverReadyGo = _feverChargedPoints >= rules.FeverCount;
    if (auto* sounds = SonqSoundManager::Instance(); sounds && _feverReadyGo && !wasReady)
        sounds->PostEvent(engine::SoundIdOf("Play_fever_time_full_a"), SoundType::SE);
    const float fill = static_cast<float>(_feverChargedPoints) / static_cast<float>(rules.FeverCount);
    co_await Shown([this, fill](Action done) { _screen->UpdateFeverPercentage(fill, done); });
    if (_feverReadyGo) _screen->EnableFeverButton(true);
    _puzzleManager->PieceEraseEnd();
}

// Applies the damage of an erased piece at once. ShowAttack shows it when the piece reaches the enemy.
void ZibuPanelController::AttackWithPiece(Int2 cell, int32_t index, ZibuAttribute attribute, int32_t combo) {
    // A piece without an attribute gets no entry, so it neither deals damage nor flies.
    if (attribute == ZibuAttribute::Empty) return;
    const auto targets = _combatManager->FindPieceTargets(cell.X, _alivedEnemy);
    PieceAttackInfo& attack = _pieceAttackInfo.emplace_back();
    // A negative id stands for no target. Targets {1, 2} give two hits at half strength, while {1,
    // -1} gives one hit at full strength on enemy 1.
    attack.IsTwoTarget = std::ranges::all_of(targets, [](int32_t target) { return target >= 0; });
    for (size_t i = 0; i < targets.size(); ++i) attack.TargetIds[i].push_back(targets[i]);
    for (int32_t i = 0; i < (attack.IsTwoTarget ? 2 : 1); ++i) {
        _combatManager->CalculatePieceDamage(attack, i, attack.IsTwoTarget ? 0.5f : 1, attribute, combo,
                                             _pieceAttacker, cell.X, false);
        // Runs after CalculatePieceDamage, which fills Killed. The size check skips targets for
        // which no result was written.
        for (size_t hit = 0; hit < attack.TargetIds[i].size(); ++hit)
            if (const int32_t enemy = attack.TargetIds[i][hit]; enemy >= 0 && hit < attack.Killed[i].size())
                _killedEnemy[enemy] = attack.Killed[i][hit];
    }
    attack.Index = index;
    attack.Attribute = attribute;
    attack.IsHit = targets[0] >= 0;

    const engine::Vec2 start = _board.PlaceOf(cell);
    // A piece flies straight up, to the height of the enemy it hits or, on a miss, to the camera's
    // size. From y = -2 to y = 4 the way is 6, so a FLY_SPEED of 12 would give a FlyTime of 0.5.
    const float height = attack.IsHit  ? _screen->GetEnemyDamagePosition(targets[0]).y
                         : _mainCamera ? _mainCamera->Size()
                                       : 0;
    attack.FlyPos = {start.x, height};
    attack.FlyTime = (height - start.y) / FLY_SPEED;
}

// Lets all erased pieces fly at the same time. The signal is raised when the last one has arrived.
engine::Signal ZibuPanelController::FlyPieces() {
    if (_board)
        for (const PieceHex* piece : ZibuCache::ActiveSpecialList)
            _board.View()->ActiveSpecialPiece(piece->Index());
    // Must come before the animations are built, because IsLastColumn is copied into their
    // parameters.
    MarkLastColumnPiece();
    // Collects misses so that PlaySkillBeamHit runs once per attribute: two missed pieces of
    // attribute 1 and one of attribute 3 lead to two calls, not three.
    std::array<bool, 6> missed{};  // by attribute
    for (const PieceAttackInfo& attack : _pieceAttackInfo)
        if (const auto attribute = static_cast<size_t>(attack.Attribute);
            !attack.IsHit && attribute < missed.size())
            missed[attribute] = true;
    for (size_t i = 0; i < missed.size(); ++i)
        if (missed[i]) PlaySkillBeamHit(static_cast<ZibuAttribute>(i), 0.25f);
    PostSe(engine::SoundIdOf("Play_block_piece_shoot"));

    // Without a board there is nothing to animate. The results are shown at once, and the signal
    // comes back already raised so that PieceErase doesn't wait.
    if (!_board) {
        for (const PieceAttackInfo& attack : _pieceAttackInfo) ShowAttack(attack);
        return engine::Signal::Raised();
    }
    engine::Signal arrived;
    engine::Sequence all(*this);
    for (size_t i = 0; i < _pieceAttackInfo.size(); ++i) {
        const PieceAttackInfo& attack = _pieceAttackInfo[i];
        all.Join(_board.View()->PieceFlyAnimation({.Index = attack.Index,
                                                   .Destination = attack.FlyPos.y,
                                                   .Duration = attack.FlyTime,
                                                   .Attribute = attack.Attribute,
                                                   .IsHit = attack.IsHit,
                                                   .IsLastColumn = attack.IsLastColumn},
                                                  [this, i] { ShowAttack(_pieceAttackInfo[i]); }));
    }
    all.OnComplete([arrived] { arrived.Raise(); });
    return arrived;
}

// The lowest erased piece of each column flies longest.
void ZibuPanelController::MarkLastColumnPiece() {
    // Indices run row by row from the bottom, so the remainder is the column and the smallest
    // index is the lowest piece. On a board 7 wide, 3, 10 and 17 share column 3, and 3 is marked.
    // Columns without an attack stay null.
    std::array<PieceAttackInfo*, BoardSize.X> lowest{};
    for (PieceAttackInfo& attack : _pieceAttackInfo) {
        PieceAttackInfo*& known = lowest[attack.Index % BoardSize.X];
        if (!known || attack.Index < known->Index) known = &attack;
    }
    for (PieceAttackInfo* attack : lowest)
        if (attack) attack->IsLastColumn = true;
}

// Only displays results; the damage has long been applied. Once the time is up, pieces still in
// flight land without showing anything.
void ZibuPanelController::ShowAttack(const PieceAttackInfo& attack) {
    if (_timeLimit.IsOver()) return;
    for (int32_t i = 0; i < (attack.IsTwoTarget ? 2 : 1); ++i) {
        if (attack.TargetIds[i].empty()) continue;
        for (size_t hit = 0; hit < attack.TargetIds[i].size(); ++hit) {
            const int32_t enemy = attack.TargetIds[i][hit];
            if (enemy < 0 || hit >= attack.Damage[i].size()) continue;
            _screen->ShowPieceDamage({.EnemyId = enemy,
                                      .Damage = attack.Damage[i][hit],
                                      .Remain = attack.Remain[i][hit],
                                      .Attribute = attack.Attribute,
                                      .HitAttr = attack.HitAttr[i],
                                      .IsMiss = attack.IsMiss[i],
                                      .IsCritical = attack.IsCritical[i]});
        }
        for (const EnemyAttackResult& counter : attack.CounterAttack)
            _screen->SyncEnemyCounterAttack(counter);
    }
}

// The conditions exclude one another, so at most one popup appears: a count of 5 gives the super
// popup, 7 or more the stonish one, and 3 or less none.
void ZibuPanelController::PraisePath(const ErasedPieceInfo& info) {
    if (info.SpecialCoordinate == Int2::Empty) return;
    const engine::Vec2 place = _board.PlaceOf(info.SpecialCoordinate);
    if (info.SpecialErased == 4) _screen->PlayCoolPopup(place);
    if (info.SpecialErased == 5) _screen->PlaySuperPopup(place);
    if (info.SpecialErased == 6) _screen->PlayWonderPopup(place);
    if (info.SpecialErased > 6) _screen->PlayStonishPopup(place);
}

// Only the first hyper piece found is praised, however many went off, so popups and voices don't
// pile up. Other special pieces are passed over without ending the search.
void ZibuPanelController::Praise(const ErasedPieceInfo& info) {
    PraisePath(info);
    for (const auto& [cell, special] : info.HitBySpecial) {
        const bool isBomb = special == PieceSpecial::HyperBomb;
        if (!isBomb && special != PieceSpecial::HyperBlast) continue;
        const engine::Vec2 place = _board.PlaceOf(ZibuCache::GetCoordByIndex(cell));
        isBomb ? _screen->PlayAstonishPopup(place) : _screen->PlayAwesomePopup(place);
        PostVoice(isBomb ? "Play_SYS_24011_ETC_058" : "Play_SYS_24011_ETC_059");
        break;
    }
}

Routine ZibuPanelController::PieceDrop() {
    co_await Shown([this](Action done) { _board.Drop(_puzzleManager->DropPieces(), done); });
    // Called once the fall has been shown, so RecordComboPath in the main loop runs on a board
    // that has settled.
    _puzzleManager->PieceDropEnd();
}

// The screen receives the gauge as a share of FullGauge, so a half-charged unit is sent as 0.5.
// Units that aren't ok are left out.
void ZibuPanelController::SyncSkillGauge() {
    for (const ZibuCombatUnit& member : _combatManager->Players)
        if (member.IsOk())
            _screen->SyncSkillGauge(member.Index, member.SkillGauge / ZibuCombatUnit::FullGauge,
                                    member.Attribute, member.IsSkill());
    for (const ZibuCombatUnit& enemy : _combatManager->Enemies)
        if (enemy.IsOk())
            _screen->SyncEnemySkillGauge(enemy.Index, enemy.SkillGauge / ZibuCombatUnit::FullGauge);
}

// One beam goes to each orb of this attribute, so three orbs mean three beams from the same place.
// The death effect is the replacement for when there is no orb to charge.
void ZibuPanelController::PlayPieceVanishEffect(engine::Vec2 position, ZibuAttribute attribute) {
    const auto orbs = _screen->GetAllSkillOrbPos(attribute);
    if (orbs.empty()) _effects->BeginPieceDeath(position, attribute);
    for (const engine::Vec2 orb : orbs) _effects->BeginSkillChargeBeam(position, attribute, orb);
}

}  // namespace game
