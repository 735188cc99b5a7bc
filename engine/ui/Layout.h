#pragma once

#include "engine/core/RectTransform.h"

namespace engine {

constexpr int IndexOf(Axis axis)
{
    return axis == Axis::Horizontal ? 0 : 1;
}

// What an element asks for along one axis. A negative value asks for nothing.
struct SizeWish {
    float minimum = -1;
    float preferred = -1;
    // A weight in the sharing of the room that is left over.
    float flexible = -1;
};

// For a component that tells the layout how large its object wants to be. All widths are settled before any height is
// asked for, so a height may depend on the width of the rectangle.
class LayoutSource {
public:
    // The input pass, children before their parents: the place for work whose result Wish hands out.
    virtual void Measure(Axis) {}
    virtual SizeWish Wish(Axis) const = 0;
    // Among the sources of one object the highest priority wins, and among equals the largest value.
    virtual int LayoutPriority() const { return 0; }

protected:
    ~LayoutSource() = default;
};

// For a component that sets the size of its own object or, as a LayoutGroup, the places of its children.
class LayoutController {
public:
    // The placement pass, parents before their children; on one object a group comes last.
    virtual void Place(Axis) = 0;
    virtual bool PlacesChildren() const { return false; }

protected:
    ~LayoutController() = default;
};

namespace Layout {

// Has the canvas step rebuild the object, from the outermost group that it is part of.
void Mark(const Component& onObject);
// The object and the groups directly below it, inside the call. An inactive object is left alone.
void RebuildNow(Ref<RectTransform>);
// What the canvas step would do, inside the call.
void RebuildMarked();

// Of all enabled sources on the object. No value is negative, and the preferred size is at least the minimum.
SizeWish WishOf(const SceneObject&, Axis);

} // namespace Layout

} // namespace engine
