/*
 * Connects the reward views to the rest of the program in two ways. AddRewardClasses registers the
 * component classes by name, and InstallRewards puts functions into shared hook objects, so that
 * code which knows just the hooks can reach this folder. DialogGetReward gets its login bonus
 * picture through such a hook, so InstallRewards has to run before that dialog is set up.
 */
#include "game/reward/RewardClasses.h"

#include "data/playerdata/PlayerDataHooks.h"
#include "engine/objects/Classes.h"
#include "framework/dialog/DialogManager.h"
#include "framework/shared/GameHooks.h"
#include "game/assets/AssetManager.h"
#include "game/reward/BaseRewardIconView.h"
#include "game/reward/DialogItemGetInfo.h"
#include "game/reward/DialogShopBuyResult.h"
#include "game/reward/JumpHelper.h"
#include "game/reward/PackObjHelper.h"
#include "game/reward/RewardDialogs.h"
#include "game/reward/ShopItemInfoView.h"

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
    GameHooks::Get().FollowLink = JumpHelper::Exec;
    PlayerDataHooks& hooks = PlayerDataHooks::Get();
    hooks.RewardIcon = [](int32_t type, int32_t id, PlayerDataHooks::IconSize size) {
        // The cast goes by number, so IconSize must keep the values of IconType: 0 small, 1 large,
        // 2 extra large.
        return PackObjHelper::Icon(type, id, static_cast<PackObjHelper::IconType>(size));
    };
    hooks.PackIcon = PackObjHelper::PackIcon;
    hooks.ShowBought = [](PlayerDataHooks::Bought answer) {
        auto* dialogs = DialogManager::Instance();
        if (!dialogs) return;
        dialogs->OpenOverlayDialog<DialogShopBuyResult>(DialogType::ShopBuyResult, [&](auto& dialog) {
            // The answer holds one of several pointer types. Each needs a Set overload in the
            // dialog, and the pointer must not be null.
            std::visit([&](const auto* result) { dialog.Set(*result); }, answer);
        });
    };
    hooks.LoginBonusIcon = [](const std::string& file) {
        // The manager is looked up at the call, not at installation, so the hooks can be installed
        // before it exists.
        AssetManager* assets = AssetManager::Instance();
        return assets ? assets->LoadSpriteFromSheet("AtlasUI/loginbonus", file) : nullptr;
    };
}

}  // namespace game
