#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <vector>

#include "data/masterdata/MstConstants.h"
#include "data/masterdata/MstRows.h"
#include "framework/shared/Constants.h"
#include "framework/util/DateTime.h"
#include "framework/util/ThreadSingleton.h"

namespace game {

struct PlayerLevelMstData : MstRow {
    int32_t Level = RecordId();
    int32_t NecessaryExp = Int("n_necessary_exp");     // from this level to the next
    int32_t MaxStaminaNum = Int("n_max_stamina_num");  // for quests
    int32_t AccumulateExp = Int("n_accumulate_exp");   // with which this level begins
    int32_t CharaNumMax = Int("n_chara_capacity");
    // What reaching the level gives.
    int32_t Gem = Int("n_gem");
    int32_t ItemType = Int("n_item_type");
    int32_t ItemId = Int("n_item_id");
    int32_t ItemNum = Int("n_item_num");

    int64_t Key() const { return Level; }
};

struct GuildAvatarMstData : MstRow {
    int32_t Id = RecordId();
    int32_t Type = Int("n_type");
    std::string IconName = Text("s_icon_name");
};

// The game's rules in numbers. Times are in seconds where nothing else is said.
struct PlayerSystemConst : MstConstants {
    // --- Staminas: the time in which a point comes back ---
    const int32_t& QuestStaminaRecoveryTime = Int("n_quest_stamina_recovery_time", 1, 0);
    const int32_t& GigantStaminaRecoveryTime = Int("n_gigant_stamina_recovery_time", 1, 0);
    const int32_t& DuelStaminaRecoveryTime = Int("n_duel_stamina_recovery_time", 1, 0);
    const int32_t& GigantStaminaMax = Int("n_gigant_stamina_max", 0, 0);
    const int32_t& DuelStaminaMax = Int("n_duel_stamina_max", 0, 0);

    // --- The arena ---
    const int32_t& PvpRewardCount = Int("n_pvp_won_count_for_reward", 5);  // wins for a reward
    // Another opponent costs PvpRiceBase, and PvpRicePerLevel for each of the player's levels.
    const int32_t& PvpRiceBase = Int("n_pvp_required_rice_base", 125);
    const int32_t& PvpRicePerLevel = Int("n_pvp_required_rice_per_level", 100);
    // After so many turns all damage grows by PvpTierbreakerIncr a turn.
    const int32_t& PvpTierbreakerTurn = Int("n_pvp_tierbreaker_turn", 30);
    const int32_t& PvpTierbreakerIncr = Int("n_pvp_tierbreaker_incr", 10);
    const float& PvpTimer = Float("f_pvp_time", 300);
    int32_t PvpWarningMinute = 1;  // the time left at which the first warning shows
    const int32_t& PvpWarningSecond = Int("n_pvp_warning_second", 10);  // and the last one
    const int32_t& PvpAp = Int("n_pvp_ap", 2);                          // the enemies' action points at most
    // A player is in the highest league whose points he has. The top league also requires a rank of
    // PvpTopLeagueRank or better.
    std::array<int32_t, 7> PvpLeaguePoint{};
    const int32_t& PvpTopLeagueRank = Int("n_league_rank_6", 0, 0);

    // --- Titans ---
    const float& TitanTimer = Float("f_titan_time", 60);
    const int32_t& TitanWarningSecond = Int("n_titan_warning_second", 10);
    const int32_t& TitanWeakPointCount = Int("n_titan_weakpoint_count", 3);  // hits that stun it
    const int32_t& TitanWeakPointTurn = Int("n_titan_weakpoint_turn", 3);    // turns until they begin anew

    // --- How fast the skill gauge fills ---
    const float& ManaBase = Float("f_mana_base", 1, 1);  // a factor of every gain
    const float& ManaByHit = Float("f_enemy_be_hit_mana", 1);
    const float& ManaByAttack = Float("f_hit_enemy_character_mana", 1);
    const float& ManaByMiss = Float("f_hit_nonthing_character_mana", 2);
    const float& ManaByTurn = Float("f_change_turnt_enemy_mana", 1);

    // --- Damage: attack / ((Const1 × the defender's level + defence + Const2) × Const3) ---
    const float& BattleAttrPositive = Float("f_battle_good_attribute_coefficient", 2);
    const float& BattleAttrNegative = Float("f_battle_bad_attribute_coefficient", 0.5f);
    const float& BattleDmgConst1 = Float("f_battle_damage_formula_param1", 3);
    const float& BattleDmgConst2 = Float("f_battle_damage_formula_param2", 200);
    const float& BattleDmgConst3 = Float("f_battle_damage_formula_param3", 4);
    const float& BattleCritical = Float("f_battle_critical_coefficient", 1.5f);
    const float& ComboCoefficient = Float("f_combo_coefficient", 0.2f);  // for each combo after the first
    const int32_t& ContinueGem = Int("n_continue_gem", 100);             // for going on after a defeat

