#pragma once

#include <vector>

#include "data/protocol/schema/GameData.pb.h"

namespace game::item {

// How much rice, iron, recruits and elixir the player's stores couldn't hold if he took these rewards now; 0
// for what fits. A store that is too full already counts, too, even if the rewards bring nothing for it.
std::vector<Msg::PackObjData> StoreOverflows(const std::vector<Msg::PackObjData>& rewards);
bool HasStoreOverflow(const std::vector<Msg::PackObjData>& rewards);

}  // namespace game::item
