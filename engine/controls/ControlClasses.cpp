/*
 * Registers the control and layout classes under the names that layouts use for them. Each entry
 * ties attribute names to setters and, through Listen, event names to the event members. A class
 * that extends another names it as the second template argument and lists only what it adds.
 * AddControlClasses is the way in and calls the two helpers at its end.
 */
#include "engine/controls/Button.h"
#include "engine/controls/DropDown.h"
#include "engine/controls/InputField.h"
#include "engine/controls/LayoutGroups.h"
#include "engine/controls/RecyclingList.h"
#include "engine/controls/ScrollBar.h"
#include "engine/controls/ScrollView.h"
#include "engine/controls/Slider.h"
#include "engine/controls/Toggle.h"
#include "engine/objects/Classes.h"

namespace engine {
namespace {

// The attributes that the horizontal and the vertical group share, so that both take the same set.
// T needs a setter of each of these names, its own or an inherited one. The entry is returned so
// that a caller can chain further attributes to it.
template <class T>
ClassEntry<T> AddLine(const char* name) {
    return Classes::Add<T>(name)
        .Attribute("padding", &T::SetPadding)
        .Attribute("align", &T::SetAlign)
        .Attribute("spacing", &T::SetSpacing)
        .Attribute("childWidth", &T::SetChildWidth)
        .Attribute("childHeight", &T::SetChildHeight);
}

void AddGroups() {
    AddLine<HorizontalGroup>("HorizontalGroup");
    AddLine<VerticalGroup>("VerticalGroup");
    // Not made with AddLine, because a grid has one cell size and a number of columns in place of
    // childWidth and childHeight.
    Classes::Add<GridGroup>("GridGroup")
        .Attribute("padding", &GridGroup::SetPadding)
        .Attribute("align", &GridGroup::SetAlign)
        .Attribute("cell", &GridGroup::SetCell)
        .Attribute("spacing", &GridGroup::SetSpacing)
        .Attribute("columns", &GridGroup::SetColumns);
    Classes::Add<SizeFitter>("SizeFitter")
        .Attribute("fitWidth", &SizeFitter::SetFitWidth)
        .Attribute("fitHeight", &SizeFitter::SetFitHeight);
    // "ignored" is the same switch that DropDown sets from code for the area around its open list.
    Classes::Add<LayoutElement>("LayoutElement")
        .Attribute("minWidth", &LayoutElement::SetMinWidth)
        .Attribute("preferredWidth", &LayoutElement::SetPreferredWidth)
        .Attribute("preferredHeight", &LayoutElement::SetPreferredHeight)
        .Attribute("flexibleWidth", &LayoutElement::SetFlexibleWidth)
        .Attribute("ignored", &LayoutElement::SetIgnored);
}

void AddScrolling() {
    Classes::Add<ScrollBar, Control>("ScrollBar")
        .Attribute("direction", &ScrollBar::SetDirection)
        .Listen("onChange", &ScrollBar::onChange);
    Classes::Add<ScrollView>("ScrollView")
        .Attribute("horizontal", &ScrollView::SetHorizontal)
        .Attribute("vertical", &ScrollView::SetVertical)
        .Attribute("edges", &ScrollView::SetEdges)
        .Listen("onScroll", &ScrollView::onScroll);
    // Names ScrollView as its base, so the directions, "edges" and "onScroll" aren't listed again.
    Classes::Add<RecyclingList, ScrollView>("RecyclingList")
        .Attribute("spacing", &RecyclingList::SetSpacing)
        .Attribute("padding", &RecyclingList::SetPadding)
        .Attribute("loop", &RecyclingList::SetLoop)
        .Attribute("snap", &RecyclingList::SetSnap)
        .Listen("onSnapped", &RecyclingList::onSnapped);
    Classes::Add<ListCell>("ListCell").Attribute("cellIdentifier", &ListCell::SetCellIdentifier);
}

}  // namespace

// Control comes before the classes that name it as their base, just as ScrollView comes before
// RecyclingList.
void AddControlClasses() {
    Classes::Add<Control>("Control")
        .Attribute("interactable", &Control::SetInteractable)
        .Attribute("offTint", &Control::SetOffTint);
    // With this entry a layout can write component="Button" and onClick="OnClose". Changing a
    // quoted name breaks the layouts that use it.
    Classes::Add<Button, Control>("Button").Listen("onClick", &Button::onClick);
    Classes::Add<Toggle, Control>("Toggle")
        .Attribute("on", &Toggle::SetOn)
        .Listen("onChange", &Toggle::onChange);
    Classes::Add<ToggleGroup>("ToggleGroup")
        .Attribute("allowNone", &ToggleGroup::SetAllowNone)
        .Listen("onChange", &ToggleGroup::onChange);
    // "value" goes to SetStartValue, a setter of its own for the value given in a layout.
    Classes::Add<Slider, Control>("Slider")
        .Attribute("min", &Slider::SetMin)
        .Attribute("max", &Slider::SetMax)
        .Attribute("whole", &Slider::SetWhole)
        .Attribute("value", &Slider::SetStartValue)
        .Attribute("direction", &Slider::SetDirection)
        .Listen("onChange", &Slider::onChange);
    // The entries have no attribute; code fills them in with AddOptions.
    Classes::Add<DropDown, Control>("DropDown").Listen("onChange", &DropDown::onChange);
    Classes::Add<InputField, Control>("InputField")
        .Attribute("limit", &InputField::SetLimit)
        .Attribute("multiLine", &InputField::SetMultiLine)
        .Listen("onChange", &InputField::onChange)
        .Listen("onEndEdit", &InputField::onEndEdit);
    AddScrolling();
    AddGroups();
}

}  // namespace engine
