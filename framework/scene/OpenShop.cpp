/*
 * Stores the wanted page in the shared parameters first, then asks for the shop scene.
 */
#include "framework/scene/OpenShop.h"

#include "framework/scene/TransitionManager.h"

namespace game {

void OpenShop(ShopSceneParamer::Display page) {
    ParameterManager::Instance()->EnterShopSceneParameter.StartDisplay = page;
    TransitionManager::Instance()->LoadShopScene();
}

}  // namespace game
