/*
 * Stores the wanted page first, since the shop scene is loaded with that parameter.
 */
#include "framework/OpenShop.h"

#include "framework/TransitionManager.h"

namespace game {

void OpenShop(ShopSceneParamer::Display page) {
    ParameterManager::Instance()->EnterShopSceneParameter.StartDisplay = page;
    TransitionManager::Instance()->LoadShopScene();
}

}  // namespace game
