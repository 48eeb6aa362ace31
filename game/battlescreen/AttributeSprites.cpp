/*
 * Turns an element into the path of its picture and loads it: the orbs are numbered from 1, while
 * the other pictures carry one of five letters.
 */
#include "game/battlescreen/AttributeSprites.h"

#include "engine/base/Format.h"
#include "engine/render/Sprite.h"

namespace game {
namespace {

// Values 1 to 5 become 0 to 4 and anything else becomes 0, so the result is a valid position in
// Letters. Value 3 gives 2, hence orb 3 or letter G.
int IndexOf(ZibuAttribute attribute) {
    const int index = static_cast<int>(attribute) - 1;
    return index >= 0 && index < 5 ? index : 0;
}

engine::SpriteRef Load(std::string_view path, ZibuAttribute attribute) {
    constexpr std::string_view Letters = "RBGYP";  // fire, water, wood, light, dark
    return engine::LoadSprite(engine::Format(path, Letters.substr(IndexOf(attribute), 1)));
}

}  // namespace

engine::SpriteRef AttributeOrb(ZibuAttribute attribute) {
    return engine::LoadSprite(engine::Format("AtlasUI/chara/icon_attribute{0}_s", IndexOf(attribute) + 1));
}
engine::SpriteRef AttributeOrbFrame(ZibuAttribute attribute) {
    return Load("AtlasUI/battle/bs_bg_cardattribute_{0}", attribute);
}
engine::SpriteRef AttributeCard(ZibuAttribute attribute) {
    return Load("AtlasUI/battle/bs_bg_cardbg{0}", attribute);
}
engine::SpriteRef AttributeRing(ZibuAttribute attribute) {
    return Load("AtlasUI/battle/bg_gui_enemycircleS_{0}", attribute);
}

}  // namespace game
