#pragma once

namespace game {

void AddMasterDataClasses();

}  // namespace game
