/*
 * Registers the avatar components under their class names; SocialAvatarIcon comes first, and both
 * shop icon types are added with it as second type.
 */
#include "game/avatar/AvatarClasses.h"

#include "engine/objects/Classes.h"
#include "game/avatar/DialogAvatarPreview.h"

using engine::Classes;

namespace game {

void AddAvatarClasses() {
    Classes::Add<SocialAvatarIcon>("SocialAvatarIcon");
    Classes::Add<ShopAvatarIconBase, SocialAvatarIcon>("ShopAvatarIconBase");
    Classes::Add<ShopAvatarIcon, SocialAvatarIcon>("ShopAvatarIcon");
    Classes::Add<DialogAvatarPreview>("DialogAvatarPreview");
}

}  // namespace game
