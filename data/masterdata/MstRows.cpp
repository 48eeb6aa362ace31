/*
 * Looks up this thread's loaded tables by name, and hands the cells of the current record to the
 * row being made.
 */
#include "data/masterdata/MstRows.h"

#include "data/masterdata/MstDataManager.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"

namespace game {

MasterValue MstRow::Reading::Take(const char* column, int number) {
    // While rows ask in the remembered order, no name is looked up. A different request drops the
    // remembered columns from here on.
    if (next == columns.size() || columns[next].name != column || columns[next].number != number) {
        // "n_enemy_{0}" with number 2 becomes "n_enemy_2".
        const std::string name = number < 0 ? column : engine::Format(column, number);
        const MasterColumn* found = record->RefColumnList().GetColumn(name);
        columns.resize(next);
        // A missing column is remembered as -1, so later records don't search for it again.
        columns.push_back({column, number, found ? found->Index : -1});
    }
    return record->GetData(columns[next++].index);
}

const MasterTable* FindMstTable(const char* table) { return MstDataManager::Data().GetTable(table); }

bool HasMstTables(std::initializer_list<const char*> tables) {
    for (const char* table : tables) {
        if (FindMstTable(table)) continue;
        engine::Log::Warning("Fail to load mst table:{0}", table);
        return false;
    }
    return true;
}

}  // namespace game
