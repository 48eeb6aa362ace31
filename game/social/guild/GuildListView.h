#pragma once

#include "data/protocol/schema/GameData.pb.h"
#include "engine/controls/Button.h"
#include "engine/controls/RecyclingList.h"
#include "engine/graphics/Image.h"
#include "engine/graphics/Text.h"
#include "game/avatar/SocialAvatarIcon.h"
#include "game/avatar/SocialDefine.h"

namespace game {

// A row with a guild. A tap opens DialogGuildInfo.
class GuildListView : public engine::ListCell {
public:
    // Shows the titan's points when the list is sorted by them, else the trophies.
    void SetGuildInfo(const Msg::GuildInfo& guild, GuildSortType sortType);

    void Awake() override;

private:
    using Text = engine::Field<engine::Text>;

    engine::Field<SocialAvatarIcon> _guildIcon{this, "_guildIcon"};
    engine::Field<engine::Button> _btnInfo{this, "_btnInfo"};
    Text _guildName{this, "_guildName"}, _memberNum{this, "_memberNum"}, _paramTitle{this, "_paramTitle"},
        _paramNum{this, "_paramNum"};
    engine::Field<engine::Image> _paramIcon{this, "_paramIcon"};

    int64_t guildId_ = 0;
};

// A guild in a narrow bar, with the number of members who are online.
class GuildListSimpleView : public engine::Component {
public:
    void SetGuildInfo(const Msg::GuildInfo& guild, int32_t onlineMemberCount);

    void Awake() override;

private:
    engine::Field<SocialAvatarIcon> _guildIcon{this, "_guildIcon"};
    engine::Field<engine::Button> _btnInfo{this, "_btnInfo"};
    engine::Field<engine::Text> _guildName{this, "_guildName"}, _trophy{this, "_trophy"},
        _onlineMemberNum{this, "_onlineMemberNum"};

    int64_t guildId_ = 0;
};

}  // namespace game
