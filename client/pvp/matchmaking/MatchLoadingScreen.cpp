/*
 * Takes the match in GameManager's record from the menus to the field. Show opens the screen and
 * starts PresentScreen, which runs its steps in a fixed order: it marks the player as playing, has
 * the match started, shows both teams and the pot, and counts down over a held-back load. The
 * record is shared state: StartMatch writes matchCost into it, and the later steps take the fee
 * from there. A refused start ends the routine early through TurnBack, which leads back to the
 * hub.
 */
#include "client/pvp/matchmaking/MatchLoadingScreen.h"

#include "client/audio/MenuAudioEvents.h"
#include "client/common/Localization.h"
#include "client/common/events/AppEvents.h"
#include "client/match/engine/PreMatchData.h"
#include "client/match/presentation/tutorial/Tutorial.h"
#include "client/pvp/matchmaking/MatchLoadingWidgets.h"
#include "client/pvp/session/PvpClient.h"
#include "client/rules/competition/EliminationTournamentFunctions.h"
#include "client/rules/competition/GameFunctions.h"
#include "client/rules/competition/OpScheduleFunctions.h"
#include "client/services/Analytics.h"
#include "client/session/GameManager.h"
#include "client/session/GameStateApi.h"
#include "client/session/OpponentStateApi.h"
#include "client/session/Tuning.h"
#include "client/ui/crates/results/MatchPotWidget.h"
#include "client/ui/framework/DynamicImage.h"
#include "client/ui/framework/GenericPopupScreen.h"
#include "client/ui/framework/MenuManager.h"
#include "client/ui/hub/HubScreen.h"
#include "client/ui/hub/worlds/WorldTuning.h"
#include "engine/assets/SceneLoader.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/Text.h"
#include "engine/tween/Tweens.h"

using GameServer::OpsTuningType;

REGISTER_CLASS(MatchLoadingScreen);

namespace {

constexpr float kSlideSeconds = 0.3f;

// The first step goes out at a count of 1 and the second at 2; any other count reports nothing.
void ReportFirstMatches(FtueStep ofFirst, FtueStep ofSecond)
{
    if (Tutorial::IsInOtisMatch())
        Analytics::ftueStep(ofFirst);
    else if (Tutorial::GetMatchCount() == 2)
        Analytics::ftueStep(ofSecond);
}

void SetPlaying(bool isPlaying)
{
    EventManager::Raise(GameEvents::GameStatusChangedEvent(GameStatus::PLAYING_MATCH, isPlaying));
}

bool StartMatch(const GameServerManager::GameStateApi& state)
{
    PreMatchData& record = GameManager::PreMatch();
    const auto started = state.StartMatch(record.matchUID, EnumName(record.matchType), record.opsTuningType,
                                          record.worldId, record.players[0].equippedBat, record.players[1].equippedBat,
                                          record.opsTuningKey, Tutorial::AreFeesSkipped());
    // The cost is stored only on success, so it must not be read after a refusal.
    if (started)
        record.matchCost = started->cost;
    return started.has_value();
}

void TurnBack()
{
    // Takes back the status that PresentScreen raised before it asked for the match.
    SetPlaying(false);
    if (PvpClient::Instance()->ClientStatus() != ClientStatus::Disconnected)
        PvpClient::Instance()->Disconnect(DisconnectReasons::Force);
    Tuning::menuAudio()->music.countdownLoop.Stop();
    HubScreen::Show();
    GenericPopupScreen::Show("MATCH_START_REFUSED_TITLE", "MATCH_START_REFUSED_MESSAGE", false, false);
}

void ReportEliminationMatch(const GameServer::EliminationTournamentFunctions& tournament)
{
    const std::string key = tournament.GetCurrentSelectedEventKey();
    const std::string difficulty = tournament.GetCurrentSelectedDifficulty();
    Analytics::startEliminationTournamentMatch(key, tournament.GetCurrentSelectedEventId(), difficulty,
                                               tournament.GetWins(), tournament.GetTotalMatchesCount(key, difficulty));
}

} // namespace

void MatchLoadingScreen::Show()
{
    // When Open gives no screen, no routine starts and the record is left as it was.
    if (const Ref<MatchLoadingScreen> screen = Open())
        screen->StartRoutine(screen->PresentScreen());
}

void MatchLoadingScreen::OnOpen()
{
    GameMenu::OnOpen();
    ReportFirstMatches(FtueStep::match_1_loading_start, FtueStep::match_2_loading_start);
}

