#pragma once

#include "data/protocol/schema/GameEnum.pb.h"

namespace game {

// What the dialogs say about a kind of building, as text ids. Some ids begin with a blank.
struct BuildingTexts {
    const char* UpgradeTime = nullptr;    // with {0} for the time; none for what can't be upgraded
    const char* Title = "BUD_OPE_LEVEL";  // with {0} for the level
    const char* Storage = "BUD_STORAGE_CAPACITY";
    const char* Production = "BUD_PRODUCTION_PER_HOUR";
    const char* Description =
        nullptr;  // what the next level brings, for buildings without numbers of their own

    static const BuildingTexts& Of(Msg::BuildingType type);

    // Stores hold something and make nothing.
    static bool IsStore(Msg::BuildingType type) { return type >= Msg::Silo && type <= Msg::ElixirStorage; }
};

}  // namespace game
