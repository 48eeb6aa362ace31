#pragma once

#include "engine/objects/Fields.h"
#include "framework/dialog/ClosableDialog.h"
#include "game/avatar/ShopAvatarIcon.h"

namespace game {

// A preview of an avatar, next to the tapped button `target` and inside of the list `area`.
class DialogAvatarPreview : public ClosableDialog {
public:
    void Set(int32_t iconId, int32_t borderId, int32_t pinId, AvatarIconData::AvatarType type,
             const engine::Object& target, const engine::Object& area);
    void Set(const AvatarIconData& avatar, const engine::Object& target, const engine::Object& area);

private:
    void setPosition(const engine::Object& target, const engine::Object& area);

    engine::Field<ShopAvatarIcon> shopAvatarIcon{this, "shopAvatarIcon"};
    engine::Field<engine::Object> root{this, "Popup"};
};

}  // namespace game
