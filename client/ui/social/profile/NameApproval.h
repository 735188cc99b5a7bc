#pragma once

#include "client/Prelude.h"
#include "engine/base/Event.h"

#include <string>
#include <string_view>

// The two gates of whatever a player types for others to read: the filter on this device, then the backend.
namespace NameApproval {

enum class Kind { Team, Club, ClubDescription };
enum class Verdict { Accepted, Profane, Refused };

// Waits for the backend behind the loading screen, which shows that term.
void Ask(Kind, const std::string& text, std::string_view waitingTerm, const Callback<Verdict>& onVerdict);

} // namespace NameApproval
