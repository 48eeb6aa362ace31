/*
 * Copies the three numbers into the protocol's message; the type is cast unchecked, so it must
 * already be a PackObjType.
 */
#include "data/masterdata/PackObj.h"

#include "data/protocol/schema/GameData.pb.h"

namespace game {

PackObj::operator Msg::PackObjData() const {
    Msg::PackObjData data;
    data.set_type(static_cast<Msg::PackObjType>(Type));
    data.set_id(Id);
    data.set_num(Num);
    return data;
}

}  // namespace game
