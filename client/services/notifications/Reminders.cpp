/*
 * Works out which notifications a player should get while away, and after what delay; scheduling
 * them is left to the caller. A Planner lives for one plan: its Set methods run in turn, read the
 * rules through the game state and hand delays to Add, which drops those that are not in the
 * future. They share m_now, so delays computed from it refer to the same instant. During the
 * tutorial a fixed list takes the place of the plan.
 */
#include "client/services/notifications/Reminders.h"

#include "client/rules/competition/BossHuntFunctions.h"
#include "client/rules/competition/GameModeFunctions.h"
#include "client/rules/competition/OpScheduleFunctions.h"
#include "client/rules/competition/OpScheduler.h"
#include "client/rules/competition/SeasonTournamentFunctions.h"
#include "client/rules/core/ServerTime.h"
#include "client/rules/economy/CardFunctions.h"
#include "client/rules/economy/CrateFunctions.h"
#include "client/rules/economy/DailyRewardsFunctions.h"
#include "client/rules/economy/SeasonPassFunctions.h"
#include "client/rules/economy/StoreFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "client/ui/modes/BossHuntTuning.h"
#include "client/ui/modes/GameModeTuning.h"
#include "client/ui/modes/SeasonTournamentTuning.h"
#include "engine/base/Log.h"
#include "engine/base/Strings.h"
#include "engine/localisation/Translations.h"

using namespace GameServer;

namespace {

using Content = LocalNotification::Content;

// The number on the game's icon.
constexpr int kBadge = 1;
constexpr int kNoBadge = -1;

constexpr TimeSpan kMinute = TimeSpan::FromTicks(TimeSpan::kTicksPerMinute);
constexpr TimeSpan kHour = TimeSpan::FromTicks(TimeSpan::kTicksPerHour);
constexpr TimeSpan kDay = TimeSpan::FromTicks(TimeSpan::kTicksPerDay);

// The texts are looked up at planning time, so a notification keeps the wording it had then.
Content Translated(const std::string& titleTerm, const std::string& textTerm, int badgeNumber)
{
    return {Translations::Text(titleTerm), Translations::Text(textTerm), badgeNumber};
}

// For the two families of terms that are regular.
Content TitleAndText(const std::string& term, int badgeNumber)
{
    // The message uses the bare term: NOTIFICATION_DAILY_GEMS is the text, and
    // NOTIFICATION_DAILY_GEMS_TITLE the title.
    return Translated(term + "_TITLE", term, badgeNumber);
}

Content TitleAndBody(const std::string& stem, int badgeNumber)
{
    // Here the bare stem is not looked up: NOTIFICATION_SEASON_ENDING gives the terms ending in
    // _TITLE and _BODY.
    return Translated(stem + "_TITLE", stem + "_BODY", badgeNumber);
}

// Title and message are formatted separately, each with its own single argument, so both count
// their placeholder from {0}. Content comes by value, which leaves the caller's copy unfilled.
Content Filled(Content content, const std::string& inTitle, const std::string& inMessage)
{
    content.title = Format(content.title, inTitle);
    content.message = Format(content.message, inMessage);
    return content;
}

// Good for one plan only. It keeps a reference to the game state, which must outlive it.
class Planner {
public:
    explicit Planner(const GameServerManager::GameStateApi& gamestate)
        : m_gamestate(gamestate)
    {}

    // Callable only on a temporary or a moved planner, because it moves the list out and leaves
    // the planner spent.
    std::vector<Reminder> Plan() &&
    {
        SetFreeCrateNotification();
        SetPennantRaceNotification();
        SetOpsNotification();
        SetStoreCardOfferNotifications();
        SetStoreSpecialOfferNotifications();
        SetSeasonPassNotification();
        SetDailyRewardsNotification();
        SetCardDonationNotifications();
        // Added under no condition, so the plan has at least this one reminder.
        Add(kDay, TitleAndText("NOTIFICATION_24HOUR_CALLBACK", kNoBadge));
        return std::move(m_reminders);
    }

private:
    // A time that has passed would notify the moment the player leaves.
    void Add(TimeSpan delay, Content content)
    {
        // Callers count on this check: they subtract a lead from the time left and pass the result
        // on untested. A delay of exactly zero is dropped as well.
        if (delay > TimeSpan())
            m_reminders.push_back({delay, std::move(content)});
    }

