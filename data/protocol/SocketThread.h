#pragma once

#include <asio/io_context.hpp>
#include <system_error>

#include "data/protocol/TcpClient.h"

namespace game {

// The thread on which the client's sockets live. It starts with the first of them.
class SocketThread {
public:
    static asio::io_context& Context();
};

SocketError ToSocketError(const std::error_code& error);

}  // namespace game
