#pragma once

namespace game {

// Makes the components of this part known to the layout files: what developers try things out with. No way in
// the game leads there.
void AddDevtoolsClasses();

}  // namespace game
