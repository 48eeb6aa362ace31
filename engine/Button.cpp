/*
 * Passes a click on to onClick while the button reacts.
 */
#include "engine/Button.h"

namespace engine {

void Button::OnPointerClick(const PointerEvent&) {
    if (Reacts()) onClick();
}

}  // namespace engine