    // Reminds three hours and fifteen minutes before an end, as far as there is room. With 6 hours
    // left the calls come after 3 hours and after 5 hours 45 minutes; with exactly 5 hours only
    // the second comes, after 4 hours 45 minutes; with an hour or less, none.
    void AddLastCalls(TimeSpan left, const Content& content)
    {
        if (left > kHour * 5)
            Add(left - kHour * 3, content);
        if (left > kHour)
            Add(left - kMinute * 15, content);
    }

    void SetFreeCrateNotification()
    {
        const auto saying = [](const char* term) {
            return Translated("NOTIFICATION_FREE_CRATE_TITLE", term, kNoBadge);
        };
        const CrateFunctions crates = m_gamestate.Crates();
        DateTime previous = ServerTime::epochTime;
        // Walks through the free slots, each wait being asked for from the end of the one before.
        // With two slots open and a first wait of 4 hours, the first reminder comes after 4 hours.
        // The last slot's wait only decides whether its reminder comes at all; the delay is a
        // fixed 12 hours.
        for (int open = crates.GetAvailableCrateSlots("Free"); open > 0; --open) {
            const TimeSpan delay = crates.GetTimeUntilNextCrate("Free", m_now, previous);
            if (delay <= TimeSpan())
                continue;
            if (open > 1)
                Add(delay, saying("NOTIFICATION_FREE_CRATE_ACTIVE"));
            else
                Add(kHour * 12, saying("NOTIFICATION_FREE_CRATE_ALL_ACTIVE"));
            previous = m_now + delay;
        }
        // Independent of the slots above: a crate that can be opened now is recalled an hour after
        // leaving.
        if (crates.CanOpenCrateType("Free"))
            Add(kHour, saying("NOTIFICATION_FREE_CRATE_READY_FOR_OPEN"));
    }

    void SetPennantRaceNotification()
    {
        const GameModeFunctions modes = m_gamestate.GameModes();
        const ActiveGameMode mode = modes.GetActiveGameMode();
        // The tuning is tested here because it is dereferenced below.
        if (mode.GetState() == ActiveGameMode::State::ScheduleOver || !modes.IsModeUnlocked() || !Tuning::gameModes())
            return;

        const bool isActive = mode.GetState() == ActiveGameMode::State::Active;
        // During a race `start` belongs to the following one and `end` to the current one; between
        // races both belong to the next. If a race ends in 6 hours and the interval is 24, the
        // start notice comes after 30 hours and the last calls after 3 hours and 5 hours 45
        // minutes.
        const DateTime start = isActive ? mode.EndTime + modes.GetModeScheduleInterval() : mode.IntervalEndTime;
        const DateTime end = isActive ? mode.EndTime : start + modes.GetModeScheduleDuration();
        const auto variation =
            Tuning::gameModes()->GetGameVariation(isActive ? mode.Key : modes.GetNextGameInSchedule());

        Add(start - m_now, TitleAndText(Format("NOTIFICATION_{0}_STARTED", variation), kBadge));
        // No last calls for a player who has no rewards left to win.
        if (!mode.Id.empty() && modes.HasRewardsLeft(mode.Id))
            AddLastCalls(end - m_now, TitleAndText(Format("NOTIFICATION_{0}_ENDED", variation), kNoBadge));
    }

    void SetOpsNotification()
    {
        const OpScheduler scheduler;
        if (const OpEventInfo next = scheduler.GetNextUpcomingEventMode(OpsTuningType::Invalid); IsOpen(next))
            Add(OpScheduler::GetEventTimeLeftToStart(next), next.modeType == OpsTuningType::SeasonTournament
                                                                ? AboutQualification(next)
                                                                : AboutEvent(next, "STARTED", kBadge));

        // Handled apart from the upcoming event, so one plan can announce a start and also warn of
        // an end.
        const OpEventInfo active = scheduler.GetActiveEventMode(OpsTuningType::Invalid);
        if (!IsOpen(active) || OpScheduler::GetEventTimeLeft(active) <= TimeSpan())
            return;
        // A season tournament is reminded of by the end of its current round, the other types by
        // the end of the event.
        if (active.modeType == OpsTuningType::SeasonTournament)
            SetSeasonTournamentNotifications(active);
        else
            AddLastCalls(OpScheduler::GetEventTimeLeft(active), AboutEvent(active, "ENDED", kNoBadge));
    }

