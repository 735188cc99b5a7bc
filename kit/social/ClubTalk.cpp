#include "kit/social/ClubTalk.h"

#include "kit/shared/Notices.h"
#include "kit/social/Clubs.h"
#include "kit/social/Inbox.h"
#include "kit/social/Teams.h"

namespace kit {
namespace {

void TellOfPass(Game& game, const std::string& owner)
{
    PostClubNotice(game, {.sender = owner, .isAboutPass = true});
}

const Listener<SeasonPassGranted> kTellOfOwnPass{[](Game& game, const SeasonPassGranted&) {
    if (OwnClub(game).Exists())
        TellOfPass(game, game.TeamId());
}};

} // namespace

void LetMateSpeak(Game& game, const std::string& mate, Random& random)
{
    if (TeamWithId(game, mate).hasSeasonPass && OwnClub(game)["ToldOfPass"].Insert(mate))
        return TellOfPass(game, mate);
    PostClubNotice(game, {.term = random.Pick(ClubRules(game)["MemberNotices"].Texts()), .sender = mate});
}

} // namespace kit
