#pragma once

#include <any>
#include <cstdint>
#include <functional>

#include "engine/base/Ref.h"

namespace game {

enum class GameEventType : int32_t {
    ScreenResolutionChanged = 0,
    AndroidBackKey = 1,
    IsConnectedChanged = 2,  // param: 1 connected, 0 not
    PlayerParamsChanged = 3,
    SocialPlayerDataChanged = 4,
    BuildingLevelChanged = 5,  // param: the building type
    LoginStarted = 6,
    LoginEnded = 7,  // param: result code
    LostConnectionWithGameServer = 8,
    ReconnectingStarted = 9,
    ReconnectingEnded = 10,  // param: result code
    SceneChangedRequest = 11,
    SceneChangedStart = 12,
    SceneChangedEnd = 13,
    LocalizeLanguageChanged = 14,
    PageViewStart = 15,  // param: 1 when the page uses a transition
    PageViewEnd = 16,    // param: 1 when the page uses a transition
    ShowHomeMenuHF = 17,
    HideHomeMenuHF = 18,
    DeckEditted = 19,  // param: deck id
    EquipEditted = 20,
    CharaEditted = 21,
    BattleItemEdited = 22,
    GuildBelongChanged = 23,
    GuildStateChanged = 24,
    ChatDataChanged = 25,
    MoveToCharaAscensionUp = 26,  // param: character data id
    MoveToCharaLevelUp = 27,      // param: character data id
    EnterGuestSelect = 28,        // param: 1 when it starts, 0 when it closes
    EventShopChanged = 29,
    BUY_GEM = 30,            // object: const Msg::PurchaseAns*
    BUY_GIFT_PACK = 31,      // object: const Msg::MarketPurchaseResultNotify*
    ITEM_EFFECT_ENDED = 32,  // object: const Msg::PlayerBuff*
    SHOW_GENERAL_ITEM_PAGE = 33,
};

// The object that comes with an event, borrowed for the time of the call: std::any_cast tells its type.
using GameEventObject = std::any;
using GameEventHandler =
    std::function<void(GameEventType eventType, int64_t param, const GameEventObject& userObj)>;

// The one channel through which parts of the game tell each other that something happened. Every handler gets
// every event, at once, in the order of registration; one added or removed during a delivery counts from the
// next event.
class GameEvent {
public:
    using Id = int;

    // Until it is removed, or until its owner is gone.
    static Id OnEvent(GameEventHandler handler);
    static Id OnEvent(engine::Entity& owner, GameEventHandler handler);
    static void Remove(Id id);

    static void Trigger(GameEventType eventType, int64_t param = 0, const GameEventObject& userObj = {});

    // The first sets all handlers aside. The second brings them back, in place of those registered since.
    static void StoreGameEventAndClear();
    static void RestoreGameEvent();
};

}  // namespace game
