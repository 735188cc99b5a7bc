// What the results screen shows, one thing after another, once the rules have ended the match.

#include "client/audio/AudioManagerBehaviour.h"
#include "client/audio/MenuAudioEvents.h"
#include "client/common/CoroutineManager.h"
#include "client/common/Localization.h"
#include "client/match/engine/PostMatchData.h"
#include "client/match/presentation/tutorial/Tutorial.h"
#include "client/rules/competition/MetagameFunctions.h"
#include "client/rules/economy/AdFunctions.h"
#include "client/rules/economy/BatFunctions.h"
#include "client/rules/economy/CardFunctions.h"
#include "client/rules/economy/CrateFunctions.h"
#include "client/rules/economy/TrophyFunctions.h"
#include "client/services/ads/AdManager.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "client/ui/collection/lineup/BatWidgets.h"
#include "client/ui/crates/results/MatchPotWidget.h"
#include "client/ui/crates/results/MatchResultsScreen.h"
#include "client/ui/crates/results/ScoreBox.h"
#include "client/ui/framework/DynamicImage.h"
#include "client/ui/framework/DynamicImageSlamPresentation.h"
#include "client/ui/framework/currency/EnergyHeader.h"
#include "client/ui/framework/layout/RectTransformExtension.h"
#include "client/ui/framework/visuals/ItemVisuals.h"
#include "client/ui/modes/race/BigSwingRaceWidget.h"
#include "client/ui/store/BankButton.h"
#include "client/ui/store/offers/SpecialOfferPurchasePopupScreen.h"
#include "client/ui/store/videos/PostMatchVideoOffers.h"
#include "client/ui/store/videos/RewardedVideo.h"
#include "engine/assets/Instantiate.h"
#include "engine/base/Finally.h"
#include "engine/base/Log.h"
#include "engine/base/Rounding.h"
#include "engine/render/Particles.h"
#include "engine/text/Text.h"
#include "engine/tween/Tweens.h"
#include "engine/ui/Image.h"

using namespace GameServer;
using RectTransformExtension::TweenExplodeAndSeek;

namespace {

constexpr int64_t kMostCoins = 20;
constexpr int kFewestXPIcons = 20;
constexpr int kMostXPIcons = 60;
constexpr float kCoinSeekTime = 0.5f;
constexpr float kLandedCrateScale = 0.5f;

int64_t AmountOf(CurrencyType currency, const MatchResults& results)
{
    return results.rewards.currency.ValueOr(currency, 0);
}

int64_t Coins(const MatchResults& results)
{
    return AmountOf(CurrencyType::Regular, results);
}

int64_t CoinsBeforeBatBonus(const MatchResults& results)
{
    return Coins(results) - (results.batTournamentData ? results.batTournamentData->bonusCoins : 0);
}

bool IsRacing()
{
    const MetagameFunctions metagame = gamestate()->Metagame();
    return metagame.IsMetagameEnabled() && !metagame.GetActiveMetagame().empty() && !Tutorial::IsActive();
}

Tween AnimateMatchPot(Ref<MatchPotWidget> pot, int64_t from, int64_t to, float seconds = 0.3f)
{
    const auto show = [pot](float value) { pot->SetValueText(RoundTowardZero<int64_t>(value)); };
    return Tweens::Number(static_cast<float>(from), static_cast<float>(to), seconds, {pot.Get(), show})
        .With(Ease::InSine);
}

void Drain(Ref<MatchPotWidget> pot, int64_t from)
{
    AnimateMatchPot(pot, from, 0, 0.15f);
}

Tween ScaleIn(Ref<Transform> part)
{
    part->Owner()->SetActive(true);
    part->SetLocalScale({});
    return Tweens::Scale(part, 1, 0.3f).With(Ease::OutBack);
}

Ref<Transform> IconOf(Ref<MatchPotWidget> pot)
{
    return pot->GetIcon()->GetTransform();
}

// A pot shows only while it holds something.
Tween Fill(Ref<MatchPotWidget> pot, int64_t amount)
{
    if (amount > 0)
        ScaleIn(pot->GetTransform());
    return AnimateMatchPot(pot, 0, amount);
}

void PutAway(Ref<MatchPotWidget> pot)
{
    Tweens::Scale(pot->GetTransform(), 0, 0.2f).With(Ease::InBack).OnComplete(pot.Get(), [pot] {
        pot->Owner()->SetActive(false);
    });
}

Ref<DynamicImageSlamPresentation> CopyOf(Ref<DynamicImageSlamPresentation> model)
{
    return Instantiate(model, model->Owner()->Parent());
}

auto& Sounds()
{
    return Tuning::menuAudio()->matchResultsScreen;
}

void PlaySoundOf(BatTournament::RewardGroup group)
{
    FMODEventWrapper* const sounds[] = {nullptr, &Sounds().rewardPerecntGroupA, &Sounds().rewardPerecntGroupB,
                                        &Sounds().rewardPerecntGroupC};
    if (const auto index = static_cast<size_t>(group); index < std::size(sounds) && sounds[index])
        sounds[index]->Play();
}

} // namespace

