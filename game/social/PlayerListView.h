#pragma once

#include "engine/controls/RecyclingList.h"
#include "engine/graphics/Image.h"
#include "engine/graphics/Text.h"
#include "framework/widget/CustomButton.h"
#include "game/avatar/SocialAvatarIcon.h"

namespace game {

// A row with another player. A tap opens DialogPlayerInfo.
class PlayerListView : public engine::ListCell {
public:
    int64_t VobId = 0;

    void SetData(int64_t vobId) {
        VobId = vobId;
        RefreshCellView();
    }
    void RefreshCellView() override;

    void Awake() override;

private:
    using Text = engine::Field<engine::Text>;

    engine::Field<SocialAvatarIcon> _avatarIcon{this, "_avatarIcon"},
        _avatarGuildIcon{this, "_avatarGuildIcon"};
    Text _name{this, "_name"}, _playTime{this, "_playTime"}, _guildName{this, "_guildName"},
        _trophy{this, "_trophy"}, _playerVobId{this, "_playerVobId"}, _level{this, "Level/Text"};
    engine::Field<engine::Image> _followStateIcon{this, "_followStateIcon"};
    engine::Field<engine::Button> _btnInfo{this, "_btnInfo"};
};

// A row with buttons to follow the player, or to stop following him.
class PlayerFollowListView : public PlayerListView {
public:
    engine::Event<int64_t> OnFollow, OnCancel;

    bool CanCancel = false;  // shows a button to stop following those whom the player follows

    void RefreshCellView() override;
    void Awake() override;

private:
    engine::Field<engine::Button> _btnFollow{this, "_btnFollow"}, _btnCancel{this, "_btnCancel"};
};

}  // namespace game
