#pragma once

#include <vector>

#include "engine/controls/Toggle.h"
#include "framework/widget/LocalizeText.h"

namespace game {

// A tab bar. Its direct children are toggles, of which one is on; each may have a caption for either state,
// the children "Text" and "Text_inactive".
class CustomToggleGroup : public engine::ToggleGroup {
public:
    struct TextElement {
        engine::Ref<LocalizeText> ActiveText, InActiveText;
    };

    engine::Event<engine::Toggle&> EventDispatcher;  // the player chose a tab

    // Switches to a tab without calling any listener.
    void ChangeActiveButton(engine::Toggle* toggle);
    const TextElement* GetTextElement(const engine::Toggle& toggle) const;

    void Awake() override;
    void Start() override { ChangeActiveButton(ActiveToggle()); }

private:
    struct Tab {
        engine::Ref<engine::Toggle> toggle;
        TextElement text;
    };
    void UpdateLayout(const engine::Toggle* toggle);
    std::vector<Tab> tabs_;  // in the order of the children
};

}  // namespace game
