/*
 * Takes one editing list at a time through opening and closing. StartEdit sets the mode, creates
 * the view and starts OpenProcess; EndEdit stops that routine and starts CloseProcess, which
 * destroys the view and resets the mode. The mode also selects the node that slides, so it has to
 * stay unchanged from StartEdit until the closing slide is over.
 */
#include "game/chara/deck/EditController.h"

#include "engine/motion/Tween.h"
#include "framework/util/GameObjectUtil.h"

namespace game::chara {

using engine::Tweens;

namespace {

constexpr float HiddenY = -900;  // of a list below the screen

const char* LayoutOf(EditMode mode) {
    return mode == EditMode::Chara  ? "Chara/PageEdit/EditChara"
           : mode == EditMode::Item ? "Chara/PageEdit/EditItem"
                                    : "Chara/PageEdit/EditEquip";
}

// How far the deck moves up, so that the edited part stands above the list.
float DeckHeight(EditMode mode) {
    return mode == EditMode::Item ? 500.f : mode == EditMode::Equip ? 225.f : 0.f;
}

engine::Tween Slide(engine::Object& object, float y) {
    return Tweens::MoveY(object, y, EditController::ActionTime).SetEase(engine::Ease::OutCirc);
}

}  // namespace

engine::Object& EditController::ListNode() const {
    return mode_ == EditMode::Chara  ? *_elementListNodeTrForChara
           : mode_ == EditMode::Item ? *_elementListNodeTrForItem
                                     : *_elementListNodeTrForEquip;
}

EditView* EditController::StartEdit(EditMode mode, bool isUseAnim) {
    if (IsPlaying() || mode == EditMode::None) return nullptr;
    // Has to come before ListNode, which picks the parent of the new view by it.
    mode_ = mode;
    view_ = GameObjectUtil::CreatePrefab<EditView>(LayoutOf(mode), &ListNode());
    process_ = StartRoutine(OpenProcess(isUseAnim));
    return view_.Get();
}

engine::Routine EditController::OpenProcess(bool isUseAnim) {
    ListNode().place.SetPosition({0, isUseAnim ? HiddenY : 0});
    co_await engine::NextFrame();
    if (view_) view_->Refresh();
    if (isUseAnim) co_await engine::Seconds(0.05f);
    _topShadow->SetActive(mode_ != EditMode::Chara);
    if (!isUseAnim) {
        _deckNodeTr->place.SetPosition({0, DeckHeight(mode_)});
        co_return;
    }
    // Not awaited, so the deck and the list move together; both take ActionTime.
    Slide(*_deckNodeTr, DeckHeight(mode_));
    co_await Slide(ListNode(), 0);
}

void EditController::EndEdit() {
    if (!IsPlaying() || isEnding_) return;
    // Makes a second EndEdit during the slide do nothing, instead of starting CloseProcess again.
    isEnding_ = true;
    // The list may still be opening.
    process_.Stop();
    // Opening slides may still be running and would pull against the closing ones. Once they are
    // killed, closing starts from wherever the nodes stand, such as a list halfway up.
    Tweens::KillOf(*_deckNodeTr);
    Tweens::KillOf(ListNode());
    process_ = StartRoutine(CloseProcess());
}

engine::Routine EditController::CloseProcess() {
    _topShadow->SetActive(false);
    Slide(*_deckNodeTr, 0);
    co_await Slide(ListNode(), HiddenY);
    if (view_) view_->GetObject().Destroy();
    // Reset last, since this lets StartEdit open the next list.
    mode_ = EditMode::None;
    isEnding_ = false;
}

}  // namespace game::chara
