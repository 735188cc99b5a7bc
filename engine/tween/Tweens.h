#pragma once

#include "engine/core/RectTransform.h"
#include "engine/math/Color.h"
#include "engine/tween/Property.h"
#include "engine/tween/Tween.h"

#include <string_view>

namespace engine {

class Camera;
class Image;
class LayoutElement;
class Material;

BOOST_DEFINE_ENUM_CLASS(Fading, Out, None)

//     Tweens::Scale(panel, 0, 0.25f).From().Delay(0.1f).With(Ease::OutBack).OnComplete(this, &Screen::Done);
//     co_await Tweens::Move(card, Axes::Y(-400), 1);
//
// The start value is read when the tween begins, after its delay. No tween ends another: of two on one property the
// later one writes last. The ease is OutQuad unless named. A tween of no duration writes its value inside the call and
// completes in the frame's tween step. An empty target throws.
namespace Tweens {

Tween To(Ref<Object>, Property, Axes, float seconds);

Tween Move(Ref<Transform>, Axes worldPosition, float seconds);
Tween MoveLocal(Ref<Transform>, Axes, float seconds);
Tween Scale(Ref<Transform>, Axes, float seconds);
Tween Rotate(Ref<Transform>, Vector3 worldAngles, float seconds);
Tween RotateLocal(Ref<Transform>, Vector3 angles, float seconds);
// As seen from where it is now.
Tween LookAt(Ref<Transform>, Vector3 worldPoint, float seconds);

Tween MoveAnchored(Ref<RectTransform>, Axes, float seconds);
Tween AnchorMin(Ref<RectTransform>, Axes, float seconds);
Tween AnchorMax(Ref<RectTransform>, Axes, float seconds);
Tween Pivot(Ref<RectTransform>, Axes, float seconds);
Tween SizeDelta(Ref<RectTransform>, Axes, float seconds);
Tween PreferredSize(Ref<LayoutElement>, Axes, float seconds);

// Of a graphic, a renderer or a canvas group.
Tween Fade(Ref<Component>, float alpha, float seconds);
// All four parts of the colour of a graphic or a renderer.
Tween Recolor(Ref<Component>, Color, float seconds);
Tween Recolor(Ref<Material>, std::string_view colorName, Color, float seconds);
Tween Fill(Ref<Image>, float amount, float seconds);
Tween FieldOfView(Ref<Camera>, float degrees, float seconds);

// The setter gets the number in each step. Its owner, if it has one, is the target: {this, &Counter::Show}.
Tween Number(float from, float to, float seconds, Callback<float> setter);

// These are linear unless an ease is named. Punches and shakes end at their start value.
Tween Punch(Ref<Object>, Property, Axes amount, float seconds, int swings = 10);
Tween PunchScale(Ref<Transform>, Axes amount, float seconds, int swings = 10);
Tween PunchRotation(Ref<Transform>, Vector3 angles, float seconds, int swings = 10);
Tween Shake(Ref<Object>, Property, Axes strength, float seconds, int joltsPerSecond = 10, Fading = Fading::Out);
Tween ShakePosition(Ref<Transform>, Axes strength, float seconds, int joltsPerSecond = 10, Fading = Fading::Out);
Tween ShakeRotation(Ref<Transform>, Axes strength, float seconds, int joltsPerSecond = 10, Fading = Fading::Out);
Tween Jump(Ref<Transform>, Vector3 worldPosition, float height, int jumps, float seconds);
Tween JumpLocal(Ref<Transform>, Vector3 position, float height, int jumps, float seconds);

Sequence NewSequence();
// Only takes time. With OnComplete it is a delayed action on the tweens' clock, bound to no object.
Tween Wait(float seconds);

// A target is one component or material: a text and its transform are two. An empty one has no tweens.
void KillAll(Ref<const Tracked> target);
void CompleteAll(Ref<const Tracked> target);
void PauseAll(Ref<const Tracked> target);
void PlayAll(Ref<const Tracked> target);
void RewindAll(Ref<const Tracked> target);
void RestartAll(Ref<const Tracked> target);
bool AnyPlaying(Ref<const Tracked> target);
// Those of the object and of each of its components, but not of its children.
void KillAllOnObject(Ref<SceneObject>);

// Only a hint: there is no limit.
void Reserve(int tweens, int sequences);

} // namespace Tweens

} // namespace engine
