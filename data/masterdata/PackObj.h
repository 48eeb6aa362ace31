#pragma once

#include <cstdint>

namespace Msg {
class PackObjData;
}

namespace game {

// A reward or a cost as the tables name it. It can be passed wherever the server's PackObjData is expected.
struct PackObj {
    int32_t Type = 0;  // a PackObjType
    int32_t Id = 0;
    int32_t Num = 0;

    operator Msg::PackObjData() const;
    bool operator==(const PackObj&) const = default;
};

}  // namespace game
