#include "client/startup/StartupLoadingUI.h"

#include "client/common/Localization.h"
#include "client/ui/framework/texts/FormattedIntText.h"
#include "engine/base/Rounding.h"
#include "engine/controls/Slider.h"
#include "engine/core/Random.h"
#include "engine/core/RegisterClass.h"
#include "engine/device/Preferences.h"
#include "engine/text/Text.h"

using namespace GameEvents;

REGISTER_CLASS(StartupLoadingUI);

namespace {

constexpr std::string_view kFirstNoteTime = "LOADING_NOTES_ACTIVE_TIME";

float PercentOf(LoadingStep step)
{
    return static_cast<float>(step);
}

int64_t DaysSinceFirstNote()
{
    const int64_t now = Clock::UtcNow().Ticks();
    const int64_t first = Preferences::GetInt64(kFirstNoteTime, now);
    if (first >= 0 && first < now)
        return (now - first) / TimeSpan::kTicksPerDay;
    Preferences::SetInt(kFirstNoteTime, now);
    return 0;
}

} // namespace

void StartupLoadingUI::OnWake()
{
    SetVisible(false);
    EventManager::AddListener<LoadingEvent>(this, [this](const LoadingEvent& event) { m_currentEvent = event; });
    EventManager::AddListener<BundleFinishEvent>(this, [this] { ++m_currentCount; });
    EventManager::AddListener<BundleTotalEvent>(this, [this](const BundleTotalEvent& event) {
        m_currentCount = 0;
        m_currentTotal = event.totalBundleCount;
    });
}

void StartupLoadingUI::OnLateUpdate()
{
    if (!m_currentEvent)
        return;
    if (m_currentEvent->CurrentStep() != m_currentStep)
        return EnterStep(m_currentEvent->CurrentStep());
    if (m_currentStep != LoadingStep::WAIT_FOR_ASSET_BUNDLE)
        return AdvanceTo(m_currentProgress + percentage_step_per_frame);
    if (m_currentCount < m_currentTotal)
        AdvanceTo(Lerp(PercentOf(m_currentStep), PercentOf(m_currentEvent->NextStep()),
                       static_cast<float>(m_currentCount) / static_cast<float>(m_currentTotal)));
}

void StartupLoadingUI::EnterStep(LoadingStep step)
{
    m_currentStep = step;
    m_currentProgress = PercentOf(step);
    SetProgress();
    if (step != LoadingStep::COMPLETE)
        return;
    m_currentEvent.reset();
    m_currentStep = LoadingStep::NONE;
    m_currentProgress = 0;
}

void StartupLoadingUI::AdvanceTo(float progress)
{
    m_currentProgress = Clamp(progress, PercentOf(m_currentStep), PercentOf(m_currentEvent->NextStep()));
    SetProgress();
}

void StartupLoadingUI::SetProgress()
{
    SetVisible(m_currentStep != LoadingStep::WAIT_FOR_STARTUP_UI && m_currentStep != LoadingStep::COMPLETE &&
               m_currentStep != LoadingStep::NONE);
    progressBar->SetValue(m_currentProgress);
    progressText->SetFormat("{0}%", RoundTowardZero(m_currentProgress));
    noteText->SetText(GetNoteText());
}

void StartupLoadingUI::SetVisible(bool isVisible)
{
    progressBar->Owner()->SetActive(isVisible);
    progressText->Owner()->SetActive(isVisible);
    noteText->Owner()->SetActive(isVisible);
}

const std::string& StartupLoadingUI::GetNoteText()
{
    if (Clock::RealTime() >= m_lastTime + loading_notes_duration) {
        m_lastTime = Clock::RealTime();
        m_lastNote = DrawNote();
    }
    return m_lastNote;
}

std::string StartupLoadingUI::DrawNote() const
{
    const auto& pools = loading_notes_localize_ids;
    if (pools.empty())
        return "";
    const std::vector<std::string>& pool = pools[std::min<int64_t>(DaysSinceFirstNote(), std::ssize(pools) - 1)];
    return Localization::Get(pool.at(Random().Integer(0, std::ssize(pool))));
}
