#pragma once

#include <deque>
#include <functional>
#include <memory>

#include "framework/util/Singleton.h"

namespace Msg {
class EventGacha;
class EventShop;
}  // namespace Msg

namespace game {

class DialogBehaviour;
enum class DialogType : int32_t;

// What greets the player when he comes home, one after another: news, the login bonus, how the last titan
// ended, and what is on offer. When the player is led to another scene, the greeting ends; the offers that he
// hasn't seen wait for the next time.
class EventPopupManager : public SingletonBehaviour<EventPopupManager> {
public:
    static constexpr const char* EVENT_POP_TIME = "EventPopupManager_LastTime";

    void RunPopup(bool isLogin);  // nothing happens while an earlier one still runs

    // News and offers come once a day.
    static bool CheckPopupTime();
    static void SavePopupTime();
    bool ShouldPopup() const;
    void PreparePopupList();
    static bool checkNewsTime();

    void OnDestroy() override;

private:
    engine::Routine PopupRoutine();
    // Opens the dialog, and ends when the dialog has closed.
    engine::Routine Show(DialogType type, std::function<void(DialogBehaviour&)> setUp = {});
    engine::Routine TitanRewardPopup();
    engine::Routine ShowOffers();
    engine::Routine RemindOfRedraw();
    static bool IsAtHome();

    std::deque<std::shared_ptr<const Msg::EventGacha>> _gachaList;
    std::deque<std::shared_ptr<const Msg::EventShop>> _shopList;
    bool _leadsAway = false;  // the player took the last offer, so no others follow
    engine::RoutineRef run_;
};

}  // namespace game
