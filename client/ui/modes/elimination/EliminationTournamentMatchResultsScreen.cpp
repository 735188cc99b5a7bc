#include "client/ui/modes/elimination/EliminationTournamentMatchResultsScreen.h"

#include "client/audio/MenuAudioEvents.h"
#include "client/common/Localization.h"
#include "client/match/engine/PostMatchData.h"
#include "client/match/engine/PreMatchData.h"
#include "client/rules/competition/EliminationTournamentFunctions.h"
#include "client/rules/economy/CrateFunctions.h"
#include "client/services/Analytics.h"
#include "client/session/GameManager.h"
#include "client/session/GameStateApi.h"
#include "client/session/QSDKNimbusRequest.h"
#include "client/session/RewardClaims.h"
#include "client/ui/crates/results/MatchResultsScreen.h"
#include "client/ui/crates/reveal/OpenCrateScreen.h"
#include "client/ui/framework/CurrencyHeaderWidget.h"
#include "client/ui/framework/DynamicImage.h"
#include "client/ui/framework/DynamicImageSlamPresentation.h"
#include "client/ui/framework/HeaderPanelWidget.h"
#include "client/ui/framework/LoadingScreen.h"
#include "client/ui/modes/Tournaments.h"
#include "client/ui/modes/elimination/EliminationTournament.h"
#include "client/ui/modes/elimination/EliminationTournamentScreen.h"
#include "engine/base/Format.h"
#include "engine/core/Clock.h"
#include "engine/core/RegisterClass.h"
#include "engine/render/Particles.h"
#include "engine/text/Text.h"
#include "engine/tween/Tweens.h"

REGISTER_CLASS(EliminationTournamentMatchResultsScreen);

using namespace GameServer;
using ResultsScreen = EliminationTournamentMatchResultsScreen;

namespace {

constexpr CurrencyType kShownCurrencies[] = {CurrencyType::Premium, CurrencyType::Regular, CurrencyType::EventToken,
                                             CurrencyType::GenericToken, CurrencyType::PremiumToken};

EliminationTournamentFunctions Run()
{
    return gamestate()->EliminationTournament();
}

bool HasRungsLeft()
{
    const EliminationTournamentFunctions run = Run();
    return run.GetWins() <
           run.GetTotalMatchesCount(run.GetCurrentSelectedEventKey(), run.GetCurrentSelectedDifficulty());
}

bool HasCards(const GrantedRewards& reward)
{
    return !reward.rewardId.empty() && gamestate()->Crates().GetTotalCardCount(reward.rewardId, false) > 0;
}

// None for a reward that shows as a crate.
std::optional<std::pair<CurrencyType, int64_t>> AsCurrency(const GrantedRewards& reward)
{
    if (HasCards(reward))
        return std::nullopt;
    for (const CurrencyType currency : kShownCurrencies)
        if (const int64_t amount = reward.currency.ValueOr(currency, 0); amount > 0)
            return std::pair(currency, amount);
    return std::nullopt;
}

// What a crate holds is paid already, and must not show before the crate is open.
void HoldBackInHeader(const GrantedRewards& reward)
{
    for (const Ref<CurrencyHeaderWidget>& counter :
         {HeaderPanelWidget::GetCoinsWidget(), HeaderPanelWidget::GetGemsWidget()})
        counter->HoldBack(reward.currency.ValueOr(counter->GetCurrencyType(), 0));
}

} // namespace

void ResultsScreen::Show()
{
    const Ref<ResultsScreen> screen = Open();
    screen->Prepare();
    screen->EndMatch();
    Clock::SetTimeScale(1);
}

void ResultsScreen::ShowEliminated()
{
    const Ref<ResultsScreen> screen = Open();
    screen->Prepare();
    screen->SetupEliminated();
}

void ResultsScreen::Prepare()
{
    m_opsReward.reset();
    m_isClaimed = false;
    m_eventBanner->SetSpriteName(EliminationTournament::BannerOf(Run().GetCurrentSelectedEventKey()));
    ShowLayout(nullptr);
}

void ResultsScreen::EndMatch()
{
    LoadingScreen::Show(Localization::Get("LEADERBOARD_ENTRY_LOADING"), true);
    PostMatchData& match = *GameManager::Instance()->postMatchData;
    const auto [playerStats, opponentStats] = MatchResultsScreen::StatsForTheRules(match);
    const auto ended = gamestate()->EndMatch(playerStats, opponentStats, {this, &ResultsScreen::OnMatchEnded});
    match.results = ended ? std::optional(ended->player) : std::nullopt;
}

void ResultsScreen::OnMatchEnded(bool success, const JSONNode& answer, const std::string&)
{
    if (success && answer)
        m_opsReward = GrantedRewards::FromJSONNode(answer);
    const bool isReloaded = TryRead([] { GameServerManager::LoadGameState(false, false); });
    LoadingScreen::Hide();
    if (!success || !isReloaded)
        return RewardClaims::ShowNetworkError();

    if (GameManager::Instance()->postMatchData->victory())
        SetupWin();
    else if (Run().HasToBuyBack(Run().GetCurrentSelectedEventId()))
        SetupEliminated();
    else
        SetupFail();
    audioEvents()->CheckAndStartMenuMusic();
}

void ResultsScreen::ShowLayout(Ref<SceneObject> shown)
{
    for (const Ref<SceneObject>& layout : {m_winLayout, m_failLayout, m_eliminatedLayout})
        layout->SetActive(layout == shown);
    m_titleEffects->Owner()->SetActive(false);
}

