#pragma once

#include "data/protocol/schema/GameEnum.pb.h"

namespace game {

// How each type of building looks in the town, and what its menu offers: a table with a row for each type.
// Levels and prices are in the master data, the texts of the dialogs in BuildingTexts, and the differences
// between tasks in TaskKind. Some text ids begin with a blank.
struct BuildingKind {
    // What the first button of its menu does.
    enum class Action { None, Collect, Tasks, Raid, Research };
    struct Icon {
        const char* name = nullptr;  // in AtlasUI/common
        float size = 0;
    };
    struct Words {
        const char *title = "", *close = "", *message = "";
    };

    // The sky port, the arena and the academy stay on a place of their own, and their pictures change by
    // themselves.
    bool isLandmark = false;
    const char* art = nullptr;      // folder and name of its pictures in the town
    const char* choice = nullptr;   // picture where it is offered
    const char* product = nullptr;  // picture of what it makes
    Icon balloon{};                 // over the building, when there is something to collect

    Action action = Action::None;
    // The first button's picture, by the name of an object in the menu, and its text.
    const char *actionSign = nullptr, *actionText = nullptr;
    float menuBelow = -1.12f;  // where the menu is, from the building's place, in world units

    const char* storesFull = nullptr;  // the message when the player's stores have no room for its product
    Words finished{};                  // of the dialog with the results of a task
    Words nothingToSkip{"Factory_text_16", "", "Factory_text_35"};
    // The achievement with a lesson about this building. The lesson is skipped once the player has built it.
    Msg::AchievementType teaches = Msg::AchievementType_Unknown;

    bool HasTasks() const { return action == Action::Tasks; }
    // Whether it gathers something by itself, for the player to collect.
    bool Gathers() const { return action == Action::Collect || action == Action::Raid; }

    static const BuildingKind& Of(Msg::BuildingType type);
};

}  // namespace game
