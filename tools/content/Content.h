#pragma once

#include "tools/content/BuildContext.h"

namespace content {

// Turns the sources in content/ into what the client reads, all that changed. Throws a Mistake, or whatever
// else went wrong.
void MakeContent(BuildContext& context);

}  // namespace content
