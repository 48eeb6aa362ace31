/*
 * Runs the frame behind the character pages: it fades in and out as a whole, and its title slides
 * in from the left. Pages reach it through CharaPage, which asks the page controller for the
 * background of its parent node. Awake has to come before a title is animated, because it stores
 * the place where the slide ends.
 */
#include "game/chara/PageBaseBg.h"

#include "engine/graphics/Canvas.h"
#include "engine/motion/Tween.h"
#include "framework/widget/ButtonExtension.h"

namespace game {

using engine::Ease;
using engine::Routine;
using engine::Tweens;

void PageBaseBg::Awake() {
    PageBgView::Awake();
    // Read before the first slide moves the title; later it could be a place halfway.
    _titleDefPos = _titleTr->place.Position();
    BindDelayedTap(*_btnBack, UiSound::Play_ui_select_d, [this] {
        if (_pageController) _pageController->PageBack();
    });
    SetIsVisibleTitle(false, "", false);
    SetIsVisibleBackBtn(false);
}

void PageBaseBg::SetIsVisibleTitle(bool isVisible, std::string_view textId, bool isUseAnim) {
    _titleTr->SetActive(isVisible);
    _title->SetTextId(textId);
    if (!isVisible || !isUseAnim) return;
    _titleTr->place.SetPosition({-600, 0});
    Tweens::MoveX(*_titleTr, _titleDefPos.x, 0.5f).SetEase(Ease::OutCirc);
}

Routine PageBaseBg::OnOpenProcess() {
    SetReady(false);
    co_await Fade(0, 1);
    SetReady(true);
}

Routine PageBaseBg::OnCloseProcess() {
    co_await Fade(1, 0);
    SetReady(false);
}

Routine PageBaseBg::Fade(float from, float to) {
    // The group exists only for the fade, and must stay until the tween has finished with it.
    auto& group = GetObject().Add<engine::CanvasGroup>();
    group.SetAlpha(from);
    co_await Tweens::Fade(group, to, PageUIView::PageFadeTime).SetEase(Ease::InOutCirc);
    GetObject().Remove(group);
}

PageBgView* CharaPage::Background() const {
    return _pageController ? _pageController->GetBgView(GetParentNode()) : nullptr;
}

// The cast of a null background is null too, so callers need only one test for no background and
// for one of another kind.
PageBaseBg* CharaPage::Frame() const { return dynamic_cast<PageBaseBg*>(Background()); }

void CharaPage::ShowFrame(std::string_view titleId) const {
    PageBaseBg* frame = Frame();
    if (!frame) return;
    frame->SetIsVisibleTitle(true, titleId, true);
    frame->SetIsVisibleBackBtn(true);
}

}  // namespace game
