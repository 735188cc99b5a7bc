#include "client/startup/SplashScreen.h"

#include "client/common/BuildConfig.h"
#include "engine/base/Error.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/core/RegisterClass.h"
#include "engine/device/Application.h"
#include "engine/render/Sprite.h"
#include "engine/tween/Tweens.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "platform/crash_reporter/CrashReporter.h"

REGISTER_CLASS(SplashScreenImage);
REGISTER_CLASS(SplashScreen);

namespace {

constexpr float kLogoFadeSeconds = 0.3f;

void NameBuildInCrashReports()
{
    platform::CrashReporter& reporter = platform::CrashReporter::Current();
    reporter.SetUserMetadata("CL", BuildConfig::P4ChangeList());
    reporter.SetUserMetadata("Build", BuildConfig::Build());
    reporter.SetUserMetadata("IsDevBuild", ToText(BuildConfig::IsDevBuild()));
    reporter.SetUserMetadata("IsDevServer", ToText(BuildConfig::IsDevServer()));
}

} // namespace

void SplashScreenImage::SetSeasonalSplashScreen()
{
    // Three months each, from December on.
    const Ref<Sprite> seasons[] = {winterSplashScreen, springSplashScreen, summerSplashScreen, fallSplashScreen};
    splashImage->SetSprite(seasons[Clock::LocalNow().ToParts().month % 12 / 3]);
}

void SplashScreen::FadeLogo()
{
    if (logoScreen)
        Tweens::Fade(logoScreen->GetOrAddComponent<CanvasGroup>(), 0, kLogoFadeSeconds).OnComplete(this, [this] {
            HideLogo();
        });
}

void SplashScreen::HideLogo()
{
    if (logoScreen)
        logoScreen->SetActive(false);
}

void SplashScreen::OnWake()
{
    Application::SetScreenNeverSleeps(true);
    Log::SetTracesEnabled(LogType::Log, false);
    Log::SetTracesEnabled(LogType::Warning, false);
    SplashScreenImage::OnWake();
}

void SplashScreen::OnStart()
{
    CallLater(logo_splash_display_duration, [this] { FadeLogo(); });
    Tweens::Reserve(500, 125);
    StartRoutine(WakeManagers());
}

Routine SplashScreen::WakeManagers()
{
    for (int frame = 0; frame < 3; ++frame)
        co_await NextFrame{};

    try {
        BuildConfig::Init();
    } catch (const Error& error) {
        // Nothing is awake that could show a dialog.
        Application::ShowMessage(error.what());
        throw;
    }
    NameBuildInCrashReports();
    if (singletonInstance)
        singletonInstance->SetActive(true);
}
