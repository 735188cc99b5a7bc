#include "client/rules/competition/ActiveGameMode.h"

#include "client/backend_kit/JSONNodeExtension.h"
#include "client/rules/core/util/Debug.h"

namespace GameServer {

ActiveGameMode ActiveGameMode::FromJSONNode(const JSONNode& node)
{
    ActiveGameMode mode;
    FromJSONNodeNonAlloc(node, mode);
    return mode;
}

void ActiveGameMode::FromJSONNodeNonAlloc(const JSONNode& node, ActiveGameMode& mode)
{
    using JSONNodeExtension::Get;

    Util::Debug::Assert(static_cast<bool>(node),
                        "ActiveGameMode - FromJSONNode(): param 'activeGameModeNode' is null!");
    mode.Key = Get<std::string>(node, "Key");
    mode.Id = Get<std::string>(node, "Id");
    mode.StartTime = Get<DateTime>(node, "StartTime");
    mode.EndTime = Get<DateTime>(node, "EndTime");
    mode.IntervalStartTime = Get<DateTime>(node, "IntervalStartTime");
    mode.IntervalEndTime = Get<DateTime>(node, "IntervalEndTime");
    mode.ResetTimes = JSONNodeExtension::GetList<DateTime>(node["ResetTimes"]);
}

ActiveGameMode::State ActiveGameMode::GetState() const
{
    if (!Key.empty())
        return State::Active;
    return IntervalStartTime == DateTime::Min() ? State::ScheduleOver : State::Intermission;
}

} // namespace GameServer
