#include "client/ui/modes/gamemode/GameModeEndScreen.h"

#include "client/audio/GameplayAudioEvents.h"
#include "client/common/Localization.h"
#include "client/match/engine/PostMatchData.h"
#include "client/rules/competition/GameModeFunctions.h"
#include "client/rules/core/commands/DailyQuestsCommands.h"
#include "client/rules/core/commands/EventCommands.h"
#include "client/rules/economy/BatFunctions.h"
#include "client/rules/economy/DailyQuestsFunctions.h"
#include "client/services/Analytics.h"
#include "client/session/GameManager.h"
#include "client/session/GameStateApi.h"
#include "client/session/RewardClaims.h"
#include "client/session/Tuning.h"
#include "client/session/UnsavedMatch.h"
#include "client/ui/collection/lineup/BatWidgets.h"
#include "client/ui/crates/progress/RewardPanel.h"
#include "client/ui/framework/DynamicImage.h"
#include "client/ui/framework/PanelMotion.h"
#include "client/ui/modes/GameModeScreen.h"
#include "client/ui/modes/GameModeTuning.h"
#include "engine/base/Format.h"
#include "engine/base/Lists.h"
#include "engine/base/Rounding.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/Text.h"
#include "engine/tween/Tweens.h"
#include "engine/ui/Image.h"

REGISTER_CLASS(GameModeEndScreen);

using namespace GameServer;

namespace {

void SaveResult(const std::string& modeId, const std::string& modeKey, int score)
{
    const int prizes = static_cast<int>(gamestate()->GameModes().GetRewardCrateIdsByScore(modeId, score).size());
    const std::string statKey = "EventPrize_" + ToText(Tuning::gameModes()->GetGameVariation(modeKey));
    if (prizes > 0 && gamestate()->DailyQuests().IsTrackingStat(statKey))
        gamestate()->ExecuteCommand(
            CommandApi::DailyQuestsCommands::IncrementQuestProgress{.key = statKey, .count = prizes});
    gamestate()->ExecuteCommand(CommandApi::EndGameModeMatch{.gameModeId = modeId, .finalScore = score});
}

} // namespace

template<class... Values>
void GameModeEndScreen::Stat::Setup(const std::string& locTerm, const Values&... scores) const
{
    Label->SetText(Localization::Get(locTerm + "_LABEL"));
    Score->SetText(Format(Localization::Get(locTerm + "_SCORE"), scores...));
}

void GameModeEndScreen::Show(Ref<GameModeData> data, int score)
{
    const Ref<GameModeEndScreen> screen = Open();
    screen->m_match = GameManager::Instance()->postMatchData;
    screen->SetupScreen(*data);
    FinishMatch(data, score);
}

void GameModeEndScreen::SetupScreen(const GameModeData& data)
{
    const GameModeTuning::SerializedGameModeTuningItem& tuning = Tuning::gameModes()->ById.At(data.gameModeTuningKey);
    m_eventIcon->SetSpriteName(Tuning::gameModes()->GetLargePictureName(data.gameModeTuningKey));
    m_titleText->SetText(Localization::Get(tuning.name));
    m_background->SetSprite(tuning.backgroundSprite);
    m_footerBackground->SetColor(tuning.panelColor);
    m_finalScoreText->SetText("");
    for (const Ref<SceneObject>& part : {m_lossContainer, m_winContainer, m_continueButton, m_rewardPanel->Owner()})
        part->SetActive(false);
}

void GameModeEndScreen::FinishMatch(Ref<GameModeData> data, int score)
{
    const auto save = [=, id = data->gameModeId, key = data->gameModeTuningKey] { SaveResult(id, key, score); };
    UnsavedMatch::Keep(save);
    save();
    const auto present = [=](std::vector<GrantedRewards> rewards) {
        std::ranges::reverse(rewards);
        if (const Ref<GameModeEndScreen> screen = Instance())
            screen->StartRoutine(screen->Present(data, score, rewards));
    };
    RewardClaims::AwaitPackagedRewards("FinishGameModeMatch", false, present,
                                       [=](const auto& answer) { Analytics::EndGameModeMatch(score, answer); });
}

