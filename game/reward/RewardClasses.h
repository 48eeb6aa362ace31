#pragma once

namespace game {

void AddRewardClasses();

// Fills in the functions through which lower parts show rewards and follow links.
void InstallRewards();

}  // namespace game
