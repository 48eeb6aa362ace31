#pragma once

#include "framework/shared/ParameterManager.h"

namespace game {

// Opens the shop on top of the present scene, at one of its pages. If the shop is open already, it turns to
// that page.
void OpenShop(ShopSceneParamer::Display page);

}  // namespace game
