/*
 * Fills the dialogs that present rewards: login bonuses, received items with their overflow, and
 * the balloon of a daily mission bonus. Each setup method takes its data from the caller, gets
 * pictures and names from the shared helpers and writes them into the fields of the layout. Lists
 * of rewards are shown either by creating an icon for each entry or by filling a fixed set of
 * slots and hiding the unused ones.
 */
#include "game/reward/RewardDialogs.h"

#include <algorithm>
#include <ranges>

#include "data/masterdata/DailyMissionDataManager.h"
#include "data/masterdata/LoginBonusMstDataManager.h"
#include "data/playerdata/PlayerDataHooks.h"
#include "data/protocol/schema/GameData.pb.h"
#include "engine/base/Format.h"
#include "engine/graphics/Canvas.h"
#include "framework/shared/CommonFunc.h"
#include "framework/shared/StringExtension.h"
#include "framework/util/GameObjectUtil.h"
#include "framework/widget/ButtonExtension.h"
#include "game/reward/ItemUtility.h"

namespace game {

using engine::Button;
using engine::Format;
using engine::Object;
using IconType = PackObjHelper::IconType;

// --- DialogGetReward -------------------------------------------------------------------------------------

void DialogGetReward::Setup(const LoginBonusRewardMst& reward) {
    // A picture named by the bonus itself wins over that of its first item. With neither, the
    // sprite of the layout stays.
    if (!reward.IconFile.empty()) {
        _packIcon->SetSprite(PlayerDataHooks::Get().LoginBonusIcon(reward.IconFile));
    } else if (!reward.ItemList.empty()) {
        const LoginBonusRewardMst::Item& first = reward.ItemList.front();
        _packIcon->SetSprite(ItemUtility::GetItemInfo(first.ItemType, first.ItemId, false).Icon);
    }
    // The first item gets an icon here too, even when its picture already serves as the main one.
    // Icons are added to what the node holds, so Setup is meant to run once for a dialog.
    for (const LoginBonusRewardMst::Item& item : reward.ItemList) {
        auto* icon = GameObjectUtil::CreatePrefab<BaseRewardIconView>("Common/LoginBonus/IconReward1",
                                                                      _rewardNode.Get());
        if (icon) icon->SetData(PackObj{item.ItemType, item.ItemId, item.ItemValue}, IconType::XLarge);
    }
}

// --- DialogGetRewardOne ----------------------------------------------------------------------------------

void DialogGetRewardOne::Setup(const Msg::PackObjData& reward) {
    const ItemInfo info = ItemUtility::GetItemInfo(reward.type(), reward.id(), true);
    // Resources are shown without stars and take their picture from the resource icons instead of
    // from the item info.
    const bool isResource = ItemUtility::IsResourceItem(reward.type());
    rarity->GetObject().SetActive(!isResource);
    rarity->SetRarity(info.Rarity);
    _title->SetTextId(info.NameId);
    _desc->Text()->SetText("");
    _desc->GetObject().SetActive(!info.DescId.empty());
    _desc->SetTextId(info.DescId);
    _num->SetText(Format("×{0}", reward.num()));
    _icon->SetSprite(isResource ? BaseRewardIconView::GetResourceIcon(reward.type(), IconType::XLarge)
                                : info.Icon);
}

// --- DialogRecieveRewards --------------------------------------------------------------------------------

void DialogRecieveRewards::Init() {
    DialogBehaviour::Init();
    BindTap(*_closeButton, UiSound::Play_ui_cancel, [this] { Close(); });
    // Hidden from the start, because the overloads of Setup without overflows never touch it. Init
    // has to come before Setup, or it would hide the overflow again.
    _overflowBase->SetActive(false);
}

void DialogRecieveRewards::Setup(std::string_view title, const Rewards& rewards) {
    _title->SetText(Localize(title));
    for (const Msg::PackObjData& reward : rewards)
        AchievementReward::Create(reward, _rewardRoot.Get(), IconType::XLarge);
}

void DialogRecieveRewards::Setup(std::string_view title, const Msg::PackObjData& reward) {
    Setup(title, Rewards{reward});
}

void DialogRecieveRewards::Setup(std::string_view title, const Rewards& rewards, const Rewards& overflows) {
    Setup(title, rewards);
    // Amounts of zero or less don't count as lost. Overflows of 0 and -20 keep the panel hidden,
    // while 0 and 30 open it and fill a slot for both.
    const bool isAnyLost =
        std::ranges::any_of(overflows, [](const Msg::PackObjData& overflow) { return overflow.num() > 0; });
    _overflowBase->SetActive(isAnyLost);
    if (!isAnyLost) return;
    // The layout sets how many slots there are; overflows beyond that number aren't shown.
    for (int i = 0; i < _overflows.Count(); ++i) {
        const bool isUsed = i < static_cast<int>(overflows.size());
        _overflows[i]->SetActive(isUsed);
        if (isUsed) SetupOverflowIcon(*_overflows[i], overflows[i]);
    }
}

void DialogRecieveRewards::SetupOverflowIcon(Object& slot, const Msg::PackObjData& overflow) {
    // The sign picks the colour and is then dropped: 30 is written in red, -20 as a plain 20.
    SetupRewardIcon(slot, overflow.type(), overflow.id(), std::abs(overflow.num()),
                    overflow.num() >= 1 ? "<color=#FF0000FF>{0}</color>" : "{0}");
}

void DialogRecieveRewards::SetupRewardIcon(Object& slot, int32_t type, int32_t id, int32_t count,
                                           std::string_view format) {
    slot.SetActive(true);
    // The parts are found by their path in the slot, so renaming them in the layout makes them
    // stay unfilled. An icon that is found must carry an Image, and a number a Text.
    if (const Object* icon = slot.Find("ItemBg/Mask/Icon")) {
        auto* image = icon->Get<engine::Image>();
        image->SetSprite(PackObjHelper::Icon(type, id, IconType::Large));
        // Without a sprite the image is switched off, so that no empty rectangle is drawn.
        image->SetEnabled(image->GetSprite() != nullptr);
    }
    if (const Object* num = slot.Find("ItemBg/Num"))
        num->Get<engine::Text>()->SetText(Format(format, CommonFunc::GetResourceNumFormat(count)));
}

// --- DialogDailyMissionRewardPopup -----------------------------------------------------------------------

void DialogDailyMissionRewardPopup::Set(engine::Vec2 position, const DailyMissionBounsMst& bonus) {
    engine::Place& place = _rect->place;
    const engine::Vec2 local = place.WorldToLocal(engine::Canvas::Of(*_rect)->ScreenToWorld(position));
    // Just the horizontal position is limited, so the balloon can't move too far sideways: an x of
    // 250 becomes 190, and -300 becomes -190. The height follows the given position.
    place.SetLocalPosition({std::clamp(local.x, -MaxOffset, MaxOffset), local.y});
    _title->SetText(Format("{0}:{1}", Localize("daily_mission_text_3"), bonus.point));
    for (int i = 0; i < _rewards.Count(); ++i) {
        const bool isUsed = i < static_cast<int>(bonus.rewards.size());
        _rewards[i]->GetObject().SetActive(isUsed);
        if (isUsed) _rewards[i]->SetData(bonus.rewards[i], IconType::Large);
    }
    // The ticks belong to the bonus as a whole, so they appear or vanish together.
    for (const auto& tick : _chacks) tick->SetActive(bonus.Taken());
}

}  // namespace game
