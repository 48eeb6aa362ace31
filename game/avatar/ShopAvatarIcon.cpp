#include "game/avatar/ShopAvatarIcon.h"

#include "data/masterdata/PlayerMstDataManager.h"
#include "data/playerdata/BaseAttrComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "game/assets/AssetManager.h"

namespace game {

using AvatarType = AvatarIconData::AvatarType;
using Element = AvatarIconData::Element;

void ShopAvatarIconBase::Build() {
    const auto show = [this](engine::Image& part, int32_t id, Element element) {
        if (id < 1) return Show(part, nullptr);
        OnLoadAvaterIcon(part, _avatarData.Type, id, element);
    };
    if (_avatarData.IconId < 1) {
        HideAvatarIcon();
    } else {
        SetIsVisiblePicture(true);
        show(Icon(), _avatarData.IconId, Element::Icon);
    }
    show(Boarder(), _avatarData.BorderId, Element::Border);
    show(Pin(), _avatarData.PinId, Element::Pin);
}

void ShopAvatarIconBase::SetIsVisiblePicture(bool isVisible) {
    engine::Object* frame = Icon().GetObject().Parent();
    if (frame) frame = frame->Parent();
    if (frame) frame->SetActive(isVisible);
}

void ShopAvatarIconBase::OnLoadAvaterIcon(engine::Image& part, AvatarType type, int32_t id, Element element) {
    AssetManager& assets = *AssetManager::Instance();
    if (element == Element::Pin) return Show(part, assets.LoadAvatarPin(id));
    if (element == Element::Border) return Show(part, assets.LoadAvatarBorder(id));
    Load(element, part, [&](const OnPicture& onLoaded) -> engine::RoutineRef {
        switch (type) {
            case AvatarType::Player:
                return assets.AsyncLoadCharacterIcon(id, onLoaded);
            case AvatarType::ENEMY:
                return assets.AsyncLoadMonsterIcon(id, onLoaded);
            case AvatarType::TITAN:
                return assets.AsyncLoadTitanIcon(id, onLoaded);
            default:
                return {};  // guilds aren't sold
        }
    });
}

void ShopAvatarIcon::Build() {
    ShopAvatarIconBase::Build();
    initializeLevelUI();
}

void ShopAvatarIcon::initializeLevelUI() {
    const Player* player = PlayerManager::Player();
    if (!player) return;
    for (engine::Object* part : {&_level->GetObject(), &_expGauge->GetObject()})
        part->Parent()->SetActive(_showLv);
    if (!_showLv) return;
    const auto& base = player->BaseAttr->BaseData;
    _level->SetText(std::to_string(base.Level));
    _expGauge->SetFill(PlayerMstDataManager::Instance()->LevelProgress(base.Level, base.Exp));
}

}  // namespace game
