#pragma once

#include "tools/content/Texts.h"
#include "tools/content/Workshop.h"

namespace content {

// The chapters of stories/, as they are. A Mistake when the game couldn't play one, or when it speaks a text
// that there isn't.
void MakeStories(Workshop& workshop, const Texts& texts);

}  // namespace content
