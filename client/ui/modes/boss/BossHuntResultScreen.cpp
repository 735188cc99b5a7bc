/*
 * Closes a boss hunt match: reports the damage to the rules, then plays the outcome from banner to
 * rewards. FinishMatch hides the result parts, runs the command and waits for its rewards, whose
 * arrival starts DoPresentResults. That routine shows the banner, counts up the figures, runs the
 * bar on and hands the rewards to their panel; once they are through, the continue button appears.
 * The state before the match comes from the stored match data, because the rules have moved on by
 * then.
 */
#include "client/ui/modes/boss/BossHuntResultScreen.h"

#include "client/audio/MenuAudioEvents.h"
#include "client/common/Localization.h"
#include "client/match/engine/PreMatchData.h"
#include "client/rules/competition/BossHuntFunctions.h"
#include "client/rules/core/commands/EventCommands.h"
#include "client/session/GameManager.h"
#include "client/session/GameStateApi.h"
#include "client/session/RewardClaims.h"
#include "client/session/Tuning.h"
#include "client/session/UnsavedMatch.h"
#include "client/ui/collection/lineup/BatWidgets.h"
#include "client/ui/crates/progress/RewardPanel.h"
#include "client/ui/framework/DynamicImage.h"
#include "client/ui/framework/visuals/ItemVisuals.h"
#include "client/ui/modes/BossHuntTuning.h"
#include "client/ui/modes/boss/BossHuntProgressBar.h"
#include "client/ui/modes/boss/ClanBossHuntScreen.h"
#include "engine/base/Rounding.h"
#include "engine/core/RegisterClass.h"
#include "engine/render/Particles.h"
#include "engine/text/Text.h"
#include "engine/tween/Tweens.h"

REGISTER_CLASS(BossHuntResultBannerPopup);
REGISTER_CLASS(BossHuntResultScreen);
REGISTER_CLASS(ClanBossHuntResultScreen);

using namespace GameServer;

namespace {

constexpr float kSlideSeconds = 0.25f;
constexpr float kCountSeconds = 0.5f;

} // namespace

void BossHuntResultBannerPopup::ForceOut()
{
    // Puts the parts back to their hidden start. It runs before a showing, which may follow one
    // that was cut short, and again after it.
    banner->GetTransform()->SetPosition(outTransform->Position());
    for (const Ref<SceneObject>& part : {banner->Owner(), glow->Owner(), resultImage->Owner(), scrim})
        part->SetActive(false);
    coveredPicture->SetActive(true);
}

Routine BossHuntResultBannerPopup::ShowBanner(std::string title1Text, std::string title2Text, Color color,
                                              std::string resultIconName)
{
    ForceOut();
    resultImage->SetSpriteName(resultIconName);
    banner->SetColor(color);
    glow->SetColor(color);
    title1->SetText(title1Text);
    title2->SetText(title2Text);
    scrim->SetActive(true);
    banner->Owner()->SetActive(true);
    co_await Tweens::Move(banner->GetTransform(), inTransform->Position(), kSlideSeconds);

    // Waits until the banner is in place, so that the boss's picture gives way to the result icon
    // and not to an empty spot.
    coveredPicture->SetActive(false);
    const std::array pictures{glow->GetTransform(), resultImage->GetTransform()};
    for (const Ref<Transform>& picture : pictures) {
        picture->Owner()->SetActive(true);
        // An earlier showing shrank both pictures to 0, and the punch needs their full size to
        // start from.
        picture->SetLocalScale({1, 1, 1});
        Tweens::PunchScale(picture, 0.2f, 0.5f);
    }
    // Turns the glow by 60 degrees from where it is, and ends within the 2.5 seconds of the hold
    // below.
    Tweens::RotateLocal(glow->GetTransform(), {0, 0, 60}, 2.25f).By();
    co_await Seconds{2.5f};

    coveredPicture->SetActive(true);
    for (const Ref<Transform>& picture : pictures)
        Tweens::Scale(picture, 0, kSlideSeconds);
    // The pictures shrink in the same time as the banner slides, so waiting for the slide covers
    // both.
    co_await Tweens::Move(banner->GetTransform(), outTransform->Position(), kSlideSeconds);
    ForceOut();
}

