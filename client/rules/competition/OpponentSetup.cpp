#include "client/rules/competition/OpponentSetup.h"

#include "client/rules/competition/MatchFunctions.h"
#include "client/rules/core/GameStateApi.h"
#include "client/rules/core/InvalidCommandException.h"
#include "client/rules/core/state/CosmeticsStateData.h"
#include "client/rules/core/state/EmotesStateData.h"
#include "client/rules/core/state/EquipmentStateData.h"
#include "client/rules/core/state/MatchmakeResultData.h"
#include "client/rules/core/state/OpponentStateData.h"
#include "client/rules/core/state/SeasonPassStateData.h"
#include "client/rules/core/state/SocialStateData.h"
#include "client/rules/core/state/TrophyStateData.h"
#include "client/rules/core/state/UserData.h"
#include "engine/base/Lists.h"
#include "engine/data/JsonMapping.h"

namespace GameServer::OpponentSetup {

namespace {

constexpr int64_t kEndlessFunds = 1073741823;

const MatchmakeTeamInfo& InfoOf(const MatchmakeTeamData& team)
{
    if (!team.playerInfo)
        throw InvalidCommandException("Nothing is known of the team '" + team.id + "'.");
    return *team.playerInfo;
}

template<class Item>
std::vector<Item> ListOf(const Json& array)
{
    return ReadJson<std::vector<Item>>(array, Dialect::Plain);
}

} // namespace

void TakeIdentity(OpponentStateData& opponent, const MatchmakeTeamData& team)
{
    const MatchmakeTeamInfo& info = InfoOf(team);
    opponent.Social->SetFacebookId(info.FacebookId);
    opponent.User->Id = info.Name;
    opponent.User->ProfilePicture = info.ProfilePicture;
    opponent.User->ProfilePortrait = info.ProfilePortrait;
    opponent.Cosmetics->ActiveHomeRun = info.ActiveHomeRun;
    opponent.Cosmetics->ActiveBallTrail = info.ActiveBallTrail;
    opponent.Equipment->SetActiveEquipment(ListOf<std::string>(info.ActiveEquipment));
    opponent.Equipment->SetActiveEquipmentLevels(ListOf<int>(info.ActiveEquipmentLevels));
    opponent.SeasonPass->SeasonPassPurchased = info.SeasonPassPurchased;
}

void TakeEmotes(OpponentStateData& opponent, const MatchmakeTeamData& team)
{
    if (auto emotes = ListOf<std::string>(InfoOf(team).ActiveEmotes); !emotes.empty())
        opponent.Emotes->Active = std::move(emotes);
}

void TakeSquad(OpponentStateData& opponent, const MatchmakeTeamData& team)
{
    const MatchmakeTeamInfo& info = InfoOf(team);
    CardsStateData& cards = *opponent.Cards;
    cards.Decks = {ListOf<std::string>(At(info.Decks.Items(), info.ActiveDeck))};
    cards.ActiveDeck = 0;
    cards.Owned = info.OwnedCards;
    cards.CardUpgradeProgress.XP.Level = info.TeamLevel;
    ResetBattingOrder(opponent);

    opponent.Currency->SetBalance(info.GetCurrency().value_or(CurrencyDict()));
    opponent.Trophies->Max = info.MaxTrophyCount;
    opponent.OpponentWeeklyLeagueIndex = info.WeeklyTournamentLevel;
    opponent.MatchResult = info.MatchResult ? info.MatchResult : kNew;
}

void ResetBattingOrder(OpponentStateData& opponent)
{
    opponent.Cards->ActiveBattingOrder.clear();
    opponent.Cards->BattingOrder = {1, 2, 3, 4, 5, 6, 7, 8, 9};
}

void FundEntryFees(OpponentStateData& opponent, const GameStateApi& userApi)
{
    opponent.Currency->balance.ChangeCurrency(userApi.Match().GetEntryFeeCurrencyType(), kEndlessFunds);
}

} // namespace GameServer::OpponentSetup
