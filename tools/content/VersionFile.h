#pragma once

#include <string>
#include <string_view>

namespace content {

// The list of a folder's files by which the client knows what to download: a line for each with its name,
// MD5, version and megabytes. The client fetches a file whose version has changed. Versions are computed from
// the content, so they change only with it, whichever machine made the files.
class VersionFile {
public:
    void Add(const std::string& name, std::string_view bytes);
    const std::string& Text() const { return text_; }

private:
    std::string text_;
};

}  // namespace content
