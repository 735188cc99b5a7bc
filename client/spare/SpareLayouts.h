#pragma once

#include "client/Prelude.h"
#include "engine/ui/LineLayout.h"

class vtHorizontalLayoutGroup : public RowLayout {
    BOOST_DESCRIBE_CLASS(vtHorizontalLayoutGroup, (RowLayout), (), (), ())
};

class vtVerticalLayoutGroup : public ColumnLayout {
    BOOST_DESCRIBE_CLASS(vtVerticalLayoutGroup, (ColumnLayout), (), (), ())
};

// Sets the children on an arc of the circle that is as wide as the group. The last stays one step short of its end.
class RadialLayout : public LayoutGroup {
public:
    enum class RotationDir { Clockwise = -1, CounterClockwise = 1 };
    BOOST_DESCRIBE_NESTED_ENUM(RotationDir, Clockwise, CounterClockwise)

    void Place(Axis) override;

    float startAngle = -15;
    RotationDir rotationDir = RotationDir::CounterClockwise;
    float arcSize = 210;
    // Half of them on the arc and the rest opposite. It needs three.
    bool mirror = false;

private:
    void PlaceRun(std::span<const Ref<RectTransform>>, float angle) const;

    BOOST_DESCRIBE_CLASS(RadialLayout, (LayoutGroup), (startAngle, rotationDir, arcSize, mirror), (), ())
};
