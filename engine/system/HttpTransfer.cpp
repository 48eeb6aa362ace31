/*
 * Runs all HTTP transfers on one thread with curl's multi interface. Other threads only queue a
 * transfer, wake the thread or stop it; the thread empties the queue, gives each transfer a curl
 * handle and lets curl call back with headers, body and progress. Whatever it has begun leaves
 * through End, be it complete, failed, cancelled or cut short by a stop, and Finish then tells
 * those who wait. A mutex guards the queue and the thread's start and stop, while the list of
 * running transfers needs none, as only the thread touches it.
 */
#include "engine/system/HttpTransfer.h"

#include <curl/curl.h>

#include <algorithm>
#include <thread>
#include <vector>

#include "engine/base/FromText.h"
#include "engine/system/Http.h"
#include "engine/system/System.h"

namespace engine {
namespace {

// Changes ASCII letters only, whatever the locale, which is enough for the names of headers.
std::string Lower(std::string_view text) {
    std::string lower(text);
    for (char& c : lower)
        if (c >= 'A' && c <= 'Z') c += 32;
    return lower;
}

// --- What curl calls, with the transfer as `user` --------------------------------------------------------

size_t OnBody(char* bytes, size_t, size_t count, void* user) {
    std::string& body = static_cast<HttpTransfer*>(user)->body;
    // An answer may come without announcing its length, so the limit is kept here too. Curl turns
    // the short count into CURLE_WRITE_ERROR.
    if (static_cast<int64_t>(body.size() + count) > Http::MostBytes) return 0;  // ends the transfer
    body.append(bytes, count);
    return count;
}

size_t OnHeader(char* bytes, size_t, size_t count, void* user) {
    auto& transfer = *static_cast<HttpTransfer*>(user);
    const std::string_view line = Trimmed({bytes, count});
    if (line.starts_with("HTTP/")) {
        // Another answer begins, perhaps after a redirection.
        transfer.headers.clear();
        // "HTTP/1.1 404 Not Found" leaves "404 Not Found", which End uses as the error text.
        // Without a space, the minimum turns npos into the line's length, so substr gives an empty
        // text instead of throwing.
        transfer.statusLine = Trimmed(line.substr(std::min(line.find(' '), line.size())));
    } else if (const size_t colon = line.find(':'); colon != line.npos) {
        // Split at the first colon, so an address in the value keeps its own. Lower case lets
        // Header find the name in any case; when a name comes twice, the last value stays.
        transfer.headers[Lower(line.substr(0, colon))] = Trimmed(line.substr(colon + 1));
    }
    return count;
}

int OnProgress(void* user, curl_off_t total, curl_off_t received, curl_off_t, curl_off_t) {
    // Curl gives a total of 0 while the size isn't known, which Progress relies on.
    static_cast<HttpTransfer*>(user)->total = total;
    static_cast<HttpTransfer*>(user)->received = received;
    return 0;
}

void Finish(const std::shared_ptr<HttpTransfer>& transfer, std::string error) {
    // Everything that callers read must be in place before `done` is set, since they read it
    // without the lock.
    transfer->error = std::move(error);
    {
        // Without the lock, `done` could change between the test in GetAndWait and its sleep, and
        // the notification would be lost.
        const std::lock_guard lock(transfer->mutex);
        transfer->done = true;
    }
    transfer->isDone.notify_all();
    MainThread::Post([transfer] { transfer->ended.Raise(); });
    transfer->pending.reset();
}

// The thread that all transfers share.
class TransferThread {
public:
    void Add(std::shared_ptr<HttpTransfer> transfer) {
        const std::lock_guard lock(mutex_);
        // The thread starts with the first transfer, and again with the first one after a stop.
        if (!thread_.joinable()) {
            // Being static, this runs once, however often the thread is started again.
            static const CURLcode initialised = curl_global_init(CURL_GLOBAL_DEFAULT);
            (void)initialised;
            multi_ = curl_multi_init();
            curl_multi_setopt(multi_, CURLMOPT_MAX_HOST_CONNECTIONS, 4L);
            ending_ = false;
            // Started after `multi_` and `ending_` are set, since Run uses both. Its first step
            // needs the mutex held here, so it already finds the transfer queued below.
            thread_ = std::thread([this] { Run(); });
        }
        waiting_.push_back(std::move(transfer));
        // Cuts the thread's poll short; otherwise the transfer might wait for up to a second. This
        // is a call that curl allows from other threads.
        curl_multi_wakeup(multi_);
    }

