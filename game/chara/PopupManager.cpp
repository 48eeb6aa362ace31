/*
 * Keeps the open popups in a stack and drives a light whose alpha follows two numbers. Popups
 * enter the stack through Regist and leave it through Remove, and RefreshBackground follows each
 * change: it drops references whose popup is gone and shows the background only while entries are
 * left. SleepAll moves the stack into a second list, and CloseAll later makes that list the stack
 * again.
 */
#include "game/chara/PopupManager.h"

#include <algorithm>

#include "framework/scene/TransitionManager.h"
#include "framework/util/GameObjectUtil.h"
#include "game/chara/Popup.h"

namespace game {

// --- PopupBloom ------------------------------------------------------------------------------------------

void PopupBloom::SetIsUsed(bool isUsed) {
    isUsed_ = isUsed;
    Show();
}

void PopupBloom::Set(float threshold, float intensity) {
    threshold_ = threshold;
    intensity_ = intensity;
    Show();
}

void PopupBloom::Show() {
    // With threshold 1 and intensity 3.5 the alpha is (3.5 - 1) / 5 = 0.5. An intensity at or
    // below the threshold clamps to 0, which also switches the object off.
    const float light = isUsed_ ? engine::Clamp01((intensity_ - threshold_) / Brightest) : 0;
    _glow->GetObject().SetActive(light > 0);
    _glow->SetAlpha(light);
}

// --- The stack -------------------------------------------------------------------------------------------

void PopupManager::Init() {
    _effectObj = GameObjectUtil::CreatePrefab("PopupManager/PopupEffect", &GetObject());
    SetIsVisibleEffect(false);
    RefreshBackground();
}

bool PopupManager::Regist(Popup& popup) {
    if (std::ranges::find(_popupList, engine::Ref<Popup>(popup)) != _popupList.end()) return false;
    GameObjectUtil::SetParent(*_popupLayer, popup.GetObject(), true);
    _popupList.push_back(popup);
    RefreshBackground();
    return true;
}

bool PopupManager::Remove(Popup& popup) {
    const bool isRemoved = std::erase(_popupList, engine::Ref<Popup>(popup)) > 0;
    RefreshBackground();
    return isRemoved;
}

void PopupManager::RequestBack() {
    // Dead references have to go first, because back() is used below without a test.
    RefreshBackground();
    if (_popupList.empty()) return;
    _popupList.back()->Close(false);
    if (!_popupList.empty()) _popupList.back()->Resume();
}

bool PopupManager::IsOpenPopup() const {
    return std::ranges::any_of(_popupList, [](const auto& popup) { return static_cast<bool>(popup); });
}

void PopupManager::CloseAll() {
    std::vector<engine::Ref<Popup>> closing = _popupList, back = std::exchange(sleeping_, {});
    const auto* transition = TransitionManager::Instance();
    if (transition && transition->IsChangeScene())
        for (const auto& popup : std::exchange(back, {})) closing.push_back(popup);
    for (const auto& popup : closing)  // a copy, since Close removes the popup from _popupList
        if (popup) popup->Close(true);
    // Set only after the closing loop, so that the popups removing themselves there work on the
    // old stack. This also drops entries that are still in it.
    _popupList = std::move(back);
    RefreshBackground();
    for (const auto& popup : _popupList) popup->Resume();
    ResetData();
}

void PopupManager::SleepAll() {
    // Appended, not assigned: popups hidden by an earlier call stay in the list, below the newer
    // ones.
    sleeping_.insert(sleeping_.end(), _popupList.begin(), _popupList.end());
    _popupList.clear();
    RefreshBackground();
    for (const auto& popup : sleeping_)
        if (popup) popup->Sleep();
}

void PopupManager::SetIsVisibleEffect(bool isVisible) {
    if (_effectObj) _effectObj->SetActive(isVisible);
}

void PopupManager::RefreshBackground() {
    std::erase_if(_popupList, [](const auto& popup) { return !popup; });
    _background->SetActive(!_popupList.empty());
}

}  // namespace game
