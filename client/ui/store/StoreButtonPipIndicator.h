#pragma once

#include "client/ui/crates/slots/CrateUIBase.h"

class PipWidget;

// Counts what is free in the store. Wherever it is enabled, the free crates that are due are added.
class StoreButtonPipIndicator : public FreeCrateUIBase {
    void OnUpdate() override;

    Ref<PipWidget> m_pipWidget;

    BOOST_DESCRIBE_CLASS(StoreButtonPipIndicator, (FreeCrateUIBase), (), (), (m_pipWidget))
};
