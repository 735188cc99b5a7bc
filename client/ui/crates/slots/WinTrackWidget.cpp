#include "client/ui/crates/slots/WinTrackWidget.h"

#include "client/audio/MenuAudioEvents.h"
#include "client/common/Localization.h"
#include "client/common/TimeSpanExtensions.h"
#include "client/rules/core/ServerTime.h"
#include "client/rules/core/commands/CrateCommands.h"
#include "client/rules/economy/CrateFunctions.h"
#include "client/rules/economy/CurrencyFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/NetworkConnectionManager.h"
#include "client/session/RewardClaims.h"
#include "client/session/Tuning.h"
#include "client/ui/crates/packs/CardPackDetailsPopupScreen.h"
#include "client/ui/crates/packs/CardPackImageWidget.h"
#include "client/ui/crates/reveal/OpenCrateScreen.h"
#include "client/ui/framework/GenericPopupScreen.h"
#include "client/ui/framework/currency/CurrencyText.h"
#include "client/ui/store/StoreScreen.h"
#include "engine/assets/Instantiate.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/Text.h"

REGISTER_CLASS(WinTrackWidget);

using namespace GameServer;

void WinTrackWidget::Init(const std::shared_ptr<GameServerManager::GameStateApi>& gamestate, int worldIndex)
{
    const CrateFunctions crates = gamestate->Crates();
    if (!crates.GetIsWinTrackEnabled())
        return Owner()->SetActive(false);

    m_gamestate = gamestate;
    m_worldIndex = worldIndex;
    while (std::ssize(m_progressPips) < crates.GetWinTrackRewardThreshold())
        m_progressPips.push_back(Instantiate(m_progressPips.at(0), m_progressParent));
    Refresh();
    StartTimer();
}

void WinTrackWidget::Refresh()
{
    const CrateFunctions crates = m_gamestate->Crates();
    const int progress = crates.GetWinTrackProgress(m_worldIndex);
    const int pips = static_cast<int>(m_progressPips.size());
    for (int i = 0; i < pips; ++i)
        m_progressPips[i]->SetActive(i < progress);

    if (crates.GetNextWinTrackCrateKey(m_worldIndex).empty())
        m_gamestate->ExecuteCommand(CommandApi::Crates::RollWinTrackCrates());
    m_crateKey = crates.GetNextWinTrackCrateKey(m_worldIndex);
    m_resetTime = crates.GetWinTracksResetTime();
    m_rewardWidget->SetData(m_gamestate, m_crateKey);
    ShowRewardAvailable(false);
    ShowBubble(pips - progress);
    ShowPaythrough();
}

void WinTrackWidget::ShowRewardAvailable(bool show)
{
    m_rewardAvailableBacking->SetActive(show);
    m_rewardGlow->SetActive(show);
}

void WinTrackWidget::ShowBubble(int missingWins)
{
    m_bubbleContainer->SetActive(missingWins == 1 || missingWins == 2);
    m_bubbleText->SetText(missingWins == 1 ? Localization::Get("WIN_TRACK_ONE_MORE_WIN")
                                           : Format(Localization::Get("WIN_TRACK_MORE_WINS"), missingWins));
}

void WinTrackWidget::ShowPaythrough()
{
    const CrateFunctions crates = m_gamestate->Crates();
    const auto [currencyKey, amount] = crates.GetWinTrackPaythroughCost(m_worldIndex);
    const bool isForSale = !crates.CanClaimWinTrackCrate(m_worldIndex) && !currencyKey.empty();
    m_paythroughButton->Owner()->SetActive(isForSale);
    if (!isForSale)
        return;
    m_paythroughCurrencyType = CurrencyDict::GetCurrencyEnum(currencyKey);
    m_paythroughCurrencyAmount = amount;
    m_paythroughButton->SetPrice(m_paythroughCurrencyType, amount);
}

void WinTrackWidget::StartTimer()
{
    m_timer.Stop();
    if (m_gamestate)
        m_timer = StartRoutine(RunTimer());
}

Routine WinTrackWidget::RunTimer()
{
    while (true) {
        if (m_resetTime < ServerTime::UtcNow()) {
            // The track of another world may have been first.
            if (m_gamestate->Crates().ShouldResetWinTracks())
                m_gamestate->ExecuteCommand(CommandApi::Crates::ResetWinTracks());
            Refresh();
        }
        const TimeSpan remaining = std::max(m_resetTime - ServerTime::UtcNow(), TimeSpan());
        m_timerText->SetText(
            Format(Localization::Get("WIN_TRACK_PROGRESS_TIMER"), TimeSpanExtensions::PrettyFormat(remaining)));
        co_await Seconds{1};
    }
}

Routine WinTrackWidget::DoWinTrackRewardPresentation()
{
    co_await Seconds{0.75f};
    ShowRewardAvailable(true);
    Tuning::menuAudio()->presentation.wintrackSting.Play();
    co_await Seconds{1};
}

void WinTrackWidget::UI_OnCardPackPressed()
{
    CardPackDetailsPopupScreen::Show(m_crateKey);
}

void WinTrackWidget::UI_OnPaythroughButtonPressed()
{
    if (!NetworkConnectionManager::Instance()->IsOnline(true))
        return;
    const std::string title = Localization::Get("WIN_TRACK_CONFIRM_PAYTHROUGH_HEADER");
    const std::string icon = Format("<sprite name=\"Currency{0}\" color=\"#FFFFFF\">", m_paythroughCurrencyType);
    const int price = m_paythroughCurrencyAmount;

    if (m_gamestate->Crates().CanAffordWinTrackPaythrough(m_worldIndex)) {
        const std::string question = Format(Localization::Get("WIN_TRACK_CONFIRM_PAYTHROUGH"), price, icon, price);
        GenericPopupScreen::Show(title, question, false, true);
        GenericPopupScreen::SetOnConfirmButtonText(Localization::Get("WIN_TRACK_CONFIRM_PAYTHROUGH_BUTTON"));
        GenericPopupScreen::SetOnConfirmAction({this, &WinTrackWidget::OnConfirmPaythrough});
        Tuning::menuAudio()->buttonSpendGems.Play();
        return;
    }
    const int64_t missing = price - m_gamestate->Currency().GetBalance(EnumName(m_paythroughCurrencyType));
    const std::string refusal = Format(Localization::Get("WIN_TRACK_INSUFFICIENT_FUNDS_PAYTHROUGH"), icon, missing);
    GenericPopupScreen::Show(title, refusal, true, false);
    GenericPopupScreen::SetOnConfirmButtonText(Localization::Get("WIN_TRACK_INSUFFICIENT_FUNDS_PAYTHROUGH_BUTTON"));
    GenericPopupScreen::SetOnConfirmAction(&OnGoToShopPressed);
}

void WinTrackWidget::OnGoToShopPressed()
{
    StoreScreen::Show(false, StoreScreen::StoreSection::PremiumOffers, false);
}

void WinTrackWidget::OnConfirmPaythrough()
{
    m_gamestate->ExecuteCommand(CommandApi::Crates::PaythroughWinTrackCrate{.worldIndex = m_worldIndex});
    RewardClaims::AwaitRewards("PaythroughWinTrackCrate",
                               [track = Ref<WinTrackWidget>(this)](const std::optional<GrantedRewards>& rewards) {
                                   if (track)
                                       track->Refresh();
                                   if (rewards)
                                       OpenCrateScreen::Show(rewards, Tuning::crateVisual()->OfCrate(rewards->rewardId),
                                                             {}, PendingReward::Type::NoType);
                               });
}
