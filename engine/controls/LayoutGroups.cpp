/*
 * Sizes and places objects by the layout components on them and on their parents. Changes only set
 * a flag; ArrangeLayout then handles all running components in one pass, while RebuildNow handles
 * a single subtree at once. For each axis, Run measures from the deepest objects up, so that
 * parents know the wishes of their children, and then arranges from the top down, so that children
 * get their room from a parent that has its size. What is measured stays in the groups until they
 * arrange, so the two steps belong together.
 */
#include "engine/controls/LayoutGroups.h"

#include <algorithm>
#include <cmath>

#include "engine/base/FromText.h"
#include "engine/base/Names.h"
#include "engine/graphics/Text.h"
#include "engine/objects/Object.h"

namespace engine {
namespace {

struct Entry {
    int depth;
    bool isGroup;  // a fitter follows the wish of the group on the same object, so it is measured after that
    // Keeps the order of collection among equals, which std::sort alone doesn't promise.
    size_t order;
    LayoutComponent* component;
    bool operator<(const Entry& o) const {
        if (depth != o.depth) return depth < o.depth;
        return isGroup != o.isGroup ? o.isGroup : order < o.order;
    }
};

struct State {
    std::vector<LayoutComponent*> running;
    std::vector<Entry> entries;  // kept to reuse its memory
    // `rebuilding` makes groups place their children again even where their results are the same
    // as before.
    bool changed = false, rebuilding = false;
};
State state;

void Run(std::vector<Entry>& entries) {
    std::sort(entries.begin(), entries.end());
    // The width has to be finished before the height begins: a grid, for example, only knows its
    // rows once arranging the width has settled its columns.
    for (int axis : {0, 1}) {
        for (auto entry = entries.rbegin(); entry != entries.rend(); ++entry) entry->component->Measure(axis);
        for (const Entry& entry : entries) entry.component->Arrange(axis);
    }
}

void Add(std::vector<Entry>& entries, LayoutComponent* component, int depth) {
    const bool isGroup = dynamic_cast<const LayoutGroup*>(component);
    entries.push_back({depth, isGroup, entries.size(), component});
}

void SetSize(Object& object, int axis, float size) {
    const Vec2 now = object.place.Size();
    if (Along(now, axis) == size) return;
    object.place.SetSize(axis == 0 ? Vec2{size, now.y} : Vec2{now.x, size});
}

// The size that the component with the highest priority asks for; below 0 when none asks for one.
float WishOf(const Object& object, int axis, float (LayoutSize::*ask)(int) const) {
    float wish = -1;
    int priority = 0;
    for (const auto& component : object.Components()) {
        if (!component->IsEnabled()) continue;
        const auto* size = dynamic_cast<const LayoutSize*>(component.get());
        if (!size) continue;
        const float wanted = (size->*ask)(axis);
        // Among equal priorities the first component wins. If one asks for 100 at priority 0 and
        // another for 80 at priority 1, the result is 80; an answer below 0 doesn't count,
        // whatever its priority.
        if (wanted < 0 || (wish >= 0 && size->LayoutPriority() <= priority)) continue;
        wish = wanted;
        priority = size->LayoutPriority();
    }
    return wish;
}

// The wish of a layout component goes before the size of the graphic; -1 means that neither has
// one.
float PreferredOf(const Object& object, int axis) {
    const float wish = WishOf(object, axis, &LayoutSize::PreferredSize);
    if (wish >= 0) return wish;
    const auto* graphic = object.Get<Graphic>();
    if (!graphic) return -1;
    const float size = axis == 0 ? graphic->PreferredWidth() : graphic->PreferredHeight();
    // A plain rectangle has no size of its own; an empty text does.
    return size > 0 || dynamic_cast<const Text*>(graphic) ? size : -1;
}

// Setting the same value again costs no new layout.
template <class T>
void Change(T& value, const T& wanted) {
    if (value == wanted) return;
    value = wanted;
    LayoutChanged();
}

}  // namespace

void LayoutChanged() { state.changed = true; }
bool IsLayoutStale() { return state.changed; }

void ArrangeLayout() {
    if (!state.changed) return;
    state.entries.clear();
    for (LayoutComponent* component : state.running) {
        int depth = 0;
        for (const Object* above = component->GetObject().Parent(); above; above = above->Parent()) ++depth;
        Add(state.entries, component, depth);
    }
    Run(state.entries);
    // Cleared after the run, because setting sizes may itself report a change, which would ask for
    // a layout each time.
    state.changed = false;
}

void RebuildNow(Object& object) {
    // A list of its own, so that a call from within ArrangeLayout leaves the entries being run
    // alone. Depths count from `object` here, which is enough for sorting.
    std::vector<Entry> entries;
    const auto collect = [&](auto& self, Object& from, int depth) -> void {
        for (const auto& component : from.Components()) {
            auto* layout = dynamic_cast<LayoutComponent*>(component.get());
            if (layout && layout->IsEnabled()) Add(entries, layout, depth);
        }
        for (int i = 0; i < from.ChildCount(); ++i)
            if (from.Child(i).IsActiveSelf()) self(self, from.Child(i), depth + 1);
    };
    collect(collect, object, 0);
    // The former value is put back, so that a nested call doesn't end the rebuilding of the outer
    // one.
    const bool outer = std::exchange(state.rebuilding, true);
    Run(entries);
    state.rebuilding = outer;
}

bool FromText(std::string_view text, Padding& value) {
    std::vector<float> n;
    // One number is for all sides, and two are repeated: "16 4" becomes 16, 4, 16, 4. Any other
    // count but four fails and leaves `value` as it was.
    if (!FromText(text, n) || (n.size() != 1 && n.size() != 2 && n.size() != 4)) return false;
    value = n.size() == 1   ? Padding{n[0], n[0], n[0], n[0]}
            : n.size() == 2 ? Padding{n[0], n[1], n[0], n[1]}
                            : Padding{n[0], n[1], n[2], n[3]};
    return true;
}

bool FromText(std::string_view text, ChildSize& value) {
    return FromNames(text, {"own", "wish", "fill"}, value);
}

bool FromText(std::string_view text, Align& value) {
    // An axis that no word names stays in the middle: "left" gives (0, 0.5), and "top right" gives
    // (1, 1) in either order. An unknown word leaves `value` untouched.
    Vec2 part{0.5f, 0.5f};
    for (std::string_view word = NextWord(text); !word.empty(); word = NextWord(text)) {
        if (word == "left" || word == "right") {
            part.x = word == "left" ? 0 : 1;
        } else if (word == "bottom" || word == "top") {
            part.y = word == "bottom" ? 0 : 1;
        } else if (word != "center") {
            return false;
        }
    }
    value.part = part;
    return true;
}

void LayoutComponent::OnEnable() {
    state.running.push_back(this);
    LayoutChanged();
}

void LayoutComponent::OnDisable() {
    // The list holds plain pointers, so a component has to leave it before it is destroyed.
    std::erase(state.running, this);
    LayoutChanged();
}

// --- Groups ----------------------------------------------------------------------------------------------

void LayoutGroup::SetPadding(Padding padding) { Change(padding_, padding); }
void LayoutGroup::SetAlign(Align align) { Change(align_, align); }

float LayoutGroup::PaddingOf(int axis) const {
    return axis == 0 ? padding_.left + padding_.right : padding_.bottom + padding_.top;
}

void LayoutGroup::Measure(int axis) {
    // The children are collected for the width only; the height uses the same list, so axis 0 has
    // to be measured first.
    if (axis == 0) {
        children_.clear();
        const Object& object = GetObject();
        for (int i = 0; i < object.ChildCount(); ++i) {
            Object& child = object.Child(i);
            if (!child.IsActiveSelf()) continue;
            const auto* element = child.Get<LayoutElement>();
            if (!element || !element->IsIgnored()) children_.push_back({&child});
        }
    }
    wish_[axis] = MeasureChildren(children_, axis);
    wish_[axis].min += PaddingOf(axis);
    wish_[axis].preferred += PaddingOf(axis);
}

void LayoutGroup::Arrange(int axis) {
    const float start = axis == 0 ? padding_.left : padding_.top;
    ArrangeChildren(children_, axis, Along(GetObject().place.Size(), axis) - PaddingOf(axis));
    placed_.resize(children_.size());
    for (size_t i = 0; i < children_.size(); ++i) {
        const Child& child = children_[i];
        Placed& placed = placed_[i];
        const float from = start + child.from;
        // Another child has moved into this slot. What was given to the former one says nothing
        // about it, so a size of -1 stands for none given yet.
        if (placed.child.Get() != child.object) placed = {child.object, {-1, -1}, {}};
        // Compares with what this group gave last, not with where the child is now. A child that
        // other code has moved thus stays there until its result changes or RebuildNow is called.
        if (placed.size[axis] == child.size && placed.from[axis] == from && !state.rebuilding) continue;
        placed.size[axis] = child.size;
        placed.from[axis] = from;

        Place& place = child.object->place;
        const Vec2 size = place.Size();
        // Positions are counted from the parent's upper left corner. The size is read before and
        // set again after, because new anchors can change it for a child that was stretched.
        if (place.AnchorMin() != Vec2{0, 1} || place.AnchorMax() != Vec2{0, 1}) {
            place.SetAnchors({0, 1}, {0, 1});
            place.SetSize(size);
        }
        SetSize(*child.object, axis, child.size);
        // The position is that of the pivot, and y points up while the layout runs down. With
        // `from` 10 and a pivot in the middle, a width of 100 gives x 60, and a height of 40 gives
        // y -30.
        if (axis == 0) {
            place.SetX(from + child.size * place.Pivot().x);
        } else {
            place.SetY(-from - child.size * (1 - place.Pivot().y));
        }
    }
}

void LineGroup::SetSpacing(float spacing) { Change(spacing_, spacing); }
void LineGroup::SetChildWidth(ChildSize size) { Change(childSize_[0], size); }
void LineGroup::SetChildHeight(ChildSize size) { Change(childSize_[1], size); }

// A child with its own size can't shrink, since both values are the same. One without a preferred
// size starts from its minimum if it is to fill, and otherwise keeps the size it has. WishOf gives
// -1 for no minimum, hence the comparisons with 0.
LayoutGroup::Wish LineGroup::WishOf(const Object& child, int axis) const {
    const float own = Along(child.place.Size(), axis);
    if (childSize_[axis] == ChildSize::Own) return {own, own};
    const float preferred = PreferredOf(child, axis);
    const float min = engine::WishOf(child, axis, &LayoutSize::MinSize);
    if (preferred >= 0) return {std::max(min, 0.f), std::max(preferred, min)};
    if (childSize_[axis] == ChildSize::Fill) return {std::max(min, 0.f), std::max(min, 0.f)};
    return {own, own};
}

LayoutGroup::Wish LineGroup::MeasureChildren(std::vector<Child>& children, int axis) {
    Wish all{0, 0};
    for (Child& child : children) {
        const Wish wish = child.wish = WishOf(*child.object, axis);
        // Along the line the children add up; across it the largest one counts.
        if (axis == along_) {
            all.min += wish.min;
            all.preferred += wish.preferred;
        } else {
            all.min = std::max(all.min, wish.min);
            all.preferred = std::max(all.preferred, wish.preferred);
        }
    }
    if (axis == along_ && !children.empty()) {
        const float gaps = spacing_ * static_cast<float>(children.size() - 1);
        all.min += gaps;
        all.preferred += gaps;
    }
    return all;
}

void LineGroup::ArrangeChildren(std::vector<Child>& children, int axis, float room) {
    const ChildSize rule = childSize_[axis];
    if (axis != along_) {
        for (Child& child : children) {
            // A wish is cut to the room, but not below the minimum: for 120 wanted in a room of
            // 100, a minimum of 40 gives 100 and one of 110 gives 110.
            child.size = rule == ChildSize::Fill ? room
                         : rule == ChildSize::Wish
                             ? std::min(child.wish.preferred, std::max(room, child.wish.min))
                             : child.wish.preferred;
            child.from = (room - child.size) * AlignPart(axis);
        }
        return;
    }

    // What is left is shared out by the children's shares; what is missing is taken from those that can
    // shrink.
    const auto share = [&](const Child& child) {
        if (rule == ChildSize::Own) return 0.f;
        const float wanted = engine::WishOf(*child.object, axis, &LayoutSize::FlexibleSize);
        return wanted >= 0 ? wanted : rule == ChildSize::Fill ? 1.f : 0.f;
    };
    // With a room of 300, a spacing of 10 and two children of 100, 90 is left; shares of 1 and 2
    // make them 130 and 160.
    float left = room - (children.empty() ? 0 : spacing_ * static_cast<float>(children.size() - 1));
    float shares = 0, slack = 0;
    for (Child& child : children) {
        child.size = child.wish.preferred;
        left -= child.size;
        slack += child.size - child.wish.min;
        shares += share(child);
    }
    if (left > 0 && shares > 0) {
        for (Child& child : children) child.size += left * share(child) / shares;
        left = 0;
    } else if (left < 0 && slack > 0) {
        // Each gives up the same part of what it has above its minimum. In a room of 170, those
        // two children lack 40; with minimums of 20 the slack is 160, so each loses a quarter of
        // its 80 and ends at 80.
        const float part = std::min(1.f, -left / slack);
        for (Child& child : children) child.size -= (child.size - child.wish.min) * part;
        // Stays below 0 if even the minimums don't fit. The children then overflow, and the
        // alignment decides on which side.
        left = std::min(0.f, left + slack);
    }
    float at = left * AlignPart(axis);
    for (Child& child : children) {
        child.from = at;
        at += child.size + spacing_;
    }
}

void GridGroup::SetCell(Vec2 size) { Change(cell_, size); }
void GridGroup::SetSpacing(Vec2 spacing) { Change(spacing_, spacing); }
void GridGroup::SetColumns(int columns) { Change(columns_, columns); }

LayoutGroup::Wish GridGroup::MeasureChildren(std::vector<Child>& children, int axis) {
    const int count = static_cast<int>(children.size());
    if (count == 0) return {0, 0};
    // The last cell has no gap after it: 3 cells of 50 with a spacing of 10 take 170.
    const auto length = [&](int cells) {
        return static_cast<float>(cells) * (Along(cell_, axis) + Along(spacing_, axis)) -
               Along(spacing_, axis);
    };
    // Without a fixed number of columns, one column is the least and a single row of all children
    // the wish.
    if (axis == 0) return {length(std::max(columns_, 1)), length(columns_ > 0 ? columns_ : count)};
    // Rounds up, so 7 children in 3 columns take 3 rows. usedColumns_ comes from arranging the
    // width.
    const float height = length((count + usedColumns_ - 1) / usedColumns_);
    return {height, height};
}

void GridGroup::ArrangeChildren(std::vector<Child>& children, int axis, float room) {
    const float step = Along(cell_, axis) + Along(spacing_, axis);
    const int count = static_cast<int>(children.size());
    if (axis == 0) {
        // The added spacing makes up for the gap that the last cell doesn't need, and 0.01 for
        // rounding: a room of 170 gives 180.01 / 60, so 3 columns. A step of 0 would divide by
        // zero and counts as all fitting.
        const int fitting = step > 0 ? static_cast<int>((room + spacing_.x + 0.01f) / step) : count;
        // At least 1, even if no cell fits or there are no children, since it is a divisor further
        // on.
        usedColumns_ = std::max(1, columns_ > 0 ? columns_ : fitting);
    }
    // A single row that isn't full is aligned by the cells it has, not by its empty columns.
    const int cells = axis == 0 ? std::min(usedColumns_, count) : (count + usedColumns_ - 1) / usedColumns_;
    const float used = static_cast<float>(cells) * step - Along(spacing_, axis);
    const float start = (room - used) * AlignPart(axis);
    for (int i = 0; i < count; ++i) {
        children[i].size = Along(cell_, axis);
        // With 3 columns, child 4 comes into column 1 and row 1, both counted from 0.
        const int cell = axis == 0 ? i % usedColumns_ : i / usedColumns_;
        children[i].from = start + static_cast<float>(cell) * step;
    }
}

// --- Sizes -----------------------------------------------------------------------------------------------

void SizeFitter::SetFitWidth(bool fit) { Change(fit_[0], fit); }
void SizeFitter::SetFitHeight(bool fit) { Change(fit_[1], fit); }

// Sets the size already while measuring, so that the groups above, which are measured later, find
// it. Without any wish the size stays; a wish of 30 with a minimum of 48 gives 48.
void SizeFitter::Measure(int axis) {
    if (!fit_[axis]) return;
    const float wish = PreferredOf(GetObject(), axis);
    if (wish >= 0)
        SetSize(GetObject(), axis, std::max(wish, WishOf(GetObject(), axis, &LayoutSize::MinSize)));
}

void LayoutElement::Set(float& value, float wanted) { Change(value, wanted); }
void LayoutElement::SetIgnored(bool ignored) { Change(ignored_, ignored); }

}  // namespace engine
