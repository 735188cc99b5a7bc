#pragma once

#include "client/audio/FMODEventWrapper.h"
#include "engine/core/Object.h"
#include "engine/math/Curve.h"
#include "engine/render/Sprite.h"

namespace engine {
class Transform;
}

// One kind of pitch. It is not simulated: its curves place the ball.
class PitchData : public Asset {
public:
    std::string pitchName() const;
    std::string pitchAbbreviation() const;

    float GetSpeedByT(float t) const;
    // The ball is at `to` when t is 1, and stays there.
    void ApplyTransforms(Transform& ball, float t, Vector3 from, Vector3 to) const;

    // The offset along x, over the eased progress.
    Curve travelCurve = Curve::Line(0, 0, 1, 0);
    Curve easeCurve = Curve::Line(0, 0, 1, 1);
    Curve scaleCurve = Curve::Line(0, 1, 1, 1);
    // A pitch takes 40 / speed seconds.
    float minSpeed = 50;
    float maxSpeed = 50;
    Ref<Sprite> icon;
    FMODEventWrapper audioEvent;
    std::string pitchNameKey = "Unnamed Pitch";
    std::string pitchAbbreviationKey = "UP";

private:
    BOOST_DESCRIBE_CLASS(PitchData, (Asset),
                         (travelCurve, easeCurve, scaleCurve, minSpeed, maxSpeed, icon, audioEvent, pitchNameKey,
                          pitchAbbreviationKey),
                         (), ())
};
