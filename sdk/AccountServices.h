#pragma once

namespace game {

void AddSdkClasses();

// Signs the player in through the maker's SDK, and tells the game what it wants to know of the account.
// Nothing changes where there is no Android side.
void InstallAccountServices();

}  // namespace game
