#include "framework/FrameworkClasses.h"

#include "engine/Classes.h"
#include "framework/InputManager.h"
#include "framework/ParameterManager.h"

using engine::Classes;

namespace game {

void AddFrameworkClasses() {
    Classes::Add<InputManager>("InputManager");
    Classes::Add<ParameterManager>("ParameterManager");
}

}  // namespace game
