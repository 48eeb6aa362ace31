/*
 * Registers five component classes, each under the name that layouts use for it. This has to
 * happen before a layout with one of these names is loaded, and a renamed string no longer matches
 * such a layout.
 */
#include "game/battlescreen/EffectClasses.h"

#include "engine/objects/Classes.h"
#include "game/battlescreen/BuffIcon.h"
#include "game/battlescreen/EnemyDisplay.h"
#include "game/battlescreen/PlayerCard.h"
#include "game/battlescreen/ZibuEffectController.h"
#include "game/battlescreen/ZibuEffectPlayerPanel.h"

using engine::Classes;

namespace game {

void AddEffectClasses() {
    Classes::Add<BuffIcon>("BuffIcon");
    Classes::Add<EnemyDisplay>("EnemyDisplay");
    Classes::Add<PlayerCard>("PlayerCard");
    Classes::Add<ZibuEffectController>("ZibuEffectController");
    Classes::Add<ZibuEffectPlayerPanel>("ZibuEffectPlayerPanel");
}

}  // namespace game
