/*
 * Gives the text for a result code by handing it to ShortName.
 */
#include "protocol/ResultCode.h"

#include "protocol/ShortName.h"
#include "protocol/schema/ResultCode.pb.h"

namespace game {

std::string ResultCodeName(Msg::ResultCode result) { return ShortName(result); }

}  // namespace game
