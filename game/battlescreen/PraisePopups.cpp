#include "game/battlescreen/PraisePopups.h"

#include "engine/Layout.h"

namespace game {

void PraisePopups::Play(engine::Object& popup, engine::Vec2 place) {
    engine::Object* shown = engine::Layout::Clone(popup, _superPopupContainer.Get());
    if (!shown) return;
    shown->SetActive(true);
    shown->place.SetWorldPosition(place);
    After(POPUP_TIME, [shown = engine::Ref<engine::Object>(shown)] { shown->Destroy(); });
}

}  // namespace game
