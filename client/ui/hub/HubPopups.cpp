#include "client/backend_kit/Plugin.h"
#include "client/match/engine/PostMatchData.h"
#include "client/match/presentation/tutorial/Tutorial.h"
#include "client/rules/competition/BossHuntFunctions.h"
#include "client/rules/competition/MatchFunctions.h"
#include "client/rules/core/ServerTime.h"
#include "client/rules/core/commands/ClubCommands.h"
#include "client/rules/core/commands/EventCommands.h"
#include "client/rules/core/commands/GameModeMatchCommands.h"
#include "client/rules/core/commands/StoreCommands.h"
#include "client/rules/economy/CardFunctions.h"
#include "client/rules/economy/PendingRewardsFunctions.h"
#include "client/rules/economy/SeasonPassFunctions.h"
#include "client/rules/economy/StoreFunctions.h"
#include "client/rules/economy/TrophyFunctions.h"
#include "client/services/Analytics.h"
#include "client/services/links/DeepLinkManager.h"
#include "client/services/links/RatingsPopupScreen.h"
#include "client/session/GameManager.h"
#include "client/session/GameStateApi.h"
#include "client/session/QSDKManager.h"
#include "client/ui/collection/LegendaryUnlockPopupScreen.h"
#include "client/ui/collection/TeamLevelScreen.h"
#include "client/ui/crates/reveal/TokenConvertPopupScreen.h"
#include "client/ui/framework/GenericPopupScreen.h"
#include "client/ui/hub/HubScreen.h"
#include "client/ui/hub/RoutineTaskManager.h"
#include "client/ui/hub/worlds/ModeUnlockedScreen.h"
#include "client/ui/hub/worlds/WorldUnlockedScreen.h"
#include "client/ui/modes/EventUnlockedScreen.h"
#include "client/ui/modes/GameModeEndPopup.h"
#include "client/ui/modes/season/SeasonLeaderboardUpdatePopupScreen.h"
#include "client/ui/progression/leagues/WeeklyLeaderboardPopups.h"
#include "client/ui/progression/logins/DailyLoginPopupDialog.h"
#include "client/ui/progression/pass/SeasonPassPopups.h"
#include "client/ui/social/inbox/MessageRewardScreen.h"
#include "client/ui/store/BankButton.h"
#include "client/ui/store/CurrencyConversionSpecialOfferPopupScreen.h"
#include "client/ui/store/VTCodelessIAPStoreListener.h"
#include "client/ui/store/offers/OfferDisplay.h"
#include "client/ui/store/offers/SpecialOfferPurchasePopupScreen.h"
#include "engine/device/Application.h"

using namespace GameServer;

namespace {

constexpr Color kDisconnectBackground{0.34f, 0.16f, 0.17f, 1};
constexpr float kBankSlideSeconds = 0.5f;

// Each is the title, and with "_REASON" the message, of what is said of an unfinished match.
constexpr auto kMatchLost = "ERROR_MESSAGE_MATCH_DISCONNECT";
constexpr auto kMatchWon = "UNFINISHED_MATCH_WON";
constexpr auto kHuntLeft = "UNFINISHED_HUNT";
constexpr auto kGameLeft = "UNFINISHED_GAME";

template<class Message>
std::vector<Message> Unread(QSDKManager::Messages<Message> (*list)(bool isRead))
{
    return list(false).value_or(std::vector<Message>());
}

void ShowDailyLogin()
{
    if (DailyLoginPopupDialog::GetShouldShow())
        DailyLoginPopupDialog::Show();
}

void ShowSeasonPassStarted()
{
    const SeasonPassFunctions pass = gamestate()->SeasonPass();
    if (gamestate()->Match().AllMatchesPlayed() >= pass.GetMatchesRequiredForSeasonPassScreen() && !pass.GetShown())
        SeasonPassStartedPopupScreen::Show();
}

struct SpecialOffers {
    void ShowFirst() const
    {
        if (orderedOffers.empty())
            return;
        const std::string& id = orderedOffers.front();
        if (std::ranges::count(iapOffers, id) > 0 && VTCodelessIAPStoreListener::HasStoreController())
            SpecialOfferPurchasePopupScreen::Show(id, -1, true, {});
        else if (std::ranges::count(bundleOffers, id) > 0)
            CurrencyConversionSpecialOfferPopupScreen::Show(id, true);
    }

