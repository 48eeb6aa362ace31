#pragma once

#include "tools/content/BuildContext.h"

namespace content {

// What moves, from motion/: clips, emitters, jointed figures and films, as they are. A Mistake when the game
// couldn't read one.
void MakeMotions(BuildContext& context);

}  // namespace content
