#include "client/ui/framework/Announcement.h"

#include "client/ui/framework/DynamicImageSlamPresentation.h"
#include "engine/base/Finally.h"
#include "engine/render/Particles.h"
#include "engine/tween/Tweens.h"

template const engine::Type& engine::TypeOf<AnnouncementBase>();

void AnnouncementBase::Present(const FMODEventWrapper& stinger)
{
    m_presenting.Stop();
    m_presenting = StartRoutine(SlamIn(stinger));
}

Routine AnnouncementBase::SlamIn(FMODEventWrapper stinger)
{
    m_isPresenting = true;
    // Also when another screen cuts it short: the tap is the only way out.
    const Finally end([&] { m_isPresenting = false; });
    for (const Ref<Transform>& part : {m_modeInfoPanel, m_tapToContinueText}) {
        Tweens::KillAll(part);
        part->SetLocalScale({});
    }
    m_presentation->StartTweenPresentation(true);
    co_await Seconds{0.3f};
    stinger.Play();
    co_await Seconds{0.5f};
    m_confetti->Play();
    co_await Seconds{1};
    co_await Tweens::Scale(m_modeInfoPanel, 1, 0.3f);
    co_await Tweens::Scale(m_tapToContinueText, 1, 0.3f).With(Ease::OutBack);
}

void AnnouncementBase::OnTapped()
{
    if (m_isPresenting)
        return;
    NoteSeen();
    const Callback<> onClose = std::exchange(m_onCloseCallback, {});
    MenuSystem::Close(ScreenClass());
    onClose();
}
