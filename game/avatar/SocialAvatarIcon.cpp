#include "game/avatar/SocialAvatarIcon.h"

#include "data/masterdata/PlayerMstDataManager.h"
#include "game/assets/AssetManager.h"

namespace game {

using Element = AvatarIconData::Element;

void SocialAvatarIcon::Awake() { SetIsVisibleExtraIcon(isExtraVisible_); }
void SocialAvatarIcon::OnDestroy() { StopLoading(); }

void SocialAvatarIcon::SetIsVisibleExtraIcon(bool isVisible) {
    isExtraVisible_ = isVisible;
    if (_iconExtra) _iconExtra->GetObject().SetActive(isVisible);
}

void SocialAvatarIcon::SetData(const AvatarIconData& data) {
    StopLoading();  // what an earlier picture still waits for
    _avatarData = data;
    if (AssetManager::Instance()) Build();
}

void SocialAvatarIcon::Build() {
    AssetManager& assets = *AssetManager::Instance();
    const bool isPlayer = _avatarData.Type == AvatarIconData::AvatarType::Player;
    if (_avatarData.IconId < 1) {
        Show(*_icon, nullptr);
    } else if (isPlayer) {
        Load(Element::Icon, *_icon, [&](const OnPicture& onLoaded) {
            return assets.AsyncLoadCharacterIcon(_avatarData.IconId, onLoaded);
        });
    } else {
        LoadGuildPicture(Element::Icon, *_icon, _avatarData.IconId);
    }

    if (isPlayer) {
        const int32_t own = _avatarData.BorderId;
        Show(*_iconBoarder, assets.LoadAvatarBorder(own < 1 ? GameRules().DefaultBorderId : own));
    } else {
        _iconBg->SetColor(engine::Color::White());  // the pattern has colours of its own
        LoadGuildPicture(Element::Border, *_iconBg, std::max(_avatarData.BorderId, 0));
    }
    Show(*_iconPin, _avatarData.PinId < 1 ? nullptr : assets.LoadAvatarPin(_avatarData.PinId));
}

void SocialAvatarIcon::LoadGuildPicture(Element element, engine::Image& part, int32_t id) {
    const GuildAvatarMstData* mst = PlayerMstDataManager::Instance()->GetGuildAvatarMst(id);
    const std::string name = mst ? mst->IconName : "Pattern_0";
    Load(element, part, [&](const OnPicture& onLoaded) {
        return AssetManager::Instance()->AsyncLoadGuildIcon(name, onLoaded);
    });
}

void SocialAvatarIcon::Show(engine::Image& part, engine::SpriteRef picture) {
    part.GetObject().SetActive(picture != nullptr);
    part.SetSprite(std::move(picture));
}

void SocialAvatarIcon::Load(Element element, engine::Image& part,
                            const std::function<engine::RoutineRef(OnPicture)>& load) {
    Show(part, nullptr);
    loads_[static_cast<size_t>(element) - 1] =
        load(Guard([this, &part](engine::SpriteRef picture) { Show(part, std::move(picture)); }));
}

void SocialAvatarIcon::StopLoading() {
    for (engine::RoutineRef& load : loads_) load.Stop();
}

}  // namespace game
