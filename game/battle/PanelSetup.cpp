/*
 * Brings a battle from the loading screen to the player's first move. Awake gathers the
 * components, and Open then loads the fighters, preloads effects and sounds, and plays the
 * entrances one after another, with input locked until nearly the end. If the quest or a fighter
 * can't be loaded, LeaveForMissingData takes over. LoadWave serves later waves too, and the sound
 * banks collected along the way in loadBankNameList are released in OnDestroy.
 */
#include "game/battle/ZibuPanelController.h"

#include <algorithm>

#include "data/masterdata/DungeonMstDataManager.h"
#include "data/masterdata/QuestMstDataManager.h"
#include "data/masterdata/ZibuSkillManager.h"
#include "data/playerdata/BaseAttrComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "engine/motion/Tween.h"
#include "engine/system/Settings.h"
#include "framework/dialog/DialogManager.h"
#include "framework/dialog/MessageBox.h"
#include "framework/scene/TransitionManager.h"
#include "framework/shared/CommonFunc.h"
#include "framework/shared/ParameterManager.h"
#include "framework/util/AppLog.h"
#include "game/battle/BattleResults.h"
#include "game/battle/HeadlessBattleScreen.h"
#include "game/battle/ZibuItemController.h"
#include "game/board/ZibuFeverController.h"
#include "game/sound/SonqSoundManager.h"
#include "game/tutorial/TutorialManager.h"

using engine::Routine;

