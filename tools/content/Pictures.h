#pragma once

#include "tools/content/BuildContext.h"

namespace content {

// The files in art/ that list pictures. A column with a slash in its name is a path of pictures, whose
// {names} are those of the other columns; its cells name the drawing, an SVG of art/, that the same columns
// fill:
//
//     icon,color,Asset/ItemMaterial/{icon}
//     iron-ore,#aab4c8,drawings/material.svg
//
// makes the sprite "Asset/ItemMaterial/iron-ore". An empty cell makes none. A drawing may also be an .xml
// file, for a layout that each of them has. One that holds several sprites has an .atlas file beside it,
// which tells where they are.
//
// art/ui/NAME.svg needs no list: it is the sprite "ui/NAME". The sprites in ui/ and in each folder below
// AtlasUI/ share one texture, but for the areas' backgrounds.
void MakePictures(BuildContext& context);

}  // namespace content
