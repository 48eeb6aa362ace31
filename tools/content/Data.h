#pragma once

#include "tools/content/BuildContext.h"

namespace content {

// The settings and texts of data/, which the client reads as they are, and the web pages of pages/, which the
// content server shows. Damaged JSON stops the build.
void MakeData(BuildContext& context);

}  // namespace content