    std::vector<std::string> iapOffers, bundleOffers, orderedOffers;
};

void ShowNewSalesOffer(const CommandApi::Store::RefreshSalesOffers::Result& offers)
{
    if (!offers.newIAPOffers.empty() && VTCodelessIAPStoreListener::HasStoreController()) {
        SpecialOfferPurchasePopupScreen::Show(offers.newIAPOffers.front(), -1, true, {});
        OfferDisplay::ReportTrigger(offers.newIAPOffers.front());
    } else if (!offers.newBundleOffers.empty()) {
        CurrencyConversionSpecialOfferPopupScreen::Show(offers.newBundleOffers.front(), true);
        OfferDisplay::ReportTrigger(offers.newBundleOffers.front());
    }
}

void BookUnfinishedMatch(const MatchStats& own, const MatchStats& opponent)
{
    PostMatchData& match = *GameManager::Instance()->postMatchData;
    match.disconnected = true;
    match.playersMatchStats = {own, opponent};
    const int world = gamestate()->Trophies().GetCurrentWorldIndex();
    gamestate()->EndMatch(own, opponent);
    match.Reset();
    if (const int newWorld = gamestate()->Trophies().GetCurrentWorldIndex(); newWorld != world)
        WorldUnlockedScreen::Promise(newWorld);
}

// The hub presents these at the end of its popups, and then begins anew.
bool IsSomethingToReveal()
{
    return gamestate()->PendingRewards().HasPendingRewards(PendingRewardType::Support);
}

void ShowLegendaryUnlock()
{
    // One who is still to come out of his crate is not given away before.
    if (IsSomethingToReveal())
        return;
    if (const std::string cardId = gamestate()->Cards().GetNewCardToDisplay(); !cardId.empty())
        LegendaryUnlockPopupScreen::Show(cardId);
}

void ShowTokenConversion()
{
    // Those of a crate that is still to be revealed would be gone when it counts them up. Its end asks by itself.
    if (!IsSomethingToReveal())
        TokenConvertPopupScreen::AttemptToShowTokenConversion(gamestate(), {}, {});
}

void MarkReadInHub(const InboxGlobalMessageData& message)
{
    gamestate()->ExecuteCommand(CommandApi::Club::InboxReadMsgInHub{.messageId = message.MsgId});
}

void ConfirmGlobalMessage(const InboxGlobalMessageData& message)
{
    MarkReadInHub(message);
    const InboxGlobalMessageParameters& parameters = message.Payload.Parameters;
    if (!parameters.URL_ANDROID.empty())
        Application::OpenAddress(parameters.URL_ANDROID);
    if (parameters.Rewards.empty())
        return;
    const auto rewards =
        gamestate()->ExecuteCommand(CommandApi::Club::InboxReadMsgGrantedRewards{.messageId = message.MsgId});
    GameServerManager::ProcessRewards(gamestate(), rewards, {}, {}, {}, {}, "IAP_TITLE_COMPLETE_25000_COIN");
}

// One at a time, and read only once it is answered, since its rewards come with the answer.
void ShowGlobalMessage()
{
    for (const InboxGlobalMessageData& message : Unread(QSDKManager::GetGlobalMessages)) {
        const auto& payload = message.Payload;
        if (!payload.Parameters.ShowInHub || Plugin::CallQSDKFunction("GetIsMessageReadInHub", message.MsgId).GetBool())
            continue;
        GenericPopupScreen::DoubleConfirmationDialog(
            payload.Title, payload.Body, [message] { ConfirmGlobalMessage(message); }, true);
        GenericPopupScreen::SetOnCancelAction([message] { MarkReadInHub(message); });
        GenericPopupScreen::SetOnConfirmButtonText(payload.Parameters.ConfirmButton);
        GenericPopupScreen::SetOnCancelButtonText(payload.Parameters.CancelButton);
        return;
    }
}

void ShowGameModeRewards()
{
    for (const auto& message : Unread(QSDKManager::GetGameModeLeaderboardRewardMessages))
        GameModeEndPopup::Show(message);
}

void ShowMetagameRewards()
{
    for (const auto& message : Unread(QSDKManager::GetMetagameLeaderboardRewardMessages))
        MetagameEndPopup::Show(message);
}

void ShowRewardMessage()
{
    const auto messages = Unread(QSDKManager::GetRewardMessages);
    if (!messages.empty() && !MessageRewardScreen::IsMessageRewardGrantedLocally(messages.front().MsgId))
        MessageRewardScreen::Show(messages.front());
}

void ShowMultiDayReward()
{
    if (const auto due = gamestate()->Store().FindPendingMultiDayRewards(); !due.empty())
        ClaimMultiDayRewardPopupScreen::Show(due.front().offerKey, due.front().dayIndex, {});
}

void AskForRating()
{
    if (GameManager::Instance()->postMatchData->victory())
        RatingsPopupScreen::AttemptShow(gamestate()->Match().Wins());
}

void AskAboutDeepLink()
{
    const Ref<DeepLinkManager> links = DeepLinkManager::Instance();
    if (!links || !links->HasPendingEvent())
        return;
    GenericPopupScreen::Show("DEEPLINK_PROMPT_TITLE", "DEEPLINK_PROMPT_TEXT", true, false);
    // Asked once, for the back key runs neither button's action. One that comes meanwhile takes this one's place.
    GenericPopupScreen::SetOnConfirmAction([links, id = std::exchange(links->PendingEventId, "")] {
        if (!links->HasPendingEvent())
            links->PendingEventId = id;
        const bool isKnown = links->PendingEventValid();
        links->ProcessEvent();
        if (!isKnown)
            GenericPopupScreen::Show("DEEPLINK_UNKNOWN_TITLE", "DEEPLINK_UNKNOWN_TEXT", false, false);
    });
}

} // namespace

