#pragma once

#include "tools/content/BuildContext.h"
#include "tools/content/Texts.h"

namespace content {

// The chapters of stories/, as they are. A Mistake when the game couldn't play one, or when it speaks a text
// that there isn't.
void MakeStories(BuildContext& context, const Texts& texts);

}  // namespace content
