#pragma once

#include <array>
#include <string_view>

#include "engine/assets/Assets.h"
#include "framework/shared/PieceSpecial.h"
#include "framework/shared/ZibuAttribute.h"

namespace game {

// The board's pictures, all from one atlas. None for a picture that the atlas lacks.
class PieceSprites {
public:
    void Load(std::string_view atlas);

    engine::SpriteRef GetPieceSprite(ZibuAttribute attribute, PieceSpecial special) const;
    engine::SpriteRef GetGridSprite(ZibuAttribute attribute) const;  // the frame of its cell
    // On a piece of a path: the special piece that the path would create.
    engine::SpriteRef GetHintSprite(ZibuAttribute attribute, PieceSpecial special) const;
    engine::SpriteRef GetIdleSprite(PieceSpecial special) const;  // the glow of a special piece

    std::array<engine::SpriteRef, 3> Enter;  // one after another when the piece appears
    engine::SpriteRef Active, Hint, PreviewMask, ShineSpot, MoveSpot, ConnectLine;
    engine::SpriteRef ConnectBg, ConnectSpecialBg, ConnectHyperBg;  // behind the pieces of a path

private:
    using BySpecial = std::array<engine::SpriteRef, 6>;

    std::array<engine::SpriteRef, 6> grids_, pieces_;  // by attribute
    std::array<BySpecial, 6> previews_;
    BySpecial specials_, idles_;
    engine::SpriteRef empty_;
};

}  // namespace game
