/*
 * Shows the open requests as rows, runs the request button with its countdown, and carries out
 * asking for cards, skipping the wait and giving. Cached data enters through
 * OnDonationsDataUpdate, which makes the rows anew and finds the player's own request,
 * m_activeDonation. Local changes are made in m_donationData and take the same path through
 * RefreshDonations. Much of it dereferences m_gamestate, so SetupScreen has to come first.
 */
#include "client/common/Localization.h"
#include "client/common/TimeSpanExtensions.h"
#include "client/match/engine/cards/CardTuning.h"
#include "client/rules/core/ServerTime.h"
#include "client/rules/core/commands/ClubCommands.h"
#include "client/rules/core/commands/DailyQuestsCommands.h"
#include "client/rules/core/commands/SocialCommands.h"
#include "client/rules/core/state/ClanDonationsData.h"
#include "client/rules/economy/CardFunctions.h"
#include "client/rules/economy/ClubFunctions.h"
#include "client/rules/economy/CurrencyFunctions.h"
#include "client/services/Analytics.h"
#include "client/session/GameNimbusRequests.h"
#include "client/session/GameStateApi.h"
#include "client/session/QSDKLocalCache.h"
#include "client/session/QSDKManager.h"
#include "client/session/Tuning.h"
#include "client/ui/framework/GenericPopupScreen.h"
#include "client/ui/framework/LoadingScreen.h"
#include "client/ui/framework/texts/TimerText.h"
#include "client/ui/framework/visuals/UIVisualTuning.h"
#include "client/ui/social/chat/ClubDonationMessageWidget.h"
#include "client/ui/social/chat/ClubMessageBoardWidget.h"
#include "client/ui/social/chat/SelectCardRequestScreen.h"
#include "client/ui/store/PremiumCurrencyOfferPopupScreen.h"
#include "engine/base/Format.h"

using namespace GameServer;

namespace {

// An ended wait frees the button about half a second late at most, without an update from the
// backend.
constexpr float kButtonRefreshSeconds = 0.5f;
constexpr auto kAlreadyFilled = "AlreadyFilled";

std::string CardName(const std::string& cardId)
{
    return Localization::Get(CardTuning::GetCardName(cardId));
}

void ShowDonationError(const std::string& error, const std::string& cardName = {})
{
    const char* term =
        error == kAlreadyFilled ? "CLAN_DONATION_ALREADY_FILLED_ERROR_MESSAGE" : "GENERIC_CLAN_DONATION_ERROR_MESSAGE";
    GenericPopupScreen::Show("GENERIC_CLAN_DONATION_ERROR_TITLE", Format(Localization::Get(term), cardName), false,
                             false);
}

void AskToConfirm(const std::string& title, const std::string& text, const Callback<>& onConfirm)
{
    GenericPopupScreen::Show(title, text, true, false);
    GenericPopupScreen::SetOnConfirmButtonText(Localization::Get("GENERIC_POPUP_CONFIRM_BUTTON"));
    GenericPopupScreen::SetOnConfirmAction(onConfirm);
}

// Posts the queued command behind the loading screen, which ends whatever becomes of the board meanwhile.
void AwaitResult(const std::string& reason, Callback<const QSDKManager::Rewards&> onSuccess,
                 Callback<const std::string&> onFailure = {})
{
    // Runs before either callback, so that the rewards or the error popup do not come up while the
    // loading screen is still there.
    const auto endWait = [] {
        GameServerManager::LoadGameState(false, false);
        LoadingScreen::Hide();
    };
    LoadingScreen::Show(Localization::Get("LEADERBOARD_ENTRY_LOADING"), false);
    QSDKManager::WaitForClanDonationResult(
        reason,
        [=](const QSDKManager::Rewards& rewards) {
            endWait();
            onSuccess(rewards);
        },
        [=](const std::string& error) {
            endWait();
            ShowDonationError(error);
            onFailure(error);
        });
}

} // namespace

