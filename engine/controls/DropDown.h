#pragma once

#include <string>
#include <vector>

#include "engine/controls/Control.h"
#include "engine/graphics/Text.h"
#include "engine/objects/Fields.h"

namespace engine {

// A choice among entries that unfolds on a tap. "Label" shows the chosen entry. The child "Template" is the
// list as it opens: an inactive object with a toggle "Item" in it, which is copied for every entry and shows
// it in its text "ItemLabel". While the list is open it is the child "Dropdown List". A tap elsewhere, the
// back key or a choice closes it.
class DropDown : public Control {
public:
    Event<int> onChange;

    int Value() const { return value_; }
    void SetValue(int value) { Set(value, true); }  // brought into the range
    void SetValueSilently(int value) { Set(value, false); }
    void ClearOptions();  // the value becomes 0, without a call of onChange
    void AddOptions(const std::vector<std::string>& options);
    const std::vector<std::string>& Options() const { return options_; }
    void RefreshShownValue();

    void Show();
    void Hide();
    bool IsOpen() const { return static_cast<bool>(list_); }

    // The list and its entries can be restyled: another template, another label in its item.
    Object* Template() const { return template_.Get(); }
    void SetTemplate(Object* list) { template_ = list; }
    void SetItemLabel(Text* label) { itemLabel_ = label; }

    void Awake() override;
    void OnDisable() override;
    void Update() override;
    int UpdateOrder() const override { return -200; }  // the back key is for the open list first
    void OnPointerClick(const PointerEvent&) override;

private:
    void Set(int value, bool notify);
    void FillList();
    void PlaceList();

    Field<Text> label_{this, "Label", Optional}, itemLabel_{this, "ItemLabel", Optional};
    Field<Object> template_{this, "Template", Optional};
    Ref<Object> list_;
    std::vector<std::string> options_;
    int value_ = 0;
};

}  // namespace engine