    void Wake() {
        const std::lock_guard lock(mutex_);
        if (thread_.joinable()) curl_multi_wakeup(multi_);
    }

    void Stop() {
        std::thread thread;
        {
            const std::lock_guard lock(mutex_);
            if (!thread_.joinable()) return;
            ending_ = true;
            curl_multi_wakeup(multi_);
            // Moved out so that the join happens without the lock. The thread takes the same mutex
            // in TakeWaiting, and joining while holding it could block both forever.
            thread = std::move(thread_);
        }
        thread.join();
        curl_multi_cleanup(multi_);
    }

private:
    using Headers = std::unique_ptr<curl_slist, decltype(&curl_slist_free_all)>;
    // Keeps alive what the handle points to until End: curl copies neither the form nor the list
    // of headers, and its callbacks get a bare pointer to the transfer.
    struct Running {
        CURL* handle;
        std::shared_ptr<HttpTransfer> transfer;
        Headers headers;  // of the request
    };

    void Run() {
        while (TakeWaiting()) {
            int running = 0, left = 0;
            curl_multi_perform(multi_, &running);
            while (const CURLMsg* message = curl_multi_info_read(multi_, &left))
                if (message->msg == CURLMSG_DONE) End(message->easy_handle, message->data.result);
            // Sleeps until a socket has something to do, a wake-up comes or a second has passed.
            curl_multi_poll(multi_, nullptr, 0, 1000, nullptr);
        }
        while (!running_.empty()) End(running_.back().handle, CURLE_ABORTED_BY_CALLBACK);
    }

    // Begins the waiting transfers, and ends the cancelled ones. False when the thread has to end.
    bool TakeWaiting() {
        std::vector<std::shared_ptr<HttpTransfer>> begin;
        {
            const std::lock_guard lock(mutex_);
            // The swap keeps the lock short: callers of Add don't wait while handles are set up.
            begin.swap(waiting_);
        }
        for (auto& transfer : begin) Begin(std::move(transfer));
        // Goes backwards because End erases the entry: those that move down have been looked at
        // already.
        for (size_t i = running_.size(); i-- > 0;)
            if (running_[i].transfer->cancelled) End(running_[i].handle, CURLE_ABORTED_BY_CALLBACK);
        return !ending_;
    }

