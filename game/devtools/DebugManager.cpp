/*
 * Starts the game, then offers buttons that open developer menus above it. The buttons stay hidden
 * until BeginTheGame has finished, and opening one menu first closes the other.
 */
#include "game/devtools/DebugManager.h"

#include "engine/assets/Layout.h"
#include "engine/assets/Scenes.h"
#include "framework/widget/ButtonExtension.h"
#include "game/arena/PvpScene.h"
#include "game/devtools/PvpDebug.h"
#include "game/devtools/RunningGame.h"

namespace game {

void DebugManager::Start() { StartRoutine(Begin()); }

engine::Routine DebugManager::Begin() {
    _ways->SetActive(false);
    co_await BeginTheGame();
    _ways->SetActive(true);
    const auto open = [this](engine::Button& button, const char* layout) {
        // Keeps the bare pointer, which stays valid because the callers pass string literals.
        BindTap(button, UiSound::None, [this, layout] { LaunchDebugMenu(layout); });
    };
    open(*_btnPuzzle, "Debug/PuzzleDebugMenu");
    open(*_btnEnhance, "Debug/EnhanceDirectionDebugMenu");
    // The menu for duels opens inside the arena's scene.
    BindTap(*_btnPvp, UiSound::None, [] {
        auto* arena = engine::Scenes::Find<PvpScene>();
        // Outside the arena's scene there is nothing to attach to, so the tap does nothing.
        if (!arena) return;
        PvpDebug::Instance()->SetPvpScene(*arena);
        PvpDebug::Instance()->ShowDebugButton();
    });
}

void DebugManager::LaunchDebugMenu(const std::string& layout) {
    // Must be read before CloseDebugMenu destroys the menu. A second tap on the same button thus
    // closes its menu, while a tap on another one swaps them.
    const bool wasOpen = menu_ && layout_ == layout;
    CloseDebugMenu();
    if (wasOpen) return;
    menu_ = engine::Instantiate(layout, _place.Get());
    layout_ = layout;
    touches_ = InputLock(InputLock::What::Native);
}

void DebugManager::CloseDebugMenu() {
    if (menu_) menu_->Destroy();
    touches_.Release();
}

}  // namespace game
