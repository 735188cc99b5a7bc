#include "client/common/NotYetBuilt.h"
#include "client/match/engine/bot/Bot.h"

void Bot::OnScoreEmote(ScoreTypes)
{
    NotYetBuilt("Bot.OnScoreEmote");
}

void Bot::OnFielderCatchBallEmote()
{
    NotYetBuilt("Bot.OnFielderCatchBallEmote");
}

void Bot::OnPlayerEmoted(const std::string&)
{
    NotYetBuilt("Bot.OnPlayerEmoted");
}
