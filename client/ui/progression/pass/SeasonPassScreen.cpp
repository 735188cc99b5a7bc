#include "client/ui/progression/pass/SeasonPassScreen.h"

#include "client/common/CommonUtils.h"
#include "client/common/Localization.h"
#include "client/rules/core/ServerTime.h"
#include "client/rules/core/commands/CalloutStateCommands.h"
#include "client/rules/core/commands/DailyQuestsCommands.h"
#include "client/rules/core/commands/SeasonPassCommands.h"
#include "client/rules/core/commands/StoreCommands.h"
#include "client/rules/economy/AdFunctions.h"
#include "client/rules/economy/CurrencyFunctions.h"
#include "client/rules/economy/DailyQuestsFunctions.h"
#include "client/rules/economy/GrantedRewards.h"
#include "client/rules/economy/IAPFunctions.h"
#include "client/rules/economy/StoreFunctions.h"
#include "client/services/Analytics.h"
#include "client/session/GameStateApi.h"
#include "client/ui/framework/HeaderPanelWidget.h"
#include "client/ui/framework/MenuManager.h"
#include "client/ui/framework/currency/CurrencyText.h"
#include "client/ui/framework/lists/ItemPanel.h"
#include "client/ui/framework/texts/TimerText.h"
#include "client/ui/framework/widgets/PipWidget.h"
#include "client/ui/framework/widgets/TabSystem.h"
#include "client/ui/hub/callouts/CalloutManager.h"
#include "client/ui/hub/callouts/CalloutScreen.h"
#include "client/ui/progression/pass/SeasonPassHubWidget.h"
#include "client/ui/progression/pass/SeasonPassPopups.h"
#include "client/ui/progression/pass/SeasonPassWidgets.h"
#include "client/ui/progression/quests/QuestGoal.h"
#include "client/ui/store/PremiumCurrencyOfferPopupScreen.h"
#include "client/ui/store/offers/OfferDisplay.h"
#include "client/ui/store/offers/SpecialOfferPurchasePopupScreen.h"
#include "engine/base/Lists.h"
#include "engine/base/Strings.h"
#include "engine/controls/ScrollView.h"
#include "engine/core/RegisterClass.h"
#include "engine/device/Screen.h"

REGISTER_CLASS(SeasonPassScreen);

using namespace GameServer;

namespace {

// Of the last purchase, until its tickets have been counted up.
std::optional<GrantedRewards> s_queuedRewards;
const StartupHook kReload{StartupHook::Reset, [] { s_queuedRewards.reset(); }};

int64_t Tickets()
{
    return gamestate()->Currency().GetBalance("SeasonTicket");
}

// None when there are fewer now, since the purchase may be of an earlier season.
int64_t TicketsAmong(const GrantedRewards& rewards)
{
    const int64_t gain = rewards.currency.ValueOr(CurrencyType::SeasonTicket, 0);
    return gain <= Tickets() ? gain : 0;
}

SeasonPassFunctions::ProgressData Progress()
{
    return gamestate()->SeasonPass().GetProgress().value_or(SeasonPassFunctions::ProgressData());
}

std::string GrantChallenge(SeasonPassScreen::ChallengeType type, const std::string& id)
{
    using namespace CommandApi::DailyQuestsCommands;
    if (type == SeasonPassScreen::ChallengeType::Daily)
        return gamestate()->ExecuteCommand(GrantSeasonPassDayQuestReward{.quest_id = id});
    if (type == SeasonPassScreen::ChallengeType::Weekly)
        return gamestate()->ExecuteCommand(GrantSeasonPassWeekQuestReward{.quest_id = id});
    return gamestate()->ExecuteCommand(GrantSeasonPassSeasonQuestReward{.quest_id = id});
}

} // namespace

// Buying

void SeasonPassScreen::OpenSeasonPassPurchaseScreen(const GameState& gamestate)
{
    OpenPurchasePopup(
        (gamestate ? gamestate : GameServerManager::GetGameStateApi())->Store().GetActiveSeasonPassIAPOffer(),
        [](const GrantedRewards& rewards) { s_queuedRewards = rewards; });
}

