#pragma once

#include "client/Prelude.h"
#include "client/match/engine/MatchPhases.h"
#include "client/session/GameServerManager.h"
#include "engine/core/Component.h"
#include "engine/data/Marks.h"
#include "engine/math/Color.h"

class AbilityHud;
class BoostHUD;
class CardVersusHud;
class DynamicImage;
class EmotePanel;
class EquipmentHudTab;
class InGameBatInfoButton;
class MatchBannerPopup;
class MatchCamera;
class MatchCard;
class MatchDialog;
class MatchManager;
class MatchOptionsMenu;
class MatchScoreHud;
class MatchSwapSidesBannerPopup;
class OffOnToggle;
class OpponentAtBatPopup;
class PitchButton;
class Pitcher;
class PitchSelectTimer;
class PlayerNameWidget;
class ProfilePicture;
class TutorialHUD;

namespace engine {
class CanvasGroup;
class Graphic;
class Text;
} // namespace engine

namespace GameEvents::Match {
struct CameraToggledEvent;
}

// What lies over the field. It holds no rules: it shows what the match tells it. Side 0 is the player and side 1 the
// opponent. Whatever moves rests at the origin of its parent, so it finds its place in a window of any size.
class MatchHud : public Component {
public:
    static constexpr bool kNeedsRect = true;

    // The score grid, the banners, the dialogs and the tutorial do not go with it: they also show before the first
    // turn.
    void SetActive(bool);
    bool IsActive() const { return m_content->IsActiveInHierarchy(); }
    // Whether the options, a dialog or an event's offer take the player's taps.
    bool IsBehindDialog() const;
    void OnPhaseEnded(MatchManager&, MatchPhases /*previous*/, MatchPhases /*next*/) {}
    // For one who plays alone: the bars above and below, and the cards of both sides.
    void HideVersusPanels();
    void ShowPracticeHud(bool show) { practiceHud->SetActive(show); }
    void SetOnAimAssistToggleCallback(Callback<bool>);
    bool IsAimAssistEnabled() const;
    void HideEquipmentTabs();
    void SetupEquipmentTabs(MatchManager&);
    void SetupBoostHUD(const std::string& boostID, int currentInning);
    void ShowBoostAlreadyUsedPopup();
    void EnableAbilityHuds(bool show);
    // Neither buttons nor guides, until it is over.
    void SetCloseUp(bool isCloseUp);
    // While a pitch comes to the player, who may tap anywhere, a tap on a card or a button swings, too.
    void LetSwingsThrough(bool isPitchComing);
    Ref<AbilityHud> GetAbilityHud(int playerIndex) const
    {
        return playerIndex == 0 ? playerAbilityHud : opponentAbilityHud;
    }

    void UpdateName(int playerIndex, const std::string& name, bool hasSeasonPass);
    void UpdateAvatarImage(int playerIndex, const std::shared_ptr<GameServerManager::GameStateApi>&);
    void UpdateTrophies(int playerIndex, int64_t trophies);
    // Its parent holds all of that side's cards.
    Ref<RectTransform> GetPlayerCardTransform(int playerIndex) const;
    // The card flies in from the place of the next one, and takes half a second to arrive.
    void SetPlayerCardImage(int playerIndex, const std::string& cardId, const std::string& nextCardId, int cardLevel,
                            int nextCardLevel, bool isBotTurn);
    void HidePlayerCard(int playerIndex);
    // This one sends it below the screen, until its position is reset.
    void HidePlayerCard(int playerIndex, bool animate);
    void HideNextPlayerCard(int playerIndex);
    void ShowActiveBorder(int playerIndex);
    void UpdateCardsActionText(int battingPlayerIndex);
    void ResetCardPosition(int cardIndex);
    void PunchScaleCard(int cardIndex, float holdTime);
    void MoveCardToAbiltySpin(int playerIndex);
    // -1 shows neither.
    void ShowPlayerEquippedBat(int playerIndex);
    void SetEquippedPlayerBat(int index, const std::string& batId);

    void UpdateScores(bool playSound, std::span<const int> scores);
    void ShowTotalScores(bool show);
    void UpdateOutText(int outs) { FillBoxes(outBoxes, outs); }
    void UpdateStrikesText(int strikes) { FillBoxes(strikeBoxes, strikes); }
    void UpdateInningArrow(bool up);
    void UpdateInningCountText(int count);
    void ShowPitchCount(bool show) { m_pitchesContainer->SetActive(show); }
    void UpdatePitchesRemaining(int pitchesLeft);

    void PopulatePitches(Ref<Pitcher>, Callback<> onButtonPressCallback);
    void ClearPitches();
    void OnPitchButtonClicked(Ref<PitchButton>);
    void ShowPitchTutorialText() { pitchTutorialText->SetActive(true); }
    void ShowPitchSelectTimer(TimeSpan duration);
    void HidePitchSelectTimer();

    // Without a delay it stays.
    void ShowImportantMessage(const std::string& message, float delay);
    void HideImportantMessage();
    void ShowGenericMessage(const std::string& message, float delay);
    // Empty for the default art.
    void SetHomeRunSprite(const std::string& effectSprite);
    void SetHomeRunText(const std::string& hrText);
    // The ribbon has its colour.
    void SetHomeRunSide(int playerIndex);
    Routine ShowHomeRunPresentation();
    Routine ShowBonusPitchText();
    Routine ShowPitchingSpeed(int speed);

