#pragma once

#include "tools/content/Workshop.h"

namespace content {

// layouts/**.xml, as they are. Each must be one well-formed XML element.
void MakeLayouts(Workshop& workshop);

}  // namespace content