void SeasonPassScreen::OpenSeasonPassAccelerateScreen(const GameState& gamestate)
{
    s_queuedRewards.reset();
    OpenPurchasePopup(
        (gamestate ? gamestate : GameServerManager::GetGameStateApi())->Store().GetActiveSeasonPassAcceleratorOffer(),
        OnSeasonPassAcceleratorPurchased);
}

void SeasonPassScreen::OpenPurchasePopup(const std::string& offerId,
                                         const GameServerManager::RewardCallback& onPurchased)
{
    const SeasonPassFunctions pass = gamestate()->SeasonPass();
    if (IsBlank(offerId) || !pass.IsEnabled(ServerTime::UtcNow()) || pass.GetMatchesRequiredForSeasonPassScreen() > 0)
        return;
    SpecialOfferPurchasePopupScreen::Show(offerId, -1, false,
                                          [onPurchased](const std::optional<GrantedRewards>& rewards) {
                                              if (rewards)
                                                  onPurchased(*rewards);
                                          });
}

void SeasonPassScreen::OnSeasonPassAcceleratorPurchased(const GrantedRewards& rewards)
{
    s_queuedRewards = rewards;
    OfferDisplay::MarkAcceleratorPurchased(false);
}

// The screen

void SeasonPassScreen::OnFirstOpen()
{
    GameMenu::OnFirstOpen();
    EventManager::AddListener(this, &SeasonPassScreen::OnDialogClosed);
}

void SeasonPassScreen::OnOpen()
{
    GameMenu::OnOpen();
    Refresh(true);
}

void SeasonPassScreen::OnRefresh()
{
    GameMenu::OnRefresh();
    Refresh(false);
}

void SeasonPassScreen::OnClose()
{
    HideTierSkipPopup();
    GameMenu::OnClose();
}

void SeasonPassScreen::PressedInfoButton()
{
    SeasonPassInfoPopupScreen::Show();
}

void SeasonPassScreen::Refresh(bool newOpen)
{
    CatchUp();
    SetupChallenges();
    if (newOpen)
        BringReadyChallengesFirst();
    SetupSeasonProgress(newOpen);
    const bool isComplete = gamestate()->SeasonPass().HasCompletedAllProgress();
    if (isComplete)
        m_tabSystem->SetTab(0);
    m_tabSystem->Owner()->SetActive(!isComplete);
    if (!m_timerRoutine.IsRunning())
        m_timerRoutine = StartRoutine(I_TimerUpdate());
    m_callbackRoutine.Stop();
    m_callbackRoutine = StartRoutine(DelayedCallbackCheck());
    // It has begun under this screen, or the hub has not come to tell of it.
    if (!gamestate()->SeasonPass().GetShown())
        SeasonPassStartedPopupScreen::Show();
}

bool SeasonPassScreen::IsOutOfDate() const
{
    const DateTime now = ServerTime::UtcNow();
    return gamestate()->SeasonPass().IsUpdateRequired(now) || gamestate()->DailyQuests().IsUpdateRequired(now);
}

void SeasonPassScreen::CatchUp()
{
    const DateTime now = ServerTime::UtcNow();
    if (gamestate()->SeasonPass().IsUpdateRequired(now)) {
        gamestate()->ExecuteCommand(CommandApi::SeasonPassCommands::AttemptUpdateSeasonPass{});
        Analytics::SeasonPassParticipation(*gamestate());
        GetComponent<SeasonThemeWidget>()->Refresh();
        HideTierSkipPopup();
    }
    if (gamestate()->DailyQuests().IsUpdateRequired(now))
        gamestate()->ExecuteCommand(CommandApi::DailyQuestsCommands::AttemptUpdateQuests{});
    // Each season's pass is a new offer. The hub asks for those and tells of them, but may be far, or busy with a
    // newcomer's hints.
    if (IndexOf(gamestate()->Store().GetSalesOffersToTrigger(now), gamestate()->SeasonPass().GetSpecialOffer()) >= 0)
        gamestate()->ExecuteCommand(CommandApi::Store::RefreshSalesOffers{});
    // The header counted the quests before they were renewed.
    HeaderPanelWidget::Instance()->UpdatePip();
}

Routine SeasonPassScreen::I_TimerUpdate()
{
    while (true) {
        ShowTimes();
        co_await Seconds{0.5f};
        if (MenuManager::GetTopMenu() == this && IsOutOfDate())
            Refresh(true);
    }
}

