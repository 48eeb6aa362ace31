#pragma once

#include <functional>

#include "engine/controls/Button.h"
#include "engine/graphics/Text.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Figure.h"
#include "game/gacha/DrawnView.h"
#include "game/gacha/GachaFlowBase.h"
#include "game/gacha/NextDraw.h"

namespace game {

// A whole draw on a single screen, for scenes that don't use GachaFlowController: the guide blows a kiss, and
// the results appear. It needs an AnimationEventManager above it.
//
//     GachaAnimUI* screen = GameObjectUtil::CreatePrefab<GachaAnimUI>("gacha/GachaAnim", parent);
//     screen->gachaListView = list;
//     screen->Set(gachaEventID, results, results.size() == 10);
//     screen->PlayGachaAnim();
class GachaAnimUI : public engine::Component {
public:
    engine::Ref<GachaListView> gachaListView;   // hidden while this screen is open
    std::function<void()> CloseTutorialAction;  // called when the player has seen the tutorial's draw

    void Set(int32_t gachaEventID, GachaResults resultList, bool isScount10);
    // For the result of an offer that has ended.
    void SetByMstID(int32_t gachaMstID, GachaResults resultList, bool isScount10);
    void PlayGachaAnim() { StartRoutine(Play(true)); }
    void PlayGachaResultAnim() { StartRoutine(Play(false)); }  // skips the animation
    void OnPlayVoice(std::string soundEvent);                  // called by motions

    void Awake() override;

private:
    void Setup(GachaDraw draw, bool isScount10);
    void ShowTen();
    void ShowButtons();
    bool IsTutorial() const { return draw_.gachaEventID < 0; }
    int32_t BestRarity() const;
    std::string ResultState() const;
    engine::Routine Play(bool hasIntro);
    engine::Routine Intro();
    void OnReturn();

    engine::Field<engine::Animator> gachaAnimator{this, "gachaAnimator"};
    engine::Field<engine::Object> DojoGo{this, "DojoGo"}, GachaResultGo{this, "GachaResultGo"},
        CharaTen{this, "CharaTen"};
    engine::Field<engine::Figure> OsvekGo{this, "OsvekGo"};
    engine::Field<DrawnView> CharaOne{this, "CharaOne"};
    engine::Field<engine::Image> TitleTen{this, "TitleTen"};
    engine::Field<NextDraw> Next{this, "Next"};
    engine::Field<engine::Button> _tutorialCloseButton{this, "_tutorialCloseButton"};
    engine::Field<engine::Text> _tutorialTapText{this, "_tutorialTapText"};
    GachaDraw draw_;
    bool isScount10 = false;
};

}  // namespace game