    void DEBUG_LoadDebugLoaduot();

    static void MarkFields(Marks<MatchHud>&);

    // One for each side.
    std::vector<Ref<Text>> scoreTexts, trophiesTexts, actionText;
    std::vector<Ref<PlayerNameWidget>> nameTexts;
    std::vector<Ref<ProfilePicture>> playerAvatars;
    std::vector<Ref<MatchCard>> playerCards, nextPlayerCards, transitionPlayerCards;
    std::vector<Ref<SceneObject>> nextCardText, activePlayerBorder;
    std::vector<Ref<InGameBatInfoButton>> playerEquippedBat;

    std::vector<Ref<Graphic>> outBoxes, strikeBoxes;
    Color boxOnColor = Colors::kWhite;
    Color boxOffColor = Colors::kWhite;
    Ref<Text> inningText, totalScoreText, importantText, messageText;
    Ref<Transform> inningArrow, importantTextExitTransform;

    std::vector<Ref<PitchButton>> pitchButtons;
    Ref<PitchSelectTimer> pitchSelectTimer;
    Ref<SceneObject> pitchTutorialText;
    Ref<Graphic> pitchingSpeedLabel;
    Ref<Text> pitchingSpeedText;
    float defaultPitchSpeedOpacity = 0.4f;
    float defaultPitchSpeedTextOpacity = 0.4f;

    Ref<SceneObject> homerunPresentation, homeRunDefaultImage;
    Ref<DynamicImage> homeRunImage;
    Ref<Text> homeRunText;

    Ref<SceneObject> topPannel, bottomPannel, menuButton, debugScreenButton, practiceHud;
    Ref<OffOnToggle> aimAssistToggle;
    Ref<EquipmentHudTab> playerEquipmentTab, opponentEquipmentTab;
    Ref<MatchDialog> dialog;
    Ref<MatchOptionsMenu> options;
    Ref<BoostHUD> boostHUD;
    Ref<AbilityHud> playerAbilityHud, opponentAbilityHud;
    Ref<EmotePanel> emotePanel;
    Ref<MatchScoreHud> scoreHud;
    Ref<CardVersusHud> versusHud;
    Ref<MatchSwapSidesBannerPopup> matchSwapPopup;
    Ref<OpponentAtBatPopup> opponentAtBatPopup;
    Ref<TutorialHUD> tutorial;
    // Active while it is open. Other matches have none.
    Ref<SceneObject> eventOffer;

private:
    void OnStart() override;

    void LeavePractice();
    void SetUpCameraToggle();
    void OnCameraToggled(const GameEvents::Match::CameraToggledEvent&);
    void ChangeCameraAngle(bool isOn);
    void FillBoxes(const std::vector<Ref<Graphic>>& boxes, int turns) const;

    Ref<SceneObject> m_content;
    Ref<SceneObject> m_controls;
    std::vector<Ref<CanvasGroup>> m_aroundThePlate;
    Ref<SceneObject> m_pitchTray;
    Ref<SceneObject> m_pitchesContainer;
    Ref<Text> m_pitchesLeftText;
    Ref<SceneObject> m_bonusPitchAdded;
    Ref<Graphic> m_homeRunRibbon;
    Ref<CanvasGroup> m_messageRibbon;
    Ref<MatchCamera> m_matchCamera;
    Ref<OffOnToggle> m_cameraToggle;
    Ref<MatchBannerPopup> m_boostAlreadyUsedPopup;

    // The tally sounds that have been played since the total was last hidden.
    size_t m_totalScoresUpdate = 0;
    bool m_totalScoresLeave = false;
    double m_lastRunTime = 0;

    BOOST_DESCRIBE_CLASS(
        MatchHud, (Component),
        (scoreTexts, trophiesTexts, actionText, nameTexts, playerAvatars, playerCards, nextPlayerCards,
         transitionPlayerCards, nextCardText, activePlayerBorder, playerEquippedBat, outBoxes, strikeBoxes, boxOnColor,
         boxOffColor, inningText, totalScoreText, importantText, messageText, inningArrow, importantTextExitTransform,
         pitchButtons, pitchSelectTimer, pitchTutorialText, pitchingSpeedLabel, pitchingSpeedText,
         defaultPitchSpeedOpacity, defaultPitchSpeedTextOpacity, homerunPresentation, homeRunDefaultImage, homeRunImage,
         homeRunText, topPannel, bottomPannel, menuButton, debugScreenButton, practiceHud, aimAssistToggle,
         playerEquipmentTab, opponentEquipmentTab, dialog, options, boostHUD, playerAbilityHud, opponentAbilityHud,
         emotePanel, scoreHud, versusHud, matchSwapPopup, opponentAtBatPopup, tutorial, DEBUG_LoadDebugLoaduot),
        (),
        (m_content, m_controls, m_aroundThePlate, m_pitchTray, m_pitchesContainer, m_pitchesLeftText, m_bonusPitchAdded,
         m_homeRunRibbon, m_messageRibbon, m_matchCamera, m_cameraToggle, m_boostAlreadyUsedPopup, LeavePractice))
};
