#pragma once

#include "client/Prelude.h"
#include "client/common/events/BootEvents.h"
#include "engine/core/Component.h"

#include <limits>
#include <optional>

class FormattedIntText;

namespace engine {
class Slider;
class Text;
} // namespace engine

// The boot's progress bar, with a note that changes every few seconds.
class StartupLoadingUI : public Component {
public:
    Ref<Slider> progressBar;
    Ref<FormattedIntText> progressText;
    Ref<Text> noteText;
    float percentage_step_per_frame = 0.01f;
    float loading_notes_duration = 4;
    // The terms for each of the player's days. The last pool serves every later day.
    std::vector<std::vector<std::string>> loading_notes_localize_ids;

private:
    using LoadingStep = GameEvents::LoadingStep;

    void OnWake() override;
    // After the boot, so that the bar has gone by the time that its question shows.
    void OnLateUpdate() override;

    void EnterStep(LoadingStep);
    void AdvanceTo(float progress);
    void SetProgress();
    void SetVisible(bool);
    const std::string& GetNoteText();
    std::string DrawNote() const;

    std::optional<GameEvents::LoadingEvent> m_currentEvent;
    LoadingStep m_currentStep = LoadingStep::NONE;
    float m_currentProgress = -1;
    int m_currentTotal = 0;
    int m_currentCount = 0;
    double m_lastTime = std::numeric_limits<float>::lowest();
    std::string m_lastNote;

    BOOST_DESCRIBE_CLASS(StartupLoadingUI, (Component),
                         (progressBar, progressText, noteText, percentage_step_per_frame, loading_notes_duration,
                          loading_notes_localize_ids),
                         (), ())
};
