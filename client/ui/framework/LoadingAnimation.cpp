#include "client/ui/framework/LoadingAnimation.h"

#include "engine/core/RegisterClass.h"
#include "engine/text/Text.h"
#include "engine/tween/Tweens.h"
#include "engine/ui/Image.h"

REGISTER_CLASS(LoadingAnimation);

void LoadingAnimation::MarkFields(Marks<LoadingAnimation>& marks)
{
    marks[&LoadingAnimation::m_loadingText].EmptyByDefault();
}

void LoadingAnimation::SetMessage(const std::string& message)
{
    if (!m_loadingText)
        return;
    m_loadingText->Owner()->SetActive(true);
    m_loadingText->SetText(message);
}

void LoadingAnimation::OnEnable()
{
    if (m_progressCircle)
        Sweep(true);
}

void LoadingAnimation::OnDisable()
{
    Tweens::KillAll(m_progressCircle);
}

// It empties from the other side, so that its edge keeps going round one way.
void LoadingAnimation::Sweep(bool fills)
{
    m_progressCircle->SetFillClockwise(fills);
    m_progressCircle->SetFillAmount(fills ? 0 : 1);
    Tweens::Fill(m_progressCircle, fills ? 1 : 0, m_progressCircleTime)
        .With(Ease::Linear)
        .OnComplete(this, [this, fills] { Sweep(!fills); });
}
