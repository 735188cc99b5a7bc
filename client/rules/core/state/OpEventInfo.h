#pragma once

#include "client/Prelude.h"
#include "client/backend_kit/JSONNode.h"
#include "client/rules/core/OpsTuningType.h"
#include "engine/base/DateTime.h"
#include "engine/data/TypeOf.h"

namespace GameServer {

// One scheduled event.
struct OpEventInfo {
    // The game mode's key in the tuning.
    std::string modeKey;
    // The schedule entry's id. Empty when there is no event.
    std::string modeId;
    OpsTuningType modeType = OpsTuningType::Invalid;
    DateTime startTime;
    DateTime endTime;

    // No event for a missing node and for a null.
    static OpEventInfo FromJSONNode(const JSONNode&);

    bool IsValid() const { return !modeId.empty(); }
    bool IsRunning(DateTime now) const { return IsValid() && startTime <= now && now < endTime; }

    static void MarkFields(Marks<OpEventInfo>&);
};
BOOST_DESCRIBE_STRUCT(OpEventInfo, (), (modeKey, modeId, modeType, startTime, endTime))

} // namespace GameServer

extern template const engine::Type& engine::TypeOf<GameServer::OpEventInfo>();
