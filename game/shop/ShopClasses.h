#pragma once

namespace game {

void AddShopClasses();
// Puts the shop's offers on the home screen.
void InstallShop();

}  // namespace game
