/*
 * Switches a control on and off and keeps at most one toggle of a group on. Toggles enter and
 * leave a group's list through SetGroup; Set switches off the others in that list before it calls
 * its own listeners.
 */
#include "engine/controls/Toggle.h"

#include <algorithm>

#include "engine/objects/Object.h"

namespace engine {

Toggle* ToggleGroup::ActiveToggle() const {
    for (const auto& toggle : toggles_)
        if (toggle && toggle->IsOn()) return toggle.Get();
    return nullptr;
}

void Toggle::Awake() {
    if (!group_ && GetObject().Parent()) group_ = GetObject().Parent()->Get<ToggleGroup>();
    if (ToggleGroup* group = group_.Get()) SetGroup(group);
    ShowState();
}

void Toggle::OnDestroy() { SetGroup(nullptr); }

void Toggle::SetGroup(ToggleGroup* group) {
    // It leaves first, so that joining the same group from Awake doesn't list it twice, and
    // ActiveToggle below finds only others.
    if (ToggleGroup* old = group_.Get())
        std::erase_if(old->toggles_, [&](const auto& toggle) { return !toggle || toggle.Get() == this; });
    group_ = group;
    if (!group) return;
    // If another toggle of the group is on already, only that one stays on.
    if (on_ && group->ActiveToggle()) SetOnSilently(false);
    group->toggles_.push_back(this);
}

void Toggle::OnPointerClick(const PointerEvent&) {
    if (!AcceptsInput()) return;
    const bool isLast = on_ && group_ && !group_->AllowsNone();
    if (isLast) return group_->onTapAgain(*this);
    SetOn(!on_);
}

void Toggle::Set(bool on, bool notify) {
    if (on == on_) return;
    on_ = on;
    ShowState();
    const Ref<Toggle> self = this;
    const Ref<ToggleGroup> group = group_;
    if (on && group) {
        // A copy, since listeners called in the loop may change the group's list.
        const auto others = group->toggles_;
        for (const auto& other : others)
            if (other && other.Get() != this) other->Set(false, notify);
    }
    // A listener may have changed it again, or destroyed it.
    if (notify && self && on_ == on) onChange(on);
    // Comes last, after the listeners of the others and its own.
    if (notify && self && on_ && on && group) group->onChange(*this);
}

void Toggle::ShowState() {
    Control::ShowState();
    if (onLook_) onLook_->SetActive(on_);
    if (offLook_) offLook_->SetActive(!on_);
}

}  // namespace engine