Routine GameModeEndScreen::Present(Ref<GameModeData> data, int score, std::vector<GrantedRewards> rewards)
{
    co_await Seconds{0.75f};
    Tweens::Number(0, static_cast<float>(score), 0.3f, {this, &GameModeEndScreen::ShowFinalScore});
    Tuning::gameplayAudioEvents()->PR_ScoreTally.Play();
    co_await Seconds{0.25f};
    Tuning::gameplayAudioEvents()->PR_PrizeAppear.Play();
    co_await Seconds{1};
    ShowOutcome(*data, score >= data->GetMaxScore() || !rewards.empty());
    co_await Seconds{0.5f};

    m_rewardPanel->Initialize(rewards, {this, [this] { m_isNextRewardDue = true; }},
                              {this, [this] { m_continueButton->SetActive(true); }});
    m_isNextRewardDue = true;
}

void GameModeEndScreen::OnUpdateOnTop()
{
    if (std::exchange(m_isNextRewardDue, false))
        m_rewardPanel->TryPresent(this);
}

void GameModeEndScreen::ShowFinalScore(float score)
{
    m_finalScoreText->SetText(
        Format(Localization::Get("EVENT_END_POPUP_YOUR_SCORE"), ToText(RoundTowardZero(score), "#,##0")));
}

void GameModeEndScreen::ShowOutcome(const GameModeData& data, bool hasWon)
{
    if (hasWon) {
        SetupStats(*m_match);
        m_activeBat->Setup(gamestate()->Bats().GetLastUsedBat(), 1);
        SetupMissedOutBat(data, *m_match);
        Tuning::gameplayAudioEvents()->PR_PrizeWon.Play();
    } else {
        Tuning::gameplayAudioEvents()->PR_LowApplause.Play();
    }
    const Ref<SceneObject> container = hasWon ? m_winContainer : m_lossContainer;
    container->SetActive(true);
    PanelMotion::Punch(container->GetTransform(), 0.2f, 0.5f);
}

void GameModeEndScreen::SetupStats(const PostMatchData& post) const
{
    // The first hit is only the score that the player had before.
    const int hits = std::max(post.Hits() - 1, 0);
    const int swings = std::max(post.Swings() - 1, 0);
    At(m_stats, 0).Setup("GAME_MODE_BASE_POINTS", post.Score());
    At(m_stats, 1).Setup("GAME_MODE_BONUS_POINTS", post.BonusScore());
    At(m_stats, 2).Setup("GAME_MODE_HIT_RATIO", hits, swings);
    At(m_stats, 3).Setup("GAME_MODE_HIT_PERCENTAGE", swings > 0 ? static_cast<double>(hits) / swings : 0);
    m_total.Setup("GAME_MODE_TOTAL", post.FinalScore());
}

void GameModeEndScreen::SetupMissedOutBat(const GameModeData& data, const PostMatchData& post) const
{
    // What the bat adds to each point at best. In a derby its figure is a factor, and tells the point itself too.
    const bool isDerby =
        Tuning::gameModes()->GetGameVariation(data.gameModeTuningKey) == GameModeVariation::HOMERUN_DERBY;
    const auto bonusOf = [&](const std::string& bat) {
        const auto bonus = gamestate()->GameModes().GetBatBonus(data.gameModeTuningKey, bat);
        return bonus ? bonus->second - (isDerby ? 1.0f : 0.0f) : 0.0f;
    };
    const std::vector<std::string> bats = data.GetAvailableBats();
    const auto best = std::ranges::max_element(bats, {}, bonusOf);
    const bool hasMissedOut = best != bats.end() && bonusOf(*best) > bonusOf(gamestate()->Bats().GetLastUsedBat());
    m_missOutContainer->SetActive(hasMissedOut);
    if (!hasMissedOut)
        return;
    const int points = RoundTowardZero(bonusOf(*best) * static_cast<float>(post.Score() - data.highScore));
    m_missOutBonusScore->SetText(Format(Localization::Get("PENNANT_RACE_HUD_BONUS_POINTS"), ToText(points, "N0")));
    m_missOutFeaturedBat->Setup(*best, 1);
}

void GameModeEndScreen::PressContinueButton()
{
    Close();
    GameModeScreen::Show(GameModeScreen::GameModeScreenTab::None);
}

void GameModeEndScreen::OnBackPressed()
{
    if (m_continueButton->IsActiveSelf())
        PressContinueButton();
}
