#pragma once

namespace game {

void AddRewardClasses();

// Lets the parts below show rewards and follow links.
void InstallRewards();

}  // namespace game
