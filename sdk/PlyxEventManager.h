#pragma once

#include <cstdint>
#include <initializer_list>
#include <string>

#include "framework/GameEvent.h"
#include "framework/Singleton.h"

namespace game {

// Knows when the game's milestones are reached, and has each counted once a device.
class PlyxEventManager : public Singleton<PlyxEventManager> {
public:
    void Initialize() {}  // whoever calls it makes the manager listen

    void sendPlayerLevel(std::initializer_list<int32_t> levels) const;
    void sendAddCharacterEvent(std::initializer_list<int32_t> counts) const;  // different characters
    void sendSkyPortLevel(std::initializer_list<int32_t> levels) const;
    void sendStageClear(int32_t questId) const;  // the last of the first three areas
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
