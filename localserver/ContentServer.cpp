#include "localserver/ContentServer.h"

#include <httplib.h>

#include <atomic>
#include <mutex>
#include <thread>

#include "engine/base/Log.h"
#include "engine/system/Files.h"

namespace game::localserver {

namespace {

constexpr int TooLarge = 413;

// Refuses a request whose body has no length, since the library would read all of it, and closes the
// connection. False for all other requests.
bool RefuseWithoutLength(const httplib::Request& request, httplib::Response& response) {
    if (!request.has_header("Transfer-Encoding")) return false;
    response.status = TooLarge;
    response.set_chunked_content_provider("text/plain", [](size_t, httplib::DataSink& sink) {
        sink.done();
        return false;
    });
    return true;
}

}  // namespace

struct ContentServer::Core {
    std::string ip;
    std::filesystem::path folder;
    httplib::Server server;
    std::thread thread;
    bool isRunning = false;

    std::atomic<bool> isEnding = false, isStalling = false;
    mutable std::mutex mutex;
    std::vector<std::string> requests;
    std::string stallsAt;

    // Records a request, and returns whether a test wants its file to end halfway.
    bool Record(const httplib::Request& request) {
        const std::lock_guard lock(mutex);
        requests.push_back(request.method + " " + request.path);
        return request.method == "GET" && !stallsAt.empty() &&
               request.path.find(stallsAt) != std::string::npos;
    }

    // Sends half of a file, and then nothing more. False when there is no such file.
    bool Stall(const httplib::Request& request, httplib::Response& response) {
        const auto bytes = engine::Files::Read(folder / request.path.substr(1));
        if (!bytes) return false;
        response.set_content_provider(bytes->size(), "application/octet-stream",
                                      [this, bytes = *bytes](size_t offset, size_t, httplib::DataSink& sink) {
                                          if (offset < bytes.size() / 2)
                                              return sink.write(bytes.data(), bytes.size() / 2);
                                          isStalling = true;
                                          while (!isEnding && sink.is_writable())
                                              std::this_thread::sleep_for(std::chrono::milliseconds(5));
                                          return false;
                                      });
        return true;
    }
};

ContentServer::ContentServer(std::string ip, std::filesystem::path folder) : core_(std::make_unique<Core>()) {
    core_->ip = std::move(ip);
    core_->folder = std::move(folder);
    httplib::Server& server = core_->server;
    // The library would let several servers share a port.
    server.set_socket_options([](socket_t socket) {
        const int yes = 1;
        setsockopt(socket, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof(yes));
    });
    server.set_keep_alive_timeout(1);  // seconds; stopping the server may take as long
    server.set_tcp_nodelay(true);
    server.set_payload_max_length(0);  // clients only download
    server.set_pre_routing_handler([this](const httplib::Request& request, httplib::Response& response) {
        using Response = httplib::Server::HandlerResponse;
        const bool isHandled = RefuseWithoutLength(request, response) ||
                               (core_->Record(request) && core_->Stall(request, response));
        return isHandled ? Response::Handled : Response::Unhandled;
    });
    core_->isRunning =
        server.set_mount_point("/", core_->folder.string()) && server.bind_to_port(core_->ip, Port);
    if (!core_->isRunning) {
        engine::Log::Error("The content of {0} can't be served at {1}, port {2}.", core_->folder.string(),
                           core_->ip, Port);
        return;
    }
    core_->thread = std::thread([this] { core_->server.listen_after_bind(); });
}

ContentServer::~ContentServer() {
    core_->isEnding = true;
    if (!core_->thread.joinable()) return;
    while (!core_->server.is_running()) std::this_thread::yield();  // else it would miss the call to stop
    core_->server.stop();
    core_->thread.join();
}

bool ContentServer::IsRunning() const { return core_->isRunning; }
std::string ContentServer::Address() const { return "http://" + core_->ip + ":" + std::to_string(Port); }

bool ContentServer::IsStalling() const { return core_->isStalling; }

std::vector<std::string> ContentServer::Requests() const {
    const std::lock_guard lock(core_->mutex);
    return core_->requests;
}

void ContentServer::StallAt(std::string_view part) {
    const std::lock_guard lock(core_->mutex);
    core_->stallsAt = part;
    core_->isStalling = false;
}

}  // namespace game::localserver
