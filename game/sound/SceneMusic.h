#pragma once

#include <cstdint>
#include <string>

namespace game {

// Begins the music of a scene, unless the previous scene has the same.
void PlaySceneMusic(const std::string& scene, const std::string& previous);

// The music of the town and of all maps. Where it plays already, it goes on.
void PlayTownMusic();

// The music of an area's battles, which its map has, too.
void PlayBattleMusic(int32_t areaId);

// The island that an area of the world map lies on. Each has a music of its own for its battles.
int32_t getIsland(int32_t areaId);

}  // namespace game
