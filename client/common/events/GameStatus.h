#pragma once

#include "client/Prelude.h"
#include "engine/base/Enum.h"

// What the game is busy with, so that background refreshes keep out of its way.
enum class GameStatus { NONE = 0, BOOTING = 1, PLAYING_MATCH = 2, NIMBUS_POSTING = 4, WATCHING_AD = 8 };
ENGINE_FLAG_SET(GameStatus)
BOOST_DESCRIBE_ENUM(GameStatus, NONE, BOOTING, PLAYING_MATCH, NIMBUS_POSTING, WATCHING_AD)
