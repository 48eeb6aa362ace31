/*
 * Registers the component classes of the developer tools with the engine under string names, which
 * lets them be found by name instead of by C++ type. AddDevtoolsClasses has to run before one of
 * these names is looked up.
 */
#include "game/devtools/DevtoolsClasses.h"

#include "engine/objects/Classes.h"
#include "game/devtools/DebugManager.h"
#include "game/devtools/EnhanceDirectionDebugMenu.h"
#include "game/devtools/PuzzleDebugMenu.h"
#include "game/devtools/PuzzleSimulator.h"
#include "game/devtools/PvpDebug.h"
#include "game/devtools/RendlPreviewSceneManager.h"
#include "game/devtools/TestScenes.h"
#include "game/devtools/sdkdemo/VobSDKMainUI.h"
#include "game/devtools/sdkdemo/VobSDKPages.h"
#include "game/devtools/sdkdemo/VobSDKUI.h"

using engine::Classes;

namespace game {

void AddDevtoolsClasses() {
    // The string is independent of the type: renaming a class in C++ leaves its registered name as
    // it was, and whatever refers to that name keeps working until the string changes.
    Classes::Add<DebugManager>("DebugManager");
    Classes::Add<EnhanceDirectionDebugMenu>("EnhanceDirectionDebugMenu");
    Classes::Add<PuzzleDebugMenu>("PuzzleDebugMenu");
    Classes::Add<PuzzleSimulator>("PuzzleSimulator");
    Classes::Add<PvpDebugMenu>("PvpDebugMenu");
    Classes::Add<VobSDKUI>("VobSDKUI");
    Classes::Add<VobSDKMainUI>("VobSDKMainUI");
    Classes::Add<VobSDKAccountInfoUI>("VobSDKAccountInfoUI");
    Classes::Add<VobSDKSwitchAccountUI>("VobSDKSwitchAccountUI");
    Classes::Add<VobSDKShopUI>("VobSDKShopUI");
    Classes::Add<TestAccel>("TestAccel");
    Classes::Add<TestPlayer>("TestPlayer");
    Classes::Add<TestSafeArea>("TestSafeArea");
    Classes::Add<TestScene>("TestScene");
    // This entry also registers a method by name, so OnChangeLanguage can be called without
    // knowing the class.
    Classes::Add<RendlPreviewSceneManager>("RendlPreviewSceneManager")
        .Method("OnChangeLanguage", &RendlPreviewSceneManager::OnChangeLanguage);
}

}  // namespace game
