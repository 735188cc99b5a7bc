/*
 * Marks the defaults of two fields and holds the one instantiation that the header's extern
 * template relies on.
 */
#include "client/rules/economy/PendingReward.h"

template const engine::Type& engine::TypeOf<GameServer::PendingReward>();

namespace GameServer {

void PendingReward::MarkFields(Marks<PendingReward>& marks)
{
    marks[&PendingReward::type].Default(Type::NoType);
    marks[&PendingReward::limitNewCards].Default(true);
}

} // namespace GameServer
