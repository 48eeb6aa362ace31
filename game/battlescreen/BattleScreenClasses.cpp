/*
 * Registers the component classes of the battle screen under text names, so that layouts can
 * create them and animation clips can call their methods. AddBattleScreenClasses is the single
 * entry point and registers the effects, the animations, the components of the root object and the
 * smaller parts in turn.
 */
#include "game/battlescreen/BattleScreenClasses.h"

#include "engine/objects/Classes.h"
#include "game/battlescreen/BattleButtons.h"
#include "game/battlescreen/BattleGround.h"
#include "game/battlescreen/BattleTutorial.h"
#include "game/battlescreen/ComboCounter.h"
#include "game/battlescreen/DialogPuzzleContinue.h"
#include "game/battlescreen/EffectClasses.h"
#include "game/battlescreen/EndAnimations.h"
#include "game/battlescreen/FeverGauge.h"
#include "game/battlescreen/ItemTargets.h"
#include "game/battlescreen/PraisePopups.h"
#include "game/battlescreen/RivalPanel.h"
#include "game/battlescreen/SkillBanners.h"
#include "game/battlescreen/TreasureCounters.h"
#include "game/battlescreen/WaveBanners.h"
#include "game/battlescreen/ZibuUiController.h"

using engine::Classes;

namespace game {
namespace {

// The methods are called by animation clips.
void AddAnimations() {
    // The texts are what clips and layouts refer to, and the compiler can't check them. Renaming a
    // class or method in C++ is harmless as long as its text stays the same.
    Classes::Add<ZibuCutinEvent>("ZibuCutinEvent")
        .Method("OnPlay", &ZibuCutinEvent::OnPlay)
        .Method("ColorWhite", &ZibuCutinEvent::ColorWhite)
        .Method("ColorAttribute", &ZibuCutinEvent::ColorAttribute)
        .Method("ColorAlpha", &ZibuCutinEvent::ColorAlpha)
        .Method("ColorNormal", &ZibuCutinEvent::ColorNormal)
        .Method("OnComplete", &ZibuCutinEvent::OnComplete);
    Classes::Add<ZibuCutinSkeleton>("ZibuCutinSkeleton");
    Classes::Add<ZibuDefeatAnimation>("ZibuDefeatAnimation")
        .Method("OnDefeat", &ZibuDefeatAnimation::OnDefeat);
    // OnAnimationComplete is declared in BannerAnimation, so the fight logo and the wave logo
    // register the same method, each under its own class.
    Classes::Add<ZibuFightLogoAnimation>("ZibuFightLogoAnimation")
        .Method("OnAnimationComplete", &BannerAnimation::OnAnimationComplete);
    Classes::Add<ZibuSkillCutinEffect>("ZibuSkillCutinEffect");
    Classes::Add<ZibuSpecialAtkController>("ZibuSpecialAtkController");
    Classes::Add<ZibuVictoryAnimation>("ZibuVictoryAnimation")
        .Method("OnVictory", &ZibuVictoryAnimation::OnVictory);
    Classes::Add<ZibuWaveLogoAnimation>("ZibuWaveLogoAnimation")
        .Method("OnAnimationComplete", &BannerAnimation::OnAnimationComplete);
}

}  // namespace

void AddBattleScreenClasses() {
    AddEffectClasses();
    AddAnimations();

    // Side by side on the scene's root object
    Classes::Add<BattleButtons>("BattleButtons");
    // Sharing one object lets these components find each other with Get<T>(), as BattleButtons
    // does with FeverGauge and ItemTargets. One that is missing here would leave its neighbours
    // without a partner.
    Classes::Add<BattleGround>("BattleGround");
    Classes::Add<BattleTutorial>("BattleTutorial");
    Classes::Add<ComboCounter>("ComboCounter");
    Classes::Add<FeverGauge>("FeverGauge");
    Classes::Add<ItemTargets>("ItemTargets");
    Classes::Add<PraisePopups>("PraisePopups");
    Classes::Add<RivalPanel>("RivalPanel");
    Classes::Add<TreasureCounters>("TreasureCounters");
    Classes::Add<WaveBanners>("WaveBanners");
    // Stands in for BattleStage as well, which has pure virtual methods and can't be created
    // itself; Get<BattleStage>() finds this component.
    Classes::Add<ZibuUiController>("ZibuUiController");

    // Parts of the screen
    Classes::Add<DialogPuzzleContinue>("DialogPuzzleContinue");
    Classes::Add<UnitDetail>("UnitDetail");
}

}  // namespace game
