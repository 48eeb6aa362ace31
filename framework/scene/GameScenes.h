#pragma once

#include <array>
#include <string_view>

#include "framework/scene/TransitionManager.h"

namespace game {

// The scenes that players get to. They need the global scene beside them, and most of them a player.
inline constexpr std::array<std::string_view, 20> GameScenes{
    TransitionManager::BOOT_SCENE,        TransitionManager::TITLE_SCENE,
    TransitionManager::ZIBU_SCENE,        TransitionManager::BUILDING_SCENE,
    TransitionManager::QUEST_SCENE,       TransitionManager::CHARA_SCENE,
    TransitionManager::ITEM_SCENE,        TransitionManager::GACHA_SCENE,
    TransitionManager::SOCIAL_SCENE,      TransitionManager::STORY_SCENE,
    TransitionManager::ACHIEVEMENT_SCENE, TransitionManager::SHOP_SCENE,
    TransitionManager::MAILBOX_SCENE,     TransitionManager::PVP_SCENE,
    TransitionManager::TITAN_SCENE,       TransitionManager::EVENT_DUNGEON_SCENE,
    TransitionManager::ARENA_SCENE,       TransitionManager::DAILY_MISSION_SCENE,
    TransitionManager::GACHA_INTRO,       TransitionManager::FORCE_LOGOUT,
};

}  // namespace game
