#pragma once

#include <atomic>
#include <condition_variable>
#include <cstdint>
#include <map>
#include <memory>
#include <mutex>
#include <optional>
#include <string>
#include <string_view>

#include "engine/base/Signal.h"
#include "engine/system/MainThread.h"

// How requests run: on one thread that they share. Only the engine's own sources look in here.
namespace engine {

struct HttpTransfer {
    // The request.
    std::string address, method, form;
    std::string formType;  // empty: the usual one
    int stallTime = 0;

    // The answer. Until `done` only the transfer's thread may touch it.
    std::string error, body, statusLine;
    int status = 0;
    std::map<std::string, std::string, std::less<>> headers;  // by names in lower case

    std::atomic<bool> done = false, cancelled = false;
    std::atomic<int64_t> received = 0, total = 0;
    Signal ended;  // touched on the main thread only
    std::optional<MainThread::Pending> pending{std::in_place};

    // For Http::GetAndWait, which blocks until `done`.
    std::mutex mutex;
    std::condition_variable isDone;

    std::string Header(std::string_view name) const;

    static void Start(std::shared_ptr<HttpTransfer> transfer);
    // Has the thread end the transfers that were cancelled.
    static void DropCancelled();
    // Cancels all, and ends the thread; the next transfer starts it again.
    static void StopAll();
};

}  // namespace engine
