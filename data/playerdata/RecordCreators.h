#pragma once

namespace game {

// Lets the lists make the records that know more than what the server sends. Whoever uses lists without a
// session (tools, tests) calls this once.
void InstallRecordCreators();

}  // namespace game
