/*
 * Builds the list of banners and carries out the draws that they and the result page ask for. A
 * new draw, a repeated one and the keeping of a result all pass through Draw, which sends the
 * request and sorts the answer into success, error or logout. Successful draws go on to the flow
 * controller, which hides this list and refreshes it at the end. A result still waiting for the
 * player's decision is read from the player's data and shown through the same controller.
 */
#include "game/gacha/GachaListView.h"

#include <algorithm>

#include "data/masterdata/GachaMstDataManager.h"
#include "data/playerdata/BaseAttrComponent.h"
#include "data/playerdata/ItemComponent.h"
#include "data/playerdata/QuestComponent.h"
#include "data/protocol/CurrentPlayer.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/ResultCode.h"
#include "data/protocol/WebApiRequest.h"
#include "data/protocol/WebApiResponseErrorHandler.h"
#include "data/protocol/schema/GameData.pb.h"
#include "data/protocol/schema/GameFunction.pb.h"
#include "engine/base/Format.h"
#include "framework/dialog/DialogManager.h"
#include "framework/dialog/MessageBox.h"
#include "framework/scene/OpenShop.h"
#include "framework/scene/TransitionManager.h"
#include "framework/shared/GameHooks.h"
#include "framework/shared/ParameterManager.h"
#include "framework/shared/StringExtension.h"
#include "framework/util/GameObjectUtil.h"
#include "game/chara/OwnedChara.h"
#include "game/gacha/GachaBannerView.h"
#include "game/gacha/GachaFlowController.h"
#include "game/gacha/SceneGacha.h"
#include "game/sound/PostSound.h"
#include "game/tutorial/TutorialManager.h"
#include "sdk/PlyxEventManager.h"

