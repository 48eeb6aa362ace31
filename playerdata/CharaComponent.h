#pragma once

#include "playerdata/PlayerComponent.h"
#include "playerdata/Records.h"

namespace game {

// The player's characters, equipment and decks.
class CharaComponent : public PlayerComponent {
public:
    CharaDataShadowList CharaDataList;
    EquipDataShadowList EquipDataList;
    DeckShadowList DeckList;
};

}  // namespace game
