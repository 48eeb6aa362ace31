#pragma once

#include "data/playerdata/Icons.h"
#include "game/assets/AsyncImage.h"

namespace game {

// The picture of a player or a guild, wherever one is shown. A player has a character in a border, and a pin;
// a guild its symbol on a pattern. Layouts take it from "Avatar/Icon":
//
//     _avatar->SetData(AvatarIconData(friend.IconData));
//     _avatar->SetIsVisibleExtraIcon(friend.IsVip);
class SocialAvatarIcon : public engine::Component {
public:
    void SetData(const AvatarIconData& data);
    void SetIsVisibleExtraIcon(bool isVisible);  // the mark of the VIP, where there is one

    // The icon's parts, for screens that change their look.
    engine::Image& IconBG() const { return *_iconBg; }
    engine::Image& Icon() const { return *_icon; }
    engine::Image& Boarder() const { return *_iconBoarder; }
    engine::Image& Pin() const { return *_iconPin; }

    void Awake() override;

protected:
    virtual void Build();  // draws _avatarData

    AvatarIconData _avatarData;
    AsyncImage _icon{this, "_icon"}, _iconBoarder{this, "_iconBoarder"}, _iconPin{this, "_iconPin"};

private:
    static void LoadGuildPicture(AsyncImage& part, int32_t id);

    AsyncImage _iconBg{this, "_iconBg"};
    engine::Field<engine::Image> _iconExtra{this, "_iconExtra", engine::Optional};
    bool isExtraVisible_ = false;
};

}  // namespace game
