#include "client/ui/hub/worlds/SpecialGameButtons.h"

#include "client/audio/MenuAudioEvents.h"
#include "client/common/BehaviourExtensions.h"
#include "client/common/BuildConfig.h"
#include "client/common/Localization.h"
#include "client/rules/competition/BatTournamentFunctions.h"
#include "client/rules/competition/BossHuntFunctions.h"
#include "client/rules/competition/EliminationTournamentFunctions.h"
#include "client/rules/competition/GameModeFunctions.h"
#include "client/rules/competition/OpScheduler.h"
#include "client/rules/competition/SeasonTournamentFunctions.h"
#include "client/rules/core/ServerTime.h"
#include "client/rules/economy/CardFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/NetworkConnectionManager.h"
#include "client/session/Tuning.h"
#include "client/ui/collection/lineup/BatWidgets.h"
#include "client/ui/framework/DynamicImage.h"
#include "client/ui/framework/GenericPopupScreen.h"
#include "client/ui/framework/texts/TimerText.h"
#include "client/ui/framework/visuals/ItemVisuals.h"
#include "client/ui/framework/widgets/OverrideShader.h"
#include "client/ui/hub/ActiveEvent.h"
#include "client/ui/modes/BatTournamentTuning.h"
#include "client/ui/modes/BossHuntTuning.h"
#include "client/ui/modes/EliminationTournamentTuning.h"
#include "client/ui/modes/EventUnlockedScreen.h"
#include "client/ui/modes/GameModeScreen.h"
#include "client/ui/modes/GameModeTuning.h"
#include "client/ui/modes/SeasonTournamentTuning.h"
#include "client/ui/modes/boss/BossHuntScreen.h"
#include "engine/base/Log.h"
#include "engine/base/Strings.h"
#include "engine/core/RegisterClass.h"

REGISTER_CLASS(SpecialGameEventButtonWidget);
REGISTER_CLASS(SpecialGameEventComingSoonButtonWidget);
REGISTER_CLASS(SpecialGameModeButtonWidget);

using namespace GameServer;

void ScheduledTile::MarkFields(Marks<ScheduledTile>& marks)
{
    marks[&ScheduledTile::m_modeLockedText].EmptyByDefault();
    marks[&ScheduledTile::m_lockInfoButton].EmptyByDefault();
    marks[&ScheduledTile::m_goButton].EmptyByDefault();
}

void ScheduledTile::OnRefresh()
{
    m_updateRoutine.Stop();
    m_updateRoutine = StartRoutine(KeepUpdating());
}

Routine ScheduledTile::KeepUpdating()
{
    while (true) {
        UpdateWidget();
        co_await Seconds{1};
    }
}

void ScheduledTile::ShowTime(TimeSpan time, std::string_view formatTerm) const
{
    m_timerText->SetTime(std::max(time, TimeSpan()), {.formatStringForFinalResult = Localization::Get(formatTerm)});
}

void ScheduledTile::ShowComingSoon() const
{
    ShowTime({}, "EVENT_COMING_SOON_TEXT");
}

void ScheduledTile::ShowLock(bool isLocked, bool isGrey, const std::string& term, const std::string& text) const
{
    m_overrideShader->ApplyOverride(isGrey);
    m_modeLocked->SetActive(isLocked);
    if (m_goButton)
        m_goButton->SetActive(!isGrey);
    if (m_modeLockedText)
        m_modeLockedText->SetText(text);
    const std::string pattern = Translations::Text(term);
    if (m_lockInfoButton)
        m_lockInfoButton->SetActive(ContainsText(pattern, "[xp]") || ContainsText(pattern, "[level]"));
}

void ScheduledTile::ShowRewards(const std::vector<std::string>& terms) const
{
    for (size_t index = 0; index < m_rewardImages.size(); ++index) {
        m_rewardImages[index]->Owner()->SetActive(index < terms.size());
        if (index < terms.size())
            m_rewardImages[index]->SetSpriteName(Translations::Text(terms[index]));
    }
}

void ScheduledTile::PlayLockedSound()
{
    Tuning::menuAudio()->buttonLocked.Play();
}

void ScheduledTile::ExplainLock(std::string_view term, int matchesToPlay)
{
    GenericPopupScreen::Show("MODE_LOCKED_TITLE_TEXT",
                             EventEntry::WithCount(Localization::Get(term), "[gp]", matchesToPlay), true, false);
    GenericPopupScreen::SetOnConfirmButtonBackground(GenericPopupScreen::ButtonBackgroundColor::Yellow);
    GenericPopupScreen::SetOnConfirmButtonText("CANT_WAIT_TEXT");
}

void SpecialGameEventButtonWidget::MarkFields(Marks<SpecialGameEventButtonWidget>& marks)
{
    marks[&SpecialGameEventButtonWidget::m_fluffText].EmptyByDefault();
    marks[&SpecialGameEventButtonWidget::m_clanEventLogo].EmptyByDefault();
    marks[&SpecialGameEventButtonWidget::m_debugButton].EmptyByDefault();
}

