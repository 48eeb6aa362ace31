/*
 * Answers questions about the player's own data, which OnUpdateDirtyData mirrors from the server
 * and OnReset clears. Limits, staminas and icons are worked out on demand by joining that mirror
 * with the master data. Staminas aren't ticked: the mirror holds an amount and the time when it
 * was last updated, and a Pool made for each question computes the present amount from them.
 * Screens learn of changes through the events at the end of an update.
 */
#include "data/playerdata/BaseAttrComponent.h"

#include <algorithm>
#include <limits>

#include "data/masterdata/MstDataManager.h"
#include "data/masterdata/PlayerMstDataManager.h"
#include "data/masterdata/ShopMstDataManager.h"
#include "data/playerdata/Icons.h"
#include "data/playerdata/MirrorUpdate.h"
#include "data/playerdata/PlayerDataHooks.h"
#include "data/protocol/schema/PlayerData.pb.h"
#include "framework/shared/DateTimeUtil.h"
#include "framework/shared/StringExtension.h"

namespace game {
namespace {

// Packs 1 to this number have a purchase flag.
constexpr int32_t GemShopItems = 7;

// Icon n has bit n - 1, counted from the lowest bit of the first byte.
bool IsInSet(const ByteString& set, int32_t id) {
    // Id 10 has index 9, which is bit 1 of byte 1. An id of 0 would wrap to a huge index and fail
    // the size check, as does an icon beyond the end of a short set.
    const auto index = static_cast<size_t>(id - 1);
    return index / 8 < set.text.size() && (set.text[index / 8] >> index % 8 & 1);
}

}  // namespace

bool BaseAttrComponent::IsVIP() const {
    // The end time itself no longer counts as VIP.
    return VipData.VipType >= 1 && DateTimeUtil::GetServerTimestamp() < VipData.VipEndTime;
}

int32_t BaseAttrComponent::MaxCharaNum() const {
    // With an unknown level, only the extra places remain.
    const auto* level = PlayerMstDataManager::Instance()->LevelMstList.Find(BaseData.Level);
    return (level ? level->CharaNumMax : 0) + BaseData.ExtraCharaNum;
}
int32_t BaseAttrComponent::MaxDeckNum() const { return GameRules().DefaultDeckNum + BaseData.ExtraDeckNum; }
int32_t BaseAttrComponent::MaxEquipmentNum() const { return GameRules().MaxEquipmentNum; }

// --- Staminas --------------------------------------------------------------------------------------------

BaseAttrComponent::Pool BaseAttrComponent::QuestPool() const {
    // The maximum depends on the player's level, whereas the other two pools take theirs from the
    // game rules.
    return {GameRules().QuestStaminaRecoveryTime, Stamina.QuestStamina, Stamina.QuestStaminaLastUpdatedTime,
            PlayerMstDataManager::Instance()->GetLevelMst(BaseData.Level).MaxStaminaNum};
}
BaseAttrComponent::Pool BaseAttrComponent::GigantPool() const {
    return {GameRules().GigantStaminaRecoveryTime, Stamina.GuildBossStamina,
            Stamina.GuildBossStaminaLastUpdatedTime, GameRules().GigantStaminaMax};
}
BaseAttrComponent::Pool BaseAttrComponent::DuelPool() const {
    return {GameRules().DuelStaminaRecoveryTime, Stamina.PvpStamina, Stamina.PvpStaminaLastUpdatedTime,
            GameRules().DuelStaminaMax};
}

// With a point every 300 seconds, 5 stored, a maximum of 10 and 700 seconds elapsed, 2 points are
// gained, so 7 are there now. Filling up takes 300 * 5 - 700 = 800 more seconds, and the next
// point comes in 800 % 300 = 200.
StaminaData BaseAttrComponent::Pool::Now() const {
    if (!MstDataManager::IsLoaded()) return {};
    // The timestamps are in milliseconds, the recovery times in seconds.
    const int64_t elapsed = (DateTimeUtil::GetNowTimestamp() - updateTime) / 1000;
    // A recovery time of 0 means that nothing recovers, and must not be divided by.
    const int64_t gained = secondsForPoint ? elapsed / secondsForPoint : 0;
    // More than the maximum is kept, and a clock that goes wrong takes nothing away.
    const int64_t current = std::max<int64_t>(stored, std::min<int64_t>(stored + gained, max));
    // Negative once the pool has been full for a while, or when more than the maximum is stored.
    // The subtraction and the product are done in 64 bits.
    const int64_t untilFull = secondsForPoint * (int64_t{max} - stored) - elapsed;
    const int64_t untilNext = std::max<int64_t>(0, untilFull);

    using Limits = std::numeric_limits<int32_t>;
    // RemainSecTime never drops below 0, but RemainSecTimeAll keeps its sign. The clamp stops a
    // very old update time from wrapping around in the cast.
    return {.CurrentStamina = static_cast<int32_t>(current),
            .RemainSecTime = static_cast<int32_t>(secondsForPoint ? untilNext % secondsForPoint : untilNext),
            .RemainSecTimeAll =
                static_cast<int32_t>(std::clamp<int64_t>(untilFull, Limits::min(), Limits::max()))};
}
bool BaseAttrComponent::Pool::IsFull() const {
    // Without master data, Now returns zeros, and 0 points of a maximum of 0 would pass for full.
    return MstDataManager::IsLoaded() && Now().CurrentStamina >= max;
}

StaminaData BaseAttrComponent::GetStamina() const { return QuestPool().Now(); }
StaminaData BaseAttrComponent::GetGigantStamina() const { return GigantPool().Now(); }
StaminaData BaseAttrComponent::GetDuelStamina() const { return DuelPool().Now(); }
bool BaseAttrComponent::IsStaminaMax() const { return QuestPool().IsFull(); }
bool BaseAttrComponent::IsGigantStaminaMax() const { return GigantPool().IsFull(); }
bool BaseAttrComponent::IsDuelStaminaMax() const { return DuelPool().IsFull(); }

// Asks for one notification for each pool that is still filling, at the moment when it will be
// full. Full pools have a remaining time of 0 or less and are skipped.
void BaseAttrComponent::SetLocalPushMessage() const {
    for (const auto& [stamina, text] : {std::pair{GetStamina(), "Local_push_quest_stamina_full"},
                                        {GetGigantStamina(), "Local_push_gigant_stamina_full"},
                                        {GetDuelStamina(), "Local_push_duel_stamina_full"}})
        if (stamina.RemainSecTimeAll > 0)
            PlayerDataHooks::Get().NotificationMessageFromNow(stamina.RemainSecTimeAll, Localize(text), "");
}

// --- What the player has done once -----------------------------------------------------------------------

bool BaseAttrComponent::IsAgreementAccepted() const {
    return FlagHelper::GetFlagValue(PersonalData.Flags, Msg::IsAgreementAccepted);
}
bool BaseAttrComponent::IsNameSet() const {
    return FlagHelper::GetFlagValue(PersonalData.Flags, Msg::IsNameSet);
}
bool BaseAttrComponent::IsFreeRenameUsed() const {
    return FlagHelper::GetFlagValue(PersonalData.Flags, Msg::IsFreeRenamedUsed);
}
bool BaseAttrComponent::IsFirstQuestTutorialFinished() const {
    return FlagHelper::GetFlagValue(PersonalData.Flags, Msg::IsFirstQuestTutorialFinished);
}
bool BaseAttrComponent::IsGemShopItemPurchased(int32_t packId) const {
    // The flags of the packs follow one another, so pack 3 reads the first flag plus 2. Without
    // the range check, other ids would read flags that mean something else.
    return packId >= 1 && packId <= GemShopItems &&
           FlagHelper::GetFlagValue(PersonalData.Flags, Msg::IsGemShopItem1Purchased + packId - 1);
}

// --- Icons -----------------------------------------------------------------------------------------------

int32_t BaseAttrComponent::Avatar() const { return AvatarIconData(PersonalData.IconData).IconId; }
int32_t BaseAttrComponent::Background() const { return AvatarIconData(PersonalData.IconData).BorderId; }
int32_t BaseAttrComponent::Pin() const { return AvatarIconData(PersonalData.IconData).PinId; }

bool BaseAttrComponent::ContainsIcon(Msg::PlayerIconType type, int32_t id) const {
    if (id <= 0) return false;
    // An icon without a master row isn't owned, even if its bit is set. Default icons need no bit.
    // Borders are passed as PinMst too, so both kinds share this rule.
    const auto isOwned = [id](const PinMst* icon, const ByteString& owned) {
        return icon && (icon->IsDefaultIcon || IsInSet(owned, id));
    };
    const ShopMstDataManager& icons = *ShopMstDataManager::Instance();
    switch (type) {
        case Msg::PlayerIconType_CharaAvatar:
            // Avatars have no default: the id must be listed and its bit must be set.
            return icons.AvatarIdToAvatarMstIdList.contains(id) && IsInSet(OwnIcons.CharaAvatar, id);
        case Msg::PlayerIconType_Border:
            return isOwned(icons.GetBorderMst(id), OwnIcons.BorderEx);
        case Msg::PlayerIconType_Pin:
            return isOwned(icons.GetPinMst(id), OwnIcons.PinEx);
        default:
            return false;
    }
}

bool BaseAttrComponent::ContainsCharaAvatar(int32_t charaId) const {
    const auto& avatars = ShopMstDataManager::Instance()->AvatarIdToAvatarMstIdList;
    const auto avatar = avatars.find(charaId);
    return avatar != avatars.end() && ContainsIcon(Msg::PlayerIconType_CharaAvatar, avatar->second);
}

// Runs each id of the master data through ContainsIcon, so both methods agree on what is owned.
// The result follows the order of the master data, and is empty for a type without a list here.
std::vector<int32_t> BaseAttrComponent::GetAllOwnIcons(Msg::PlayerIconType type) const {
    std::vector<int32_t> owned;
    const auto take = [&](int32_t id) {
        if (ContainsIcon(type, id)) owned.push_back(id);
    };
    const ShopMstDataManager& icons = *ShopMstDataManager::Instance();
    if (type == Msg::PlayerIconType_CharaAvatar)
        for (const auto& [id, chara] : icons.AvatarIdToAvatarMstIdList) take(id);
    if (type == Msg::PlayerIconType_Border)
        for (const BorderMst& border : icons.BorderMstList) take(border.Id);
    if (type == Msg::PlayerIconType_Pin)
        for (const PinMst& pin : icons.PinMstList) take(pin.Id);
    return owned;
}

int32_t BaseAttrComponent::GetBuffValue(int32_t type) const {
    // A buff that has run out counts as 0 by its end time alone, even while it is still in the
    // list.
    const auto buff = BuffList.GetData(type);
    return buff && DateTimeUtil::GetNowTimestamp() < buff->EndTime ? buff->Value : 0;
}

// --- The session's calls ---------------------------------------------------------------------------------

void BaseAttrComponent::OnReset() {
    // Each record that OnUpdateDirtyData mirrors must be cleared here as well, or its old values
    // would survive the reset. No event is sent from here.
    LoginData.Reset();
    PersonalData.Reset();
    BaseData.Reset();
    Resource.Reset();
    Stamina.Reset();
    Academy.Reset();
    Battle.Reset();
    OwnIcons.Reset();
    VipData.Reset();
    BuffList.Reset();
}

void BaseAttrComponent::OnUpdateDirtyData(const Msg::PlayerData& dataFrom, SyncType syncType,
                                          bool isForceUpdateData) {
    const MirrorUpdate update{syncType, isForceUpdateData};
    // The results are joined with |=, which evaluates every call. With ||, the first change would
    // keep the remaining records from being updated.
    bool isChanged = update(LoginData, dataFrom.login_data());
    isChanged |= update(PersonalData, dataFrom.personal_data());
    isChanged |= update(BaseData, dataFrom.base_data());
    isChanged |= update(Resource, dataFrom.resource());
    isChanged |= update(Stamina, dataFrom.stamina());
    isChanged |= update(Academy, dataFrom.academy());
    isChanged |= update(Battle, dataFrom.battle());
    isChanged |= update(OwnIcons, dataFrom.own_icons());
    isChanged |= update(VipData, dataFrom.vip_data());
    // The result isn't needed, since the loop below reports a change for each buff in the message.
    // The list is updated before that loop, so listeners to its events already find the new state.
    update(BuffList, dataFrom.buff_list());

    for (const Msg::PlayerBuff& buff : dataFrom.buff_list()) {
        isChanged = true;
        // The event carries a pointer into the server's message, so a listener must not keep it
        // beyond the life of that message.
        if (PlayerBuffShadow::IsDataDeleted(buff))
            GameEvent::Trigger(GameEventType::ITEM_EFFECT_ENDED, 0, &buff);
    }
    // Sent once, after all records are updated, so that listeners never see a mixture of old and
    // new ones.
    if (isChanged) GameEvent::Trigger(GameEventType::PlayerParamsChanged);
}

}  // namespace game
