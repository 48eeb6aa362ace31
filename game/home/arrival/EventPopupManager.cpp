/*
 * Runs the greeting as a single routine with a fixed order of steps. Before each step it checks
 * again that the player is at home, since the step before may have lasted until he left. Dialogs
 * are opened and awaited through Show, while offers go to HomeOverlay and report back through a
 * callback. News and offers share one stored time, which is written when the offers begin, so the
 * news must be checked earlier in the run.
 */
#include "game/home/arrival/EventPopupManager.h"

#include <algorithm>
#include <charconv>

#include "data/masterdata/PlayerMstDataManager.h"
#include "data/playerdata/EventExtensions.h"
#include "data/playerdata/ItemComponent.h"
#include "data/playerdata/RewardComponent.h"
#include "data/playerdata/SocialComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/WebApiRequest.h"
#include "data/protocol/schema/GameData.pb.h"
#include "data/protocol/schema/SocialFunction.pb.h"
#include "engine/assets/Scenes.h"
#include "engine/objects/Routine.h"
#include "engine/system/Settings.h"
#include "framework/dialog/CommonDialogs.h"
#include "framework/dialog/DialogManager.h"
#include "framework/dialog/WebDialogs.h"
#include "framework/scene/TransitionManager.h"
#include "framework/shared/DateTimeUtil.h"
#include "framework/shared/HomeOverlay.h"
#include "framework/shared/ParameterManager.h"
#include "framework/shared/StringExtension.h"
#include "game/arena/DialogTitan.h"
#include "game/gacha/GachaUtility.h"
#include "game/home/arrival/ReviewSystem.h"

