#pragma once

namespace Msg {
class QuestDrop;
}

namespace game {

class PuzzleParameter;

// Fills in what a battle is started with. The parameter is a fresh one.
struct PuzzleParameterEx {
    // How many resources and boxes drop.
    static void SetDrop(PuzzleParameter& parameter, const Msg::QuestDrop& drop);
    // The guest whom the player has chosen, if there is one.
    static void SetGuest(PuzzleParameter& parameter);
};

}  // namespace game
