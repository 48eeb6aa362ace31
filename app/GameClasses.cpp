#include "app/GameClasses.h"

#include "boot/BootClasses.h"
#include "framework/FrameworkClasses.h"
#include "masterdata/MasterDataClasses.h"

namespace game {

void AddGameClasses() {
    AddFrameworkClasses();
    AddMasterDataClasses();
    AddBootClasses();
}

}  // namespace game
