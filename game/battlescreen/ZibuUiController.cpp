/*
 * Carries out what the battle asks of its screen. Many calls go straight to a component on the
 * same object, looked up with Get at the time of the call; the skill lock, the camera shake, the
 * fit to the safe area and the greying of a beaten team are done here. A `done` callback travels
 * with the call to the part that shows something, and where this code finds nothing to show it
 * runs `done` at once, so the battle goes on in either case. Fighters are addressed by slot, from
 * 0 to Slots - 1.
 */
#include "game/battlescreen/ZibuUiController.h"

#include "engine/system/System.h"
#include "framework/dialog/DialogManager.h"
#include "framework/shared/ParameterManager.h"
#include "framework/util/GameEvent.h"
#include "game/battlescreen/BattleButtons.h"
#include "game/battlescreen/BattleGround.h"
#include "game/battlescreen/BattleTutorial.h"
#include "game/battlescreen/ComboCounter.h"
#include "game/battlescreen/DialogPuzzleContinue.h"
#include "game/battlescreen/EndAnimations.h"
#include "game/battlescreen/FeverGauge.h"
#include "game/battlescreen/ItemTargets.h"
#include "game/battlescreen/PraisePopups.h"
#include "game/battlescreen/RivalPanel.h"
#include "game/battlescreen/TreasureCounters.h"
#include "game/battlescreen/WaveBanners.h"
#include "game/board/BattleView.h"
#include "game/sound/PostSound.h"

using engine::Tweens;

