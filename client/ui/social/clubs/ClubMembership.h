#pragma once

#include "client/rules/core/state/ClubStateData.h"
#include "engine/base/Event.h"

// The questions and requests by which the player enters and leaves a club. `onAnswer` is that of a ClubRequest.
namespace ClubMembership {

// The term of the first reason why the player can neither join nor ask to. Empty when there is none.
std::string JoinObstacle(const GameServer::ClubStateData&);

void AskToJoin(const GameServer::ClubStateData&, const Callback<>& onAnswer);
// An owner hands the club to its manager first, or disbands it if nobody else is in it.
void AskToLeave(const GameServer::ClubStateData&, const Callback<>& onAnswer);

} // namespace ClubMembership
