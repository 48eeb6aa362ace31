/*
 * Clones a praise template into the container, places it and destroys the clone after its time.
 */
#include "game/battlescreen/PraisePopups.h"

#include <algorithm>

#include "engine/assets/Layout.h"

namespace game {

void PraisePopups::Play(engine::Object& popup, engine::Vec2 place) {
    engine::Object* shown = engine::Layout::Clone(popup, _superPopupContainer.Get());
    if (!shown) return;
    shown->SetActive(true);
    shown->place.SetWorldPosition(place);
    // A container 600 wide and a popup 200 wide give room 200, so x stays within -200 and 200.
    const float room = (_superPopupContainer->place.Size().x - shown->place.Size().x) / 2;
    shown->place.SetX(std::clamp(shown->place.Position().x, -room, room));
    After(POPUP_TIME, [shown = engine::Ref<engine::Object>(shown)] { shown->Destroy(); });
}

}  // namespace game
