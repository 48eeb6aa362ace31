/*
 * Reports the player's progress as events to VobAdvertisementSDK. The constructor subscribes to
 * the game's events, and OnGameEventOccured picks the checks that fit each type; the public send
 * methods for stages, tutorial, raids and purchases don't depend on that subscription. The level
 * and count checks read the current player's data and do nothing without a player. Nothing here
 * remembers what was sent, so a threshold that is still reached goes to Send again at the next
 * matching event.
 */
#include "sdk/PlyxEventManager.h"

#include <set>

#include "data/playerdata/BaseAttrComponent.h"
#include "data/playerdata/BuildingComponent.h"
#include "data/playerdata/CharaComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "engine/base/Format.h"
#include "sdk/VobAdvertisementSDK.h"

namespace game {
namespace {

constexpr int32_t SkyPort = 1;  // the building's type

void Send(const std::string& key, const std::string& value = {}) {
    VobAdvertisementSDK::shareInstance().SendEvent(key, value, true, VobAdvertisementSDK::Channel::All);
}

// Sends one event for each threshold reached, not just for the highest. With "character_{0}", an
// amount of 12 and {5, 10, 15}, it sends character_5 and character_10 with the values "5" and
// "10"; an amount of 4 sends nothing.
void SendReached(const char* name, int32_t amount, std::initializer_list<int32_t> thresholds) {
    for (const int32_t threshold : thresholds)
        if (amount >= threshold) Send(engine::Format(name, threshold), std::to_string(threshold));
}

}  // namespace

// The subscribed function holds this, so the subscription must not outlive the object. The
// destructor removes it by the handle kept in events_.
PlyxEventManager::PlyxEventManager()
    : events_(GameEvent::OnEvent([this](GameEventType type, int64_t param, const GameEventObject&) {
          OnGameEventOccured(type, param);
      })) {}

PlyxEventManager::~PlyxEventManager() { GameEvent::Remove(events_); }

void PlyxEventManager::OnGameEventOccured(GameEventType type, int64_t param) const {
    if (type == GameEventType::CharaEditted) sendAddCharacterEvent({5, 10, 15});
    // For this event param is compared with a building type, so a new level of another building
    // sends nothing.
    if (type == GameEventType::BuildingLevelChanged && param == SkyPort) sendSkyPortLevel({3, 5, 7});
    if (type == GameEventType::PlayerParamsChanged) {
        sendPlayerLevel({3, 10, 15});
        sendAddCharacterEvent({5, 10, 15});
    }
}

void PlyxEventManager::sendPlayerLevel(std::initializer_list<int32_t> levels) const {
    if (const Player* player = PlayerManager::Player())
        SendReached("player_level_{0}", player->BaseAttr->BaseData.Level, levels);
}

void PlyxEventManager::sendAddCharacterEvent(std::initializer_list<int32_t> counts) const {
    const Player* player = PlayerManager::Player();
    if (!player) return;
    // A set, so that several copies of a character count once: records that aren't deleted with
    // CharaMstId 7, 7 and 9 give a count of 2.
    std::set<int32_t> kinds;
    for (const auto& chara : player->CharaAttr->CharaDataList.AllData())
        if (!chara->GetDeleted()) kinds.insert(chara->CharaMstId);
    SendReached("character_{0}", static_cast<int32_t>(kinds.size()), counts);
}

// The events go out as castle_level: a sky port of level 5 with {3, 5, 7} sends castle_level_3 and
// castle_level_5.
void PlyxEventManager::sendSkyPortLevel(std::initializer_list<int32_t> levels) const {
    if (const Player* player = PlayerManager::Player())
        SendReached("castle_level_{0}", player->BuildingAttr->GetSkyPortLevel(), levels);
}

void PlyxEventManager::sendStageClear(int32_t questId) const {
    // Only these three quests count as the end of a stage. The whole division by 100 gives its
    // number: 105 sends stage_1_clear with "1", 206 gives 2 and 308 gives 3.
    if (questId != 105 && questId != 206 && questId != 308) return;
    Send(engine::Format("stage_{0}_clear", questId / 100), std::to_string(questId / 100));
}

void PlyxEventManager::sendBattleTutorial() const {
    Send("tutorial_first");
    Send("tutorial_battle");
}
void PlyxEventManager::sendTutorialGacha() const { Send("tutorial_gacha_1"); }
void PlyxEventManager::sendTutorialDeckOrLevelFin() const { Send("tutorial_level_first"); }
void PlyxEventManager::sendTutorialFin() const { Send("tutorial_last"); }
void PlyxEventManager::sendRaidWin(int32_t count) const {
    // Compares for equality, unlike the thresholds above: a count of 3 or 4 sends nothing, and 5
    // sends raid_count_5 alone. The caller therefore has to report each count as it is reached.
    if (count == 1 || count == 2 || count == 5) Send(engine::Format("raid_count_{0}", count));
}
// Doesn't check whether the purchase is the first; that is up to the caller.
void PlyxEventManager::sendPurchaseFirst() const { Send("purchase_first"); }

}  // namespace game