void SeasonPassScreen::ShowTimes()
{
    const SeasonPassFunctions::UpdateInfo info = gamestate()->SeasonPass().GetSeasonPassUpdateInfo();
    const auto term = [](bool hasMore) { return hasMore ? "UI_SEASONPASS_CHALLENGE_ADD" : "GENERIC_ENDS_IN"; };
    const std::tuple<Ref<TimerText>, TimeSpan, const char*> timers[] = {
        {m_seasonEndsInTimer, info.TimeRemaining, "SEASON_PASS_SEASON_TIMER"},
        {m_dailyTimer, info.DayTimeRemaining, term(info.DayHasAdditionalQuests)},
        {m_weeklyTimer, info.WeekTimeRemaining, term(info.WeekHasAdditionalQuests)},
        {m_seasonTimer, info.QuestTimeRemaining, term(info.QuestHasAdditionalQuests)},
    };
    for (const auto& [timer, left, format] : timers)
        timer->SetTime(left, {.formatStringForFinalResult = Localization::Get(format)});
}

Routine SeasonPassScreen::DelayedCallbackCheck()
{
    co_await Seconds{0.2f};
    const bool hasCallout = CheckForCallouts();
    co_await Seconds{hasCallout ? 0.7f : 0.2f};
    // Under a popup nobody would see them fly. The screen comes back here when it closes.
    if (MenuManager::GetTopMenu() != this)
        co_return;
    if (const auto rewards = std::exchange(s_queuedRewards, {}))
        ShowTicketRewards(*rewards, {});
}

bool SeasonPassScreen::CheckForCallouts()
{
    if (MenuManager::GetTopMenu() != this)
        return false;
    if (!CalloutManager::SeasonPassCheck() || !Row(0)) {
        CalloutScreen::Hide();
        return false;
    }
    CalloutScreen::ShowMascot(CalloutItemOrientation::MASCOT_BOTTOM_LEFT, "VisitedSeasonPass", 0, true);
    CalloutScreen::ShowHighlight(Row(0)->free->GetRectTransform(), 0.1f, CalloutScreen::kTapToDismiss);
    gamestate()->ExecuteCommand(CommandApi::CalloutState::VisitedSeasonPass{});
    return true;
}

void SeasonPassScreen::ShowTicketRewards(const GrantedRewards& rewards, std::optional<Vector3> startPosition)
{
    if (const int64_t gain = TicketsAmong(rewards); gain > 0)
        m_seasonPassProgress->StartPresentCurrencyChange(Tickets() - gain, Tickets(), startPosition);
}

// The track

void SeasonPassScreen::SetupSeasonProgress(bool newOpen)
{
    const SeasonPassFunctions::ProgressData progress = Progress();
    // Those that are still to be counted up would fill the bar, only to be taken out again.
    m_seasonPassProgress->SetCurrentCurrency(progress.Current - (s_queuedRewards ? TicketsAmong(*s_queuedRewards) : 0));
    // Before the pass opens, its track is only to be looked at.
    const bool canSkip = gamestate()->SeasonPass().GetMatchesRequiredForSeasonPassScreen() < 1;
    m_panelItems->PopulateCount(static_cast<int>(progress.FreeRewards.size()), [&](int index, Ref<SceneObject> item) {
        const Ref<SeasonPassRowWidget> row = item->GetComponent<SeasonPassRowWidget>();
        const auto& free = progress.FreeRewards[index];
        const auto& premium = progress.PremiumRewards.at(index);
        row->Setup(gamestate(), free, premium, index, canSkip && index == progress.CurrentLevel && index != 0);
        row->free->onClaimed = {
            this, [this, row, index, tickets = free.Tickets] { ClaimTier(Track::Free, tickets, *row->free, index); }};
        row->premium->onClaimed = {this, [this, row, index, tickets = premium.Tickets] {
                                       ClaimTier(Track::Premium, tickets, *row->premium, index);
                                   }};
        row->OnSkipPressed = {this, &SeasonPassScreen::SetupTierSkipPopup};
    });
    StartRoutine(SelectHighlightReward(newOpen));
    SetupOfferButtons();
    m_rewardTabPip->Setup(gamestate()->SeasonPass().GetAvailableRewardsCount());
}

