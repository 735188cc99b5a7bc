#include "client/match/presentation/hud/MatchGameModeHud.h"

#include "client/audio/GameplayAudioEvents.h"
#include "client/match/engine/PostMatchData.h"
#include "client/match/presentation/hud/HudWidgets.h"
#include "client/match/presentation/modes/GameModeData.h"
#include "client/rules/competition/GameModeFunctions.h"
#include "client/session/GameManager.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "client/ui/modes/gamemode/GameModeRewards.h"
#include "engine/base/Format.h"
#include "engine/base/Rounding.h"
#include "engine/base/Strings.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/Text.h"
#include "engine/tween/Tweens.h"

REGISTER_CLASS(MatchGameModeHud);

namespace {

void PlayTally(const std::string& scoreAcquired)
{
    const std::optional<int> gain = TryParseNumber<int>(scoreAcquired.substr(1));
    if (!gain)
        return;
    GameplayAudioEvents& sounds = *Tuning::gameplayAudioEvents();
    (*gain > 999 ? sounds.pennantTallyHigh : *gain > 499 ? sounds.pennantTallyMedium : sounds.pennantTallyLow).Play();
}

} // namespace

void MatchGameModeHud::OnEnable()
{
    m_previousScore = 0;
    rewardProgressContainer->Owner()->SetActive(false);
}

void MatchGameModeHud::SetRulesTitleText(const std::string& text)
{
    rulesTitle->SetText(text);
}

void MatchGameModeHud::SetRulesCounter(int total)
{
    rulesCounter->SetText(ToText(total));
}

void MatchGameModeHud::SetTotalScore(int totalScore)
{
    totalScoreText->SetText(ToText(totalScore, "#,##0"));
}

void MatchGameModeHud::Initialize(const std::shared_ptr<GameServerManager::GameStateApi>& gamestate,
                                  Ref<GameModeData> gamemode)
{
    const GameServer::GameModeFunctions modes = gamestate->GameModes();
    m_gamemode = gamemode;
    m_wasClaimed.clear();
    for (int i = 0; i < gamemode->GetThreshouldCount(); ++i)
        m_wasClaimed.push_back(modes.HasClaimedRewardIndex(gamemode->gameModeId, i));
    scoreAcquiredText->SetAlpha(0);
    ShowCountedScore(0);

    // Not asked anew: the rules count a match for the day on which it was paid, and midnight may have passed since.
    GameManager::Instance()->postMatchData->AddHit(ScoreTypes::SINGLE, gamemode->highScore, 0);
    UpdateScore("", gamemode->highScore);
}

void MatchGameModeHud::UpdateScore(const std::string& scoreAcquired, int finalScore)
{
    const auto from = static_cast<float>(std::exchange(m_previousScore, finalScore));
    Tweens::Number(from, static_cast<float>(finalScore), 0.3f, {this, &MatchGameModeHud::ShowCountedScore})
        .Delay(0.75f);
    rewardProgressContainer->Owner()->SetActive(true);
    if (IsBlank(scoreAcquired))
        return;
    FlyGain(scoreAcquired);
    PlayTally(scoreAcquired);
}

void MatchGameModeHud::ShowCountedScore(float score)
{
    SetTotalScore(RoundTowardZero(score));
    UpdateRewards(std::trunc(score));
}

void MatchGameModeHud::FlyGain(const std::string& scoreAcquired)
{
    const Ref<Transform> label = scoreAcquiredText->GetTransform();
    Tweens::KillAllOnObject(label->Owner());
    label->SetLocalPosition({});
    scoreAcquiredText->SetAlpha(1);
    scoreAcquiredText->SetText(scoreAcquired);
    Tweens::Move(label, totalScoreText->GetTransform()->Position(), 0.5f).Delay(0.5f);
    Tweens::Fade(scoreAcquiredText, 0, 0.5f).Delay(0.5f);
}

void MatchGameModeHud::UpdateRewards(float score)
{
    for (int i = 0; i < std::ssize(rewardProgress); ++i) {
        const bool hasThreshold = i < std::ssize(m_wasClaimed);
        rewardProgress[i]->Owner()->SetActive(hasThreshold);
        if (hasThreshold)
            rewardProgress[i]->Initialize(m_gamemode->GetScoreBelowThreshold(i), m_gamemode->GetThresholdScore(i),
                                          RoundTowardZero(score), m_gamemode->GetThresholdReward(i), m_wasClaimed[i]);
    }
    ScrollRewards(score);
}

// From the moment at which the score has come to the middle of the panel, it stays there.
void MatchGameModeHud::ScrollRewards(float score)
{
    RectTransform& strip = *rewardProgressContainer;
    const float middle = GetRectTransform()->Size().x / 2;
    const float width = strip.Size().x;
    const auto maxScore = static_cast<float>(m_gamemode->GetMaxScore());
    const float share = maxScore > 0 && width > middle ? InverseLerp(middle / width, 1.f, score / maxScore) : 0;
    strip.SetAnchoredPosition({-share * (width - middle), strip.AnchoredPosition().y});
}

Routine MatchGameModeHud::ShowBonusPitchText()
{
    return ShowBonusPitch(m_bonusPitchAdded);
}
