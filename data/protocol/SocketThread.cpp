/*
 * Runs one io_context on a thread of its own, for all sockets.
 */
#include "data/protocol/SocketThread.h"

#include <asio/executor_work_guard.hpp>
#include <thread>

namespace game {

asio::io_context& SocketThread::Context() {
    struct Runner {
        asio::io_context context{1};
        // Keeps run() from returning while no socket has work.
        asio::executor_work_guard<asio::io_context::executor_type> work = asio::make_work_guard(context);
        // Declared last, since it uses the context as soon as it starts.
        std::thread thread{[this] { context.run(); }};

        ~Runner() {
            context.stop();
            thread.join();
        }
    };
    static Runner runner;
    return runner.context;
}

}  // namespace game
