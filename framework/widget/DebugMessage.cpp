/*
 * Keeps a short queue of messages and rebuilds the whole text on the screen from it with each new
 * one.
 */
#include "framework/widget/DebugMessage.h"

#include "engine/base/Log.h"
#include "engine/graphics/Text.h"

namespace game {

void DebugMessage::Log(std::string msg) {
    if (_messageQueue.size() > MAX_QUEUE) _messageQueue.pop_front();
    _messageQueue.push_back(std::move(msg));
    std::string text;
    for (const std::string& message : _messageQueue) text += message + "\n";
    if (_messageText) _messageText->SetText(std::move(text));
    // Read from the queue, since msg has been moved from.
    engine::Log::Write(engine::Log::Level::Info, _messageQueue.back());
}

}  // namespace game
