#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/base/Signal.h"

namespace engine {

struct HttpTransfer;

// One request over HTTP. It runs on another thread; the frame never waits for it.
//
//     HttpRequest request = Http::Get(address);
//     co_await request;
//     if (request.IsFailed()) …
class HttpRequest {
public:
    HttpRequest() = default;

    bool IsDone() const;  // also when it failed or was cancelled
    // No answer, a status of 400 and above, a stall, or more than Http::MostBytes.
    bool IsFailed() const;
    const std::string& Error() const;  // empty when it went well
    int Status() const;                // 0 without an answer
    float Progress() const;            // 0 … 1; 0 while the size isn't known
    int64_t ReceivedBytes() const;
    const std::string& Body() const;  // once it is done
    // By name, in any letter case; empty when it wasn't sent.
    std::string Header(std::string_view name) const;

    void Cancel();         // routines that wait for it go on
    Signal Ended() const;  // also of one that failed

private:
    friend class Http;
    std::shared_ptr<HttpTransfer> transfer_;
};

class Http {
public:
    static constexpr int StallTime = 30;  // seconds without a byte, after which a transfer fails
    static constexpr int64_t MostBytes = int64_t{256} << 20;  // of one answer

    static HttpRequest Get(std::string_view address, int stallTime = StallTime);
    static HttpRequest Head(std::string_view address, int stallTime = StallTime);
    using Fields = std::vector<std::pair<std::string, std::string>>;
    // Sends the fields URL-encoded, in this order.
    static HttpRequest PostForm(std::string_view address, const Fields& fields);
    // A form as browsers send one with files in it: parts with a file's name are files.
    struct Part {
        std::string name, value, fileName = {};
    };
    static HttpRequest PostParts(std::string_view address, const std::vector<Part>& parts);
    // Blocks until the answer is there, for the few callers that can't go on without it.
    static HttpRequest GetAndWait(std::string_view address, int stallTime = StallTime);

    // "a b/ü" becomes "a%20b%2F%C3%BC", as a value in an address or a form.
    static std::string Encode(std::string_view text);
    // The same for a whole path, whose slashes stay.
    static std::string EncodePath(std::string_view path);

private:
    friend class Engine;
    static HttpRequest Start(std::string_view address, std::string_view method, int stallTime,
                             std::string form = {}, std::string formType = {});
    static void Stop();
};

}  // namespace engine