void SpecialGameEventButtonWidget::UpdateWidget()
{
    if (m_debugButton)
        m_debugButton->SetActive(BuildConfig::IsDevBuild());
    m_event = ActiveEvent::Any();
    // A bat tournament is worth a tile only as something to unlock.
    const bool isTeaser = m_event.modeType == OpsTuningType::BatTournament && EventEntry::LockOf(m_event).isLocked;
    m_noEventActive = !EventEntry::IsPlayable(m_event) && !isTeaser;
    if (m_noEventActive)
        ShowUpcomingEvent();
    else
        ShowActiveEvent();
    ShowLock(m_lock.isLocked, m_noEventActive || m_lock.isLocked, m_lock.textId, m_lock.Text());
    // A frame later, because the first update comes while the screen below still opens.
    if (!m_noEventActive && !m_lock.isLocked && !m_skipEventUnlockPopup)
        BehaviourExtensions::Yield(this,
                                   [] { EventUnlockedScreen::AttemptShowEventUnlockedScreen(gamestate(), false); });
}

void SpecialGameEventButtonWidget::ShowActiveEvent()
{
    m_waitingForNextEvent = false;
    m_lock = EventEntry::LockOf(m_event);
    UpdateVisualData();
    if (m_event.modeType == OpsTuningType::SeasonTournament)
        ShowSeasonTime();
    else
        ShowTime(OpScheduler::GetEventTimeLeft(m_event), "EVENT_ENDS_IN_TEXT");
}

void SpecialGameEventButtonWidget::ShowSeasonTime() const
{
    // By RoundFormat.
    static constexpr std::array kTerms{"QUALIFIER_ROUND_ENDS_IN_TEXT", "SEASON_ENDS_IN_TEXT", "PLAYOFFS_END_IN_TEXT"};
    const DateTime now = ServerTime::UtcNow();
    const SeasonTournamentFunctions season = gamestate()->SeasonTournament();
    std::optional<SeasonTournamentFunctions::Preview> preview;
    if (!season.IsUserEntered(m_event.modeId))
        preview.emplace(season, now, m_event.modeKey, "Rookie");
    ShowTime(season.GetEndTimeForActiveRound(now, m_event) - now,
             kTerms.at(static_cast<size_t>(season.GetActiveRoundType(now))));
}

void SpecialGameEventButtonWidget::ShowUpcomingEvent()
{
    m_event = EventEntry::Upcoming();
    m_lock = EventEntry::LockOf(m_event.modeType);
    const TimeSpan wait = OpScheduler::GetEventTimeLeftToStart(m_event);
    m_waitingForNextEvent = wait > TimeSpan();
    UpdateVisualData();
    if (m_waitingForNextEvent)
        ShowTime(wait, "EVENT_STARTS_IN_TEXT");
    else
        ShowComingSoon();
}

void SpecialGameEventButtonWidget::UpdateVisualData() const
{
    const std::string& key = m_event.modeKey;
    const std::string generic = Localization::Get("OP_TEXT_GENERIC");
    const bool isClubEvent = m_event.modeType == OpsTuningType::ClanBossHunt;
    if (m_clanEventLogo)
        m_clanEventLogo->SetActive(isClubEvent);
    switch (m_event.modeType) {
    case OpsTuningType::EliminationTournament: {
        const std::string visualKey = gamestate()->EliminationTournament().GetVisualKey(key);
        const auto& display = Tuning::eliminationTournament()->GetVisual(visualKey).DisplayData;
        return ShowVisual(display.EventBanner, generic, display.RewardDisplayImagesLoc, {});
    }
    case OpsTuningType::BatTournament: {
        const BatTournamentFunctions tournament = gamestate()->BatTournament();
        return ShowVisual(Tuning::batTournament()->GetVisual(tournament.GetVisualKey(key)).eventBanner,
                          Localization::Get("BAT_TOURNAMENT_TEXT"), {}, tournament.GetParticipatingBats(key).value());
    }
    case OpsTuningType::SeasonTournament: {
        const auto visual = Tuning::GetSeasonTournamentVisualTuning(gamestate()->SeasonTournament().GetVisualKey(key));
        return ShowVisual(visual->eventBanner, visual->eventFluffLocId.empty() ? generic : visual->EventFluffLoc(),
                          visual->RewardDisplayImagesLoc, {});
    }
    case OpsTuningType::BossHunt:
    case OpsTuningType::ClanBossHunt: {
        const BossHuntFunctions hunt = gamestate()->BossHunt();
        const auto visual = Tuning::GetBossHuntVisualTuning(hunt.GetVisualKey(key, isClubEvent));
        std::vector<std::string> prize = visual->FrontEndDisplayData.RewardDisplayImagesLoc;
        prize.resize(std::min<size_t>(prize.size(), 1));
        return ShowVisual(visual->eventBanner, visual->EventFluffLoc(), prize, {hunt.GetFeaturedBat(key)});
    }
    default:
        return ShowVisual({}, generic, {}, {});
    }
}

