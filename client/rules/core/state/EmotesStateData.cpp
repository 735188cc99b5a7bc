/*
 * Fills the active emotes with a starting set of ten bear emotes, replacing whatever the list held
 * before.
 */
#include "client/rules/core/state/EmotesStateData.h"

namespace GameServer {

void EmotesStateData::SetDefault()
{
    Active = {"emoji_bear_confident", "emoji_bear_happy",  "emoji_bear_laugh", "emoji_bear_love",
              "emoji_bear_mad",       "emoji_bear_roar",   "emoji_bear_sad",   "emoji_bear_silly",
              "emoji_bear_surprise",  "emoji_bear_worried"};
}

} // namespace GameServer
