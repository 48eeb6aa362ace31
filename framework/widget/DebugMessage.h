#pragma once

#include <deque>
#include <string>

#include "engine/graphics/Text.h"
#include "engine/objects/Fields.h"
#include "framework/util/Singleton.h"

namespace game {

// The last messages, shown on the screen for developers.
class DebugMessage : public SingletonBehaviour<DebugMessage> {
public:
    static constexpr int MAX_QUEUE = 10;

    // Shows the message below the others and writes it to the engine's log.
    void Log(std::string msg);

private:
    engine::Field<engine::Text> _messageText{this, "_messageText"};
    std::deque<std::string> _messageQueue;
};

}  // namespace game
