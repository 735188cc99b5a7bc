/*
 * Plays a short vibration for a kind of feedback if the player's switch is on. The effects are
 * kept in one shared table, and a type without an entry plays nothing.
 */
#include "client/common/haptics/HapticPlugin.h"

#include "client/common/haptics/AndroidVibration.h"
#include "engine/base/OrderedMap.h"
#include "engine/core/Engine.h"

namespace Haptic {

namespace {

using AndroidVibration::VibrationEffect;

const StartupHook kReload{StartupHook::Reset, [] { VibrationSettings::IsEnabled = false; }};

struct Effects {
    // The error waits 0 ms, then buzzes for 50, rests for 25 and buzzes for 50 again.
    OrderedMap<FeedBackType, VibrationEffect> byType{
        {FeedBackType::ImpactLight, VibrationEffect::CreateOneShot(50, 0.2f)},
        {FeedBackType::ImpactMedium, VibrationEffect::CreateOneShot(50, 0.5f)},
        {FeedBackType::ImpactHeavy, VibrationEffect::CreateOneShot(50, 1)},
        {FeedBackType::NortificationError, VibrationEffect::CreateWaveform({0, 50, 25, 50}, AndroidVibration::kOnce)},
    };
};

} // namespace

void HapticPlugin::Generate(FeedBackType type)
{
    if (!VibrationSettings::IsEnabled)
        return;
    // Comes before the table is used, because an effect built without a connection stays empty for
    // good.
    AndroidVibration::Initialise();
    if (const VibrationEffect* effect = Service<Effects>().byType.Find(type))
        effect->Play();
}

} // namespace Haptic