void SpecialGameEventButtonWidget::ShowVisual(const std::string& bannerTerm, const std::string& fluff,
                                              const std::vector<std::string>& rewards,
                                              const std::vector<std::string>& bats) const
{
    m_gameModeIcon->Owner()->SetActive(!bannerTerm.empty());
    m_gameModeIcon->SetSpriteName(Translations::Text(bannerTerm));
    if (m_fluffText)
        m_fluffText->SetText(fluff);
    ShowRewards(rewards);
    for (size_t index = 0; index < m_batImages.size(); ++index) {
        const bool hasBat = index < bats.size() && !bats[index].empty();
        m_batImages[index]->Owner()->SetActive(hasBat);
        if (!hasBat)
            continue;
        const auto& bat = BatDisplay::VisualOf(bats[index]);
        m_batImages[index]->SetSpriteName(bat.iconName());
        m_batNames.at(index)->SetText(Translations::Text(bat.titleLoc));
    }
}

void SpecialGameEventButtonWidget::_OnClick()
{
    if (m_noEventActive || m_lock.isLocked)
        return Refuse();
    EventEntry::PlayEnterSound(m_event);
    EventEntry::Open(m_event);
}

void SpecialGameEventButtonWidget::Refuse() const
{
    PlayLockedSound();
    if (m_waitingForNextEvent)
        return EventCountdownPopupScreen::Show("WAITING_FOR_EVENT_TITLE_TEXT");
    // Once the games are played, their count explains nothing.
    if (m_lock.isLocked)
        ExplainLock(m_lock.count > 0 && m_event.modeType != OpsTuningType::ClanBossHunt ? "MODE_LOCKED_DESC_TEXT"
                                                                                        : m_lock.textId,
                    m_lock.count);
}

void SpecialGameEventButtonWidget::DEBUG_LoadBossHunt()
{
    if (!BuildConfig::IsDevBuild())
        return;
    BossHuntScreenBase::DEBUG_LoadBossHunt();
}

void SpecialGameEventComingSoonButtonWidget::UpdateWidget()
{
    const bool isAnotherRunning = EventEntry::IsPlayable(ActiveEvent::Any());
    if (isAnotherRunning) {
        ShowUpcomingEvent();
        ShowLock(m_lock.isLocked, true, m_lock.textId, m_lock.Text());
    }
    m_activeButtonDisplay->SetActive(isAnotherRunning && m_waitingForNextEvent);
}

void SpecialGameModeButtonWidget::UpdateWidget()
{
    const GameModeFunctions modes = gamestate()->GameModes();
    const auto [currentKey, time] = modes.GetCurrentGameModeTimeLeft();
    const bool isRunning = !currentKey.empty();
    const std::string key = isRunning ? currentKey : modes.GetNextGameInSchedule();
    if (!key.empty()) {
        m_gameModeIcon->SetSpriteName(Tuning::gameModes()->GetLargePictureName(key));
        UpdateRewardCards(key);
    }
    if (!isRunning && time < TimeSpan())
        ShowComingSoon();
    else
        ShowTime(time, isRunning ? "EVENT_ENDS_IN_TEXT" : "EVENT_STARTS_IN_TEXT");
    const bool isLocked = !modes.IsModeUnlocked();
    ShowLock(isLocked, isLocked || !isRunning, modes.GetGameModeUnlockTextId(), LockText());
}

void SpecialGameModeButtonWidget::UpdateRewardCards(const std::string& key) const
{
    const GameModeFunctions modes = gamestate()->GameModes();
    std::vector<std::string> pictures;
    for (int index = 0; index < modes.GetTresholdCount(key); ++index) {
        const std::string crate = modes.GetCrateRewardId(key, index);
        if (const auto* visual = Tuning::crateVisual()->OfCrate(crate))
            pictures.push_back(visual->spriteSmallLoc);
        else
            Log::Error(Format("SpecialGameModeButtonWidget.UpdateRewardCards: null reward visual {0}.", crate));
    }
    ShowRewards(pictures);
}

std::string SpecialGameModeButtonWidget::LockText()
{
    const GameModeFunctions modes = gamestate()->GameModes();
    const int level = modes.GetRequiredTeamLevelUnlockMode();
    std::string text = Replace(Localization::Get(modes.GetGameModeUnlockTextId()), "[level]", std::to_string(level));
    if (text.find("[xp]") != text.npos)
        text = Replace(text, "[xp]", std::to_string(gamestate()->Cards().GetTeamXPRequirementForLevel(level)));
    return EventEntry::WithCount(text, "[gp]", modes.GetRequiredMatchesToUnlockMode());
}

void SpecialGameModeButtonWidget::OnEventPlayButton()
{
    const GameModeFunctions modes = gamestate()->GameModes();
    const bool isOnline = NetworkConnectionManager::Instance()->IsOnline(true);
    if (isOnline && modes.IsModeUnlocked() && modes.IsModeActive()) {
        Tuning::menuAudio()->buttonEntermatchGeneric.Play();
        return GameModeScreen::Show(GameModeScreen::GameModeScreenTab::None);
    }
    PlayLockedSound();
    if (isOnline && !modes.IsModeUnlocked())
        ExplainLock("MODE_LOCKED_DESC_TEXT", modes.GetRequiredMatchesToUnlockMode());
}
