#pragma once

#include "client/Prelude.h"
#include "engine/math/Rect.h"
#include "engine/ui/CanvasScaler.h"

class vtGridLayoutGroup;

// What lets screens that are designed for one resolution look right on tall phones and wide tablets.

// Scales by the height on a screen that is wider than the reference, or a desktop's, and else by the width.
class ConstantAspectCanvasScaler : public CanvasScaler {
public:
    float ChooseScale(Vector2 screenSize) override;

    BOOST_DESCRIBE_CLASS(ConstantAspectCanvasScaler, (CanvasScaler), (), (), ())
};

// The same for the plain scaler beside it, without the exception for desktops.
class ConstantAspectHelper : public Component {
    void OnUpdate() override;

    BOOST_DESCRIBE_CLASS(ConstantAspectHelper, (Component), (), (), ())
};

// Gives a panel a resolution of its own, inside a canvas that scales differently.
class ConstantScalerToNormalScalerFitter : public Component {
public:
    static constexpr bool kNeedsRect = true;

    Vector2 referenceResolution{1080, 1920};
    bool matchWidth = false;
    // Its first child covers its parent.
    bool fitInParent = false;

private:
    void OnUpdate() override;

    BOOST_DESCRIBE_CLASS(ConstantScalerToNormalScalerFitter, (Component),
                         (referenceResolution, matchWidth, fitInParent), (), ())
};

// On a wide screen, scales its object by the screen's aspect.
class ComponentScaler : public Component {
public:
    float scalerMultiplier = 1;

private:
    void OnUpdate() override;

    Rect m_lastSafeArea;

    BOOST_DESCRIBE_CLASS(ComponentScaler, (Component), (scalerMultiplier), (), ())
};

// The same for the cells of a grid, once.
class ResizeGridLayoutChildren : public Component {
public:
    Ref<vtGridLayoutGroup> Grid;

private:
    void OnWake() override;

    BOOST_DESCRIBE_CLASS(ResizeGridLayoutChildren, (Component), (Grid), (), ())
};
