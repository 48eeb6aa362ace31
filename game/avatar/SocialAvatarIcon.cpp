/*
 * Keeps the avatar's data and the visibility of the extra icon, and redraws from them. SetData
 * stores the data and calls the virtual Build, so subclasses replace the drawing but not the
 * storing. Players and guilds share the picture and the pin, while the border is drawn for players
 * and the pattern for guilds.
 */
#include "game/avatar/SocialAvatarIcon.h"

#include "data/masterdata/PlayerMstDataManager.h"
#include "game/assets/AssetManager.h"

namespace game {

// Applies a choice made before the component awoke; without one the extra icon is hidden.
void SocialAvatarIcon::Awake() { SetIsVisibleExtraIcon(isExtraVisible_); }

void SocialAvatarIcon::SetIsVisibleExtraIcon(bool isVisible) {
    isExtraVisible_ = isVisible;
    if (_iconExtra) _iconExtra->GetObject().SetActive(isVisible);
}

void SocialAvatarIcon::SetData(const AvatarIconData& data) {
    _avatarData = data;
    // Without an AssetManager the data is kept, but this call draws nothing.
    if (AssetManager::Instance()) Build();
}

void SocialAvatarIcon::Build() {
    AssetManager& assets = *AssetManager::Instance();
    const bool isPlayer = _avatarData.Type == AvatarIconData::AvatarType::Player;
    if (_avatarData.IconId < 1) {
        _icon.Show(nullptr);
    } else if (isPlayer) {
        _icon.Load(&AssetManager::AsyncLoadCharacterIcon, _avatarData.IconId);
    } else {
        LoadGuildPicture(_icon, _avatarData.IconId);
    }

    if (isPlayer) {
        const int32_t own = _avatarData.BorderId;
        _iconBoarder.Show(assets.LoadAvatarBorder(own < 1 ? GameRules().DefaultBorderId : own));
    } else {
        _iconBg->SetColor(engine::Color::White());  // the pattern has colours of its own
        LoadGuildPicture(_iconBg, std::max(_avatarData.BorderId, 0));
    }
    _iconPin.Show(_avatarData.PinId < 1 ? nullptr : assets.LoadAvatarPin(_avatarData.PinId));
}

// An id without master data gets Pattern_0, for the symbol as well as the pattern.
void SocialAvatarIcon::LoadGuildPicture(AsyncImage& part, int32_t id) {
    const GuildAvatarMstData* mst = PlayerMstDataManager::Instance()->GetGuildAvatarMst(id);
    part.Load(&AssetManager::AsyncLoadGuildIcon, mst ? mst->IconName : "Pattern_0");
}

}  // namespace game
