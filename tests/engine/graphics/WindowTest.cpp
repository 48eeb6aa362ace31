/*
 * Sends SDL events through a real Window and checks what the rest of the engine makes of them:
 * touches, keys and composed text in Input, focus and pause in components, and the wish to quit in
 * Engine. An event is queued, fetched by HandleEvents and followed by one frame, after which the
 * tests read the result. The tests run on SDL's dummy video driver, so no display is needed.
 */
#include "engine/Window.h"

#include <SDL.h>
#include <gtest/gtest.h>

#include "engine/Engine.h"
#include "engine/Screen.h"
#include "engine/objects/Object.h"
#include "engine/render/Renderer.h"
#include "engine/system/Input.h"
#include "engine/system/System.h"
#include "tests/support/Driver.h"

using namespace engine;

namespace {

// Writes each notice down as a word, so that one comparison covers their order as well as any that
// come twice.
struct Listener : Component {
    void OnApplicationPause(bool paused) override { heard += paused ? "paused " : "resumed "; }
    void OnApplicationFocus(bool focused) override { heard += focused ? "focused " : "unfocused "; }
    std::string heard;
};

// A real window on a driver without a screen, to which the test sends what a system would.
class WindowTest : public testing::Test {
protected:
    WindowTest() {
        Renderer::Close();  // of earlier tests' pictures, with its driver
        // SDL chooses its video driver when video starts, so the hint has to be set before the
        // window is made.
        SDL_SetHint(SDL_HINT_VIDEODRIVER, "dummy");
        window.emplace("Test", 320, 568);
    }
    void Send(SDL_Event event) {
        // SDL copies the event into its queue, so the local one may go. The Step comes last
        // because it makes the frame in which the input is seen.
        SDL_PushEvent(&event);
        window->HandleEvents();
        driver.Step();
    }
    // Inside this class the name hides engine::Key, which is why the test below writes that one
    // out in full.
    static SDL_Event Key(SDL_Keycode code, int modifiers = 0) {
        SDL_Event event{};
        event.type = SDL_KEYDOWN;
        event.key.keysym.sym = code;
        event.key.keysym.mod = static_cast<Uint16>(modifiers);
        return event;
    }
    static SDL_Event Notice(Uint8 kind) {
        SDL_Event event{};
        event.type = SDL_WINDOWEVENT;
        event.window.event = kind;
        return event;
    }
    Driver driver;
    // Optional, so that it can be opened after the hint and closed in the middle of a test. It is
    // declared after the driver and therefore destroyed before it.
    std::optional<Window> window;
};

TEST_F(WindowTest, HandsOnWhatThePlayerDoes) {
    ASSERT_TRUE(window->IsOpen());
    EXPECT_EQ(System::ScreenSize(), (Vec2{320, 568}));
    SDL_Event event{};
    event.type = SDL_MOUSEBUTTONDOWN;
    event.button.button = SDL_BUTTON_LEFT;
    event.button.x = 10;
    event.button.y = 20;
    Send(event);
    ASSERT_EQ(Input::Touches().size(), 1u);
    EXPECT_EQ(Input::Touches()[0].finger, 0);
    EXPECT_EQ(Input::Touches()[0].phase, TouchPhase::Began);
    // SDL counts y from the top and the engine from the bottom: 568 - 20 = 548.
    EXPECT_EQ(Input::Touches()[0].position, (Vec2{10, 548}));
    // SDL_Event is a union, so it is cleared before another kind of event is filled in.
    event = {};
    event.type = SDL_FINGERDOWN;
    event.tfinger.fingerId = 1800;
    event.tfinger.x = 0.5f;
    event.tfinger.y = 0.25f;
    Send(event);
    ASSERT_EQ(Input::Touches().size(), 2u);
    EXPECT_NE(Input::Touches()[1].finger, 0) << "the mouse is finger 0";
    // SDL gives fingers as fractions of the window: 0.5 × 320 = 160 and 568 - 0.25 × 568 = 426.
    // The mouse button was never released, so its touch is still the first.
    EXPECT_EQ(Input::Touches()[1].position, (Vec2{160, 426}));

    Send(Key(SDLK_ESCAPE));
    EXPECT_TRUE(Input::BackWentDown());
    Send(Key(SDLK_v, KMOD_LCTRL));
    ASSERT_EQ(Input::Typed().size(), 1u);
    EXPECT_EQ(Input::Typed()[0].key, engine::Key::Paste);
    // Without Ctrl the key adds nothing, and the Paste of the frame before is gone as well.
    Send(Key(SDLK_v));
    EXPECT_TRUE(Input::Typed().empty()) << "its letter comes as text";
    event = {};
    event.type = SDL_TEXTEDITING;
    SDL_strlcpy(event.edit.text, "かな", sizeof event.edit.text);
    event.edit.start = 1;
    Send(event);
    ASSERT_EQ(Input::Typed().size(), 1u);
    EXPECT_TRUE(Input::Typed()[0].composing);
    // SDL counts characters, the engine bytes: one character, か, takes three in UTF-8.
    EXPECT_EQ(Input::Typed()[0].cursor, 3) << "in bytes";
}

TEST_F(WindowTest, ReportsFocusAndPause) {
    Listener& listener = Object::Make("Listener").Add<Listener>();
    Send(Notice(SDL_WINDOWEVENT_FOCUS_LOST));
    Send(Notice(SDL_WINDOWEVENT_MINIMIZED));
    Send(Notice(SDL_WINDOWEVENT_HIDDEN));
    EXPECT_TRUE(window->IsHidden());
    Send(Notice(SDL_WINDOWEVENT_RESTORED));
    Send(Notice(SDL_WINDOWEVENT_FOCUS_GAINED));
    // Minimized and hidden both arrived, yet there is a single "paused": a pause is told once, not
    // for each cause.
    EXPECT_EQ(listener.heard, "unfocused paused resumed focused ");
    // The restored notice alone ends the hidden state; no separate notice that the window is shown
    // was sent.
    EXPECT_FALSE(window->IsHidden());
    Screen::Draw();
    EXPECT_EQ(Screen::Capture()->Width(), 320);
    EXPECT_FALSE(Engine::WantsToQuit());
    SDL_Event event{};
    event.type = SDL_QUIT;
    Send(event);
    EXPECT_TRUE(Engine::WantsToQuit());
    window.reset();
    // With the window closed, the size is no longer its 320 × 568 but the one that holds without a
    // window.
    EXPECT_EQ(System::ScreenSize(), (Vec2{640, 1136}));
    for (const std::string& line : driver.Log()) ADD_FAILURE() << line;
}

}  // namespace