// The battle opens: who fights, what has to be loaded, and the steps until the player has his first move.
namespace game {
namespace {

// A sound bank carries the name of the effect that it belongs to, without the folders.
std::string FileName(const std::string& effect) { return effect.substr(effect.rfind('/') + 1); }

}  // namespace

// Room for one attack per cell, so the list needn't grow while a step adds its attacks.
ZibuPanelController::ZibuPanelController() { _pieceAttackInfo.reserve(BoardCells); }
ZibuPanelController::~ZibuPanelController() = default;

// Turns a question with two callbacks into something to await: yes raises the signal and gives
// true, no cuts it and gives false. Both callbacks hold copies of the signal that share its state.
engine::Signal ZibuPanelController::AskAndWait(const std::function<void(Action yes, Action no)>& ask) {
    engine::Signal answer;
    ask([answer] { answer.Raise(); }, [answer] { answer.Cut(); });
    return answer;
}

void ZibuPanelController::Awake() {
    if (const Player* player = PlayerManager::Player()) _playerLevel = player->BaseAttr->BaseData.Level;
    _screen = Get<BattleScreen>();
    _effects = Get<BattleEffects>();
    // One silent object can fill both roles, and only the missing ones are replaced. From here on
    // _screen and _effects can be used without a null check.
    if (!_screen || !_effects) {
        HeadlessBattleScreen& quiet = GetObject().Add<HeadlessBattleScreen>();
        if (!_screen) _screen = &quiet;
        if (!_effects) _effects = &quiet;
    }
    _board.Use(Get<ZibuPuzzleController>());
    _puzzleManager = Get<ZibuManager>();
    _combatManager = Get<ZibuCombatManager>();
    _itemController = Get<ZibuItemController>();
    _feverController = Get<ZibuFeverController>();
    _touch.Use(*this);
    if (_preloadCamera) _preloadCamera->GetObject().SetActive(true);
    if (_preloadScreen) _preloadScreen->GetObject().SetActive(true);
    // Must follow the choice of _screen, because it switches the buttons there.
    SetAcceptInput(false);
}

void ZibuPanelController::Start() { StartRoutine(Open()); }

void ZibuPanelController::OnDestroy() {
    auto* sounds = SonqSoundManager::Instance();
    if (!sounds) return;
    // The list holds the banks loaded by name or for a member's voice; the two fixed banks below
    // come from Preload.
    for (const std::string& bank : loadBankNameList) sounds->UnLoadBank(bank);
    sounds->UnLoadBank(SoundBankType::Ingame);
    sounds->UnLoadBank(SoundBankType::Hero_Hit);
}

// Once the quest is over, a request to unlock is turned into a lock, so late callers can't reopen
// the battle. During automatic play the buttons are left as they are.
void ZibuPanelController::SetAcceptInput(bool on) {
    _isAcceptInput = on && !_isQuestOver;
    if (!_isAutoPlay) _screen->EnableUiButtons(_isAcceptInput);
}

// The steps build on each other: fighters before preloading, which reads their skills and effects,
// and the entrances before touch and clock.
Routine ZibuPanelController::Open() {
    auto& parameters = *ParameterManager::Instance();
    _puzzleParam = parameters.EnterPuzzleParameter;
    _isSimulator = parameters.IsSimulator;
    _puzzleWaveId = _puzzleParam.WaveId;
    const bool hasQuest = PrepareQuestMonster();
    co_await engine::Until([this] { return _puzzleManager->CanMove(); });
    if (auto* dialogs = DialogManager::Instance(); dialogs && !_isSimulator) dialogs->CloseTopDialog();
    // Without a quest the fighters aren't loaded at all. The verdict has been known since before
    // the wait, but leaving is put off until the board can move.
    if (!hasQuest || !InitializeCombatData()) {
        co_await LeaveForMissingData();
        co_return;
    }
    co_await Preload();
    co_await Shown([this](Action done) { _screen->BeginPuzzle(done); });

    if (auto* sounds = SonqSoundManager::Instance()) {
        sounds->PostEvent(engine::SoundIdOf("Play_block_battle_begin"), SoundType::SE);
        std::vector<int32_t> speakers;
        for (const ZibuCombatUnit& member : _combatManager->Players)
            if (member.IsOk()) speakers.push_back(member.MasterId);
        // With no member fit to speak there is no index to draw.
        if (!speakers.empty())
            sounds->PlayCharaVoice(speakers[CommonFunc::RandomInt(0, static_cast<int32_t>(speakers.size()))],
                                   SonqSoundManager::CharaVoiceType::DEC, false);
    }
    preloadHeroSkillSE(_combatManager->Players);
    co_await Shown([this](Action done) { _screen->PlayerShowUp(done); });
    _screen->SetupCombatEnemies();
    // The flash starts together with the board's opening, but only the opening is waited for.
    co_await Shown([this](Action done) {
        _board.Open(_puzzleManager->PieceInfos(), done);
        _screen->BeginInitialHexagonFlash();
    });
    co_await Shown([this](Action done) { _screen->ShowWaveInfo(-1, done, false); });
    if (_puzzleParam.IsNormal() && !_isSimulator)
        co_await Shown([this](Action done) { _screen->ShowWaveInfo(0, done, false); });
    co_await Shown([this](Action done) { _screen->MoveBackgroundInit(done); });
    co_await Shown([this](Action done) { _screen->EnemyShowupAnimation(done); });

    _screen->SyncTitanWeakPoint(_combatManager->TitanWeakPoint());
    // Comes before SyncBuffUi, so that buffs from passive skills are visible from the start.
    _combatManager->UsePlayerPassiveSkill();
    SyncBuffUi();
    co_await ShuffleUntilCanMove();
    _touch.ListenForPaths();
    _touch.Listen(true);
    // Starts after the entrances and a possible shuffle, so that they don't use up the player's
    // time.
    BeginCountDown();
    co_await ParseTutorialBeforeMove();

    SetAcceptInput(true);
    UseTutorialSpecialCommand();
    // The setting that QuestOver stored after the last dungeon. It is applied last, when the input
    // is already open.
    if (_puzzleParam.IsNormal() && engine::Settings::GetInt(AUTO_PVE) > 0) {
        SetAutoplay(true);
        _screen->EnableStopAutoPlay(true);
    }
}

// False when there is no such quest.
bool ZibuPanelController::PrepareQuestMonster() {
    // These kinds of battle have no quest waves, so they pass without filling _questTreasure. For
    // the others the ids gathered here are used later for voices and treasure.
    if (_puzzleParam.IsPvp() || _puzzleParam.IsTitan() || _isSimulator) return true;
    _maxWaveCount = _puzzleParam.MaxWave();
    for (int32_t wave = 0; wave < _maxWaveCount; ++wave)
        _questTreasure.AddWave(_puzzleParam.MonsterIds(wave));
    return _maxWaveCount > 0;
}

bool ZibuPanelController::InitializeCombatData() {
    // Puts the team on the screen only when the opponents have been loaded too, and passes the
    // result through.
    const auto ready = [this](bool hasFighters) {
        if (hasFighters) _screen->SetupCombatPlayers();
        return hasFighters;
    };
    if (_isSimulator) {
        _combatManager->LoadSimulatorPlayer();
        _combatManager->LoadSimulatorEnemy();
        return ready(true);
    }
    const auto* charas = TutorialManager::Instance()->GetCurrentCharas();
    // A tutorial without a prescribed team falls back to the player's own.
    if (_puzzleParam.IsTutorial() && charas) {
        if (!_combatManager->LoadTutorialPlayer(*charas)) return false;
    } else if (!_combatManager->LoadPlayer()) {
        return false;
    }
    // Needs the loaded team, so it comes after both ways of loading it.
    _questStarMissionMgr.Initialize(*_combatManager);

    if (_puzzleParam.IsPvp()) return ready(_combatManager->LoadEnemyPvpData(_puzzleParam.CharaData));
    if (_puzzleParam.IsTitan()) return ready(_combatManager->LoadTitanData());
    if (!LoadWave(_puzzleWaveId)) return false;
    _questTreasure.Share(_puzzleParam.DropBox, _puzzleParam.DropResource);
    return ready(true);
}

// Also called by MoveNextWave, which is why the skill sounds of the enemies are loaded here, wave
// by wave. False means that the wave has no known enemies, and the callers then abandon the
// battle.
bool ZibuPanelController::LoadWave(int32_t wave) {
    const bool hasEnemies =
        _puzzleParam.IsDungeon()
            ? _combatManager->LoadEnemyDungeonQuest(*_puzzleParam.Dungeon, wave)
            : _combatManager->LoadEnemyNormalQuest(_puzzleParam.AreaId, _puzzleParam.QuestId, wave);
    if (hasEnemies) preloadHeroSkillSE(_combatManager->Enemies);
    return hasEnemies;
}

Routine ZibuPanelController::LeaveForMissingData() {
    // Locks the input and stops the clock, and keeps the player from fleeing while the message is
    // open.
    SettleEnd();
    AppLog::AddLog(AppLogType::Error,
                   "The battle can't be fought: its quest, its monsters or the team are unknown");
    if (DialogManager::Instance())
        co_await Shown([](Action done) { ShowMessage("Battle_text_missing_data", done); });
    BattleResults::LeaveFor(TransitionManager::BUILDING_SCENE);
}

Routine ZibuPanelController::Preload() {
    if (auto* sounds = SonqSoundManager::Instance()) {
        sounds->LoadBank(SoundBankType::Ingame);
        sounds->LoadBank(SoundBankType::Hero_Hit);
        PreloadVoice();
    }
    PreloadSoundBank("FxSkillStatusParaUpM01");
    PreloadSoundBank("FxSkillStatusParaDownM01");
    PreloadEffects(_combatManager->Players);
    PreloadEffects(_combatManager->Enemies);
    _effects->PreloadCombatEffectPrefab();
    co_await Shown([this](Action done) { _effects->PreloadEraseEffect(done); });
    // The fade isn't awaited: the battle begins behind the vanishing screen, whose object and
    // camera are switched off only when the fade is done.
    if (_preloadScreen)
        engine::Tweens::Fade(*_preloadScreen, 0, 0.3f).OnComplete([this] {
            _preloadScreen->GetObject().SetActive(false);
            if (_preloadCamera) _preloadCamera->GetObject().SetActive(false);
        });
}

// Preload has checked that there is a sound manager. The voices of all waves are loaded up front,
// so later waves don't have to wait for them.
void ZibuPanelController::PreloadVoice() {
    auto& sounds = *SonqSoundManager::Instance();
    for (const ZibuCombatUnit& member : _combatManager->Players)
        if (member.IsValid) sounds.LoadBank(member.MasterId, loadBankNameList);
    // The ids in the waves name table rows, not monsters. Dungeons and quests have separate
    // tables, and an unknown row gives 0, which is skipped below like an id of 0.
    const auto speakerOf = [this](int32_t id) {
        if (_puzzleParam.IsDungeon()) {
            const auto* row =
                DungeonMstDataManager::Instance()->GetMonster(id, _puzzleParam.Dungeon->QuestType);
            return row ? row->MonsterId : 0;
        }
        const auto* row = QuestMstDataManager::Instance()->GetNormalMonster(id);
        return row ? row->MonsterId : 0;
    };
    for (const auto& wave : _questTreasure.Waves())
        for (const int32_t id : wave)
            if (const int32_t speaker = id > 0 ? speakerOf(id) : 0)
                PreloadSoundBank(engine::Format("Vo_{0}", speaker));
}

void ZibuPanelController::preloadHeroSkillSE(const ZibuCombatManager::Units& units) {
    for (const ZibuCombatUnit& unit : units) {
        // Units that can't fight or have no skill need no sounds.
        if (!unit.IsOk() || unit.SkillId <= 0) continue;
        const ZibuMainSkill* skill = ZibuSkillManager::Instance()->GetSkill(unit.SkillId);
        if (!skill) continue;
        // An effect "Skill/Fire/FxBurn" leads to the bank "FxBurn". A name without a slash stays
        // whole, because npos + 1 wraps around to 0.
        for (const std::string* effect : {&skill->BeginEffect, &skill->EndEffect})
            if (!effect->empty()) PreloadSoundBank(FileName(*effect));
    }
}

void ZibuPanelController::PreloadEffects(const ZibuCombatManager::Units& units) {
    for (const ZibuCombatUnit& unit : units) {
        const ZibuMainSkill* skill = ZibuSkillManager::Instance()->GetSkill(unit.SkillId);
        if (!skill) continue;
        for (const std::string* effect : {&skill->BeginEffect, &skill->EndEffect})
            if (!effect->empty()) _effects->PreloadEffectPrefab(*effect);
    }
}

void ZibuPanelController::PreloadSoundBank(const std::string& effect) {
    auto* sounds = SonqSoundManager::Instance();
    // Only banks that were really loaded by this call are noted, so OnDestroy doesn't release one
    // that the call didn't load.
    if (sounds && sounds->TryToLoadBank(effect)) loadBankNameList.push_back(effect);
}

// The puzzle manager holds the pieces that count; this brings the displayed board into line with
// them.
void ZibuPanelController::ApplyDebugChange() { _board.Sync(_puzzleManager->PieceInfos()); }

}  // namespace game
