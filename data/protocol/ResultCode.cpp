/*
 * Gives a result code its readable name, taken from ShortName.
 */
#include "data/protocol/ResultCode.h"

#include "data/protocol/ShortName.h"
#include "data/protocol/schema/ResultCode.pb.h"

namespace game {

std::string ResultCodeName(Msg::ResultCode result) { return ShortName(result); }

}  // namespace game
