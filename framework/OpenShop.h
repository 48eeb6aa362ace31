#pragma once

#include "framework/ParameterManager.h"

namespace game {

// Opens the shop on top of the present scene, at one of its pages. One that is open turns to that page.
void OpenShop(ShopSceneParamer::Display page);

}  // namespace game
