/*
 * Fits a shop dialog into the safe area of the screen, again after each change of resolution, and
 * leads from its gem button to the shop's gem page.
 */
#include "game/shop/ShopPageDialog.h"

#include "framework/shared/CommonFunc.h"
#include "framework/widget/ButtonExtension.h"
#include "game/shop/SceneShop.h"

namespace game {

void ShopPageDialog::Init() {
    DialogBehaviour::Init();
    BindTap(*_btnClose, UiSound::Play_ui_select_d, [this] { Close(); });
    if (_gems) _gems->btnGemAddEvent = [this] { OnGemAddBtnClicked(); };
    // Must be saved before ApplySafeArea changes the place: OnGameEvent goes back to these
    // anchors, so that the new safe area isn't applied on top of the old one.
    _defPageAnchorMin = _rootRect->place.AnchorMin();
    _defPageAnchorMax = _rootRect->place.AnchorMax();
    CommonFunc::ApplySafeArea(_rootRect->place);
}

void ShopPageDialog::OnGameEvent(GameEventType type, int64_t, const GameEventObject&) {
    if (type != GameEventType::ScreenResolutionChanged) return;
    _rootRect->place.SetAnchors(_defPageAnchorMin, _defPageAnchorMax);
    CommonFunc::ApplySafeArea(_rootRect->place);
}

void ShopPageDialog::OnGemAddBtnClicked() {
    if (!shopTopView) return;
    shopTopView->ChangePageCategory(ShopPageCategory::Gem);
    Close();
}

}  // namespace game
