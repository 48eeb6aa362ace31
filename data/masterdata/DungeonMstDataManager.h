#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "data/masterdata/MstRows.h"
#include "data/masterdata/PackObj.h"
#include "data/masterdata/QuestMstDataManager.h"
#include "engine/assets/Assets.h"
#include "engine/base/Math.h"
#include "framework/util/ThreadSingleton.h"

namespace Msg {
class DailyDungeon;
class EventDungeon;
enum QuestType : int;
}  // namespace Msg

namespace game {

// Dungeons come by the day or with an event. A daily quest's id is its area's times 100 plus its stage; an
// event's is its area's times 1000, its difficulty times 100 and its stage.

enum class EventType : int32_t { None = -1, Normal = 0, Circling = 1 };
enum class DungeonDifficulty : int32_t {
    None = -1,
    Easy = 1,
    Normal = 2,
    Challenging = 3,
    Hard = 4,
    VeryHard = 5
};

struct DungeonAreaMst;
struct DungeonMonsterMst;

struct DungeonWaveMst : NormalQuestWaveMst {
    DungeonWaveMst() {
        QuestId = Int("n_dungeon_id");
        FormationId = Int("n_wave_number");
    }
};

struct DungeonQuestMst : NormalQuestMst {
    enum class State { Lock = 0, Open = 1, Clear = 2, Rechallengable = 3 };
    enum StoryFlag { Opening = 2, Ending = 4, BattleStart = 8 };

    DungeonQuestMst();

    Msg::QuestType QuestType{};
    DungeonDifficulty Difficulty = DungeonDifficulty::None;  // only of events
    int32_t StageId = Id % 100;
    int32_t SubName = Int("n_sub_name");
    int32_t StageScore = Int("n_stage_score");
    std::array<PackObj, 5> items;  // what it can give
    int32_t ItemShowMax = Int("n_item_show_max");
    int32_t OpeningId = Int("n_story_opening");
    int32_t BattleStartId = Int("n_story_battle_start");
    int32_t EndingId = Int("n_story_ending");

    const DungeonAreaMst* AreaMst() const;
    State GetState() const;  // for the present player
    std::vector<const DungeonMonsterMst*> GetAllMosters() const;
    // The points that a victory brings a party of these characters; some are worth more in the quest's area.
    int32_t ScoreOf(const std::vector<int32_t>& charaMstIds) const;

    // The story of that moment; 0 when there is none, and when this device has played it.
    int32_t GetStoryID(StoryFlag flag) const;
    void PlayedStory(StoryFlag flag) const;

private:
    std::string KEY() const;
};

// A character that is worth more in an area.
struct SpecialCharacter {
    int32_t Id = 0;
    int32_t Rate = 0;  // what it adds to the points
    int32_t Buff = 0;  // what it gains in strength, in ten-thousandths
    engine::Color rateColor;

    // None for a character that isn't in the list.
    static const SpecialCharacter* Find(const std::vector<SpecialCharacter>& list, int32_t charaMstId);
};

struct DungeonAreaMst : MstRow {
    static constexpr int SPRCIAL_CHARACTER_MAX = 8;
    using OnSprite = std::function<void(engine::SpriteRef)>;

    DungeonAreaMst();

    int32_t Id = RecordId();
    Msg::QuestType QuestType{};
    game::EventType EventType = static_cast<game::EventType>(Int("n_event_type", -1));
    std::string Name = Text("s_name");
    std::string Icon = Text("s_icon");
    float IconScale = Float("f_icon_scale");
    float IconOffsetX = Float("f_icon_offset_x");
    float IconOffsetY = Float("f_icon_offset_y");
    int32_t Priority = Int("n_priority");
    int32_t Rarity = Int("n_type");
    int32_t DifficultyLock = Int("n_difficulty_lock");
    std::string HomeButtonDeco = Text("s_deco");
    std::string ThemeColor = Text("s_theme_color");
    std::string FromVersion = Text("s_version");  // the oldest version of the game that may enter
    std::string ScoreIconId = Text("s_score_icon");
    std::string BannerIconId = Text("s_banner");
    std::vector<SpecialCharacter> specialCharacters;
    std::vector<int32_t> rateRank;  // their rates, the highest first
    std::map<DungeonDifficulty, std::vector<const DungeonQuestMst*>> QuestsMap;

    bool HasDifficulty() const { return QuestsMap.size() > 1; }
    bool Rechallengable() const { return EventType == game::EventType::Circling; }
    bool IsSpecialCharacter(int32_t charaMstId) const;
    engine::Color GetRateColor(const SpecialCharacter& character) const;
    void AddQuestRef(const DungeonQuestMst& quest) { QuestsMap[quest.Difficulty].push_back(&quest); }