Routine MatchResultsScreen::PresentRewards()
{
    const bool isRacing = IsRacing();
    PreparePresentation();
    PrepareRace(isRacing);
    CoroutineManager::StartCoroutine(UnloadGameplayScene());

    PresentResult();
    co_await Seconds{1};
    m_scorePanel->GetUserScoreBox()->ShowWinnerEffects(m_postMatchData->victory());
    m_scorePanel->GetOpponentScoreBox()->ShowWinnerEffects(!m_postMatchData->victory() && !m_postMatchData->tie());
    if (m_shouldTrackTrophies)
        co_await AnimateTrophyChange();

    co_await PresentCoins(isRacing ? AmountOf(CurrencyType::Fame, m_results) : 0);
    co_await OfferBonusReward();
    PresentXPAndTokens();
    co_await Seconds{0.3f};

    co_await AnimateBatBonus(m_scorePanel->GetUserScoreBox(), m_results, m_videoCoins);
    co_await AnimateBatBonus(m_scorePanel->GetOpponentScoreBox(), m_opponentResults, 0);
    co_await AnimateChallengeCoins();
    if (m_results.matchWinCrateReward)
        co_await AnimateRewardCrate(m_results.matchWinCrateReward->crateKey);
    else if (m_postMatchData->victory() && m_shouldTrackTrophies &&
             gamestate()->Crates().AreAllMatchWinCrateSlotsFull())
        ShowMissedCrate();
    if (m_showPracticeButton)
        co_await PresentPracticeButton();
    if (!m_results.popularGearOffer.empty())
        SpecialOfferPurchasePopupScreen::Show(m_results.popularGearOffer, -1, true, {});

    co_await ScaleIn(m_tapToContinueText);
    m_presentationComplete = true;
}

void MatchResultsScreen::PreparePresentation()
{
    for (const Ref<Component>& part : std::initializer_list<Ref<Component>>{
             m_dynamicCurrencyHeader, m_smallCardPackTarget, m_effects, m_batEffects, m_explosionParticleEffect,
             m_tapToContinueText, m_bonusRewardButtons, m_matchPotWidget, m_famePotWidget})
        part->Owner()->SetActive(false);
    if (m_landedCrate)
        m_landedCrate->Destroy();
    m_smallCardPackTarget->Owner()->Parent()->SetActive(false);
    m_crateNameText->SetText("");
    m_matchPotWidget->Init();
    ShowPlayersPot(Coins(m_results) > 0);
    m_scorePanel->GetOpponentScoreBox()->ShowMatchPotWidget(Coins(m_opponentResults) > 0);
}

void MatchResultsScreen::ShowPlayersPot(bool hasCoins)
{
    m_scorePanel->GetUserScoreBox()->ShowMatchPotWidget(hasCoins);
    m_encouragement->SetActive(!hasCoins && !m_postMatchData->victory());
    const bool hasRoom = !gamestate()->Crates().AreAllMatchWinCrateSlotsFull();
    m_encouragement->GetComponentInChildren<Text>(Inactive::Include)
        ->SetText(Localization::Get(hasRoom ? "MATCH_RESULTS_ENCOURAGEMENT" : "MATCH_RESULTS_MAKE_ROOM"));
}

void MatchResultsScreen::ShowMissedCrate()
{
    m_smallCardPackTarget->Owner()->SetActive(true);
    m_smallCardPackTarget->Owner()->Parent()->SetActive(true);
    m_crateNameText->SetText(Localization::Get("MATCH_RESULTS_SLOTS_FULL"));
}

