#include "kit/social/CatchUp.h"

#include "kit/shared/Notices.h"
#include "kit/social/ClubLeague.h"
#include "kit/social/Donations.h"
#include "kit/social/Leagues.h"
#include "kit/social/Membership.h"

namespace kit {
namespace {

const Listener<SessionStarted> kAtStart{[](Game& game, const SessionStarted&) { CatchUp(game); }};

} // namespace

void CatchUp(Game& game)
{
    CloseFinishedBoards(game);
    CloseFinishedClubWeek(game);
    RecruitForClubs(game);
    AdvanceDonations(game);
    Announce(game, CaughtUp{});
}

} // namespace kit
