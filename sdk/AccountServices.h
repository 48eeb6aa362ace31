#pragma once

namespace game {

void AddSdkClasses();

// From now on the game signs the player in through the maker's SDK (AccountLogin), and gets the account's
// data from there (SdkInfo). Does nothing if no AndroidRuntime is set.
void InstallAccountServices();

}  // namespace game
