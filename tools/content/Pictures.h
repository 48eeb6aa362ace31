#pragma once

#include "tools/content/Content.h"

namespace content {

// art/ui/NAME.svg becomes the sprite "ui/NAME": a PNG, and for a nine-slice NAME.sprite beside it with the
// line "border LEFT BOTTOM RIGHT TOP" in pixels. An SVG names its borders itself:
//
//     <svg width="64" height="64" data-border="20 20 20 20" …>
void MakePictures(Workshop& workshop);

}  // namespace content
