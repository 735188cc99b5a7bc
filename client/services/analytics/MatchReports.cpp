#include "client/common/NotYetBuilt.h"
#include "client/services/analytics/Reports.h"
#include "engine/base/Rounding.h"
#include "engine/core/Clock.h"

using namespace Reports;

void Analytics::startMatch(const PreMatchData&)
{
    NotYetBuilt("Analytics.startMatch");
}
void Analytics::startPracticeMatch(const PreMatchData&)
{
    NotYetBuilt("Analytics.startPracticeMatch");
}
void Analytics::startGameModeMatch(const PreMatchData&)
{
    NotYetBuilt("Analytics.startGameModeMatch");
}
void Analytics::startTurn(const MatchManager&)
{
    NotYetBuilt("Analytics.startTurn");
}
void Analytics::endMatch(const GameServer::MatchResults&)
{
    NotYetBuilt("Analytics.endMatch");
}

void Analytics::consumeBat(Text batId, int newBalance, int consumeAmount)
{
    Entry("ConsumeBat", batId).AddTransaction("bat", batId, -consumeAmount, newBalance).Record();
}

void Analytics::recordHitAreaButtonPress(std::optional<float> pitchStartTime)
{
    if (pitchStartTime)
        Entry("hitArea", "ButtonPress", {}, RoundTowardZero((Clock::SceneTime() - *pitchStartTime) * 1000)).Record();
}

void Analytics::SendEmote(Text emoteName)
{
    Record("EmojiSent", emoteName);
}

void Analytics::emoteTrigger(Text emoteName, int playerIndex)
{
    Record("emote", emoteName, {{"playerIndex", playerIndex}});
}

void Analytics::firedProjectile(Text projectileId, int level, int playerIndex)
{
    Record("projectileFired", projectileId, {{"playerIndex", playerIndex}, {"projectileLevel", level}});
}

void Analytics::matchRewards(const Rewards& rewards)
{
    if (rewards)
        RecordEarnings(rewards, {}, {{"type", "matchRewards"}});
}
