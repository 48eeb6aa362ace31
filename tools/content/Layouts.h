#pragma once

#include "tools/content/Texts.h"
#include "tools/content/Workshop.h"

namespace content {

// layouts/**.xml, as they are. A Mistake when one is no well-formed XML, or asks for a text that isn't there.
void MakeLayouts(Workshop& workshop, const Texts& texts);

}  // namespace content