    // --- Fever ---
    const float& FeverElapse = Float("f_fever_time", Constants::FEVER_TIME, Constants::FEVER_TIME);
    const int32_t& FeverCount = Int("n_fever_num", 60, 80);  // erased pieces that start it
    const float& FeverTimeScale = Float("f_fever_timeScale", 1, 0.5f);
    const float& FeverDamageRate = Float("f_fever_damage_coefficient", 1, 1);

    // --- Guilds, friends and chat ---
    bool IsReleaseGuild = false;
    bool IsReleaseGlobalChat = false;
    const int32_t& GuildReleaseLevel = Int("n_guild_release_level", 1, 1);
    const int32_t& GuildMemberMax = Int("n_guild_member_max", 1, 30);
    const int32_t& GuildCreationIntervalTime = Int("n_guild_creation_interval_time", 0, 0);  // in hours
    const int32_t& MaxFollowingPlayerNum = Int("n_following_player_max", 0, 0);
    const int32_t& MaxFollowerPlayerNum = Int("n_follower_max", 0, 0);
    const int32_t& ChatMessageCount = Int("n_keep_chat_msg_num_on_server", 0, 0);

    // --- What a player can have, and what more of it costs in gems ---
    const int32_t& EquipSlot1OpenLevel = Int("n_equip_slot1_open_level", 1, 1);
    const int32_t& EquipSlot2OpenLevel = Int("n_equip_slot2_open_level", 1, 1);
    const int32_t& EquipSlot3OpenLevel = Int("n_equip_slot3_open_level", 1, 1);
    const int32_t& MaxEquipmentNum = Int("n_max_equip_num", 1000, 1000);
    const int32_t& MaxExtraCharaNum = Int("n_max_extra_chara_num", 300, 300);
    const int32_t& IncreaseCharaNumPerPurchase = Int("n_increase_chara_capacity_num_each_buy", 5, 5);
    const int32_t& PurchaseCharaNumBaseGem = Int("n_required_gem_for_chara_extension_initial", 75, 75);
    const int32_t& PurchaseCharaNumIncreasedGem = Int("n_increase_cost_each_5_chara_buy", 50, 50);
    static constexpr int32_t AddIncreasedGemTime = 5;  // the price rises after so many purchases
    const int32_t& DefaultDeckNum = Int("n_default_deck_num", 5, 5);
    const int32_t& MaxExtraDeckNum = Int("n_max_extra_deck_num", 5, 10);
    const int32_t& PurchaseDeckNumBaseGem = Int("n_required_gem_for_deck_extension", 100, 100);
    const int32_t& PurchaseDeckNumIncreasedGem = Int("n_increase_cost_every_deck_buy", 50, 50);
    const int32_t& RenameGem = Int("n_rename_required_gem", 50, 50);
    int32_t DefaultBorderId = 0;
    int32_t GetMaxDeckNum() const { return DefaultDeckNum + MaxExtraDeckNum; }

    // --- What opens when: after the quests of an area ---
    const int32_t& DailyDungeonUnlock = Int("n_unlock_dd_area", 1, 1);
    const int32_t& GrowthFundUnlock = Int("n_unlock_shop_gf_area", 1, 1);
    const int32_t& GrowthFuncTime = Int("n_growth_time", 365, 0);  // in days

    // --- Screens ---
    const int32_t& ShopFrameId = Int("n_shop_frame_id", 0, 0);
    const int32_t& PlatformImage = Int("n_platform_image", 0, 0);  // the ground below the town
    std::vector<DateTime> NewsDate;                                // begin, end, begin, end …
    bool IsOpenFAQ = false;
};

// The tables about the player as a whole: levels, pictures, and the rules of the game.
class PlayerMstDataManager : public ThreadSingleton<PlayerMstDataManager> {
public:
    PlayerMstDataManager();
    ~PlayerMstDataManager();

    bool SetupFromMstData();
    void Clear();

    MstList<PlayerLevelMstData> LevelMstList{"user_level"};
    std::vector<int32_t> AvatarMstList;  // ids
    MstList<GuildAvatarMstData> GuildAvatarList{"guild_avatar"};
    PlayerSystemConst SystemConst;
    int32_t MaxPin = 1;
    int32_t MaxBorder = 1;

    // For a level that the table lacks, the highest level's row.
    const PlayerLevelMstData& GetLevelMst(int32_t level) const;
    int32_t GetPlayerLevelMax() const;  // 0 without any
    // How much of a level is done with that experience, from 0 to 1; the highest one is always done.
    float LevelProgress(int32_t level, int64_t exp) const;
    // The experience from level 1 to this one.
    int32_t CalcSumExp(int32_t level) const;

    const GuildAvatarMstData* GetGuildAvatarMst(int32_t id) const { return GuildAvatarList.Find(id); }
    std::vector<const GuildAvatarMstData*> GetGuildAvatarList(int32_t type) const;
};

inline const PlayerSystemConst& GameRules() { return PlayerMstDataManager::Instance()->SystemConst; }

}  // namespace game
