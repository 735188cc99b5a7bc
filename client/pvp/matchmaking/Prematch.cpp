#include "client/pvp/matchmaking/Prematch.h"

#include "client/match/engine/PreMatchData.h"
#include "client/match/engine/bot/BotData.h"
#include "client/match/presentation/tutorial/Tutorial.h"
#include "client/match/presentation/tutorial/TutorialTuning.h"
#include "client/pvp/session/PvpClient.h"
#include "client/rules/competition/GameFunctions.h"
#include "client/rules/competition/OpScheduler.h"
#include "client/rules/competition/SeasonTournamentFunctions.h"
#include "client/rules/core/ServerTime.h"
#include "client/rules/core/state/MatchmakeResultData.h"
#include "client/rules/core/tuning/MatchTuningData.h"
#include "client/rules/core/tuning/TuningData.h"
#include "client/rules/economy/BatFunctions.h"
#include "client/rules/economy/BatStateDataUtil.h"
#include "client/rules/economy/BoostFunctions.h"
#include "client/rules/economy/CardFunctions.h"
#include "client/rules/economy/CosmeticsFunctions.h"
#include "client/rules/economy/CrateFunctions.h"
#include "client/rules/economy/EquipmentFunctions.h"
#include "client/rules/economy/SeasonPassFunctions.h"
#include "client/rules/economy/TrophyFunctions.h"
#include "client/rules/economy/UserFunctions.h"
#include "client/session/GameManager.h"
#include "client/session/GameStateApi.h"
#include "client/session/OpponentStateApi.h"
#include "client/session/QSDKManager.h"
#include "client/session/Tuning.h"
#include "engine/core/Random.h"

using namespace GameServer;

