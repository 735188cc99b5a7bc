#pragma once

#include "client/rules/core/state/ClubStateData.h"
#include "engine/base/Event.h"

// The questions and requests by which the player decides on other teams' places in the own club. `onAnswer` is that of
// a ClubRequest.
namespace ClubManagement {

enum class Option { Promote, Demote, Ban, Kick, Relinquish };

// What the viewer's rank allows against that member, in the order of the offer.
std::vector<Option> OptionsFor(const GameServer::ClubStateData&, std::string_view viewerId, std::string_view memberId);
// A term.
std::string TitleOf(Option);

// The club's chat hears of it once it is done.
void Ask(Option, const std::string& memberId, const std::string& memberName, const Callback<>& onAnswer);
// For a team that is banned it asks to lift the ban.
void AskToInvite(const std::string& teamId, int weeklyLeagueIndex, const Callback<>& onAnswer);

} // namespace ClubManagement
