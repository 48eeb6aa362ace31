#pragma once

#include <cstdint>
#include <string_view>

#include "data/playerdata/Sync.h"
#include "framework/shared/SaveDataType.h"
#include "framework/util/AppLog.h"
#include "framework/util/GameEvent.h"

namespace google::protobuf {
class Message;
}
namespace Msg {
class PlayerData;
}

namespace game {

class Player;
struct SaveLoadData;

// The interface of the session (Player), and of the parts of the player's data, to which it passes calls on.
class IPlayerComponent {
public:
    virtual ~IPlayerComponent() = default;

    virtual bool Init() = 0;    // false stops the session's own start
    virtual void Update() = 0;  // every frame
    virtual void End() = 0;
    virtual void Reset() = 0;  // before all data come anew
    // A message that is routed here. By then all components have its changes to the player's data.
    virtual void HandleMsg(const google::protobuf::Message& sourceMsg) = 0;
    virtual void UpdateDirtyData(const Msg::PlayerData& dataFrom, SyncType syncType,
                                 bool isForceUpdateData) = 0;
    // What only this device knows: written into the record, and taken back from it.
    virtual void SaveData(SaveDataType dataType, SaveLoadData& data) = 0;
    virtual void LoadData(SaveDataType dataType, const SaveLoadData& data) = 0;
    virtual void TriggerEvent(GameEventType eventType, int64_t param, const GameEventObject& userObj) = 0;
};

// One facet of the player's data. The session makes all eight, and they live as long as it does.
class PlayerComponent : public IPlayerComponent {
public:
    Player* Owner = nullptr;  // set before Init
    int64_t VobId() const;

    bool Init() final { return OnInit(); }
    void Update() final { OnUpdate(); }
    void End() final { OnEnd(); }
    void Reset() final { OnReset(); }
    // Like Reset, but the player's pages may be open: what the new data don't bring stays.
    void Renew() { OnRenew(); }
    void HandleMsg(const google::protobuf::Message& sourceMsg) final { OnHandleMsg(sourceMsg); }
    void UpdateDirtyData(const Msg::PlayerData& dataFrom, SyncType syncType, bool isForceUpdateData) final {
        OnUpdateDirtyData(dataFrom, syncType, isForceUpdateData);
    }
    void SaveData(SaveDataType dataType, SaveLoadData& data) final { OnSaveData(dataType, data); }
    void LoadData(SaveDataType dataType, const SaveLoadData& data) final { OnLoadData(dataType, data); }
    void TriggerEvent(GameEventType eventType, int64_t param, const GameEventObject& userObj) final {
        OnTriggerEvent(eventType, param, userObj);
    }

    template <class... Args>
    void AddLog(AppLogType type, std::string_view format, const Args&... args) const {
        AppLog::AddLog(VobId(), type, format, args...);
    }

protected:
    virtual bool OnInit() { return true; }
    virtual void OnUpdate() {}
    virtual void OnEnd() {}
    virtual void OnReset() {}
    virtual void OnRenew() { OnReset(); }
    virtual void OnHandleMsg(const google::protobuf::Message& /*sourceMsg*/) {}
    virtual void OnUpdateDirtyData(const Msg::PlayerData& /*dataFrom*/, SyncType /*syncType*/,
                                   bool /*isForceUpdateData*/) {}
    virtual void OnSaveData(SaveDataType /*dataType*/, SaveLoadData& /*data*/) {}
    virtual void OnLoadData(SaveDataType /*dataType*/, const SaveLoadData& /*data*/) {}
    virtual void OnTriggerEvent(GameEventType /*eventType*/, int64_t /*param*/,
                                const GameEventObject& /*userObj*/) {}
};

}  // namespace game
