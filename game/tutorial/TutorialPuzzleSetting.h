#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "framework/shared/PieceSpecial.h"
#include "framework/shared/ZibuAttribute.h"

namespace game {

// One page of a talk in the tutorial, and the place at which the finger points.
struct TalkAction {
    // In a battle: what the player has to tap.
    enum Tap : int32_t { Skip = 0, Rule = 1, Item = 2, Fever = 3, Skill = 4 };

    std::string Content;  // a text id; empty: no box
    int32_t Act = Skip;
    float MaskX = 0, MaskY = 0;  // the size of the hole in the mask
    int32_t MaskType = 0;        // -1 none, 1 over everything, else with a hole at the finger
    bool FingerSprite = false;   // true: a finger, false: an arrow
    float Rotation = 0;          // of either, in degrees
    float TapX = 0, TapY = 0;    // the area that takes the tap
    int32_t DialogType = 0;      // a dialog of the town that opens below the page
};

// A piece that the script puts on the board.
struct TutorialPieceDrop {
    ZibuAttribute Attribute = ZibuAttribute::None;
    PieceSpecial Special = PieceSpecial::Single;

    bool operator==(const TutorialPieceDrop&) const = default;
};

// The script of a tutorial's battle: the pieces on the board, the pieces that fall, the paths that are
// allowed, and the talks.
struct TutorialPuzzleSetting {
    struct Command {
        std::string Timing;  // of TutorialManager: ON_MOVE …
        std::vector<TalkAction> Message;
        float Position = 0;    // the height of the speaker's box
        bool IsClose = false;  // the step waits for the player's link after the last page
    };
    struct DropData {
        int32_t Column = 0;
        std::vector<int32_t> Drop;  // codes of pieces, as they fall
    };
    struct TurnAction {
        std::vector<Command> CommandSet;
        std::vector<int32_t> LinkTarget;  // cells in the order of the only path allowed; empty: any
        std::vector<DropData> DropSet;
    };

    int32_t Chara1 = 0;  // the speaker stands on the left below 1, else on the right
    int32_t Chara2 = 0;
    int32_t AreaId = 0, QuestId = 0, WaveId = 0;
    std::vector<int32_t> Charas;   // the party, by master id, when any of them is above 0
    std::vector<int32_t> EnemyAp;  // turns until each enemy attacks; below 0: drawn
    bool AllowSkill = false;       // gauges may charge
    std::vector<TurnAction> Turns;
    std::vector<int32_t> Layout;  // codes of pieces, the top row first
    bool ShowItem = false;        // the battle items and the fever button
    Command EndWave;

    // Values that are missing in the file keep their defaults. Throws std::exception when the text isn't such
    // a script.
    static TutorialPuzzleSetting Parse(std::string_view json);
};

}  // namespace game
