#pragma once

#include "client/match/engine/field/Ramp.h"

// A switch on the field: each ball that passes through it raises or lowers its ramp.
class RampTrigger : public Component, public ContactListener {
public:
    void Apply();
    // Without applying it.
    void Toggle() { m_isOn = !m_isOn; }

    Ref<Ramp> ramp;

private:
    void OnStart() override;
    void OnTriggerEnter(const Contact&) override;

    bool m_isOn = false;

    BOOST_DESCRIBE_CLASS(RampTrigger, (Component), (ramp), (), ())
};
