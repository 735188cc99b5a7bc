#pragma once

#include "client/session/GameServerManager.h"
#include "engine/core/Component.h"
#include "engine/math/Color.h"
#include "engine/math/Vector.h"
#include "engine/tween/Tween.h"

namespace engine {
class Graphic;
class Particles;
class Text;
} // namespace engine

namespace Vantor {
class FMODEventWrapper;
}

class DynamicImage;
class MatchPotWidget;
class ProfilePicture;

// One side of a finished match.
class ScoreBox : public Component {
public:
    static constexpr bool kNeedsRect = true;
    using GameState = std::shared_ptr<GameServerManager::GameStateApi>;

    struct Side {
        int score = 0;
        std::string matchResultText;
        // After the match.
        int64_t trophyCount = 0;
        int64_t medals = 0;
        int xp = 0;
        std::string name;
        bool isPlayer = false;
    };

    // It shows the trophies as they were before the rewards, and an empty pot. Medals and a change of 0 are left out.
    void SetScore(const Side&, const GameServer::GrantedRewards&, const GameState&);
    // All steps together take no longer than `maxTime`. The sounds may be null.
    Routine AnimateTrophyChange(float stepTime, float maxTime, Vantor::FMODEventWrapper* gainSound,
                                Vantor::FMODEventWrapper* lossSound);
    // They count toward the change, which is left out once nothing is lost.
    void GiveTrophiesBack(int64_t trophies);

    void ShowWinnerEffects(bool isWinner);
    void ShowTrophies(bool show);
    void ShowMaxTrophyText(bool show);
    void ShowMatchPotWidget(bool show);
    void ShowBat(bool show);
    void SetBat(const std::string& batId);
    // The empty text hides it.
    void SetBatBonusText(const std::string& text);

    Ref<MatchPotWidget> GetMatchPotWidget() const { return m_matchPotWidget; }
    Ref<Transform> GetXPTransform() const;
    Vector3 GetBatImagePosition() const;

private:
    void ShowPicture(bool isPlayer, const GameState&);
    void SetTrophies(int64_t trophyCount, int64_t change);

    Ref<Text> m_scoreText;
    Ref<Text> m_nameText;
    Ref<ProfilePicture> m_playerAvatar;
    Ref<Text> m_matchResultText;
    Ref<Text> m_trophyText;
    Ref<Text> m_trophyChangeText;
    Ref<SceneObject> m_trophiesEarnedContainer;
    Ref<SceneObject> m_trophiesBannerContainer;
    Ref<SceneObject> m_maxTrophiesText;
    Ref<MatchPotWidget> m_matchPotWidget;
    Ref<DynamicImage> m_batImage;
    Ref<SceneObject> m_batBackground;
    Ref<Text> m_batBonusPercentage;
    Ref<SceneObject> m_batBonusPercentageContainer;
    // The parent of each is its whole line.
    Ref<Text> m_medalText;
    Ref<Text> m_xpText;
    Ref<Particles> m_winnerEffects;
    Color m_gainColor = Colors::kGreen;
    Color m_lossColor = Colors::kRed;

    int64_t m_trophyChange = 0;
    int64_t m_finalTrophyCount = 0;

    BOOST_DESCRIBE_CLASS(ScoreBox, (Component), (), (),
                         (m_scoreText, m_nameText, m_playerAvatar, m_matchResultText, m_trophyText, m_trophyChangeText,
                          m_trophiesEarnedContainer, m_trophiesBannerContainer, m_maxTrophiesText, m_matchPotWidget,
                          m_batImage, m_batBackground, m_batBonusPercentage, m_batBonusPercentageContainer, m_medalText,
                          m_xpText, m_winnerEffects, m_gainColor, m_lossColor))
};

class ScorePanel : public Component {
public:
    static constexpr bool kNeedsRect = true;

    void Init();
    Ref<ScoreBox> GetUserScoreBox() const { return m_myScore; }
    Ref<ScoreBox> GetOpponentScoreBox() const { return m_opponentScore; }
    Sequence AnimateScoresIn(float time);

    Ref<Graphic> userWinLossTag;
    Ref<Graphic> opponentWinLossTag;

private:
    Ref<SceneObject> m_myScoreNode;
    Ref<SceneObject> m_opponentScoreNode;
    Ref<ScoreBox> m_myScore;
    Ref<ScoreBox> m_opponentScore;

    BOOST_DESCRIBE_CLASS(ScorePanel, (Component), (userWinLossTag, opponentWinLossTag), (),
                         (m_myScoreNode, m_opponentScoreNode))
};

// What the player's bat has added to the race.
class MatchResultBatBonusWidget : public Component {
public:
    static constexpr bool kNeedsRect = true;

    void Setup(const std::string& batId, const std::string& bonusText);

private:
    Ref<DynamicImage> m_batImage;
    Ref<Text> m_bonusText;

    BOOST_DESCRIBE_CLASS(MatchResultBatBonusWidget, (Component), (), (), (m_batImage, m_bonusText))
};
