#pragma once

#include <string_view>
#include <vector>

#include "engine/base/Math.h"
#include "engine/objects/Component.h"
#include "engine/objects/LayoutSize.h"

namespace engine {

// Arranges `object` and all below it at once, so that sizes can be read. Works on inactive objects, too.
void RebuildNow(Object& object);

// Space that a group leaves free at its edges: one number, two (left and right, top and bottom), or four
// (left, bottom, right, top).
struct Padding {
    float left = 0, bottom = 0, right = 0, top = 0;
    constexpr bool operator==(const Padding&) const = default;
};
bool FromText(std::string_view text, Padding& value);

// Who decides over a child's width or height: "own" leaves it as it is, "wish" gives what its content wants,
// "fill" shares out all the room there is.
enum class ChildSize { Own, Wish, Fill };
bool FromText(std::string_view text, ChildSize& value);

// Where children lie when there is room left: "top left" (as without it), "center", "bottom right", …
struct Align {
    Vec2 part{0, 1};
    constexpr bool operator==(const Align&) const = default;
};
bool FromText(std::string_view text, Align& value);

// Something that sizes its own object or places the children of it. This happens at the end of a frame in
// which any wish, size or child has changed, and in RebuildNow: first all widths, then all heights.
class LayoutComponent : public Component {
public:
    virtual void Measure(int /*axis*/) {}  // from the children to this object, innermost first
    virtual void Arrange(int /*axis*/) {}  // from this object to the children, outermost first

    void OnEnable() override;
    void OnDisable() override;
};

// Places the active children of its object, and hangs them at its upper left corner for that. A child that
// other code moves stays there until the arrangement changes. A disabled group leaves them where they are.
class LayoutGroup : public LayoutComponent, public LayoutSize {
public:
    void SetPadding(Padding padding);
    void SetAlign(Align align);

    void Measure(int axis) final;
    void Arrange(int axis) final;

    float MinSize(int axis) const override { return wish_[axis].min; }
    float PreferredSize(int axis) const override { return wish_[axis].preferred; }

protected:
    struct Wish {
        float min = -1, preferred = -1;
    };
    struct Child {
        Object* object;
        Wish wish{};               // along the axis that is being arranged, as it was measured
        float size = 0, from = 0;  // its place there, from the left or the top
    };
    // What the children need together, without the padding.
    virtual Wish MeasureChildren(std::vector<Child>& children, int axis) = 0;
    // Sets size and place of each, in the room that the padding leaves.
    virtual void ArrangeChildren(std::vector<Child>& children, int axis, float room) = 0;
    float AlignPart(int axis) const { return axis == 0 ? align_.part.x : 1 - align_.part.y; }

private:
    struct Placed {
        Ref<Object> child;
        float size[2], from[2];
    };
    float PaddingOf(int axis) const;

    Padding padding_;
    Align align_;
    Wish wish_[2];
    std::vector<Child> children_;  // while it is being arranged
    std::vector<Placed> placed_;
};

// Children in a row or in a column.
//
//     <VerticalGroup component="SizeFitter" fitHeight="true" spacing="8" padding="16" childWidth="fill">
class LineGroup : public LayoutGroup {
public:
    float Spacing() const { return spacing_; }
    void SetSpacing(float spacing);
    void SetChildWidth(ChildSize size);
    void SetChildHeight(ChildSize size);

protected:
    explicit LineGroup(int along) : along_(along) {}
    Wish MeasureChildren(std::vector<Child>& children, int axis) override;
    void ArrangeChildren(std::vector<Child>& children, int axis, float room) override;

private:
    Wish WishOf(const Object& child, int axis) const;

    int along_;
    float spacing_ = 0;
    ChildSize childSize_[2] = {ChildSize::Own, ChildSize::Own};
};
class HorizontalGroup : public LineGroup {
public:
    HorizontalGroup() : LineGroup(0) {}
};
class VerticalGroup : public LineGroup {
public:
    VerticalGroup() : LineGroup(1) {}
};

// Children in cells of one size, row after row from the top left.
//
//     <GridGroup cell="100 120" spacing="8 8" columns="5"/>   without columns: as many as fit
class GridGroup : public LayoutGroup {
public:
    Vec2 Cell() const { return cell_; }
    void SetCell(Vec2 size);
    Vec2 Spacing() const { return spacing_; }
    void SetSpacing(Vec2 spacing);
    void SetColumns(int columns);

protected:
    Wish MeasureChildren(std::vector<Child>& children, int axis) override;
    void ArrangeChildren(std::vector<Child>& children, int axis, float room) override;

private:
    Vec2 cell_{100, 100}, spacing_;
    int columns_ = 0, usedColumns_ = 1;
};

// Gives its own object the size that its content wants: fitWidth="true", fitHeight="true".
class SizeFitter : public LayoutComponent {
public:
    void SetFitWidth(bool fit);
    void SetFitHeight(bool fit);
    void Measure(int axis) override;

private:
    bool fit_[2] = {false, false};
};

// Sizes that the layout file or the code asks for, in place of what the content asks for; -1: none.
class LayoutElement : public Component, public LayoutSize {
public:
    void SetMinWidth(float size) { Set(minWidth_, size); }
    void SetPreferredWidth(float size) { Set(preferred_[0], size); }
    void SetPreferredHeight(float size) { Set(preferred_[1], size); }
    void SetFlexibleWidth(float share) { Set(flexibleWidth_, share); }
    // Groups leave the object out.
    void SetIgnored(bool ignored);
    bool IsIgnored() const { return ignored_; }

    float MinSize(int axis) const override { return axis == 0 ? minWidth_ : -1; }
    float PreferredSize(int axis) const override { return preferred_[axis]; }
    float FlexibleSize(int axis) const override { return axis == 0 ? flexibleWidth_ : -1; }
    int LayoutPriority() const override { return 1; }

private:
    void Set(float& value, float wanted);
    float minWidth_ = -1, preferred_[2] = {-1, -1}, flexibleWidth_ = -1;
    bool ignored_ = false;
};

}  // namespace engine