void SeasonPassScreen::SetupOfferButtons()
{
    const SeasonPassFunctions pass = gamestate()->SeasonPass();
    const StoreFunctions store = gamestate()->Store();
    m_removeAdsContainer->SetActive(store.IsAdPassOffer(pass.GetSpecialOffer()) &&
                                    !gamestate()->Ads().IsAdPassPurchased());
    m_activateButton->SetActive(!pass.HasPurchasedSeasonPass() && !store.GetActiveSeasonPassIAPOffer().empty());

    const std::string accelerator = pass.HasPurchasedSeasonPass() ? store.GetActiveSeasonPassAcceleratorOffer() : "";
    m_accelerateButton->SetActive(!accelerator.empty() && store.IsSalesOfferActive(accelerator) &&
                                  !pass.HasCompletedAllProgress());
    if (accelerator.empty())
        return;
    const CurrencyDict contents =
        gamestate()->IAPs().GetIAPCrateCurrencyReward(store.GetSalesOfferIAPKeys(accelerator).at(0));
    const int tiers = OfferDisplay::TiersSkippedBy(contents.ValueOr(CurrencyType::SeasonTicket, 0));
    const char* term = tiers > 0 ? "SEASON_PASS_ACCELERATOR_TIER_INCREASE_TEXT" : "SEASON_PASS_ACCELERATE_BUTTON";
    m_accelerateButton->GetComponentInChildren<Text>(Inactive::Include)->SetText(OfferDisplay::TiersText(term, tiers));
}

Routine SeasonPassScreen::SelectHighlightReward(bool newOpen)
{
    // When the screen is new, the list gets its height only with the second layout.
    co_await NextFrame{};
    co_await NextFrame{};
    const SeasonPassFunctions::ProgressData progress = Progress();
    const auto isAvailable = [&](int tier) {
        return progress.FreeRewards[tier].Available || progress.PremiumRewards[tier].Available;
    };
    const int last = static_cast<int>(progress.FreeRewards.size()) - 1;
    int tier = 0;
    while (tier < last && !isAvailable(tier) && progress.FreeRewards[tier].Claimed)
        ++tier;
    if (last < 0 || !(newOpen || isAvailable(tier)))
        co_return;
    const Vector2 centred = CommonUtils::GetCenteredNormalizedPosition(
        Row(tier)->GetRectTransform(), m_rewardScrollRect->content, m_rewardScrollRect->Viewport(), m_rewardScrollRect);
    m_rewardScrollRect->SetNormalizedPosition(Axis::Vertical, centred.y);
}

Ref<SeasonPassRowWidget> SeasonPassScreen::Row(int index) const
{
    const Ref<SceneObject> item = m_panelItems->GetSpawnedItemAtIndex(index);
    return item ? item->GetComponent<SeasonPassRowWidget>() : nullptr;
}

void SeasonPassScreen::ClaimTier(Track track, int tickets, SeasonPassRewardWidget& reward, int index)
{
    using namespace CommandApi::SeasonPassCommands;
    const std::string id = track == Track::Free
                               ? gamestate()->ExecuteCommand(GrantSeasonPassFreeReward{.tickets = tickets})
                               : gamestate()->ExecuteCommand(GrantSeasonPassPremiumReward{.tickets = tickets});
    if (id.empty())
        return Refresh(false);

    const std::string type = ToLower(EnumName(track));
    const auto onGranted = [=, theme = gamestate()->SeasonPass().GetTheme()](const GrantedRewards& rewards) {
        Analytics::SeasonPassRewardClaimed(id, tickets, index, rewards, theme, type);
    };
    reward.SetClaimed();
    StartRoutine(GameServerManager::ClaimReward(id, gamestate(), "season_pass_" + type, Format("{0}_{1}", tickets, id),
                                                onGranted));
}

// The challenges

