/*
 * Connects the classes of the draws to the rest of the game: one function registers components
 * under names, the other gives the home screen a function that announces an offer. Neither shows
 * anything by itself. The announcement answers its caller through onEnd, also when no dialog can
 * be shown.
 */
#include "game/gacha/GachaClasses.h"

#include "data/masterdata/GachaMstDataManager.h"
#include "data/protocol/schema/GameData.pb.h"
#include "engine/objects/Classes.h"
#include "framework/dialog/DialogManager.h"
#include "framework/shared/HomeOverlay.h"
#include "game/gacha/AnimationEvents.h"
#include "game/gacha/DialogEventPopup.h"
#include "game/gacha/DialogGachaPopup.h"
#include "game/gacha/GachaAnimUI.h"
#include "game/gacha/GachaBannerView.h"
#include "game/gacha/GachaCharaCutin.h"
#include "game/gacha/GachaFlowFinalResult.h"
#include "game/gacha/GachaResultCharaUI.h"
#include "game/gacha/GachaStages.h"
#include "game/gacha/SceneGacha.h"

using engine::Classes;

namespace game {

void AddGachaClasses() {
    // The strings are the keys by which the classes are found, so a changed string must also
    // change wherever it is used.
    Classes::Add<SceneGacha, SceneController>("SceneGacha");
    Classes::Add<GachaTopView>("GachaTopView");
    Classes::Add<GachaIntroList>("GachaIntroList");
    Classes::Add<GachaBannerView>("GachaBannerView");
    // The tutorial calls the method by its name.
    Classes::Add<GachaListView>("GachaListView").Method("RunTutorialGacha", &GachaListView::RunTutorialGacha);

    Classes::Add<AnimationEventManager>("AnimationEventManager");
    // Like RunTutorialGacha above, this method is registered by name as well, so that it can be
    // called without its C++ type.
    Classes::Add<AnimationEventExtension>("AnimationEventExtension")
        .Method("OnAnimEventOccured", &AnimationEventExtension::OnAnimEventOccured);
    Classes::Add<GachaCharaCutin>("GachaCharaCutin");

    Classes::Add<GachaFlowController>("GachaFlowController");
    Classes::Add<GachaFlowStart>("GachaFlowStart");
    Classes::Add<GachaFlowDoorOpen>("GachaFlowDoorOpen");
    Classes::Add<GachaFlowResultNormal>("GachaFlowResultNormal");
    Classes::Add<GachaFlowResultLv4>("GachaFlowResultLv4");
    Classes::Add<GachaFlowResultLv5>("GachaFlowResultLv5");
    Classes::Add<GachaFlowFinalResult>("GachaFlowFinalResult");
    Classes::Add<GachaResultCharaUI>("GachaResultCharaUI");
    Classes::Add<DrawnView>("DrawnView");
    Classes::Add<NextDraw>("NextDraw");
    Classes::Add<GachaAnimUI>("GachaAnimUI").Method("OnPlayVoice", &GachaAnimUI::OnPlayVoice);
    Classes::Add<DialogEventPopup>("DialogEventPopup");
    Classes::Add<DialogGachaPopup>("DialogGachaPopup");
}

void InstallGacha() {
    HomeOverlay::Get().OfferGacha = [](const Msg::EventGacha& gacha, const HomeOverlay::OnOffered& onEnd) {
        // An offer without master data is answered with false at once, so the caller needn't wait
        // for a dialog.
        if (!GachaMstDataManager::Instance()->GetGachaMst(gacha.master_id())) return onEnd(false);
        const auto* dialog =
            DialogManager::Instance()->OpenDialog<DialogEventPopup>(DialogType::EventPopup, [&](auto& popup) {
                // Both functions hold a copy of onEnd, because they are called after this function
                // has returned, when a reference to it could be gone.
                popup.SetGacha(
                    gacha, [onEnd] { onEnd(true); }, [onEnd] { onEnd(false); });
            });
        // Without a dialog neither function above would be called, so the answer is given here.
        if (!dialog) onEnd(false);
    };
}

}  // namespace game
