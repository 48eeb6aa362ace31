#pragma once

#include "engine/controls/Control.h"

namespace engine {

//     <Image name="_close" component="Button" sprite="ui/button" size="200 64" onClick="OnClose"/>
class Button : public Control {
public:
    // Code may raise it, too: button.onClick().
    Event<> onClick;

    void OnPointerClick(const PointerEvent&) override;
};

}  // namespace engine