namespace Prematch {

namespace {

Ref<BotData> GetBotDataWithLossManagement(int worldIndex)
{
    const GameFunctions game = gamestate()->Game();
    const MatchFunctions matches = gamestate()->Match();
    const bool needsHelp = matches.AllMatchesPlayed() <= game.LossStreakMatchesToConsider() &&
                           -matches.GetCurrentWinStreak() >= game.LossStreakLossesRequiredForOverride();
    return Tuning::botDataTuning()->GetBotData(needsHelp ? game.LossStreakBotOverride()
                                                         : gamestate()->Trophies().GetRandomBotData(worldIndex));
}

// When that event has ended meanwhile, the match counts for none, least of all for the one that has followed.
void FillOpsTuning(PreMatchData& record, OpsTuningType kind)
{
    const OpEventInfo event = OpScheduler().GetActiveEventMode(kind);
    if (!event.IsValid())
        return;
    record.opsTuningKey = event.modeKey;
    record.opsEventId = event.modeId;
    record.opsTuningType = event.modeType;
    if (event.modeType == OpsTuningType::SeasonTournament)
        record.opsEventEndTime = gamestate()->SeasonTournament().GetEndTimeForActiveRound(ServerTime::UtcNow(), event);
}

void Fill(const Terms& terms, MatchType kind, Ref<BotData> bot, int startingPlayerIndex, int innings)
{
    PreMatchData& record = GameManager::PreMatch();
    record.matchType = kind;
    record.fieldScene = terms.levelScene;
    record.worldId = terms.worldIndex;
    record.crateSlotsAvailable = gamestate()->Crates().GetAvailableCrateSlots("Free");
    record.botData = bot;
    record.startingPlayerIndex = static_cast<uint16_t>(startingPlayerIndex);
    record.inningsPerMatch = static_cast<uint16_t>(innings);
    record.players = {GetMatchPlayer(*gamestate(), false), GetMatchPlayer(*gamestate()->Opponent(), true)};
    for (const int side : {0, 1})
        GameManager::Instance()->LoadCardDeck(side);
    if (terms.matchType != OpsTuningType::Invalid)
        FillOpsTuning(record, terms.matchType);
}

} // namespace

MatchPlayer GetMatchPlayer(const GameServerManager::I_GameStateApi& side, bool isOpponent)
{
    const auto cards = side.I_Cards();
    const auto user = side.I_User();
    MatchPlayer player;
    player.teamId = player.name = user->GetName();
    player.hasSeasonPass = side.I_SeasonPass()->HasPurchasedSeasonPass();
    player.trophies = side.I_Trophies()->GetTrophyCount();
    player.trophiesPerWorld = side.I_Trophies()->GetTrophyProgressByWorld();

    player.pitcher = cards->GetActiveCardByPosition(CardFieldPosition::Pitcher);
    player.pitcherLevel = cards->GetCardLevel(player.pitcher);
    player.battingOrder = cards->BattingOrder();
    // A fresh bot lists its whole deck, and a pitcher at the plate would get nothing but out doors.
    std::erase(player.battingOrder, player.pitcher);
    for (const std::string& card : player.battingOrder)
        player.battingOrderLevels.push_back(cards->GetCardLevel(card));
    player.fieldersToAdd = cards->GetFielderCountFromTeamLevel();

    player.equippedBat = BatStateDataUtil::GetVisualBat(side.I_Bats()->GetActiveBat(), isOpponent);
    player.activeEquipment = side.I_Equipment()->GetAllEquipment();
    player.activeEquipmentLevels = side.I_Equipment()->GetAllEquipmentLevels();
    player.profilePicture = user->GetProfilePicture().second;
    player.profilePortrait = user->GetProfilePortrait();
    player.activeHomeRun = side.I_Cosmetics()->GetActive(CosmeticType::HomeRunCelebrations);
    player.activeBallTrail = side.I_Cosmetics()->GetActive(CosmeticType::BallTrails);
    return player;
}

std::string GetMatchPlayerJson(const GameServerManager::GameStateApi& state)
{
    MatchPlayer player = GetMatchPlayer(state, false);
    player.teamId = QSDKManager::GetTeamId();
    player.activeBoosts = state.Boosts().GetActiveBoosts();
    Json json = WriteJson(player, Dialect::Plain);
    // Peers expect none here, not an empty list.
    json.Set("emotes", Json());
    return json.ToText();
}

MatchPlayer GetMatchPlayerFromJson(std::string_view text)
{
    MatchPlayer player = ReadJson<MatchPlayer>(Json::Parse(text), Dialect::Plain).Checked(GameServerManager::Tuning());
    player.equippedBat = BatStateDataUtil::GetVisualBat(player.equippedBat, true);
    return player;
}

bool TakeAsOpponent(const std::string& teamId, const Json& profiles)
{
    try {
        for (const auto& team : ReadJson<MatchmakeResultData>(profiles, Dialect::Plain).Matches) {
            if (!team || team->id != teamId)
                continue;
            GameServerManager::ResetOpponent();
            gamestate()->Opponent()->opponentFunctions().AssignMatchmakeTeamData(*team,
                                                                                 gamestate()->GetUserGameState());
            return true;
        }
    } catch (const std::exception& error) {
        Log::Warning(Format("The opponent's profile cannot be used: {0}", error.what()));
    }
    return false;
}

void SetPrematchDataForOnlinePvp(const Terms& terms, const MatchPlayer& remoteMatchPlayer)
{
    if (!GameManager::PreMatch().IsOnlinePvp())
        throw Error("The match is not an online one.");
    const PvPMatchData& link = PvpClient::Instance()->MatchData;
    Fill(terms, MatchType::ONLINE_PVP, GetBotDataWithLossManagement(terms.worldIndex), link.playerIndex(),
         GameServerManager::Tuning()->match->InningsPerMatch);
    GameManager::PreMatch().matchUID = link.matchStreamKey;
    GameManager::PreMatch().players[1] = remoteMatchPlayer;
}

void SetPrematchDataForFTUE(const Terms& terms)
{
    if (!Tutorial::HasTutorialMatchLeft() || GameManager::PreMatch().IsOnlinePvp())
        throw Error("The match is not one of the tutorial.");
    const TutorialMatchParameters& authored = Tuning::tutorial()->GetMatchParameters(Tutorial::GetCurrentMatchId());
    gamestate()->CreateBotOpponent(authored.enemyDeck, terms.worldIndex);
    Fill(terms, MatchType::BOT, authored.botData, authored.startingPlayerIndex, Tuning::tutorial()->inningsPerMatch);
}

void SetPrematchDataForLossManagement(const Terms& terms)
{
    const int innings =
        Tutorial::IsForcedBotMatch() ? Tuning::tutorial()->inningsPerMatch : gamestate()->Match().GetInningsPerMatch();
    Fill(terms, MatchType::BOT, GetBotDataWithLossManagement(terms.worldIndex), Random().Integer(0, 2), innings);
}

} // namespace Prematch
