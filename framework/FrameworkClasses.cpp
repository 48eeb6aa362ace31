/*
 * Registers the framework's component classes with the engine under the names by which layout
 * files ask for them. It is one function that runs through a flat table, grouped by use, and keeps
 * no state of its own. Some entries also name a second type, and a few chain calls that publish
 * single members by name. To make another class available, include its header and add a line to
 * the fitting group.
 */
#include "framework/FrameworkClasses.h"

#include "engine/objects/Classes.h"
#include "framework/ApplicationManager.h"
#include "framework/dialog/CommonDialogs.h"
#include "framework/dialog/DialogManager.h"
#include "framework/dialog/ForceLogoutConfirm.h"
#include "framework/dialog/MessageBox.h"
#include "framework/dialog/WebDialogs.h"
#include "framework/scene/OverlayDialogs.h"
#include "framework/scene/PageController.h"
#include "framework/scene/PageUIView.h"
#include "framework/scene/SceneController.h"
#include "framework/scene/TransitionManager.h"
#include "framework/shared/BuildingInput.h"
#include "framework/shared/InputManager.h"
#include "framework/shared/ParameterManager.h"
#include "framework/widget/Adjusters.h"
#include "framework/widget/AnimatorCallback.h"
#include "framework/widget/BuildingScalingController.h"
#include "framework/widget/CustomButton.h"
#include "framework/widget/CustomToggleGroup.h"
#include "framework/widget/DebugMessage.h"
#include "framework/widget/EffectSetting.h"
#include "framework/widget/LocalizeText.h"
#include "framework/widget/MultiScroller.h"
#include "framework/widget/PictureEffects.h"
#include "framework/widget/RawImageScroller.h"
#include "framework/widget/ScrollBars.h"
#include "framework/widget/ScrollPageController.h"
#include "framework/widget/SnapScrollRect.h"
#include "framework/widget/SortMenu.h"

using engine::Classes;

namespace game {

// The text is what counts for layouts, not the C++ name: a class can be renamed in the code as
// long as its text stays, but a changed text no longer matches the layouts that use the old one.
// Fields needn't be listed here. Those of ApplicationManager, for example, get their owner and
// their name where they are declared, as in {this, "_debugLayer"}.
void AddFrameworkClasses() {
    // The managers of the global scene
    Classes::Add<ApplicationManager>("ApplicationManager");
    Classes::Add<DebugMessage>("DebugMessage");
    Classes::Add<DialogManager>("DialogManager");
    Classes::Add<InputManager>("InputManager");
    Classes::Add<ParameterManager>("ParameterManager");
    Classes::Add<TransitionManager>("TransitionManager");

    // Maps that two fingers move
    Classes::Add<BuildingInput>("BuildingInput");
    Classes::Add<BuildingScalingController>("BuildingScalingController");
    Classes::Add<MultiScroller>("MultiScroller");

    // Scenes and pages
    Classes::Add<ForceLogoutConfirm>("ForceLogoutConfirm");
    Classes::Add<PageBgView>("PageBgView");
    Classes::Add<PageController>("PageController");
    Classes::Add<PageUIView>("PageUIView");
    Classes::Add<SceneController>("SceneController");

    // Dialogs and panels
    Classes::Add<DialogHeaderPopup>("DialogHeaderPopup");
    Classes::Add<DialogLoading>("DialogLoading");
    Classes::Add<DialogOkClose>("DialogOkClose");
    Classes::Add<DialogSimple>("DialogSimple");
    Classes::Add<DialogTextview>("DialogTextview");
    Classes::Add<DialogWebview>("DialogWebview");
    // The second type is the class that this one builds on, here one that has its own entry just
    // above. Where it is an engine class, as with the buttons and scroll views below, that class
    // has no entry in this function.
    Classes::Add<DialogNews, DialogWebview>("DialogNews");
    Classes::Add<DialogYesNoOk>("DialogYesNoOk");
    Classes::Add<OverlayAccountBlock>("OverlayAccountBlock");
    Classes::Add<OverlayDialogConfirm>("OverlayDialogConfirm");
    Classes::Add<OverlayDialogMaitain>("OverlayDialogMaitain");
    Classes::Add<OverlayDialogWarning>("OverlayDialogWarning");

    // Widgets
    Classes::Add<AnimatorCallback>("AnimatorCallback");
    // Methods that are to be found by name need an entry of their own, since C++ keeps no names of
    // members at run time. The text and the pointer are independent, so renaming the method in the
    // code leaves the published name as it is.
    Classes::Add<AnimatorCallback2>("AnimatorCallback2")
        .Method("OnFinishEvent", &AnimatorCallback2::OnFinishEvent)
        .Method("OnEvent", &AnimatorCallback2::OnEvent);
    Classes::Add<ButtonLongPress, engine::Button>("ButtonLongPress");
    // Listen ties the name to a data member, not to a method as Method does.
    Classes::Add<CustomButton, engine::Button>("CustomButton")
        .Listen("onLongPress", &CustomButton::_onLongPress);
    Classes::Add<CustomDropDownTemplate>("CustomDropDownTemplate");
    Classes::Add<CustomToggleGroup, engine::ToggleGroup>("CustomToggleGroup");
    Classes::Add<EffectSetting>("EffectSetting");
    Classes::Add<GradientAlpha>("GradientAlpha");
    Classes::Add<GradientColor>("GradientColor");
    Classes::Add<ImageAmountFollow>("ImageAmountFollow");
    Classes::Add<ImageScaleDowner>("ImageScaleDowner");
    Classes::Add<LayoutMaxHeight>("LayoutMaxHeight");
    Classes::Add<LayoutMaxWidth_TextOnly>("LayoutMaxWidth_TextOnly");
    Classes::Add<LocalizeText>("LocalizeText");
    Classes::Add<NonDragScrollBar, engine::ScrollBar>("NonDragScrollBar");
    Classes::Add<OutlineEx>("OutlineEx");
    Classes::Add<PanelStretchAdjust>("PanelStretchAdjust");
    Classes::Add<RawImageScroller>("RawImageScroller");
    Classes::Add<SafeArea>("SafeArea").BuildingBlock();
    Classes::Add<ScrollBarController>("ScrollBarController");
    Classes::Add<ScrollPageController>("ScrollPageController");
    Classes::Add<SnapScrollRect, engine::ScrollView>("SnapScrollRect");
    // Only these two handlers are published; another method of SortMenu would need its own line to
    // be reachable by name.
    Classes::Add<SortMenu>("SortMenu")
        .Method("OnButtonAscEvent", &SortMenu::OnButtonAscEvent)
        .Method("OnButtonCloseEvent", &SortMenu::OnButtonCloseEvent);
    Classes::Add<WholeScreen>("WholeScreen").BuildingBlock();
}

}  // namespace game
