/*
 * Reads a scheduled event from a JSON node and ties the camel-case fields to the snake-case keys
 * of the document.
 */
#include "client/rules/core/state/OpEventInfo.h"

#include "engine/data/JsonMapping.h"

namespace GameServer {

OpEventInfo OpEventInfo::FromJSONNode(const JSONNode& node)
{
    // An invalid node is not parsed. The default event has an empty modeId, so its IsValid and
    // IsRunning both answer false.
    return node.IsValid() ? ReadJson<OpEventInfo>(node.ToJson(), Dialect::Node) : OpEventInfo{};
}

void OpEventInfo::MarkFields(Marks<OpEventInfo>& marks)
{
    marks[&OpEventInfo::modeKey].Key("mode_key");
    marks[&OpEventInfo::modeId].Key("mode_id");
    marks[&OpEventInfo::modeType].Key("mode_type");
    marks[&OpEventInfo::startTime].Key("start_time");
    marks[&OpEventInfo::endTime].Key("end_time");
}

} // namespace GameServer

template const engine::Type& engine::TypeOf<GameServer::OpEventInfo>();
