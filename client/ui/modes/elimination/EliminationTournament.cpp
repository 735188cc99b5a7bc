#include "client/ui/modes/elimination/EliminationTournament.h"

#include "client/audio/AudioManagerBehaviour.h"
#include "client/common/Localization.h"
#include "client/match/engine/PreMatchData.h"
#include "client/pvp/matchmaking/MatchLoadingScreen.h"
#include "client/pvp/matchmaking/Prematch.h"
#include "client/rules/competition/EliminationTournamentFunctions.h"
#include "client/rules/competition/OpponentFunctions.h"
#include "client/rules/competition/OpponentReadFunctions.h"
#include "client/rules/economy/BatFunctions.h"
#include "client/rules/economy/CardFunctions.h"
#include "client/rules/economy/CurrencyFunctions.h"
#include "client/services/Analytics.h"
#include "client/session/GameManager.h"
#include "client/session/GameStateApi.h"
#include "client/session/OpponentStateApi.h"
#include "client/session/QSDKManager.h"
#include "client/session/Tuning.h"
#include "client/ui/hub/ActiveEvent.h"
#include "client/ui/hub/worlds/WorldTuning.h"
#include "client/ui/modes/Tournaments.h"
#include "client/ui/store/CurrencyConversionDynamicOfferPopupScreen.h"
#include "client/ui/store/PremiumCurrencyOfferPopupScreen.h"
#include "engine/base/Lists.h"
#include "engine/core/Random.h"

using namespace GameServer;

namespace {

bool IsRunOver()
{
    return ActiveEvent::Any().modeId != gamestate()->EliminationTournament().GetCurrentSelectedEventId();
}

MatchPlayer MakeOpponent(const EliminationTournamentTuning::MatchInfo& rung)
{
    const EliminationTournamentTuning::BotInfo& bot = rung.botInfo;
    // A fresh one, so that the name is not written over that of the last real opponent.
    gamestate()->CreateBotOpponent(std::nullopt, rung.worldIndex);
    const auto opponent = gamestate()->Opponent();
    opponent->opponentFunctions().UpdatePlayerName(bot.GetName());
    const std::string name = opponent->User().GetName();
    return {.teamId = name,
            .name = name,
            .trophies = opponent->Trophies().GetTrophyCount(),
            .pitcher = bot.pitcherCard,
            .battingOrder = bot.battingCards,
            .pitcherLevel = bot.pitcherLevel,
            .battingOrderLevels = bot.battingCardLevels,
            .fieldersToAdd = gamestate()->Cards().GetFielderCountFromTeamLevel(bot.teamLevel),
            .equippedBat = gamestate()->Bats().GetDefaultBat(true)};
}

} // namespace

std::string EliminationTournament::BannerOf(std::string_view eventKey)
{
    const std::string& visualKey = gamestate()->EliminationTournament().GetVisualKey(eventKey);
    return Localization::Get(Tuning::eliminationTournament()->GetVisual(visualKey).DisplayData.EventBanner);
}

const EliminationTournamentTuning::DifficultyInfo& EliminationTournament::LadderOf(std::string_view eventKey,
                                                                                   std::string_view difficulty)
{
    const std::string& visualKey = gamestate()->EliminationTournament().GetVisualKey(eventKey);
    return Tuning::eliminationTournament()->GetVisualDifficultyInfo(visualKey, difficulty);
}

void EliminationTournament::PlayNextMatch()
{
    if (IsRunOver())
        return Tournaments::ShowTimeUp();
    const EliminationTournamentFunctions run = gamestate()->EliminationTournament();
    const std::string key = run.GetCurrentSelectedEventKey();
    const auto& rung = At(LadderOf(key, run.GetCurrentSelectedDifficulty()).Matches, run.GetWins());

    // Whatever an earlier match left in the record, such as a hunt's first phase, must not reach this one.
    PreMatchData& match = GameManager::PreMatch().Reset();
    match.opsTuningKey = key;
    match.opsEventId = run.GetCurrentSelectedEventId();
    match.opsTuningType = OpsTuningType::EliminationTournament;
    match.matchType = MatchType::EVENT;
    match.worldId = rung.worldIndex;
    match.fieldScene = Tuning::worlds()->GetFieldScenePath(rung.worldIndex);
    match.players = {Prematch::GetMatchPlayer(*gamestate(), false), MakeOpponent(rung)};
    match.players[0].teamId = QSDKManager::GetTeamId();
    match.startingPlayerIndex = static_cast<uint16_t>(Random().Integer(0, 2));
    match.botData = rung.botInfo.botData;
    GameManager::Instance()->LoadCardDeck(0);

    MatchLoadingScreen::Show();
    AudioManagerBehaviour::FadeMusic(5);
}

CurrencyDict EliminationTournament::NextBuyBackCost()
{
    const EliminationTournamentFunctions run = gamestate()->EliminationTournament();
    return run.GetBuyBackCost(run.GetCurrentSelectedEventKey(), run.GetCurrentSelectedDifficulty(),
                              run.GetBuyBackCount());
}

void EliminationTournament::BuyBack(const Callback<>& onBoughtBack)
{
    if (IsRunOver())
        return Tournaments::ShowTimeUp();
    const CurrencyDict cost = NextBuyBackCost();
    if (!gamestate()->Currency().CanAfford(CurrencyType::Premium, cost.ValueOr(CurrencyType::Premium, 0)))
        return PremiumCurrencyOfferPopupScreen::Show(cost);
    if (!gamestate()->Currency().CanAfford(cost))
        return CurrencyConversionDynamicOfferPopupScreen::Show(cost, [onBoughtBack] { BuyBack(onBoughtBack); });

    const EliminationTournamentFunctions run = gamestate()->EliminationTournament();
    const int buyBacks = run.GetBuyBackCount();
    gamestate()->ExecuteCommand(CommandApi::BuyBackEliminationTournament{});
    if (run.GetBuyBackCount() == buyBacks)
        return Tournaments::ShowRefusal();
    Analytics::buyBackEliminationTournament(run.GetCurrentSelectedEventId(), run.GetCurrentSelectedDifficulty(),
                                            run.GetWins(), cost);
    onBoughtBack();
}
