#include "game/devtools/DevtoolsClasses.h"

#include "engine/Classes.h"
#include "game/devtools/RendlPreviewSceneManager.h"

using engine::Classes;

namespace game {

void AddDevtoolsClasses() {
    Classes::Add<RendlPreviewSceneManager>("RendlPreviewSceneManager")
        .Method("OnChangeLanguage", &RendlPreviewSceneManager::OnChangeLanguage);
}

}  // namespace game
