/*
 * Fills the fixed slots of Players and Enemies from the player's records, the master data or the
 * parameters of the battle. Each loader clears its side first and then goes through the slots; a
 * slot without IsValid counts as empty. Waves of quests and dungeons share LoadWave and
 * SetMonster, and differ in where a row comes from and how a boss is built. The loaders that
 * return a bool tell whether the battle can begin with what they found.
 */
#include "game/battle/ZibuCombatManager.h"

#include <algorithm>

#include "data/masterdata/CharaDataExtensions.h"
#include "data/masterdata/CharaLevelUpMstDataManager.h"
#include "data/masterdata/CharaMstDataManager.h"
#include "data/masterdata/DungeonMstDataManager.h"
#include "data/masterdata/PlayerMstDataManager.h"
#include "data/masterdata/QuestMstDataManager.h"
#include "data/playerdata/CharaComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "engine/base/Log.h"
#include "framework/shared/CommonFunc.h"
#include "framework/shared/ParameterManager.h"
#include "game/tutorial/TutorialManager.h"

// Loads the fighters of both sides for each kind of battle.
namespace game {
namespace {

using engine::Log;

const PuzzleParameter& Battle() { return ParameterManager::Instance()->EnterPuzzleParameter; }

// The tables say how many steps fill the gauge. Returns how much one step fills.
float GaugeStep(int32_t steps) {
    // Steps of 0 or less give 0, so such a gauge gains nothing and there is no division by zero.
    // With 20 steps, each fills a twentieth.
    return steps >= 1 ? ZibuCombatUnit::FullGauge / static_cast<float>(steps) : 0;
}

// An enemy's countdown to its attack begins with a random number.
int32_t RandomAp(int32_t maxAp) { return CommonFunc::RandomInt(0, maxAp) + 1; }

void SetHp(ZibuCombatUnit& unit, float hp) { unit.CurrHp = unit.BaseHp = hp; }

bool IsAnyoneThere(const ZibuCombatManager::Units& units, const char* who) {
    const bool isThere = std::ranges::any_of(units, &ZibuCombatUnit::IsValid);
    if (!isThere) Log::Error("The battle can't begin without {0}", who);
    return isThere;
}

// Sets what a character has from the master data.
void SetCharacter(ZibuCombatUnit& unit, const CharaMstData& mst) {
    unit.IsValid = true;
    unit.MasterId = mst.Id;
    unit.Name = mst.NameId;
    unit.Attribute = static_cast<ZibuAttribute>(mst.Attribute);
    unit.Rarity = mst.Rarity;
    unit.CharaType = static_cast<int32_t>(mst.Type);
    unit.Mana = GaugeStep(mst.Mana);
    unit.Passive = mst.Passive1SkillId;
    unit.Critical = mst.Critical;
    unit.Dodge = mst.Dodge;
    unit.Hit = mst.Hit;
}

const CharaMstData* FindCharacter(int32_t charaMstId) {
    const CharaMstData* mst = CharaMstDataManager::Instance()->GetMstById(charaMstId);
    // The callers leave the slot empty on null and go on, so one unknown character doesn't stop
    // the battle while others are there.
    if (!mst) Log::Error("The battle does without the unknown character {0}", charaMstId);
    return mst;
}

// Each piece of equipment raises its owner's values by percents.
void AddEquipParam(ZibuCombatUnit& unit, const DeckShadowEx& deck, const CharaComponent& owned) {
    // The percents are summed before they are applied: two pieces with 10 each raise a power of
    // 200 to 240, not to 242.
    float power = 0, defense = 0, hp = 0, critical = 0, dodge = 0;
    for (int32_t no = 1; no <= Constants::MAX_EQUIP_CHARA; ++no) {
        // Decks count members and pieces from 1, while Index begins at 0.
        const int32_t equipId = deck.EquipId(unit.Index + 1, no);
        const auto equip = equipId > 0 ? owned.GetEquipById(equipId) : nullptr;
        if (!equip) continue;
        power += CharaDataExtensions::AtkRate(*equip) / 100;
        defense += CharaDataExtensions::DefRate(*equip) / 100;
        hp += CharaDataExtensions::HpRate(*equip) / 100;
        critical += CharaDataExtensions::CriticalRate(*equip) / 100;
        dodge += CharaDataExtensions::AvoidanceRate(*equip) / 100;
    }
    unit.Power += unit.Power * power;
    unit.Defense += unit.Defense * defense;
    unit.BaseHp += unit.BaseHp * hp;
    unit.Critical += unit.Critical * critical;
    unit.Dodge += unit.Dodge * dodge;
}

// Raises the values of a character for whom the dungeon has a bonus.
void AddSpecialBuff(ZibuCombatUnit& unit, const DungeonAreaMst& area) {
    const auto* special = SpecialCharacter::Find(area.specialCharacters, unit.MasterId);
    if (!special) return;
    unit.IsSpBuff = true;
    // The table gives ten-thousandths: 1500 becomes a rate of 0.15, and the values are multiplied
    // by 1.15.
    unit.SpBuffRate = static_cast<float>(special->Buff) / 10000;
    for (float* value : {&unit.BaseHp, &unit.Power, &unit.Defense}) *value *= 1 + unit.SpBuffRate;
}

}  // namespace

// --- The player's side -----------------------------------------------------------------------------------

bool ZibuCombatManager::LoadPlayer() {
    Clear(Players);
    CharaComponent& owned = *PlayerManager::Player()->CharaAttr;
    const auto deck = owned.GetDeckById(Battle().DeckId);
    const DungeonAreaMst* area = Battle().IsDungeon() ? Battle().Dungeon->AreaMst() : nullptr;
    for (ZibuCombatUnit& unit : Players) {
        unit.IsPlayer = true;
        // A missing deck, an empty place and an unknown character all end as a null mst, and the
        // slot is skipped. Without a deck no slot is filled, and the load fails.
        const auto chara = deck ? owned.GetCharaDataById(deck->CharaId(unit.Index + 1)) : nullptr;
        const CharaMstData* mst = chara ? FindCharacter(chara->CharaMstId) : nullptr;
        if (!mst) continue;
        SetCharacter(unit, *mst);
        unit.SkillId = mst->GetActiveSkillId(chara->SkillLevel);
        unit.Level = chara->Level +
                     CharaLevelUpMstDataManager::Instance()->GetGradeLevel(mst->Rarity, chara->GradeUpCount);
        unit.BaseHp = static_cast<float>(CharaDataExtensions::Hp(*chara));
        unit.Power = static_cast<float>(CharaDataExtensions::Atk(*chara));
        unit.Defense = static_cast<float>(CharaDataExtensions::Def(*chara));
        // The order matters: the dungeon's bonus multiplies values that already include the
        // equipment, and CurrHp is copied last. 1000 HP with 20 percent from equipment and a bonus
        // rate of 0.1 make 1200, then 1320, and the member begins with all of them.
        AddEquipParam(unit, *deck, owned);
        if (area) AddSpecialBuff(unit, *area);
        unit.CurrHp = unit.BaseHp;
    }
    return IsAnyoneThere(Players, "characters");
}

bool ZibuCombatManager::LoadTutorialPlayer(const std::vector<int32_t>& charaIds) {
    Clear(Players);
    for (ZibuCombatUnit& unit : Players) {
        unit.IsPlayer = true;
        const auto slot = static_cast<size_t>(unit.Index);
        const int32_t charaId = slot < charaIds.size() ? charaIds[slot] : 0;
        const CharaMstData* mst = charaId > 0 ? FindCharacter(charaId) : nullptr;
        if (!mst) continue;
        SetCharacter(unit, *mst);
        unit.SkillId = mst->GetActiveSkillId(1);
        unit.Level = 1;
        // The first entries go with the level of 1 set above; equipment and grades play no part
        // here.
        unit.Power = static_cast<float>(mst->Atk[0]);
        unit.Defense = static_cast<float>(mst->Def[0]);
        SetHp(unit, static_cast<float>(mst->Hp[0]));
    }
    return IsAnyoneThere(Players, "characters");
}

// Fills each slot, so there is no check for an empty side. The ids run on from 10001: the unit
// with Index 2 gets 10003. ATTRIBUTE_POOL must have an entry for each slot.
void ZibuCombatManager::LoadSimulatorPlayer() {
    Clear(Players);
    for (ZibuCombatUnit& unit : Players) {
        unit.IsValid = true;
        unit.MasterId = 10001 + unit.Index;
        unit.Attribute = Constants::ATTRIBUTE_POOL[unit.Index];
        SetHp(unit, 1);
        unit.Power = unit.Defense = 1;
        unit.SkillId = 1;
    }
}

// The function that is passed in has to set all that a fighter needs, IsValid included. It is
// called for each slot, with the slot's number and its cleared unit.
void ZibuCombatManager::LoadPvpDebugPlayer(const std::function<void(int32_t, ZibuCombatUnit&)>& fill) {
    Clear(Players);
    for (ZibuCombatUnit& unit : Players) fill(unit.Index, unit);
}

// --- Monsters --------------------------------------------------------------------------------------------

// Sets everything but the present HP, the gauge and the countdown.
template <class Monster>
bool ZibuCombatManager::SetMonster(ZibuCombatUnit& unit, const Monster& monster) {
    // The lookup comes before the first write, so a unit keeps its former values when the monster
    // is unknown. ChangeEnemyMode relies on this to leave the enemy as it was.
    const MonsterMstData* mst = CharaMstDataManager::Instance()->GetMonsterMstById(monster.MonsterId);
    if (!mst) {
        Log::Error("There is no monster {0}", monster.MonsterId);
        return false;
    }
    unit.IsValid = true;
    unit.MasterId = monster.MonsterId;
    unit.Name = mst->NameId;
    unit.Attribute = static_cast<ZibuAttribute>(monster.Attribute);
    unit.Level = monster.Level;
    unit.BaseHp = static_cast<float>(monster.Hp);
    unit.Power = static_cast<float>(monster.Power);
    unit.Defense = static_cast<float>(monster.Defense);
    unit.Critical = monster.Critical;
    unit.Dodge = monster.Dodge;
    unit.Hit = monster.Hit;
    unit.MaxAp = monster.AttackCount;
    unit.IsBoss = monster.IsBoss;
    unit.SkillId = monster.SkillId;
    unit.OnKilled = [this](int32_t slot) { KilledEnemyResetTarget(slot); };
    unit.BodySize = mst->BodySize;
    unit.PerformInfo = _enemyPerformData->GetEnemyPerformInfo(monster.MonsterId);
    unit.AttackEffect = EnemyAttackEffect{mst->BeginEffect, mst->BeginEffectStartPosition,
                                          mst->BeginEffectIsFollow, mst->EndEffect};
    // CalculateEnemyAttack doesn't set the attribute in the attack info, so it has to be renewed
    // here whenever a unit becomes another monster.
    _enemyAttackInfo[unit.Index].Attribute = unit.Attribute;

    // This branch is left out when the function is instantiated for dungeon rows, whose type
    // needn't have these fields.
    if constexpr (std::is_same_v<Monster, NormalQuestMonsterMst>) {
        unit.normalMonsterId_ = monster.Id;
        unit.AppearSkillId = monster.AppearSkill;
        unit.NewMonsterId = monster.newImage;
        unit.AttackPattern = std::make_shared<ZibuAttackPattern>(unit, *this, &monster);
    } else {
        unit.AttackPattern = std::make_shared<ZibuAttackPattern>(unit, *this);
    }
    return true;
}

// Loads a wave of either kind: findMonster gives the row for an id, or null, and makeBoss builds
// the boss for a row and a slot. Waves count from 0. One unknown monster fails the whole wave;
// Enemies may then hold a part of it and mustn't be used for a battle.
template <class FindMonster, class MakeBoss>
bool ZibuCombatManager::LoadWave(const NormalQuestMst& quest, int32_t waveCount, FindMonster findMonster,
                                 MakeBoss makeBoss) {
    Clear(Enemies);
    if (waveCount < 0 || waveCount >= static_cast<int32_t>(quest.WaveList.size())) {
        Log::Error("Quest {0} has no wave {1}", quest.Id, waveCount);
        return false;
    }
    const NormalQuestWaveMst& wave = quest.WaveList[waveCount];
    _currFormationId = wave.FormationId;
    PveWaveType = wave.WaveType;
    for (ZibuCombatUnit& unit : Enemies) {
        const int32_t id = wave.MonsterId[unit.Index];
        if (id <= 0) continue;
        const auto* monster = findMonster(id);
        if (!monster) Log::Error("Mosnter data error ! {0}", id);
        if (!monster || !SetMonster(unit, *monster)) return false;
        unit.CurrHp = unit.BaseHp;
        // A monster without a skill gets a step of 0, so neither turns nor attacks fill its gauge.
        unit.Mana = unit.SkillId < 1 ? 0 : GaugeStep(monster->Mana);
        // A number below 0 means that the tutorial sets nothing and chance decides; 0 is taken as
        // a scripted countdown.
        const int32_t scripted = TutorialManager::Instance()->GetTutorialEnemyAp(unit.Index);
        unit.CurrAp = scripted >= 0 ? scripted : RandomAp(unit.MaxAp);
        // The boss comes after SetMonster, since its constructor may hand this unit to conditions
        // and features.
        if (unit.IsBoss) unit.Boss = makeBoss(*monster, unit.Index);
    }
    // This needs a loop of its own, because conditions may look at the other enemies: in the loop
    // above, a boss in slot 0 would be prepared before slots 1 and up were loaded.
    for (const ZibuCombatUnit& unit : Enemies)
        if (unit.Boss) unit.Boss->Initialize();
    Turn = 1;
    return IsAnyoneThere(Enemies, "enemies");
}

bool ZibuCombatManager::LoadEnemyNormalQuest(int32_t areaId, int32_t questId, int32_t waveCount) {
    const QuestMstDataManager& quests = *QuestMstDataManager::Instance();
    const NormalQuestMst* quest = quests.GetNormalQuestMst(areaId, questId);
    if (!quest) {
        Log::Error("There is no quest {0} in area {1}", questId, areaId);
        return false;
    }
    return LoadWave(
        *quest, waveCount, [&](int32_t id) { return quests.GetNormalMonster(id); },
        [&](const NormalQuestMonsterMst& monster, int32_t slot) {
            // The boss keeps a pointer to the quest, so the row must stay in the tables for as
            // long as the boss lives.
            return std::make_shared<Boss00000>(*quest, monster, slot, *this);
        });
}

bool ZibuCombatManager::LoadEnemyDungeonQuest(const DungeonQuestMst& mst, int32_t waveCount) {
    return LoadWave(
        mst, waveCount,
        [&](int32_t id) { return DungeonMstDataManager::Instance()->GetMonster(id, mst.QuestType); },
        [&](const DungeonMonsterMst&, int32_t slot) { return std::make_shared<Boss00000>(slot, *this); });
}

void ZibuCombatManager::ChangeEnemyMode(int32_t index, int32_t normalMonsterId) {
    const NormalQuestMonsterMst* monster = QuestMstDataManager::Instance()->GetNormalMonster(normalMonsterId);
    if (!monster) Log::Error("Enemy {0} can't change into the unknown monster {1}", index, normalMonsterId);
    if (!monster || !IsSlot(index) || !SetMonster(Enemies[index], *monster)) return;
    // The present HP stay while BaseHp becomes the new monster's: 300 of 1000 HP turn into 300 of
    // 2000. The countdown starts again only after SetMonster has put the new MaxAp in place.
    Enemies[index].ResetAp();
    if (Enemies[index].SkillId < 1) Enemies[index].Mana = 0;
}

// --- Opponents and titans --------------------------------------------------------------------------------

bool ZibuCombatManager::LoadEnemyPvpData(const std::array<PvpChara, Slots>& pvpChara) {
    Clear(Enemies);
    _currFormationId = Constants::PVP_FORM;
    const int32_t ap = GameRules().PvpAp;
    for (ZibuCombatUnit& unit : Enemies) {
        const PvpChara& chara = pvpChara[unit.Index];
        const CharaMstData* mst = chara.IsValid ? FindCharacter(chara.CharaId) : nullptr;
        if (!mst) continue;
        SetCharacter(unit, *mst);
        SetHp(unit, chara.MaxHp);
        unit.Power = chara.Power;
        unit.Defense = chara.Defense;
        // SetCharacter has filled in critical, dodge and hit from the master data. These lines
        // replace them with the opponent's own values and a fixed hit, so they must come after it.
        unit.Critical = chara.Critical;
        unit.Dodge = chara.Dodge;
        unit.Hit = 1;
        unit.MaxAp = ap;
        unit.CurrAp = RandomAp(ap);
        unit.SkillId = chara.SkillId;
        unit.Level =
            chara.Level + CharaLevelUpMstDataManager::Instance()->GetGradeLevel(mst->Rarity, chara.Grade);
        unit.AttackPattern = std::make_shared<ZibuAttackPattern>(unit, *this);
        unit.OnKilled = [this](int32_t slot) { KilledEnemyResetTarget(slot); };
        unit.BodySize = 1;
        _enemyAttackInfo[unit.Index].Attribute = unit.Attribute;
    }
    return IsAnyoneThere(Enemies, "opponents");
}

bool ZibuCombatManager::LoadTitanData() {
    Clear(Enemies);
    _currFormationId = Constants::TITAN_FORM;
    const TitanQuestData* titan = QuestMstDataManager::Instance()->GetTitanData(Battle().TitanId);
    if (!titan) {
        Log::Error("There is no titan {0}", Battle().TitanId);
        return false;
    }
    ZibuCombatUnit& unit = Enemies[0];
    unit.IsValid = unit.IsTitan = true;
    unit.MasterId = titan->Id;
    unit.Name = titan->NameId;
    unit.Attribute = static_cast<ZibuAttribute>(titan->Attribute);
    unit.Level = titan->Level;
    unit.BaseHp = static_cast<float>(titan->MaxHp);
    // BaseHp keeps the full amount: a titan with 1000 HP and 250 damage from before begins at 750
    // of 1000.
    unit.CurrHp = static_cast<float>(titan->MaxHp - Battle().TitanDamage);  // the guild has hit him before
    unit.Power = static_cast<float>(titan->Atk);
    unit.Defense = static_cast<float>(titan->Def);
    unit.Critical = titan->Critical;
    unit.Dodge = titan->Dodge;
    unit.Hit = titan->Hit;
    unit.Mana = static_cast<float>(titan->Mana);
    unit.MaxAp = titan->AttackCount;
    unit.CurrAp = RandomAp(unit.MaxAp);
    unit.SkillId = titan->SkillId;
    unit.BodySize = titan->BodySize;
    unit.AttackPattern = std::make_shared<ZibuAttackPattern>(unit, *this);
    unit.AttackPattern->SetAttackTargetType(static_cast<ZibuAttackTargetType>(titan->AttackMode));
    unit.OnKilled = [this](int32_t slot) { KilledEnemyResetTarget(slot); };
    // Sets up the weak point for the first turns; afterwards CombatRoundAdvance resets it at its
    // interval.
    ResetTitanWeakPoint();
    return true;
}

}  // namespace game
