#pragma once

#include "client/Prelude.h"
#include "engine/core/Component.h"

namespace engine {
class Image;
class Sprite;
} // namespace engine

// Shows the picture of the device's season.
class SplashScreenImage : public Component {
public:
    void SetSeasonalSplashScreen();

    Ref<Image> splashImage;
    Ref<Sprite> springSplashScreen;
    Ref<Sprite> summerSplashScreen;
    Ref<Sprite> fallSplashScreen;
    Ref<Sprite> winterSplashScreen;

protected:
    void OnWake() override { SetSeasonalSplashScreen(); }

private:
    BOOST_DESCRIBE_CLASS(SplashScreenImage, (Component),
                         (splashImage, springSplashScreen, summerSplashScreen, fallSplashScreen, winterSplashScreen),
                         (), ())
};

// The first thing on the screen. Once that is drawn it wakes the managers, of which one starts the boot.
class SplashScreen : public SplashScreenImage {
public:
    static constexpr float logo_splash_display_duration = 2;

    void HideLogo();

    Ref<SceneObject> singletonInstance;
    Ref<SceneObject> logoScreen;

private:
    void OnWake() override;
    void OnStart() override;
    void FadeLogo();
    Routine WakeManagers();

    BOOST_DESCRIBE_CLASS(SplashScreen, (SplashScreenImage), (singletonInstance, logoScreen), (), ())
};
