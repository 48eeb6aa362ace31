#pragma once

#include "data/protocol/schema/GameEnum.pb.h"

namespace game {

// In what the kinds of buildings differ on the screen: a row for each. How they work stands in the master
// data, what their dialogs say in BuildingTexts, and what their tasks need in TaskKind. Some text ids begin
// with a blank.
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
    Icon balloon{};                 // over it, when there is something to take

    Action action = Action::None;
    const char *actionSign = nullptr, *actionText = nullptr;  // a picture of the menu, and its words
    float menuBelow = -1.12f;                                 // from the building's place, in world units

    const char* nothingYet = nullptr;  // the player's stores for its product are full
    Words finished{};                  // its task has ended
    Words nothingToSkip{"Factory_text_16", "", "Factory_text_35"};
    // The achievement with a lesson about this building. The lesson is skipped once the player has built it.
    Msg::AchievementType teaches = Msg::AchievementType_Unknown;

    bool HasTasks() const { return action == Action::Tasks; }
    // Whether it gathers something by itself, for the player to collect.
    bool Gathers() const { return action == Action::Collect || action == Action::Raid; }

    static const BuildingKind& Of(Msg::BuildingType type);
};

}  // namespace game
