#pragma once

namespace engine {

// What a component wants for the size of its object; below 0: no wish. `axis` is 0 for the width and 1 for
// the height. Heights are asked for after the widths are set, so that text which wraps knows its lines.
class LayoutSize {
public:
    virtual ~LayoutSize() = default;
    virtual float MinSize(int /*axis*/) const { return -1; }
    virtual float PreferredSize(int /*axis*/) const { return -1; }
    // Its share of what is left over.
    virtual float FlexibleSize(int /*axis*/) const { return -1; }
    // Of several on one object, the one with the greatest priority that has a wish decides.
    virtual int LayoutPriority() const { return 0; }
};

// Call this after a wish has changed: the groups are arranged anew at the end of the frame.
void LayoutChanged();
bool IsLayoutStale();  // since the last arranging

// The end of a frame: arranges all groups if anything has changed.
void ArrangeLayout();

}  // namespace engine
