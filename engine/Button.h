#pragma once

#include "engine/Control.h"

namespace engine {

//     <Button name="_close" size="200 64" onClick="OnClose"/>
class Button : public Control {
public:
    // Code may raise it, too: button.onClick().
    Event<> onClick;

    void OnPointerClick(const PointerEvent&) override;
};

}  // namespace engine