    bool IsOpen(const OpEventInfo& event) const
    {
        // The order matters: the unlock rule is asked only about an event that has a key and a
        // valid type.
        return !event.modeKey.empty() && event.modeType != OpsTuningType::Invalid &&
               m_gamestate.OpSchedule().IsUnlocked(event.modeType).unlocked;
    }

    Content AboutEvent(const OpEventInfo& event, std::string_view change, int badgeNumber) const
    {
        // The term is built from the enumerator's name, so renaming one changes the term looked
        // up. BossHunt with STARTED gives NOTIFICATION_BOSSHUNT_STARTED, with no underscore
        // between the words.
        const Content content =
            TitleAndText(Format("NOTIFICATION_{0}_{1}", ToUpper(EnumName(event.modeType)), change), badgeNumber);
        const bool isClubEvent = event.modeType == OpsTuningType::ClanBossHunt;
        if (event.modeType != OpsTuningType::BossHunt && !isClubEvent)
            return content;
        // Only the two boss hunts get here. Their title is filled with the theme and their message
        // with the boss's name.
        const auto visual =
            Tuning::GetBossHuntVisualTuning(m_gamestate.BossHunt().GetVisualKey(event.modeKey, isClubEvent));
        return visual ? Filled(content, visual->EventThemeLoc(), visual->EventBossNameLoc()) : content;
    }

    // Can be null, so callers have to test the result.
    Ref<SeasonTournamentTuning> VisualOfSeason(const OpEventInfo& event) const
    {
        return Tuning::GetSeasonTournamentVisualTuning(m_gamestate.SeasonTournament().GetVisualKey(event.modeKey));
    }

    Content AboutQualification(const OpEventInfo& event) const
    {
        // The title's term does not follow from the text's by the regular pattern, so both are
        // spelled out.
        const Content content = Translated("NOTIFICATION_SERIES_QUALIFICATION__STARTED_TITLE",
                                           "NOTIFICATION_SERIES_QUALIFICATION_STARTED", kBadge);
        const auto visual = VisualOfSeason(event);
        return visual ? Filled(content, visual->EventThemeLoc(), visual->EventThemeLoc()) : content;
    }

    void SetSeasonTournamentNotifications(const OpEventInfo& event)
    {
        const SeasonTournamentFunctions season = m_gamestate.SeasonTournament();
        // Only a player who has entered the tournament and may play the current round hears of
        // that round's end.
        if (!season.IsUserEntered(event.modeId))
            return;
        const auto round = season.GetActiveRoundType(m_now);
        if (!season.IsEligibleForRound(round))
            return;
        const auto visual = VisualOfSeason(event);
        if (!visual)
            return Log::Error("NotificationManager.SetSeasonTournamentNotifications() - invalid visual data.");

        constexpr const char* kRoundEnded = "NOTIFICATION_SERIES_ROUND_ENDED_TITLE";
        const Content content = round == SeasonTournamentTuningData::RoundFormat::Final
                                    ? TitleAndText("NOTIFICATION_SERIES_EVENT_ENDED", kNoBadge)
                                    : Translated(kRoundEnded, kRoundEnded, kNoBadge);
        Add(season.GetEndTimeForActiveRound(m_now, event) - m_now,
            Filled(content, visual->EventThemeLoc(), visual->EventThemeLoc()));
    }

    void SetStoreCardOfferNotifications()
    {
        const TimeSpan remaining = m_gamestate.Store().GetCardOffersTimeRemaining(m_now);
        // Offers about to change are not worth a call right after leaving: with 10 minutes left
        // the reminder waits an hour, with 20 minutes it comes after those 20. Time that has run
        // out also gives an hour, so Add does not drop this one.
        Add(remaining < kMinute * 15 ? kHour : remaining, TitleAndBody("NOTIFICATION_STORE_NEW_CARDOFFERS", kNoBadge));
    }

