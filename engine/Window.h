#pragma once

#include <cstdint>
#include <string>

struct SDL_Window;

namespace engine {

// The game's window. While it is open, frames are drawn there, and Input gets what the player does in it.
class Window {
public:
    Window(const std::string& title, int width, int height);
    ~Window();
    Window(const Window&) = delete;
    Window& operator=(const Window&) = delete;

    bool IsOpen() const { return window_; }  // false, with a log line, where there is no screen
    // Hidden or minimised: nothing needs to be drawn.
    bool IsHidden() const { return hidden_; }

    // A message beside the game, until the player closes it, for what keeps the game from starting. Also in
    // the log.
    static void ShowMessage(const std::string& title, const std::string& message);

    // Handles the window's events since the last call.
    void HandleEvents();

private:
    void FollowTextArea();
    void HandleWindowEvent(uint8_t event);

    SDL_Window* window_ = nullptr;
    bool hidden_ = false, typing_ = false;
};

}  // namespace engine
