#include "game/avatar/AvatarClasses.h"

namespace game {

void AddAvatarClasses() {}

void InstallAvatar() {}

}  // namespace game
