#pragma once

#include "tools/content/BuildContext.h"
#include "tools/content/Texts.h"

namespace content {

// layouts/**.xml, as they are. A Mistake when one is no well-formed XML, or asks for a text that isn't there.
void MakeLayouts(BuildContext& context, const Texts& texts);

}  // namespace content
