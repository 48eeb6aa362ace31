/*
 * Requests the battle's scene from the TransitionManager, handing over ZibuCache::Allocate as a
 * callback rather than calling it here.
 */
#include "game/board/EnterBattle.h"

#include "framework/scene/TransitionManager.h"
#include "game/board/ZibuCache.h"

namespace game {

void EnterBattle(bool isReload) {
    TransitionManager::Instance()->ChangeScene(TransitionManager::ZIBU_SCENE, ZibuCache::Allocate, {}, 0.3f,
                                               isReload, 0);
}

}  // namespace game
