#include "client/ui/crates/results/MatchResultsScreen.h"

#include "client/audio/AudioManagerBehaviour.h"
#include "client/common/Localization.h"
#include "client/common/events/AppEvents.h"
#include "client/match/engine/PostMatchData.h"
#include "client/match/engine/PreMatchData.h"
#include "client/match/presentation/tutorial/Tutorial.h"
#include "client/rules/competition/BatTournamentFunctions.h"
#include "client/rules/competition/GameFunctions.h"
#include "client/rules/competition/GameModeFunctions.h"
#include "client/rules/competition/OpScheduleFunctions.h"
#include "client/rules/competition/OpponentFunctions.h"
#include "client/rules/competition/SeasonTournamentFunctions.h"
#include "client/rules/core/ServerTime.h"
#include "client/rules/core/commands/DebugCommands.h"
#include "client/rules/economy/TrophyFunctions.h"
#include "client/services/Analytics.h"
#include "client/session/GameManager.h"
#include "client/session/GameStateApi.h"
#include "client/session/OpponentStateApi.h"
#include "client/session/Tuning.h"
#include "client/startup/BootManager.h"
#include "client/ui/collection/TeamLevelScreen.h"
#include "client/ui/crates/results/MatchPotWidget.h"
#include "client/ui/crates/results/ScoreBox.h"
#include "client/ui/framework/DynamicImageSlamPresentation.h"
#include "client/ui/framework/MenuManager.h"
#include "client/ui/framework/currency/EnergyHeader.h"
#include "client/ui/hub/HubScreen.h"
#include "client/ui/hub/worlds/WorldTuning.h"
#include "client/ui/hub/worlds/WorldUnlockProgressionScreen.h"
#include "client/ui/hub/worlds/WorldUnlockedScreen.h"
#include "client/ui/modes/race/BigSwingRaceWidget.h"
#include "client/ui/modes/season/SeasonTournamentScreen.h"
#include "client/ui/store/BankButton.h"
#include "engine/assets/SceneLoader.h"
#include "engine/base/Rounding.h"
#include "engine/core/Clock.h"
#include "engine/core/RectTransform.h"
#include "engine/core/RegisterClass.h"
#include "engine/core/Scene.h"
#include "engine/render/Particles.h"
#include "engine/text/Text.h"

REGISTER_CLASS(MatchResultsScreen);

using namespace GameServer;

namespace {

const char* HeaderTerm(const PostMatchData& match)
{
    if (match.forfeited())
        return "PVP_FORFEIT_MESSAGE";
    return match.victory() ? "MATCH_WIN_HEADER" : match.tie() ? "MATCH_TIE_HEADER" : "MATCH_LOSE_HEADER";
}

bool HasAllTrophiesOf(int world, const IMatchFunctions& side, const MatchResults& results)
{
    const auto [won, most] = side.GetTrophyWorldProgress(world);
    return won == most && results.rewards.currency.ValueOr(CurrencyType::Trophy, 0) == 0;
}

void SetPlayingStatus(bool isPlaying)
{
    EventManager::Raise(GameEvents::GameStatusChangedEvent(GameStatus::PLAYING_MATCH, isPlaying));
}

} // namespace

void MatchResultsScreen::Show()
{
    const Ref<MatchResultsScreen> screen = Open();
    screen->m_postMatchData = GameManager::Instance()->postMatchData;
    screen->m_preMatchData = GameManager::Instance()->preMatchData;
    screen->SetupScreen();
    Clock::SetTimeScale(1);
}

std::string MatchResultsScreen::GetStringForResult(const PostMatchData& match, bool isUser)
{
    return Localization::Get(match.tie() ? "TIE_TEXT" : match.victory() == isUser ? "WIN_TEXT" : "LOSS_TEXT");
}

