#include "game/board/ZibuCache.h"

#include "framework/TransitionManager.h"

namespace game {

void EnterBattle(bool isReload) {
    TransitionManager::Instance()->ChangeScene(TransitionManager::ZIBU_SCENE, ZibuCache::Allocate, {}, 0.3f,
                                               isReload, 0);
}

void ZibuCache::Allocate() {
    Free();
    ActiveSpecialList.reserve(BoardCells);
    CreatingSpecialList.reserve(BoardCells);
}

void ZibuCache::Free() {
    ActiveSpecialList = {};
    CreatingSpecialList = {};
}

}  // namespace game
