/*
 * Declares the rows of the player and guild leaderboards. Each row keeps the entry, rank and
 * ranking type it was last given and draws itself from them, so SetData has to come before the
 * first useful RefreshCellView.
 */
#pragma once

#include "data/protocol/schema/GameData.pb.h"
#include "data/protocol/schema/PlayerData.pb.h"
#include "engine/controls/RecyclingList.h"
#include "engine/graphics/Image.h"
#include "engine/graphics/Text.h"
#include "framework/widget/CustomButton.h"
#include "framework/widget/LocalizeText.h"
#include "game/avatar/SocialAvatarIcon.h"
#include "game/avatar/SocialDefine.h"

namespace game {

// A row with a player. A tap opens DialogPlayerInfo.
class LeaderBoardPlayerListView : public engine::ListCell {
public:
    // The rank is worked out by the caller; the row only shows it.
    void SetData(Msg::SocialPlayerData player, int32_t rank, PlayerRankingType type);
    void RefreshCellView() override;
    void Awake() override;

private:
    using Text = engine::Field<engine::Text>;

    // The row's own copy, not a reference into the list's data: DialogLeaderBoard replaces that
    // data after a fetch, while rows may still be on the screen.
    Msg::SocialPlayerData _player;
    int32_t _rank = 0;
    PlayerRankingType _rankingType{};

    engine::Field<engine::Button> _btnInfo{this, "_btnInfo"};
    engine::Field<SocialAvatarIcon> _icon{this, "_icon"};
    engine::Field<engine::Image> _rankIcon{this, "_rankIcon"}, _rankTypeIcon{this, "_rankTypeIcon"},
        _friendIcon{this, "_friendIcon"};
    Text _name{this, "_name"}, _guild{this, "_guild"}, _rankNo{this, "_rankNo"}, _point{this, "_point"},
        _level{this, "Level/Text"};
};

// A row with a guild. A tap opens DialogGuildInfo.
class LeaderBoardGuildListView : public engine::ListCell {
public:
    // The type selects which of the guild's values is shown as its points, so it has to be the one
    // that the rank was computed for.
    void SetData(Msg::GuildInfo guild, int32_t rank, Msg::GuildRankType type);
    void RefreshCellView() override;
    void Awake() override;

private:
    using Text = engine::Field<engine::Text>;

    Msg::GuildInfo _guildData;
    int32_t _rank = 0;
    Msg::GuildRankType _rankType{};

    engine::Field<engine::Button> _btnInfo{this, "_btnInfo"};
    engine::Field<SocialAvatarIcon> _icon{this, "_icon"};
    engine::Field<engine::Image> _rankIcon{this, "_rankIcon"}, _rankTypeIcon{this, "_rankTypeIcon"};
    Text _name{this, "_name"}, _memberNum{this, "_memberNum"}, _rankNo{this, "_rankNo"},
        _point{this, "_point"};
    // Names the kind of points in _point; its text is chosen by _rankType.
    engine::Field<LocalizeText> _rankPointType{this, "_rankPointType"};
};

}  // namespace game
