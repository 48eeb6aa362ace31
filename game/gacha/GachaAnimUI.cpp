/*
 * Runs a draw from the intro to the results on one screen. Set or SetByMstID has to come first:
 * they store the draw in draw_ and isScount10, which the layout, the animation names and the
 * voices are chosen from. Play then hides the list, runs the intro if asked to, and shows the
 * results. A negative event ID marks the tutorial, which has its own close button in place of
 * Next.
 */
#include "game/gacha/GachaAnimUI.h"

#include <algorithm>

#include "data/masterdata/GachaMstDataManager.h"
#include "framework/widget/ButtonExtension.h"
#include "game/assets/AssetManager.h"
#include "game/gacha/GachaListView.h"
#include "game/gacha/GachaResultCharaUI.h"
#include "game/sound/PostSound.h"
#include "sdk/PlyxEventManager.h"

namespace game {

using engine::Routine;

void GachaAnimUI::Awake() {
    BindTap(*_tutorialCloseButton, [this] {
        // The action is looked up at the tap, so it can be assigned after Awake.
        if (CloseTutorialAction) CloseTutorialAction();
    });
}

// --- What it shows ---------------------------------------------------------------------------------------

void GachaAnimUI::Set(int32_t gachaEventID, GachaResults resultList, bool isTen) {
    Setup({gachaEventID, GachaUtility::GetGachaMstData(gachaEventID), std::move(resultList)}, isTen);
}

void GachaAnimUI::SetByMstID(int32_t gachaMstID, GachaResults resultList, bool isTen) {
    // The event ID of 0 isn't negative, so a draw set this way never counts as the tutorial's.
    Setup({0, GachaMstDataManager::Instance()->GetGachaMst(gachaMstID), std::move(resultList)}, isTen);
}

void GachaAnimUI::Setup(GachaDraw draw, bool isTen) {
    // Has to be stored first: IsTutorial() reads the event ID from it, and the calls below read
    // the results. The tutorial gets the layout for ten whatever isTen says.
    draw_ = std::move(draw);
    isScount10 = isTen || IsTutorial();
    DojoGo->SetActive(false);
    GachaResultGo->SetActive(false);
    CharaOne->GetObject().SetActive(!isScount10);
    CharaTen->SetActive(isScount10);
    ShowButtons();
    if (isScount10) ShowTen();
}

void GachaAnimUI::ShowTen() {
    GachaResultCharaUI::SetAll(*CharaTen, draw_.resultList, GachaUtility::IsRedrawGacha(draw_.gachaMst));
    AssetManager* assets = AssetManager::Instance();
    // The first result stands for the type of them all. An empty list counts as heroes.
    const bool isEquipment =
        !draw_.resultList.empty() && draw_.resultList.front().Type == Msg::PackObjType_Equipment;
    // The title for ten knows only two cases: a best rarity of 5 or more takes the picture for 5,
    // and everything below, 4 included, takes the plain one.
    TitleTen->SetSprite(!isEquipment ? DrawnView::Title(BestRarity() > 4 ? 5 : 1)
                        : assets     ? assets->LoadGachaBanner("gacha_equipment_txt")
                                     : nullptr);
    TitleTen->SetNativeSize();
}

void GachaAnimUI::ShowButtons() {
    _tutorialCloseButton->GetObject().SetActive(false);
    _tutorialTapText->GetObject().SetActive(IsTutorial());
    Next->GetObject().SetActive(!IsTutorial());
    // The tutorial returns before Next is set up, so Next stays hidden and gets no callbacks. Its
    // close button stays hidden too, until Play has shown the results.
    if (IsTutorial()) {
        GachaUtility::Pulse(*_tutorialTapText);
        PlyxEventManager::Instance()->sendTutorialGacha();
        return;
    }
    Next->OnLeave = [this] { GetObject().SetActive(false); };
    Next->OnReturn = [this] { OnReturn(); };
    Next->Set(*gachaListView, draw_.gachaEventID, draw_.gachaMst, isScount10 ? 10 : 1);
}

int32_t GachaAnimUI::BestRarity() const {
    int32_t best = 1;
    // Results that aren't correct are passed over. Rarities of 3, 5 and 4 give 5, and a list
    // without a usable result gives 1, which leads to the basic animation.
    for (const GachaResult& result : draw_.resultList)
        if (result.isCorrect()) best = std::max(best, GachaUtility::GetRarity(draw_.gachaMst, result));
    return best;
}

// --- Playing the animation -------------------------------------------------------------------------------

Routine GachaAnimUI::Play(bool hasIntro) {
    gachaListView->ShowPage(false);
    if (hasIntro) co_await Intro();
    DojoGo->SetActive(false);
    GachaResultGo->SetActive(true);
    if (!isScount10 && !draw_.resultList.empty()) CharaOne->Show(draw_.gachaMst, draw_.resultList.front());
    // The time runs from 0 to 1. Without the intro the state starts at its end, so the results
    // stand there at once and the wait below has nothing left to wait for.
    gachaAnimator->Play(ResultState(), hasIntro ? 0 : 1);
    co_await engine::Until([this] { return gachaAnimator->Time() >= 1; });
    _tutorialCloseButton->GetObject().SetActive(IsTutorial());
    OnPlayVoice(BestRarity() >= 5 ? "Play_SYS_0010" : BestRarity() == 4 ? "Play_SYS_0009" : "Play_SYS_0039");
}

// For a single draw the animation pauses until the guide has blown her kiss.
Routine GachaAnimUI::Intro() {
    constexpr const char* Guide = "Asset/Chara/Chara_12001/BustUp/figure";  // downloaded, unlike this layout
    // KissAway in seconds, the others from 0 to 1.
    constexpr float Hold = 0.16f, KissAway = 0.6f, Over = 0.9f;
    DojoGo->SetActive(true);
    OnPlayVoice("Play_SYS_0006");
    OsvekGo->LoadParts(Guide);
    const auto kiss = OsvekGo->Play("kiss");
    if (kiss) kiss->SetSpeed(1.5f);
    // Ten draws count as rarity 1 here and get the basic animation, whatever was drawn.
    const int32_t rarity = isScount10 ? 1 : BestRarity();
    gachaAnimator->Play(rarity >= 5   ? "Gacha_5stars_anim"
                        : rarity == 4 ? "Gacha_4stars_anim"
                                      : "Gacha_basic_anim");
    if (!isScount10) {
        co_await engine::Until([this] { return gachaAnimator->Time() > Hold; });
        gachaAnimator->SetEnabled(false);
        // The animator stands still until the kiss has reached KissAway. If the motion is missing
        // the wait ends at once, as the animator would otherwise stay disabled for good.
        co_await engine::Until([kiss] { return !kiss || kiss->Time() >= KissAway; });
        gachaAnimator->SetEnabled(true);
    }
    // Returns a little before the end of the animation; Play then hides DojoGo and goes on to the
    // results.
    co_await engine::Until([this] { return gachaAnimator->Time() >= Over; });
}

// The order of the checks matters: ten results share one state whatever their type, and only a
// single one is told apart by equipment and then by rarity. An empty list ends at the normal
// state.
std::string GachaAnimUI::ResultState() const {
    if (isScount10) return "Recap_10_Chara";
    if (!draw_.resultList.empty() && draw_.resultList.front().Type == Msg::PackObjType_Equipment)
        return "Gacha_Equipment_anim";
    const int32_t rarity = BestRarity();
    return rarity > 4    ? "Recap_5stars_character"
           : rarity == 4 ? "Recap_4stars_character"
                         : "Recap_normal_character";
}

void GachaAnimUI::OnPlayVoice(std::string soundEvent) { PostVoice(soundEvent); }

void GachaAnimUI::OnReturn() {
    GetObject().SetActive(false);
    gachaListView->ShowPage(true);
    // A negative MaxPurchaseNum needs only the banner updated. Any other value, or a missing
    // master record, refreshes the whole list.
    if (draw_.gachaMst && draw_.gachaMst->MaxPurchaseNum < 0) {
        gachaListView->UpdateGachaBanner();
    } else {
        gachaListView->RefreshGachaList();
    }
}

}  // namespace game