std::array<MatchStats, 2> MatchResultsScreen::StatsForTheRules(const PostMatchData& match)
{
    std::array<MatchStats, 2> stats = match.playersMatchStats;
    if (match.forfeited() || match.opponentForfeited()) {
        stats[0].score = match.forfeited() ? 0 : 1;
        stats[1].score = match.forfeited() ? 1 : 0;
    }
    return stats;
}

void MatchResultsScreen::SetupFakeMatch(MatchResult result, int worldIndex, const OpEventInfo& event,
                                        const std::string& fieldScene, const std::string& playerBat,
                                        const std::string& opponentBat)
{
    const auto player = gamestate();
    PreMatchData& before = GameManager::PreMatch().Reset();
    before.worldId = worldIndex;
    before.fieldScene = fieldScene.empty() ? Tuning::worlds()->GetFieldScenePath(worldIndex) : fieldScene;
    before.players[0].equippedBat = playerBat;
    before.players[1].equippedBat = opponentBat;
    before.opsTuningKey = event.modeKey;
    before.opsEventId = event.modeId;
    before.opsTuningType = event.modeType;
    if (event.modeType == OpsTuningType::SeasonTournament)
        before.opsEventEndTime = player->SeasonTournament().GetEndTimeForActiveRound(ServerTime::UtcNow(), event);

    PostMatchData& after = GameManager::Instance()->postMatchData->Reset();
    after.playersMatchStats[0].score = result == MatchResult::Win ? 4 : 3;
    after.playersMatchStats[1].score = result == MatchResult::Win ? 3 : 4;

    player->CreateBotOpponent(std::nullopt, worldIndex);
    player->ExecuteCommand(CommandApi::Debug_GiveMatchCurrency{.divisionIndex = worldIndex, .isUser = true});
    player->Opponent()->opponentFunctions().Debug_GiveMatchCurrency(worldIndex);
    player->StartMatch("debug", "debug", OpsTuningType::Invalid, worldIndex, playerBat, opponentBat, event.modeKey,
                       false);
}

void MatchResultsScreen::OnFirstOpen()
{
    GameMenu::OnFirstOpen();
    m_scorePanel->Init();
    m_practiceButtonStartPos = m_practiceButton->AnchoredPosition();
}

// A screen that covers this one ends the presentation for good. Whoever comes back must still be able to leave.
void MatchResultsScreen::OnClose()
{
    GameMenu::OnClose();
    m_presentationComplete = true;
    m_bonusRewardButtons->Owner()->SetActive(false);
    m_tapToContinueText->Owner()->SetActive(true);
}

void MatchResultsScreen::OnDisable()
{
    BankButton::Hide(true);
}

void MatchResultsScreen::SetupScreen()
{
    StopAllRoutines();
    m_presentationComplete = m_adOfferUp = m_selectedAdOffer = false;
    m_videoCoins = 0;
    EndMatch();

    ShowHeader();
    ShowScores();
    ShowTrophies();
    ShowBat(*m_scorePanel->GetUserScoreBox(), m_preMatchData->players[0].equippedBat);
    ShowBat(*m_scorePanel->GetOpponentScoreBox(), m_preMatchData->players[1].equippedBat);
    m_matchPotInfoContainer->Owner()->SetActive(true);
    m_practiceButton->Owner()->SetActive(false);
    StartRoutine(PresentRewards());
}