void MatchResultsScreen::PrepareRace(bool isRacing)
{
    m_bigSwingRaceWidget->Owner()->SetActive(isRacing);
    m_bigSwingRaceWidget->Owner()->Parent()->SetActive(isRacing);
    m_batBonusWidget->Owner()->SetActive(false);
    if (!isRacing)
        return;
    m_famePotWidget->Init();
    m_bigSwingRaceWidget->GetRectTransform()->SetAnchoredPosition({-30, 500});
    m_bigSwingRaceWidget->Init(true, false);

    const MetagameFunctions metagame = gamestate()->Metagame();
    const std::string race = metagame.GetActiveMetagame();
    const std::string bat = gamestate()->Bats().GetLastUsedBat();
    const std::optional<BatBonus> bonus = metagame.GetBatBonus(race, bat);
    if (!bonus || std::ranges::count(metagame.GetBatIds(race), bat) == 0)
        return;
    m_batBonusWidget->Owner()->SetActive(true);
    m_batBonusWidget->Setup(bat, m_postMatchData->victory()
                                     ? Format(Localization::Get("BIG_SWING_RACE_BAT_WIN_BONUS"), bonus->first)
                                     : Format(Localization::Get("BIG_SWING_RACE_BAT_LOSS_BONUS"), bonus->second));
}

void MatchResultsScreen::PresentResult()
{
    auto& results = Sounds().presentationResults;
    auto& sounds = m_postMatchData->victory() ? results.win : m_postMatchData->tie() ? results.tie : results.lose;
    sounds.crowd.Play();
    // A developer also comes here from the menus.
    AudioManagerBehaviour::FadeMusic(1);
    sounds.music.Play();
    if (m_postMatchData->victory())
        m_winEffects->StartTweenPresentation(true);
    else
        ScaleIn(m_lossImage->GetTransform());
}

Routine MatchResultsScreen::AnimateTrophyChange()
{
    co_await m_scorePanel->GetUserScoreBox()->AnimateTrophyChange(0.2f, 0.8f, &Sounds().trophyTallyUp,
                                                                  &Sounds().trophyTallyDown);
    co_await m_scorePanel->GetOpponentScoreBox()->AnimateTrophyChange(0.2f, 0.8f, nullptr, nullptr);
    co_await Seconds{0.3f};
}

Routine MatchResultsScreen::PresentCoins(int64_t fame)
{
    if (fame > 0) {
        Tweens::MoveAnchored(m_bigSwingRaceWidget->GetRectTransform(), Axes::Y(-25), 0.3f);
        co_await Seconds{0.3f};
        Fill(m_famePotWidget, fame);
    }
    const Ref<BankButton> bank = BankButton::Instance();
    if (bank)
        bank->Show(nullptr, 0.5f, false, false);
    co_await Fill(m_matchPotWidget, Coins(m_results) + Coins(m_opponentResults));
    co_await Seconds{0.3f};

    const bool isBankShowing = bank && bank->IsShowing();
    const Tween toPlayer = AnimateCoins(*m_scorePanel->GetUserScoreBox(), CoinsBeforeBatBonus(m_results), 0, true);
    const Tween toOpponent =
        AnimateCoins(*m_scorePanel->GetOpponentScoreBox(), CoinsBeforeBatBonus(m_opponentResults), 0, true);
    Tween toBank, toRace;
    if (isBankShowing && Coins(m_results) > 0)
        toBank = FlyCoins(IconOf(m_matchPotWidget), bank->CoinIcon(), Coins(m_results), kCoinSeekTime);
    if (fame > 0) {
        toRace = FlyCoins(IconOf(m_famePotWidget), m_bigSwingRaceWidget->animationFameIcon, fame, 1.25f);
        Drain(m_famePotWidget, fame);
    }
    Sounds().matchPotTally.Play();

    co_await toPlayer;
    co_await toOpponent;
    co_await toBank;
    if (isBankShowing)
        BankButton::Hide(false);
    co_await toRace;
    PutAway(m_matchPotWidget);
    PutAway(m_famePotWidget);
}

Tween MatchResultsScreen::AnimateCoins(const ScoreBox& box, int64_t target, int64_t start, bool drain,
                                       Ref<Transform> source)
{
    if (target < 1)
        return {};
    const Ref<MatchPotWidget> pot = box.GetMatchPotWidget();
    const float share = static_cast<float>(target - start) / static_cast<float>(std::min(kMostCoins, target));
    pot->SetFinalValue(start);
    if (drain)
        Drain(m_matchPotWidget, target - start);
    return FlyCoins(source ? source : IconOf(m_matchPotWidget), pot->GetIcon()->GetTransform(), target, kCoinSeekTime,
                    {pot.Get(), [pot, share] { pot->IncrementDisplayValue(share); }})
        .OnComplete(pot.Get(), [pot, target] { pot->SetFinalValue(target); });
}

