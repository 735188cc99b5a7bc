#pragma once

#include "client/Prelude.h"
#include "engine/core/Component.h"
#include "engine/math/Vector.h"

// Small motions that designers put on the objects of a scene.

// Rocks slowly about the rotation with which it started.
class SailBoat : public Component {
public:
    // The greatest turn about each axis, in degrees.
    float oscillationFactor = 5;

private:
    void OnStart() override;
    void OnDestroy() override;
    Routine Sail(Vector3 initialAngles);

    BOOST_DESCRIBE_CLASS(SailBoat, (Component), (oscillationFactor), (), ())
};

// Swells and shrinks a little, each one at a pace of its own.
class WaterScript : public Component {
    void OnStart() override;

    BOOST_DESCRIBE_CLASS(WaterScript, (Component), (), (), ())
};
