#pragma once

#include <optional>

#include "data/protocol/schema/GameData.pb.h"
#include "engine/controls/RecyclingList.h"
#include "engine/graphics/Image.h"
#include "engine/graphics/Text.h"
#include "framework/widget/CustomButton.h"
#include "game/avatar/SocialAvatarIcon.h"

namespace game {

// A member of a guild as a row, with buttons for what the player's rank lets him do to that member.
class GuildMemberListView : public engine::ListCell {
public:
    engine::Event<const Msg::GuildMemberInfo&> OnSetting, OnDismiss;

    // `appointer` is the player himself; empty when he isn't in this guild.
    void SetMemberInfo(int64_t guildId, const Msg::GuildMemberInfo& member,
                       const std::optional<Msg::GuildMemberInfo>& appointer);
    void SetRankNo(int32_t rank);  // a badge for the first three

    void Awake() override;

private:
    engine::Field<SocialAvatarIcon> _icon{this, "_icon"};
    engine::Field<engine::Image> _rankingIcon{this, "_rankingIcon"};
    engine::Field<engine::Text> _memberType{this, "_memberType"}, _name{this, "_name"},
        _trophy{this, "_trophy"}, _level{this, "Level/Text"};
    engine::Field<CustomButton> _btnInfo{this, "_btnInfo"}, _btnSetting{this, "_btnSetting"},
        _btnDismiss{this, "_btnDismiss"};

    Msg::GuildMemberInfo member_;
};

}  // namespace game
