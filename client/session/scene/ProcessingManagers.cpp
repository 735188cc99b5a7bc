/*
 * Settles the screen's orientation and the pace of the physics for the scene. The orientation is
 * set on waking and checked again by a routine, which then applies the last quality profile anew.
 * The physics step is derived from the frame rate and follows the quality manager's events.
 */
#include "client/session/scene/ProcessingManagers.h"

#include "client/common/quality/QualitySettingsManager.h"
#include "client/services/AndroidUtils.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/core/RegisterClass.h"
#include "engine/device/Quality.h"
#include "engine/device/Screen.h"

REGISTER_CLASS(BootOrientationFixer);
REGISTER_CLASS(QualityProcessingManager);
REGISTER_CLASS(PhysicsProcessingManager);

namespace {

ScreenOrientation WantedOrientation()
{
    return AndroidUtils::IsArc() ? ScreenOrientation::LandscapeRight : ScreenOrientation::Portrait;
}

// With neither vertical sync nor a target, the screen's own rate is the best guess.
float FrameRate()
{
    const Quality& quality = Quality::Current();
    const auto refreshRate = static_cast<float>(Screen::RefreshRate());
    // A count of 2 on a screen of 60 Hz gives 30 frames a second. While it is not zero, the target
    // rate is ignored.
    if (quality.syncCount != 0)
        return refreshRate / static_cast<float>(quality.syncCount);
    return quality.targetFrameRate > 0 ? static_cast<float>(*quality.targetFrameRate) : refreshRate;
}

} // namespace

void BootOrientationFixer::OnWake()
{
    Screen::SetOrientation(WantedOrientation());
}

Routine QualityProcessingManager::SettleScreen()
{
    // Only a screen that is still wrong costs the wait; the profile below is applied either way.
    if (Screen::Orientation() != WantedOrientation()) {
        co_await Seconds{LONGEST_WAIT_MOMENT};
        Screen::SetOrientation(WantedOrientation());
    }
    const Ref<QualitySettingsManager> quality = QualitySettingsManager::Instance();
    quality->ApplyQualityProfile(quality->LastAppliedProfile());
}

void PhysicsProcessingManager::OnStart()
{
    using SettingType = QualitySettingsManager::SettingType;
    const Ref<QualitySettingsManager> quality = QualitySettingsManager::Instance();
    quality->OnGraphicsProfileChanged.Add(this, [](Ref<QualitySettingsProfile>) { UpdatePhysicsDeltaTime(); });
    quality->OnGraphicsSettingChanged.Add(this, [](SettingType type, const std::string&) {
        // These are the settings that FrameRate depends on, so others need no new step.
        if (type == SettingType::TargetFramerate || type == SettingType::VsyncEnabled)
            UpdatePhysicsDeltaTime();
    });
    // The events tell only of later changes, so the first step is set here.
    UpdatePhysicsDeltaTime();
}

void PhysicsProcessingManager::UpdatePhysicsDeltaTime()
{
    // At 60 frames a second this is 1 / (60 * 0.8333333), or 0.02 seconds, and at 30 it is 0.04.
    Clock::SetPhysicsStep(1 / (FrameRate() * physics_happening_rate_per_frame));
    Log::Warning(Format("SET GAME PHYSICS STEP TO BE :{0}", Clock::PhysicsStep()));
}
