#pragma once

#include <filesystem>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace game::localserver {

// The content server: gives the files of a folder over HTTP, on threads of its own.
class ContentServer {
public:
    static constexpr int Port = 6480;

    ContentServer(std::string ip, std::filesystem::path folder);
    ~ContentServer();

    // False when the address was taken.
    bool IsRunning() const;
    std::string Address() const;  // "http://127.0.0.1:6480"

    // --- For tests ---
    std::vector<std::string> Requests() const;  // so far: "GET /News/index.html"
    // From now on files whose paths contain `part` end halfway, and leave the client waiting.
    void StallAt(std::string_view part);
    bool IsStalling() const;  // a client waits for the rest of such a file

private:
    struct Core;
    std::unique_ptr<Core> core_;
};

}  // namespace game::localserver
