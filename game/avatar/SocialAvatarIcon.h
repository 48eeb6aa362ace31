#pragma once

#include <array>
#include <functional>

#include "data/playerdata/Icons.h"
#include "engine/graphics/Image.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Routine.h"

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
    void OnDestroy() override;

protected:
    virtual void Build();  // draws _avatarData

    // A part is hidden until its picture is loaded, and stays hidden when there is none.
    using OnPicture = std::function<void(engine::SpriteRef)>;
    void Show(engine::Image& part, engine::SpriteRef picture);
    void Load(AvatarIconData::Element element, engine::Image& part,
              const std::function<engine::RoutineRef(OnPicture)>& load);
    void StopLoading();

    AvatarIconData _avatarData;

private:
    void LoadGuildPicture(AvatarIconData::Element element, engine::Image& part, int32_t id);

    engine::Field<engine::Image> _iconBg{this, "_iconBg"}, _icon{this, "_icon"},
        _iconBoarder{this, "_iconBoarder"}, _iconPin{this, "_iconPin"};
    engine::Field<engine::Image> _iconExtra{this, "_iconExtra", engine::Optional};
    bool isExtraVisible_ = false;
    std::array<engine::RoutineRef, 3> loads_;  // by element
};

}  // namespace game