void BossHuntResultScreenBase::FinishMatch(float damageDealt)
{
    m_match = GameManager::Instance()->preMatchData;
    // Has to be set before ForceOut, which switches this picture on.
    m_bossHuntResultsBanner->coveredPicture = m_bannerImage->Owner();
    m_bossHuntResultsBanner->ForceOut();
    for (const Ref<SceneObject>& part : {m_results, m_rewardPanel->Owner(), m_continueButton})
        part->SetActive(false);
    // Works on copies of the damage and the kind of hunt and uses nothing of the screen, so it can
    // be kept and run after the screen is gone.
    const auto save = [=, isClanEvent = IsClanEvent()] {
        gamestate()->ExecuteCommand(
            CommandApi::FinishBossHuntMatch{.damageAmount = damageDealt, .isClanEvent = isClanEvent});
    };
    // Kept before it is run. The other way round, a failure in the command would leave nothing
    // kept.
    UnsavedMatch::Keep(save);
    save();

    const auto present = [=, this](const Rewards& rewards) {
        // The screen counts whole points, so 99.9 is presented as 99, while the command above gets
        // the exact figure.
        StartRoutine(DoPresentResults(RoundTowardZero(damageDealt), rewards));
    };
    RewardClaims::AwaitPackagedRewards("FinishBossHuntMatch", IsClanEvent(), {this, present});
}

Routine BossHuntResultScreenBase::DoPresentResults(int bossDamage, Rewards rewards)
{
    const PreMatchData::BossHuntInfo info = m_match->bossHuntInfo;
    // The rules already tell of the club's next boss.
    const int healthAfter = IsClanEvent() ? info.currentBossHealth - bossDamage : Hunt().GetCurrentBossHealth(false);
    auto& [win, loss] = Visuals()->FrontEndDisplayData.ResultsDisplay;
    // Tests for less than 1 and not for 0, since the club's subtraction can go below: 300 health
    // less 450 damage is -150.
    const bool isBossBeaten = healthAfter < 1;
    BossHuntTuning::ResultsData& outcome = isBossBeaten ? win : loss;
    Visuals()->GameplayDisplayData.EndMatchSoundEvent.Play();
    outcome.ResultSoundEvent.Play();
    // Comes before the banner, which covers the picture and uncovers it again at the end with the
    // outcome already in it.
    ShowBoss(isBossBeaten);
    if (isBossBeaten)
        m_confetti->Play();
    co_await m_bossHuntResultsBanner->ShowBanner(Localization::Get(outcome.ResultText1LocId),
                                                 Localization::Get(outcome.ResultText2LocId), outcome.DisplayColor,
                                                 outcome.ResultDisplayIcon);
    co_await Seconds{0.25f};

    const int damagePerHit = info.baseDamage + info.bonusDamage;
    // Whole hits, with a remainder dropped: 130 damage at 25 a hit gives 5. A match without any
    // damage per hit counts 0 hits instead of dividing by zero.
    const int hits = damagePerHit == 0 ? 0 : bossDamage / damagePerHit;
    m_results->SetActive(true);
    // CountUp leaves a text alone if its figure is 0, so the zeros have to be written here.
    for (const Ref<Text>& figure : {m_baseDamage, m_bonusDamage, m_numberOfHits, m_totalDamage})
        figure->SetText("0");
    // Has to precede AnimateProgress below, which starts from the fill and the total set here.
    ShowBarBeforeMatch();
    ShowBats(hits);

    if (bossDamage >= 1) {
        auto& sounds = audioEvents()->eventresults;
        co_await Seconds{kCountSeconds};
        co_await CountUp(m_baseDamage, info.baseDamage, &sounds.zombiestatBaseDamage);
        co_await CountUp(m_bonusDamage, info.bonusDamage, &sounds.zombiestatBonusDamage);
        co_await CountUp(m_numberOfHits, hits, &sounds.zombiestatHitTally);
        co_await CountUp(m_totalDamage, bossDamage, &sounds.zombiestatTotal);
    }
    // AnimateProgress returns at once with its duration. Waiting that long, and a moment more,
    // keeps the rewards from appearing over a moving bar.
    co_await Seconds{m_progressBar->AnimateProgress(healthAfter) + 0.25f};
    PresentRewards(rewards);
}

