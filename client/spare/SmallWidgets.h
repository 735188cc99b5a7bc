#pragma once

#include "client/Prelude.h"
#include "engine/core/Component.h"
#include "engine/core/ControlEvent.h"
#include "engine/tween/Tween.h"

#include <vector>

namespace engine {
class Graphic;
}

namespace ImageExtensions {

void SetAlpha(Ref<Graphic>, float alpha);
void SetAlpha32(Ref<Graphic>, uint8_t alpha);

} // namespace ImageExtensions

// Shows its images in turn: one fades out, and then the next fades in.
class ImageSwapper : public Component {
public:
    void NextIndex();

    std::vector<Ref<Graphic>> images;
    float stayDuration = 3;
    float transitionDuration = 1;
    int currentIndex = 0;

private:
    void OnStart() override;

    void FadeOut();
    void FadeInNext();

    BOOST_DESCRIBE_CLASS(ImageSwapper, (Component), (images, stayDuration, transitionDuration, currentIndex), (), ())
};

// Hops on the spot while it is enabled.
class Bounce : public Component {
    void OnEnable() override;
    void OnDisable() override { m_tween.Pause(); }
    void OnDestroy() override { m_tween.Kill(); }

    Tween m_tween;

    BOOST_DESCRIBE_CLASS(Bounce, (Component), (), (), ())
};

// Tells a widget that the tutorial's overlay has cut it out, or covers it again.
class UnmaskManipulator : public Component {
public:
    void Unmask() { OnUnmask(); }
    void RemoveUnmask() { OnRemoveUnmask(); }

    ControlEvent<> OnUnmask;
    ControlEvent<> OnRemoveUnmask;

private:
    BOOST_DESCRIBE_CLASS(UnmaskManipulator, (Component), (OnUnmask, OnRemoveUnmask, Unmask, RemoveUnmask), (), ())
};