    void Begin(std::shared_ptr<HttpTransfer> transfer) {
        CURL* handle = curl_easy_init();
        // Curl reads the value as a variadic argument, so its type must be exact: numbers are
        // passed as long or curl_off_t, not as int.
        const auto set = [&](CURLoption option, auto value) { curl_easy_setopt(handle, option, value); };
        set(CURLOPT_URL, transfer->address.c_str());
        set(CURLOPT_PROTOCOLS_STR, "http,https");  // of redirections, too
        set(CURLOPT_FOLLOWLOCATION, 1L);
        set(CURLOPT_MAXREDIRS, 10L);
        set(CURLOPT_NOSIGNAL, 1L);
        // Limits both connecting and silence: with 30, a transfer fails when it hasn't connected
        // after 30 seconds, or when it stays below one byte a second for that long. One that keeps
        // moving may take any time.
        const long stallSeconds = transfer->stallTime;
        set(CURLOPT_CONNECTTIMEOUT, stallSeconds);
        set(CURLOPT_LOW_SPEED_LIMIT, 1L);
        set(CURLOPT_LOW_SPEED_TIME, stallSeconds);
        set(CURLOPT_MAXFILESIZE_LARGE, static_cast<curl_off_t>(Http::MostBytes));
        set(CURLOPT_USERAGENT, userAgent_.c_str());
        set(CURLOPT_WRITEFUNCTION, &OnBody);
        set(CURLOPT_WRITEDATA, transfer.get());
        set(CURLOPT_HEADERFUNCTION, &OnHeader);
        set(CURLOPT_HEADERDATA, transfer.get());
        set(CURLOPT_NOPROGRESS, 0L);
        set(CURLOPT_XFERINFOFUNCTION, &OnProgress);
        set(CURLOPT_XFERINFODATA, transfer.get());
        if (transfer->method == "HEAD") {
            set(CURLOPT_NOBODY, 1L);
            // A wrong length does no harm, since the answer to HEAD has no body.
            set(CURLOPT_IGNORE_CONTENT_LENGTH, 1L);
        }
        Headers headers(nullptr, &curl_slist_free_all);
        // The size is given because a file's bytes may contain zeros, at which curl would
        // otherwise end the form.
        if (transfer->method == "POST") {
            set(CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(transfer->form.size()));
            set(CURLOPT_POSTFIELDS, transfer->form.c_str());
            if (!transfer->formType.empty()) {
                headers.reset(curl_slist_append(nullptr, ("Content-Type: " + transfer->formType).c_str()));
                set(CURLOPT_HTTPHEADER, headers.get());
            }
        }
        // The pointers handed to curl stay valid through these moves, and when the vector grows,
        // since only the owners move and not what they own.
        running_.push_back({handle, std::move(transfer), std::move(headers)});
        curl_multi_add_handle(multi_, handle);
    }

    void End(CURL* handle, CURLcode result) {
        const auto found = std::find_if(running_.begin(), running_.end(),
                                        [=](const Running& running) { return running.handle == handle; });
        // Holds the transfer and its headers until the end of this method, after the handle that
        // points to them is gone.
        const Running ended = std::move(*found);
        running_.erase(found);
        HttpTransfer& transfer = *ended.transfer;
        long status = 0;
        // Has to be read before the cleanup frees the handle. It stays 0 when no answer came.
        curl_easy_getinfo(handle, CURLINFO_RESPONSE_CODE, &status);
        curl_multi_remove_handle(multi_, handle);
        curl_easy_cleanup(handle);
        std::string error;
        if (result != CURLE_OK) {
            // The first is curl's own refusal by size, the second the one from OnBody.
            const bool isTooLarge = result == CURLE_FILESIZE_EXCEEDED || result == CURLE_WRITE_ERROR;
            error = result == CURLE_ABORTED_BY_CALLBACK ? "Cancelled"
                    : isTooLarge                        ? "The answer is too large"
                                                        : curl_easy_strerror(result);
        } else if (status >= 400) {
            error = transfer.statusLine;
        }
        // Must precede Finish, after which other threads may read it.
        transfer.status = static_cast<int>(status);
        Finish(ended.transfer, std::move(error));
    }

    std::mutex mutex_;
    std::thread thread_;
    std::vector<std::shared_ptr<HttpTransfer>> waiting_;
    // Atomic, since TakeWaiting reads it after it has released the lock.
    std::atomic<bool> ending_ = false;
    const std::string userAgent_ = System::Options().name + "/" + System::AppVersion();

    // Only the transfer thread uses these. Others just wake it through `multi_`.
    CURLM* multi_ = nullptr;
    std::vector<Running> running_;
};

TransferThread& Transfers() {
    static auto* thread = new TransferThread;  // never freed: it may run until the very end
    return *thread;
}

}  // namespace

std::string HttpTransfer::Header(std::string_view name) const {
    const auto found = headers.find(Lower(name));
    return found == headers.end() ? "" : found->second;
}

void HttpTransfer::Start(std::shared_ptr<HttpTransfer> transfer) { Transfers().Add(std::move(transfer)); }
// Waking is enough: the thread's next round finds the flag on the transfer by itself.
void HttpTransfer::DropCancelled() { Transfers().Wake(); }
void HttpTransfer::StopAll() { Transfers().Stop(); }

}  // namespace engine
