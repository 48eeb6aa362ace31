#pragma once

#include <vector>

#include "engine/controls/Control.h"
#include "engine/objects/Fields.h"

namespace engine {

class Toggle;

// At most one of its toggles is on. The player can't switch that one off unless allowNone="true".
class ToggleGroup : public Component {
public:
    Event<Toggle&> onChange;    // with the one that was switched on
    Event<Toggle&> onTapAgain;  // with the one that is on and stays so

    // In the order in which they joined.
    const std::vector<Ref<Toggle>>& Toggles() const { return toggles_; }
    Toggle* ActiveToggle() const;
    bool AllowsNone() const { return allowNone_; }
    void SetAllowNone(bool allow) { allowNone_ = allow; }

private:
    friend class Toggle;
    std::vector<Ref<Toggle>> toggles_;
    bool allowNone_ = false;
};

// A switch. Its children "On" and "Off", where it has them, are shown according to its state.
//
//     <Image name="_sound" component="Toggle" sprite="ui/checkbox" size="48 48" on="true" onChange="OnSound">
//       <Image name="On" sprite="ui/checkmark" anchor="stretch"/>
//     </Image>
class Toggle : public Control {
public:
    Event<bool> onChange;

    bool IsOn() const { return on_; }
    void SetOn(bool on) { Set(on, true); }
    // Calls no listeners, neither for this toggle nor for those that its group switches off.
    void SetOnSilently(bool on) { Set(on, false); }

    // The group is that of the layout, group="Tabs", or else the one on the object right above.
    ToggleGroup* Group() const { return group_.Get(); }
    void SetGroup(ToggleGroup* group);

    void Awake() override;
    void OnDestroy() override;
    void OnPointerClick(const PointerEvent&) override;

protected:
    void ShowState() override;

private:
    void Set(bool on, bool notify);

    Field<ToggleGroup> group_{this, "group", Optional};
    Field<Object> onLook_{this, "On", Optional}, offLook_{this, "Off", Optional};
    bool on_ = false;
};

}  // namespace engine
