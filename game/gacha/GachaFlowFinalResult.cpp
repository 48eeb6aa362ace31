/*
 * Shows all cards of a draw, plays the motion that suits them and sets up the way out. In the
 * tutorial that way is a tap after the motion, otherwise the buttons of Next. Both lead to the
 * controller's OnGachaFin, except when the player leaves for something else.
 */
#include "game/gacha/GachaFlowFinalResult.h"

#include <algorithm>

#include "game/gacha/GachaFlowController.h"
#include "game/gacha/GachaResultCharaUI.h"
#include "game/sound/PostSound.h"

namespace game {

void GachaFlowFinalResult::Play(GachaDraw draw, size_t resultIndex, std::function<void()> onFin) {
    // Must come first: the calls below read draw_.
    GachaFlowBase::Play(std::move(draw), resultIndex, std::move(onFin));
    ShowCards();
    ShowButtons();
    StartRoutine(play());
}

bool GachaFlowFinalResult::IsOneGacha() const {
    // Exactly one filled entry counts as a single draw; any other number uses the layout for ten.
    return std::ranges::count_if(draw_.resultList, &GachaResult::isCorrect) == 1;
}

engine::Routine GachaFlowFinalResult::play() {
    onStartPlay();
    co_await PlayState(GachaUtility::IsRedrawGacha(draw_.gachaMst) ? "Gacha_new_result_redraw_anim"
                       : IsTutorial()                              ? "Gacha_reveal_10chara_tutorial_anim"
                       : IsOneGacha()                              ? "Gacha_reveal_1chara_anim"
                                                                   : "Gacha_reveal_10chara_anim");
    if (!IsTutorial()) co_return;
    // Begins only when the motion is over, so an earlier tap doesn't end the tutorial's page.
    co_await engine::Until(IsTapped);
    PostSe("Play_ui_select_a");
    controller->OnGachaFin(draw_.gachaEventID);
}

void GachaFlowFinalResult::ShowCards() {
    const bool isOne = IsOneGacha();
    Chara1Go->SetActive(isOne);
    Chara10Go->SetActive(!isOne);
    GachaResultCharaUI::SetAll(isOne ? *Chara1Go : *Chara10Go, draw_.resultList,
                               GachaUtility::IsRedrawGacha(draw_.gachaMst));
}

void GachaFlowFinalResult::ShowButtons() {
    Next->GetObject().SetActive(!IsTutorial());
    TutorialTap->GetObject().SetActive(IsTutorial());
    if (IsTutorial()) return GachaUtility::Pulse(*TutorialTap);
    const auto hide = [this] { GetObject().SetActive(false); };
    // Leaving stops the sounds and hides the page, but doesn't bring back the list.
    Next->OnLeave = [this, hide] {
        onPlayFin();
        hide();
    };
    Next->OnReturn = [this, hide] {
        hide();
        // Comes last, because it deletes this stage unless the id is negative.
        controller->OnGachaFin(draw_.gachaEventID);
    };
    Next->Set(*gachaListView, draw_.gachaEventID, draw_.gachaMst, IsOneGacha() ? 1 : 10);
}

}  // namespace game
