#pragma once

#include "client/Prelude.h"
#include "engine/core/ControlEvent.h"
#include "engine/core/RectTransform.h"

// Gives the rectangle the shape of the room, with that length along the axis, and scales it to the room's size.
void ScaleToFill(RectTransform&, Vector2 room, Axis, float length);

// Fills its parent by scaling, with an area of at least the target size inside.
class RectTransformExpander : public Component {
public:
    static constexpr bool kNeedsRect = true;

    void Expand();

    float targetWidth = 0;
    float targetHeight = 0;

private:
    void OnUpdate() override { Expand(); }

    BOOST_DESCRIBE_CLASS(RectTransformExpander, (Component), (targetWidth, targetHeight), (), ())
};

// The same, with exactly the target size along one axis.
class RectTransformResizer : public Component {
public:
    static constexpr bool kNeedsRect = true;

    enum class ResizeAxis { HORIZONTAL, VERTICAL };
    BOOST_DESCRIBE_NESTED_ENUM(ResizeAxis, HORIZONTAL, VERTICAL)

    void Resize();

    float targetSize = 0;
    ResizeAxis resizeDirection = ResizeAxis::HORIZONTAL;

private:
    void OnUpdate() override { Resize(); }

    BOOST_DESCRIBE_CLASS(RectTransformResizer, (Component), (targetSize, resizeDirection), (), ())
};

class ChildrenRectTransformListener : public Component {
public:
    ControlEvent<> OnChildrenRectTransformChanged;

private:
    void OnChildResized() override { OnChildrenRectTransformChanged(); }

    BOOST_DESCRIBE_CLASS(ChildrenRectTransformListener, (Component), (OnChildrenRectTransformChanged), (), ())
};
