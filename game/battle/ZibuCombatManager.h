#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <initializer_list>
#include <vector>

#include "engine/base/Math.h"
#include "engine/objects/Component.h"
#include "framework/shared/Constants.h"
#include "framework/shared/PuzzleParameter.h"
#include "game/battle/BossTemplate.h"
#include "game/battle/CombatResults.h"
#include "game/battle/ZibuAttackPattern.h"
#include "game/battle/ZibuCombatFormation.h"
#include "game/battle/ZibuCombatUnit.h"

namespace game {

class ZibuSkillController;
struct NormalQuestMst;

// The fighters of both sides and the rules by which they fight. This component belongs on the root of the
// battle's scene, and ZibuPanelController calls its functions step by step. Slots are numbered 0 to 4 on each
// side; -1 is no slot.
class ZibuCombatManager : public engine::Component {
public:
    static constexpr size_t Slots = Constants::MAX_CHARA_IN_PUZZLE;
    using Units = std::array<ZibuCombatUnit, Slots>;
    using Attackers = std::array<bool, Slots>;

    ZibuCombatManager();
    void Awake() override;

    // The same objects for the whole battle; an empty slot holds one that isn't valid.
    Units Players, Enemies;

    int32_t Turn = 1;         // counted from 1 in each wave
    float PieceUpRate = 0;    // by which part pieces hit harder …
    int32_t PieceUpTurn = 0;  // … for so many turns
    float PvpIncr = 1;        // what all damage by enemies is multiplied with
    int32_t PveWaveType = 0;  // of the present wave; 1: a boss's

    // --- Who fights (CombatLoaders.cpp). Missing master data is logged. False when the battle can't go on,
    // since a monster is unknown or a side has nobody who could fight. ---
    bool LoadPlayer();  // the deck that the battle was entered with
    bool LoadTutorialPlayer(const std::vector<int32_t>& charaIds);  // by slot; 0: nobody
    bool LoadEnemyNormalQuest(int32_t areaId, int32_t questId, int32_t waveCount);
    bool LoadEnemyDungeonQuest(const DungeonQuestMst& mst, int32_t waveCount);
    bool LoadEnemyPvpData(const std::array<PvpChara, Slots>& pvpChara);
    bool LoadTitanData();
    // For the developers' tools: a team with one character of each element; no enemies; a team that `fill`
    // makes, slot by slot.
    void LoadSimulatorPlayer();
    void LoadSimulatorEnemy() { Clear(Enemies); }
    void LoadPvpDebugPlayer(const std::function<void(int32_t slot, ZibuCombatUnit&)>& fill);
    // The enemy becomes another monster of the quests, and keeps its HP and buffs.
    void ChangeEnemyMode(int32_t index, int32_t normalMonsterId);

    // --- The state of both sides ---
    bool IsPlayerOk(int32_t index) const { return IsSlot(index) && Players[index].IsOk(); }
    bool IsEnemyOk(int32_t index) const { return IsSlot(index) && Enemies[index].IsOk(); }
    bool IsEnemyBoss(int32_t index) const;
    BossTemplate* GetEnemyBoss(int32_t index) const;  // none when that enemy isn't one
    bool HasPlayer(ZibuAttribute attr) const;         // one who is alive
    GameClear CheckGameClear() const;                 // Win also when both sides have fallen
    bool IsEnemyAllDie() const;
    bool IsPlayerAllDie() const;
    int32_t EnemyStillAlive() const;
    void ReviveAllPlayers();
    int32_t GetVipPlayerMstId() const;  // of the living one with the highest AccumulateDamage; 0: nobody

    static bool AnyBuffsOf(std::initializer_list<ZibuBuff::BuffType> types, const ZibuCombatUnit& unit);
    static bool IsSleepOrStun(const ZibuCombatUnit& unit);
    static bool IsSkillSealed(const ZibuCombatUnit& unit);
    static bool IsTaunted(const ZibuCombatUnit& unit);
    static float GetOffenseBuffResistence(const ZibuCombatUnit& unit);  // 0 to 1

