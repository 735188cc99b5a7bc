#pragma once

#include "client/Prelude.h"
#include "client/match/engine/phases/MatchManager.h"
#include "engine/controls/Handlers.h"
#include "engine/core/Component.h"
#include "engine/math/Color.h"

class DynamicImage;
class MatchCard;
class ProfilePicture;

namespace engine {
class Graphic;
class Text;
} // namespace engine

// The innings' score grid between two half innings and at the end. It shows the last innings that fit its columns.
class MatchScoreHud : public Component, public ClickHandler {
public:
    static constexpr bool kNeedsRect = true;

    struct Row {
        Ref<Text> title;
        Ref<Graphic> titleBox;
        Ref<ProfilePicture> avatar;
        // One for each column.
        std::vector<Ref<Graphic>> boxes;
        std::vector<Ref<Text>> scores;
        Ref<Graphic> scoreBox;
        Ref<Text> total;

        BOOST_DESCRIBE_CLASS(Row, (), (title, titleBox, avatar, boxes, scores, scoreBox, total), (), ())
    };

    struct CardData {
        Ref<MatchCard> card;
        Ref<Text> rarity;

        BOOST_DESCRIBE_CLASS(CardData, (), (card, rarity), (), ())
    };

    // The side that bats first gets the top row.
    void SetFirstPlayer(int pIndex);
    void ForceActive(bool active) { Owner()->SetActive(active); }
    void FadeIn(bool endGame);
    void ShowGameOverContainer(bool show) { gameOverConainer->SetActive(show); }
    void ShowExtraInningsContainer(bool show) { extraInningsContainer->SetActive(show); }
    void ShowNextupCardsContainer(bool show) { dueUpContainer->SetActive(show); }
    void SetupNextUpText(int playerIndex);
    void SetupNextupCards(int playerIndex, const std::vector<MatchManager::BatterCard>& cards);
    void UpdateScoreGrid(MatchManager&);
    void ShowSkipContainer();
    void HideSkipContainer();
    // Five seconds, or until it is skipped.
    Routine WaitForCompletion();
    void Skip() { m_isSkipped = true; }
    // The end's callback comes first.
    void EndSequence(Callback<> halfwayCallback, Callback<> endCallback);

    void OnPointerClick(const PointerEvent&) override { Skip(); }

    Row topRow;
    Row bottomRow;
    std::vector<Ref<Text>> inningsTexts;
    Ref<Graphic> activeBoxIcon;
    Color boxSelectedColor = Colors::kWhite;
    // The player's colour, and the opponent's.
    Color blue = Colors::kWhite;
    Color red = Colors::kWhite;
    Ref<SceneObject> gameOverConainer, extraInningsContainer, dueUpContainer;
    Ref<Text> outcomeText;
    Ref<Graphic> dueUpTitleContainer;
    std::vector<CardData> dueUpCards;

private:
    const Row& RowOf(int playerIndex) const { return playerIndex == m_firstPlayerIndex ? topRow : bottomRow; }
    Color ColorOf(int playerIndex) const { return playerIndex == 0 ? blue : red; }
    void ShowOutcome(const std::array<int, 2>& scores);
    void ClearBoxesColor();
    void HighlightCurrentBox(int playerIndex, int inning);
    void UpdateRow(const Row&, const std::vector<int>& runs, int firstInning, std::string_view unplayed);
    Routine CollectScore(Ref<Text> label, int score);
    Routine CountDown();

    Ref<SceneObject> m_youreUp;
    Ref<SceneObject> m_opponentsTurn;
    Ref<SceneObject> m_victoryEffects;
    Ref<DynamicImage> m_outcomeImage;
    Ref<Graphic> m_outcomeRibbon;
    // Its parent is the prompt to skip.
    Ref<Text> m_countDown;

    int m_firstPlayerIndex = 0;
    bool m_isSkipped = false;

    BOOST_DESCRIBE_CLASS(MatchScoreHud, (Component),
                         (topRow, bottomRow, inningsTexts, activeBoxIcon, boxSelectedColor, blue, red, gameOverConainer,
                          extraInningsContainer, dueUpContainer, outcomeText, dueUpTitleContainer, dueUpCards),
                         (),
                         (m_youreUp, m_opponentsTurn, m_victoryEffects, m_outcomeImage, m_outcomeRibbon, m_countDown))
};