void ResultsScreen::SetupWin()
{
    ShowLayout(m_winLayout);
    m_claimButtonText->SetText(Localization::Get(m_opsReward ? "CLAIM" : "CONTINUE_TEXT"));
    m_effects->Owner()->SetActive(m_opsReward.has_value());
    if (m_opsReward)
        PresentReward();

    const int wins = Run().GetWins();
    m_winRoundInfo->SetText(ToText(wins));
    if (!HasRungsLeft())
        return SetupCompleted(wins);
    m_winTitleInfo->SetText(Localization::Get("ELIMINATION_TOURNAMENT_WIN_TITLE"));
    m_winInfo->SetText(Format(Localization::Get("ELIMINATION_TOURNAMENT_WIN_INFO"), wins));
    m_winOpponentInfo->SetText(GameManager::PreMatch().players[1].name);
    audioEvents()->eventresults.progressSting.Play();
}

void ResultsScreen::PresentReward()
{
    HoldBackInHeader(*m_opsReward);
    if (const auto currency = AsCurrency(*m_opsReward)) {
        m_effects->SetupReward(std::nullopt, currency->first, static_cast<int>(currency->second));
        HeaderPanelWidget::GetCurrencyWidget(currency->first);
    } else {
        m_effects->SetupReward(m_opsReward->rewardId, CurrencyType::Regular, 0);
        if (auto* visual = Tournaments::VisualOfCrate(m_opsReward->rewardId))
            visual->stinger.Play();
    }
    m_effects->StartTweenPresentation(true);
    auto& sounds = audioEvents()->matchResultsScreen;
    (HasCards(*m_opsReward) ? sounds.eventrewardstingEventPack : sounds.eventrewardstingCoin).Play();
}

void ResultsScreen::SetupCompleted(int wins)
{
    m_winTitleInfo->SetText(Localization::Get("ELIMINATION_TOURNAMENT_COMPLETE_TITLE"));
    m_winInfo->SetText(Format(Localization::Get("ELIMINATION_TOURNAMENT_COMPLETE_INFO"), wins));
    m_winOpponentInfo->SetText(Localization::Get("ELIMINATION_TOURNAMENT_COMPLETE_CONGRATULATION"));
    for (const Ref<Particles>& confetti : m_confettiParticles)
        confetti->Play();
    m_titleEffects->Owner()->SetActive(true);
    Tweens::Scale(m_titleEffects, 0, 0.2f).From().Delay(0.2f).With(Ease::OutExpo);
    audioEvents()->eventresults.eliminatorEventvictorySting.Play();
}

void ResultsScreen::SetupFail()
{
    ShowLayout(m_failLayout);
    m_failInfo->SetText(Format(Localization::Get("ELIMINATION_TOURNAMENT_FAILED_INFO"), Run().GetWins()));
}

void ResultsScreen::SetupEliminated()
{
    ShowLayout(m_eliminatedLayout);
    m_eliminatedInfo->SetText(Format(Localization::Get("ELIMINATION_TOURNAMENT_ELIMINATED_INFO"), Run().GetWins() + 1));

    const CurrencyDict cost = EliminationTournament::NextBuyBackCost();
    const bool costsGems = cost.HasCurrency(CurrencyType::Premium);
    m_buybackCostGemIcon->SetActive(costsGems);
    m_buybackCostCoinIcon->SetActive(!costsGems);
    m_buybackCostInfo->SetText(ToText(cost.ValueOr(costsGems ? CurrencyType::Premium : CurrencyType::Regular, 0)));
    audioEvents()->eventresults.eliminatedSting.Play();
}

void ResultsScreen::OnClaimRewardButtonClicked()
{
    // A second tap, or one after a screen has cut the reward's presentation short, shows it no second time.
    if (!m_opsReward || std::exchange(m_isClaimed, true))
        return ReturnToLadder();
    if (const auto currency = AsCurrency(*m_opsReward)) {
        StartRoutine(FlyIntoHeader(currency->first, currency->second));
        return;
    }
    OpenCrateScreen::Show(
        m_opsReward, Tournaments::VisualOfCrate(m_opsReward->rewardId), [](const auto&, const auto&) { OnClaim(); },
        PendingReward::Type::NoType);
}

Routine ResultsScreen::FlyIntoHeader(CurrencyType currency, int64_t amount)
{
    HeaderPanelWidget::PresentCurrencyChange(currency, amount, m_effects->GetTransform()->Position(), false);
    co_await Seconds{1};
    OnClaim();
}

void ResultsScreen::OnClaim()
{
    ReturnToLadder();
    if (HasRungsLeft())
        audioEvents()->announcerVO.eliminatorMatchwin.Play();
}

void ResultsScreen::OnContinueButtonClicked()
{
    ReturnToLadder();
}

void ResultsScreen::OnBuybackButtonClicked()
{
    EliminationTournament::BuyBack(&ReturnToLadder);
}

void ResultsScreen::OnQuitButtonClicked()
{
    const EliminationTournamentFunctions run = Run();
    Analytics::forfeitEliminationTournament(run.GetCurrentSelectedEventId(), run.GetCurrentSelectedDifficulty(),
                                            run.GetWins());
    gamestate()->ExecuteCommand(CommandApi::ForfeitEliminationTournament{});
    ReturnToLadder();
}

void ResultsScreen::ReturnToLadder()
{
    EliminationTournamentScreen::Show(Run().GetCurrentSelectedEventKey(), Run().GetCurrentSelectedEventId(),
                                      OpsTuningType::EliminationTournament);
}
