#include "platform/ads/VideoPlacard.h"

#include "engine/base/Format.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/Text.h"

#include <cmath>

namespace platform {

using namespace engine;

REGISTER_CLASS(VideoPlacard);

void VideoPlacard::Show(Callback<> onWatched, Callback<> onClosed)
{
    const Ref<VideoPlacard> placard = Open("VideoPlacard").As<VideoPlacard>();
    placard->m_onWatched = std::move(onWatched);
    placard->onClosed = std::move(onClosed);
}

void VideoPlacard::OnUpdate()
{
    // The game's time may stand still behind a video, and time spent away from the window is not watching.
    m_watched = std::min(m_watched + std::min(Clock::UnscaledFrameTime(), Clock::kLongestFrameTime), kSeconds);
    bar->SetAnchorMax({m_watched / kSeconds, 1});
    countdown->SetText(ToText(std::ceil(kSeconds - m_watched)));
    if (m_watched < kSeconds || IsBeingDestroyed())
        return;
    m_onWatched();
    Close();
}

} // namespace platform
