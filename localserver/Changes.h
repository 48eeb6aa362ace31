#pragma once

namespace Msg {
class PlayerData;
}

namespace game::localserver {

// What the client needs to update its copy: changed records whole and marked as changed, changed entries of
// lists, and the markers of removed ones.
void WriteChanges(const Msg::PlayerData& before, const Msg::PlayerData& after, Msg::PlayerData& changes);

}  // namespace game::localserver
