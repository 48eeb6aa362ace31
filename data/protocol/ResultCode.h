#pragma once

#include <string>

// The codes stand in protocol/schema/ResultCode.pb.h. Code that only passes one on needs no more than this
// header.
namespace Msg {
enum ResultCode : int;
}

namespace game {

// "GemIsNotEnough", which is also the id of the text that the player reads. The number when it has no name.
std::string ResultCodeName(Msg::ResultCode result);

}  // namespace game