void SeasonPassScreen::SetupChallenges()
{
    const DailyQuestsFunctions quests = gamestate()->DailyQuests();
    const auto fill = [this](ItemPanel& panel, std::vector<QuestData> list, ChallengeType type) {
        QuestGoal::Fill(
            panel, QuestGoal::SortQuests(std::move(list)),
            {this, [this, type](const QuestData& quest, QuestGoal& row) { QuestButtonPressed(quest, type, row); }});
    };
    fill(*m_dailyItemPanel, quests.GetAvailableSeasonPassDayQuests(), ChallengeType::Daily);
    fill(*m_weeklyItemPanel, quests.GetAvailableSeasonPassWeekQuests(), ChallengeType::Weekly);
    fill(*m_seasonItemPanel, quests.GetAvailableSeasonPassQuests(), ChallengeType::Season);
    m_challengesTabPip->Setup(quests.GetAvailableSeasonPassQuestRewardTotal());
}

// The tab counts them, so one must be in sight. While the player claims them the lists stay where they are.
void SeasonPassScreen::BringReadyChallengesFirst()
{
    const DailyQuestsFunctions quests = gamestate()->DailyQuests();
    const std::pair<Ref<ItemPanel>, int> lists[] = {
        {m_dailyItemPanel, quests.GetAvailableSeasonPassDayQuestRewardCount()},
        {m_weeklyItemPanel, quests.GetAvailableSeasonPassWeekQuestRewardCount()},
        {m_seasonItemPanel, quests.GetAvailableSeasonPassSeasonQuestRewardCount()},
    };
    for (const bool isReady : {true, false})
        for (const auto& [list, ready] : lists)
            if ((ready > 0) == isReady)
                list->Owner()->MoveToLast();
}

void SeasonPassScreen::QuestButtonPressed(const QuestData& quest, ChallengeType type, QuestGoal& row)
{
    const std::string id = GrantChallenge(type, quest.Id);
    const std::string typeName = ToLower(EnumName(type));
    const auto onGranted = [id, typeName, questId = quest.Id, from = row.ButtonPosition(),
                            screen = Ref(this)](const GrantedRewards& rewards) {
        Analytics::SeasonPassQuestClaimed(id, typeName, questId, rewards, gamestate()->SeasonPass().GetTheme());
        if (screen && screen->IsActiveAndEnabled())
            screen->ShowTicketRewards(rewards, from);
    };
    if (!id.empty())
        StartRoutine(GameServerManager::ClaimReward(id, gamestate(), "season_quest_" + typeName, quest.Id, onGranted));
    Refresh(false);
}

// Skipping a tier

void SeasonPassScreen::SetupTierSkipPopup()
{
    const SeasonPassFunctions::ProgressData progress = Progress();
    const CurrencyDict cost = gamestate()->SeasonPass().GetCostToSkipTier();
    m_skipTierPopupDialog->Owner()->SetActive(true);
    m_skipTierPopupDialog->Show("SEASON_PASS_SKIP_TIER",
                                Format(Localization::Get("SEASON_PASS_SKIP_TIER_DESC"), progress.CurrentLevel), true,
                                false);
    m_skipTierPopupDialog->SetOnConfirmAction({this, &SeasonPassScreen::SkipTierPressed});
    m_skipTierButton->SetPrice(CurrencyType::Premium, cost.ValueOr(CurrencyType::Premium, 0),
                               gamestate()->Currency().CanAfford(cost));
    m_skipTierUpperText->SetText(
        Format(Localization::Get("SEASON_PASS_SKIP_TIER_NEEDED"), progress.NextTarget - progress.Current));
}

void SeasonPassScreen::SkipTierPressed()
{
    // The header may have led elsewhere while the dialog closed.
    if (!IsActiveAndEnabled())
        return;
    const SeasonPassFunctions pass = gamestate()->SeasonPass();
    const CurrencyDict cost = pass.GetCostToSkipTier();
    if (pass.IsUpdateRequired(ServerTime::UtcNow()))
        return Refresh(true);
    if (!gamestate()->Currency().CanAfford(cost))
        return PremiumCurrencyOfferPopupScreen::Show(cost);

    const int64_t before = Tickets();
    gamestate()->ExecuteCommand(CommandApi::SeasonPassCommands::PurchaseSkipTier{});
    Refresh(false);
    const int64_t after = Tickets();
    Analytics::SkipTierPurchased(static_cast<int>(after - before), static_cast<int>(after), cost,
                                 Progress().CurrentLevel, pass.GetTheme());
    const Vector2 centre = Screen::Size() / 2;
    m_seasonPassProgress->StartPresentCurrencyChange(before, after, Vector3{centre.x, centre.y, 0});
}
