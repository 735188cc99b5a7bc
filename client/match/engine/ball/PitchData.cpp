#include "client/match/engine/ball/PitchData.h"

#include "engine/core/RegisterClass.h"
#include "engine/core/Transform.h"
#include "engine/localisation/Translations.h"

REGISTER_CLASS(PitchData);

std::string PitchData::pitchName() const
{
    return Translations::Text(pitchNameKey);
}

std::string PitchData::pitchAbbreviation() const
{
    return Translations::Text(pitchAbbreviationKey);
}

float PitchData::GetSpeedByT(float t) const
{
    return Lerp(minSpeed, maxSpeed, t);
}

void PitchData::ApplyTransforms(Transform& ball, float t, Vector3 from, Vector3 to) const
{
    const float scale = scaleCurve.ValueAt(t);
    const float eased = easeCurve.ValueAt(t);
    ball.SetLocalScale({scale, scale, scale});
    ball.SetPosition(Lerp(from, to, eased) + kRight * travelCurve.ValueAt(eased));
}
