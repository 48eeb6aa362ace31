/*
 * Both buttons only change flags in the engine's shared Config; the auto button's colour is
 * derived from its flag at the start and after each tap.
 */
#include "game/story/RendlWindowController.h"

namespace game {

void RendlWindowController::Start() { ShowAuto(); }

void RendlWindowController::OnTapSkipButton() { engine->Config.IsSkip = true; }

void RendlWindowController::OnTapAutoButton() {
    engine->Config.IsAutoPage = !engine->Config.IsAutoPage;
    ShowAuto();
}

void RendlWindowController::ShowAuto() {
    _btnAuto->SetColor(engine->Config.IsAutoPage ? engine::Color{1, 0, 0, 1} : engine::Color::White());
}

}  // namespace game
