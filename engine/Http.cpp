/*
 * Runs HTTP transfers on one background thread with curl's multi interface. Http::Start fills an
 * HttpTransfer, which the request and the thread then share, and queues it; the thread hands it to
 * curl, gathers the answer in it and finishes it. The request shows error, body, status and
 * headers only once `done` is set, while the byte counts can be read at any time. The end is
 * signalled through MainThread, so it arrives when Engine::Step runs the posted callbacks.
 * GetAndWait blocks on the condition variable instead.
 */
#include "engine/Http.h"

#include <curl/curl.h>

#include <algorithm>
#include <atomic>
#include <condition_variable>
#include <mutex>
#include <optional>
#include <thread>

#include "engine/Format.h"
#include "engine/MainThread.h"
#include "engine/Random.h"
#include "engine/System.h"

namespace engine {
namespace {

// Changes ASCII letters only, whatever the locale. Header names are stored and looked up in this
// form, so their case doesn't matter.
std::string Lower(std::string_view text) {
    std::string lower(text);
    for (char& c : lower)
        if (c >= 'A' && c <= 'Z') c += 32;
    return lower;
}

std::string_view Trim(std::string_view text) {
    const size_t begin = text.find_first_not_of(" \t\r\n");
    // For " OK\r\n" the first kept character is at 1 and the last at 2, which makes a length of 2.
    return begin == text.npos ? "" : text.substr(begin, text.find_last_not_of(" \t\r\n") - begin + 1);
}

}  // namespace

struct HttpTransfer {
    // What is asked.
    std::string address, method, form;
    std::string formType;  // empty: curl's own
    int stallTime = Http::StallTime;
    // curl keeps only a pointer to this list, so it belongs to the transfer, which outlives the
    // handle.
    std::unique_ptr<curl_slist, decltype(&curl_slist_free_all)> sentHeaders{nullptr, &curl_slist_free_all};

    // The answer. It is the transfer's own until `done`.
    std::string error, body, statusLine;
    int status = 0;
    std::map<std::string, std::string, std::less<>> headers;

    std::atomic<bool> done = false, cancelled = false;
    std::atomic<int64_t> received = 0, total = 0;
    Signal ended;  // touched on the main thread only
    std::optional<MainThread::Pending> pending{std::in_place};

    std::mutex mutex;
    std::condition_variable isDone;

    // Called by curl, with this as `user`.
    static size_t OnBody(char* bytes, size_t, size_t count, void* user) {
        std::string& body = static_cast<HttpTransfer*>(user)->body;
        // Counts what really arrives, as an answer need not announce its length. curl takes the
        // short count for a write error, which End words as too large.
        if (static_cast<int64_t>(body.size() + count) > Http::MostBytes) return 0;  // ends the transfer
        body.append(bytes, count);
        return count;
    }
    static size_t OnHeader(char* bytes, size_t, size_t count, void* user) {
        static_cast<HttpTransfer*>(user)->AddHeader(Trim({bytes, count}));
        return count;
    }
    // Any result but 0 would abort the transfer. The total is 0 as long as the length is unknown.
    static int OnProgress(void* user, curl_off_t total, curl_off_t received, curl_off_t, curl_off_t) {
        static_cast<HttpTransfer*>(user)->total = total;
        static_cast<HttpTransfer*>(user)->received = received;
        return 0;
    }
    void AddHeader(std::string_view line) {
        if (line.starts_with("HTTP/")) {
            // Another answer begins, perhaps after a redirection.
            headers.clear();
            // "HTTP/1.1 404 Not Found" leaves "404 Not Found". Without a space, the minimum gives
            // an empty text, where substr would throw for npos.
            statusLine = Trim(line.substr(std::min(line.find(' '), line.size())));
        } else if (const size_t colon = line.find(':'); colon != line.npos) {
            // Splits at the first colon, so the value may hold more of them. Of a repeated header
            // the last one stays.
            headers[Lower(line.substr(0, colon))] = Trim(line.substr(colon + 1));
        }
    }

