/*
 * Looks up the text ids for a building type in a constant table whose row numbers are the numeric
 * values of the enum.
 */
#include "game/town/dialogs/BuildingTexts.h"

#include <array>

namespace game {

const BuildingTexts& BuildingTexts::Of(Msg::BuildingType type) {
    // These repeat the struct's defaults, because a row is filled by position and can't reach
    // Description without naming the fields before it.
    static constexpr const char *Stored = "BUD_STORAGE_CAPACITY", *Made = "BUD_PRODUCTION_PER_HOUR";
    // Rows must keep the enum's order. Fields left out keep their defaults, as Production does in
    // the three-entry rows.
    static constexpr std::array<BuildingTexts, Msg::BuildingType_ARRAYSIZE> Table{{
        {},
        {"SkyPort_text_05", "SkyPort_text_08", Stored, Made, "BUD_UPGRADE_ARSENAL"},
        {"RiceField_text_09", "RiceField_text_12", "RiceField_text_07", "RiceField_text_08"},
        {"Mine_text_09", "Mine_text_12", "Mine_text_07", "Mine_text_08"},
        {" Silo_text_06", " Silo_text_09", " Silo_text_05"},
        {"IronStorage_text_06", "IronStorage_text_09", "IronStorage_text_05"},
        {"Barrack_text_06", "Barrack_text_09", "Barrack_text_05"},
        {"ElixirStorage_text_06", "ElixirStorage_text_09", "ElixirStorage_text_05"},
        {" HuntersCamp_text_16", " HuntersCamp_text_19", Stored, Made, "BUD_UPGRADE_CAMP"},
        {"Arena_text_22", "Arena_text_25", "Arena_text_20", "Arena_text_21"},
        {" Forge_text_33", " Forge_text_36", Stored, Made, "BUD_UPGRADE_FORGE"},
        {"Factory_text_21", "Factory_text_24", Stored, Made, "BUD_UPGRADE_FACTORY"},
        {"Academy_text_10", "Academy_text_13", Stored, Made, "BUD_UPGRADE_ACADEMY"},
    }};
    // A value outside the table gets row 0, which holds only defaults.
    return Table[type >= 0 && type < std::ssize(Table) ? static_cast<size_t>(type) : 0];
}

}  // namespace game
