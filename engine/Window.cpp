/*
 * Opens an SDL window and turns its events into calls on Input and Engine. HandleEvents drives it:
 * it first brings the system's text input in line with the current text area, then empties SDL's
 * queue. Positions arrive from SDL counted from the top and are flipped and scaled to screen
 * pixels before Input gets them. System and Renderer borrow the window from the end of the
 * constructor until the destructor, which takes it back from both before destroying it.
 */
#include "engine/Window.h"

#include <SDL.h>

#include <algorithm>
#include <iterator>
#include <string_view>
#include <utility>

#include "engine/Engine.h"
#include "engine/base/Log.h"
#include "engine/base/Utf8.h"
#include "engine/render/Renderer.h"
#include "engine/system/Input.h"
#include "engine/system/System.h"

namespace engine {
namespace {

// From the window's points, counted from the upper left, to pixels from the lower left.
Vec2 ToPixels(SDL_Window* window, float x, float y) {
    int width = 1, height = 1;
    SDL_GetWindowSize(window, &width, &height);
    const Vec2 pixels = System::ScreenSize();
    // Points and pixels differ on dense screens. With a window of 400 x 300 points and a screen of
    // 800 x 600 pixels, the point (100, 50) becomes (200, 500).
    return {x * pixels.x / width, pixels.y - y * pixels.y / height};
}

// Gives Key::None for whatever is in neither table. A plain letter is such a case: it arrives as
// text through SDL_TEXTINPUT instead.
Key KeyOf(const SDL_Keysym& key) {
    struct Entry {
        SDL_Keycode code;
        Key key;
    };
    constexpr Entry Plain[] = {
        {SDLK_BACKSPACE, Key::Backspace}, {SDLK_DELETE, Key::Delete}, {SDLK_LEFT, Key::Left},
        {SDLK_RIGHT, Key::Right},         {SDLK_UP, Key::Up},         {SDLK_DOWN, Key::Down},
        {SDLK_HOME, Key::Home},           {SDLK_END, Key::End},       {SDLK_RETURN, Key::Enter},
        {SDLK_KP_ENTER, Key::Enter},
    };
    // These are key codes, not scan codes, so they follow the letters of the keyboard layout
    // rather than the places of the keys.
    constexpr Entry WithControl[] = {
        {SDLK_a, Key::SelectAll}, {SDLK_c, Key::Copy}, {SDLK_x, Key::Cut}, {SDLK_v, Key::Paste}};
    // Generic, because the two tables have different lengths and so are different types.
    const auto find = [&](const auto& entries) {
        const auto found = std::find_if(std::begin(entries), std::end(entries),
                                        [&](const Entry& entry) { return entry.code == key.sym; });
        return found == std::end(entries) ? Key::None : found->key;
    };
    // With Control or the GUI key (Command on a Mac) held, only the second table counts, so
    // Control and Left give Key::None.
    return key.mod & (KMOD_CTRL | KMOD_GUI) ? find(WithControl) : find(Plain);
}

// Typing keys are reported when pressed, repeats included, so that a held Backspace goes on
// deleting. Their release is ignored.
void ReportKey(const SDL_KeyboardEvent& event) {
    const bool down = event.type == SDL_KEYDOWN;
    if (event.keysym.sym == SDLK_ESCAPE || event.keysym.sym == SDLK_AC_BACK) {
        // Back is reported both when pressed and when released. Repeats are dropped, so holding
        // the key counts as one press.
        if (!event.repeat) Input::ReportBack(down);
    } else if (const Key key = KeyOf(event.keysym); down && key != Key::None) {
        Input::ReportTyping({key, (event.keysym.mod & KMOD_SHIFT) != 0, {}, false, 0});
    }
}

void ReportFinger(const SDL_TouchFingerEvent& event, TouchPhase phase) {
    const Vec2 pixels = System::ScreenSize();
    // SDL gives fingers in parts of the window, 0 to 1 from the top, so y = 0.25 on 1000 pixels
    // becomes 750. The number starts at 1 because 0 is the mouse: finger 1805 becomes 1 + 5 = 6.
    Input::Report(1 + static_cast<int>(event.fingerId % 900), phase,
                  {event.x * pixels.x, (1 - event.y) * pixels.y});
}

// Text of an input method that isn't finished yet.
void ReportComposing(const SDL_TextEditingEvent& event) {
    const std::string_view text = event.text;
    // SDL counts the cursor in characters.
    size_t cursor = 0;
    // Input gets the cursor as an offset in bytes. For "éa" and a start of 1 that is 2, since é
    // takes two bytes in UTF-8. A start beyond the text stops at its end.
    for (int i = 0; i < event.start && cursor < text.size(); ++i) cursor = NextCharacter(text, cursor);
    Input::ReportTyping({Key::None, false, event.text, true, static_cast<int>(cursor)});
}

}  // namespace

// The box has no parent window, so this also works before a Window exists. The call returns when
// the player has closed it; a headless run only writes the log.
void Window::ShowMessage(const std::string& title, const std::string& message) {
    Log::Error("{0}", message);
    if (!Engine::Options().headless)
        SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_INFORMATION, title.c_str(), message.c_str(), nullptr);
}

