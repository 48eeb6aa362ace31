#pragma once

namespace game {

// Lets the lists make their records as the classes of ExtendedRecords.h. Programs that use lists without a
// session (tools, tests) call this once.
void InstallRecordCreators();

}  // namespace game