void MatchResultsScreen::EndMatch()
{
    const auto player = gamestate();
    const TrophyFunctions trophies = player->Trophies();
    const bool isFirstMatch = Tutorial::IsActive() && Tutorial::IsInOtisMatch();
    if (isFirstMatch)
        Analytics::ftueComplete();
    const int oldWorld = isFirstMatch ? 0 : trophies.GetCurrentWorldIndex();
    const bool hadGameModes = player->GameModes().IsModeUnlocked();
    m_shouldTrackTrophies = player->Match().ShouldShowTrophies();
    m_oldTrophyCount = trophies.GetTrophyCount();
    m_preTeam = XPBar::Values::Of(player);
    m_xPProgressButton->UpdateXPDisplay();
    m_xPProgressButton->UnsubscribeToBalanceChange();

    const auto [playerStats, opponentStats] = StatsForTheRules(*m_postMatchData);
    // A field that was loaded by itself has a match that the rules never started.
    const auto ended = player->Match().HasMatchInProgress()
                           ? player->EndMatch(playerStats, opponentStats, {}, m_postMatchData.get())
                           : std::nullopt;
    m_postMatchData->results = ended ? std::optional(ended->player) : std::nullopt;
    m_results = m_postMatchData->results.value_or(MatchResults());
    m_opponentResults = ended && ended->opponent ? *ended->opponent : MatchResults();

    m_newTrophyCount = trophies.GetTrophyCount();
    m_modeUnlocked = !hadGameModes && player->GameModes().IsModeUnlocked();
    const int world = trophies.GetCurrentWorldIndex();
    m_worldUnlocked = m_shouldTrackTrophies && world != oldWorld ? world : -1;
    if (m_worldUnlocked < 0)
        return;
    Analytics::worldUnlocked(world, static_cast<int>(Tuning::worlds()->Worlds.size()), 1);
    WorldUnlockedScreen::Promise(world);
}

void MatchResultsScreen::ShowHeader()
{
    const bool victory = m_postMatchData->victory();
    const auto* world = Tuning::worlds()->GetWorldDataFromFieldName(m_preMatchData->fieldScene);
    m_stadiumText->SetText(world ? world->Name() : "");
    (victory ? m_winText : m_lossText)->SetText(Localization::Get(HeaderTerm(*m_postMatchData)));
    m_winImage->SetActive(victory);
    m_winEffects->Owner()->SetActive(victory);
    m_lossImage->SetActive(!victory);
    m_lossBackgroundContainer->SetActive(!victory);
    const bool tie = m_postMatchData->tie();
    m_lossRibbon->SetColor(tie ? m_tieColor : m_defeatColor);
    m_defeatBear->SetActive(!tie);
    m_tieBear->SetActive(tie);
    m_opponentLeftText->SetActive(m_postMatchData->opponentForfeited());
    m_stadiumText->Owner()->SetActive(!m_postMatchData->opponentForfeited());
    m_showPracticeButton = ShouldRecommendPractice();
}

bool MatchResultsScreen::ShouldRecommendPractice() const
{
    const PostMatchData& match = *m_postMatchData;
    if (match.forfeited() || match.victory() || match.tie() || !m_shouldTrackTrophies)
        return false;
    const GameFunctions game = gamestate()->Game();
    const auto& limits = game.LossStreakPracticeRecommendation();
    const int gap = match.playersMatchStats[1].score - match.playersMatchStats[0].score;
    return gap >= limits.LossGap && m_newTrophyCount < limits.TrophyCount;
}

void MatchResultsScreen::ShowScores()
{
    const PostMatchData& match = *m_postMatchData;
    const auto opponent = gamestate()->Opponent();
    m_scorePanel->userWinLossTag->Owner()->SetActive(!match.forfeited());
    m_scorePanel->userWinLossTag->SetColor(match.victory() ? m_winTagColor : m_otherTagColor);
    m_scorePanel->opponentWinLossTag->Owner()->SetActive(!match.opponentForfeited());
    m_scorePanel->opponentWinLossTag->SetColor(match.victory() || match.tie() ? m_otherTagColor : m_winTagColor);

    m_scorePanel->GetUserScoreBox()->SetScore({.score = match.playersMatchStats[0].score,
                                               .matchResultText = GetStringForResult(match, true),
                                               .trophyCount = m_newTrophyCount,
                                               .medals = m_results.medals,
                                               .xp = m_results.xpGained,
                                               .name = Localization::Get("HUD_YOU"),
                                               .isPlayer = true},
                                              m_results.rewards, gamestate());
    m_scorePanel->GetOpponentScoreBox()->SetScore({.score = match.playersMatchStats[1].score,
                                                   .matchResultText = GetStringForResult(match, false),
                                                   .trophyCount = opponent->Trophies().GetTrophyCount(),
                                                   .medals = m_opponentResults.medals,
                                                   .xp = m_results.opXpGained,
                                                   .name = opponent->User().GetName()},
                                                  m_opponentResults.rewards, gamestate());
}

