#pragma once

#include <vector>

#include "data/playerdata/PlayerComponent.h"
#include "data/playerdata/Records.h"

namespace Msg {
enum PlayerIconType : int;
}

namespace game {

// How full a stamina is at this moment.
struct StaminaData {
    int32_t CurrentStamina = 0;
    int32_t RemainSecTime = 0;     // until the next point; 0 when it is full
    int32_t RemainSecTimeAll = 0;  // until it is full; 0 or less when it is
};

// What every player has once: name, level, gems, resources, staminas, research, icons, VIP pass; and the
// items that work for a time.
class BaseAttrComponent : public PlayerComponent {
public:
    PlayerLoginDataShadow LoginData;
    PlayerPersonalDataShadow PersonalData;
    PlayerBaseDataShadow BaseData;
    PlayerResourceDataShadow Resource;
    PlayerStaminaDataShadow Stamina;
    PlayerAcademyDataShadow Academy;
    PlayerBattleDataShadow Battle;
    PlayerOwnIconsShadow OwnIcons;
    PlayerVipDataShadow VipData;
    PlayerBuffShadowList BuffList;  // by BoostItemType

    int32_t Gem() const { return BaseData.FreeGem + BaseData.PaidGem; }
    bool IsVIP() const;

    // --- How much the player may have ---
    int32_t MaxCharaNum() const;
    int32_t MaxDeckNum() const;
    int32_t MaxEquipmentNum() const;

    // --- The staminas for quests, the guild's titan and the arena. They fill by themselves; without the
    // master data they read as empty. ---
    StaminaData GetStamina() const;
    StaminaData GetGigantStamina() const;
    StaminaData GetDuelStamina() const;
    bool IsStaminaMax() const;
    bool IsGigantStaminaMax() const;
    bool IsDuelStaminaMax() const;
    // Schedules a notification of the device for each stamina, for when it is full.
    void SetLocalPushMessage() const;

    // --- What the player has done once ---
    bool IsAgreementAccepted() const;
    bool IsNameSet() const;
    bool IsFreeRenameUsed() const;
    bool IsFirstQuestTutorialFinished() const;
    bool IsGemShopItemPurchased(int32_t packId) const;  // 1 to 7

    // --- The player's picture, and the icons for it. Some borders and pins are everybody's. ---
    int32_t Avatar() const;
    int32_t Background() const;
    int32_t Pin() const;
    bool ContainsIcon(Msg::PlayerIconType type, int32_t id) const;
    bool ContainsCharaAvatar(int32_t charaId) const;
    std::vector<int32_t> GetAllOwnIcons(Msg::PlayerIconType type) const;

    // Of a boost that works now, by BoostItemType; else 0.
    int32_t GetBuffValue(int32_t type) const;

protected:
    void OnReset() override;
    void OnUpdateDirtyData(const Msg::PlayerData& dataFrom, SyncType syncType,
                           bool isForceUpdateData) override;

private:
    // One kind of stamina: its points at `updateTime`, and how they come back.
    struct Pool {
        int32_t secondsForPoint, stored;
        int64_t updateTime;
        int32_t max;

        StaminaData Now() const;
        bool IsFull() const;
    };
    Pool QuestPool() const;
    Pool GigantPool() const;
    Pool DuelPool() const;
};

}  // namespace game
