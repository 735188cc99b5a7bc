#pragma once

#include "client/Prelude.h"
#include "client/common/Singleton.h"

// Turns the screen the way that the device is held, ahead of the splash.
class BootOrientationFixer : public Component {
    void OnWake() override;

    BOOST_DESCRIBE_CLASS(BootOrientationFixer, (Component), (), (), ())
};

// Turns a screen that still lies the wrong way, and applies the quality profile again for its final shape.
class QualityProcessingManager : public PersistentSingleton<QualityProcessingManager> {
public:
    static constexpr float LONGEST_WAIT_MOMENT = 3;

private:
    void OnStart() override { StartRoutine(SettleScreen()); }
    Routine SettleScreen();

    BOOST_DESCRIBE_CLASS(QualityProcessingManager, (PersistentSingleton<QualityProcessingManager>), (), (), ())
};

// Keeps a step of the physics 1.2 frames long, whatever the frame rate is set to.
class PhysicsProcessingManager : public PersistentSingleton<PhysicsProcessingManager> {
public:
    static constexpr float physics_happening_rate_per_frame = 0.8333333f;

    static void UpdatePhysicsDeltaTime();

private:
    void OnStart() override;

    BOOST_DESCRIBE_CLASS(PhysicsProcessingManager, (PersistentSingleton<PhysicsProcessingManager>), (), (), ())
};
