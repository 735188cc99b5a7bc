#pragma once

#include "client/ui/modes/EliminationTournamentTuning.h"
#include "engine/core/Component.h"
#include "engine/math/Color.h"

class ItemPanel;

namespace engine {
class Graphic;
class Image;
class Text;
} // namespace engine

// The crate for one rung, for a player who has not entered yet.
class EliminationTournamentRewardContainer : public Component {
public:
    static constexpr bool kNeedsRect = true;

    void Init(const std::string& crateId, int wins, const std::string& opponentName);
    void _OnClick();

private:
    Ref<Text> m_winsText, m_opponentNameText;
    Ref<Image> m_rewardImage;
    std::string m_crateId;

    BOOST_DESCRIBE_CLASS(EliminationTournamentRewardContainer, (Component), (_OnClick), (),
                         (m_winsText, m_opponentNameText, m_rewardImage))
};

// One card of a bot's line-up.
class EliminationTournamentRosterCard : public Component {
public:
    static constexpr bool kNeedsRect = true;

    void Present(const std::string& cardId, int level, float delay);

private:
    Ref<Image> m_portrait;
    Ref<Text> m_levelText, m_nameText, m_positionText;

    BOOST_DESCRIBE_CLASS(EliminationTournamentRosterCard, (Component), (), (),
                         (m_portrait, m_levelText, m_nameText, m_positionText))
};

// One rung of the player's ladder: beaten, next or locked.
class EliminationTournamentEntryContainer : public Component {
public:
    static constexpr bool kNeedsRect = true;

    struct ColorScheme {
        Color HeaderBg = Colors::kBlack;
        Color HeaderOutline = Colors::kBlack;
        Color Background = Colors::kWhite;

        BOOST_DESCRIBE_CLASS(ColorScheme, (), (HeaderBg, HeaderOutline, Background), (), ())
    };

    void Init(const std::string& eventKey, const std::string& difficulty, int entryIndex);
    void ShowRoster();
    void HideRoster() { m_rosterContainer->SetActive(false); }

    void _OnPlayClick();
    void _OnInfoClick();
    void _OnRosterClicked();

private:
    void ShowState(int entryIndex, int wins);
    void Paint();

    Ref<Text> m_roundText, m_botNameText, m_unlockText;
    Ref<SceneObject> m_topArrow, m_bottomLine, m_playButton, m_eliminatedContainer, m_rosterContainer, m_selectedRim,
        m_lockedContainer, m_fade;
    Ref<Image> m_rewardImage;
    Ref<Graphic> m_mainBackground, m_headerBackground, m_headerOutline;
    Ref<ItemPanel> m_rosterCards;
    // The plain one, then those of the grey, the red and the blue event crate.
    std::vector<ColorScheme> m_colorSchemes;

    EliminationTournamentTuning::BotInfo m_botVisual;
    // Empty once the rung is beaten.
    std::string m_rewardId;

    BOOST_DESCRIBE_CLASS(EliminationTournamentEntryContainer, (Component),
                         (_OnPlayClick, _OnInfoClick, _OnRosterClicked), (),
                         (m_roundText, m_botNameText, m_unlockText, m_topArrow, m_bottomLine, m_playButton,
                          m_eliminatedContainer, m_rosterContainer, m_selectedRim, m_lockedContainer, m_fade,
                          m_rewardImage, m_mainBackground, m_headerBackground, m_headerOutline, m_rosterCards,
                          m_colorSchemes))
};