    // --- Attacks by pieces (CombatPieces.cpp) ---
    // One attack on the target at `id` of the record, of all characters with the piece's element. `combo` is
    // the number of the erase in its turn, from 1 on. `attacker` collects who has attacked in this erase; the
    // target's counter-attack hits them all. In fever the whole team attacks with the element None, and
    // nobody loses HP before ApplyFeverPieceDamage.
    void CalculatePieceDamage(PieceAttackInfo& attackInfo, int32_t id, float multiply, ZibuAttribute attr,
                              int32_t combo, Attackers& attacker, int32_t column, bool isFever);
    // Takes the record's damage from the enemy in the slot `Index`.
    void ApplyFeverPieceDamage(PieceAttackInfo& attackInfo);
    void SetFeverAttack();
    const std::array<FeverAttackResult, Slots>& GetFeverAttack();
    bool IsPieceUp() const { return PieceUpTurn > 0; }
    void CountPieceUpTurn();

    // A titan has a weak point in one of the columns 1 to 5; enough hits on it in one turn stun him.
    bool PieceHitTitanWeakPoint(int32_t column);
    void ResetTitanWeakPoint();
    void ResetTitanHitWeakPoint();
    int32_t TitanWeakPoint() const { return _currTitanWeakPoint; }
    bool IsTitanStun() const { return _isTitanStun; }

    // --- Attacks by enemies (CombatEnemies.cpp) ---
    // Begins the next round. True when an enemy will attack or use its skill.
    bool CombatRoundAdvance();
    bool CountEnemyAttack();
    // Calculates all attacks of this round. The result is overwritten by the next call.
    const std::array<EnemyAttackInfo, Slots>& CalculateEnemyAttack();
    void AddEnemyAp(int32_t count);
    void ResetEnemyAttackCount(int32_t index);

    // The damage that an attacker takes in return.
    static bool IsCounter(const ZibuCombatUnit& unit);
    static float CalcCounterAttack(const ZibuCombatUnit& attacker, const ZibuCombatUnit& defender);
    static bool IsReflect(const ZibuCombatUnit& unit);
    static float CalcReflectDamage(const ZibuCombatUnit& unit, float damage);

    // --- Bosses act when something happens in the battle ---
    struct BossDamage {
        ZibuAttribute attribute = ZibuAttribute::None;
        float damage = 0;
        bool isSkill = false;
        int32_t combo = 0;
    };
    // Before the boss receives or deals damage. Returns the damage as the boss changes it.
    float UpdateBossState(int32_t index, BossActionState bossActionState, const BossDamage& hit);
    // After this boss was hit or has attacked; and, for all bosses, when a turn or the player's attack is
    // over or an enemy has died. `waitTime` is set to the seconds to wait for them.
    void UpdateBossState(int32_t index, BossActionState bossActionState, float& waitTime);
    void UpdateBossState(BossActionState bossActionState, float& waitTime);

    // --- Targets and places (CombatTargets.cpp) ---
    // The slots that a piece of that column hits, of the enemies that were alive when the erase began; -1 for
    // none.
    using PieceTargets = std::array<int32_t, PieceAttackInfo::Targets>;
    PieceTargets FindPieceTargets(int32_t column, const std::array<bool, Slots>& alived) const;
    int32_t FindFeverTarget() const;
    int32_t SelectedEnemy() const { return _selectedEnemyId; }  // by the player; -1: none
    void SetSelectedEnemy(int32_t index);                       // a fallen enemy can't be selected
    void KilledEnemyResetTarget(int32_t index);

    int32_t FindFrontEnemy(int32_t column) const;
    int32_t FindRearEnemy(int32_t column) const;
    int32_t FindEnemyId(int32_t column) const;
    bool IsEnemyThere(int32_t column) const;
    SlotList<int32_t> GetPlayerSlots(ZibuAttribute attr) const;
    int32_t FindAttackableEnemy(ZibuAttribute attr, int32_t column) const;
    bool IsOnlyOneRowEnemy() const;