    void SetStoreSpecialOfferNotifications()
    {
        const StoreFunctions store = m_gamestate.Store();
        // Each running offer gets its own reminder, a day before it expires. One with 30 hours
        // left is recalled after 6 hours; one with 24 hours or less gives no positive delay and is
        // dropped by Add.
        for (const auto& offers : {store.GetActiveBundleSalesOffers(m_now), store.GetActiveIAPSalesOffers(m_now)})
            for (const std::string& id : offers)
                Add(store.GetSalesOfferTimeRemaining(id, m_now) - kDay,
                    TitleAndBody("NOTIFICATION_STORE_SPECIALOFFER_EXPIRE", kNoBadge));
        if (const auto next = store.GetNextUpcomingSpecialOffer(m_now))
            Add(next->startTime - m_now, TitleAndBody("NOTIFICATION_STORE_SPECIALOFFER_AVAILABLE", kNoBadge));
    }

    void SetSeasonPassNotification()
    {
        const SeasonPassFunctions pass = m_gamestate.SeasonPass();
        if (!pass.IsEnabled(m_now))
            return;
        const Content newSeason = TitleAndBody("NOTIFICATION_SEASON_STARTED", kBadge);
        const TimeSpan remaining = pass.GetTimeRemaining();
        // The season is over, so there is no end to count back from. The new one is announced
        // after three minutes, provided the pass still needs its update.
        if (remaining <= TimeSpan()) {
            if (pass.IsUpdateRequired(m_now))
                Add(kMinute * 3, newSeason);
            return;
        }

        // Leads are counted back from the season's end, and those longer than the time left fall
        // away in Add. With 30 hours left, unclaimed rewards give reminders after 29 hours 55
        // minutes and 27 hours; unfinished progress gives one after 6 hours, while the 72-hour
        // lead is dropped.
        if (pass.GetAvailableRewardsCount() > 0)
            for (const TimeSpan before : {kMinute * 5, kHour * 3})
                Add(remaining - before, TitleAndBody("NOTIFICATION_SEASON_REWARDS", kBadge));
        if (!pass.HasCompletedAllProgress())
            for (const TimeSpan before : {kHour * 24, kHour * 72})
                Add(remaining - before, TitleAndBody("NOTIFICATION_SEASON_ENDING", kBadge));
        Add(remaining, newSeason);
    }

    void SetDailyRewardsNotification()
    {
        const DailyRewardsFunctions rewards = m_gamestate.DailyRewards();
        // A reward due at or after the end of the remaining time will not be given, so it is not
        // announced.
        if (const TimeSpan next = rewards.GetTimeUntilNextReward(); next < rewards.GetTimeRemaining())
            Add(next, TitleAndText("NOTIFICATION_DAILY_GEMS", kBadge));
    }

    void SetCardDonationNotifications()
    {
        // Without a current request there is no expiry, and nothing is added.
        if (const auto expiry = m_gamestate.Cards().GetCurrentCardDonationRequestExpireTime())
            Add(*expiry - m_now,
                Translated("UI_CLUB_REQUESTCARDS_COOLDOWN_TITLE", "UI_CLUB_REQUESTCARDS_NOTIFICATION01", kBadge));
    }

    const GameServerManager::GameStateApi& m_gamestate;
    // Read once, so a plan that takes a while to build does not shift its later delays against the
    // earlier ones.
    const DateTime m_now = ServerTime::UtcNow();
    std::vector<Reminder> m_reminders;
};

} // namespace

std::vector<Reminder> Reminders::For(const GameServerManager::GameStateApi& gamestate)
{
    return Planner(gamestate).Plan();
}

std::vector<Reminder> Reminders::ForTutorial()
{
    // Needs no game state, unlike the full plan.
    return {{kDay, TitleAndText("NOTIFICATION_FINISH_TUTORIAL_CALLBACK", kNoBadge)}};
}