void MatchResultsScreen::ShowTrophies()
{
    const auto show = [&](ScoreBox& box, const IMatchFunctions& side, const MatchResults& results) {
        box.ShowMaxTrophyText(false);
        box.ShowTrophies(m_shouldTrackTrophies);
        if (m_shouldTrackTrophies && HasAllTrophiesOf(m_preMatchData->worldId, side, results))
            box.ShowMaxTrophyText(true);
    };
    m_separatorBar->SetActive(m_shouldTrackTrophies);
    show(*m_scorePanel->GetUserScoreBox(), gamestate()->Match(), m_results);
    show(*m_scorePanel->GetOpponentScoreBox(), gamestate()->Opponent()->Match(), m_opponentResults);
}

void MatchResultsScreen::ShowBat(ScoreBox& box, const std::string& batId) const
{
    box.SetBatBonusText("");
    box.ShowBat(!batId.empty());
    if (batId.empty())
        return;
    box.SetBat(batId);

    const std::string& key = m_preMatchData->opsTuningKey;
    if (key.empty() || gamestate()->OpSchedule().GetTuningType(key) != OpsTuningType::BatTournament)
        return;
    const BatTournamentFunctions tournament = gamestate()->BatTournament();
    const auto percent = [](float bonus) { return RoundHalfToEven<int>(bonus * 100); };
    if (const float least = tournament.GetBatBonusCoinsMin(key, batId); least > 0)
        box.SetBatBonusText(Format(Localization::Get("BAT_BONUS_RANGE_TEXT"), percent(least),
                                   percent(tournament.GetBatBonusCoinsMax(key, batId))));
}

void MatchResultsScreen::OnBonusRewardAccepted()
{
    m_adOfferUp = false;
    m_selectedAdOffer = true;
}

void MatchResultsScreen::OnFinishPresentation()
{
    if (m_presentationComplete)
        TransitionToNextScreen();
}

void MatchResultsScreen::TransitionToNextScreen()
{
    // A new level comes before the way to the next world.
    HubScreen::QueueShowAction(&TeamLevelScreen::AttemptShowLevelUp, true);

    const PreMatchData& match = *m_preMatchData;
    if (match.opsTuningType != OpsTuningType::SeasonTournament) {
        HubScreen::QueueShowAction(std::bind_front(&WorldUnlockProgressionScreen::Show, m_worldUnlocked, m_modeUnlocked,
                                                   m_oldTrophyCount, m_newTrophyCount),
                                   true);
    } else if (match.opsEventEndTime > ServerTime::UtcNow()) {
        return SeasonTournamentScreen::Show(match.opsTuningKey, match.opsEventId, match.opsTuningType);
    }
    HubScreen::Show();
}

void MatchResultsScreen::OnPracticePressed()
{
    SetPlayingStatus(true);
    PreMatchData& match = GameManager::PreMatch();
    match.FaceTrainer(MatchType::PRACTICE);

    SceneLoader::Load(match.fieldScene);
    AudioManagerBehaviour::FadeMusic(1);
    MenuManager::Hide();
}

Routine MatchResultsScreen::UnloadGameplayScene()
{
    if (const std::string master = BootManager::Instance()->masterSceneName; Scenes::Active()->Name() != master) {
        const SceneChange load = SceneLoader::LoadAsync(master);
        co_await load;
    }
    SetPlayingStatus(false);
}
