/*
 * Runs the dialog after a won battle, from the entry animation to the way out. Set copies the
 * battle's data, fills the dialog and starts the animation; its end starts GainsProcess, which
 * plays the gains, then offers the level-up dialog, and at last shows the buttons. From there,
 * OnReplay checks stamina and room for heroes and asks the server for a new battle, while OnNext
 * leaves through a story or straight back to the quests. The battle's parameters are shared with
 * the rest of the game, and a replay changes them in place.
 */
#include "game/quest/DialogPuzzleClear.h"

#include <algorithm>

#include "data/masterdata/CharaMstDataManager.h"
#include "data/masterdata/DungeonMstDataManager.h"
#include "data/masterdata/PlayerMstDataManager.h"
#include "data/masterdata/PuzzleParameterEx.h"
#include "data/masterdata/QuestMstDataManager.h"
#include "data/playerdata/BaseAttrComponent.h"
#include "data/playerdata/ItemComponent.h"
#include "data/protocol/AskServer.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/schema/GameEnum.pb.h"
#include "data/protocol/schema/GameFunction.pb.h"
#include "engine/base/Format.h"
#include "engine/render/Sprite.h"
#include "engine/system/Settings.h"
#include "framework/dialog/DialogManager.h"
#include "framework/shared/ParameterManager.h"
#include "framework/widget/ButtonExtension.h"
#include "game/assets/AssetManager.h"
#include "game/battlescreen/ZibuUiController.h"
#include "game/board/EnterBattle.h"
#include "game/quest/CharaStorageCheck.h"
#include "game/quest/QuestReturn.h"
#include "game/quest/StaminaCheck.h"
#include "game/sound/SonqSoundManager.h"
#include "game/story/StoryManager.h"
#include "game/tutorial/DialogTutorial.h"
#include "game/tutorial/TutorialManager.h"

