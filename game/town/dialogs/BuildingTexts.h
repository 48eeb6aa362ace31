#pragma once

#include "data/protocol/schema/GameEnum.pb.h"

namespace game {

// What the dialogs say about a kind of building, as text ids. Some ids begin with a blank.
struct BuildingTexts {
    const char* UpgradeTime = nullptr;    // with {0} for the time; null for types without upgrades
    const char* Title = "BUD_OPE_LEVEL";  // with {0} for the level
    const char* Storage = "BUD_STORAGE_CAPACITY";
    const char* Production = "BUD_PRODUCTION_PER_HOUR";
    // What the next level brings, for buildings that neither store nor make resources.
    const char* Description = nullptr;

    static const BuildingTexts& Of(Msg::BuildingType type);

    // Stores hold something and make nothing.
    static bool IsStore(Msg::BuildingType type) { return type >= Msg::Silo && type <= Msg::ElixirStorage; }
};

}  // namespace game