    // Runs on the transfer thread. The posted callback holds `self`, so the transfer lives until
    // the signal is raised, even if no request refers to it any more.
    void Finish(const std::shared_ptr<HttpTransfer>& self, std::string why) {
        error = std::move(why);
        {
            // Without the lock, `done` could change just after GetAndWait has checked it and
            // before it sleeps, and the wake-up would be lost.
            const std::lock_guard lock(mutex);
            done = true;
        }
        isDone.notify_all();
        MainThread::Post([self] { self->ended.Raise(); });
        // Let go only after the signal has been posted, so that there is no gap between the two.
        pending.reset();
    }
};

namespace {

// The thread that all transfers share.
class TransferThread {
public:
    void Add(std::shared_ptr<HttpTransfer> transfer) {
        const std::lock_guard lock(mutex_);
        if (!thread_.joinable()) {
            // Static, as the thread may be started again after a Stop, but curl is set up once per
            // process.
            static const CURLcode initialised = curl_global_init(CURL_GLOBAL_DEFAULT);
            (void)initialised;
            multi_ = curl_multi_init();
            curl_multi_setopt(multi_, CURLMOPT_MAX_HOST_CONNECTIONS, 4L);
            ending_ = false;
            thread_ = std::thread([this] { Run(); });
        }
        waiting_.push_back(std::move(transfer));
        // Otherwise a quiet thread would notice the new transfer only when its poll runs out, up
        // to a second later.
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
            // Moved out so that the join happens without the mutex: the thread needs it in
            // TakeWaiting, and both would wait forever. It also leaves `thread_` empty, so the
            // next Add starts a new one.
            thread = std::move(thread_);
        }
        thread.join();
        curl_multi_cleanup(multi_);
    }

private:
    struct Running {
        CURL* handle;
        std::shared_ptr<HttpTransfer> transfer;
    };

    // Each round takes new and cancelled transfers, lets curl work, finishes what is complete and
    // sleeps until there is traffic, a wake-up or a second has passed. What still runs at the end
    // is finished as cancelled, which also frees whoever waits for it.
    void Run() {
        while (TakeWaiting()) {
            int running = 0, left = 0;
            curl_multi_perform(multi_, &running);
            while (const CURLMsg* message = curl_multi_info_read(multi_, &left))
                if (message->msg == CURLMSG_DONE) End(message->easy_handle, message->data.result);
            curl_multi_poll(multi_, nullptr, 0, 1000, nullptr);
        }
        while (!running_.empty()) End(running_.back().handle, CURLE_ABORTED_BY_CALLBACK);
    }

    // Begins what was asked for and drops what was cancelled. False when it is time to end.
    bool TakeWaiting() {
        std::vector<std::shared_ptr<HttpTransfer>> begin;
        {
            const std::lock_guard lock(mutex_);
            // Taken in one go, so that Add isn't held up while the handles are made.
            begin.swap(waiting_);
        }
        for (auto& transfer : begin) Begin(std::move(transfer));
        // Backwards, because End erases the entry: when 2 of 0 to 2 goes, 1 and 0 keep their
        // places.
        for (size_t i = running_.size(); i-- > 0;)
            if (running_[i].transfer->cancelled) End(running_[i].handle, CURLE_ABORTED_BY_CALLBACK);
        // Asked only after the new transfers have begun, so that Run can finish those as
        // cancelled, too.
        return !ending_;
    }

    void Begin(std::shared_ptr<HttpTransfer> transfer) {
        CURL* handle = curl_easy_init();
        // curl_easy_setopt takes variable arguments and can't convert them: numbers must arrive as
        // long or curl_off_t, hence the 1L and the casts.
        const auto set = [&](CURLoption option, auto value) { curl_easy_setopt(handle, option, value); };
        set(CURLOPT_URL, transfer->address.c_str());
        set(CURLOPT_PROTOCOLS_STR, "http,https");  // of redirections, too
        set(CURLOPT_FOLLOWLOCATION, 1L);
        set(CURLOPT_MAXREDIRS, 10L);
        set(CURLOPT_NOSIGNAL, 1L);
        // Limits connecting and standing still, not the whole duration: a slow download goes on as
        // long as bytes keep coming.
        const long stallSeconds = transfer->stallTime;
        set(CURLOPT_CONNECTTIMEOUT, stallSeconds);
        set(CURLOPT_LOW_SPEED_LIMIT, 1L);
        set(CURLOPT_LOW_SPEED_TIME, stallSeconds);
        set(CURLOPT_MAXFILESIZE_LARGE, static_cast<curl_off_t>(Http::MostBytes));
        set(CURLOPT_USERAGENT, userAgent_.c_str());
        set(CURLOPT_WRITEFUNCTION, &HttpTransfer::OnBody);
        set(CURLOPT_WRITEDATA, transfer.get());
        set(CURLOPT_HEADERFUNCTION, &HttpTransfer::OnHeader);
        set(CURLOPT_HEADERDATA, transfer.get());
        set(CURLOPT_NOPROGRESS, 0L);
        set(CURLOPT_XFERINFOFUNCTION, &HttpTransfer::OnProgress);
        set(CURLOPT_XFERINFODATA, transfer.get());
        if (transfer->method == "HEAD") {
            set(CURLOPT_NOBODY, 1L);
            set(CURLOPT_IGNORE_CONTENT_LENGTH,
                1L);  // a senseless one is no reason to fail: nothing follows it
        }
        // curl reads the form where it lies, without a copy, so it must stay unchanged until End.
        // The size is given because the form may hold zero bytes, at which curl would otherwise
        // stop.
        if (transfer->method == "POST") {
            set(CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(transfer->form.size()));
            set(CURLOPT_POSTFIELDS, transfer->form.c_str());
            if (!transfer->formType.empty()) {
                transfer->sentHeaders.reset(
                    curl_slist_append(nullptr, ("Content-Type: " + transfer->formType).c_str()));
                set(CURLOPT_HTTPHEADER, transfer->sentHeaders.get());
            }
        }
        // Moves the transfer away, so this has to be its last use here. The raw pointers given to
        // curl stay good, since `running_` keeps the object itself in place.
        running_.push_back({handle, std::move(transfer)});
        curl_multi_add_handle(multi_, handle);
    }

