#include "client/ui/progression/pass/SeasonPassPopups.h"

#include "client/audio/MenuAudioEvents.h"
#include "client/common/Localization.h"
#include "client/rules/core/ServerTime.h"
#include "client/rules/core/commands/SeasonPassCommands.h"
#include "client/rules/economy/CardFunctions.h"
#include "client/rules/economy/SeasonPassFunctions.h"
#include "client/rules/economy/StoreFunctions.h"
#include "client/services/Analytics.h"
#include "client/session/GameStateApi.h"
#include "client/ui/framework/SlamPresentation.h"
#include "client/ui/framework/texts/TimerText.h"
#include "client/ui/progression/pass/SeasonPassScreen.h"
#include "engine/core/RegisterClass.h"
#include "engine/render/Particles.h"
#include "engine/tween/Tweens.h"

REGISTER_CLASS(SeasonPassStartedPopupScreen);
REGISTER_CLASS(SeasonPassUnlockedPopupScreen);
REGISTER_CLASS(SeasonPassSalaryCapInfoPopupScreen);
REGISTER_CLASS(SeasonPassExpiredPopupScreen);
REGISTER_CLASS(SeasonPassInfoPopupScreen);

using namespace GameServer;

void SeasonPassStartedPopupScreen::OnOpen()
{
    GamePopup::OnOpen();
    SetupScreen();
}

void SeasonPassStartedPopupScreen::OnRefresh()
{
    GamePopup::OnRefresh();
    SetupScreen();
}

void SeasonPassStartedPopupScreen::SetupScreen()
{
    gamestate()->ExecuteCommand(CommandApi::SeasonPassCommands::SeasonPassShown{});
    Analytics::SeasonPassParticipation(*gamestate());
    m_seasonStartCurrency->SetText(
        Format("{0} <sprite name=CurrencySeasonTicket>", gamestate()->SeasonPass().GetStartingTickets()));

    Tweens::KillAll(m_dialogPanel);
    m_dialogPanel->SetLocalScale({0.2f, 0.2f, 0.2f});
    Tweens::Scale(m_dialogPanel, 1, 0.5f).With(Ease::OutBounce);
    m_timerRoutine.Stop();
    m_timerRoutine = StartRoutine(CountDown());
}

Routine SeasonPassStartedPopupScreen::CountDown()
{
    const SeasonPassFunctions pass = gamestate()->SeasonPass();
    // Once a season is over, the time remaining is already that of the next.
    do {
        m_seasonTimer->SetTime(pass.GetTimeRemaining(),
                               {.formatStringForFinalResult = Localization::Get("SEASON_PASS_SEASON_TIMER")});
        co_await Seconds{0.5f};
    } while (pass.GetTimeRemaining() > TimeSpan() && !pass.IsUpdateRequired(ServerTime::UtcNow()));
    Close();
}

void SeasonPassStartedPopupScreen::OnBackPressed()
{
    Close();
    SeasonPassScreen::Show();
}

void SeasonPassUnlockedPopupScreen::OnOpen()
{
    GamePopup::OnOpen();
    SetupScreen();
}

void SeasonPassUnlockedPopupScreen::OnRefresh()
{
    GamePopup::OnRefresh();
    SetupScreen();
}

void SeasonPassUnlockedPopupScreen::SetupScreen()
{
    m_presentationRoutine.Stop();
    m_presentationRoutine = StartRoutine(Present());
}

Routine SeasonPassUnlockedPopupScreen::Present()
{
    m_presentation->Owner()->SetActive(false);
    m_confetti->Owner()->SetActive(false);
    co_await NextFrame{};
    m_presentation->Owner()->SetActive(true);
    m_presentation->StartTweenPresentation(true);
    co_await Seconds{0.3f};
    audioEvents()->gamemodeunlock.seasonpassUnlocked.Play();
    co_await Seconds{0.5f};
    m_confetti->Owner()->SetActive(true);
    m_confetti->Play();
    co_await Seconds{2};
    Close();
}

void SeasonPassSalaryCapInfoPopupScreen::OnOpen()
{
    GamePopup::OnOpen();
    m_salaryCapDescText->SetText(Format(Localization::Get("UI_DESC_INCREASED_SALARY_CAP"),
                                        gamestate()->Cards().GetTemporarySeasonPassSalaryCapAmount()));
}

void SeasonPassSalaryCapInfoPopupScreen::OnBackPressed()
{
    Close();
    SeasonPassUnlockedPopupScreen::Show();
}

void SeasonPassExpiredPopupScreen::Open(const Callback<>& onClose)
{
    if (const Ref<SeasonPassExpiredPopupScreen> popup = GamePopup::Open())
        popup->m_closeAction = onClose;
    else
        onClose();
}

void SeasonPassExpiredPopupScreen::OnOpen()
{
    GamePopup::OnOpen();
    const SeasonPassFunctions pass = gamestate()->SeasonPass();
    m_temporaryBonusText->SetText(Format("+${0}", gamestate()->Cards().GetTemporarySeasonPassSalaryCapAmount()));
    m_purchaseSeasonPassPopupButton->SetActive(pass.IsEnabled(ServerTime::UtcNow()) && !pass.HasPurchasedSeasonPass());
}

void SeasonPassExpiredPopupScreen::OnRefresh()
{
    GamePopup::OnRefresh();
    if (gamestate()->SeasonPass().HasPurchasedSeasonPass())
        Close();
}

void SeasonPassExpiredPopupScreen::OnClose()
{
    GamePopup::OnClose();
    std::exchange(m_closeAction, {})();
}

void SeasonPassExpiredPopupScreen::PurchaseSeasonPassPopup()
{
    SeasonPassScreen::OpenPurchasePopup(gamestate()->Store().GetActiveSeasonPassIAPOffer(), {});
}

void SeasonPassInfoPopupScreen::OnOpen()
{
    GamePopup::OnOpen();
    m_iconContainer->SetActive(gamestate()->Store().IsAdPassOffer(gamestate()->SeasonPass().GetSpecialOffer()));
}
