#include "client/ui/crates/results/ScoreBox.h"

#include "client/match/presentation/hud/HudWidgets.h"
#include "client/match/presentation/tutorial/Tutorial.h"
#include "client/rules/economy/CardFunctions.h"
#include "client/rules/economy/GrantedRewards.h"
#include "client/session/GameStateApi.h"
#include "client/ui/collection/lineup/BatWidgets.h"
#include "client/ui/crates/results/MatchPotWidget.h"
#include "client/ui/framework/DynamicImage.h"
#include "client/ui/social/profile/ProfilePicture.h"
#include "engine/core/RegisterClass.h"
#include "engine/render/Particles.h"
#include "engine/text/PlainText.h"
#include "engine/text/Text.h"
#include "engine/tween/Tweens.h"

REGISTER_CLASS(ScoreBox);
REGISTER_CLASS(ScorePanel);
REGISTER_CLASS(MatchResultBatBonusWidget);

using namespace GameServer;

namespace {

std::string Signed(int64_t amount)
{
    return (amount >= 1 ? "+" : "") + std::to_string(amount);
}

} // namespace

void ScoreBox::SetScore(const Side& side, const GrantedRewards& rewards, const GameState& gamestate)
{
    m_winnerEffects->Owner()->SetActive(false);
    m_scoreText->SetText(std::to_string(side.score));
    m_nameText->SetText(PlainText(side.name));
    m_matchResultText->SetText(side.matchResultText);
    ShowPicture(side.isPlayer, gamestate);
    SetTrophies(side.trophyCount, rewards.currency.ValueOr(CurrencyType::Trophy, 0));
    m_medalText->Owner()->Parent()->SetActive(side.medals != 0);
    m_medalText->SetText(Signed(side.medals));
    m_xpText->Owner()->Parent()->SetActive(!gamestate->Cards().IsTeamMaxXP());
    m_xpText->SetText(Signed(side.xp));
    m_matchPotWidget->Init();
}

void ScoreBox::ShowPicture(bool isPlayer, const GameState& gamestate)
{
    if (isPlayer)
        m_playerAvatar->SetupForSide(0, gamestate);
    else
        m_playerAvatar->OpponentMatchSetup(gamestate, Tutorial::GetMatchCount() == 2);
    // As in the match that is just over.
    DressAvatar(*m_playerAvatar, isPlayer ? 0 : 1);
}

void ScoreBox::SetTrophies(int64_t trophyCount, int64_t change)
{
    m_trophyChange = change;
    m_finalTrophyCount = trophyCount;
    m_trophyText->SetText(std::to_string(trophyCount - change));
    m_trophyChangeText->SetText(Signed(change));
    m_trophyChangeText->SetColor(change < 0 ? m_lossColor : m_gainColor);
    // A change waits for its entrance.
    m_trophyChangeText->GetTransform()->SetLocalScale({});
}

Routine ScoreBox::AnimateTrophyChange(float stepTime, float maxTime, FMODEventWrapper* gainSound,
                                      FMODEventWrapper* lossSound)
{
    if (m_trophyChange == 0)
        co_return;
    if (FMODEventWrapper* sound = m_trophyChange > 0 ? gainSound : lossSound)
        sound->Play();
    co_await Tweens::Scale(m_trophyChangeText->GetTransform(), 1, 0.2f).With(Ease::OutBack);

    // On one clock, since a step may be shorter than a frame.
    const Ref<Transform> count = m_trophyText->GetTransform();
    const int64_t steps = std::abs(m_trophyChange);
    stepTime = std::min(stepTime, maxTime / static_cast<float>(steps));
    const Sequence counting = Tweens::NewSequence();
    for (int64_t i = 0; i < steps - 1; ++i) {
        const int64_t shown = m_finalTrophyCount - m_trophyChange + i * m_trophyChange / steps;
        counting.Call(this, [this, shown] { m_trophyText->SetText(std::to_string(shown)); })
            .Append(Tweens::Scale(count, 1.4f, stepTime))
            .Call(this, [count] { count->SetLocalScale({1, 1, 1}); });
    }
    co_await counting;

    m_trophyText->SetText(std::to_string(m_finalTrophyCount));
    co_await Tweens::PunchScale(count, 0.5f, 0.5f);
}

void ScoreBox::GiveTrophiesBack(int64_t trophies)
{
    SetTrophies(m_finalTrophyCount + trophies, m_trophyChange + trophies);
    ShowTrophies(true);
    m_trophyChangeText->GetTransform()->SetLocalScale({1, 1, 1});
    m_trophyText->SetText(std::to_string(m_finalTrophyCount));
    Tweens::PunchScale(m_trophyText->GetTransform(), 0.5f, 0.5f);
}

void ScoreBox::ShowWinnerEffects(bool isWinner)
{
    if (!isWinner)
        return;
    m_winnerEffects->Owner()->SetActive(true);
    m_winnerEffects->Play();
}

void ScoreBox::ShowTrophies(bool show)
{
    m_trophiesEarnedContainer->SetActive(show && m_trophyChange != 0);
    m_trophiesBannerContainer->SetActive(show);
}

void ScoreBox::ShowMaxTrophyText(bool show)
{
    m_maxTrophiesText->SetActive(show);
    m_trophiesEarnedContainer->SetActive(!show && m_trophyChange != 0);
}

void ScoreBox::ShowMatchPotWidget(bool show)
{
    m_matchPotWidget->Owner()->SetActive(show);
}

void ScoreBox::ShowBat(bool show)
{
    m_batImage->Owner()->SetActive(show);
    m_batBackground->SetActive(show);
}

void ScoreBox::SetBat(const std::string& batId)
{
    m_batImage->SetSpriteName(BatDisplay::VisualOf(batId).iconName());
}

void ScoreBox::SetBatBonusText(const std::string& text)
{
    m_batBonusPercentage->SetText(text);
    m_batBonusPercentageContainer->SetActive(!text.empty());
}

Ref<Transform> ScoreBox::GetXPTransform() const
{
    return m_xpText->GetTransform();
}

Vector3 ScoreBox::GetBatImagePosition() const
{
    return m_batImage->GetTransform()->Position();
}

void ScorePanel::Init()
{
    m_myScore = m_myScoreNode->GetComponentInChildren<ScoreBox>(Inactive::Include);
    m_opponentScore = m_opponentScoreNode->GetComponentInChildren<ScoreBox>(Inactive::Include);
}

Sequence ScorePanel::AnimateScoresIn(float time)
{
    const float distance = 2 * m_myScore->GetRectTransform()->GetRect().Max().x;
    const auto slideIn = [&](const ScoreBox& box, float from) {
        return Tweens::MoveLocal(box.GetTransform(), Axes::X(from), time).From().With(Ease::OutBack, 1.17f);
    };
    return Tweens::NewSequence().Join(slideIn(*m_myScore, -distance)).Join(slideIn(*m_opponentScore, distance));
}

void MatchResultBatBonusWidget::Setup(const std::string& batId, const std::string& bonusText)
{
    m_batImage->SetSpriteName(BatDisplay::VisualOf(batId).iconName());
    m_bonusText->SetText(bonusText);
}
