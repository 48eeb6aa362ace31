#pragma once

namespace game {

void AddRewardClasses();

// Lets the rooms below show rewards and follow links.
void InstallRewards();

}  // namespace game
