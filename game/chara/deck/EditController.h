#pragma once

#include "engine/objects/Fields.h"
#include "game/chara/deck/EditView.h"

namespace game::chara {

// Opens the lists from which decks are filled, one at a time: the list slides up from below the screen, and
// the deck moves up as far as its edited part needs.
class EditController : public engine::Component {
public:
    static constexpr float ActionTime = 0.3f;  // seconds, of every slide

    // Opens the list for `mode`. None while another list is open. The list reads its data on the next frame,
    // so the caller has to set it up right away.
    EditView* StartEdit(EditMode mode, bool isUseAnim);
    void EndEdit();

    EditView* CurrentEditView() const { return view_.Get(); }
    EditMode Mode() const { return mode_; }
    bool IsPlaying() const { return mode_ != EditMode::None; }  // from StartEdit until the list has slid away
    bool IsEnding() const { return isEnding_; }                 // the list is sliding away

    void Start() override { _topShadow->SetActive(false); }

private:
    engine::Routine OpenProcess(bool isUseAnim);
    engine::Routine CloseProcess();
    engine::Object& ListNode() const;

    engine::Field<engine::Object> _deckNodeTr{this, "_deckNodeTr"}, _topShadow{this, "_topShadow"};
    engine::Field<engine::Object> _elementListNodeTrForChara{this, "_elementListNodeTrForChara"},
        _elementListNodeTrForItem{this, "_elementListNodeTrForItem"},
        _elementListNodeTrForEquip{this, "_elementListNodeTrForEquip"};

    engine::Ref<EditView> view_;
    engine::RoutineRef process_;
    EditMode mode_ = EditMode::None;
    bool isEnding_ = false;
};

}  // namespace game::chara
