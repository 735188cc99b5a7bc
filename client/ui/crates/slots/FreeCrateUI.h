#pragma once

#include "client/ui/crates/slots/CrateUIBase.h"

class PipWidget;
class TimerText;

// Counts down to the next free crate, and opens those that wait: the template FreeCrate.
class FreeCrateUI : public FreeCrateUIBase {
public:
    void OpenCrate(const RewardCallback&);
    static std::string GetCrateSpriteAsset();
    void UpdateCrate();
    void OnPressed();

private:
    void OnUpdate() override;

    void ShowReady(bool isReady);
    void SetCrateCount();

    Ref<TimerText> m_TimerText;
    Ref<SceneObject> m_crateReady;
    Ref<SceneObject> m_countDownButton;
    Ref<PipWidget> m_badge;
    int m_readyCount = -1;

    BOOST_DESCRIBE_CLASS(FreeCrateUI, (FreeCrateUIBase), (OnPressed), (),
                         (m_TimerText, m_crateReady, m_countDownButton, m_badge))
};

// A badge that shows while free crates wait. Wherever it is enabled, those that are due are added.
class FreeCrateIndicator : public FreeCrateUIBase {
public:
    void UpdateCrate();
    static int GetPipCount();

private:
    void OnWake() override { UpdateCrate(); }
    void OnUpdate() override { UpdateCrate(); }

    void SetCount();

    Ref<SceneObject> m_badgeObject;
    int m_readyCount = -1;

    BOOST_DESCRIBE_CLASS(FreeCrateIndicator, (FreeCrateUIBase), (), (), (m_badgeObject))
};
