/*
 * Draws a shop avatar in three independent parts, picture, border and pin, so that an id below 1
 * empties just its own part. The picture's loader depends on the avatar's type. ShopAvatarIcon
 * draws these parts first and then adds level and experience, which come from the player's current
 * data and not from the avatar's.
 */
#include "game/avatar/ShopAvatarIcon.h"

#include "data/masterdata/PlayerMstDataManager.h"
#include "data/playerdata/BaseAttrComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "game/assets/AssetManager.h"

namespace game {

void ShopAvatarIconBase::Build() {
    const AvatarIconData& avatar = _avatarData;
    if (avatar.IconId < 1) {
        HideAvatarIcon();
    } else {
        // Needed because an earlier avatar without a picture may have left the frame hidden.
        SetIsVisiblePicture(true);
        LoadPicture();
    }
    AssetManager& assets = *AssetManager::Instance();
    _iconBoarder.Show(avatar.BorderId < 1 ? nullptr : assets.LoadAvatarBorder(avatar.BorderId));
    _iconPin.Show(avatar.PinId < 1 ? nullptr : assets.LoadAvatarPin(avatar.PinId));
}

void ShopAvatarIconBase::LoadPicture() {
    switch (_avatarData.Type) {
        case AvatarIconData::AvatarType::Player:
            return _icon.Load(&AssetManager::AsyncLoadCharacterIcon, _avatarData.IconId);
        case AvatarIconData::AvatarType::ENEMY:
            return _icon.Load(&AssetManager::AsyncLoadMonsterIcon, _avatarData.IconId);
        case AvatarIconData::AvatarType::TITAN:
            return _icon.Load(&AssetManager::AsyncLoadTitanIcon, _avatarData.IconId);
        default:
            return _icon.Show(nullptr);  // guilds aren't sold
    }
}

void ShopAvatarIconBase::SetIsVisiblePicture(bool isVisible) {
    // With fewer than two objects above the picture, nothing is switched.
    engine::Object* frame = _icon->GetObject().Parent();
    if (frame) frame = frame->Parent();
    if (frame) frame->SetActive(isVisible);
}

void ShopAvatarIcon::Build() {
    ShopAvatarIconBase::Build();
    initializeLevelUI();
}

void ShopAvatarIcon::initializeLevelUI() {
    const Player* player = PlayerManager::Player();
    if (!player) return;
    // The objects above the two parts are switched, so both need a parent in the layout.
    for (engine::Object* part : {&_level->GetObject(), &_expGauge->GetObject()})
        part->Parent()->SetActive(_showLv);
    if (!_showLv) return;
    const auto& base = player->BaseAttr->BaseData;
    _level->SetText(std::to_string(base.Level));
    _expGauge->SetFill(PlayerMstDataManager::Instance()->LevelProgress(base.Level, base.Exp));
}

}  // namespace game
