#include "engine/Classes.h"

namespace engine {

void Classes::AddEngineClasses() {
    addingEngine_ = true;
    addingEngine_ = false;
}

}  // namespace engine
