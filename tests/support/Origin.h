#pragma once

#include <cstdint>
#include <string>

// Who the player of a stage is, and when it begins. A process whose player meets others changes these before its first
// stage.
std::string& NewPlayersTeamId();
int64_t& StageStartInUnixSeconds();