// A hub that is covered before its next frame cannot drop its chain, and must not run it at the next visit.
void HubScreen::Queue(std::function<void()> entry)
{
    const auto run = [this, visit = m_visit, entry = std::move(entry)] {
        if (visit == m_visit)
            entry();
    };
    QueueAction(run, false);
}

void HubScreen::ShowPopups()
{
    QueuePopups();
    RunQueue();
}

void HubScreen::QueuePopups()
{
    if (m_debugSkipPopups)
        return;
    const DateTime now = ServerTime::UtcNow();
    Queue(ShowDailyLogin);
    Queue(ShowSeasonPassStarted);
    SpecialOffers offers;
    gamestate()->Store().ShouldDisplaySpecialOffers(now, offers.iapOffers, offers.bundleOffers, offers.orderedOffers);
    Queue([offers] { offers.ShowFirst(); });
    if (!gamestate()->Store().GetSalesOffersToTrigger(now).empty())
        if (const auto newOffers = gamestate()->ExecuteCommand(CommandApi::Store::RefreshSalesOffers{}))
            Queue([newOffers] { ShowNewSalesOffer(*newOffers); });
    // What is the player's already does not wait for the end of the first matches.
    if (Tutorial::IsSkippingPopups()) {
        Queue(ShowMultiDayReward);
        return Queue([this] { PendingRewardsCheck(false); });
    }

    RoutineTaskManager::GetTournamentTeams();
    Queue(RoutineTaskManager::CheckForWeeklyTournamentResults);
    Queue([this] { CheckSeasonResults(); });
    Queue([] {
        if (!std::exchange(s_hasShownLeaderboardUpdate, true) && !SeasonLeaderboardUpdatePopupScreen::AttemptShow({}))
            WeeklyLeaderboardUpdatePopupScreen::AttemptShow();
    });
    Queue([this] { ShowUnlocks(); });
    Queue([this] { ShowDisconnectMessage(); });
    Queue(ShowLegendaryUnlock);
    Queue(ShowTokenConversion);
    Queue(ShowGlobalMessage);
    Queue(ShowGameModeRewards);
    Queue(ShowMetagameRewards);
    Queue(ShowRewardMessage);
    Queue(ShowMultiDayReward);
    Queue(PendingCratesCheck);
    Queue([this] { PendingRewardsCheck(true); });
    Queue(AskAboutDeepLink);
    Queue(AskForRating);
    Queue([this] { ShowBankButton(); });
}