// Called by the cache, and by SetupScreen and RefreshDonations with the data already held. Null
// leaves everything as it is, so a set-up may come before the first data.
void ClubMessageBoardWidget::OnDonationsDataUpdate(const std::shared_ptr<ClanDonationsData>& data)
{
    if (!data)
        return;
    m_donationData = data;
    // Enabling brings the last data ahead of the first set-up.
    if (!m_gamestate)
        return;
    if (!data->DataReceived)
        return m_requestCardButton->SetInteractable(false);

    ClearRows(RowKind::Donation);
    // Found again in the loop if the player's entry is still there and still runs. The button is
    // set after the loop because CanUseRequestButton reads this.
    m_activeDonation.reset();
    for (const auto& entry : data->Requests)
        Guard([&] { AddClubDonationMessage(entry.first, entry.second); }, this);
    m_requestCardButton->SetInteractable(CanUseRequestButton());
}

void ClubMessageBoardWidget::AddClubDonationMessage(const std::string& requestTeamId, const DonationRequest& request)
{
    // The card is checked first, since the time left depends on its rarity. A request whose time
    // is over gets no row and no countdown.
    if (request.CardId.empty() || TimeLeftOf(request) < TimeSpan())
        return;
    const bool isUser = requestTeamId == m_playerId;
    // Noted before the test for a row: a request that has 10 of 10 copies shows no row, yet its
    // cooldown still holds the button.
    if (isUser)
        m_activeDonation = request;
    const bool isMember = ClubStateData::Instance && ClubStateData::Instance->isInClub(requestTeamId);
    if (isMember && request.RequestFilled < request.Request)
        AddRow(m_donationMessageTemplate, RowKind::Donation, request.GetStartTime())
            ->GetComponent<ClubDonationMessageWidget>()
            ->SetContent(requestTeamId, request, isUser, this);
}

// Shows a local change at once, until the backend's answer replaces it.
void ClubMessageBoardWidget::RefreshDonations()
{
    OnDonationsDataUpdate(m_donationData);
    QSDKLocalCache::ForceUpdate<ClanDonationsData>(true);
}

TimeSpan ClubMessageBoardWidget::CooldownOf(const std::string& cardId) const
{
    return m_gamestate->Clubs().GetCooldownForRarity(m_gamestate->Cards().GetCardRarity(cardId));
}

// Negative once the wait is over. With a start at 12:00 and a cooldown of 8 hours, 15:00 leaves 5
// hours and 21:00 gives minus 1 hour. At exactly zero the request still counts as running.
TimeSpan ClubMessageBoardWidget::TimeLeftOf(const DonationRequest& request) const
{
    return request.GetStartTime() + CooldownOf(request.CardId) - ServerTime::UtcNow();
}

// Without a running request the button opens the choice of a card; with one it offers to skip the
// wait, which Clubs() must allow. Either needs data received and at least one card that can be
// requested.
bool ClubMessageBoardWidget::CanUseRequestButton() const
{
    if (!m_donationData || !m_donationData->DataReceived || m_gamestate->Cards().GetDonationRequestableCards().empty())
        return false;
    return !m_activeDonation || m_gamestate->Clubs().CanRequestClanCooldownAgain();
}

Routine ClubMessageBoardWidget::UpdateRequestCardButton()
{
    while (true) {
        // Forgotten here, so that the button goes back to asking for cards though no new data has
        // come.
        if (m_activeDonation && TimeLeftOf(*m_activeDonation) < TimeSpan())
            m_activeDonation.reset();
        m_requestCardButton->SetInteractable(CanUseRequestButton());
        if (m_activeDonation)
            ShowRequestCooldown();
        else
            m_requestCardText->SetText(Localization::Get("UI_CLUB_REQUESTCARDS_CARDS"));
        co_await Seconds{kButtonRefreshSeconds};
    }
}

