#pragma once

#include "client/ui/crates/slots/CrateUIBase.h"

class PipWidget;
class TimerText;

using EquipmentAdCrateUIBase = CrateUIBase<GameServer::CommandApi::Crates::AddEquipmentAdCrate,
                                           GameServer::CommandApi::Crates::OpenEquipmentAdCrate>;

// Counts down to the next crate of gear, and opens those that wait for a video each.
class EquipmentAdCratePanel : public EquipmentAdCrateUIBase {
public:
    void UpdateCrate();
    void OnPressed();

private:
    void OnUpdate() override;

    void ShowReady(bool isReady);
    static void OnAdCallback();

    Ref<TimerText> m_TimerText;
    Ref<SceneObject> m_crateReady;
    Ref<SceneObject> m_countDownButton;
    Ref<PipWidget> m_badge;
    int m_readyCount = -1;

    BOOST_DESCRIBE_CLASS(EquipmentAdCratePanel, (EquipmentAdCrateUIBase), (OnPressed), (),
                         (m_TimerText, m_crateReady, m_countDownButton, m_badge))
};
