#pragma once

#include "client/Prelude.h"
#include "client/common/Logging.h"

namespace QSDK::MessageContext {

inline const Logging::Context QSDK{"QSDK"};
// Of the kit's script runtime.
inline const Logging::Context RULEVM{"RULEVM"};

} // namespace QSDK::MessageContext