void ClubMessageBoardWidget::ShowRequestCooldown()
{
    // Needs m_activeDonation. The time is held at zero because it can run out between the loop's
    // check and this line.
    m_requestCardText->SetTime(
        std::max(TimeLeftOf(*m_activeDonation), TimeSpan()),
        {.formatStringForFinalResult = Localization::Get("UI_CLUB_REQUESTCARDS_CARDS") + "\n{0}"});
    // While the offer is open, its time and price are written again on each pass. The flag must be
    // false once another dialog is up, or this would overwrite that dialog's text.
    if (!m_skipCooldownPopupOpen)
        return;
    GenericPopupScreen::SetMessageText(SkipOfferText());
    GenericPopupScreen::SetOnConfirmButtonText(SkipPriceLabel("{0} {1}<sprite name=CurrencyPremium>"));
}

void ClubMessageBoardWidget::OnRequestCardsPressed()
{
    if (!m_activeDonation)
        SelectCardRequestScreen::Show({this, &ClubMessageBoardWidget::ConfirmRequest});
    else if (CanUseRequestButton())
        OfferSkip();
}

// The card choice closes only when the player confirms, so declining leaves it open. It closes as
// the request goes out, without waiting for the answer.
void ClubMessageBoardWidget::ConfirmRequest(const std::string& cardId, const Callback<>& closeCardChoice)
{
    const std::string cardName = CardName(cardId);
    const auto send = [=, this] {
        GameNimbusRequests::ClanDonationRequest(cardId, {this, [=, this] { OnDonationRequestSuceeded(cardId); }},
                                                [=](const std::string& error) { ShowDonationError(error, cardName); });
        closeCardChoice();
    };
    AskToConfirm("", Format(Localization::Get("UI_CLUB_REQUESTCARDS_CONFIRMATION"), cardName), {this, send});
}

void ClubMessageBoardWidget::OnDonationRequestSuceeded(const std::string& cardId)
{
    const int64_t copies =
        m_gamestate->Clubs().GetAvailableDonationForRarity(m_gamestate->Cards().GetCardRarity(cardId));
    Analytics::ClanCardDonate(cardId, static_cast<int>(copies));

    const DateTime now = ServerTime::UtcNow();
    m_donationData->Requests.Set(m_playerId, DonationRequest{.StartTime = now.WholeUnixSeconds(),
                                                             .Request = copies,
                                                             .MinimumDonation = 1,
                                                             .MaxDonationPercent = 20,
                                                             .CardId = cardId});
    m_gamestate->ExecuteCommand(CommandApi::SetCurrentCardDonationRequest{
        .cardId = cardId, .requestNumber = copies, .expireTime = now + CooldownOf(cardId)});
    RefreshDonations();
    ScrollToNewest();
}

void ClubMessageBoardWidget::OfferSkip()
{
    AskToConfirm("UI_CLUB_REQUESTCARDS_COOLDOWN_TITLE", SkipOfferText(),
                 {this, &ClubMessageBoardWidget::OnConfirmSkipRequestCooldown});
    GenericPopupScreen::SetOnConfirmButtonText(SkipPriceLabel("{0}{1}<sprite name=CurrencyPremium>"));
    m_skipCooldownPopupOpen = true;
}

std::string ClubMessageBoardWidget::SkipOfferText() const
{
    return Format(Localization::Get("UI_CLUB_REQUESTCARDS_COOLDOWN_DESC"),
                  TimeSpanExtensions::PrettyFormat(std::max(TimeLeftOf(*m_activeDonation), TimeSpan())));
}

CurrencyDict ClubMessageBoardWidget::SkipPrice() const
{
    return m_gamestate->Clubs().GetDonationRewardForTimeout(m_activeDonation->StartTime, m_activeDonation->CardId);
}

// The colour tag comes first and so colours the number after it. A price of 25 that the player
// cannot afford gives the tag, 25 and the sprite; one within reach gives no tag. A price without
// Premium shows 0.
std::string ClubMessageBoardWidget::SkipPriceLabel(std::string_view format) const
{
    const CurrencyDict price = SkipPrice();
    const std::string warning = "<color=#" + Tuning::uiVisual()->currency.insufficentPriceTextColor.ToHex() + ">";
    return Format(format, m_gamestate->Currency().CanAfford(price) ? "" : warning, price.ValueOr("Premium", 0));
}

