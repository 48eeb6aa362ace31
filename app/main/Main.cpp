/*
 * Starts the program, runs its frames and turns the outcome into an exit code: 2 when the
 * arguments or the log file can't be used, 1 when something fails later, 0 otherwise. The order of
 * construction carries much of the logic, since locals are destroyed in reverse. Each frame
 * handles the window's events, steps the engine by the time that has really passed, draws, and
 * then checks whether a picture or the tour ends the run.
 */
#include <chrono>
#include <cstdio>
#include <optional>
#include <thread>

#include "app/Arguments.h"
#include "app/GameClasses.h"
#include "app/LogFile.h"
#include "app/Servers.h"
#include "app/Tour.h"
#include "engine/Engine.h"
#include "engine/Screen.h"
#include "engine/Window.h"
#include "engine/assets/Scenes.h"
#include "engine/system/DataLock.h"
#include "engine/system/System.h"
#include "sdk/standin/SdkStandIn.h"

using Time = std::chrono::steady_clock;

int main(int count, char** words) {
    const auto arguments = game::Arguments::Read(count, words);
    if (!arguments) return 2;
    if (arguments->help) return 0;

    // Comes before the engine is made, so that the file also has what the engine logs while it
    // starts.
    if (!arguments->log.empty() && !game::LogToFile(arguments->log)) {
        std::fprintf(stderr, "%s can't be written.\n", arguments->log.c_str());
        return 2;
    }
    // Declared first and so released last, when the engine and the servers are gone: a second game
    // can't take over the data while this one still writes it.
    std::optional<engine::DataLock> dataLock;
    std::optional<game::Servers> servers;  // they outlive the game, which uses them until its end
    engine::Engine engine(arguments->engine);
    dataLock.emplace();
    if (dataLock->IsRefused()) {
        engine::Window::ShowMessage(arguments->engine.name, "The game is running already.");
        return 1;
    }
    // Declared after the engine, so that the window is closed before the engine goes.
    std::optional<engine::Window> window;
    if (!arguments->engine.headless) {
        window.emplace(arguments->engine.name, arguments->engine.width, arguments->engine.height);
        if (!window->IsOpen()) return 1;
    }
    game::AddGameClasses();
    servers.emplace(arguments->server);
    if (!servers->AreRunning()) {
        engine::Window::ShowMessage(
            arguments->engine.name,
            "The game's own server can't start. Another program may be using its folder.");
        return 1;
    }
    game::standin::SdkStandIn::Options sdk{.folder = engine::System::DataFolder() / "sdk", .onSale = {}};
    if (servers->Game())  // other servers can't be told of a sale
        sdk.onSale = [&](const game::standin::SdkStandIn::Sale& sale) {
            servers->Sold(std::stoll(sale.vobId), std::stoi(sale.pcId), sale.order);
        };
    game::standin::SdkStandIn::Use(std::move(sdk));
    game::InstallGame();
    // Made after InstallGame, whose hooks it replaces, and before the first scene, which would
    // otherwise run with them.
    std::optional<game::Tour> tour;
    if (!arguments->tour.empty()) tour.emplace(arguments->tour);
    engine::Scenes::Load(arguments->scene);

    // The display sets the pace. Where it is faster, or there is none, a frame still takes its sixtieth of a
    // second; with a window a little less, so that the picture is ready when the display next changes.
    constexpr std::chrono::duration<double> Frame(1.0 / 60);
    // With a window the frame aims at 16.7 - 4 = 12.7 ms; without one at the full 16.7 ms.
    const std::chrono::duration<double> early(window ? 0.004 : 0.0);
    auto last = Time::now();
    for (double played = 0; !engine::Engine::WantsToQuit();) {
        if (window) window->HandleEvents();
        const auto now = Time::now();
        // Measured from one frame's start to the next, so it includes the sleep and a slow frame
        // is made up for by a longer step.
        const std::chrono::duration<double> passed = now - last;
        last = now;
        engine.Step(passed.count());
        played += passed.count();
        // A hidden window isn't drawn, but the game goes on.
        if (window && !window->IsHidden()) engine.Draw();
        // `played` counts from the first frame, so the loading above isn't part of the delay. The
        // picture is taken after the step and the drawing of this frame.
        if (!arguments->picture.empty() && played >= arguments->pictureAfter)
            return engine::Screen::Capture()->Save(arguments->picture) ? 0 : 1;
        if (tour && !tour->GoesOn()) {
            if (tour->HasSeenAll()) return 0;
            std::fputs("The tour found no way on after its last picture.\n", stderr);
            return 1;
        }
        // Sleeps for what the work has left of the frame: after 5 ms of work with a window, 7.7
        // ms. When the work took longer the duration is negative, and sleep_for returns at once.
        std::this_thread::sleep_for(Frame - early - (Time::now() - now));
    }
}
