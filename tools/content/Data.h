#pragma once

#include "tools/content/Workshop.h"

namespace content {

// The settings and texts of content/data, which the client reads as they are. Damaged JSON stops the build.
void MakeData(Workshop& workshop);

}  // namespace content
