/*
 * Declares typed, read-only views of the messages that make up the player's data. Each struct
 * gives itself and its message class to the Mirror base, names the message in Names, and binds its
 * members to values that the base hands out by field name. New data come in through
 * CheckAndUpdateDirtyData, which MirrorUpdate calls; readers just use the members. A record whose
 * Names has a key also gets a MirrorList alias, and components look its records up by that key.
 */
#pragma once

#include "data/playerdata/MirrorList.h"
#include "data/playerdata/MirrorRecord.h"

namespace Msg {
// Declarations are enough, because the classes serve only as template arguments of Mirror here.
// Code that hands over a message includes the schema header itself, as ProfileComponent.cpp does.
class AchievementData;
class BlockedPlayerData;
class BuildingData;
class CharaData;
class ConditionShopRecord;
class DailyDungeonRecord;
class DailyFreeGachaRecord;
class DailyMissionRecord;
class Deck;
class EquipData;
class EventDungeonAreaRecord;
class EventDungeonRecord;
class EventGachaRecord;
class EventShopRecord;
class FundItemPurchseData;
class GuildPost;
class GuildProfile;
class IconShopData;
class ItemData;
class LoginBonusRecord;
class MailData;
class Notification;
class PlayerAcademyData;
class PlayerBaseData;
class PlayerBattleData;
class PlayerBuff;
class PlayerDailyMissionData;
class PlayerGuildBossInfo;
class PlayerGuildBossReward;
class PlayerGuildData;
class PlayerLoginData;
class PlayerOwnIcons;
class PlayerPersonalData;
class PlayerProfile;
class PlayerQuestData;
class PlayerResourceData;
class PlayerSocialProperties;
class PlayerStaminaData;
class PlayerVipData;
class PvpLog;
class PvpProfile;
class QuestAchievedData;
class QuestProfile;
class RedrawGachaData;
class ResourceProfile;
class SimpleSocialPlayerData;
class SocialPlayerData;
}  // namespace Msg

