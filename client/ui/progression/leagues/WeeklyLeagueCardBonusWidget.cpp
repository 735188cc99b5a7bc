#include "client/ui/progression/leagues/WeeklyLeagueCardBonusWidget.h"

#include "client/rules/economy/CrateFunctions.h"
#include "client/session/GameStateApi.h"
#include "engine/base/Rounding.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/Text.h"

REGISTER_CLASS(WeeklyLeagueCardBonusWidget);

int WeeklyLeagueCardBonusWidget::Percentage(double bonus)
{
    // 0.29 * 100 is a hair below 29.
    return RoundTowardZero(bonus * 100 + 0.001);
}

void WeeklyLeagueCardBonusWidget::Populate(std::string packId)
{
    m_displayPackId = std::move(packId);
    const GameServer::CrateFunctions crates = gamestate()->Crates();
    const double bonus = crates.GetLeagueCardBonus(gamestate()->WeeklyLeagueIndex());
    m_percentage->SetText(Format("+{0}%", Percentage(bonus)));
    Owner()->SetActive(bonus > 0 && (m_displayPackId.empty() || crates.GetTotalCardCount(m_displayPackId, false) > 0));
}
