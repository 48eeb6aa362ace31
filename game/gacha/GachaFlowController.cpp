/*
 * Runs the presentation of a draw as one routine that creates a stage, waits for its end and
 * deletes it before the next. Begin is the common entry and hides the list's page; OnGachaFin is
 * the exit and brings it back. The visibility of the skip button doubles as the state of skipping,
 * which the loops ask again and again. So the button must be shown or hidden before the routine
 * starts.
 */
#include "game/gacha/GachaFlowController.h"

#include <algorithm>

#include "data/masterdata/GachaMstDataManager.h"
#include "engine/graphics/Graphic.h"
#include "engine/system/Input.h"
#include "framework/util/GameObjectUtil.h"
#include "framework/widget/ButtonExtension.h"
#include "game/gacha/SceneGacha.h"

namespace game {

using engine::Routine;

void GachaFlowController::Start() {
    BindTap(*skipBtn, UiSound::Play_block_piece_a, [this] { skipBtn->GetObject().SetActive(false); });
    skipBtn->GetObject().SetActive(false);
}

GachaListView& GachaFlowController::List() const { return GetObject().GetAbove<SceneGacha>()->List(); }

void GachaFlowController::Clear() { GameObjectUtil::DeleteChildren(gachaFlowParent.Get()); }

// --- From begin to end -----------------------------------------------------------------------------------

void GachaFlowController::StartGacha(int32_t gachaEventID, GachaResults resultList,
                                     std::function<void()> onFin, bool isSkip) {
    Begin({gachaEventID, GachaUtility::GetGachaMstData(gachaEventID), std::move(resultList)},
          std::move(onFin), isSkip);
}

void GachaFlowController::StartGachaByMstID(int32_t gachaMstID, GachaResults resultList,
                                            std::function<void()> onFin, bool isSkip) {
    Begin({0, GachaMstDataManager::Instance()->GetGachaMst(gachaMstID), std::move(resultList)},
          std::move(onFin), isSkip);
}

// Makes the skip button invisible. It still works.
void GachaFlowController::StartTutorialGacha(int32_t gachaEventID, GachaResults resultList,
                                             std::function<void()> onFin) {
    // Deactivating the button instead would count as skipping.
    for (engine::Graphic* part : skipBtn->GetObject().GetAllBelow<engine::Graphic>()) part->SetAlpha(0);
    StartGacha(gachaEventID, std::move(resultList), std::move(onFin), false);
}

void GachaFlowController::Begin(GachaDraw draw, std::function<void()> onFin, bool isSkip) {
    // The old routine stops first; otherwise it could add its next stage after Clear.
    process_.Stop();
    Clear();
    draw_ = std::move(draw);
    onFin_ = std::move(onFin);
    List().ShowPage(false);
    // With isSkip the button stays hidden, so IsSkipped is true from the start.
    skipBtn->GetObject().SetActive(!isSkip);
    process_ = StartRoutine(isSkip ? PlayStage(gachaFlowType::FINAL_RESULT, 0) : Reveal());
}

void GachaFlowController::OnGachaFin(int32_t gachaEventID) {
    // A negative id belongs to the tutorial: its last stage stays visible and the list's page
    // stays hidden.
    if (gachaEventID >= 0) Clear();
    // onFin_ is emptied before the call, so it runs once, and a draw started from within it can
    // set its own.
    if (const auto onFin = std::exchange(onFin_, nullptr)) onFin();
    if (gachaEventID < 0) return;  // the tutorial goes on from here
    List().ShowPage(true);
    const GachaMstData* gacha = GachaUtility::GetGachaMstData(gachaEventID);
    // Only with a negative MaxPurchaseNum and no free draws are the banners refreshed in place. In
    // other cases, also when the offer isn't found, the list is built anew.
    if (gacha && gacha->MaxPurchaseNum < 0 && gacha->FreeGachaNum < 1) {
        List().UpdateGachaBanner();
    } else {
        List().RefreshGachaList();
    }
}

// --- The stages ------------------------------------------------------------------------------------------

Routine GachaFlowController::Reveal() {
    co_await PlayStage(gachaFlowType::DOOR_IN, 0);
    Clear();
    if (!IsSkipped()) {
        co_await PlayStage(gachaFlowType::DOOR_OPEN, 0);
        Clear();
    }
    // Filled entries come first, so the first empty one ends the loop: a single draw shows index 0
    // and stops at index 1.
    for (size_t i = 0; i < draw_.resultList.size() && draw_.resultList[i].isCorrect() && !IsSkipped(); ++i) {
        co_await ShowResult(i);
        Clear();
    }
    // From here on IsSkipped is true, so PlayStage doesn't wait for the last stage. That stage
    // stays visible, as no Clear follows.
    skipBtn->GetObject().SetActive(false);
    co_await PlayStage(gachaFlowType::FINAL_RESULT, 0);
}

// Shows one result until the player touches the screen, or skips the rest.
Routine GachaFlowController::ShowResult(size_t index) {
    const GachaResult& result = draw_.resultList[index];
    const int32_t rarity = GachaUtility::GetRarity(draw_.gachaMst, result);
    const gachaFlowType type = rarity >= 5   ? gachaFlowType::CHARA_LV5
                               : rarity == 4 ? gachaFlowType::CHARA_LV4
                                             : gachaFlowType::CHARA_NORMAL;
    if (type == gachaFlowType::CHARA_NORMAL && index == 0) co_await engine::Frames(8);
    co_await PlayStage(type, index);
    // Waits for a new touch, while a stage ends when a finger is lifted. The tap that ended the
    // stage therefore doesn't dismiss the result too.
    co_await engine::Until([this] {
        return IsSkipped() || std::ranges::any_of(engine::Input::Touches(), [](const engine::Touch& touch) {
                   return touch.phase == engine::TouchPhase::Began;
               });
    });
}

Routine GachaFlowController::PlayStage(gachaFlowType type, size_t resultIndex) {
    // In the order of gachaFlowType, whose value is the index; a new type needs its layout at the
    // same position.
    constexpr const char* Layouts[] = {"gacha/DoorIn",    "gacha/DoorOpen",  "gacha/ResultNormal",
                                       "gacha/ResultLv4", "gacha/ResultLv5", "gacha/FinalResult"};
    const engine::Ref<GachaFlowBase> stage = GameObjectUtil::CreatePrefab<GachaFlowBase>(
        Layouts[static_cast<size_t>(type)], gachaFlowParent.Get());
    // A stage that can't be created is passed over, and the presentation goes on.
    if (!stage) co_return;
    // Shared with the callback, which the stage may still hold after this routine has been
    // stopped.
    const auto isFinished = std::make_shared<bool>(false);
    // Init must precede Play, since the last stage uses the list and the controller within Play.
    stage->Init(List(), *this);
    stage->Play(draw_, resultIndex, [isFinished] { *isFinished = true; });
    while (stage && !*isFinished) {
        if (IsSkipped()) {
            // The base version calls the callback, which sets the flag, so a skipped stage ends in
            // the same frame.
            stage->onPlayFin();
        } else {
            co_await engine::NextFrame();
        }
    }
}

}  // namespace game
