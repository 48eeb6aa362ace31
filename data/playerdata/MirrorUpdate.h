#pragma once

#include "data/playerdata/Sync.h"

namespace game {

// Takes records and lists out of one message into the mirror, all with the same settings:
//
//     const MirrorUpdate update{syncType, isForceUpdateData};
//     const bool isChanged = update(BaseData, dataFrom.base_data());
struct MirrorUpdate {
    SyncType syncType;
    bool isForced;

    // Says whether a single record changed; nothing for a list.
    template <class Mirror, class Data>
    auto operator()(Mirror& mirror, const Data& data) const {
        return Mirror::CheckAndUpdateDirtyData(mirror, data, syncType, isForced);
    }
};

}  // namespace game
