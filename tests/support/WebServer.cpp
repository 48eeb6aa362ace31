/*
 * Answers requests on a thread of its own from the maps that the test fills, and notes each path.
 * The handler runs on the library's threads, so `requests` is used only under the mutex. `files`,
 * `lengths` and `missing` have no lock: set them while no request is under way.
 */
#include "tests/support/WebServer.h"

#include <httplib.h>

#include <mutex>
#include <thread>
#include <utility>

struct WebServer::Core {
    httplib::Server server;
    std::thread thread;
    std::mutex mutex;
    std::vector<std::string> requests;
};

WebServer::WebServer() : core_(std::make_unique<Core>()) {
    core_->server.set_keep_alive_max_count(1);  // or it would wait for the client to hang up
    const auto answer = [this](const httplib::Request& request, httplib::Response& response) {
        {
            const std::lock_guard lock(core_->mutex);  // several may come at once
            core_->requests.push_back(request.path);
        }
        const auto file = files.find(request.path);
        const auto length = lengths.find(request.path);
        if (file == files.end()) {
            response.status = missing;
        } else if (request.method == "HEAD" && length != lengths.end()) {
            // The library sends its own Content-Length, unless it doesn't know the length.
            response.set_chunked_content_provider("application/octet-stream",
                                                  [](size_t, httplib::DataSink&) { return true; });
            if (!length->second.empty()) response.set_header("Content-Length", length->second);
        } else {
            response.set_content(file->second, "application/octet-stream");
        }
    };
    // The library sends HEAD to the Get handlers too, which is why `answer` looks at the method.
    core_->server.Get("/.*", answer);
    core_->server.Post("/.*", answer);
    // The system picks a free port, so servers can run side by side; binding here makes the port
    // known before the thread starts.
    const int port = core_->server.bind_to_any_port("127.0.0.1");
    address_ = "http://127.0.0.1:" + std::to_string(port);
    core_->thread = std::thread([this] { core_->server.listen_after_bind(); });
    while (!core_->server.is_running()) std::this_thread::yield();
}

WebServer::~WebServer() {
    // Stopping makes listen_after_bind return; without it, join would wait forever.
    core_->server.stop();
    core_->thread.join();
}

std::vector<std::string> WebServer::TakeRequests() {
    const std::lock_guard lock(core_->mutex);
    // Reads and empties in one locked step, so no request is lost in between.
    return std::exchange(core_->requests, {});
}
