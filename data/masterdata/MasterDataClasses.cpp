/*
 * Registers MstDataManager in the engine's class registry under the name "MstDataManager".
 */
#include "data/masterdata/MasterDataClasses.h"

#include "data/masterdata/MstDataManager.h"
#include "engine/objects/Classes.h"

using engine::Classes;

namespace game {

void AddMasterDataClasses() { Classes::Add<MstDataManager>("MstDataManager"); }

}  // namespace game
