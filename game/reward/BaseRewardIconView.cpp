/*
 * Shows a reward as an icon with its amount and, where the layout has them, its stars. Both Create
 * functions build the icon from a prefab and pass the reward to SetData, which stores it and calls
 * the virtual Refresh to draw it. Taps end in the virtual OnButtonEvent, so a subclass can replace
 * the drawing or the reaction separately.
 */
#include "game/reward/BaseRewardIconView.h"

#include "data/protocol/schema/GameData.pb.h"
#include "engine/base/Format.h"
#include "framework/shared/CommonFunc.h"
#include "framework/util/GameObjectUtil.h"
#include "framework/widget/ButtonExtension.h"
#include "game/reward/ItemUtility.h"

namespace game {

void BaseRewardIconView::Awake() {
    if (_btnIcon) BindDelayedTap(*_btnIcon, [this](engine::Button& button) { OnButtonEvent(button); });
}

BaseRewardIconView* BaseRewardIconView::Create(std::string_view path, const Msg::PackObjData& reward,
                                               engine::Object* parent) {
    auto* icon = GameObjectUtil::CreatePrefab<BaseRewardIconView>(path, parent);
    if (icon) icon->SetData(reward);
    return icon;
}

void BaseRewardIconView::SetData(const Msg::PackObjData& reward, IconType type) {
    // Only type, id and number are kept, so the message needn't outlive the call.
    _reward = {reward.type(), reward.id(), reward.num()};
    iconType = type;
    Refresh();
}

void BaseRewardIconView::SetIsEnableTouch(bool isEnabled) {
    if (_btnIcon) _btnIcon->SetInteractable(isEnabled);
}

engine::SpriteRef BaseRewardIconView::GetResourceIcon(int32_t type, IconType iconType) {
    return PackObjHelper::Icon(type, 0, iconType);
}

void BaseRewardIconView::Refresh() {
    const ItemInfo info = ItemUtility::GetItemInfo(_reward.Type, _reward.Id, _isUseSmallIcon);
    const bool isResource = ItemUtility::IsResourceItem(_reward.Type);
    _itemNum->SetText(engine::Format(
        "×{0}", isResource ? CommonFunc::GetResourceNumFormat(_reward.Num) : std::to_string(_reward.Num)));
    // For resources iconType picks the picture; for other items _isUseSmallIcon has already
    // decided it in GetItemInfo.
    _rewardIcon->SetSprite(isResource ? GetResourceIcon(_reward.Type, iconType) : info.Icon);
    if (!_rarity) return;
    _rarity->GetObject().SetActive(!isResource);
    _rarity->SetRarity(info.Rarity);
}

void BaseRewardIconView::OnButtonEvent(engine::Button&) {
    PackObjHelper::ShowInfoDialog(_reward.Type, _reward.Id, {}, false);
}

AchievementReward* AchievementReward::Create(const Msg::PackObjData& reward, engine::Object* parent,
                                             IconType iconType) {
    // One iconType picks both the layout and, through SetData, the resource picture, so their
    // sizes agree.
    auto* icon = GameObjectUtil::CreatePrefab<AchievementReward>(
        iconType == IconType::Small ? "Achievement/IconRewardRecieve_s" : "Achievement/IconRewardRecieve",
        parent);
    if (icon) icon->SetData(reward, iconType);
    return icon;
}

}  // namespace game
