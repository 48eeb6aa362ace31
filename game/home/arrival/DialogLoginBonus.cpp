/*
 * Requests the login bonuses as soon as the dialog fades in, then goes through the answer in its
 * order and waits for each board to end before it shows the next. The daily bonus uses a board
 * that belongs to the dialog, while an event's board is loaded, shown and destroyed again. A
 * failed request closes the dialog without a board.
 */
#include "game/home/arrival/DialogLoginBonus.h"

#include "data/playerdata/RewardComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/WebApiRequest.h"
#include "data/protocol/schema/GameFunction.pb.h"
#include "engine/assets/Layout.h"
#include "engine/base/Log.h"
#include "framework/dialog/DialogManager.h"
#include "framework/shared/DateTimeUtil.h"
#include "game/assets/AssetManager.h"

namespace game {

using engine::Routine;

void DialogLoginBonus::Init() {
    DialogBehaviour::Init();
    _daily->GetObject().SetActive(false);
}

void DialogLoginBonus::FadeIn(Action onComplete) {
    // Reported at once, since the dialog itself has nothing to fade: each board fades in on its
    // own.
    onComplete();
    StartRoutine(StartProcess());
}

// _event is set while an event's board is up; otherwise the daily board is meant. The icons use
// this to hide the board behind a hero's introduction.
void DialogLoginBonus::SetIsVisible(bool isVisible) {
    (_event ? _event->GetObject() : _daily->GetObject()).SetActive(isVisible);
}

Routine DialogLoginBonus::StartProcess() {
    const int64_t now = DateTimeUtil::GetNowTimestamp();
    const auto request =
        WebApiRequest<Msg::CheckAndTakeLoginBonusAns>::Request(Msg::CheckAndTakeLoginBonusReq());
    co_await *request;
    if (request->IsError) {
        engine::Log::Warning("Disable receive loginbonus!!");
        DialogManager::Instance()->CloseDialog(Id);
        co_return;
    }
    RewardComponent& rewards = *PlayerManager::Player()->RewardAttr;
    for (const auto& taken : request->ResponseData()->taken_login_bonus_list()) {
        // The server counts from 0 and the boards from 1, so index 0 is day 1.
        const int32_t day = taken.index() + 1;
        if (taken.type() == Msg::EventLoginBonus) {
            if (taken.is_taken()) co_await ShowEvent(taken.id(), day);
        } else if (taken.type() == Msg::DailyLoginBonus) {
            // A bonus that was taken on another device isn't asked for again either.
            if (taken.is_taken() || rewards.LastReceivedLoginBonusTime <= 0) {
                // Saved before the board is shown, so the mark doesn't depend on the player
                // closing the board.
                rewards.LastReceivedLoginBonusTime = now;
                PlayerManager::Instance()->SavePlayerData(SaveDataType::Common);
            }
            if (!taken.is_taken()) continue;
            _daily->Execute(taken.id(), day);
            co_await engine::Until([this] { return _daily->IsEnd(); });
        }
    }
    DialogManager::Instance()->CloseDialog(Id);
}

Routine DialogLoginBonus::ShowEvent(int32_t eventId, int32_t day) {
    std::shared_ptr<const engine::Layout> layout;
    // Tells that loading has ended, even without a layout. A wait for the layout itself would go
    // on forever after a failure.
    bool isLoaded = false;
    AssetManager::Instance()->AsyncLoadEventLoginBonus(eventId, Guard([&](const auto& loaded) {
                                                           layout = loaded;
                                                           isLoaded = true;
                                                       }));
    co_await engine::Until([&] { return isLoaded; });
    engine::Object* board = layout ? layout->Instantiate(_root.Get()) : nullptr;
    _event = board ? board->Get<LoginBonusEvent>() : nullptr;
    if (!_event) {
        engine::Log::Warning("Fail to load event loginbonus prefab: ID:{0}", eventId);
        // Gives up this event alone; StartProcess goes on with the next bonus.
        co_return;
    }
    _event->Execute(eventId, day);
    co_await engine::Until([this] { return !_event || _event->IsEnd(); });
    if (_event) _event->GetObject().Destroy();
    // From here on SetIsVisible means the daily board again.
    _event = nullptr;
}

}  // namespace game
