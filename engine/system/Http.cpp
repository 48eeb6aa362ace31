/*
 * Gives callers a handle to a transfer that runs on the shared transfer thread. Start fills the
 * transfer and passes it on; from then on the thread and all copies of the request share that one
 * object. Status, headers and body stay empty until `done` is set, because the thread may still be
 * writing them. Cancelling sets a flag that the thread acts on at its next round, while the
 * request counts as done at once.
 */
#include "engine/system/Http.h"

#include <curl/curl.h>

#include <algorithm>

#include "engine/base/Format.h"
#include "engine/base/Random.h"
#include "engine/system/HttpTransfer.h"

namespace engine {

// Returned by reference where there is no text to give, so it has to outlive every call.
static const std::string Nothing;

// A request that was never started counts as done, and as failed through its error text, so code
// that checks for the end doesn't wait forever.
bool HttpRequest::IsDone() const { return !transfer_ || transfer_->done || transfer_->cancelled; }
bool HttpRequest::IsFailed() const { return IsDone() && !Error().empty(); }

const std::string& HttpRequest::Error() const {
    static const std::string NoRequest = "No request", Cancelled = "Cancelled";
    if (!transfer_) return NoRequest;
    // Tested before `done`, since the thread still finishes a cancelled transfer later, and the
    // answer shouldn't change then.
    if (transfer_->cancelled) return Cancelled;
    return transfer_->done ? transfer_->error : Nothing;
}

int HttpRequest::Status() const { return transfer_ && transfer_->done ? transfer_->status : 0; }

float HttpRequest::Progress() const {
    if (IsDone()) return 1;
    // Read once, so that the test and the division see the same value while the thread updates it.
    // 512 of 2048 bytes give 0.25.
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
    return transfer_ && transfer_->done ? transfer_->Header(name) : "";
}

Signal HttpRequest::Ended() const { return transfer_ ? transfer_->ended : Signal::Raised(); }

void HttpRequest::Cancel() {
    if (IsDone()) return;
    // The flag must be set before the thread is woken, or its round could miss it and the transfer
    // would run on until the next.
    transfer_->cancelled = true;
    HttpTransfer::DropCancelled();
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
    // Comes last, since the thread may read the fields as soon as it has the transfer.
    HttpTransfer::Start(request.transfer_);
    return request;
}

HttpRequest Http::Get(std::string_view address, int stallTime) { return Start(address, "GET", stallTime); }
HttpRequest Http::Head(std::string_view address, int stallTime) { return Start(address, "HEAD", stallTime); }

HttpRequest Http::PostForm(std::string_view address, const Fields& fields) {
    std::string form;
    // Encoding keeps a "&" or "=" inside a value apart from the separators: a = "1 2" and b = "&"
    // become "a=1%202&b=%26".
    for (const auto& [name, value] : fields)
        form += (form.empty() ? "" : "&") + Encode(name) + "=" + Encode(value);
    // Without a form type, curl sends its own default, the one for URL-encoded forms.
    return Start(address, "POST", StallTime, std::move(form));
}

HttpRequest Http::PostParts(std::string_view address, const std::vector<Part>& parts) {
    // Between the parts stands a line that none of them can hold.
    std::string border;
    do border = Format("----part{0:X8}{1:X8}", Random::Range(0, INT32_MAX), Random::Range(0, INT32_MAX));
    while (std::any_of(parts.begin(), parts.end(),
                       [&](const Part& part) { return part.value.find(border) != std::string::npos; }));
    std::string form;
    for (const Part& part : parts) {
        // A part is a border line, its headers, an empty line and the value. The last border has
        // "--" behind it as well, which ends the form.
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
    // Waits for `done`, not for the signal: that one is raised on the main thread, which may be
    // the one blocked here. A transfer that ended before the wait is noticed at once.
    request.transfer_->isDone.wait(lock, [&] { return request.transfer_->done.load(); });
    return request;
}

std::string Http::Encode(std::string_view text) {
    // Empty text is kept from curl, which takes a length of 0 as a request to measure the string
    // itself.
    char* encoded =
        text.empty() ? nullptr : curl_easy_escape(nullptr, text.data(), static_cast<int>(text.size()));
    std::string result = encoded ? encoded : "";
    curl_free(encoded);
    return result;
}

std::string Http::EncodePath(std::string_view path) {
    std::string encoded = Encode(path);
    constexpr std::string_view Slash = "%2F";
    // "a b/c" comes in as "a%20b%2Fc" and leaves as "a%20b/c". A "%2F" that stood in the path
    // itself has become "%252F", which doesn't match and so survives.
    for (size_t at = 0; (at = encoded.find(Slash, at)) != encoded.npos;)
        encoded.replace(at, Slash.size(), "/");
    return encoded;
}

void Http::Stop() { HttpTransfer::StopAll(); }

}  // namespace engine
