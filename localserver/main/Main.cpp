/*
 * Starts the local server and the content server next to it, then waits until it is told to stop.
 * Options come in pairs of name and value; the first pair that is not understood ends the program
 * with the usage text. The game server has to come first, because the content server takes its
 * address.
 */
#include <asio.hpp>
#include <iostream>
#include <string_view>

#include "data/protocol/Packages.h"
#include "engine/assets/Resources.h"
#include "engine/base/Log.h"
#include "localserver/ContentServer.h"
#include "localserver/LocalServer.h"

int main(int argc, char** argv) {
    using game::localserver::LocalServer;
    LocalServer::Options options{.address = "127.0.0.1", .folder = "server"};
    // The resources and the default content are looked for beside the program, wherever it was
    // started from.
    const auto program = std::filesystem::read_symlink("/proc/self/exe").parent_path();
    auto content = program / "content-server";
    // A last name without a value gets an empty one, which the address and folder options refuse.
    for (int i = 1; i < argc; i += 2) {
        const std::string_view name = argv[i], value = i + 1 < argc ? argv[i + 1] : "";
        // The key is set here, while the condition is worked out; if it is refused, the usage text
        // follows.
        const bool isKeySet = name == "--scrambling" && game::PackageDefine::SetEncryptionKey(value);
        if (name == "--address" && !value.empty()) {
            options.address = value;
        } else if (name == "--data" && !value.empty()) {
            options.folder = value;
        } else if (name == "--content" && !value.empty()) {
            content = value;
        } else if (!isKeySet) {
            std::cerr << "usage: localserver [--address 127.0.0.1] [--data FOLDER] [--content FOLDER] "
                         "[--scrambling 48-HEX-DIGITS]\n"
                         "It knows no account's key: whoever reaches its address can play as anybody.\n";
            return 2;
        }
    }

    std::cout << "This server stands in for the game's real one, for one player on one machine." << std::endl;
    engine::Resources::AddFolder(program / "resources");
    const LocalServer server(options);
    if (!server.IsRunning()) return 1;
    const game::localserver::ContentServer files(server.Address(), content);
    if (!files.IsRunning()) return 1;
    engine::Log::Info("Listening at {0}, ports {1} and {2}. Accounts are kept in {3}.", server.Address(),
                      LocalServer::LoginPort, LocalServer::GamePort, options.folder.string());
    engine::Log::Info("The content of {0} is at {1}.", content.string(), files.Address());

    asio::io_context context;
    asio::signal_set signals(context, SIGINT, SIGTERM);
    // The handler has nothing to do. The pending wait alone keeps run() from returning, and after
    // a signal main ends and both servers are destroyed, the content server first.
    signals.async_wait([](std::error_code, int) {});
    context.run();
}
