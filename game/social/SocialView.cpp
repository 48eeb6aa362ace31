/*
 * Slides one half of the scene in and out and wires its footer buttons. The animator's culling
 * mode doubles as the moving flag: SetIsVisible sets it to Always, and the finished handler added
 * by BindFooter resets it. Setup must therefore run before the first slide, or IsMoving would
 * never turn false again.
 */
#include "game/social/SocialView.h"

#include "framework/scene/TransitionManager.h"
#include "framework/widget/ButtonExtension.h"
#include "game/social/SceneSocial.h"

namespace game {

using Culling = engine::Animator::Culling;

bool SocialView::Setup(std::optional<Category> category) {
    if (_isSetup) return false;
    // Set before OnSetup, so a nested call from there returns false instead of binding the footer
    // twice.
    _isSetup = true;
    BindFooter();
    OnSetup(category);
    return true;
}

void SocialView::SetIsVisible(bool isVisible) {
    engine::Object& object = GetObject();
    _topAnim->SetCulling(Culling::Always);
    if (isVisible) {
        object.SetActive(true);
        _topAnim->Play("TopPage_in");
    } else if (object.IsActiveSelf()) {
        // The object stays active during the slide, and the finished handler switches it off.
        _topAnim->Play("TopPage_out");
    }
}

bool SocialView::IsMoving() const { return _topAnim->GetCulling() == Culling::Always; }

void SocialView::SetFooter(bool isInitView) {
    _btnHome->GetObject().SetActive(isInitView);
    _btnOther->GetObject().SetActive(isInitView);
    _btnBack->GetObject().SetActive(!isInitView);
}

void SocialView::BindFooter() {
    _topAnim->finished.Add(*this, [this](const std::string& state) {
        if (state == "TopPage_out") GetObject().SetActive(false);
        _topAnim->SetCulling(Culling::Completely);
    });
    BindDelayedTap(*_btnHome, homeSound_,
                   [] { TransitionManager::Instance()->ChangeScene(TransitionManager::BUILDING_SCENE); });
    const auto turn = [] {
        // Looked up on each tap, since the scene may be gone by then.
        if (SceneSocial* scene = SceneSocial::Current()) scene->BackToTopMenu();
    };
    BindDelayedTap(*_btnBack, UiSound::Play_ui_select_d, turn);
    BindDelayedTap(*_btnOther, otherSound_, turn);
}

}  // namespace game