void BossHuntResultScreenBase::ShowBarBeforeMatch()
{
    const PreMatchData::BossHuntInfo& info = m_match->bossHuntInfo;
    // The -1 makes the crates follow the bar, even in a club's hunt.
    m_progressBar->Setup(Current().key, Current().id, IsClanEvent(), -1);
    // Setup has just filled the bar from the rules, which already count this match. Going back to
    // the health before it gives the animation its way to go.
    m_progressBar->SetProgress(info.currentBossHealth, info.totalBossHealth, IsClanEvent());
    const int toNext = IsClanEvent() ? 0 : Hunt().GetNextRewardForCurrentBossHunt().second;
    m_damageTresholdText->SetText(
        toNext > 0 ? Format(Localization::Get("BOSS_HUNT_DAMAGE_REWARD_THRESHOLD"), ToText(toNext, "#,##")) : "");
}

void BossHuntResultScreenBase::ShowBats(int hits)
{
    const std::string& used = m_match->players[0].equippedBat;
    const std::string featured = Hunt().GetFeaturedBat(Current().key);
    BatDisplay::Show(used, m_usedBatName, m_usedBatImage);
    // Both of this moment, since the boost of a video counts for either, and may have run out during the match.
    const int missed =
        hits * (Hunt().GetBatBonusDamage(Current().key, featured) - Hunt().GetBatBonusDamage(Current().key, used));
    m_missOutContainer->SetActive(missed > 0);
    if (!m_missOutContainer->IsActiveSelf())
        return;
    BatDisplay::Show(featured, m_missOutBatName, m_missOutBat);
    m_missOutBatBonus->SetText(Format("{0:N0} {1}!", missed, Localization::Get("BOSS_HUNT_HUD_BONUS_DAMAGE")));
}

Routine BossHuntResultScreenBase::CountUp(Ref<Text> text, int to, FMODEventWrapper* sound)
{
    // A figure of 0 gets neither sound nor counting, but still its share of the time below, so the
    // rhythm of the four figures stays the same.
    if (to != 0) {
        sound->Play();
        const auto show = [text](float value) { text->SetText(ToText(RoundTowardZero(value), "#,##")); };
        Tweens::Number(0, static_cast<float>(to), kCountSeconds, {this, show});
    }
    // As long as the counting itself, so the next figure starts when this one has arrived.
    co_await Seconds{kCountSeconds};
}

void BossHuntResultScreenBase::PresentRewards(const Rewards& rewards)
{
    // Used twice: the panel receives it for going on to a further reward, and the call below sets
    // off the first.
    const Callback<> presentNext{this, [this] { m_rewardPanel->TryPresent(this); }};
    m_rewardPanel->Initialize(rewards, presentNext, {this, [this] { m_continueButton->SetActive(true); }});
    presentNext();
}

void BossHuntResultScreenBase::OnBackPressed()
{
    // Keeps the back button from skipping the presentation before the rewards have been shown.
    if (m_continueButton->IsActiveSelf())
        OnContinue();
}

void BossHuntResultScreenBase::OnContinue()
{
    IsClanEvent() ? ClanBossHuntScreen::Show() : BossHuntScreen::Show();
}