    int32_t GetPlayerRandomTarget() const;  // a hero with a Taunt buff comes first
    int32_t GetPlayerLowestHp() const;
    int32_t GetEnemyRandomTarget() const;
    int32_t GetEnemyLowestHp() const;
    const std::vector<int32_t>& GetNeighbourTarget(int32_t targetId) const;
    // The heroes that enemies may attack: those with a Taunt buff if there are any, else all that are alive.
    TargetUnits PrepareTargets(bool checkTaunt) const;

    engine::Vec2 GetEnemySetupPos(int32_t index, int32_t& row) const;
    engine::Vec2 GetEnemyPositionAndSetFormationId(int32_t formationId, int32_t index, int32_t& row);
    int32_t GetEnemySetupSize(int32_t index) const;

    // --- Skills and buffs (CombatSkills.cpp). None when nothing was used. The caller has to pass the
    // result to ReturnSkillResult after use. ---
    SkillResultRef UsePlayerSkill(int32_t index);
    SkillResultRef UseGuestSkill();  // only in quests, dungeons and tutorials
    // -1 as skillId: the enemy's own skill, which needs a full gauge. Any other skill doesn't.
    SkillResultRef UseEnemySkill(int32_t index, int32_t skillId);
    bool CanEnemyUseSkill(int32_t index) const;
    void UsePlayerPassiveSkill();
    void UseEnemyAppearSkill();  // not for bosses, who use theirs in OnEnterAnimeComplete
    void ReturnSkillResult(SkillResultRef result);
    // Lets the buffs of a side act for one turn. Both sides share one record, which the next call overwrites.
    BuffUpdateResult& PlayerUpdateBuff();
    BuffUpdateResult& EnemyUpdateBuff();

    ZibuAttackTargetFactory attackTargetFactory;

private:
    static bool IsSlot(int32_t index) { return index >= 0 && index < static_cast<int32_t>(Slots); }

    void Clear(Units& units);  // leaves all slots of a side empty
    template <class FindMonster, class MakeBoss>
    bool LoadWave(const NormalQuestMst& quest, int32_t waveCount, FindMonster findMonster, MakeBoss makeBoss);
    template <class Monster>
    bool SetMonster(ZibuCombatUnit& unit, const Monster& monster);

    // The steps of CalculatePieceDamage.
    struct JointAttack;
    JointAttack JoinAttack(ZibuAttribute attr, Attackers& attacker, bool fillsGauges);
    float CalculateJointDamage(PieceAttackInfo& attackInfo, int32_t id, const JointAttack& joint,
                               ZibuAttribute attr, int32_t combo, bool isFever);
    float ShareDamage(PieceAttackInfo& attackInfo, int32_t id, float damage);
    void CounterAndReflect(PieceAttackInfo& attackInfo, const ZibuCombatUnit& enemy, float damage,
                           int32_t attackers, const Attackers& attacker);
    void AttackPlayer(int32_t index, const EnemyAttacks& attacks, int32_t attack, int32_t target);
    EnemyAttackResult DrawEnemyHit(int32_t index, ZibuAttribute attack, int32_t target);
    static void CounterAndReflect(const ZibuCombatUnit& player, ZibuCombatUnit& enemy, float damage,
                                  CounterEnemyInfo& info);
    EnemyAttackResult& NextResult(EnemyAttackInfo& info);
    SkillUser UserOf(const ZibuCombatUnit& unit, SkillUserType type, int32_t skillId) const;
    SkillResultRef UseSkill(SkillUser user, bool isCheckSkillGauge);

    CombatHost* _panelController = nullptr;
    ZibuSkillController* _skillController = nullptr;
    std::shared_ptr<const ZibuCombatFormation> _formationMgr;
    std::shared_ptr<const EnemyPerformData> _enemyPerformData;
    int32_t _currFormationId = 0;
    int32_t _selectedEnemyId = -1;

    std::array<FeverAttackResult, Slots> _feverAttackInfo;
    std::array<EnemyAttackInfo, Slots> _enemyAttackInfo;

    bool _isTitanStun = false;
    int32_t _currTitanWeakPoint = 1;
    int32_t _currTitanHitWp = 0;
};

}  // namespace game