Window::Window(const std::string& title, int width, int height) {
    // Without these two, SDL makes mouse events from touches and touches from the mouse, and Input
    // would get one press twice, under two numbers.
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
    SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
    SDL_SetHint(SDL_HINT_IME_SHOW_UI, "1");
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) == 0) {
        // No higher than the desktop leaves room for.
        SDL_Rect desktop;
        if (SDL_GetDisplayUsableBounds(0, &desktop) == 0 && height > desktop.h * 9 / 10) {
            // The width goes first, since it needs the height that was asked for. For 1080 x 1920
            // on a desktop with 1000 usable points, the limit is 900 and the width becomes 1080 *
            // 900 / 1920 = 506.
            width = width * (desktop.h * 9 / 10) / height;
            height = desktop.h * 9 / 10;
        }
        window_ = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width,
                                   height, SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
    }
    // Reached both when the video system doesn't start and when the window can't be made. window_
    // stays null then, so IsOpen is false and HandleEvents does nothing.
    if (!window_) {
        Log::Error("No window can be opened: {0}", SDL_GetError());
        return;
    }
    // SDL may have text input switched on from the start. Switching it off matches typing_ =
    // false, from which FollowTextArea notices changes.
    SDL_StopTextInput();
    System::UseWindow(window_);
    Renderer::UseWindow(window_);
}

Window::~Window() {
    Renderer::UseWindow(nullptr);
    System::UseWindow(nullptr);
    if (window_) SDL_DestroyWindow(window_);
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

void Window::FollowTextArea() {
    const auto& area = Input::TextArea();
    // Starts or stops only on a change, while the rectangle below is set on each call, so it
    // follows a text area that moves.
    if (area.has_value() != typing_) {
        typing_ = area.has_value();
        typing_ ? SDL_StartTextInput() : SDL_StopTextInput();
    }
    if (!area) return;
    int width = 1, height = 1;
    SDL_GetWindowSize(window_, &width, &height);
    const Vec2 pixels = System::ScreenSize();
    // Points per pixel, the way back from ToPixels. With 400 points for 800 pixels it is 0.5, and
    // an upper edge at 500 of 600 pixels lies 50 points below the top.
    const float scale = width / pixels.x;
    const SDL_Rect rect{static_cast<int>(area->x * scale), static_cast<int>((pixels.y - area->Top()) * scale),
                        static_cast<int>(area->width * scale), static_cast<int>(area->height * scale)};
    SDL_SetTextInputRect(&rect);
}

void Window::HandleWindowEvent(uint8_t event) {
    switch (event) {
        case SDL_WINDOWEVENT_FOCUS_GAINED:
            return Engine::NotifyFocus(true);
        case SDL_WINDOWEVENT_FOCUS_LOST:
            return Engine::NotifyFocus(false);
        case SDL_WINDOWEVENT_HIDDEN:
        case SDL_WINDOWEVENT_MINIMIZED:
            // Hiding and minimising may both be reported for one action. The old value of hidden_
            // lets only the first of them pause the engine, and likewise below only the first
            // return resumes it.
            if (!std::exchange(hidden_, true)) Engine::NotifyPause(true);
            return;
        case SDL_WINDOWEVENT_SHOWN:
        case SDL_WINDOWEVENT_RESTORED:
            if (std::exchange(hidden_, false)) Engine::NotifyPause(false);
            return;
    }
}

void Window::HandleEvents() {
    if (!window_) return;
    FollowTextArea();
    SDL_Event event;
    while (SDL_PollEvent(&event)) {
        switch (event.type) {
            case SDL_QUIT:
                Engine::Quit();
                break;
            case SDL_MOUSEBUTTONDOWN:
            case SDL_MOUSEBUTTONUP:
                // Only the left button acts as a pointer. Other buttons are dropped here.
                if (event.button.button != SDL_BUTTON_LEFT) break;
                // Drags go on outside of the window.
                SDL_CaptureMouse(event.type == SDL_MOUSEBUTTONDOWN ? SDL_TRUE : SDL_FALSE);
                Input::Report(0, event.type == SDL_MOUSEBUTTONDOWN ? TouchPhase::Began : TouchPhase::Ended,
                              ToPixels(window_, event.button.x, event.button.y));
                break;
            case SDL_MOUSEMOTION:
                // Without the left button the motion is ignored, so Input hears of no hovering.
                if (event.motion.state & SDL_BUTTON_LMASK)
                    Input::Report(0, TouchPhase::Moved, ToPixels(window_, event.motion.x, event.motion.y));
                break;
            case SDL_MOUSEWHEEL: {
                int x = 0, y = 0;
                // The place of the wheel is where the cursor is now, asked for separately, in the
                // same points as the other mouse events.
                SDL_GetMouseState(&x, &y);
                Input::ReportWheel(event.wheel.preciseY, ToPixels(window_, x, y));
                break;
            }
            case SDL_FINGERDOWN:
                ReportFinger(event.tfinger, TouchPhase::Began);
                break;
            case SDL_FINGERMOTION:
                ReportFinger(event.tfinger, TouchPhase::Moved);
                break;
            case SDL_FINGERUP:
                ReportFinger(event.tfinger, TouchPhase::Ended);
                break;
            case SDL_KEYDOWN:
            case SDL_KEYUP:
                ReportKey(event.key);
                break;
            case SDL_TEXTINPUT:
                // Finished text has no key, and the false tells it from the unfinished text that
                // ReportComposing sends.
                Input::ReportTyping({Key::None, false, event.text.text, false, 0});
                break;
            case SDL_TEXTEDITING:
                ReportComposing(event.edit);
                break;
            case SDL_WINDOWEVENT:
                HandleWindowEvent(event.window.event);
                break;
            case SDL_APP_LOWMEMORY:
                Engine::NotifyLowMemory();
                break;
        }
    }
}

}  // namespace engine
