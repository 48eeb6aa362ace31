#pragma once

#include <map>
#include <string>
#include <string_view>

#include "framework/util/Singleton.h"

namespace game {

// What differs from one deployment to the next: servers, store and community links, legal pages, developer
// keys. It comes from the resource "deployment.json", whose groups and names make the keys: "links.facebook".
class Deployment : public Singleton<Deployment> {
public:
    // Empty when the file lacks it, with a log line.
    static std::string Get(std::string_view key);
    // For this run only.
    static void Set(std::string_view key, std::string value);

private:
    friend class Singleton<Deployment>;
    Deployment();

    std::map<std::string, std::string, std::less<>> values_;
};

}  // namespace game
