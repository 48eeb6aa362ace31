#pragma once

#include <string_view>

#include "engine/assets/Assets.h"

// Pictures lie among the resources where their path says: "Asset/Shop/Gem1" is Asset/Shop/Gem1.png. What the
// picture itself doesn't tell stands in a text file beside it, Gem1.sprite, when there is something to tell:
//
//     border 20 24 20 24     # of a nine-slice: left, bottom, right, top, in pixels
//     pivot 0.5 0            # from the lower left, 0 … 1; the centre when left out
//     size 64 64             # in layout units; as many as it has pixels when left out
//
// An atlas is a picture, such as AtlasUI/common.png, with AtlasUI/common.atlas beside it: a line for each
// sprite with its name, its rectangle in pixels from the upper left (x, y, width, height), and then the same
// words as above. A name with a blank in it stands in quotation marks. Between two sprites a pixel stays
// empty, or they bleed into each other when they are scaled.
//
//     btn_blue   0 0 128 96  border 20 24 20 24
//     img_star   130 0 32 32
namespace engine {

// The picture of that path, or a part of an atlas: "AtlasUI/common/btn_blue". A missing one is reported once,
// and a default takes its place.
SpriteRef LoadSprite(std::string_view path);
SpriteRef DefaultSprite();

// A picture as a whole.
SpriteRef MakeSprite(std::shared_ptr<Texture> texture, std::string name = {});

}  // namespace engine