void HubScreen::CheckSeasonResults()
{
    if (!m_seasonResults.IsRunning())
        m_seasonResults = StartRoutine(RoutineTaskManager::CheckForSeasonTournamentResults({}));
}

void HubScreen::ShowUnlocks()
{
    if (EventUnlockedScreen::AttemptShowEventUnlockedScreen(gamestate(), false)) {
        m_hasAnnouncedEvent = true;
        return;
    }
    // A newcomer reaches both at once, and gets to know the one before he hears of the other.
    if (!m_hasAnnouncedEvent)
        ModeUnlockedScreen::AttemptShowGameModeUnlockedScreen(gamestate());
    m_hasShownEventUnlockScreen = true;
}

// One that was decided counts as it stood. Any other is lost, but for those of a newcomer. It comes before the widgets,
// which show what it has paid, and before the hub starts a newcomer's next match in its place.
void HubScreen::BookUnfinishedMatches()
{
    // What is booked now, and what is renewed later, may bring a new level.
    TeamLevelScreen::GetToKnowTeam();
    const MatchFunctions match = gamestate()->Match();
    const auto decision = match.GetDecision();
    if (match.HasMatchInProgress() && (decision || !Tutorial::IsSkippingPopups())) {
        const auto [own, opponent] = decision.value_or(std::pair(MatchStats(), MatchStats{.score = 1}));
        BookUnfinishedMatch(own, opponent);
        // Of a match that was played out and not won, the player has seen all that there is to tell.
        if (!decision)
            m_owedMatchTerm = kMatchLost;
        else if (own.score > opponent.score)
            m_owedMatchTerm = kMatchWon;
    }
    if (gamestate()->BossHunt().HasMatchInProgress()) {
        gamestate()->ExecuteCommand(CommandApi::AbandonBossHuntMatch{});
        m_owedMatchTerm = kHuntLeft;
    }
    if (CommandApi::HasGameModeMatchInProgress()) {
        gamestate()->ExecuteCommand(CommandApi::AbandonGameModeMatch{});
        m_owedMatchTerm = kGameLeft;
    }
}

// The message has its turn among the popups, unless a hint holds those back. Of a victory the player hears before the
// celebration of what it has brought.
void HubScreen::QueueUrgentMatchMessage()
{
    if (m_blockingCallout || m_owedMatchTerm == kMatchWon)
        Queue([this] { ShowDisconnectMessage(); });
}

void HubScreen::ShowDisconnectMessage()
{
    const std::string term = std::exchange(m_owedMatchTerm, "");
    if (term.empty())
        return;
    GenericPopupScreen::Show(term, term + "_REASON", false, false);
    if (term != kMatchLost)
        return;
    GenericPopupScreen::SetBgImageColorOverride(kDisconnectBackground);
    GenericPopupScreen::SetTextColorOverride(Colors::kWhite);
}

void HubScreen::ShowBankButton()
{
    if (const Ref<BankButton> bank = BankButton::Instance(); bank && !bank->IsShowing())
        bank->Show(m_bankButtonParent, kBankSlideSeconds, true, true);
}