Tween MatchResultsScreen::FlyCoins(Ref<Transform> source, Ref<Transform> target, int64_t amount, float seekTime,
                                   const Callback<>& onArrival)
{
    const Vector3 start = source->Position();
    m_explosionParticleEffect->Owner()->SetActive(true);
    m_explosionParticleEffect->GetTransform()->SetPosition(start);
    m_explosionParticleEffect->Play();
    return TweenExplodeAndSeek(target, {.startPosition = start,
                                        .explosionOffset = {0, 50},
                                        .count = std::min(kMostCoins, amount),
                                        .seekTime = seekTime,
                                        .radius = 50,
                                        .onItemReachedTarget = onArrival,
                                        .parent = m_presentationTransform});
}

Routine MatchResultsScreen::OfferBonusReward()
{
    const bool hasCoinsToOffer =
        m_results.bonusRewardOffer && m_results.bonusRewardOffer->ValueOr(CurrencyType::Regular, 0) > 0;
    if (!hasCoinsToOffer || !gamestate()->Ads().IsPostGameBonusAdOfferEnabled() ||
        !AdManager::Instance()->IsAdAvailable())
        co_return co_await OfferTrophiesBack();

    m_adOfferUp = true;
    LabelBonusOffer();
    // The offer takes its place.
    m_matchPotInfoContainer->Owner()->SetActive(false);
    co_await ScaleIn(m_bonusRewardButtons);
    co_await Until([&] { return !m_adOfferUp; });
    if (m_selectedAdOffer)
        co_await WatchBonusVideo();
    co_await Tweens::Scale(m_bonusRewardButtons, 0, 0.3f).With(Ease::InBack);
    m_bonusRewardButtons->Owner()->SetActive(false);
    m_matchPotInfoContainer->Owner()->SetActive(true);
    if (m_videoCoins < 1)
        co_return;

    // A bat's bonus has its own step, after this one.
    co_await PayMoreFromPot(m_videoCoins, CoinsBeforeBatBonus(m_results));
}

Routine MatchResultsScreen::PayMoreFromPot(int64_t coins, int64_t shown)
{
    ShowPlayersPot(true);
    Fill(m_matchPotWidget, coins);
    co_await Seconds{0.3f};
    Sounds().matchPotTally.Play();
    co_await AnimateCoins(*m_scorePanel->GetUserScoreBox(), shown + coins, shown, true);
    PutAway(m_matchPotWidget);
}

Routine MatchResultsScreen::OfferTrophiesBack()
{
    const auto& offer = m_results.regainTrophyOffer;
    if (m_postMatchData->victory() || !offer || offer->ValueOr(CurrencyType::Trophy, 0) < 1 ||
        !AdManager::Instance()->IsAdAvailable())
        co_return;
    m_adOfferUp = true;
    RegainMatchTrophiesSpecialOfferPopupScreen::Show({this, [this] { m_adOfferUp = false; }});
    co_await Until([&] { return !m_adOfferUp; });
    if (const int64_t regained = gamestate()->Trophies().GetTrophyCount() - m_newTrophyCount; regained > 0)
        m_scorePanel->GetUserScoreBox()->GiveTrophiesBack(regained);
}

void MatchResultsScreen::LabelBonusOffer()
{
    const bool victory = m_postMatchData->victory();
    const double multiplier = gamestate()->Ads().GetPostGameAdOfferMultiplier();
    m_bonusRewardText->SetText(
        Localization::Get(victory ? "MATCH_END_BONUS_REWARD_TEXT" : "MATCH_END_CONSOLATION_REWARD_TEXT"));
    m_multiplierText->Owner()->Parent()->SetActive(victory && multiplier > 1);
    m_multiplierText->SetText(Format(multiplier == std::floor(multiplier) ? "{0:0}x" : "{0:0.0}x", multiplier));
}

// A video that is watched pays, also when this screen does not live to show it.
Routine MatchResultsScreen::WatchBonusVideo()
{
    const auto coins = std::make_shared<std::optional<int64_t>>();
    const Callback<> onWatched = [coins] {
        *coins = 0;
        if (const auto granted = gamestate()->ExecuteCommand(CommandApi::ClaimPostGameVideoReward()))
            *coins = granted->currency.ValueOr(CurrencyType::Regular, 0);
    };
    RewardedVideo::Show("PostGameBonusAdOffer", onWatched, [coins] { *coins = 0; });
    co_await Until([&] { return coins->has_value(); });
    m_videoCoins = **coins;
}