    void End(CURL* handle, CURLcode result) {
        const auto found = std::find_if(running_.begin(), running_.end(),
                                        [=](const Running& running) { return running.handle == handle; });
        // Taken out before the entry is erased, which might otherwise destroy the transfer before
        // Finish.
        const auto transfer = std::move(found->transfer);
        running_.erase(found);
        long status = 0;
        // Has to be read before the handle is cleaned up. It stays 0 when no answer came.
        curl_easy_getinfo(handle, CURLINFO_RESPONSE_CODE, &status);
        curl_multi_remove_handle(multi_, handle);
        curl_easy_cleanup(handle);
        std::string error;
        if (result != CURLE_OK) {
            // An answer of 400 or more is no failure for curl, so its status line becomes the
            // error, such as "404 Not Found".
            const bool isTooLarge = result == CURLE_FILESIZE_EXCEEDED || result == CURLE_WRITE_ERROR;
            error = result == CURLE_ABORTED_BY_CALLBACK ? "Cancelled"
                    : isTooLarge                        ? "The answer is too large"
                                                        : curl_easy_strerror(result);
        } else if (status >= 400) {
            error = transfer->statusLine;
        }
        // Must be set before Finish, since the request may read it as soon as `done` is set.
        transfer->status = static_cast<int>(status);
        transfer->Finish(transfer, std::move(error));
    }

    std::mutex mutex_;
    std::thread thread_;
    std::vector<std::shared_ptr<HttpTransfer>> waiting_;
    std::atomic<bool> ending_ = false;
    // Made with the first use of Transfers, so the version has to be known by then.
    const std::string userAgent_ = "Hexhaven/" + System::AppVersion();

    // Of the thread.
    CURLM* multi_ = nullptr;
    std::vector<Running> running_;
};

TransferThread& Transfers() {
    static auto* thread = new TransferThread;  // it may run until the very end
    return *thread;
}

}  // namespace

// --- HttpRequest -----------------------------------------------------------------------------------------

static const std::string Nothing;

// A cancelled request counts as done at once, though the thread may still be busy with it. So does
// one that was never started, which fails with "No request".
bool HttpRequest::IsDone() const { return !transfer_ || transfer_->done || transfer_->cancelled; }
bool HttpRequest::IsFailed() const { return IsDone() && !Error().empty(); }

const std::string& HttpRequest::Error() const {
    static const std::string NoRequest = "No request", Cancelled = "Cancelled";
    if (!transfer_) return NoRequest;
    if (transfer_->cancelled) return Cancelled;
    return transfer_->done ? transfer_->error : Nothing;
}

int HttpRequest::Status() const { return transfer_ && transfer_->done ? transfer_->status : 0; }

float HttpRequest::Progress() const {
    if (IsDone()) return 1;
    // 50 of 200 bytes give 0.25. With an unknown total it stays at 0 and jumps to 1 at the end.
    const int64_t total = transfer_->total;
    return total > 0
               ? static_cast<float>(static_cast<double>(transfer_->received) / static_cast<double>(total))
               : 0;
}

