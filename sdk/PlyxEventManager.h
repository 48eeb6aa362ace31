#pragma once

#include <cstdint>
#include <initializer_list>
#include <string>

#include "framework/util/GameEvent.h"
#include "framework/util/Singleton.h"

namespace game {

// Sends an event for each milestone that the player reaches, once on each device.
class PlyxEventManager : public Singleton<PlyxEventManager> {
public:
    void Initialize() {}  // calling it creates the instance, which listens to game events

    void sendPlayerLevel(std::initializer_list<int32_t> levels) const;
    void sendAddCharacterEvent(std::initializer_list<int32_t> counts) const;  // different characters
    void sendSkyPortLevel(std::initializer_list<int32_t> levels) const;
    void sendStageClear(int32_t questId) const;  // only the last quests of the first three areas count
    void sendBattleTutorial() const;
    void sendTutorialGacha() const;
    void sendTutorialDeckOrLevelFin() const;
    void sendTutorialFin() const;
    void sendRaidWin(int32_t count) const;  // won in a row
    void sendPurchaseFirst() const;

private:
    friend class Singleton<PlyxEventManager>;
    PlyxEventManager();
    ~PlyxEventManager();
    void OnGameEventOccured(GameEventType type, int64_t param) const;

    GameEvent::Id events_;
};

}  // namespace game
