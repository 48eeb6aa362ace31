/*
 * Turns the master data of daily and event dungeons into linked areas, quests, waves and monsters,
 * and measures them against the present player's records. Setup empties all lists, then handles
 * one kind after the other: quests take their waves, and areas collect pointers to the finished
 * quests. In the other direction a quest finds its area and monsters through the manager, by id
 * and quest type, so such lookups give null until setup has run. What has been played or shown on
 * this device is kept in the settings instead of the player's records.
 */
#include "data/masterdata/DungeonMstDataManager.h"

#include <algorithm>
#include <cmath>
#include <iterator>
#include <unordered_map>

#include "data/playerdata/EventExtensions.h"
#include "data/playerdata/QuestComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/schema/GameEnum.pb.h"
#include "data/protocol/schema/PlayerData.pb.h"
#include "engine/base/Log.h"
#include "engine/system/Settings.h"
#include "framework/shared/GameHooks.h"
#include "framework/shared/StringExtension.h"
#include "framework/util/ColorExtensions.h"

namespace game {
namespace {

using engine::Settings;

constexpr const char* DailyWaveTable = "special_area_wave_setting";
constexpr const char* EventWaveTable = "event_dungeon_setting";

// Null without a player; the callers then answer with locked or not taken.
const QuestComponent* PlayerQuests() {
    const Player* player = PlayerManager::Player();
    return player ? player->QuestAttr : nullptr;
}

// Reads one kind of dungeon. The order matters: waves before quests, because a quest takes its
// waves while it is read, and quests before areas, because areas keep pointers to them.
bool SetupKind(Msg::QuestType type, MstList<DungeonAreaMst>& areas, MstList<DungeonQuestMst>& quests,
               MstList<DungeonMonsterMst>& monsters, const char* waveTable) {
    // The tables are checked before the first read, as the results of FindMstTable are
    // dereferenced below.
    if (!HasMstTables({areas.Table(), quests.Table(), waveTable, monsters.Table()})) return false;

    // Grouping the waves once spares a search through the whole wave table for each quest.
    std::unordered_map<int32_t, std::vector<NormalQuestWaveMst>> waves;
    for (const DungeonWaveMst& wave : MstRow::ReadAll<DungeonWaveMst>(*FindMstTable(waveTable)))
        waves[wave.QuestId].push_back(wave);
    quests.Read([&](DungeonQuestMst& quest) {
        quest.QuestType = type;
        if (type == Msg::QuestType_EventDungeon) {
            // The quest 12305 gives area 12, difficulty 3 (12305 / 100 = 123, last digit 3) and
            // stage 5.
            quest.AreaId = quest.Id / 1000;
            quest.Difficulty = static_cast<DungeonDifficulty>(quest.Id / 100 % 10);
        } else {
            // Daily ids have no digit for the difficulty: 1205 is area 12, stage 5. Difficulty
            // stays None, so all quests of a daily area share one entry in QuestsMap.
            quest.AreaId = quest.Id / 100;
        }
        // The list is moved out, so it can be handed over just once for an id. A quest without
        // waves gets an empty list.
        quest.WaveList = std::move(waves[quest.Id]);
        // The list of areas is filled only after the quests, so the raw table has to be asked
        // here.
        const bool hasArea = FindMstTable(areas.Table())->GetRecord(quest.AreaId) != nullptr;
        if (!hasArea) engine::Log::Warning("Master data: the dungeon quest {0} has no area", quest.Id);
        return hasArea;
    });
    // The areas point into the list of quests, which must stay unchanged as long as they are used.
    // Quests are added in list order, and GetState relies on the first of each difficulty being
    // the one to begin with.
    areas.Read([&](DungeonAreaMst& area) {
        area.QuestType = type;
        for (const DungeonQuestMst& quest : quests)
            if (quest.AreaId == area.Id) area.AddQuestRef(quest);
        return true;
    });
    monsters.Read();
    return true;
}

}  // namespace

// --- Quests ----------------------------------------------------------------------------------------------

DungeonQuestMst::DungeonQuestMst() {
    // The columns count from 1, so items[0] comes from n_item_type_1 and items[4] from
    // n_item_type_5.
    int number = 0;
    for (PackObj& item : items) {
        ++number;
        item = {IntNo("n_item_type_{0}", number), IntNo("n_item_id_{0}", number),
                IntNo("n_item_num_{0}", number)};
    }

    // Only quests of the story have these, whatever columns the table brings.
    Attribute = TicketItemId = TicketItemNum = StoryId = StoryBeforeId = 0;
    BossStoryIn = BossStoryOut = StageType = 0;
    StarList = {};

    // The first number in the text is the background; "_a" behind it means by day, "_b" by night.
    BgId = 0;
    dayFlag.clear();
    const std::string text = Text("s_stage_bk");
    constexpr const char* digits = "0123456789";
    const size_t begin = text.find_first_of(digits);
    if (begin == text.npos) return;
    // Digits that reach the end of the text give npos, which min turns into the length. "bg12_a"
    // has begin 2 and end 4, so BgId is 12 and dayFlag is "a".
    const size_t end = std::min(text.find_first_not_of(digits, begin), text.size());
    BgId = StringExtension::ToInt(std::string_view(text).substr(begin, end - begin), 0);
    // Starting at the very end of the text is allowed for substr and gives an empty mark, which
    // leaves dayFlag empty.
    const std::string mark = text.substr(end, 2);
    if (mark == "_a" || mark == "_b") dayFlag = mark.substr(1);
}

const DungeonAreaMst* DungeonQuestMst::AreaMst() const {
    return DungeonMstDataManager::Instance()->GetDungeonAreaMst(AreaId, QuestType);
}

// Everything hangs on one number, the id of the quest that is next for the player. With 1203 as
// the last recorded quest next is 1204: that one is open, 1205 is locked, and 1203 is clear, or
// rechallengable in a circling area.
DungeonQuestMst::State DungeonQuestMst::GetState() const {
    const QuestComponent* player = PlayerQuests();
    const DungeonAreaMst* area = AreaMst();
    if (!player || !area) return State::Lock;

    // Without a record the first quest of the same difficulty is next. The quest's own id is the
    // fallback when the area lists none of that difficulty, which makes it open.
    int32_t next = Id;
    if (const auto quests = area->QuestsMap.find(Difficulty); quests != area->QuestsMap.end())
        next = quests->second.front()->Id;
    if (QuestType == Msg::QuestType_EventDungeon) {
        // Progress in events is kept for each difficulty of an area, so one difficulty doesn't
        // open quests of another. Daily dungeons have one record for the area.
        if (const auto record =
                UnlessDeleted(player->GetEventDungeonRecord(AreaId, static_cast<int32_t>(Difficulty))))
            next = record->QuestId + 1;
    } else if (const auto record = UnlessDeleted(player->DailyDungeonRecordList.GetData(AreaId))) {
        next = record->QuestId + 1;
    }
    if (Id == next) return State::Open;
    if (Id > next) return State::Lock;
    return area->Rechallengable() ? State::Rechallengable : State::Clear;
}

// Follows the order of the waves and keeps repeats: a monster in two waves is listed twice. Ids
// without a row are left out.
std::vector<const DungeonMonsterMst*> DungeonQuestMst::GetAllMosters() const {
    std::vector<const DungeonMonsterMst*> monsters;
    for (const NormalQuestWaveMst& wave : WaveList)
        for (const int32_t id : wave.MonsterId)
            if (const auto* monster = DungeonMstDataManager::Instance()->GetMonster(id, QuestType))
                monsters.push_back(monster);
    return monsters;
}

// Rates are in ten-thousandths of the stage's score and add up over the party. A score of 200 with
// rates 1500 and 500 gives 2000 * 200 / 10000 + 200 = 240. Characters that aren't special add
// nothing, and without an area the plain score remains.
int32_t DungeonQuestMst::ScoreOf(const std::vector<int32_t>& charaMstIds) const {
    float rates = 0;
    if (const DungeonAreaMst* area = AreaMst())
        for (const int32_t id : charaMstIds)
            if (const auto* special = SpecialCharacter::Find(area->specialCharacters, id))
                rates += static_cast<float>(special->Rate);
    const auto base = static_cast<float>(StageScore);
    return static_cast<int32_t>(std::lrint(rates * base / 10000 + base));
}

std::string DungeonQuestMst::KEY() const { return engine::Format("StoryFlag:{0}", Id); }

// The settings hold one bit for each story played. A stored 6 means opening (2) and ending (4), so
// those give 0 while the battle's start (8) still gives its id.
int32_t DungeonQuestMst::GetStoryID(StoryFlag flag) const {
    const int32_t story = flag == BattleStart ? BattleStartId : flag == Ending ? EndingId : OpeningId;
    return (Settings::GetInt(KEY()) & flag) == flag ? 0 : story;
}

void DungeonQuestMst::PlayedStory(StoryFlag flag) const {
    // The new bit is added to the old ones; writing the flag alone would make stories played
    // earlier come up again.
    Settings::SetInt(KEY(), Settings::GetInt(KEY()) | flag);
    Settings::Save();
}

// --- Areas -----------------------------------------------------------------------------------------------

const SpecialCharacter* SpecialCharacter::Find(const std::vector<SpecialCharacter>& list,
                                               int32_t charaMstId) {
    // The result points into the given list, so it must not outlive that list or a change to it.
    const auto found = std::ranges::find(list, charaMstId, &SpecialCharacter::Id);
    return found == list.end() ? nullptr : &*found;
}

// Colours depend on a rate's place among all rates, so they are given in a second pass, after the
// ranking is complete.
DungeonAreaMst::DungeonAreaMst() {
    for (int i = 1; i <= SPRCIAL_CHARACTER_MAX; ++i) {
        const SpecialCharacter character{
            IntNo("n_sp_char_id_{0}", i), IntNo("n_sp_char_rate_{0}", i), IntNo("n_sp_char_buff_{0}", i), {}};
        // An empty slot is skipped and doesn't end the loop, so later slots still count.
        if (character.Id == 0) continue;
        specialCharacters.push_back(character);
        rateRank.push_back(character.Rate);
    }
    std::ranges::sort(rateRank, std::greater());
    // std::unique drops only equal neighbours and therefore needs the sort before it. Rates 500,
    // 300 and 500 leave 500 and 300, and both characters with 500 share the first rank.
    rateRank.erase(std::unique(rateRank.begin(), rateRank.end()), rateRank.end());
    for (SpecialCharacter& character : specialCharacters) character.rateColor = GetRateColor(character);
}

// The three colours go to the three highest different rates; from the fourth on the default colour
// is used.
engine::Color DungeonAreaMst::GetRateColor(const SpecialCharacter& character) const {
    constexpr const char* colors[] = {"#33f5c1", "#efa252", "#edff68"};
    const auto rank = std::ranges::find(rateRank, character.Rate) - rateRank.begin();
    return rank < std::ssize(colors) ? ColorExtensions::ToColorFromHtmlString(colors[rank]) : engine::Color();
}

bool DungeonAreaMst::IsSpecialCharacter(int32_t charaMstId) const {
    return SpecialCharacter::Find(specialCharacters, charaMstId);
}

void DungeonAreaMst::LoadSprite(const std::string& id, OnSprite onLoaded) {
    if (!onLoaded) return;
    // An empty id is answered with no picture before this returns, so the callback must be ready
    // to run during the call.
    if (id.empty()) return onLoaded(nullptr);
    GameHooks::Get().LoadSprite("Asset/CirclingDungeon/" + id, std::move(onLoaded));
}

std::string DungeonAreaMst::KEY() const { return engine::Format("DungeonInfo:{0}", Id); }

// Stays true for a circling area until SetInfoOpened stores the 1, so whoever shows the
// explanation has to call that too.
bool DungeonAreaMst::AutoOpenInfo() const { return Rechallengable() && Settings::GetInt(KEY()) == 0; }

void DungeonAreaMst::SetInfoOpened() const {
    Settings::SetInt(KEY(), 1);
    Settings::Save();
}

// --- Rewards for points ----------------------------------------------------------------------------------

bool EventDungeonReward::Taken() const {
    const QuestComponent* player = PlayerQuests();
    return player && player->IsEventDungeonRewardTaken(Id);
}

// Reaching the score exactly is enough. A player without a record of the area counts as having 0
// points.
bool EventDungeonReward::Takable() const {
    const QuestComponent* player = PlayerQuests();
    if (!player || Taken()) return false;
    const auto area = UnlessDeleted(player->EventDungeonAreaRecordList.GetData(AreaId()));
    return (area ? area->Point : 0) >= Score;
}

// --- The schedule ----------------------------------------------------------------------------------------

bool DungeonInfo_Daily::IsActived() const { return DailyDungeonInfoExtensions::IsActived(*info); }
std::string DungeonInfo_Daily::LeftTimeText() const {
    return DailyDungeonInfoExtensions::LeftTimeText(*info);
}
int32_t DungeonInfo_Daily::AreaId() const { return info->area_id(); }
// Fixed by the class; together with AreaId it is what GetDungeonAreaMst needs to pick the right
// list.
Msg::QuestType DungeonInfo_Daily::QuestType() const { return Msg::QuestType_DailyDungeon; }

bool DungeonInfo_Event::IsActived() const { return EventDungeonInfoExtensions::IsActived(*info); }
std::string DungeonInfo_Event::LeftTimeText() const {
    return EventDungeonInfoExtensions::LeftTimeText(*info);
}
int32_t DungeonInfo_Event::AreaId() const { return info->area_id(); }
Msg::QuestType DungeonInfo_Event::QuestType() const { return Msg::QuestType_EventDungeon; }

// --- The tables ------------------------------------------------------------------------------------------

DungeonMstDataManager::DungeonMstDataManager() = default;
DungeonMstDataManager::~DungeonMstDataManager() = default;

// Areas hold pointers to quests, so both are emptied together.
void DungeonMstDataManager::Clear() {
    ClearMstTables(DailyDungeonAreaMstList, EventDungeonAreaMstList, DailyDungeonMonsterList,
                   EventDungeonMonsterList, EventDungeonRewardList, dailyQuests_, eventQuests_);
}

bool DungeonMstDataManager::SetupFromMstData() {
    Clear();
    // Events are read only when the daily tables succeeded. After a failure, lists already read
    // keep their rows until the next Clear.
    return SetupDailyMstData() && SetupEventMstData();
}

bool DungeonMstDataManager::SetupDailyMstData() {
    return SetupKind(Msg::QuestType_DailyDungeon, DailyDungeonAreaMstList, dailyQuests_,
                     DailyDungeonMonsterList, DailyWaveTable);
}

bool DungeonMstDataManager::SetupEventMstData() {
    // The rewards' table is checked first, so that its absence is noticed before any event list is
    // filled.
    return HasMstTables({EventDungeonRewardList.Table()}) &&
           SetupKind(Msg::QuestType_EventDungeon, EventDungeonAreaMstList, eventQuests_,
                     EventDungeonMonsterList, EventWaveTable) &&
           ReadMstTables(EventDungeonRewardList);
}

// The id alone isn't enough, as each kind has its own list. Other quest types have no dungeon area
// and give null.
const DungeonAreaMst* DungeonMstDataManager::GetDungeonAreaMst(int32_t areaId, Msg::QuestType type) const {
    if (type == Msg::QuestType_DailyDungeon) return DailyDungeonAreaMstList.Find(areaId);
    if (type == Msg::QuestType_EventDungeon) return EventDungeonAreaMstList.Find(areaId);
    return nullptr;
}

const DungeonMonsterMst* DungeonMstDataManager::GetMonster(int32_t id, Msg::QuestType type) const {
    if (type == Msg::QuestType_DailyDungeon) return DailyDungeonMonsterList.Find(id);
    if (type == Msg::QuestType_EventDungeon) return EventDungeonMonsterList.Find(id);
    return nullptr;
}

std::vector<int32_t> DungeonMstDataManager::GetQuestDropMaterialList(const DungeonQuestMst& quest) {
    if (quest.QuestType == Msg::QuestType_DailyDungeon)
        return QuestMstDataManager::GetDropMaterials("daily_dungeon_reward_drop_material", quest.Id);
    if (quest.QuestType == Msg::QuestType_EventDungeon)
        return QuestMstDataManager::GetDropMaterials("edungeon_reward_drop_material", quest.Id);
    return {};
}

std::string DungeonMstDataManager::GetDungeonDifficultyText(DungeonDifficulty difficulty) {
    const auto value = static_cast<int32_t>(difficulty);
    // The values 1 to 5 lead to map_text_26 to map_text_30; None is -1 and gives an empty text.
    if (value < 1 || value > 5) return {};
    return Localize(engine::Format("map_text_{0}", 25 + value));
}

}  // namespace game
