#pragma once

#include <cstdint>
#include <memory>
#include <optional>

#include "data/protocol/ResultCode.h"
#include "engine/objects/Routine.h"
#include "framework/shared/SaveDataType.h"
#include "framework/util/Singleton.h"

namespace game {

class Player;

// Owns the one session and drives it. It lives in the global scene, as long as the game runs.
class PlayerManager : public SingletonBehaviour<PlayerManager> {
public:
    PlayerManager();
    ~PlayerManager() override;

    // The session, through which everybody reads the player's data: PlayerManager::Player()->BaseAttr. None
    // while no scene has a manager.
    static game::Player* Player();

    // Ends all requests and empties the data of an old session, which the player may have after a logout, an
    // account switch or a forced end. The scene "Boot" calls this just before Login, and nobody earlier,
    // since the pages that are being closed still read the data.
    void StartOver();
    // Logs in, and asks the player to try again until it succeeds; wait for the routine's end. None when the
    // session is logged in already. The account is that of the account services, or without them the given
    // one. Ends every request that is still open.
    engine::RoutineRef Login(int64_t debugVobId = 0, int32_t debugDeviceId = 0);
    // Starts a fresh login of the same account. How it ends comes as the event LoginEnded.
    bool ReloginProcess();

    // How the last login ended; none while Login tries.
    std::optional<Msg::ResultCode> LoginResult() const { return m_lastLoginResult; }
    bool IsLoginPending() const { return loginProcess_.IsRunning(); }

    // Saves on the device what only it knows of the account. Does nothing while nobody is logged in.
    void SavePlayerData(SaveDataType type);

    void Init() override;
    void Update() override;
    void OnApplicationPause(bool isPause) override;
    void OnApplicationQuit() override;

private:
    void PrepareLogin(int64_t vobId, int32_t deviceId);
    engine::Routine LoginProcess(int64_t debugVobId, int32_t debugDeviceId);

    std::unique_ptr<game::Player> player_;
    engine::RoutineRef loginProcess_;
    bool isTellingFailure_ = false;
    std::optional<Msg::ResultCode> m_lastLoginResult, m_lastReconnectResult;
};

}  // namespace game
