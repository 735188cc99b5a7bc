#include "client/spare/RenderStatsLabel.h"

#include "engine/base/Format.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/Text.h"

#include <numeric>

REGISTER_CLASS(RenderStatsLabel);

namespace {

constexpr size_t kFramesInMean = 30;

} // namespace

void RenderStatsLabel::OnStart()
{
    m_textComponent = GetComponent<Text>();
}

void RenderStatsLabel::OnUpdate()
{
    if (!m_textComponent)
        return;
    m_dtHistory.push_back(Clock::UnscaledFrameTime());
    if (m_dtHistory.size() > kFramesInMean)
        m_dtHistory.pop_front();
    if (!Stopwatch::Reaches(Clock::RealTime() - m_lastUpdate, UpdateRate))
        return;

    m_lastUpdate = Clock::RealTime();
    const float mean = std::accumulate(m_dtHistory.begin(), m_dtHistory.end(), 0.f) / m_dtHistory.size();
    m_textComponent->SetText(Format("{0,4:F2} fps / {1,4:F2} ms", 1 / mean, mean * 1000));
}
