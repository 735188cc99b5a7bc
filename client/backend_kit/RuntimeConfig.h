#pragma once

#include "client/Prelude.h"
#include "client/common/ConfigSystem.h"

#include <boost/describe/enum.hpp>

namespace QSDK {

// Read when the kit starts. Without the asset, the values here hold.
class RuntimeConfig : public VantorConfigBase {
public:
    enum class EAssertBehaviour { OnlyPrintError, PauseEditor, ThrowException };
    BOOST_DESCRIBE_NESTED_ENUM(EAssertBehaviour, OnlyPrintError, PauseEditor, ThrowException)

    // What follows the log entry for an error of the kit.
    EAssertBehaviour AssertBehaviour = EAssertBehaviour::OnlyPrintError;
    bool WaitForDebugger = false;

    BOOST_DESCRIBE_CLASS(RuntimeConfig, (VantorConfigBase), (AssertBehaviour, WaitForDebugger), (), ())
};

} // namespace QSDK
