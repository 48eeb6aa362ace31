/*
 * Shows icons for the player's picture, row by row. A row takes its ids from a list that belongs
 * to its owner and gives each icon a type and an id with SetData. The icon then loads its picture
 * asynchronously and stays hidden until that arrives. The frame around a worn part is set apart
 * from the picture, so it can change without loading the picture again.
 */
#include "game/social/AvatarIconView.h"

#include "engine/render/Sprite.h"
#include "framework/util/GameObjectUtil.h"
#include "game/assets/AssetManager.h"
#include "game/social/AvatarScroller.h"

namespace game {

void AvatarIconView::SetData(Msg::PlayerIconType type, int32_t id) {
    PlayerIconType = type;
    AvatarId = id;
    Refresh();
    SetCursor();
}

void AvatarIconView::Refresh() {
    load_.Stop();  // an earlier picture may still be loading
    // Icons are reused for other ids, so the old picture must not be seen while the new one loads.
    // For an id below 0 the icon simply stays hidden.
    SetIsVisible(false);
    const bool isChara = PlayerIconType == Msg::PlayerIconType_CharaAvatar;
    _backImage->SetActive(isChara);
    AssetManager* assets = AssetManager::Instance();
    if (AvatarId < 0 || !assets) return;
    const auto show = Guard([this](const engine::SpriteRef& picture) {
        _image->SetSprite(picture);
        SetIsVisible(true);
    });
    load_ = isChara                                        ? assets->AsyncLoadCharacterIcon(AvatarId, show)
            : PlayerIconType == Msg::PlayerIconType_Border ? assets->AsyncLoadAvatarBorder(AvatarId, show)
                                                           : assets->AsyncLoadAvatarPin(AvatarId, show);
}

void AvatarIconView::SetCursor() {
    // The test for 0 is needed because GetCurrentId returns -1 when there is no player, which
    // would match the -1 of an empty place.
    const bool isWorn = AvatarId >= 0 && AvatarId == AvatarScroller::GetCurrentId(PlayerIconType);
    const char* light = PlayerIconType == Msg::PlayerIconType_CharaAvatar ? "profile_avatar_lights"
                        : PlayerIconType == Msg::PlayerIconType_Border    ? "profile_border_lights"
                                                                          : "profile_pin_lights";
    _cursorImage->SetSprite(isWorn ? engine::LoadSprite(std::string("AtlasUI/profile/") + light) : nullptr);
    _cursorImage->GetObject().SetActive(isWorn);
}

AvatarIconListView* AvatarIconListView::CreateTemplate(engine::Object& parent) {
    return GameObjectUtil::CreateTemplate<AvatarIconListView>("Common/PopupPlayerProfile/AvatarIconListView",
                                                              &parent);
}

// Takes the first icon as the measure for the whole row; a row without icons has height 0.
float AvatarIconListView::GetHeight() const {
    return ElementCount() > 0 ? _elementIconList[0]->GetObject().place.Size().y : 0;
}

void AvatarIconListView::RefreshCursor() {
    for (const auto& icon : _elementIconList) icon->SetCursor();
}

void AvatarIconListView::RefreshCellView() {
    // Nothing can be shown before SetAvatarIdList has been called.
    if (!_avatarIdList) return;
    RecycleScrollerCellViewExtension::RefreshMultiCell(
        *this, *_avatarIdList, _elementIconList,
        [this](int32_t id, AvatarIconView* icon) { icon->SetData(_playerIconType, id); });
}

}  // namespace game
