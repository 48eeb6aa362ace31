#pragma once

#include <functional>

#include "framework/ParameterManager.h"

namespace game {

// Before a quest: asks whoever has no room for another hero whether he fights all the same, since new heroes
// would be lost. Calls back once: with 0 when he stays, or goes to the shop, which opens on that page.
void CheckCharaStorage(ShopSceneParamer::Display shopPage, std::function<void(int goesOn)> callback);

}  // namespace game