void MatchResultsScreen::PresentXPAndTokens()
{
    const Ref<ScoreBox> box = m_scorePanel->GetUserScoreBox();
    if (m_results.xpGained >= 1)
        TweenExplodeAndSeek(m_xPIcon, {.startPosition = box->GetXPTransform()->Position(),
                                       .count = std::clamp(m_results.xpGained, kFewestXPIcons, kMostXPIcons),
                                       .parent = m_presentationTransform});
    if (const int64_t tokens = AmountOf(CurrencyType::GenericToken, m_results); tokens > 0) {
        m_dynamicCurrencyHeader->Owner()->SetActive(true);
        m_dynamicCurrencyHeader->SetCurrency("GenericToken");
        m_dynamicCurrencyHeader->StartPresentCurrencyChange(tokens, box->GetTransform()->Position());
    }
    if (!gamestate()->Cards().IsTeamMaxXP())
        m_xPProgressButton->DoXPAddedAnimation(m_preTeam, m_results.xpGained, nullptr);
}

Routine MatchResultsScreen::AnimateBatBonus(Ref<ScoreBox> box, MatchResults results, int64_t videoCoins)
{
    const auto& bonus = results.batTournamentData;
    if (!bonus || bonus->batRewardBonus <= 0)
        co_return;
    co_await Seconds{0.2f};
    PlaySoundOf(bonus->rewardGroup);

    const Ref<DynamicImageSlamPresentation> slam = CopyOf(m_batEffects);
    const Finally remove([&] {
        if (slam)
            slam->Owner()->Destroy();
    });
    slam->GetComponent<BatBonusRewardWidget>()->Setup(bonus->batId, bonus->bonusCoins, bonus->batRewardBonus);
    co_await slam->StartTweenPresentation(true);
    co_await Seconds{0.3f};

    Sounds().matchrewardSwish.Play();
    Tweens::Scale(slam->GetTransform(), 0.1f, 0.2f);
    co_await Tweens::Move(slam->GetTransform(), box->GetBatImagePosition(), 0.2f);
    slam->Owner()->SetActive(false);

    Sounds().matchPotTally.Play();
    const int64_t total = Coins(results) + videoCoins;
    co_await AnimateCoins(*box, total, total - bonus->bonusCoins, false);
    co_await Seconds{0.5f};
}

// They come from the race's track, which is gone if the race has ended since the match began.
Routine MatchResultsScreen::AnimateChallengeCoins()
{
    if (m_results.challengeCoins < 1)
        co_return;
    const int64_t shown = Coins(m_results) + m_videoCoins;
    if (!m_bigSwingRaceWidget->Owner()->IsActiveInHierarchy())
        co_return co_await PayMoreFromPot(m_results.challengeCoins, shown);
    ShowPlayersPot(true);
    Sounds().matchPotTally.Play();
    co_await AnimateCoins(*m_scorePanel->GetUserScoreBox(), shown + m_results.challengeCoins, shown, false,
                          m_bigSwingRaceWidget->animationFameIcon);
}

Routine MatchResultsScreen::AnimateRewardCrate(std::string crateKey)
{
    auto* const visual = Tuning::crateVisual()->OfCrate(crateKey);
    if (!visual)
        co_return Log::Error(Format("No visual data exists for pack '{0}'", crateKey));

    const Ref<DynamicImageSlamPresentation> slam = CopyOf(m_effects);
    m_landedCrate = slam->Owner();
    m_smallCardPackTarget->Owner()->Parent()->SetActive(true);
    slam->SetSprite(Localization::Get(visual->spriteAssetLoc));
    visual->stinger.Play();
    co_await slam->StartTweenPresentation(true);

    Sounds().matchrewardSwish.Play();
    Tweens::Scale(slam->GetTransform(), kLandedCrateScale, 0.2f);
    co_await Tweens::Move(slam->GetTransform(), m_smallCardPackTarget->Position(), 0.2f);
    slam->GetEffectsParent()->SetActive(false);
    m_crateNameText->SetText(Localization::Get(visual->NameLoc));
}

Routine MatchResultsScreen::PresentPracticeButton()
{
    const float screenWidth = GetRectTransform()->GetRect().size.x;
    m_matchPotInfoContainer->Owner()->SetActive(false);
    m_practiceButton->Owner()->SetActive(true);
    m_practiceButton->SetAnchoredPosition(m_practiceButtonStartPos + Vector2{screenWidth, 0});
    co_await Tweens::MoveAnchored(m_practiceButton, m_practiceButtonStartPos, 0.5f).With(Ease::InOutBounce);
}
