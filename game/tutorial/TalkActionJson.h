#pragma once

#include <nlohmann/json.hpp>

#include "game/tutorial/TutorialPuzzleSetting.h"

namespace game {

// For the readers of the tutorial's files.
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(TalkAction, Content, Act, MaskX, MaskY, MaskType,
                                                FingerSprite, Rotation, TapX, TapY, DialogType)

}  // namespace game
