#pragma once

#include "engine/graphics/Text.h"
#include "engine/objects/Fields.h"

namespace game {

// What the player has done so far, in numbers.
class ProfileStatistics : public engine::Component {
public:
    void Refresh();

private:
    using Label = engine::Field<engine::Text>;
    // What the player has collected and made in the town
    Label _base1{this, "_base1"}, _base2{this, "_base2"}, _base3{this, "_base3"}, _base4{this, "_base4"},
        _base5{this, "_base5"}, _base6{this, "_base6"};
    // The arena, the quests, the titans
    Label _pvp1{this, "_pvp1"}, _pvp2{this, "_pvp2"}, _pvp3{this, "_pvp3"}, _pvp4{this, "_pvp4"},
        _pvp5{this, "_pvp5"};
    Label _pve1{this, "_pve1"}, _pve2{this, "_pve2"}, _pve3{this, "_pve3"}, _pve4{this, "_pve4"},
        _pve5{this, "_pve5"};
    Label _titan1{this, "_titan1"}, _titan2{this, "_titan2"}, _titan3{this, "_titan3"},
        _titan4{this, "_titan4"};
};

}  // namespace game