void ClubMessageBoardWidget::OnConfirmSkipRequestCooldown()
{
    m_skipCooldownPopupOpen = false;
    // The wait may have ended while the offer was open.
    if (!m_activeDonation)
        return OnRequestCardsPressed();
    // Asked for again, since the offer may have been open for a while and its label shows the
    // price of an earlier moment.
    const CurrencyDict price = SkipPrice();
    if (!m_gamestate->Currency().CanAfford(price))
        return PremiumCurrencyOfferPopupScreen::Show(price);

    const DonationRequest request = *m_activeDonation;
    m_gamestate->ExecuteCommand(CommandApi::Club::SkipClanDonationTimeout{});
    Analytics::ClubCardRequestCooldownSkip(request.CardId, TimeLeftOf(request).TotalMinutes(), price);
    AwaitResult("SkipClanDonationTimeout", {this, [this](const QSDKManager::Rewards&) { OnCooldownSkipped(); }});
}

// The order matters: with the request removed and the data shown again, m_activeDonation is empty,
// so the last call opens the card choice. Called earlier, it would still find the old request.
void ClubMessageBoardWidget::OnCooldownSkipped()
{
    m_donationData->Requests.Remove(m_playerId);
    RefreshDonations();
    m_gamestate->ExecuteCommand(CommandApi::ResetCurrentCardDonationRequest{});
    OnRequestCardsPressed();
}

void ClubMessageBoardWidget::DonateCard(const DonationRequest& request, int64_t amount,
                                        const std::string& requestTeamId)
{
    // The card id, amount and member id are captured by value, because the player answers after
    // this call has returned.
    AskToConfirm("DONATE_CARD_CONFIRM_TITLE", Format("{0} {1}", amount, CardName(request.CardId)),
                 {this, [=, this, cardId = request.CardId] { ConfirmDonation(cardId, amount, requestTeamId); }});
}

// The command carries no amount. Here amount serves only the report and the local change to the
// request.
void ClubMessageBoardWidget::ConfirmDonation(const std::string& cardId, int64_t amount,
                                             const std::string& requestTeamId)
{
    const auto onSuccess = [=, this](const QSDKManager::Rewards& rewards) {
        // One gift counts as one step of the quest, whether it was 1 copy or 4.
        m_gamestate->ExecuteCommand(
            CommandApi::DailyQuestsCommands::IncrementQuestProgress{.key = "DonateClub", .count = 1});
        Analytics::ClubCardDonate(cardId, static_cast<int>(amount));
        GameServerManager::ProcessRewards(m_gamestate, rewards, {}, "club_donate_reward", {}, {}, "DONATION_THANKS");
        RefreshSuccesfullDonation(requestTeamId, amount);
    };
    const auto onFailure = [=, this](const std::string& error) { RefreshUnsuccesfulDonation(requestTeamId, error); };
    m_gamestate->ExecuteCommand(CommandApi::Club::ClubDonateCard{.CardId = cardId, .requestTeamId = requestTeamId});
    AwaitResult("ClubDonateCard", {this, onSuccess}, {this, onFailure});
}

void ClubMessageBoardWidget::RefreshSuccesfullDonation(const std::string& requestTeamId, int64_t amount)
{
    // Looked up again, since newer data may have come during the wait and no longer hold this
    // request.
    if (DonationRequest* request = m_donationData->Requests.Find(requestTeamId)) {
        // A gift of 4 on a request filled 6 of 10 makes it full, and the refresh then leaves its
        // row out.
        request->RequestFilled += amount;
        request->Donations.Set(m_playerId, TeamDonation{amount});
    }
    RefreshDonations();
}

void ClubMessageBoardWidget::RefreshUnsuccesfulDonation(const std::string& requestTeamId, const std::string& error)
{
    // Marked as full, so the row goes at once. After another error this leaves the request as it
    // was.
    if (DonationRequest* request = m_donationData->Requests.Find(requestTeamId); request && error == kAlreadyFilled)
        request->RequestFilled = request->Request;
    RefreshDonations();
}