// The player's data as the client mirrors them: a record for each message that the server synchronises, and a
// list for those that it has many of. What the fields mean stands in the schema, protocol/schema/. Fields of
// bytes can be read as text, too, by the name with _Str.
namespace game {

// --- The player, other players, and the player's progress. ---

struct PlayerLoginDataShadow : Mirror<PlayerLoginDataShadow, Msg::PlayerLoginData> {
    // With a message name alone the record stands by itself: it has no key to be found by in a
    // list, and no field that marks it as deleted. The initialisers are designated, so key and
    // deleted, where given, have to follow message in this order.
    static constexpr MirrorNames Names{.message = "PlayerLoginData"};
    // The base is constructed before the members, so its functions can already be called in their
    // initialisers. A reference can't be bound anew, which also leaves the struct without a
    // default assignment: new data are taken into a record, not assigned over it.
    const int64_t& CreateTime = Int64("create_time");
    const int64_t& LastLoginTime = Int64("last_login_time");
    const int64_t& LastLogoutTime = Int64("last_logout_time");
    const int64_t& LastUsedDeviceKey = Int64("last_used_device_key");
};

struct PlayerPersonalDataShadow : Mirror<PlayerPersonalDataShadow, Msg::PlayerPersonalData> {
    static constexpr MirrorNames Names{.message = "PlayerPersonalData"};
    const ByteString& Name = Binary("name");
    // Members are initialised in the order of their declaration, so Name has to stand before
    // Name_Str, which binds to the text inside it. The same holds for each _Str member below.
    const std::string& Name_Str = Name.text;
    // A set of bits. GetPlayerDataFlag tests it with a mask, not with a bit number: if the value
    // is 6, the mask 2 gives true and the mask 1 gives false.
    const int32_t& Flags = Int32("flags");
    const int64_t& IconData = Int64("icon_data");
    const int64_t& SendFeedbackTime = Int64("send_feedback_time");
};

// There is no total of the gems: a reader adds FreeGem and PaidGem, and needs a wider type where
// the sum could pass the range of int32_t.
struct PlayerBaseDataShadow : Mirror<PlayerBaseDataShadow, Msg::PlayerBaseData> {
    static constexpr MirrorNames Names{.message = "PlayerBaseData"};
    const int32_t& Level = Int32("level");
    const int64_t& Exp = Int64("exp");
    const int32_t& FreeGem = Int32("free_gem");
    const int32_t& PaidGem = Int32("paid_gem");
    const int32_t& ExtraCharaNum = Int32("extra_chara_num");
    const int32_t& ExtraDeckNum = Int32("extra_deck_num");
    const int32_t& Channel = Int32("channel");
};

// Four pairs of an amount and its limit. PlayerResourceDataShadowEx picks from them by type, so a
// further resource needs a pair here and a case in both Current and Max; without the case it reads
// as 0.
struct PlayerResourceDataShadow : Mirror<PlayerResourceDataShadow, Msg::PlayerResourceData> {
    static constexpr MirrorNames Names{.message = "PlayerResourceData"};
    const int32_t& Rice = Int32("rice");
    const int32_t& RiceMax = Int32("rice_max");
    const int32_t& Iron = Int32("iron");
    const int32_t& IronMax = Int32("iron_max");
    const int32_t& Recruit = Int32("recruit");
    const int32_t& RecruitMax = Int32("recruit_max");
    const int32_t& Elixir = Int32("elixir");
    const int32_t& ElixirMax = Int32("elixir_max");
};

// Each of the three values has an update time of its own, so a fresh time on one says nothing
// about the age of the others.
struct PlayerStaminaDataShadow : Mirror<PlayerStaminaDataShadow, Msg::PlayerStaminaData> {
    static constexpr MirrorNames Names{.message = "PlayerStaminaData"};
    const int32_t& QuestStamina = Int32("quest_stamina");
    const int64_t& QuestStaminaLastUpdatedTime = Int64("quest_stamina_last_updated_time");
    const int32_t& GuildBossStamina = Int32("guild_boss_stamina");
    const int64_t& GuildBossStaminaLastUpdatedTime = Int64("guild_boss_stamina_last_updated_time");
    const int32_t& PvpStamina = Int32("pvp_stamina");
    const int64_t& PvpStaminaLastUpdatedTime = Int64("pvp_stamina_last_updated_time");
};

struct PlayerAcademyDataShadow : Mirror<PlayerAcademyDataShadow, Msg::PlayerAcademyData> {
    static constexpr MirrorNames Names{.message = "PlayerAcademyData"};
    const int32_t& CampResearchLevel = Int32("camp_research_level");
    const int32_t& FactoryResearchLevel = Int32("factory_research_level");
    const int32_t& ForgeResearchLevel = Int32("forge_research_level");
    const int32_t& BuildingResearchLevel = Int32("building_research_level");
};

// Quest ids here are area times 100 plus stage: a CurrentQuestId of 305 is stage 5 of area 3.
// QuestComponent raises PlayerParamsChanged when an update reports a change in this record.
struct PlayerQuestDataShadow : Mirror<PlayerQuestDataShadow, Msg::PlayerQuestData> {
    static constexpr MirrorNames Names{.message = "PlayerQuestData"};
    const int32_t& CurrentQuestId = Int32("current_quest_id");
    // The string has to keep the spelling of the field in the schema. Changed here alone, it would
    // no longer name that field.
    const int32_t& MainSceniorId = Int32("main_scenior_id");
    const int32_t& TutorialId = Int32("tutorial_id");
    const int32_t& LastClearedQuestId = Int32("last_cleared_quest_id");
    const int64_t& LastClearedQuestTime = Int64("last_cleared_quest_time");
    // IsQuestCleared compares with this field, not with LastClearedQuestId. Ids up to it count as
    // cleared: with 305 here, 304 and 305 are cleared and 306 is not.
    const int32_t& QuestIdEx = Int32("quest_id_ex");
};

// FavoriteCharaId and DefenseDeckId are bare ids. Nothing in this record ties them to an entry of
// a list, so a reader must allow for a look-up that finds nothing.
struct PlayerBattleDataShadow : Mirror<PlayerBattleDataShadow, Msg::PlayerBattleData> {
    static constexpr MirrorNames Names{.message = "PlayerBattleData"};
    const int32_t& FavoriteCharaId = Int32("favorite_chara_id");
    const int32_t& DefenseDeckId = Int32("defense_deck_id");
    const int64_t& LastUpdatePvpDataTime = Int64("last_update_pvp_data_time");
    const int64_t& LastStartGuildBossTime = Int64("last_start_guild_boss_time");
};

struct PlayerSocialPropertiesShadow : Mirror<PlayerSocialPropertiesShadow, Msg::PlayerSocialProperties> {
    static constexpr MirrorNames Names{.message = "PlayerSocialProperties"};
    const int32_t& FollowPoint = Int32("follow_point");
    const int32_t& FriendPoint = Int32("friend_point");
    const int32_t& Trophy = Int32("trophy");
};

struct PlayerGuildDataShadow : Mirror<PlayerGuildDataShadow, Msg::PlayerGuildData> {
    static constexpr MirrorNames Names{.message = "PlayerGuildData"};
    const int64_t& GuildId = Int64("guild_id");
    const ByteString& GuildName = Binary("guild_name");
    // Refers to a part of GuildName and holds no copy, so the two can't drift apart.
    const std::string& GuildName_Str = GuildName.text;
};

// KillTime above 0 makes RemainTime give 0, whatever EndTime says, and IsEventEnd takes a BossId
// below 1 as no event. So a record with 0 in its fields already reads as ended, without a flag for
// it.
struct PlayerGuildBossInfoShadow : Mirror<PlayerGuildBossInfoShadow, Msg::PlayerGuildBossInfo> {
    static constexpr MirrorNames Names{.message = "PlayerGuildBossInfo"};
    const int32_t& BossId = Int32("boss_id");
    const int64_t& StartTime = Int64("start_time");
    const int64_t& EndTime = Int64("end_time");
    const int32_t& Damage = Int32("damage");
    const int64_t& KillTime = Int64("kill_time");
};

// Kept apart from PlayerGuildBossInfoShadow because it mirrors a message of its own, so each of
// them can report a change without the other.
struct PlayerGuildBossRewardShadow : Mirror<PlayerGuildBossRewardShadow, Msg::PlayerGuildBossReward> {
    static constexpr MirrorNames Names{.message = "PlayerGuildBossReward"};
    const int32_t& BossRewardValue = Int32("boss_reward_value");
};

struct PlayerOwnIconsShadow : Mirror<PlayerOwnIconsShadow, Msg::PlayerOwnIcons> {
    static constexpr MirrorNames Names{.message = "PlayerOwnIcons"};
    const ByteString& CharaAvatar = Binary("chara_avatar");
    const std::string& CharaAvatar_Str = CharaAvatar.text;
    const ByteString& BorderEx = Binary("border_ex");
    const std::string& BorderEx_Str = BorderEx.text;
    const ByteString& PinEx = Binary("pin_ex");
    const std::string& PinEx_Str = PinEx.text;
};

struct PlayerBuffShadow : Mirror<PlayerBuffShadow, Msg::PlayerBuff> {
    // The list is searched by type, and end_time doubles as the field that marks a record as
    // deleted. Whoever changes how EndTime is used also changes which buffs count as present.
    static constexpr MirrorNames Names{.message = "PlayerBuff", .key = "type", .deleted = "end_time"};
    const int32_t& Type = Int32("type");
    const int32_t& Value = Int32("value");
    const int64_t& EndTime = Int64("end_time");
    const int32_t& ItemId = Int32("item_id");
};
using PlayerBuffShadowList = MirrorList<PlayerBuffShadow>;

struct PlayerVipDataShadow : Mirror<PlayerVipDataShadow, Msg::PlayerVipData> {
    static constexpr MirrorNames Names{.message = "PlayerVipData"};
    const int32_t& VipType = Int32("vip_type");
    const int64_t& VipEndTime = Int64("vip_end_time");
    const int64_t& VipStartTime = Int64("vip_start_time");
    const int64_t& VipTakeRewardTime = Int64("vip_take_reward_time");
    const int64_t& VipNextTakableTime = Int64("vip_next_takable_time");
};

struct PlayerProfileShadow : Mirror<PlayerProfileShadow, Msg::PlayerProfile> {
    static constexpr MirrorNames Names{.message = "PlayerProfile"};
    const int32_t& TotalPlayingSeconds = Int32("total_playing_seconds");
    const int32_t& TotalGotGems = Int32("total_got_gems");
    const int32_t& TotalGotPaidGems = Int32("total_got_paid_gems");
    const int32_t& TotalSpentGems = Int32("total_spent_gems");
};

// One of four single profile records in ProfileComponent, next to those for quests, PvP and guild.
// That component drops the result of their updates, so code that must react to a change here needs
// another trigger.
struct ResourceProfileShadow : Mirror<ResourceProfileShadow, Msg::ResourceProfile> {
    static constexpr MirrorNames Names{.message = "ResourceProfile"};
    const int64_t& TotalCollectedRice = Int64("total_collected_rice");
    const int64_t& TotalCollectedIron = Int64("total_collected_iron");
    // The recruits are counted in 32 bits, the other three collected totals in 64. The member's
    // type and the function that binds it have to change together: a const int64_t& can't stay
    // bound to a 32-bit value, as it would refer to a converted temporary.
    const int32_t& TotalCollectedRecruit = Int32("total_collected_recruit");
    const int64_t& TotalCollectedElixir = Int64("total_collected_elixir");
    const int32_t& CraftedBattleItemNum = Int32("crafted_battle_item_num");
    const int32_t& CraftedEquipmentNum = Int32("crafted_equipment_num");
    const int32_t& TrainedCharaNum = Int32("trained_chara_num");
};

struct QuestProfileShadow : Mirror<QuestProfileShadow, Msg::QuestProfile> {
    static constexpr MirrorNames Names{.message = "QuestProfile"};
    const int32_t& BattleMaxErasedBlock = Int32("battle_max_erased_block");
    const int32_t& BattleMaxCombo = Int32("battle_max_combo");
    const int32_t& TotalKilledEnemyNum = Int32("total_killed_enemy_num");
    const int32_t& TotalGradeUpCount = Int32("total_grade_up_count");
    const int32_t& TotalQuestWin = Int32("total_quest_win");
    const int32_t& MaxCharaLevelUpLevel = Int32("max_chara_level_up_level");
    const int32_t& MaxCharaGradeUpGrade = Int32("max_chara_grade_up_grade");
};

struct PvpProfileShadow : Mirror<PvpProfileShadow, Msg::PvpProfile> {
    static constexpr MirrorNames Names{.message = "PvpProfile"};
    const int32_t& HighestTrophy = Int32("highest_trophy");
    const int32_t& PvpTotalWin = Int32("pvp_total_win");
    const int32_t& PvpMaxWinInARow = Int32("pvp_max_win_in_a_row");
    const int32_t& PvpMaxDefeatedTeamPower = Int32("pvp_max_defeated_team_power");
    const int32_t& PrivatePvpWinCount = Int32("private_pvp_win_count");
    const int32_t& PvpReachedTopLeague = Int32("pvp_reached_top_league");
};

struct GuildProfileShadow : Mirror<GuildProfileShadow, Msg::GuildProfile> {
    static constexpr MirrorNames Names{.message = "GuildProfile"};
    const int32_t& GuildBossMaxDamage = Int32("guild_boss_max_damage");
    const int32_t& GuildBossKilledTop = Int32("guild_boss_killed_top");
    const int32_t& GuildBossKilledMaxLevel = Int32("guild_boss_killed_max_level");
    const int32_t& GuildBossTotalKilled = Int32("guild_boss_total_killed");
    const int32_t& GuildBossMaxKilledInARow = Int32("guild_boss_max_killed_in_a_row");
    const int32_t& PrivateGuildBossKilled = Int32("private_guild_boss_killed");
};

struct DailyDungeonRecordShadow : Mirror<DailyDungeonRecordShadow, Msg::DailyDungeonRecord> {
    // The key has no date in it, so an area is one entry and DateKey is merely a value of that
    // entry. quest_id marks the deletion as well as naming the quest.
    static constexpr MirrorNames Names{
        .message = "DailyDungeonRecord", .key = "area_id", .deleted = "quest_id"};
    const int32_t& AreaId = Int32("area_id");
    const int32_t& QuestId = Int32("quest_id");
    const int32_t& DateKey = Int32("date_key");
};
using DailyDungeonRecordShadowList = MirrorList<DailyDungeonRecordShadow>;

struct EventDungeonRecordShadow : Mirror<EventDungeonRecordShadow, Msg::EventDungeonRecord> {
    // The key is area times 10 plus difficulty: area 12 at difficulty 3 is 123. The difficulty has
    // to stay a single digit, since area 12 with 13 would give 133, the key of area 13 with 3.
    static constexpr MirrorNames Names{
        .message = "EventDungeonRecord", .key = "area_difficulty_key", .deleted = "event_key"};
    const int32_t& AreaDifficultyKey = Int32("area_difficulty_key");
    const int32_t& EventKey = Int32("event_key");
    const int32_t& QuestId = Int32("quest_id");
};
using EventDungeonRecordShadowList = MirrorList<EventDungeonRecordShadow>;

struct EventDungeonAreaRecordShadow : Mirror<EventDungeonAreaRecordShadow, Msg::EventDungeonAreaRecord> {
    // Keyed by area alone, so the difficulties of an area share the points and the reward bits.
    // IsEventDungeonRewardTaken passes the record through UnlessDeleted, which goes by event_key,
    // before it looks at the bits.
    static constexpr MirrorNames Names{
        .message = "EventDungeonAreaRecord", .key = "area_id", .deleted = "event_key"};
    const int32_t& AreaId = Int32("area_id");
    const int32_t& EventKey = Int32("event_key");
    const int32_t& Point = Int32("point");
    // One bit for each reward, number 1 in bit 0 and number 64 in bit 63. The last is the sign
    // bit, so QuestComponent makes the value unsigned before it shifts.
    const int64_t& RewardTakenFlag = Int64("reward_taken_flag");
};
using EventDungeonAreaRecordShadowList = MirrorList<EventDungeonAreaRecordShadow>;

struct LoginBonusRecordShadow : Mirror<LoginBonusRecordShadow, Msg::LoginBonusRecord> {
    // The key packs two numbers, the type in bits 8 to 15 and the id in bits 0 to 7. 515 is 2 *
    // 256 + 3, so it is type 2 with id 3. An id of 256 would already read as the next type with id
    // 0.
    static constexpr MirrorNames Names{
        .message = "LoginBonusRecord", .key = "type_id", .deleted = "last_update_time"};
    const int32_t& TypeId = Int32("type_id");
    const int32_t& Value = Int32("value");
    const int64_t& LastUpdateTime = Int64("last_update_time");
};
using LoginBonusRecordShadowList = MirrorList<LoginBonusRecordShadow>;

struct PlayerDailyMissionDataShadow : Mirror<PlayerDailyMissionDataShadow, Msg::PlayerDailyMissionData> {
    static constexpr MirrorNames Names{.message = "PlayerDailyMissionData"};
    const int64_t& DailyMissionNextResetTime = Int64("daily_mission_next_reset_time");
    const int32_t& DailyMissionPoint = Int32("daily_mission_point");
    // IsDailyMissinRewardTaken asks for reward 1 at index 0 and for reward 31 at index 30, and
    // turns down other reward ids before it reads this value.
    const int32_t& DailyMissionTakenFlag = Int32("daily_mission_taken_flag");
    // In milliseconds; below 1 the missions don't run. The end is no field of the record:
    // SevenDaysMissionEndTime works it out from this start and the number of running days in the
    // master data.
    const int64_t& SevenDaysMissionStartTime = Int64("seven_days_mission_start_time");
    const int32_t& SevenDaysMissionLastRewardTaken = Int32("seven_days_mission_last_reward_taken");
};

struct FundItemPurchseDataShadow : Mirror<FundItemPurchseDataShadow, Msg::FundItemPurchseData> {
    // The name follows the spelling of the class Msg::FundItemPurchseData, and the two have to
    // stay alike.
    static constexpr MirrorNames Names{.message = "FundItemPurchseData"};
    const int64_t& FundItemPurchaseTime = Int64("fund_item_purchase_time");
    const int32_t& FundItemTakenFlag = Int32("fund_item_taken_flag");
};

struct DailyMissionRecordShadow : Mirror<DailyMissionRecordShadow, Msg::DailyMissionRecord> {
    // ProfileComponent keeps two lists of this type, one for the daily and one for the seven-day
    // missions, so the same mission id can be in both without a clash. value is the progress and
    // the deletion mark in one.
    static constexpr MirrorNames Names{
        .message = "DailyMissionRecord", .key = "mission_id", .deleted = "value"};
    const int32_t& MissionId = Int32("mission_id");
    const int32_t& Value = Int32("value");
    // A DailyMissionState as a plain number. NotFinished, Finished and Taken each compare it with
    // one state, so a new state would answer false to all three.
    const int32_t& State = Int32("state");
};
using DailyMissionRecordShadowList = MirrorList<DailyMissionRecordShadow>;

struct SimpleSocialPlayerDataShadow : Mirror<SimpleSocialPlayerDataShadow, Msg::SimpleSocialPlayerData> {
    // vobid is read with Int64, so the list below names int64_t as its key type. Lists whose key
    // is a 32-bit field leave that argument out.
    static constexpr MirrorNames Names{
        .message = "SimpleSocialPlayerData", .key = "vobid", .deleted = "deleted"};
    const int64_t& Vobid = Int64("vobid");
    const bool& Deleted = Bool("deleted");
};
using SimpleSocialPlayerDataShadowList = MirrorList<SimpleSocialPlayerDataShadow, int64_t>;

struct SocialPlayerDataShadow : Mirror<SocialPlayerDataShadow, Msg::SocialPlayerData> {
    // Deletion has a bool of its own here, as in the other two records with 64-bit keys. The
    // remaining lists that mark deletion use a field with another purpose for it.
    static constexpr MirrorNames Names{.message = "SocialPlayerData", .key = "vobid", .deleted = "deleted"};
    const int64_t& Vobid = Int64("vobid");
    const ByteString& Name = Binary("name");
    const std::string& Name_Str = Name.text;
    const int64_t& IconData = Int64("icon_data");
    const int64_t& LastLoginTime = Int64("last_login_time");
    const bool& IsOnline = Bool("is_online");
    const int32_t& Level = Int32("level");
    const int32_t& FavorCharaId = Int32("favor_chara_id");
    const int32_t& FavorCharaAttr = Int32("favor_chara_attr");
    const int32_t& Trophy = Int32("trophy");
    const int32_t& GlobalPvpRank = Int32("global_pvp_rank");
    const int64_t& GuildId = Int64("guild_id");
    const ByteString& GuildName = Binary("guild_name");
    const std::string& GuildName_Str = GuildName.text;
    const int32_t& GuildIconData = Int32("guild_icon_data");
    // Read as a 64-bit number despite its name, while PosterIsVip in GuildPostShadow is a bool. A
    // comparison with true would match the value 1 alone.
    const int64_t& IsVip = Int64("is_vip");
    const bool& Deleted = Bool("deleted");
};
using SocialPlayerDataShadowList = MirrorList<SocialPlayerDataShadow, int64_t>;

struct BlockedPlayerDataShadow : Mirror<BlockedPlayerDataShadow, Msg::BlockedPlayerData> {
    // The key is the id of the target. The record has no id for the other side, so whose list it
    // belongs to is known only from where the list is kept.
    static constexpr MirrorNames Names{
        .message = "BlockedPlayerData", .key = "target_vobid", .deleted = "deleted"};
    const int64_t& TargetVobid = Int64("target_vobid");
    const bool& Deleted = Bool("deleted");
};
using BlockedPlayerDataShadowList = MirrorList<BlockedPlayerDataShadow, int64_t>;

// --- What the player fights with. ---

struct CharaDataShadow : Mirror<CharaDataShadow, Msg::CharaData> {
    // The key is id, not chara_mst_id, so several records can share a chara_mst_id and still have
    // levels of their own. chara_mst_id also marks deletion, so a deleted record is no good for a
    // look-up by it.
    static constexpr MirrorNames Names{.message = "CharaData", .key = "id", .deleted = "chara_mst_id"};
    const int32_t& Id = Int32("id");
    const int32_t& CharaMstId = Int32("chara_mst_id");
    const int32_t& Level = Int32("level");
    const int32_t& Exp = Int32("exp");
    const int32_t& GradeUpCount = Int32("grade_up_count");
    const int32_t& SkillLevel = Int32("skill_level");
    const int32_t& Flags = Int32("flags");
};
using CharaDataShadowList = MirrorList<CharaDataShadow>;

struct DeckShadow : Mirror<DeckShadow, Msg::Deck> {
    // There is a key but no deletion mark, so a deck can't be recognised as removed from its
    // record.
    static constexpr MirrorNames Names{.message = "Deck", .key = "id"};
    const int32_t& Id = Int32("id");
    const ByteString& Name = Binary("name");
    const std::string& Name_Str = Name.text;
    // Five separate fields rather than an array, so code that goes through the slots has to name
    // each one, and a sixth would need changes there too.
    const int64_t& Slot1 = Int64("slot1");
    const int64_t& Slot2 = Int64("slot2");
    const int64_t& Slot3 = Int64("slot3");
    const int64_t& Slot4 = Int64("slot4");
    const int64_t& Slot5 = Int64("slot5");
    const int64_t& Items = Int64("items");
};
using DeckShadowList = MirrorList<DeckShadow>;

struct EquipDataShadow : Mirror<EquipDataShadow, Msg::EquipData> {
    // Built like CharaDataShadow: id tells two pieces with the same equip_mst_id apart, and
    // equip_mst_id marks deletion.
    static constexpr MirrorNames Names{.message = "EquipData", .key = "id", .deleted = "equip_mst_id"};
    const int32_t& Id = Int32("id");
    const int32_t& EquipMstId = Int32("equip_mst_id");
    const int32_t& Level = Int32("level");
    const int32_t& Exp = Int32("exp");
    const int32_t& Flags = Int32("flags");
};
using EquipDataShadowList = MirrorList<EquipDataShadow>;

// --- What the player has, and what happened. ---

struct ItemDataShadow : Mirror<ItemDataShadow, Msg::ItemData> {
    // The amount doubles as the deletion mark. Since id stands for a kind of item and not for a
    // single piece, equal items are counted in Num instead of having a record each.
    static constexpr MirrorNames Names{.message = "ItemData", .key = "id", .deleted = "num"};
    // Type and master data id in one number. ConvertToItemId builds it, and GetItemType and
    // GetMstId take it apart, so the record needs no field for the type.
    const int32_t& Id = Int32("id");
    const int32_t& Num = Int32("num");
};
using ItemDataShadowList = MirrorList<ItemDataShadow>;

struct RedrawGachaDataShadow : Mirror<RedrawGachaDataShadow, Msg::RedrawGachaData> {
    // Without a key there is room for one redraw at a time; its id, start, count and result belong
    // together.
    static constexpr MirrorNames Names{.message = "RedrawGachaData"};
    const int32_t& RedrawGachaId = Int32("redraw_gacha_id");
    const int32_t& RedrawEventId = Int32("redraw_event_id");
    const int64_t& RedrawStartTime = Int64("redraw_start_time");
    const int32_t& RedrawCount = Int32("redraw_count");
    const ByteString& RedrawResult = Binary("redraw_result");
    const std::string& RedrawResult_Str = RedrawResult.text;
};

struct IconShopDataShadow : Mirror<IconShopDataShadow, Msg::IconShopData> {
    static constexpr MirrorNames Names{.message = "IconShopData"};
    // One time for the four items together; they have no times of their own.
    const int64_t& ExpiredTime = Int64("expired_time");
    const int32_t& Item1 = Int32("item1");
    const int32_t& Item2 = Int32("item2");
    const int32_t& Item3 = Int32("item3");
    const int32_t& Item4 = Int32("item4");
};

struct QuestAchievedDataShadow : Mirror<QuestAchievedDataShadow, Msg::QuestAchievedData> {
    // One record covers a whole area, so quest 305 is looked up with 305 / 100, which is 3.
    static constexpr MirrorNames Names{.message = "QuestAchievedData", .key = "area_id"};
    const int32_t& AreaId = Int32("area_id");
    // Three bits for each of 21 stages. Stage 1 has bits 0 to 2, stage 5 bits 12 to 14 and stage
    // 21 bits 60 to 62, which leaves the sign bit free. A 22nd stage would not fit.
    const int64_t& Value = Int64("value");
};
using QuestAchievedDataShadowList = MirrorList<QuestAchievedDataShadow>;

struct BuildingDataShadow : Mirror<BuildingDataShadow, Msg::BuildingData> {
    // The place is the key, so buildings of the same type are told apart by where they stand. type
    // also serves as the deletion mark.
    static constexpr MirrorNames Names{.message = "BuildingData", .key = "place_id", .deleted = "type"};
    const int32_t& PlaceId = Int32("place_id");
    const int32_t& Type = Int32("type");
    const int32_t& Level = Int32("level");
    const int64_t& UpgradeEndTime = Int64("upgrade_end_time");
    const int64_t& LastCollectionTime = Int64("last_collection_time");
    const int64_t& TaskEndTime = Int64("task_end_time");
    const int32_t& TaskId = Int32("task_id");
    const int32_t& TaskValue = Int32("task_value");
};
using BuildingDataShadowList = MirrorList<BuildingDataShadow>;

struct AchievementDataShadow : Mirror<AchievementDataShadow, Msg::AchievementData> {
    // Looked up by type, so the steps of one achievement share a record and are told apart by the
    // two step fields.
    static constexpr MirrorNames Names{.message = "AchievementData", .key = "type"};
    const int32_t& Type = Int32("type");
    // IsTakable compares this with ReachedStep: 3 here and 2 there means that a reward waits, 3
    // and 3 that none does. A value below 1 gives no reward either.
    const int32_t& CurrentStep = Int32("current_step");
    const int32_t& ReachedStep = Int32("reached_step");
    const int32_t& TutorialDone = Int32("tutorial_done");
};
using AchievementDataShadowList = MirrorList<AchievementDataShadow>;

struct NotificationShadow : Mirror<NotificationShadow, Msg::Notification> {
    // With no key to tell several of these apart by, there is no list type for it.
    static constexpr MirrorNames Names{.message = "Notification"};
    const int64_t& CreateTime = Int64("create_time");
    const int32_t& Type = Int32("type");
    const int64_t& IParam1 = Int64("i_param1");
};

struct MailDataShadow : Mirror<MailDataShadow, Msg::MailData> {
    // mail_type marks deletion, not taken_time or expired_time. A mail that was taken or has
    // expired is therefore not deleted by that alone, and readers have to check those times
    // themselves.
    static constexpr MirrorNames Names{.message = "MailData", .key = "mail_id", .deleted = "mail_type"};
    const int32_t& MailId = Int32("mail_id");
    const int32_t& MailType = Int32("mail_type");
    const int64_t& SendingTime = Int64("sending_time");
    const int64_t& ExpiredTime = Int64("expired_time");
    const int32_t& ValidForNewPlayers = Int32("valid_for_new_players");
    const int64_t& TakenTime = Int64("taken_time");
    const ByteString& Attachment = Binary("attachment");
    const std::string& Attachment_Str = Attachment.text;
    const ByteString& Message = Binary("message");
    const std::string& Message_Str = Message.text;
    const int32_t& ExtraValue = Int32("extra_value");
};
using MailDataShadowList = MirrorList<MailDataShadow>;

struct GuildPostShadow : Mirror<GuildPostShadow, Msg::GuildPost> {
    // post_type tells the kind of post and marks deletion, so a post should be checked for
    // deletion before its type is used to choose how it is shown.
    static constexpr MirrorNames Names{.message = "GuildPost", .key = "post_id", .deleted = "post_type"};
    const int32_t& PostId = Int32("post_id");
    const int32_t& PostType = Int32("post_type");
    const int64_t& PostTime = Int64("post_time");
    const int64_t& PosterVobid = Int64("poster_vobid");
    // Name and icon are fields of the post itself, so it can be shown without a look-up by
    // PosterVobid. They don't follow a later change in that player's SocialPlayerDataShadow.
    const ByteString& PosterName = Binary("poster_name");
    const std::string& PosterName_Str = PosterName.text;
    const int64_t& PosterIconData = Int64("poster_icon_data");
    const bool& PosterIsVip = Bool("poster_is_vip");
    const int64_t& TargetVobid = Int64("target_vobid");
    const ByteString& TargetName = Binary("target_name");
    const std::string& TargetName_Str = TargetName.text;
    const int64_t& IParam1 = Int64("i_param1");
    const int64_t& IParam2 = Int64("i_param2");
    const ByteString& SParam = Binary("s_param");
    const std::string& SParam_Str = SParam.text;
};
using GuildPostShadowList = MirrorList<GuildPostShadow>;

struct PvpLogShadow : Mirror<PvpLogShadow, Msg::PvpLog> {
    // No deletion mark is named, so an entry can't be recognised as removed from its own fields.
    static constexpr MirrorNames Names{.message = "PvpLog", .key = "log_id"};
    const int32_t& LogId = Int32("log_id");
    const int64_t& LogTime = Int64("log_time");
    const int32_t& LogType = Int32("log_type");
    const int64_t& TargetVobid = Int64("target_vobid");
    const ByteString& TargetName = Binary("target_name");
    const std::string& TargetName_Str = TargetName.text;
    const int64_t& TargetIconData = Int64("target_icon_data");
    // Signed, like ChangedElixir, so a loss can be held as a negative number.
    const int32_t& ChangedTrophy = Int32("changed_trophy");
    const int32_t& ChangedElixir = Int32("changed_elixir");
    const int32_t& RevangeCount = Int32("revange_count");
};
using PvpLogShadowList = MirrorList<PvpLogShadow>;

struct DailyFreeGachaRecordShadow : Mirror<DailyFreeGachaRecordShadow, Msg::DailyFreeGachaRecord> {
    // last_update_time is a time and the deletion mark at once, here and in the two records that
    // follow. It is worth reading as a time only while the record isn't deleted.
    static constexpr MirrorNames Names{
        .message = "DailyFreeGachaRecord", .key = "event_gacha_id", .deleted = "last_update_time"};
    const int32_t& EventGachaId = Int32("event_gacha_id");
    const int64_t& LastUpdateTime = Int64("last_update_time");
};
using DailyFreeGachaRecordShadowList = MirrorList<DailyFreeGachaRecordShadow>;

struct EventShopRecordShadow : Mirror<EventShopRecordShadow, Msg::EventShopRecord> {
    static constexpr MirrorNames Names{
        .message = "EventShopRecord", .key = "id", .deleted = "last_update_time"};
    const int32_t& Id = Int32("id");
    const int32_t& PurchaseCount = Int32("purchase_count");
    const int64_t& LastUpdateTime = Int64("last_update_time");
};
using EventShopRecordShadowList = MirrorList<EventShopRecordShadow>;

struct EventGachaRecordShadow : Mirror<EventGachaRecordShadow, Msg::EventGachaRecord> {
    // Has the same shape as EventShopRecordShadow but another key field. As the two have separate
    // list types, an id that occurs in both doesn't clash.
    static constexpr MirrorNames Names{
        .message = "EventGachaRecord", .key = "master_id", .deleted = "last_update_time"};
    const int32_t& MasterId = Int32("master_id");
    const int32_t& PurchaseCount = Int32("purchase_count");
    const int64_t& LastUpdateTime = Int64("last_update_time");
};
using EventGachaRecordShadowList = MirrorList<EventGachaRecordShadow>;

struct ConditionShopRecordShadow : Mirror<ConditionShopRecordShadow, Msg::ConditionShopRecord> {
    // expired_time isn't named as a deletion mark, so a record whose time has passed doesn't count
    // as deleted for that reason. Readers have to compare ExpiredTime with the clock themselves.
    static constexpr MirrorNames Names{.message = "ConditionShopRecord", .key = "pc_id"};
    const int32_t& PcId = Int32("pc_id");
    const int32_t& TriggeredCount = Int32("triggered_count");
    const int64_t& ExpiredTime = Int64("expired_time");
};
using ConditionShopRecordShadowList = MirrorList<ConditionShopRecordShadow>;

}  // namespace game
