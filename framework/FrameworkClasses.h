#pragma once

namespace game {

// What layout files may use of the framework. May be called at every start.
void AddFrameworkClasses();

}  // namespace game
