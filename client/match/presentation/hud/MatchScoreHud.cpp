#include "client/match/presentation/hud/MatchScoreHud.h"

#include "client/audio/GameplayAudioEvents.h"
#include "client/common/Localization.h"
#include "client/match/presentation/hud/HudWidgets.h"
#include "client/rules/competition/GameFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "client/ui/framework/DynamicImage.h"
#include "client/ui/framework/PanelMotion.h"
#include "client/ui/framework/visuals/UIVisualTuning.h"
#include "client/ui/social/profile/ProfilePicture.h"
#include "engine/base/Strings.h"
#include "engine/core/RectTransform.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/Text.h"
#include "engine/tween/Tweens.h"

REGISTER_CLASS(MatchScoreHud);

namespace {

struct Outcome {
    const char* term;
    const char* picture;
};

constexpr Outcome kWin{"HUD_YOU_WIN", "homerun_classic"};
constexpr Outcome kTie{"HUD_TIE", "emoji_bear_surprise"};
constexpr Outcome kLoss{"HUD_OPPONENT_WINS", "emoji_bear_sad"};

} // namespace

void MatchScoreHud::SetFirstPlayer(int pIndex)
{
    m_firstPlayerIndex = pIndex == 0 ? 0 : 1;
    for (const int side : {0, 1}) {
        const Row& row = RowOf(side);
        row.title->SetText(Localization::Get(side == 0 ? "HUD_YOU" : "HUD_OPPONENT"));
        row.titleBox->SetColor(ColorOf(side));
        row.scoreBox->SetColor(ColorOf(side));
        ShowAvatar(*row.avatar, side, gamestate());
    }
}

void MatchScoreHud::FadeIn(bool endGame)
{
    ForceActive(true);
    ShowNextupCardsContainer(!endGame);
}

void MatchScoreHud::SetupNextUpText(int playerIndex)
{
    m_youreUp->SetActive(playerIndex == 0);
    m_opponentsTurn->SetActive(playerIndex == 1);
}

void MatchScoreHud::SetupNextupCards(int playerIndex, const std::vector<MatchManager::BatterCard>& cards)
{
    dueUpTitleContainer->SetColor(ColorOf(playerIndex));
    for (size_t i = 0; i < cards.size(); ++i) {
        const MatchManager::BatterCard& batter = cards[i];
        const CardData& slot = dueUpCards.at(i);
        slot.card->Show(batter.cardId, batter.level, playerIndex);
        slot.rarity->SetText(ToUpper(Localization::Get("RARITY_NAME_" + EnumName(batter.rarity))));
        slot.rarity->SetColor(Tuning::uiVisual()->rarity.GetRarityTextColour(batter.rarity));
    }
}

void MatchScoreHud::UpdateScoreGrid(MatchManager& match)
{
    const int inning = match.CurrentInning();
    const bool ended = match.ShouldEndGame();
    ClearBoxesColor();
    activeBoxIcon->Owner()->SetActive(!ended);
    if (ended)
        ShowOutcome(match.scores);
    else
        HighlightCurrentBox(match.currentPlayerIndex, inning - 1);

    const int columns = static_cast<int>(inningsTexts.size());
    const int firstInning = std::max(0, (ended ? inning - 1 : inning) - columns);
    for (int column = 0; column < columns; ++column)
        inningsTexts[column]->SetText(LocalizationUtility::GetPositionText(firstInning + column + 1));
    for (const int side : {0, 1}) {
        UpdateRow(RowOf(side), match.scoreTracker[side], firstInning, ended ? "x" : "");
        RowOf(side).total->SetText(std::to_string(match.scores[side]));
    }
}

void MatchScoreHud::ShowOutcome(const std::array<int, 2>& scores)
{
    const auto [ours, theirs] = scores;
    const Outcome& outcome = ours > theirs ? kWin : ours < theirs ? kLoss : kTie;
    outcomeText->SetText(Localization::Get(outcome.term));
    m_outcomeImage->SetSpriteName(outcome.picture);
    m_victoryEffects->SetActive(ours > theirs);
    m_outcomeRibbon->SetColor(ours > theirs ? boxSelectedColor : ColorOf(ours < theirs ? 1 : 0));
}

void MatchScoreHud::ClearBoxesColor()
{
    for (const int side : {0, 1})
        for (const Ref<Graphic>& box : RowOf(side).boxes)
            box->SetColor(Colors::kWhite);
}

void MatchScoreHud::HighlightCurrentBox(int playerIndex, int inning)
{
    const std::vector<Ref<Graphic>>& boxes = RowOf(playerIndex).boxes;
    const Ref<Graphic> box = boxes.at(std::clamp(inning, 0, static_cast<int>(boxes.size()) - 1));
    box->SetColor(boxSelectedColor);

    const float width = box->GetRectTransform()->Size().x;
    activeBoxIcon->GetRectTransform()->SetSizeDelta({width, width});
    activeBoxIcon->GetTransform()->SetPosition(box->GetTransform()->Position());

    const auto timing = gamestate()->Game().ScoreScreen();
    Tweens::KillAll(activeBoxIcon);
    activeBoxIcon->SetColor(Colors::kWhite);
    Tweens::Recolor(activeBoxIcon, boxSelectedColor.WithAlpha(0.8f), timing.PulseTime)
        .Loop(timing.PulseCount, Looping::BackAndForth);
}

void MatchScoreHud::UpdateRow(const Row& row, const std::vector<int>& runs, int firstInning, std::string_view unplayed)
{
    size_t inning = firstInning;
    for (const Ref<Text>& label : row.scores) {
        if (inning >= runs.size())
            label->SetText(unplayed);
        else if (label->GetText() != std::to_string(runs[inning]))
            StartRoutine(CollectScore(label, runs[inning]));
        ++inning;
    }
}

Routine MatchScoreHud::CollectScore(Ref<Text> label, int score)
{
    constexpr float kStepSeconds = 0.1f;
    Tuning::gameplayAudioEvents()->scoreUpdate.Play();
    for (int runs = 0; runs <= score; ++runs) {
        PanelMotion::Punch(label->GetTransform(), 0.5f, kStepSeconds);
        label->SetText(std::to_string(runs));
        co_await Seconds{kStepSeconds};
    }
}

void MatchScoreHud::ShowSkipContainer()
{
    m_countDown->Owner()->Parent()->SetActive(true);
}

void MatchScoreHud::HideSkipContainer()
{
    m_countDown->Owner()->Parent()->SetActive(false);
}

Routine MatchScoreHud::WaitForCompletion()
{
    const RoutineHandle countDown = StartRoutine(CountDown());
    m_isSkipped = false;
    co_await Until([&] { return !countDown.IsRunning() || m_isSkipped; });
}

Routine MatchScoreHud::CountDown()
{
    for (int left = 5; left > 0; --left) {
        PanelMotion::Punch(m_countDown->GetTransform(), 0.5f, 0.2f);
        m_countDown->SetText(std::to_string(left));
        co_await Seconds{1};
    }
}

void MatchScoreHud::EndSequence(Callback<> halfwayCallback, Callback<> endCallback)
{
    if (!gameOverConainer->IsActiveSelf())
        ForceActive(false);
    ShowNextupCardsContainer(false);
    endCallback();
    halfwayCallback();
}
