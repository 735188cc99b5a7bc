#include "client/match/engine/PostMatchData.h"

#include "client/common/NotYetBuilt.h"

vtDictionary<std::string, int64_t> PostMatchData::PostMatchStats() const
{
    NotYetBuilt("PostMatchData.PostMatchStats");
    return {};
}