Routine MatchLoadingScreen::PresentScreen()
{
    SetPlaying(true);
    ShowWorld();
    matchPotWidget->Init();
    // The pot and the countdown panel stay hidden until their own steps; a match without a fee
    // never shows the pot.
    matchPotWidget->Owner()->SetActive(false);
    countdownTimerText->SetText(ToText(gamestate()->Game().VersusScreenCountdown()));
    countdownTimerPanel->Owner()->SetActive(false);
    if (!StartMatch(*gamestate()))
        co_return TurnBack();

    const std::string& eventKey = GameManager::PreMatch().opsTuningKey;
    const bool isElimination =
        !eventKey.empty() && gamestate()->OpSchedule().GetTuningType(eventKey) == OpsTuningType::EliminationTournament;
    if (isElimination)
        ReportEliminationMatch(gamestate()->EliminationTournament());

    // Energy goes first if the cost holds both currencies. A cost that lacks the chosen one gives
    // a fee of 0.
    const bool usesEnergy = GameManager::PreMatch().matchCost.Contains("Energy");
    const std::string currency = usesEnergy ? "Energy" : "Regular";
    const int64_t entryFee = GameManager::PreMatch().matchCost.ValueOr(currency, 0);
    co_await PresentTeams(currency, entryFee);
    // The pot is made of two equal fees, so a fee of 50 fills it with 100. Energy, elimination and
    // free matches skip this step.
    if (!isElimination && !usesEnergy && entryFee > 0)
        co_await FillPot(2 * entryFee);

    countdownTimerPanel->Owner()->SetActive(true);
    // From makes -500 the starting height, so the panel slides from there to its own place.
    co_await Tweens::MoveLocal(countdownTimerPanel, Axes::Y(-500), kSlideSeconds).From().With(Ease::OutBack);
    co_await LoadLevel();
}

void MatchLoadingScreen::ShowWorld()
{
    const PreMatchData& record = GameManager::PreMatch();
    const WorldTuning::SerializableWorld* world = Tuning::worlds()->GetWorldDataFromFieldName(record.fieldScene);
    // Thrown before StartMatch is called, so no match is started on an unknown field.
    if (!world)
        throw LookupError(Format("No world plays on the field \"{0}\"", record.fieldScene));
    const int index = Tuning::worlds()->GetWorldIndexById(world->Id);
    // A negative index means the world has no place in the list, and the record's worldId stands
    // in for it. World 0 gets no label, and neither does a season tournament.
    const int number = index < 0 ? record.worldId : index;
    worldNameText->SetText(world->Name());
    worldIndexText->SetText(Format(Localization::Get("WORLD_INDEX_LABEL"), number));
    worldIndexText->Owner()->SetActive(number != 0 && record.opsTuningType != OpsTuningType::SeasonTournament);
    worldImage->SetSpriteName(world->worldIcon);
    m_background->SetSpriteName(world->worldBackground);
}

Routine MatchLoadingScreen::PresentTeams(std::string currency, int64_t entryFee)
{
    const bool showTrophies = gamestate()->Match().ShouldShowTrophies();
    player1->Show(*gamestate(), currency, entryFee, showTrophies, 1, true);
    player1->SetPlayerAvatar(gamestate());
    player2->Show(*gamestate()->Opponent(), currency, entryFee, showTrophies, -1, false);
    player2->SetOppAvatar(gamestate());
    co_await Seconds{0.5f};
    auto& sounds = audioEvents()->matchLoadingScreen;
    // The second bar slides in only once the first animation is over.
    co_await player1->AnimateIn(1, kSlideSeconds, sounds.userPlayerBoxSlideIn);
    co_await player2->AnimateIn(-1, kSlideSeconds, sounds.opponentPlayerBoxSlideIn);
}

Routine MatchLoadingScreen::FillPot(int64_t coinsWinAmount)
{
    matchPotWidget->Owner()->SetActive(true);
    co_await Tweens::Scale(matchPotWidget->GetTransform(), 0, kSlideSeconds).From().With(Ease::OutBack);
    co_await Seconds{0.5f};
    audioEvents()->matchLoadingScreen.matchPotTally.Play();
    // Both sequences are made before the first wait, so neither side's coins wait for the other's.
    // The final value is set only when both are done.
    const Sequence ours = player1->AnimateCoins(matchPotWidget);
    const Sequence theirs = player2->AnimateCoins(matchPotWidget);
    co_await ours;
    co_await theirs;
    matchPotWidget->SetFinalValue(coinsWinAmount);
    co_await Seconds{1};
}

Routine MatchLoadingScreen::LoadLevel()
{
    SceneChange load = SceneLoader::LoadAsync(GameManager::PreMatch().fieldScene);
    // The field loads during the countdown but must not take over before Release at the end.
    load.HoldBack();
    ReportFirstMatches(FtueStep::match_1_loading_end, FtueStep::match_2_loading_end);

    // A countdown of 3 shows 3, 2 and 1 and takes three seconds. The test stands at the end of the
    // loop, so a countdown of 0 still gets one beep and one second.
    int countdown = gamestate()->Game().VersusScreenCountdown();
    do {
        audioEvents()->matchLoadingScreen.countdownBeep.Play();
        countdownTimerText->SetText(ToText(countdown));
        Tweens::PunchScale(countdownTimerText->GetTransform(), Vector3{0.5f, 0.5f, 0}, 0.2f);
        co_await Seconds{1};
    } while (--countdown > 0);

    audioEvents()->music.countdownLoopStop.Play();
    audioEvents()->music.countdownLoop.Stop();
    // The menus are hidden before the field is let in, as nothing else here takes this screen
    // away.
    MenuManager::Hide();
    load.Release();
}
