/*
 * Connects the reward code with the rest of the game. AddRewardClasses registers the dialogs and
 * views by name, while InstallRewards fills the function slots of Neighbours and
 * PlayerDataNeighbours, through which other code can follow links and get icons without including
 * the reward headers. The two don't depend on each other's results.
 */
#include "reward/RewardClasses.h"

#include "boot/AssetManager.h"
#include "engine/Classes.h"
#include "framework/Neighbours.h"
#include "playerdata/PlayerDataNeighbours.h"
#include "reward/BaseRewardIconView.h"
#include "reward/DialogItemGetInfo.h"
#include "reward/DialogShopBuyResult.h"
#include "reward/JumpHelper.h"
#include "reward/PackObjHelper.h"
#include "reward/RewardDialogs.h"
#include "reward/ShopItemInfoView.h"

using engine::Classes;

namespace game {

void AddRewardClasses() {
    Classes::Add<DialogDailyMissionRewardPopup>("DialogDailyMissionRewardPopup");
    Classes::Add<DialogGetReward>("DialogGetReward");
    Classes::Add<DialogGetRewardOne>("DialogGetRewardOne");
    Classes::Add<DialogItemGetInfo>("DialogItemGetInfo");
    Classes::Add<DialogRecieveRewards>("DialogRecieveRewards");
    Classes::Add<DialogShopBuyResult>("DialogShopBuyResult");

    Classes::Add<BaseRewardIconView>("BaseRewardIconView");
    Classes::Add<AchievementReward, BaseRewardIconView>("AchievementReward");
    Classes::Add<Rarity>("Rarity");
    Classes::Add<ShopItemInfoView>("ShopItemInfoView");
    Classes::Add<TierIcon>("TierIcon");
}

void InstallRewards() {
    Neighbours::Get().FollowLink = JumpHelper::Exec;
    PlayerDataNeighbours& ask = PlayerDataNeighbours::Get();
    ask.RewardIcon = [](int32_t type, int32_t id, PlayerDataNeighbours::IconSize size) {
        // The two enums are matched by number: an IconSize of value 1 becomes the IconType of
        // value 1. A change to the values of one has to be made in the other too.
        return PackObjHelper::Icon(type, id, static_cast<PackObjHelper::IconType>(size));
    };
    ask.PackIcon = PackObjHelper::PackIcon;
    ask.LoginBonusIcon = [](const std::string& file) {
        // Looked up at each call and not once at installation, so the manager may appear later.
        // While there is none, the icon is null.
        AssetManager* assets = AssetManager::Instance();
        return assets ? assets->LoadSpriteFromSheet("AtlasUI/loginbonus", file) : nullptr;
    };
}

}  // namespace game
