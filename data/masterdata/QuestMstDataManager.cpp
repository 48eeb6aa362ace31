/*
 * Loads quests, areas, monsters and titans, links them together, and looks up what a quest holds
 * or may drop. Setup works from the inside out: waves are grouped by quest and moved into the
 * quests, then pointers to the finished quests are grouped by area and handed to the areas. The
 * areas therefore depend on quests_ staying in place, and both are cleared together. Drop
 * materials are not kept in rows but read from their table at each call.
 */
#include "data/masterdata/QuestMstDataManager.h"

#include <algorithm>
#include <unordered_map>

#include "engine/base/FromText.h"
#include "engine/base/Random.h"
#include "framework/shared/StringExtension.h"

namespace game {
namespace {

constexpr const char* WaveTable = "normal_area_wave_setting";
constexpr const char* DropTable = "reward_drop_material";

// The numbers of the texts for stars, by condition; for parameters below 0, of 0, of 1, and above.
constexpr std::array<std::array<int, 4>, 20> StarTexts{{
    {},
    {2, 2, 1, 1},
    {4, 4, 3, 3},
    {6, 6, 5, 5},
    {8, 8, 7, 7},
    {9, 9, 9, 9},
    {10, 10, 10, 10},
    {11, 11, 11, 11},
    {12, 12, 12, 12},
    {13, 13, 13, 13},
    {15, 15, 14, 14},
    {16, 16, 16, 16},
    {24, 23, 24, 22},
    {25, 25, 25, 25},
    {17, 17, 17, 17},
    {18, 18, 18, 18},
    {19, 19, 19, 19},
    {20, 20, 20, 20},
    {21, 21, 21, 21},
    {28, 27, 28, 26},
}};

}  // namespace

std::string NormalQuestStarMst::GetDescription() const {
    // Condition 0 has an empty row in StarTexts, so it gets no text, like a number beyond the
    // table.
    if (StarID < 1 || StarID >= static_cast<int32_t>(StarTexts.size())) return {};
    // Clamping to -1 to 2 and adding 1 gives the column. Condition 12 with parameter 5 takes
    // column 3, which is text 22; with parameter 0 it takes column 1, text 23.
    const int text =
        StarTexts[static_cast<size_t>(StarID)][static_cast<size_t>(std::clamp(StarParameter, -1, 2) + 1)];
    const char* prefix = text >= 17 && text <= 21 ? "Star_info?" : "Star_info_";
    return Localize(prefix + std::to_string(text), StarParameter);
}

// The fields with initializers in the class are set before this body runs, so AreaId can already
// serve as the fallback for the background.
NormalQuestMst::NormalQuestMst() {
    Attribute = StringExtension::ToInt(Text("s_attribute"), 0);
    // "12_a" is background 12 by day. Each part may be missing.
    const std::string text = Text("s_stage_bk");
    std::string_view rest = text;
    // If the text is empty or all digits, the search returns npos; min turns that into the length,
    // which remove_prefix needs.
    const size_t digits = std::min(rest.find_first_not_of("0123456789"), rest.size());
    BgId = StringExtension::ToInt(rest.substr(0, digits), AreaId);
    rest.remove_prefix(digits);
    if (rest.starts_with('_')) rest.remove_prefix(1);
    // Keeps only the leading characters out of "a", "/" and "b", so "12_a2" still yields "a".
    dayFlag = rest.substr(0, rest.find_first_not_of("a/b"));
}

bool NormalQuestMst::IsDay() const {
    if (dayFlag == "a") return true;
    if (dayFlag == "b") return false;
    return engine::Random::Value() > 0.5f;
}

NormalAreaMst::NormalAreaMst() {
    // Columns without a material are skipped, so a position in the list need not match the
    // column's number.
    for (const int32_t material : Ints<DropItemTextNumMax>("n_drop_item_id{0}"))
        if (material > 0) DropMaterialMstIdList.push_back(material);
}

const NormalQuestMst* NormalAreaMst::GetQuestMst(int32_t questId) const {
    const auto found = std::ranges::find(QuestList, questId, &NormalQuestMst::Id);
    return found != QuestList.end() ? *found : nullptr;
}

QuestMstDataManager::QuestMstDataManager() = default;
QuestMstDataManager::~QuestMstDataManager() = default;

void QuestMstDataManager::Clear() {
    ClearMstTables(NormalAreaMstList, NormalQuestMonsterList, EnemyAttackSettingList, TitanDataList, quests_);
}

bool QuestMstDataManager::SetupFromMstData() {
    // WaveTable and the quests' table are dereferenced below. DropTable is only needed later, by
    // GetQuestDropMaterialList, but its absence fails the setup here already.
    if (!HasMstTables({NormalAreaMstList.Table(), quests_.Table(), WaveTable, DropTable})) return false;
    if (!ReadMstTables(NormalQuestMonsterList, EnemyAttackSettingList, TitanDataList)) return false;

    // Grouping the waves once spares a search through all of them for each quest; within a quest
    // they keep the table's order.
    std::unordered_map<int32_t, std::vector<NormalQuestWaveMst>> waves;
    for (NormalQuestWaveMst& wave : MstRow::ReadAll<NormalQuestWaveMst>(*FindMstTable(WaveTable)))
        waves[wave.QuestId].push_back(wave);
    quests_.Read([&](NormalQuestMst& quest) {
        // Indexing the map creates an empty list for a quest without waves, so no check is needed.
        quest.WaveList = std::move(waves[quest.Id]);
        return true;
    });

    // Takes addresses of rows in quests_, so this must come after that list is completely read.
    // Reading the quests again means reading the areas again too.
    std::unordered_map<int32_t, std::vector<const NormalQuestMst*>> byArea;
    for (const NormalQuestMst& quest : quests_) byArea[quest.AreaId].push_back(&quest);
    NormalAreaMstList.Read([&](NormalAreaMst& area) {
        area.QuestList = std::move(byArea[area.Id]);
        return true;
    });

    const MasterTable& quests = *FindMstTable(quests_.Table());
    FirstQuestId = quests.GetIntAttributeValue("n_season1_first_quest_id", 101);
    LastQuestId = NormalModeLastQuestId = quests.GetIntAttributeValue("n_season1_last_quest_id", 1515);
    // Dividing by 100 drops the quest's number within its area: 1515 becomes area 15.
    FirstAreaId = FirstQuestId / 100;
    LastAreaId = NormalModeLastAreaId = LastQuestId / 100;
    const MasterTable& titans = *FindMstTable(TitanDataList.Table());
    GigantConst = {titans.GetIntAttributeValue("n_titan_active_time"),
                   titans.GetIntAttributeValue("n_titan_respawn_time")};
    return true;
}

const NormalQuestMst* QuestMstDataManager::GetNormalQuestMst(int32_t areaId, int32_t questId) const {
    const NormalQuestMst* quest = quests_.Find(questId);
    // A quest is only given out under its own area, and only if that area has a row.
    return quest && quest->AreaId == areaId && GetNormalAreaMst(areaId) ? quest : nullptr;
}

std::vector<const NormalQuestMonsterMst*> QuestMstDataManager::GetAllMostersInQuest(int32_t areaId,
                                                                                    int32_t questId) const {
    std::vector<const NormalQuestMonsterMst*> monsters;
    const NormalQuestMst* quest = GetNormalQuestMst(areaId, questId);
    if (!quest) return monsters;
    // Ids without a row are left out, so the result can be shorter than the waves' places.
    for (const NormalQuestWaveMst& wave : quest->WaveList)
        for (const int32_t id : wave.MonsterId)
            if (const NormalQuestMonsterMst* monster = GetNormalMonster(id)) monsters.push_back(monster);
    return monsters;
}

std::vector<int32_t> QuestMstDataManager::GetQuestDropMaterialList(int32_t questId) const {
    return GetDropMaterials(DropTable, questId);
}

std::vector<int32_t> QuestMstDataManager::GetDropMaterials(const char* table, int32_t questId) {
    std::vector<int32_t> materials;
    // A missing table or a quest without a row gives an empty list, not an error.
    const MasterTable* drops = FindMstTable(table);
    const MasterRecord* record = drops ? drops->GetRecord(questId) : nullptr;
    if (!record) return materials;
    // The material's id comes from the column's name, and the cell only says whether it drops:
    // "n_m_12" with 1 or more adds 12. The length check ensures that something follows the four
    // characters, and columns whose rest is not a number are passed over.
    for (const MasterColumn& column : drops->ColumnList().AllColumns()) {
        constexpr size_t prefix = 4;
        int32_t material = 0;
        if (column.Index > 0 && column.Name.size() > prefix &&
            record->GetData(column.Index).As<int32_t>().value_or(0) >= 1 &&
            engine::FromText(std::string_view(column.Name).substr(prefix), material))
            materials.push_back(material);
    }
    // Not an even shuffle: the last material never keeps its place, so a list of two is always reversed.
    const auto count = static_cast<int>(materials.size());
    // With two materials Range(0, 1) can only give 0: the first step swaps the first with itself,
    // the second exchanges both. A single material is skipped, as the range would be empty.
    if (count >= 2)
        for (int i = 0; i < count; ++i)
            std::swap(materials[static_cast<size_t>(i)],
                      materials[static_cast<size_t>(engine::Random::Range(0, count - 1))]);
    return materials;
}

}  // namespace game