namespace game {
namespace {

using engine::Color;

const Color _starColor = Color::Bytes(51, 245, 193);
// The light behind the hero, by attribute.
const Color _charaColor[] = {Color::Bytes(255, 255, 255), Color::Bytes(246, 13, 57),
                             Color::Bytes(6, 179, 229),   Color::Bytes(13, 246, 128),
                             Color::Bytes(246, 215, 68),  Color::Bytes(239, 28, 253)};
constexpr const char* AutoPlay = "AutoPlayPve";

// A reference to the shared parameters, not a copy: what ReplayRoutine writes here is what the
// next battle starts with.
PuzzleParameter& Battle() { return ParameterManager::Instance()->EnterPuzzleParameter; }

}  // namespace

void DialogPuzzleClear::Init() {
    DialogBehaviour::Init();
    _animator = GetObject().Get<engine::Animator>();
    // Both buttons stay hidden until ShowButtons, so the player can't leave while the gains are
    // still being shown.
    _buttonReplay->GetObject().SetActive(false);
    _buttonNext->GetObject().SetActive(false);
    BindTap(*_buttonReplay, [this] { OnReplay(); });
    BindTap(*_buttonNext, [this] {
        // Going on switches automatic play off. Tutorials and dungeons leave the setting as it is.
        if (!Battle().IsTutorial() && !_dropData->IsDungeon()) engine::Settings::SetInt(AutoPlay, 0);
        OnNext();
    });
}

// --- What the battle has brought -------------------------------------------------------------------------

void DialogPuzzleClear::Set(const PuzzleClearData& data, bool isSkip) {
    // A shared copy, because the routine that plays the gains needs the data beyond this call.
    _dropData = std::make_shared<PuzzleClearData>(data);
    // For a dungeon, the argument doesn't count: only one that was rechallengable before the
    // battle can be replayed from here. Later this flag hides the replay button and, for normal
    // quests, keeps the closing story from being told.
    _isSkip = data.IsDungeon() ? data.beforeDungeonState != DungeonQuestMst::State::Rechallengable : isSkip;
    if (auto* sounds = SonqSoundManager::Instance()) sounds->Stop(SoundType::BGM);

    const NormalQuestMst* quest =
        QuestMstDataManager::Instance()->GetNormalQuestMst(data.AreaId, data.QuestId);
    // The background comes from the dungeon, else from the quest, and for an unknown quest the
    // area's id serves instead.
    const int32_t ground = data.IsDungeon() ? data.dungeon->BgId : quest ? quest->BgId : data.AreaId;
    _topBg->SetSprite(AssetManager::Instance()->LoadQuestBg(ground, ZibuUiController::IsDay));
    ShowLevel();
    // Dungeons have no stars, and without master data there would be no descriptions for them.
    _achievement->SetActive(!data.IsDungeon() && quest);
    if (_achievement->IsActiveSelf()) ShowStars(*quest);
    if (data.IsDungeon() && data.TotalScore >= 1) ShowScore();
    ShowHero();

    const char* entry = data.IsDungeon() ? "puzzle_win_daily" : "puzzle_win_enter";
    // The gains follow even when the animation, or its event, is missing.
    _animator->left.Add(*this, [this](const std::string&) { OnEnterAnimeFinished(); });
    _animator->Play(entry);
}

// Shows the old level, and the new one with an arrow only if it is higher. The bar shows the
// progress within the current level.
void DialogPuzzleClear::ShowLevel() {
    const int32_t before = _dropData->PrevLevel, level = _dropData->CurrLevel;
    _prevLevel->SetText(engine::Format("Lv.{0:00}", before));
    _currLevel->SetText(engine::Format("{0:00}", level));
    _arrowLevel->SetActive(level > before);
    _currLevel->GetObject().SetActive(level > before);

    const PlayerMstDataManager& levels = *PlayerMstDataManager::Instance();
    const Player* player = PlayerManager::Player();
    // This has to come before the calculation below, which looks up the following level.
    if (level >= levels.GetPlayerLevelMax() || !player) {
        _expNum->SetText("MAX");
        return _expBar->SetFill(1);
    }
    // The master data counts experience from the very beginning, so the level's own start is
    // subtracted. If level 10 starts at 1000 and level 11 at 1500, a player with 1200 sees
    // "200/500" and a bar at 0.4.
    const int64_t base = levels.GetLevelMst(level).AccumulateExp;
    const int64_t exp = std::max<int64_t>(0, player->BaseAttr->BaseData.Exp - base);
    const int64_t next = levels.GetLevelMst(level + 1).AccumulateExp - base;
    _expNum->SetText(engine::Format("{0}/{1}", exp, next));
    // Two levels that start at the same experience would mean a division by zero; the bar is then
    // full.
    _expBar->SetFill(next > 0 ? std::clamp(static_cast<float>(exp) / static_cast<float>(next), 0.0f, 1.0f)
                              : 1);
}

void DialogPuzzleClear::ShowStars(const NormalQuestMst& quest) {
    const auto on = engine::LoadSprite(_starOn.Get()), off = engine::LoadSprite(_starOff.Get());
    for (int i = 0; i < 3; ++i) {
        const bool isMet = _dropData->AchievementId[i];
        if (engine::Text* text = _achievementText[i]) {
            text->SetText(quest.StarList[i].GetDescription());
            text->SetColor(isMet ? _starColor : Color::White());
        }
        if (engine::Image* star = _achievementStar[i]) star->SetSprite(isMet ? on : off);
    }
    // One sound for all three stars, another for one or two, and none when no star was reached.
    const auto met = std::ranges::count(_dropData->AchievementId, true);
    auto* sounds = SonqSoundManager::Instance();
    if (met > 0 && sounds)
        sounds->PostEvent(met == 3 ? engine::SoundIdOf("Play_clearing_get_success")
                                   : engine::SoundIdOf("Play_clearing_get_star_level"),
                          SoundType::SE);
}

void DialogPuzzleClear::ShowScore() {
    _currScore->SetActive(true);
    _totalScore->SetActive(true);
    _currScoreText->SetText(std::to_string(_dropData->CurrScore));
    _totalScoreText->SetText(std::to_string(_dropData->TotalScore));
    // Looked up after the numbers are set, so that they appear even when the area, and with it the
    // icon, is missing.
    const DungeonAreaMst* area = DungeonMstDataManager::Instance()->GetDungeonAreaMst(
        _dropData->dungeon->AreaId, _dropData->dungeon->QuestType);
    if (!area) return;
    area->ScoreIcon(Guard([this](const engine::SpriteRef& icon) {
        if (!icon) return;
        _currIcon->SetSprite(icon);
        _totalIcon->SetSprite(icon);
    }));
}

void DialogPuzzleClear::ShowHero() {
    const auto picture = AssetManager::Instance()->LoadCharacterFullImage(_dropData->CharaId);
    _characterSelf->SetSprite(picture);
    _characterMask->SetSprite(picture);
    const CharaMstData* chara = CharaMstDataManager::Instance()->GetMstById(_dropData->CharaId);
    const int32_t attribute = chara ? chara->Attribute : 0;
    // Entry 0, white, stands in for an unknown hero and for attributes outside 1 to 5, which would
    // otherwise reach past the end of the table.
    const Color light = _charaColor[attribute >= 1 && attribute <= 5 ? attribute : 0];
    // Only the colour changes; each light keeps the alpha that it already has.
    for (engine::Image* ambient : {_ambientCenter.Get(), _ambientLeft.Get()})
        ambient->SetColor(light.WithAlpha(ambient->Alpha()));
}

void DialogPuzzleClear::OnEnterAnimeFinished() {
    // This can be called more than once, for instance when the animator leaves another state later
    // on. The flag lets the gains start only the first time.
    if (!std::exchange(hasEntered_, true)) StartRoutine(GainsProcess());
}

engine::Routine DialogPuzzleClear::GainsProcess() {
    co_await _gains->Play(_dropData);
    // Either the level-up dialog gets ShowButtons as its callback, or, when no level was gained or
    // the dialog can't be created, the buttons are shown right away. Otherwise the player would be
    // left without a way out.
    if (!CheckLevelUpDialog(Guard([this] { ShowButtons(); }))) ShowButtons();
}

// The levels are compared first, so no dialog is created without a new level.
bool DialogPuzzleClear::CheckLevelUpDialog(Action onComplete) {
    return _dropData->PrevLevel < _dropData->CurrLevel &&
           DialogManager::Instance()->CreateDialog(DialogType::PlayerLevelup, {}, std::move(onComplete));
}

void DialogPuzzleClear::ShowButtons() {
    _buttonReplay->GetObject().SetActive(!_isSkip);
    _buttonNext->GetObject().SetActive(true);
    ShowTutorialHint();
}

// The first quest's lesson ends here: its script says what all this is good for, and leads on.
void DialogPuzzleClear::ShowTutorialHint() {
    // The hint needs a tutorial battle whose script belongs to this quest and speaks at the clear,
    // and a player who hasn't finished that tutorial yet.
    constexpr int32_t FirstQuest = 101;
    const TutorialPuzzleSetting* script = TutorialManager::Instance()->Setting();
    if (!Battle().IsTutorial() || PlayerManager::Player()->BaseAttr->IsFirstQuestTutorialFinished() ||
        !script || script->QuestId != FirstQuest || script->EndWave.Timing != TutorialManager::ON_CLEAR)
        return;
    // ShowButtons may just have shown the replay button. It goes away again, so that only the way
    // on is left.
    _buttonReplay->GetObject().SetActive(false);
    DialogManager::Instance()->OpenDialog<DialogTutorial>(DialogType::Tutorial, [&](DialogTutorial& talk) {
        const auto leadOn = [this, &talk] {
            // The talk is closed before leaving. OnNext is called directly, so the automatic play
            // setting isn't touched here.
            DialogManager::Instance()->CloseDialog(talk.Id);
            OnNext();
        };
        talk.Set(script->Chara1, script->EndWave.Position, "_buttonNext", {}, script->EndWave.Message,
                 /*isFinger=*/true, /*isBlank=*/false, Guard(leadOn));
    });
}

// --- Playing the quest again -----------------------------------------------------------------------------

void DialogPuzzleClear::OnReplay() {
    // Carries the finished battle's mode over to the next one, whereas the other button switches
    // it off.
    if (!_dropData->IsDungeon()) engine::Settings::SetInt(AutoPlay, _dropData->IsAutoPlay ? 1 : 0);
    const PuzzleParameter& battle = Battle();
    const NormalQuestMst* quest = battle.Quest();
    // A quest without master data costs nothing here.
    const int32_t price = battle.IsDungeon() ? battle.Dungeon->Stamina : quest ? quest->Stamina : 0;
    // Stamina is checked before the room for heroes, so the player isn't asked to make room for a
    // battle that can't begin.
    if (!StaminaCheck::HasForQuest(price)) return;
    // False means that the player has cancelled or gone to the shop; no battle is requested then.
    CheckCharaStorage(ShopSceneParamer::Display::Recommend, Guard([this](bool goesOn) {
                          if (goesOn) StartRoutine(ReplayRoutine());
                      }));
}

engine::Routine DialogPuzzleClear::ReplayRoutine() {
    PuzzleParameter& battle = Battle();
    Msg::StartQuestBattleExReq message;
    // Type and id have to come from the same source: a dungeon sends its own pair, anything else
    // the normal type with the quest's id.
    message.set_quest_type(battle.IsDungeon() ? battle.Dungeon->QuestType : Msg::QuestType_NormalQuest);
    message.set_quest_id(battle.IsDungeon() ? battle.Dungeon->Id : battle.QuestId);
    message.set_deck_id(battle.DeckId);
    const auto answer = co_await AskServer<Msg::StartQuestBattleExAns>(message);
    // Without an answer the parameters stay untouched, and the dialog stays open.
    if (!answer) co_return;
    // The treasure of the last battle doesn't count any more. The answer brings that of the new one.
    battle.DropResource = battle.DropBox = 0;
    // Has to follow the reset above, which would otherwise wipe out what the answer brings.
    PuzzleParameterEx::SetDrop(battle, answer->quest_drop());
    EnterBattle(true);
}

// --- Leaving ---------------------------------------------------------------------------------------------

void DialogPuzzleClear::OnNext() {
    // Comes first, since the scene's AreaId is read further down and a story may take over before
    // Leave is reached.
    QuestReturn::SetQuestScene();
    StoryManager* stories = StoryManager::Instance();
    if (_dropData->IsDungeon()) {
        // The ending story takes the player on by itself when there is one. Leave is only for the
        // case that none was started.
        if (!stories || !stories->DungeonEnding(*_dropData->dungeon)) QuestReturn::Leave();
        return;
    }
    const int32_t next = ParameterManager::Instance()->EnterQuestSceneParameter.AreaId;
    // A skipped quest tells no story, and neither does a game without a story manager; both go
    // straight to Leave.
    const bool tells = !_isSkip && stories;
    if (!tells || !stories->EnterQuestClearScenario(_dropData->AreaId, _dropData->QuestId, next))
        QuestReturn::Leave();
}

}  // namespace game
