#pragma once

#include <optional>

#include "data/protocol/schema/PlayerData.pb.h"
#include "engine/graphics/Text.h"
#include "engine/objects/Fields.h"
#include "framework/shared/PuzzleParameter.h"
#include "game/arena/PvpCharaCard.h"
#include "game/avatar/SocialAvatarIcon.h"

namespace game {

// The opponent's half of the arena's screen: his name, guild and rank, and the team that defends him.
class PeerView : public engine::Component {
public:
    void Show(const Msg::PvpPlayerData& peer);
    // Empty before the first call of Show.
    const std::optional<Msg::PvpPlayerData>& Peer() const { return peer_; }
    // Fills `battle` with the opponent's data.
    void WriteTo(PuzzleParameter& battle) const;

private:
    engine::Field<SocialAvatarIcon> _peerProfile{this, "_peerProfile"};
    engine::Field<engine::Text> _peerName{this, "_peerName"}, _peerGuildName{this, "_peerGuildName"},
        _peerLevel{this, "_peerLevel"}, _peerPower{this, "_peerPower"}, _peerTrophy{this, "_peerTrophy"},
        _peerRank{this, "_peerRank"};
    engine::Fields<PvpCharaCard> _peerCharaIcon{this, "_peerCharaIcon"};
    std::optional<Msg::PvpPlayerData> peer_;
};

}  // namespace game