namespace game {

using engine::Routine;

namespace {

constexpr size_t Slots = 10;  // a result always has ten entries; unused ones are empty

// The player's record of an offer may still be there when the offer has ended.
bool IsOffered(int32_t eventGachaId) {
    // False both without a record and with one whose time is over.
    const auto event = CurrentPlayer().ItemAttr->GetEventGacha(eventGachaId);
    return event && GachaMstDataManager::Instance()->IsValid(*event);
}

// Reads "type,id;type,id;…", such as "5,10001;6,2001".
GachaResults ReadResults(std::string_view stored) {
    // The example fills slots 0 and 1 and leaves eight empty.
    GachaResults results(Slots);
    size_t slot = 0;
    for (const std::string_view entry : StringExtension::Split(stored, ';')) {
        // Entries after the tenth are dropped.
        if (slot == Slots) break;
        const auto parts = StringExtension::Split(entry, ',');
        if (parts.size() == 2)
            results[slot] = {StringExtension::ToInt(parts[0], 0), StringExtension::ToInt(parts[1], 0)};
        // A malformed entry still uses up its slot, so those after it keep their positions.
        ++slot;
    }
    return results;
}

}  // namespace

SceneGacha* GachaListView::Scene() const { return GetObject().GetAbove<SceneGacha>(); }
GachaFlowController& GachaListView::Flow() const { return Scene()->Flow(); }
void GachaListView::ShowPage(bool isShown) { Scene()->ShowTop(isShown); }

// --- The list --------------------------------------------------------------------------------------------

void GachaListView::SetListType(ListType type) {
    _listType = type;
    RefreshGachaList();
}

void GachaListView::RefreshGachaList() {
    engine::Object* content = _scroller->Content();
    // Without this, each refresh would add a second set of banners to the old one.
    GameObjectUtil::DeleteChildren(content);
    // Until the tutorial is finished, its own offer is the only one in the list.
    _tmpGachaList = TutorialManager::Instance()->IsFinished
                        ? GachaMstDataManager::Instance()->GetValidEventGachaId()
                        : std::vector{GachaUtility::TutorialGacha};
    // An offer whose banner can't be created is passed over. The number in a name is the position
    // in _tmpGachaList, so the numbers can have gaps.
    for (size_t i = 0; i < _tmpGachaList.size(); ++i)
        if (auto* banner = GachaBannerView::Create(this, _tmpGachaList[i], content))
            banner->GetObject().SetName(engine::Format("GachaBanner{0}", i));
    // Started on the scene, as the draws are, rather than on this list, which is hidden during a
    // presentation.
    Scene()->StartRoutine(AfterRefresh());
}

Routine GachaListView::AfterRefresh() {
    co_await engine::NextFrame();
    const auto display = ParameterManager::Instance()->NormalGachaParameters.StartDisplay;
    // The check comes first: if the offer has ended, it opens a message that leads to the result
    // itself, and showing the result here as well would do so twice.
    if (!CheckIfRedrawGachaDeleted() && display == GachaSceneParameter::Display::SHOW_LAST_GACHA_RESULT)
        ShowLastRedrawGachaResult(true);
    co_await engine::NextFrame();
    // 1 is the top of the list.
    _scroller->SetPositionY(1);
}

void GachaListView::UpdateGachaBanner() {
    // Keeps the banners and the scroll position, unlike RefreshGachaList.
    for (GachaBannerView* banner : _scroller->Content()->GetAllBelow<GachaBannerView>())
        banner->Refresh(false);
}

// The offer may end while its result still waits for the player's decision.
bool GachaListView::CheckIfRedrawGachaDeleted() {
    const int32_t eventId = CurrentPlayer().ItemAttr->RedrawGachaData.RedrawEventId;
    // False means there is nothing to announce: no result waits, it names no offer, or the offer
    // still runs.
    if (!GachaUtility::HasPendingRedraw() || eventId == 0 || IsOffered(eventId)) return false;
    ShowMessage("GachaScreensFlow_text_20", "RedrawGachaFlow_text_8",
                Guard([this] { ShowLastRedrawGachaResult(true); }));
    // Returned while the message is still open; the result follows when it closes.
    return true;
}

void GachaListView::JumpToLastRedrawGachaBanner() {
    if (!GachaUtility::HasPendingRedraw()) return;
    const auto found =
        std::ranges::find(_tmpGachaList, CurrentPlayer().ItemAttr->RedrawGachaData.RedrawEventId);
    // Relies on the list as last built. If the offer isn't in it, the position stays as it is.
    if (found != _tmpGachaList.end()) JumpToGachaBanner(static_cast<int32_t>(found - _tmpGachaList.begin()));
}

void GachaListView::JumpToGachaBanner(int32_t index) {
    // Signed on purpose: an empty list gives -1 here, where an unsigned size would wrap around.
    const auto last = static_cast<float>(_tmpGachaList.size()) - 1;
    // Turns an index into a position from 1 at the top to 0 at the bottom. Of five banners, index
    // 1 gives 1 - 1/4 = 0.75 and index 4 gives 0. With one banner or none it is 1, which also
    // avoids a division by zero.
    _scroller->SetPositionY(last > 0 ? 1 - engine::Clamp01(static_cast<float>(index) / last) : 1);
}

// --- Draws -----------------------------------------------------------------------------------------------

Msg::ResultCode GachaListView::CanGacha(int32_t eventGachaId, Msg::PlayGachaBy playGachaBy,
                                        int32_t count) const {
    // Checks what is known on the device before a request is sent. Only tokens and gems are
    // counted here; other ways to pay pass as Success, and the server's answer decides.
    const GachaMstData* gacha = GachaUtility::GetGachaMstData(eventGachaId);
    if (!gacha) return Msg::EventIsEnd;
    if (playGachaBy == Msg::ByToken && !GachaUtility::HasTokens(*gacha, count))
        return Msg::ResourcesIsNotEnough;
    if (playGachaBy == Msg::ByGem &&
        CurrentPlayer().BaseAttr->Gem() < GachaUtility::GetGachaCost(*gacha, GachaCostType::GEM, count))
        return Msg::GemIsNotEnough;
    return Msg::Success;
}

void GachaListView::ExecuteGacha(int32_t eventGachaId, Msg::PlayGachaBy playGachaBy, int32_t count) {
    // A draw that can't be paid ends here with the same messages as an error from the server.
    if (const Msg::ResultCode code = CanGacha(eventGachaId, playGachaBy, count); code != Msg::Success)
        return GachaErrorProcess(code);
    Scene()->StartRoutine(Draw(eventGachaId, playGachaBy, count, Msg::RedrawGachaOption_NoneSet));
}

void GachaListView::RedrawGacha(int32_t eventGachaId, Msg::PlayGachaBy playGachaBy, int32_t count,
                                const std::function<void()>& onStarted) {
    // Without redraws left nothing happens, and onStarted isn't called, so the caller's page stays
    // as it is.
    if (GachaUtility::LeftRedrawNum(eventGachaId) == 0) return;
    // Called before the request is sent, so it says nothing about success.
    if (onStarted) onStarted();
    Scene()->StartRoutine(Draw(eventGachaId, playGachaBy, count, Msg::RedrawGachaOption_Draw));
}

void GachaListView::KeepGachaResult(int32_t eventGachaId, Msg::PlayGachaBy playGachaBy, int32_t count,
                                    std::function<void()> onSuccess) {
    // Needs no check of the cost; onSuccess runs only if the server accepts.
    Scene()->StartRoutine(
        Draw(eventGachaId, playGachaBy, count, Msg::RedrawGachaOption_TakeResult, std::move(onSuccess)));
}

Routine GachaListView::Draw(int32_t eventGachaId, Msg::PlayGachaBy playGachaBy, int32_t count,
                            Msg::RedrawGachaOption option, std::function<void()> onKept) {
    Msg::PlayGachaReq message;
    message.set_event_gacha_id(eventGachaId);
    // Only a count of exactly 10 asks for ten draws; any other is sent as a single one.
    message.set_is_10x_loot(count == 10);
    message.set_play_gacha_by(playGachaBy);
    message.set_redraw_option(option);
    const auto request = WebApiRequest<Msg::PlayGachaAns>::Request(message);
    co_await *request;
    // Tested before the error, so a logout shows no message from here and calls nothing back.
    if (request->IsLogout) co_return;
    if (request->IsError) {
        // When a repeated draw is refused, the result page is closed already, and the list behind it is out
        // of date.
        if (option != Msg::RedrawGachaOption_TakeResult && !GetObject().IsActive())
            Flow().OnGachaFin(eventGachaId);
        // Comes after the return to the list, so the message appears above the page that the
        // player is left with.
        GachaErrorProcess(request->Result);
    } else if (option != Msg::RedrawGachaOption_TakeResult) {
        // Keeping a result starts no new presentation, as the player has seen it already.
        OnGachaSuccessful(*request->ResponseData());
    } else if (onKept) {
        onKept();
    }
}

void GachaListView::GachaErrorProcess(Msg::ResultCode code) {
    // Missing items only bring a message, while missing gems lead to the question about the shop
    // below. Other codes go to the general handler.
    if (code == Msg::ResourcesIsNotEnough || code == Msg::ItemIsNotEnough)
        return ShowMessage("GachaScreensFlow_text_01", "GachaScreensFlow_text_21");
    if (code != Msg::GemIsNotEnough) return WebApiResponseErrorHandler::HandleSimpleError(code);
    const auto toShop = [] { OpenShop(ShopSceneParamer::Display::Gem); };
    AskYesNo("GachaScreensFlow_text_01", "GachaScreensFlow_text_18", toShop);
    PostVoice("Play_SYS_0004");
}

void GachaListView::OnGachaSuccessful(const Msg::PlayGachaAns& answer) {
    // Taken from the answer rather than from the request.
    LastGachaType = GachaUtility::TransToGachCostType(answer.play_gacha_by());
    GachaResults results(Slots);
    const size_t count = answer.is_10x_loot() ? Slots : 1;
    // Bounded by both numbers: a single draw reads one object even if the answer lists more, and a
    // short list leaves the remaining slots empty.
    for (size_t i = 0; i < std::min(count, static_cast<size_t>(answer.new_obj_list_size())); ++i) {
        const auto& drawn = answer.new_obj_list(static_cast<int>(i));
        results[i] = {drawn.type(), drawn.id()};
        // The hook below is only for heroes from ten draws.
        if (!answer.is_10x_loot() || drawn.type() != Msg::PackObjType_Character) continue;
        const OwnedChara chara(drawn.id());
        // The hero is tested before his master data are read. The hook runs once for each hero of
        // rarity 5 or more, so twice if two were drawn.
        if (chara && chara.Mst().Rarity >= 5) GameHooks::Get().OnGetRank5CharaAt10Gacha();
    }
    // Needs no callback, since OnGachaFin restores the page and updates the list itself.
    Flow().StartGacha(answer.event_gacha_id(), std::move(results), {}, false);
}

void GachaListView::ShowLastRedrawGachaResult(bool isSkip) {
    if (!GachaUtility::HasPendingRedraw()) return;
    // Set here because a stored result has no answer that names the cost.
    LastGachaType = GachaCostType::GEM;
    const RedrawGachaDataShadow& pending = CurrentPlayer().ItemAttr->RedrawGachaData;
    // While the offer runs, its own id is passed on. Afterwards only the master data can be found,
    // so the id of those is used and the draw carries the event id 0.
    if (IsOffered(pending.RedrawEventId)) {
        Flow().StartGacha(pending.RedrawEventId, ReadResults(pending.RedrawResult_Str), {}, isSkip);
    } else {
        Flow().StartGachaByMstID(pending.RedrawGachaId, ReadResults(pending.RedrawResult_Str), {}, isSkip);
    }
}

// --- The tutorial ----------------------------------------------------------------------------------------

void GachaListView::RunTutorialGacha() {
    // Sends nothing yet: the request starts when the tutorial calls this function. Its onComplete
    // travels through the flow controller and is called by OnGachaFin after the last tap.
    TutorialManager::Instance()->OnDialogWaiting = Guard([this](std::function<void()> onComplete) {
        Scene()->StartRoutine(TutorialGachaRoutine(std::move(onComplete)));
    });
}

Routine GachaListView::TutorialGachaRoutine(std::function<void()> onComplete) {
    Msg::GetTutorialGachaReq message;
    // Names the step after the current one: at step 4, 5 is sent.
    message.set_next_tutorial_id(CurrentPlayer().QuestAttr->QuestData.TutorialId + 1);
    const auto request = WebApiRequest<Msg::GetTutorialGachaAns>::Request(message);
    co_await *request;
    if (!request->IsError) {
        // Grows by one entry per hero in the answer, unlike the lists made with Slots.
        GachaResults results;
        for (const int32_t id : request->ResponseData()->result_chara_id_list())
            results.push_back({Msg::PackObjType_Character, id});
        Flow().StartTutorialGacha(GachaUtility::TutorialGacha, std::move(results), std::move(onComplete));
        PlyxEventManager::Instance()->sendTutorialGacha();
        // Leaves before the error handling below, which is only for a failed request.
        co_return;
    }
    // If the session is over, the message below isn't shown.
    if (WebApiResponseErrorHandler::EndsSession(*request)) co_return;
    // The tutorial can't go on without its draw: the game begins anew.
    ShowMessage(ResultCodeName(request->Result),
                [] { TransitionManager::Instance()->ChangeScene(TransitionManager::BOOT_SCENE); });
}

}  // namespace game
