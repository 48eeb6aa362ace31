/*
 * Holds one row of pictures, texts and menu settings per building type, and the single lookup that
 * turns a type into its row. The row's position is the numeric value of the enum, so no row names
 * its own type. A row lists only what differs from the defaults in the struct; BuildingManager
 * then reads it to choose the menu's first action, the menu's height and the message for full
 * stores.
 */
#include "game/town/BuildingKind.h"

#include <array>

namespace game {

// Callers need no check of their own: a value outside the table gets the blank row 0, which has no
// pictures and the action None. The reference stays valid, since the table is static.
const BuildingKind& BuildingKind::Of(Msg::BuildingType type) {
    using enum Action;
    // Rows must stay in the order of the enum, and a new type goes where its number puts it. Rows
    // left out at the end silently get the defaults, while a surplus row doesn't compile.
    static constexpr std::array<BuildingKind, Msg::BuildingType_ARRAYSIZE> Table{{
        {},
        // The sky port
        {.isLandmark = true, .menuBelow = -1.23f},
        {.art = "RiceField",
         .choice = "Ricefield001",
         .product = "icon_rice",
         .balloon = {"icon_rice_s", 24},
         .action = Collect,
         .actionSign = "rice",
         .actionText = "RiceField_text_03",
         .storesFull = "RiceField_text_05"},
        {.art = "Mine",
         .choice = "Mine001",
         .product = "icon_iron",
         .balloon = {"icon_iron_s", 26},
         .action = Collect,
         .actionSign = "iron",
         .actionText = "RiceField_text_03",
         .storesFull = "Mine_text_05"},
        {.art = "Silo", .choice = "Silo001"},
        {.art = "IronStorage", .choice = "IronStorage001"},
        {.art = "Barracks", .choice = "Barrack001", .product = "BuildingItem_13"},
        {.art = "ElixirStorage", .choice = "ElixirStorage001"},
        // The camp
        {.art = "HuntersCamp",
         .choice = "HuntersCamp001",
         .product = "BuildingItem_10",
         .balloon = {"icon_heroes_s", 26},
         .action = Tasks,
         .actionSign = "train",
         .actionText = " HuntersCamp_text_09",
         .finished = {" HuntersCamp_text_12", " HuntersCamp_text_57", " HuntersCamp_text_56"},
         .nothingToSkip = {" HuntersCamp_text_13", "", " HuntersCamp_text_58"},
         .teaches = Msg::AchievementType_CampLevelUpTo},
        // The arena
        {.isLandmark = true,
         .choice = "arena_1",
         .balloon = {"icon_eric_s", 28},
         .action = Raid,
         .actionSign = "fight",
         .actionText = "Arena_text_10",
         .menuBelow = -1.28f,
         .storesFull = "Arena_text_30"},
        {.art = "Forge",
         .choice = "Forge001",
         .product = "BuildingItem_12",
         .balloon = {"icon_builed_kajiya", 22},
         .action = Tasks,
         .actionSign = "craft",
         .actionText = " Forge_text_04",
         .finished = {" Forge_text_15", " Forge_text_52", " Forge_text_51"},
         .nothingToSkip = {" Forge_text_15", "", " Forge_text_53"}},
        // The workshop; its balloon shows what was made
        {.art = "Factory",
         .choice = "Factory001",
         .action = Tasks,
         .actionSign = "craft",
         .actionText = "Factory_text_04",
         .finished = {"Factory_text_14", "Factory_text_18", "Factory_text_17"}},
        // The academy
        {.isLandmark = true,
         .choice = "academy_1_1",
         .balloon = {"icon_ builed_research", 22},
         .action = Research,
         .actionSign = "research",
         .actionText = "Academy_text_01",
         .menuBelow = -1.73f,
         .finished = {"Academy_text_05", "Academy_text_24", "Academy_text_06"},
         .nothingToSkip = {"Academy_text_27", "", "Academy_text_35"},
         .teaches = Msg::AchievementType_AcademyLevelUpTo},
    }};
    // The test for negative values must come before the cast, which would turn -1 into a huge
    // index.
    return Table[type >= 0 && type < std::ssize(Table) ? static_cast<size_t>(type) : 0];
}

}  // namespace game