    // Give the picture, or none, as soon as it is there.
    void ScoreIcon(OnSprite onLoaded) const { LoadSprite(ScoreIconId, std::move(onLoaded)); }
    void Banner(OnSprite onLoaded) const { LoadSprite(BannerIconId, std::move(onLoaded)); }

    // Whether to open the area's explanation: once on each device, if the area can be played again.
    bool AutoOpenInfo() const;
    void SetInfoOpened() const;

private:
    static void LoadSprite(const std::string& id, OnSprite onLoaded);
    std::string KEY() const;
};

// A monster as it fights in dungeons.
struct DungeonMonsterMst : MstRow {
    int32_t Id = Int("n_id");
    int32_t MonsterId = Int("n_monster_id");
    int32_t Level = Int("n_level");
    int32_t Attribute = Int("n_attribute");
    int32_t Mana = Int("n_mana");
    bool IsBoss = Flag("n_boss");
    int32_t AttackCount = Int("n_attack_count");
    int32_t AttackId = Int("n_attack_id");
    int32_t AttackTarget = Int("n_attack_target");
    int32_t ActionChange = Int("n_ai_change_type");
    int32_t SkillId = Int("n_skill_id");
    int32_t SkillTarget = Int("n_skill_target");
    float Hp = static_cast<float>(Int("n_hp"));
    float Power = static_cast<float>(Int("n_attack"));
    float Defense = static_cast<float>(Int("n_defense"));
    float Critical = Float("f_critical");
    float Hit = Float("f_hit");
    float Dodge = Float("f_dodge");
};

// What an event gives for points. An id is the area's times 100 plus a number.
struct EventDungeonReward : MstRow {
    int32_t Id = RecordId();
    std::string NameId = Text("s_name_id");
    int32_t Score = Int("n_score");
    PackObj Reward{Int("n_item_type"), Int("n_item_id"), Int("n_item_num")};

    int32_t AreaId() const { return Id / 100; }
    // Whether the present player has taken it.
    bool Taken() const;
    bool Takable() const;
};

// A dungeon on the server's schedule, whichever kind it is.
class IDungeonInfo {
public:
    virtual ~IDungeonInfo() = default;
    virtual bool IsActived() const = 0;
    virtual std::string LeftTimeText() const = 0;
    virtual int32_t AreaId() const = 0;
    virtual Msg::QuestType QuestType() const = 0;
};

class DungeonInfo_Daily : public IDungeonInfo {
public:
    explicit DungeonInfo_Daily(std::shared_ptr<const Msg::DailyDungeon> info) : info(std::move(info)) {}
    bool IsActived() const override;
    std::string LeftTimeText() const override;
    int32_t AreaId() const override;
    Msg::QuestType QuestType() const override;

    const std::shared_ptr<const Msg::DailyDungeon> info;
};

class DungeonInfo_Event : public IDungeonInfo {
public:
    explicit DungeonInfo_Event(std::shared_ptr<const Msg::EventDungeon> info) : info(std::move(info)) {}
    bool IsActived() const override;
    std::string LeftTimeText() const override;
    int32_t AreaId() const override;
    Msg::QuestType QuestType() const override;

    const std::shared_ptr<const Msg::EventDungeon> info;
};

class DungeonMstDataManager : public ThreadSingleton<DungeonMstDataManager> {
public:
    DungeonMstDataManager();
    ~DungeonMstDataManager();

    bool SetupFromMstData();
    void Clear();

    MstList<DungeonAreaMst> DailyDungeonAreaMstList{"daily_dungeon_area"};
    MstList<DungeonAreaMst> EventDungeonAreaMstList{"event_dungeon_area"};
    MstList<DungeonMonsterMst> DailyDungeonMonsterList{"daily_dungeon_monster_setting"};
    MstList<DungeonMonsterMst> EventDungeonMonsterList{"event_dungeon_monster_setting"};
    MstList<EventDungeonReward> EventDungeonRewardList{"event_dungeon_reward"};

    const DungeonAreaMst* GetDungeonAreaMst(int32_t areaId, Msg::QuestType type) const;
    const DungeonMonsterMst* GetMonster(int32_t id, Msg::QuestType type) const;
    // The materials that the quest may drop, shuffled.
    static std::vector<int32_t> GetQuestDropMaterialList(const DungeonQuestMst& quest);
    static std::string GetDungeonDifficultyText(DungeonDifficulty difficulty);

private:
    bool SetupDailyMstData();
    bool SetupEventMstData();

    MstList<DungeonQuestMst> dailyQuests_{"daily_dungeon_stage"};
    MstList<DungeonQuestMst> eventQuests_{"event_dungeon_quest"};
};

}  // namespace game
