/*
 * Registers the master data manager under its name with the engine's classes.
 */
#include "masterdata/MasterDataClasses.h"

#include "engine/Classes.h"
#include "masterdata/MstDataManager.h"

using engine::Classes;

namespace game {

void AddMasterDataClasses() { Classes::Add<MstDataManager>("MstDataManager"); }

}  // namespace game