namespace game {

void ZibuUiController::Awake() {
    CalculateSafeArea();
    BattleStage::Awake();
    _initialFade->SetActive(true);
    // The screen can change during a battle, so the fit made above is repeated; other game events
    // are ignored.
    GameEvent::OnEvent(*this, [this](GameEventType type, int64_t, const GameEventObject&) {
        if (type != GameEventType::ScreenResolutionChanged) return;
        CalculateSafeArea();
        _cameraShake.Kill();  // it would go on shaking around the camera's old place
        FitToWindow();
    });
}

// Fits all objects named "SafeArea" into the part of the screen without notches and rounded corners.
void ZibuUiController::CalculateSafeArea() {
    const engine::Rect safe = engine::System::SafeArea();
    const Vec2 pixels = engine::System::ScreenSize();
    // A lambda can't call itself by name, so it is handed to itself as `self`.
    const auto fit = [&](auto& self, engine::Object& object) -> void {
        // The anchors are fractions of the screen: with safe.y at 100 and Top() at 1900 on a
        // screen 2000 pixels high they are 0.05 and 0.95. The walk stops here, because a
        // "SafeArea" inside another would be narrowed twice.
        if (object.Name() == "SafeArea")
            return object.place.SetAnchors({safe.x / pixels.x, safe.y / pixels.y},
                                           {safe.Right() / pixels.x, safe.Top() / pixels.y});
        for (int i = 0; i < object.ChildCount(); ++i) self(self, object.Child(i));
    };
    fit(fit, GetObject());
}

// --- Places and targets ---

std::vector<engine::Vec2> ZibuUiController::GetAllSkillOrbPos(ZibuAttribute attribute) const {
    // A member who isn't IsOk is left out even if the attribute matches, so the list can be empty
    // and its indices are not slot numbers.
    std::vector<Vec2> places;
    for (int i = 0; i < Slots; ++i)
        if (PlayerUnit(i).IsOk() && PlayerUnit(i).Attribute == attribute)
            places.push_back(Card(i)._playerOrbFrame->GetObject().place.WorldPosition());
    return places;
}

engine::Vec2 ZibuUiController::GetDropVfxPosition() const {
    const bool isPvp = ParameterManager::Instance()->EnterPuzzleParameter.IsPvp();
    return (isPvp ? DropVfxPvp : DropVfxPve)->place.WorldPosition();
}

void ZibuUiController::SyncSkillLockTarget(int32_t enemy) {
    _skillLockIndex = enemy;
    // At most one mark is on. An index outside the slots, such as the -1 that _skillLockIndex
    // starts with, matches none and hides them all.
    for (int i = 0; i < Slots; ++i) Enemy(i)._enemySkillLock->SetActive(i == enemy);
}

void ZibuUiController::ClearSkillLockTarget() {
    // _skillLockIndex is kept, so SyncSkillLockTarget(SkillLockIndex()) shows the mark again.
    for (int i = 0; i < Slots; ++i) Enemy(i)._enemySkillLock->SetActive(false);
}

void ZibuUiController::ShowDetail(int index, bool isPlayer) {
    _detailRect->ShowDetail(isPlayer ? PlayerUnit(index) : EnemyUnit(index));
}
void ZibuUiController::HideDetail() { _detailRect->HideDetail(); }

// --- Buttons and items ---

void ZibuUiController::EnableUiButtons(bool on) { Get<BattleButtons>()->EnableUiButtons(on); }
// The forwarding functions need their component on this object, as they use the result of Get
// directly.
void ZibuUiController::EnableStopAutoPlay(bool on) { Get<BattleButtons>()->EnableStopAutoPlay(on); }
void ZibuUiController::EnableFeverButton(bool on) { Get<BattleButtons>()->EnableFeverButton(on); }
void ZibuUiController::OnItemButton(int32_t slot, bool isDuplicate) {
    Get<ItemTargets>()->OnItemButton(slot, isDuplicate);
}
void ZibuUiController::CancelItemChoice() { Get<ItemTargets>()->CancelChoice(); }
void ZibuUiController::SyncItemCount() { Get<ItemTargets>()->SyncItemCount(); }

// --- Ground and waves ---

void ZibuUiController::MoveBackgroundInit(Action done) {
    Get<BattleGround>()->MoveBackgroundInit(std::move(done));
}

void ZibuUiController::MoveBackgroundForward(int32_t currWave, int32_t nextWave, bool bossWave, Action done) {
    // No move and no banner: `done` is called before this function returns, so it must not be
    // empty.
    if (currWave == nextWave) return done();
    _effectController->BeginEffect("Screen/FxIngameBGRadialLine01",
                                   _movableGroundCenter->place.WorldPosition());
    Get<BattleGround>()->MoveForward(currWave, ParameterManager::Instance()->EnterPuzzleParameter.MaxWave());
    // The ground's movement takes no callback; `done` goes to the banner, which therefore sets the
    // time when the battle goes on.
    ShowWaveInfo(nextWave, std::move(done), bossWave);
}

void ZibuUiController::PlayExtraBackgroundAnim(Action done) {
    // The first boss with an entry animation starts the background's animation and ends the
    // search, so `done` is handed on once. Skeleton(i) may be null and is tested before
    // HasEnterAnim. Without such a boss the battle goes on at once.
    for (int i = 0; i < Slots; ++i)
        if (_combatManager->IsEnemyOk(i) && _combatManager->IsEnemyBoss(i) && Skeleton(i) &&
            Skeleton(i)->HasEnterAnim())
            return Get<BattleGround>()->PlayExtraBackgroundAnim(std::move(done));
    done();
}

void ZibuUiController::BackgroundInvertFlash() { Get<BattleGround>()->BackgroundInvertFlash(); }
void ZibuUiController::ShowWaveInfo(int32_t wave, Action done, bool bossWave) {
    Get<WaveBanners>()->ShowWaveInfo(wave, std::move(done), bossWave);
}

// --- Fever, combo, treasure, praise ---

void ZibuUiController::UpdateFeverPercentage(float fill, Action done) {
    Get<FeverGauge>()->UpdateFeverPercentage(fill, std::move(done));
}
void ZibuUiController::PlayFeverStartEffect() { Get<FeverGauge>()->PlayFeverStartEffect(); }
void ZibuUiController::DisableFeverEnemyBg() { Get<FeverGauge>()->EnableFeverEnemyBg(false); }
void ZibuUiController::ShowCombo(int32_t combo) { Get<ComboCounter>()->ShowCombo(combo); }
void ZibuUiController::CountCollectTreasure() {
    Get<TreasureCounters>()->CountCollectTreasure(_addBox, _addResource);
}
void ZibuUiController::FlyTreasure(int enemy, bool isBox) {
    Get<TreasureCounters>()->FlyTreasure(Enemy(enemy).Position(), isBox);
}

void ZibuUiController::PlayCoolPopup(Vec2 place) { Get<PraisePopups>()->PlayCoolPopup(place); }
void ZibuUiController::PlaySuperPopup(Vec2 place) { Get<PraisePopups>()->PlaySuperPopup(place); }
void ZibuUiController::PlayWonderPopup(Vec2 place) { Get<PraisePopups>()->PlayWonderPopup(place); }
void ZibuUiController::PlayStonishPopup(Vec2 place) { Get<PraisePopups>()->PlayStonishPopup(place); }
void ZibuUiController::PlayAstonishPopup(Vec2 place) { Get<PraisePopups>()->PlayAstonishPopup(place); }
void ZibuUiController::PlayAwesomePopup(Vec2 place) { Get<PraisePopups>()->PlayAwesomePopup(place); }

void ZibuUiController::ShakeCamera() {
    // A call during a shake is dropped, neither queued nor added to it. The shake ends with a
    // fresh fit, which puts the camera in its proper place whatever the last offset was.
    if (_cameraShake.IsActive()) return;
    _cameraShake =
        Tweens::Shake(_mainCamera->GetObject(), {1.2f, 1.2f}, 0.5f, {.perSecond = 10, .loose = 0.17f})
            .OnComplete([this] { BattleView::Fit(*_mainCamera); });
}

void ZibuUiController::PlayCutin(const ZibuCombatUnit& member, const char* state,
                                 std::function<void()> done) {
    // `done` belongs to the cut-in from here on; the character is asked for before the state
    // starts to play.
    _skillCutin->LoadChara(member, std::move(done));
    _skillCutin->Get<engine::Animator>()->Play(state);
}

// --- Arena and titan ---

void ZibuUiController::UpdateBattleTimer(float seconds) { Get<RivalPanel>()->UpdateBattleTimer(seconds); }
void ZibuUiController::SetBattleCountDown(bool on, int32_t seconds) {
    Get<RivalPanel>()->SetBattleCountDown(on, seconds);
}
void ZibuUiController::ShowPvpTimewarningMinute(int32_t minutes) {
    Get<RivalPanel>()->ShowPvpTimewarningMinute(minutes);
}
void ZibuUiController::ShowPvpTierBreak(Action done) { Get<RivalPanel>()->ShowPvpTierBreak(std::move(done)); }
void ZibuUiController::SetPvpFlavour(int32_t percent) { Get<RivalPanel>()->SetPvpFlavour(percent); }
void ZibuUiController::SyncTitanWeakPoint(int32_t weakPoint) {
    Get<RivalPanel>()->SyncTitanWeakPoint(weakPoint);
}
void ZibuUiController::SyncTitanStun(bool isStun) {
    // The titan stands in slot 0. Its figure may be missing, and then there is nothing to freeze.
    if (ParameterManager::Instance()->EnterPuzzleParameter.IsTitan() && Skeleton(0))
        Skeleton(0)->Stun(isStun);
}

// --- The tutorial ---

void ZibuUiController::SetTutorialChara(int32_t flag) { Get<BattleTutorial>()->SetTutorialChara(flag); }
void ZibuUiController::ShowTutorial(const TutorialPuzzleSetting::Command& command, Action done) {
    Get<BattleTutorial>()->ShowTutorial(command, std::move(done));
}
void ZibuUiController::HideTutorial() { Get<BattleTutorial>()->HideTutorial(); }
void ZibuUiController::ShowFingerMove(const std::vector<Vec2>& points) {
    Get<BattleTutorial>()->ShowFingerMove(points);
}
bool ZibuUiController::IsTutorialEnd() const { return Get<BattleTutorial>()->IsTutorialEnd(); }

// --- The end ---

void ZibuUiController::AskContinue(const std::string& content, const std::string& gems, Action yes,
                                   Action no) {
    // The lambda takes the parameters by reference, so it may be called only while AskContinue
    // runs.
    DialogManager::Instance()->CreateDialog(DialogType::PuzzleContinue, [&](DialogBehaviour& dialog) {
        if (auto* question = dynamic_cast<DialogPuzzleContinue*>(&dialog))
            question->Set(content, gems, yes, no);
    });
}

void ZibuUiController::PlayVictory(const PuzzleClearData* data) {
    Get<ZibuVictoryAnimation>()->Play(data);
    PostSe("Play_bto_battle_win");
}

void ZibuUiController::PlayDefeat() {
    GreyOutTeam();
    Get<ZibuDefeatAnimation>()->Play();
    PostSe("Play_bto_battle_lose");
}

// The arena's endings hand over their own data and, unlike PlayVictory and PlayDefeat, post no
// sound from here.
void ZibuUiController::PlayPvpVictory(const PvpClearData& data) { Get<ZibuVictoryAnimation>()->Play(data); }

void ZibuUiController::PlayPvpDefeat(const PvpClearData& data) {
    GreyOutTeam();
    Get<ZibuDefeatAnimation>()->Play(data);
}

// Does nothing when the battle has ended because the time was over.
void ZibuUiController::GreyOutTeam() {
    // A null _panelController counts as no time-out, and the team turns grey.
    if (_panelController && (_panelController->IsPvpTimeOut() || _panelController->IsTitanTimeOut())) return;
    for (int i = 0; i < Slots; ++i) {
        // Only the cards are changed, to look like a beaten team; no value of the units is
        // written. Slots without a valid unit are passed over.
        if (!PlayerUnit(i).IsValid) continue;
        Card(i).SetGrey(true);
        Card(i).SetHp(0);
        Card(i).ShowHpNum(0);
    }
}

}  // namespace game
