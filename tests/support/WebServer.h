#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

// A web server for a test, which sets its files.
class WebServer {
public:
    WebServer();
    ~WebServer();

    const std::string& Address() const { return address_; }  // "http://127.0.0.1:41234"

    std::map<std::string, std::string> files;    // by path: "/News/index.html"
    std::map<std::string, std::string> lengths;  // what HEAD answers in place of their sizes; empty: nothing
    int missing = 404;                           // the status for all others

    std::vector<std::string> TakeRequests();  // the paths of all requests since the last call

private:
    struct Core;
    std::unique_ptr<Core> core_;
    std::string address_;
};
