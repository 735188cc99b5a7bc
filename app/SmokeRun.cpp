#include "app/SmokeRun.h"

#include "client/startup/BootFlow.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/device/Folders.h"
#include "engine/device/InputScript.h"

namespace app {

namespace {

// Long enough for the start menu to open and settle.
constexpr double kSecondsAfterBoot = 1;
// Later than a step of the script gives up, which also tells what the screen shows.
constexpr double kMostSecondsToBoot = 2 * InputScript::kPatienceSeconds;

} // namespace

SmokeRun::SmokeRun()
{
    InputScript::FromJson(Files::ReadText(Folders::Packaged() / "scripts/smoke.json")).Play();
}

void SmokeRun::Watch()
{
    if (m_isOver)
        return;
    if (m_sinceBoot) {
        m_isOver = m_sinceBoot->HasReached(kSecondsAfterBoot);
    } else if (BootFlow::BootComplete) {
        // A returning player was not asked all of it.
        InputScript::StopAll();
        m_sinceBoot.emplace(TimeBase::Real);
    } else if (InputScript::HasFailed() || Clock::RealTime() > kMostSecondsToBoot) {
        Log::Error("The boot has not completed.");
        m_isOver = true;
    }
}

} // namespace app
