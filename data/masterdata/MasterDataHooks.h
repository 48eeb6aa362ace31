#pragma once

namespace game {

// Sets the functions through which the framework uses the master data.
void InstallMasterDataHooks();

}  // namespace game