int64_t HttpRequest::ReceivedBytes() const { return transfer_ ? transfer_->received.load() : 0; }
const std::string& HttpRequest::Body() const {
    return transfer_ && transfer_->done ? transfer_->body : Nothing;
}

std::string HttpRequest::Header(std::string_view name) const {
    if (!transfer_ || !transfer_->done) return {};
    const auto found = transfer_->headers.find(Lower(name));
    return found == transfer_->headers.end() ? "" : found->second;
}

// Without a transfer nothing would ever raise it, so whoever waits gets a signal that already is.
Signal HttpRequest::Ended() const { return transfer_ ? transfer_->ended : Signal::Raised(); }

void HttpRequest::Cancel() {
    if (IsDone()) return;
    // Set before the wake-up, so that the thread finds it in the round that follows.
    transfer_->cancelled = true;
    Transfers().Wake();
    transfer_->ended.Cut();
}

// --- Http ------------------------------------------------------------------------------------------------

HttpRequest Http::Start(std::string_view address, std::string_view method, int stallTime, std::string form,
                        std::string formType) {
    HttpRequest request;
    request.transfer_ = std::make_shared<HttpTransfer>();
    request.transfer_->address = address;
    request.transfer_->method = method;
    request.transfer_->form = std::move(form);
    request.transfer_->formType = std::move(formType);
    request.transfer_->stallTime = stallTime;
    // Comes last: from here on the thread may read the transfer, and it does so without a lock.
    Transfers().Add(request.transfer_);
    return request;
}

HttpRequest Http::Get(std::string_view address, int stallTime) { return Start(address, "GET", stallTime); }
HttpRequest Http::Head(std::string_view address, int stallTime) { return Start(address, "HEAD", stallTime); }

HttpRequest Http::PostForm(std::string_view address, const Fields& fields) {
    std::string form;
    // The fields "a b" = "1" and "c" = "2" become "a%20b=1&c=2".
    for (const auto& [name, value] : fields)
        form += (form.empty() ? "" : "&") + Encode(name) + "=" + Encode(value);
    return Start(address, "POST", StallTime, std::move(form));
}

HttpRequest Http::PostParts(std::string_view address, const std::vector<Part>& parts) {
    // Between the parts stands a line that none of them can hold.
    std::string border;
    do border = Format("----part{0:X8}{1:X8}", Random::Range(0, INT32_MAX), Random::Range(0, INT32_MAX));
    while (std::any_of(parts.begin(), parts.end(),
                       [&](const Part& part) { return part.value.find(border) != std::string::npos; }));
    std::string form;
    // In the body each border has two more dashes in front, and the last one two behind it as
    // well; the content type names it without them.
    for (const Part& part : parts) {
        form += "--" + border + "\r\nContent-Disposition: form-data; name=\"" + part.name + "\"";
        if (!part.fileName.empty())
            form += "; filename=\"" + Encode(part.fileName) + "\"\r\nContent-Type: application/octet-stream";
        form += "\r\n\r\n" + part.value + "\r\n";
    }
    return Start(address, "POST", StallTime, form + "--" + border + "--\r\n",
                 "multipart/form-data; boundary=" + border);
}

HttpRequest Http::GetAndWait(std::string_view address, int stallTime) {
    HttpRequest request = Get(address, stallTime);
    std::unique_lock lock(request.transfer_->mutex);
    // Waits for `done`, not for the signal: that is raised on the main thread, which would never
    // get to it while blocked here. A transfer that has already ended returns at once.
    request.transfer_->isDone.wait(lock, [&] { return request.transfer_->done.load(); });
    return request;
}

std::string Http::Encode(std::string_view text) {
    // For curl a length of 0 means "measure it yourself", which a view without a closing zero
    // doesn't allow, so empty text is kept away from it.
    char* encoded =
        text.empty() ? nullptr : curl_easy_escape(nullptr, text.data(), static_cast<int>(text.size()));
    std::string result = encoded ? encoded : "";
    curl_free(encoded);
    return result;
}

std::string Http::EncodePath(std::string_view path) {
    // "a b/c" becomes "a%20b%2Fc" and then "a%20b/c". A "%2F" already in the path is encoded as
    // "%252F", which the search doesn't match.
    std::string encoded = Encode(path);
    constexpr std::string_view Slash = "%2F";
    for (size_t at = 0; (at = encoded.find(Slash, at)) != encoded.npos;)
        encoded.replace(at, Slash.size(), "/");
    return encoded;
}

void Http::Stop() { Transfers().Stop(); }

}  // namespace engine
