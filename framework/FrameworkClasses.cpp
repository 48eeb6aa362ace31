#include "framework/FrameworkClasses.h"

#include "engine/Classes.h"
#include "framework/DebugMessage.h"
#include "framework/InputManager.h"
#include "framework/LocalizeText.h"
#include "framework/ParameterManager.h"

using engine::Classes;

namespace game {

void AddFrameworkClasses() {
    Classes::Add<DebugMessage>("DebugMessage");
    Classes::Add<InputManager>("InputManager");
    Classes::Add<LocalizeText>("LocalizeText");
    Classes::Add<ParameterManager>("ParameterManager");
}

}  // namespace game
