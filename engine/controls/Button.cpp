/*
 * Passes a click on to onClick while the control accepts input.
 */
#include "engine/controls/Button.h"

namespace engine {

void Button::OnPointerClick(const PointerEvent&) {
    if (AcceptsInput()) onClick();
}

}  // namespace engine
