/*
 * Runs image fades in a loop and keeps an object hopping, both driven by tweens instead of
 * updates. The end of FadeOut starts FadeInNext, and its end starts FadeOut again; currentIndex
 * moves on between the two.
 */
#include "client/spare/SmallWidgets.h"

#include "engine/base/Lists.h"
#include "engine/core/RegisterClass.h"
#include "engine/tween/Tweens.h"
#include "engine/ui/Graphic.h"

REGISTER_CLASS(ImageSwapper);
REGISTER_CLASS(Bounce);
REGISTER_CLASS(UnmaskManipulator);

void ImageExtensions::SetAlpha(Ref<Graphic> graphic, float alpha)
{
    graphic->SetAlpha(alpha);
}

void ImageExtensions::SetAlpha32(Ref<Graphic> graphic, uint8_t alpha)
{
    // 255 becomes 1 and 51 becomes 0.2.
    graphic->SetAlpha(alpha / 255.f);
}

void ImageSwapper::OnStart()
{
    for (int index = 0; index < std::ssize(images); ++index)
        images[index]->SetAlpha(index == currentIndex ? 1 : 0);
    if (!images.empty())
        FadeOut();
}

void ImageSwapper::FadeOut()
{
    // Each fade takes half the transition. By default an image stays 3 seconds, then 0.5 go to
    // each fade, so a full turn takes 4 seconds per image.
    Tweens::Fade(At(images, currentIndex), 0, transitionDuration / 2)
        .Delay(stayDuration)
        .OnComplete(this, &ImageSwapper::FadeInNext);
}

void ImageSwapper::FadeInNext()
{
    NextIndex();
    Tweens::Fade(At(images, currentIndex), 1, transitionDuration / 2).OnComplete(this, &ImageSwapper::FadeOut);
}

void ImageSwapper::NextIndex()
{
    currentIndex = currentIndex + 1 < std::ssize(images) ? currentIndex + 1 : 0;
}

void Bounce::OnEnable()
{
    // A paused tween is resumed, because a new one would take a position in mid-hop as its ground.
    if (m_tween.Exists())
        m_tween.Play();
    else
        m_tween = Tweens::JumpLocal(GetTransform(), GetTransform()->LocalPosition(), 10, 2, 1).Forever();
}
