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

// Opens the dialogs that greet the player when he comes home, one after another: news, login bonuses, the end
// of the guild's last titan, and offers. The greeting ends when the player goes to another scene. The offers
// that he hasn't seen are shown the next time.
class EventPopupManager : public SingletonBehaviour<EventPopupManager> {
public:
    static constexpr const char* EVENT_POP_TIME = "EventPopupManager_LastTime";

    void RunPopup(bool isLogin);  // does nothing while an earlier greeting is still running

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
    bool _leadsAway = false;  // the player has accepted an offer, so no others follow
    engine::RoutineRef run_;
};

}  // namespace game