namespace game {

using engine::Routine;

void EventPopupManager::RunPopup(bool) {
    if (!run_.IsRunning()) run_ = StartRoutine(PopupRoutine());
}

void EventPopupManager::OnDestroy() {
    // The routine works on the lists of this object, so it is stopped before the base class cleans
    // up.
    run_.Stop();
    SingletonBehaviour::OnDestroy();
}

// Checked after each dialog, which may have closed because the player went to another scene.
bool EventPopupManager::IsAtHome() {
    const TransitionManager& transition = *TransitionManager::Instance();
    // Without a player this is false, which is why the steps may use Player() right after the
    // check.
    return PlayerManager::Player() && !transition.IsBusy() &&
           transition.CurrentSceneName() == TransitionManager::BUILDING_SCENE;
}

Routine EventPopupManager::PopupRoutine() {
    // During a scene change IsAtHome is false, so without this wait the steps would be skipped.
    co_await engine::Until([] { return !TransitionManager::Instance()->IsBusy(); });
    // News need both a full day since the stored time and a date inside one of the windows.
    if (IsAtHome() && CheckPopupTime() && checkNewsTime())
        co_await Show(DialogType::News, [](DialogBehaviour& dialog) {
            if (auto* news = dynamic_cast<DialogNews*>(&dialog)) news->Set(false);
        });
    if (IsAtHome() && PlayerManager::Player()->RewardAttr->IsEnableReceiveLoginBonus())
        co_await Show(DialogType::LoginBonus);
    if (IsAtHome()) co_await TitanRewardPopup();
    if (IsAtHome() && ReviewSystem::Instance()->IsNeedPopup()) {
        ReviewSystem::Instance()->OpenReviewUI();
        // Leaving home ends the wait too, so the routine doesn't hang on a review that is still
        // open.
        co_await engine::Until([] { return !ReviewSystem::Instance()->IsReviewUIOpening || !IsAtHome(); });
    }
    if (IsAtHome()) co_await ShowOffers();
    // Right after an offer was accepted the player may still count as at home, so the flag is
    // asked as well.
    if (IsAtHome() && !_leadsAway) co_await RemindOfRedraw();
}

Routine EventPopupManager::Show(DialogType type, std::function<void(DialogBehaviour&)> setUp) {
    DialogManager* dialogs = DialogManager::Instance();
    const DialogBehaviour* dialog = dialogs->CreateDialog(type, std::move(setUp));
    // A dialog that can't be created is skipped, and the greeting goes on.
    if (!dialog) co_return;
    // Waits by the id and not by the pointer, because the dialog may be gone once it has closed.
    co_await engine::Until([dialogs, id = dialog->Id] { return !dialogs->IsOpen(id); });
}

Routine EventPopupManager::TitanRewardPopup() {
    if (PlayerManager::Player()->SocialAttr->GuildBossReward.BossRewardValue < 1) co_return;
    const auto request = WebApiRequest<Msg::GetGuildBossRewardAns>::Request(Msg::GetGuildBossRewardReq());
    co_await *request;
    // The player may have left while the answer was on its way; then no dialog opens.
    if (request->IsError || !IsAtHome()) co_return;
    co_await Show(DialogType::Titan, [answer = request->ResponseData()](DialogBehaviour& dialog) {
        if (auto* titan = dynamic_cast<DialogTitan*>(&dialog)) titan->Setup(*answer);
    });
}

// --- Once a day ------------------------------------------------------------------------------------------

bool EventPopupManager::CheckPopupTime() {
    const std::string stored = engine::Settings::GetString(EVENT_POP_TIME);
    int64_t last = 0;  // 0 also when the stored text is no number
    const auto [end, error] = std::from_chars(stored.data(), stored.data() + stored.size(), last);
    // The whole text must be a number. For "12ab" the parser stops at the "a", so the time counts
    // as 0 and the popups are due.
    if (error != std::errc() || end != stored.data() + stored.size()) last = 0;
    // A full day must pass, not just midnight: after a greeting at 20:00, nothing is due at 8:00
    // the next morning.
    return DateTimeUtil::GetServerTimestamp() >= last + DateTimeUtil::MilliSecondOneDay;
}

void EventPopupManager::SavePopupTime() {
    engine::Settings::SetString(EVENT_POP_TIME, std::to_string(DateTimeUtil::GetServerTimestamp()));
}

bool EventPopupManager::checkNewsTime() {
    const std::vector<DateTime>& windows = GameRules().NewsDate;
    const DateTime now = DateTimeUtil::GetNowDateTime();
    // The dates come in pairs of start and end, both inclusive. A last date without a partner is
    // ignored: of five dates, 0-1 and 2-3 are tested.
    for (size_t i = 0; i + 1 < windows.size(); i += 2)
        if (windows[i] <= now && now <= windows[i + 1]) return true;
    return false;
}

// --- Offers ----------------------------------------------------------------------------------------------

bool EventPopupManager::ShouldPopup() const {
    // Offers left from an earlier visit count even before the day is over.
    return !_gachaList.empty() || !_shopList.empty() || CheckPopupTime();
}

void EventPopupManager::PreparePopupList() {
    if (!_gachaList.empty() || !_shopList.empty()) return;  // offers that weren't seen yet come first
    const ItemComponent& items = *PlayerManager::Player()->ItemAttr;
    // The lists share ownership of the offers, so one that waits for a later visit stays alive
    // even if the player's data drops it.
    for (const auto& [id, gacha] : items.EventGachaList)
        if (gacha->highlight() > 0) _gachaList.push_back(gacha);
    for (const auto& [id, shop] : items.EventShopList)
        if (shop->highlight() > 0) _shopList.push_back(shop);
    // Moves the packs for new players to the front and keeps the order within both groups: A, N1,
    // B, N2 becomes N1, N2, A, B.
    std::ranges::stable_partition(_shopList, [](const auto& shop) {
        return shop->limitation_type() == Msg::NewPlayerPurchaseLimitation;
    });
}

Routine EventPopupManager::ShowOffers() {
    // Cleared for each run, or an offer accepted earlier would stop the loop below before its
    // first round.
    _leadsAway = false;
    if (!ShouldPopup()) co_return;
    // Saved before the first offer, so the day counts as used even if the player leaves at once.
    // What remains in the lists still makes ShouldPopup true.
    SavePopupTime();
    PreparePopupList();
    const auto next = [](auto& list) {
        // Copies the shared pointer first, since pop_front destroys the entry in the list.
        auto first = list.front();
        list.pop_front();
        return first;
    };
    while (IsAtHome() && !_leadsAway && !(_gachaList.empty() && _shopList.empty())) {
        const auto isAnswered = std::make_shared<bool>(false);  // shared: onEnd may outlive this routine
        const auto onEnd = Guard([this, isAnswered](bool leadsAway) {
            _leadsAway = leadsAway;
            *isAnswered = true;
        });
        // All gachas come before the first pack.
        if (!_gachaList.empty()) {
            const auto gacha = next(_gachaList);
            // An offer kept from an earlier visit may have ended since. It has already left the
            // list, so the loop moves on to the next.
            if (!EventGachaExtensions::IsActived(*gacha)) continue;
            HomeOverlay::Get().OfferGacha(*gacha, onEnd);
        } else {
            HomeOverlay::Get().OfferPack(*next(_shopList), onEnd);
        }
        // If the player leaves without an answer, the callback may not come, so leaving ends the
        // wait too.
        co_await engine::Until([isAnswered] { return *isAnswered || !IsAtHome(); });
    }
}

// Reminds the player that his last ten draws wait for his decision.
Routine EventPopupManager::RemindOfRedraw() {
    if (!GachaUtility::HasPendingRedraw() || !engine::Scenes::Exists(TransitionManager::GACHA_SCENE))
        co_return;
    co_await Show(DialogType::OkClose, [](DialogBehaviour& dialog) {
        auto* box = dynamic_cast<DialogOkClose*>(&dialog);
        if (!box) return;
        const auto goThere = [] {
            // Set before the scene changes, so that the value is in place when the gacha scene
            // opens.
            ParameterManager::Instance()->NormalGachaParameters.StartDisplay =
                GachaSceneParameter::Display::SHOW_LAST_GACHA_RESULT;
            TransitionManager::Instance()->ChangeScene(TransitionManager::GACHA_SCENE);
        };
        box->Set("GachaScreensFlow_text_20", GachaUtility::PendingRedrawText(), goThere, {}, "home_text_06");
    });
}

}  // namespace game
