/*
 * Copies the fighters of a running battle, the fever count and the drop rates into text fields at
 * the start, and writes the fields back when the component is disabled. Until then edits exist
 * only as text; AddBuff is the exception and changes the battle at once. Without a battle the
 * fighters are skipped, but the fever count and the drop rates are still applied. The form for a
 * duel is independent of this: it fills EnterPuzzleParameter and enters a new battle.
 */
#include "game/devtools/PuzzleDebugMenu.h"

#include <algorithm>

#include "data/masterdata/CharaLevelUpMstDataManager.h"
#include "data/masterdata/CharaMstDataManager.h"
#include "data/masterdata/PlayerMstDataManager.h"
#include "data/masterdata/ZibuSkillManager.h"
#include "engine/assets/Scenes.h"
#include "engine/base/Format.h"
#include "engine/base/FromText.h"
#include "framework/scene/TransitionManager.h"
#include "framework/shared/Constants.h"
#include "framework/shared/ParameterManager.h"
#include "framework/widget/ButtonExtension.h"
#include "game/battle/ZibuCombatManager.h"
#include "game/board/EnterBattle.h"

namespace game {
namespace {

// A null field and an unreadable text both give an empty result. The caller decides whether that
// means a default, through value_or, or a refusal.
template <class T>
std::optional<T> Read(const engine::InputField* field) {
    T value{};
    if (!field || !engine::FromText(field->GetText(), value)) return {};
    return value;
}

template <class T>
void Write(engine::InputField* field, T value) {
    if (field) field->SetTextSilently(engine::Format("{0}", value));
}

}  // namespace

// Looks for the manager only while the battle scene is the current one. Callers must be ready for
// null.
ZibuCombatManager* PuzzleDebugMenu::Battle() {
    return TransitionManager::Instance()->CurrentSceneName() == TransitionManager::ZIBU_SCENE
               ? engine::Scenes::Find<ZibuCombatManager>()
               : nullptr;
}

void PuzzleDebugMenu::Start() {
    InitPuzzleSceneParameter();
    InitSpecialPieceConfig();
    BindTap(*EnterPvp, UiSound::None, [this] { OnEnterPvp(); });
}

// --- The battle ------------------------------------------------------------------------------------------

void PuzzleDebugMenu::InitPuzzleSceneParameter() {
    const auto show = [](const ZibuCombatUnit& unit, engine::Image& node, engine::InputField* hp,
                         engine::InputField* mp, engine::InputField* skill) {
        const auto color = Constants::ATTR_COLORS.find(unit.Attribute);
        if (color != Constants::ATTR_COLORS.end()) node.SetColor(color->second);
        // A fighter beaten below zero is shown with 0, so -12.5 becomes 0, and that 0 is what
        // closing the menu writes back.
        Write(hp, std::max(unit.CurrHp, 0.f));
        Write(mp, unit.SkillGauge);
        Write(skill, unit.SkillId);
    };
    const ZibuCombatManager* battle = Battle();
    for (int i = 0; i < Slots; ++i) {
        // Defaults come before the test for a battle, so these fields hold a number even in slots
        // without a valid fighter.
        Write(EnemyHp[i], 0);
        Write(EnemyMp[i], 0);
        Write(PlayerHp[i], 0);
        Write(PlayerMp[i], 0);
        Write(PlayerSk[i], -1);
        if (!battle) continue;
        if (battle->Enemies[i].IsValid)
            show(battle->Enemies[i], *EnemyNode[i], EnemyHp[i], EnemyMp[i], EnemySk[i]);
        if (battle->Players[i].IsValid)
            show(battle->Players[i], *PlayerNode[i], PlayerHp[i], PlayerMp[i], PlayerSk[i]);
    }
    // Only the texts change here. The enemies get their 0 when ApplyUnits reads the fields as the
    // menu closes.
    BindTap(*KillAllEnemy, UiSound::None, [this] {
        for (const auto& hp : EnemyHp) Write(hp.Get(), 0);
    });

    ParameterManager& parameters = *ParameterManager::Instance();
    parameters.LoadInGameParameters();
    Write(FeverReadyNum.Get(), GameRules().FeverCount);
    for (int i = 0; i < Slots; ++i) Write(DropRate[i], parameters.Parameters.DropRate[i]);
    BindTap(*AddBuffBtn, UiSound::None, [this] { AddBuff(); });
}

void PuzzleDebugMenu::AddBuff() {
    ZibuCombatManager* battle = Battle();
    const auto slot = Read<int32_t>(BuffTarget.Get());
    const ZibuBuff* definition =
        ZibuSkillManager::Instance()->GetBuff(Read<int32_t>(BuffId.Get()).value_or(0));
    // Slots count from 0, so 0 to 4 are accepted. Anything else, or an unknown buff, is ignored
    // without a message.
    if (!battle || !definition || !slot || *slot < 0 || *slot >= Slots) return;
    ZibuCombatUnit& unit = (BuffPlayer->IsOn() ? battle->Players : battle->Enemies)[*slot];
    if (!unit.IsOk()) return;
    // A buff that the fighter already has is reused, so adding it again restarts its turns instead
    // of attaching a second copy.
    ZibuBuff* buff = unit.BuffAttached.Find(definition->Id);
    if (!buff) buff = &unit.BuffAttached.Add(*definition);
    const int32_t turns = Read<int32_t>(BuffTurn.Get()).value_or(-1);
    // A text of 3 gives 3 turns. A number below 1 or an unreadable text gives the buff's own
    // TotalTurn.
    buff->CurrTurn = turns >= 1 ? turns : buff->TotalTurn;
}

// Values are written as they are read, and nothing is rolled back. If the Mp text of enemy 2 is
// unreadable, enemies 0 and 1 and the Hp of enemy 2 have already changed, while the players
// haven't.
bool PuzzleDebugMenu::ApplyUnits(ZibuCombatManager& battle) {
    for (int i = 0; i < Slots; ++i) {
        ZibuCombatUnit& unit = battle.Enemies[i];
        if (!unit.IsValid) continue;
        const auto hp = Read<float>(EnemyHp[i]), mp = Read<float>(EnemyMp[i]);
        const auto skill = Read<int32_t>(EnemySk[i]);
        if (!hp) return false;
        unit.CurrHp = *hp;
        if (!mp) return false;
        // The gauge is capped at FullGauge on both sides. Hp is capped only for players, by
        // MaxHp(), so an enemy can be given any amount.
        unit.SkillGauge = std::min(*mp, ZibuCombatUnit::FullGauge);
        if (unit.SkillId < 1) continue;  // an enemy without a skill doesn't get one
        if (!skill) return false;
        unit.SkillId = *skill;
    }
    for (int i = 0; i < Slots; ++i) {
        ZibuCombatUnit& unit = battle.Players[i];
        if (!unit.IsValid) continue;
        const auto hp = Read<float>(PlayerHp[i]), mp = Read<float>(PlayerMp[i]);
        const auto skill = Read<int32_t>(PlayerSk[i]);
        if (!mp) return false;
        unit.SkillGauge = std::min(*mp, ZibuCombatUnit::FullGauge);
        if (!hp) return false;
        unit.CurrHp = std::min(*hp, unit.MaxHp());
        if (!skill) return false;
        unit.SkillId = *skill;
    }
    return true;
}

void PuzzleDebugMenu::ApplyPuzzleSceneParameters() {
    // An unreadable text for a valid fighter ends the whole step, so the fever count and the drop
    // rates aren't applied or saved either.
    if (ZibuCombatManager* battle = Battle(); battle && !ApplyUnits(*battle)) return;
    // Overwrites the value in the master data. It holds for all battles until the tables are read again.
    const int32_t& feverCount = GameRules().FeverCount;
    const_cast<int32_t&>(feverCount) = Read<int32_t>(FeverReadyNum.Get()).value_or(0);
    ParameterManager& parameters = *ParameterManager::Instance();
    // An unreadable rate is stored as 0. Saving makes the rates available to the
    // LoadInGameParameters call at the menu's next start.
    for (int i = 0; i < Slots; ++i) parameters.Parameters.DropRate[i] = Read<float>(DropRate[i]).value_or(0);
    parameters.SaveInGameParameters();
}

// --- Numbers of special pieces, without effect -------------------------------------------------------------

void PuzzleDebugMenu::InitSpecialPieceConfig() {
    NoAttrToggle->SetOn(ParameterManager::Instance()->Parameters.UseNoAttr);
    for (int i = 0; i < SpecialNum.Count(); ++i) {
        // The label itself holds the number, so there is no other state to keep in step. From "7",
        // plus gives 8; from "1", minus would give 0, which is below 1 and leaves the label alone.
        // A text that isn't a number counts as 0.
        const auto change = [label = SpecialNum[i]](int by) {
            int number = 0;
            const bool isNumber = engine::FromText(label->GetText(), number);
            const int wanted = isNumber ? number + by : by;
            if (wanted >= 1) label->SetText(std::to_string(wanted));
        };
        BindTap(*SpecialAdd[i], UiSound::None, [change] { change(1); });
        BindTap(*SpecialMinus[i], UiSound::None, [change] { change(-1); });
    }
}

// --- A duel against any team -----------------------------------------------------------------------------

void PuzzleDebugMenu::OnEnterPvp() {
    PuzzleParameter& battle = ParameterManager::Instance()->EnterPuzzleParameter;
    // Clears what an earlier battle left behind, before the fields for the duel are set.
    battle.Reset();
    battle.IsPvpDebug = true;
    battle.StageType = PuzzleStageType::Pvp;
    battle.DeckId = battle.SelfDeck = 1;
    battle.PeerName = "PVP";
    battle.PeerIconData = 10001;
    battle.PeerPower = 1000;
    battle.SelfPower = 1000;
    battle.PeerLevel = 1;
    bool isAnybodyThere = false;
    for (int i = 0; i < Slots; ++i) {
        const int32_t id = Read<int32_t>(CharaMstId[i]).value_or(0);
        const CharaMstData* values = CharaLevelUpMstDataManager::Instance()->GetCharaAttr(id);
        // A slot whose id is unreadable or unknown is skipped but not closed up, so the others
        // keep their positions in the team.
        if (!values) continue;
        isAnybodyThere = true;
        PvpChara& chara = battle.CharaData[i];
        chara.IsValid = true;
        chara.CharaId = id;
        chara.Level = Read<int32_t>(CharaLevel[i]).value_or(0);
        // The grade is clamped because it goes into the formulas for the values below. An
        // unreadable text counts as grade 0.
        chara.Grade = std::clamp(Read<int32_t>(CharaGrade[i]).value_or(0), 0, CharaMstData::MaxGradeUpCount);
        const auto skill = Read<int32_t>(SkillId[i]);
        // Without a readable skill id the fighter gets the active skill of its own character.
        chara.SkillId = skill ? *skill : CharaMstDataManager::Instance()->GetCharaActiveSkillId(id, 1);
        chara.MaxHp = static_cast<float>(values->GetHp(chara.Level, chara.Grade));
        chara.Power = static_cast<float>(values->GetAtk(chara.Level, chara.Grade));
        chara.Defense = static_cast<float>(values->GetDef(chara.Level, chara.Grade));
        chara.Critical = chara.Dodge = 1;
    }
    // Nobody was entered, so the duel's settings, such as IsPvpDebug, are taken back and can't
    // leak into the next battle.
    if (!isAnybodyThere) return battle.Reset();
    EnterBattle();
}

}  // namespace game
