/*
 * Runs a tab bar on the engine's toggle group. Awake collects the toggles with their captions and
 * listens to each. When one is switched on, the captions are updated first and EventDispatcher is
 * raised after that. ChangeActiveButton sets the toggles silently and updates the captions itself;
 * Start uses it for the first state, once tabs_ is filled.
 */
#include "framework/widget/CustomToggleGroup.h"

#include "engine/graphics/Text.h"

namespace game {

using engine::Toggle;

namespace {

constexpr engine::Color ChosenText = engine::Color::Bytes(0x07, 0x1e, 0x2e);

LocalizeText* FindText(Toggle& toggle, const char* name) {
    engine::Object* found = toggle.GetObject().Find(name);
    return found ? found->Get<LocalizeText>() : nullptr;
}

}  // namespace

void CustomToggleGroup::Awake() {
    const engine::Object& object = GetObject();
    for (int i = 0; i < object.ChildCount(); ++i) {
        auto* toggle = object.Child(i).Get<Toggle>();
        // The first child without a Toggle ends the bar, so toggles behind it aren't included.
        if (!toggle) break;
        toggle->SetGroup(this);
        const TextElement text{FindText(*toggle, "Text"), FindText(*toggle, "Text_inactive")};
        if (text.ActiveText && text.InActiveText) {
            // Both captions share one place, so the text doesn't move when they are swapped.
            text.InActiveText->GetObject().place.SetPosition(text.ActiveText->GetObject().place.Position());
        }
        tabs_.push_back({toggle, text});
        toggle->onChange.Add(*this, [this](bool isOn) {
            Toggle* active = ActiveToggle();
            // Switching tabs changes two toggles. The one going off is ignored, so listeners hear
            // of the new tab only.
            if (!isOn || !active) return;
            UpdateLayout(active);
            EventDispatcher(*active);
        });
    }
}

void CustomToggleGroup::ChangeActiveButton(Toggle* toggle) {
    // Null, or a toggle from elsewhere, switches every tab off.
    for (const Tab& tab : tabs_)
        if (tab.toggle) tab.toggle->SetOnSilently(tab.toggle == toggle);
    UpdateLayout(toggle);
}

const CustomToggleGroup::TextElement* CustomToggleGroup::GetTextElement(const Toggle& toggle) const {
    for (const Tab& tab : tabs_)
        if (tab.toggle == &toggle) return &tab.text;
    return nullptr;
}

void CustomToggleGroup::UpdateLayout(const Toggle* toggle) {
    for (const Tab& tab : tabs_) {
        // The reference is tested first, or an empty one would count as chosen when the argument
        // is null.
        const bool isChosen = tab.toggle && tab.toggle == toggle;
        if (!tab.text.ActiveText) continue;
        if (tab.text.InActiveText) {
            tab.text.ActiveText->GetObject().SetActive(isChosen);
            tab.text.InActiveText->GetObject().SetActive(!isChosen);
        } else {
            // A single caption shows its state by colour instead.
            tab.text.ActiveText->Text()->SetColor(isChosen ? ChosenText : engine::Color::White());
        }
    }
}

}  // namespace game
