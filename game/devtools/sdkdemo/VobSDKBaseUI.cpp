/*
 * Treats the demo's pages as one stack shared by all instances: ShowUI hides the current page and
 * pushes it, BackUI pops the latest one, and CloseUI drops them all.
 */
#include "game/devtools/sdkdemo/VobSDKBaseUI.h"

#include "framework/widget/ButtonExtension.h"

namespace game {

void VobSDKBaseUI::Awake() {
    if (mClose) BindTap(*mClose, UiSound::None, [this] { CloseUI(); });
    if (mBack) BindTap(*mBack, UiSound::None, [this] { BackUI(); });
    onBindUI();
}

void VobSDKBaseUI::SetCanBack(bool canBack) {
    if (mBack) mBack->GetObject().SetActive(canBack);
}
void VobSDKBaseUI::SetCanClose(bool canClose) {
    if (mClose) mClose->GetObject().SetActive(canClose);
}

void VobSDKBaseUI::ShowUI() {
    SetCanBack(true);
    SetCanClose(true);
    // Showing the current page again must not push it, or its back button would lead to itself.
    if (s_Current && s_Current.Get() != this) {
        s_Current->GetObject().SetActive(false);
        s_UIs.push_back(s_Current);
    }
    GetObject().SetActive(true);
    s_Current = *this;
}

void VobSDKBaseUI::CloseUI() {
    GetObject().SetActive(false);
    s_UIs.clear();
}

void VobSDKBaseUI::BackUI() {
    GetObject().SetActive(false);
    // With nothing to return to, going back just hides the page.
    if (s_UIs.empty()) return;
    s_Current = s_UIs.back();
    s_UIs.pop_back();
    if (s_Current) s_Current->GetObject().SetActive(true);
}

}  // namespace game
