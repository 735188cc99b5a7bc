#include "client/match/engine/phases/MatchPhase.h"

#include "client/match/engine/field/Field.h"
#include "client/match/engine/field/UmpireCall.h"
#include "client/match/engine/phases/MatchManager.h"

std::string_view MatchPhase::WhyMissed() const
{
    return m_match->HasSwungEarly() ? "UMPIRE_EARLY" : "UMPIRE_LATE";
}

void MatchPhase::CallMiss() const
{
    m_match->Field->umpireCall->Show(WhyMissed());
}
